#pragma once
#include <cstdint>

#include "engine/core/Ref.h"
#include "engine/core/math.h"

class Base;

// Where somebody sits, or is on the way to sit: on a seat of the map or in a car, never both.
struct Seated {
  int16_t IDChair = -1;                          // in the map's list; -1: none
  int32_t IDCar = -1;                            // whose car; -1: none
  int16_t IDSeat = 0;                            // the place there
  int32_t IDObjInteract = -1;                    // the thing that the seat belongs to
  bool isOnDynamicObj = false, isIncar = false;  // it has got there: onto a thing, or into the car
  bool isSetParentChair = false;                 // it is put on its seat before the next action
};

// What it returns to once the present action is over. Whoever walks off returns to nothing.
struct Before {
  int16_t lastAction = -1;
  int32_t lastAngle = -1;
  engine::Vec3 lastPosition{0};
};

// What a character does, apart from its walk. Each part begins in one place and ends as a whole in another,
// which both see to the rest, so that nobody resets a few of these fields by hand:
//
//                              begins with                     ends with
//   it sits on a seat          Mirel::OnActionItem             getUp
//   it sits in a car           Mirel::SetInfoIncar             OutCar
//   two do something           Mirel::SetActionWith            endTogether
//   one carries the other      SetFollow                       resetFollow, endTogether
//   all of it                                                  Mirel::resetAction
//
// It sits in one place and has one partner. Who has a partner may sit; who is carried does nothing of his
// own.
struct Doing : Seated, Before {
  int16_t action = 0, nextAction = 0;  // what it does, and what then (0: nothing)
  bool isWaitAnim = false;             // a clip has to end first
  bool isWaitAction = false;           // the action ends with its clip

  engine::Ref<Base> toPlayer;       // the partner, whose own is this one
  bool isPlayer2 = false;           // it is the passive side
  int32_t IDInteract = -1;          // with whom, as the server knows it; it outlasts the action
  engine::Ref<Base> parent, child;  // who carries it, and whom it carries
  int16_t actionFollow = -1;        // what both do then
  float actionSpeed = 0;            // in place of the usual one; 0: none

  bool isWaitForAction = false;    // it was asked for something that has not begun
  bool isControlByAction = false;  // a scene moves it
};
