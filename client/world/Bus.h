#pragma once
#include "engine/core/Object.h"
#include "engine/core/Singles.h"

class Mirel;

// The bus of the parks. It takes the own character away to the map of all places, and brings it from there.
class Bus {
 public:
  static Bus& gI() { return engine::single<Bus>(); }

  enum Ride { None = -1, Arriving, Leaving };
  // Begins it, when the bus is there and no other ride runs. It brings only whoever comes from that map.
  void loadBus(Ride ride);
  void updateBus();  // each physics step
  void restView() const;
  void hidePassenger();  // who sits in the bus that comes
  void end();            // the player leaves in another way
  void clearData();      // the map goes

  bool isJoinBus = false;  // a ride runs
  bool isAboard() const { return isJoinBus && (typeBus_ == Leaving || stateBus_ <= Stopping); }

 private:
  void driveUp();
  void arrive(Mirel& own);
  void driveAway();

  engine::Ref<engine::Object> bus_;
  engine::Ref<engine::Object> door_;
  Ride typeBus_ = None;
  enum { Called, Stopping, Waiting, Departing } stateBus_ = Called;
  engine::Vec3 goal_{0};   // of those who get off
  float timeJoinBus_ = 0;  // seconds since the passenger got off
};
