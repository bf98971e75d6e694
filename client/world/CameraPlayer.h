#pragma once
#include <array>
#include <cstdint>

#include "engine/core/Object.h"

namespace engine {
class Camera;
}
class CarObj;

// Holds the world's camera: it follows the own character, is turned and moved by fingers, keeps out of walls,
// and has a place of its own for shops, profile and the overview map.
//
// While it follows, the camera hangs on a pivot, which glides to the target and turns about the vertical.
class CameraPlayer : public engine::Behaviour {
 public:
  static CameraPlayer* gI();  // none without a world camera

  enum Type : int {
    Type_None = -1,
    Type_Map,
    Type_WaitRom,
    Type_Dance,
    Type_Shop,
    Type_Inventory,
    Type_FindRom,
    Type_EditHouse,
    Type_Seftfie,
    Type_Profile,
    Type_ShopModCar,
    Type_MiniMap_VX1,
    Type_Wedding,
    Type_RewardRace
  };

  void setCamera(Type type);

  // How it looks at the world just now, to come back to it.
  struct View {
    Type type;
    bool lock, canRotate, canChange, isSelfie;
    engine::Vec3 offset;  // from what it follows
    float near, far, fieldOfView, lift;
  };
  View view() const;
  void returnTo(const View& view);

  void SetTarget(engine::Object* to);
  engine::Ref<engine::Object> whatToFollow() const;  // the own character, or the middle of a small room
  void initCamera(engine::Object& to);               // takes the present view as the one to keep
  void ResetPos();                                   // at the target at once
  void setPosCamera(engine::Vec3 position) { object().setPosition(position); }
  void setPosCamera(engine::Vec3 point, float angle) { object().turnAround(point, engine::kUp, angle); }
  static constexpr float kFromFigure = 80;
  // From what a profile shows, which is left of its panel; `down` in degrees.
  void standBack(engine::Vec3 from, float distance, float down = 0);
  engine::Vec3 backFrom() const { return camPosition_; }  // there; it glides
  // `middle` of the part of the screen that no goods cover: there one sees whom it follows.
  void lookBeside(float middle);
  void rest(float seconds) { rest_ = seconds; }  // then it follows again
  void setLift(float to) { lift_ = to; }         // see engine::Camera; it glides there

  void created() override;
  void becameDisabled() override;
  void step() override;
  void frame() override;
  void late() override;

  Type currentType = Type_None;
  engine::Ref<engine::Object> target;
  engine::Ref<engine::Object> map;  // the place's own object, set by whoever loads it
  bool lockCamera = false;          // fingers don't move it
  bool canRotateCamera = true, canChangeCamera = true;
  bool isSeftfie = false;

 private:
  static constexpr float kReach = 100;  // from the own character: so far it may be moved

  // --- Fingers
  void readFingers();
  bool gatherFingers();
  void pinch();
  void resize();
  static void changeFOV(float value);
  void overview();
  void profile();
  void Move(engine::Vec2 by);
  void RotateAround(float pixels);
  void orbit(float pixels);  // where the place allows it
  void ChangeHigh(float pixels);
  static float lowest();  // from what it looks at
  void ChangeDistance(float by);
  void ChangeDistanceProfile(float by);
  void SetDistance(float to);
  void keepOutOfWalls();
  bool checkRotateCamVX1() const;

  // --- Following
  bool follows() const { return currentType == Type_Map || currentType == Type_WaitRom; }
  void follow();
  engine::Vec3 goal() const;
  static const CarObj* riddenCar();  // by the player, as a guest too
  void swing();
  void MoveTo(engine::Vec3 point, float part);
  void placePivot(engine::Vec3 offset);
  void leavePivot() { object().setParent(nullptr); }
  void lookFrom(engine::Vec3 position, engine::Vec3 angles, float far, float fieldOfView);
  void lookIntoShop(float yaw);
  void fitWindow();
  void showOnMap(const char* part, bool shown);
  engine::Camera& camera() const;

  engine::Ref<engine::Object> camCenter_;
  bool isWindowShort_ = false;  // when it was placed
  float middle_ = 0.5f;
  float lift_ = 0;          // that of the camera glides there
  float timeToPlayer_ = 0;  // seconds after a pan before it returns
  float distance_ = 200, smoothDistance_ = 200;
  float rest_ = 0;  // seconds
  engine::Vec3 lastLimit_{0};
  engine::Vec3 camPosition_{0};
  engine::Quat camRotation_{1, 0, 0, 0};
  bool isTouch_ = false;
  std::array<engine::Vec2, 2> fingers_{};  // how far each has moved since that was last read
};
