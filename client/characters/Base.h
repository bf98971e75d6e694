#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <utility>

#include "client/base/genders.h"
#include "client/characters/ActionEffect.h"
#include "client/characters/Clips.h"
#include "client/characters/Doing.h"
#include "client/characters/Face.h"
#include "client/characters/Position.h"
#include "client/characters/Walk.h"
#include "engine/core/Object.h"

namespace engine {
struct RayHit;
}
class Mirel;

// Whoever stands, walks and acts in the world. Positions are those of the world; angles are whole degrees, 0
// facing +z and 90 facing +x.
//
// Who makes a character owns it, by a unique_ptr: the map its players, a screen those that it shows. All
// others keep a Ref<Base> or Ref<Mirel>, which reads as none once the character is gone. Its model is an
// object of the scene and may be missing at any time.
class Base : public engine::Tracked, public Doing {
 public:
  ~Base() override;

  // Actions that the client itself asks for.
  static constexpr int16_t STAND = 1, MOVE = 2, GHE_CAO = 5, SIT = 9, NAM_GIUONG = 14, NGOI_WC = 19,
                           NGOI_CAR = -311;
  static constexpr int16_t TYPE_WALK = 0, TYPE_SWIM = 1, TYPE_FLY = 2;  // ways to stand and move
  static constexpr int8_t BOY = genders::Boy, GIRL = genders::Girl;

  // --- Who it is
  int32_t ID = 0;
  std::string name;
  int8_t gender = 0;
  bool isSculpture = false;  // a statue: it always does the same
  bool isNPC() const { return ID > 1'000'000'000; }
  bool isOwn() const;  // the player's own character

  // --- Its model
  engine::Ref<engine::Object> gameObj;
  engine::Ref<engine::Object> rootObj, hipObj, headObj;  // bones
  engine::Vec3 sizePlayer{0};                            // zero: as it was made
  bool isShowModel = true;
  bool isDone = false;         // the model has been built
  bool isLoadAllPart = false;  // and wears all that makes up a body
  bool PlayerObjExist() const { return bool(gameObj); }
  void showHideColliderRootObj(bool isShow);

  Clips clips{*this};
  virtual bool fetchClip(const std::string& name) = 0;  // into the model; false: ask again
  Face face;
  ActionEffect effect{*this};

  // --- Each physics step
  virtual void update();
  virtual void UpdateAction() {}
  virtual void DoNextAction() = 0;  // begins what is queued

  // --- Where it is
  virtual engine::Vec3 GetPosition() const;
  engine::Vec3 GetGoal() const;        // of its walk, or where it stands
  void setPosition(engine::Vec3 pos);  // at once; ends a walk
  void setPositionSmooth(engine::Vec3 pos);
  // On the ground below a point, or the point itself where there is none.
  static engine::Vec3 RaycastToGround(engine::Vec3 pos, int lenghtUp, int lenght);
  static std::optional<engine::RayHit> RaycastToGround(engine::Vec3 pos);

  // Under another object, which it then moves with; none: free again.
  void SetParentObj(engine::Object* parent);
  engine::Ref<engine::Object> parentObj;

  // --- Where it looks. It turns there by itself, `setAngle` turns it at once. -1 changes nothing.
  int32_t lookAngle = 0;
  int32_t nextAngle = 0;  // at the end of the way
  int16_t GetAngle() const;
  int32_t GetLookAngle() const { return lookAngle; }
  void SetLookAngle(int value);
  void SetNextAngle(int value);
  void setAngle(int value);
  void Rotate(float value);
  bool isRotated() const;

  // --- Walking
  // An angle of -1 looks along the last leg. `isSendMove`: the server is told, for the own character.
  void SetMoveTo(engine::Vec3 pos, int angle, bool isSendMove);
  void setPosTemp(const Position& pos);  // turns to a point on a way round something
  void resetMove();
  void resetPath();

  bool isWaitMove = false;  // it walks
  bool forceMove = false;   // the next walk ends at once
  float v = 0.7f;           // world units a physics step
  std::optional<Position> posTemp = Position();
  std::string moveToJoin;  // a portal to go through at the end
  Walk walk{*this};

  // --- How it stands and moves: on land, in water, in the air
  int16_t standAction = STAND, moveAction = MOVE, defaultActionType = TYPE_WALK;
  virtual void setMoveStandAction(int16_t type) { SetDefaultAction(type); }
  void SetDefaultAction(int16_t type);
  void SetDefaultAction(int16_t stand, int16_t move, float speed);
  void checkGround();  // the own character walks or swims by what is below it
  bool isSwimming() const { return defaultActionType == TYPE_SWIM; }
  bool isFlying() const { return defaultActionType == TYPE_FLY; }

  // --- Actions
  // The clip of the current action, each step; it begins, goes on, or ends what waits for its end.
  void UpdateAnim(const std::string& aname, int nAnim, const std::string& animPart, bool isLoop);
  void SetNextAction(int16_t act, int angle);
  void Stand();
  void CancelAction();
  void CancelWaitAction();
  void removeAction();

  // --- With others
  void SetFollow(Base& mir, int16_t act);  // hangs at its model
  void resetFollow();
  void endTogether();  // all who did something with it go on alone, and so does it
  void stayAlone();    // the other one has ended it: it sits on, or stands where it is

  // --- Seats and cars
  bool isSitOnSomeThing() const;
  void getUp();             // from its seat, which is free then; it stays where it is
  virtual void OutCar() {}  // onto the ground beside it

  static constexpr float kNotMeasured = 1000;
  float currentY = kNotMeasured;  // of the ground when it was last measured

 protected:
  Base();
  virtual engine::Object& hold() const = 0;  // where its model hangs otherwise
  virtual bool searchesWay() const { return false; }
  virtual void tellMove(engine::Vec3 /*to*/) {}  // the server, of a leg of the own way
  // Before it sets out: true when it stands at its goal already.
  virtual bool isSetDown(engine::Vec3 /*pos*/, int /*angle*/) { return false; }
  void leavePartner();  // the server hears of it
  Seated leaveSeat() { return std::exchange(static_cast<Seated&>(*this), {}); }

 private:
  friend class ActionEffect;
  // Answers what of the effect hangs in the skeleton now.
  virtual std::vector<engine::Ref<engine::Object>> wearEffect(engine::Object& /*effect*/) { return {}; }

  void UpdateMove();
  void UpdateRotation();
  std::vector<engine::Vec3> findWay(engine::Vec3 from, engine::Vec3 goal) const;
  void setOutFromSeat(engine::Vec3& from, engine::Vec3& goal);
  void takeAlong();
  void EndAction(int16_t act);

  bool isSendMove_ = false;  // the server is told of each leg
};
