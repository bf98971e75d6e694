#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/characters/Base.h"
#include "client/characters/Body.h"
#include "client/characters/Clothes.h"
#include "client/characters/PlayerRecord.h"
#include "client/characters/Tag.h"

class SeatObject;

// A person: the player's own character (Canvas::gI().mirel), the others on the map, and those that screens
// show.
class Mirel : public Base, public PlayerRecord {
 public:
  Mirel();
  Mirel(int32_t id, std::string name);
  ~Mirel() override;

  // The own character takes the place of an earlier one; Canvas::gI().mirel links to it.
  static Mirel& makeOwn(int32_t id, std::string name);
  static void removeOwn();

  static engine::Object& playerHold();  // "Players"

  Clothes clothes{*this};
  Body body{*this};
  Tag tag{*this};
  void removePlayer();  // it leaves its seat, its partner and the scene

  void update() override;
  void UpdateAction() override;
  void DoNextAction() override;

  // --- Moves and actions that wait for their turn
  bool PrepairMove(engine::Vec3 pos);  // at most one a second
  void queueAction(int16_t act, int16_t angle);
  void playAction(int16_t act) { action = act; }
  void playActionLookClothes(int zOrther);  // looks at what it has just put on
  void updateRotateMirel();                 // with the pointer that is dragged
  void doFeelingAction(int16_t act);        // asks the server

  // --- Actions of two
  void RequestActionWith(Mirel& mir2, int16_t act);  // asks the server
  void SetActionWith(int16_t act, Base& mir2, engine::Vec3 pos2, int angle2, engine::Vec3 pos1 = {},
                     int angle1 = -1);
  static constexpr float disInteract = 10;  // between them

  // --- Seats and things
  void SetActionItem(SeatObject& chair, bool isActionInteract, int IDinteract, int IDInvite, int seat,
                     const std::string& tag);  // asks the server
  void OnActionItem(int16_t idChair, int16_t seat, int16_t angle);
  void LeaveDynamicObj();
  bool isSetParentChair = false;  // its next action begins on the seat

  // --- Food in the hand
  void addPartFood(int16_t id);
  void removePartFood();
  static void DoSendFood(int32_t idFrom, int32_t idTo);

  bool clearActionBeforeChangeMap();  // false: first it has to leave a moving object
  void resetAction();
  void RayCastToY();

 protected:
  engine::Object& hold() const override { return playerHold(); }
  bool findsWay() const override;

 private:
  engine::Vec3 posPreMove_{0};
  float moveDelay_ = 0;
  bool isUpdateAction_ = false;
  int16_t nextAct_ = 0, nextActAngle_ = -1;
  int16_t backUpHandItem_ = -1, itemFood_ = -1;  // parts
};
