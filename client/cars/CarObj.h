#pragma once
#include <cstdint>
#include <deque>
#include <vector>

#include "client/characters/CarInfo.h"
#include "engine/core/Object.h"

class Base;

// A point of a way that cars drive by themselves.
class CarWP : public engine::Behaviour {
 public:
  std::vector<engine::Ref<engine::Object>> next;  // the first one that is there is driven to
};

// A car that people drive through the world, with places for them and for pets. The player's own one obeys
// the joystick, those of others glide to where the server says. Nobody sees it before somebody gets in.
class CarObj : public engine::Behaviour {
 public:
  static CarObj* of(int32_t owner);  // none: he has none here, or its model is still to come

  int32_t ID = 0;      // of its owner
  int16_t IDPart = 0;  // what it is in the catalogue
  bool isMe = false;   // the player's own

  // --- Where it is
  bool isActive() const { return object().activeSelf(); }
  void Active() { object().setActive(true); }
  void hideCar() { object().setActive(false); }
  // At once, and it stands. Zero and -1 leave the place and the angle as they are.
  void SetPosition(engine::Vec3 pos, int angle);
  void SetMove(engine::Vec3 pos, int angle);  // told by the server
  float forwardSpeed() const { return vLocal_.z; }
  bool isMoving() const { return velocity_ != engine::Vec3(0); }

  // --- Places. The driver's is 0.
  engine::Object& GetJoin(int seat) const;   // where one stands before getting in
  int GetSeatAvailable(bool isOwner) const;  // -1: all are taken
  int GetSeatPetAvailable() const;           // the same
  void SetIn(Base& who, int seat, bool isPet);
  void resetSeatAvailable(int seat) { free(posSeat_, seat); }
  void resetSeatPetAvailable(int seat) { free(posPet_, seat); }

  // --- Its looks
  void SetCarInfo(const CarInfo& info);  // what is not -1 changes

  void created() override;
  void step() override;

  // --- Set by the template
  engine::Ref<engine::Object> body, shadow, wLF, wRF, wLR, wRR;
  engine::Ref<engine::Object> paintbody;  // what is painted
  std::vector<engine::Ref<engine::Object>> listPosJoin, listPosSeat, listPosPet;
  engine::Ref<engine::Object> carWP;  // where its way begins, if it has one

 private:
  struct Seat {
    engine::Vec3 position{0};
    float yaw = 0;
    bool isTaken = false;
  };
  static std::vector<Seat> takeSeats(std::vector<engine::Ref<engine::Object>>& points);
  static int firstFree(const std::vector<Seat>& seats, size_t from);
  static void free(std::vector<Seat>& seats, int seat);
  float top() const;  // of its body

  void driveByHand();
  void followWay();
  void move();
  void glide();
  void setOut();
  void tilt();
  void turnWheels();
  void standOnGround();

  engine::Ref<engine::Object> top_;  // body and wheels: it leans with the ground
  std::vector<Seat> posSeat_, posPet_;
  CarInfo carInfo_;
  bool isChangeCarInfo_ = false;  // it is still to be painted

  float acc_ = 0, steer_ = 0;             // -1 to 1
  float carTurn_ = 0;                     // degrees a step
  engine::Vec3 velocity_{0}, vLocal_{0};  // a step; the second one in its own axes
  float pitch_ = 0, roll_ = 0;            // degrees
  float vy_ = 0;
  float wheelRota_ = 0, wheelAngle_ = 0;
  struct Target {
    float x, z;
    int angle;
  };
  std::deque<Target> posTo_;
  int count_ = 0;          // steps since the own place was told, or until another car is at its next one
  bool hasMoved_ = false;  // since its place was told
};
