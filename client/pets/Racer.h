#pragma once
#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Object.h"

class Pet;

// The way of a racer to its next target: straight, or a curve to one side.
class RaceWay {
 public:
  RaceWay() = default;
  RaceWay(engine::Vec3 from, engine::Vec3 to, float sideways);
  void advance(float by) { covered_ = std::min(covered_ + by, length_); }
  float left() const { return length_ - covered_; }
  engine::Vec3 place() const;

 private:
  engine::Vec3 from_{0}, to_{0}, control_{0};
  float length_ = 0, covered_ = 0;
};

// A pet of the race: what is told of it, the player's bet, and how it runs.
class Racer {
 public:
  Racer();
  Racer(Racer&&) noexcept;
  Racer& operator=(Racer&&) noexcept;
  ~Racer();

  int16_t IDpet = 0, IDinfo = 0;  // in the race, and in the catalogue
  std::string name;
  int16_t IDtexture = 0, IDParticle = 0;
  float size = 0;
  int odds = 0;  // pays so many times
  std::vector<std::string> listInfo;
  int32_t moneyBet = 0;  // as the server has confirmed it

  // --- The script
  struct Step {
    float v;           // units a physics step; 0: on the spot
    int16_t action;    // meanwhile
    float timeAction;  // seconds, at most; 0: until it is there
    int16_t IDparticle;
    engine::Vec3 posStart;  // its target
    float vCurse;           // how far the way bends to the right
  };
  std::deque<Step> listScriptInfo;
  bool takesPart = false;
  engine::Vec3 posRepair{0}, posStart{0};  // where it appears, and the line
  float vStart = 1;

  // --- The run. All of it goes on while the model is still to come, and when nobody sees it any more.
  void ready();  // sets out to the line
  void update();
  void runScript();
  void hide();
  bool stands() const { return v_ == 0 && timeAction_ <= 0; }
  bool isDone() const { return stands() && listScriptInfo.empty(); }
  engine::Vec3 place() const { return way_.place(); }
  void clear();

 private:
  void begin(const Step& step);
  void rest();
  void showPet(engine::Vec3 before);
  void setEffect(int16_t id);
  std::unique_ptr<Pet> pet_;
  engine::Ref<engine::Object> effect_;
  RaceWay way_;
  float v_ = 0, timeAction_ = 0;
};
