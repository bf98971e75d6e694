#pragma once
#include <cstdint>

struct StableInfo;

// How an animal of a stable is. Between what the server tells it lives on by itself.
struct PetLife {
  static constexpr int8_t kGrownUp = 100;
  enum State : int8_t { Hungry, Eating, Ready };
  enum Heal : int8_t { Ill, Healthy, Boosted };

  int8_t step = 0;  // meals so far
  int8_t state = Hungry;
  int8_t statusHeal = Healthy;
  double curTimeHarvest = 0;  // seconds to eat
  double timeExpiration = 0;  // seconds to live

  bool isGrownUp() const { return step >= kGrownUp; }
  // It eats also while the computer sleeps, and grows old only while one could play.
  void live(double seconds, double awake, const StableInfo& info);
  void addFood(const StableInfo& info);
  void harvest();
};
