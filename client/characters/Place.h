#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Object.h"

class Mirel;

// Something of the map with places to sit or lie on. A place that it does not have reads as its first one.
// Clips of sitting and lying lift the body to the height of a seat: the character itself stays on the ground.
class SeatObject {
 public:
  virtual ~SeatObject() = default;

  int16_t ID = -1;
  int32_t IDItemDynamic = -1;  // of the moving or interactive object that it belongs to; -1: plain furniture
  int16_t action = 0;          // of whoever sits there
  int32_t nSeat = 0;
  engine::Ref<engine::Object> gameObj;

  virtual engine::Vec3 getPosJoin(int seat) const = 0;  // where one stands before and after
  virtual engine::Object* getJoinTransform(int seat) const = 0;
  virtual engine::Vec3 getPosSit(int seat) const = 0;
  virtual engine::Object* getPosSitObj(int seat) const = 0;
  virtual engine::Vec3 getPosGetLine(int seat) const = 0;  // in the queue before it
  virtual float getAngleSeat(int seat) const = 0;          // of interactive objects
  virtual int16_t getActionSeat(int seat) const = 0;       // the same
  virtual void setSitable(int seat, bool taken, Mirel* who) = 0;

  // The moving object that it is part of.
  struct Carrier : engine::Tracked {
    int32_t ID = 0;
    int8_t type = 0;
    engine::Vec3 position{0};
    bool isStartPlayAnim = false;
    virtual void playAnim() = 0;
    virtual void setCollectItem() = 0;
  };
  engine::Ref<Carrier> dynamicObj;
};

// What characters ask the map that they are on. Without one they stand on open ground.
class Place {
 public:
  static Place& gI();               // the current one
  static void enter(Place* place);  // none: back to open ground
  virtual ~Place();

  virtual int32_t mapCurrent() const { return -1; }
  virtual int32_t roomID() const { return -1; }
  Mirel* getMirel(int32_t id);                             // the own character too
  virtual bool isComing(int32_t /*id*/) { return false; }  // its body is still to be built
  virtual SeatObject* getChairObj(int /*id*/) { return nullptr; }

  // The points to pass, the goal included; empty when there is no way.
  virtual std::vector<engine::Vec3> findPath(engine::Vec3 from, engine::Vec3 to) { return {from, to}; }
  virtual int16_t cellType(engine::Vec3 /*position*/) { return 0; }

  virtual void doJoin(const std::string& /*portal*/) {}
  virtual void ShowBlueIcon(engine::Vec3 /*position*/) {}
  virtual void askStopInteract() {}  // the own character asks to leave a moving object

 private:
  virtual Mirel* findPlayer(int32_t /*id*/) { return nullptr; }  // among the others
};
