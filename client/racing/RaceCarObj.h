#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "client/characters/CarInfo.h"
#include "client/data/tables/RaceCarTable.h"
#include "client/racing/RemoteMove.h"
#include "client/racing/WayPoint.h"
#include "engine/audio/Sound.h"
#include "engine/core/Object.h"
#include "engine/resources/Texture.h"

namespace engine {
class RigidBody;
}
class Mirel;

// A car of a race: the player's own one, which obeys the buttons, those of others, which follow what the
// server tells, and those that drive themselves. It stands until `isBeginRace`.
class RaceCarObj : public engine::Behaviour {
 public:
  static constexpr float SCALE = 20;  // units of the world in a metre
  static void setGravity();           // with which it drives as it should

  // Of a car's model, which ends what it does in the park: it gets a body and drives like that part.
  static RaceCarObj& make(engine::Object& model, int32_t ID);

  int32_t ID = 0;        // what it is in the catalogue
  int32_t IDPlayer = 0;  // whose it is
  bool isMe = false, autoDrive = false;
  bool isBeginRace = false, isFinish = false;  // it may also end on its way
  int32_t totalLap = 1;
  bool isThere() const { return lap >= totalLap; }

  // --- The buttons
  void InputLeft() { isMoveLeft_ = true; }
  void StopInputLeft() { isMoveLeft_ = false; }
  void InputRight() { isMoveRight_ = true; }
  void StopInputRight() { isMoveRight_ = false; }
  void InputBrake(bool brakeCar);
  void InputDrift();
  void StopInputDrift() { drifting_ = false; }
  void InputNitro();
  void InputBoost();
  bool isFullNitro() const { return nitroRefill_ >= stat_.reachargeTimeNitro; }
  // Of the tank, 0 to 1 and a little above.
  float nitroFill() const { return nitroRefill_ / stat_.reachargeTimeNitro; }
  bool canBoost = false;

  // --- Where it is
  int32_t lap = 0, rank = 0;  // laps that are done; the first one's rank is 0
  int32_t place = 0;          // at the finish, from 1; 0: not known yet
  uint8_t checkPoint = 0;
  float raceDis = 0;         // driven, in units
  float raceTime = 0;        // seconds since the start
  engine::Vec3 velocity{0};  // in metres a second
  void SetLapWP(WayPoint& line, float lane);
  int32_t resets = 0;  // how often it was put back on the line

  // --- People and looks
  engine::Ref<Mirel> OwnerRace;
  void setPlayer(Mirel& driver);
  void SetCarInfo(const CarInfo& info);  // what is not -1 changes
  void Active() { object().setActive(true); }
  void hideCar() { object().setActive(false); }
  // One that is much nearer to the eye than the own car fades away: it would cover the road.
  void clearView(const engine::Object& eye, const RaceCarObj& own);
  void fade(float part);               // 1: it isn't seen
  void DestroyCar(bool isDestroyCar);  // or only hides it; its driver is free again in both cases

  engine::TexturePtr miniMap() const { return miniMap_; }  // the road around the own car, from above

  // --- The cars of others
  void SetMove(engine::Vec3 position, engine::Vec3 angles, engine::Vec3 velocity);  // told by the server
  // The own car tells where it is, ten times a second.
  std::function<void(engine::Vec3 position, engine::Vec3 angles, engine::Vec3 velocity)> moved;
  bool isSilent() const;                     // nothing has been told for long
  std::function<void(float change)> bumped;  // into something; metres a second that it has cost

  void started() override;
  void step() override;

  // --- Set by the template
  engine::Ref<engine::Object> body, paintbody, shadow, skid1, skid2;
  std::vector<engine::Ref<engine::Object>> wheels;  // the two that steer come first
  engine::SoundPtr carSkid, carNitro, carHit;
  bool guestMode = false;  // those of others move from state to state, and wait for the next

 private:
  // --- Driving
  void driveByHand();
  void useNitro();
  void fillNitro();
  void followOthers();
  void move();
  void slide();
  void speedUp();
  float fastest() const;
  bool leansOnBorder() const;
  void yaw(engine::Vec3 ground);  // its normal
  float forgiven() const;         // the part of a turn that is left
  void rollOut();
  void checkStuck();

  // --- Along the track
  const WayPoint::Way& way() const;  // that it is on
  void measure();
  void goOn();
  void putBack();
  void followRoute();
  void driveItself();
  void steerTo(engine::Vec3 aim);
  void chooseLane();

  // --- Looks
  void tellDriver(const char* name, bool isOn) const;  // a switch of his clips
  void turnDriver(float way) const;
  void feelBump(float change);
  void blow(const char* part, bool isOn) const;
  void showNitro(bool isOn);
  void showSpeed(bool isFast);
  void play(const engine::SoundPtr& sound) const;
  void skid(bool isOn) const;
  void tilt() const;
  void turnWheels();
  void castShadow() const;

  // Speeds in metres a second, and how much of them comes with each step.
  RaceCarStat stat_{.name = {},
                    .acc = 0.2f,
                    .maxSpeed = 40,
                    .accNitro = 0.3f,
                    .timeNitro = 2,
                    .vNitro = 23,
                    .reachargeTimeNitro = 3.8f,
                    .miniBoost = 0.5f,
                    .miniBoostTime = 0.7f};
  engine::Ref<engine::RigidBody> rigid_;

  bool isMoveLeft_ = false, isMoveRight_ = false, isBrake_ = false, drifting_ = false;
  float acc_ = 0, steer_ = 0;             // -1 to 1
  engine::Vec3 vLocal_{0};                // the velocity in its own axes
  float pitch_ = 0, roll_ = 0;            // degrees that the body tilts
  float wheelRota_ = 0, wheelAngle_ = 0;  // degrees

  float nitro_ = 0, nitroRefill_ = 0;   // what burns, and what is in the tank: seconds of drifting
  float boost_ = 0;                     // seconds that are left
  float timeCheckBoost_ = 0;            // drifted since the last one
  float stuckTime_ = 0, bumpTime_ = 0;  // seconds
  int iMove_ = 0;                       // steps, up to 5

  engine::Ref<WayPoint> lapWp_, curWp_;
  bool isToNext2_ = false;            // it is on the branch
  float before_ = 0;                  // driven in the laps before
  float wpDis_ = 0, aside_ = 0;       // still to go to the next waypoint; beside the line
  float offset_ = 0, curOffset_ = 0;  // the lane that it wants, and has
  float dares_ = 1;                   // of the full speed, when the computer drives
  float checkTime_ = 0;               // until it chooses again

  RemoteMove remote_;
  engine::TexturePtr miniMap_;
  CarInfo carInfo_;
  bool isChangeCarInfo_ = false;  // it is still to be painted
  bool isFlaming_ = false, isFast_ = false;
  float faded_ = 0;  // 1: not seen
};
