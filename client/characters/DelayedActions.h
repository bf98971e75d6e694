#pragma once
#include <cstdint>
#include <functional>

#include "client/base/MyVector.h"
#include "engine/core/Singles.h"

// Where the player has just come in, the others' bodies are still being built while the server already tells
// what they do. That waits here for three seconds, and for the body: the newest of each kind and character.
// What comes after it about the same character waits behind it. Other news of them wait by `whenThere`.
class DelayedActions {
 public:
  static DelayedActions& gI() { return engine::single<DelayedActions>(); }

  enum class Kind { Seat, Feeling, SetInteract, Interact, Move };

  void startActionDelay();  // when a place is entered, after its screen has been shown
  bool isStartActionDelay() const { return isStartActionDelay_; }
  bool shouldAddActionDelay(bool isLoadAllPart) const { return isStartActionDelay_ && !isLoadAllPart; }
  // `replay` finds the character anew, since it may have left by then.
  void add(Kind kind, int32_t ID, std::function<void()> replay, int32_t partner = 0);
  bool holds(int32_t ID) const;
  bool holdsTogether(int32_t ID) const;  // something that it does with a partner

  void updateActionDelay();  // each physics step, by the screen of the place
  void forget(int32_t ID);   // it walks away, or has left
  void clearActionDelay();

 private:
  struct SaveActionInfo {
    Kind kind;
    int32_t ID, partner;
    bool isOf(int32_t who) const { return ID == who || (partner != 0 && partner == who); }
    std::function<void()> replay;
  };
  MyVector<SaveActionInfo> listDelayAction_;
  float timeActionDelay_ = 0;  // seconds
  bool isStartActionDelay_ = false;
};
