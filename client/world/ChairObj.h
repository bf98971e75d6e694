#pragma once
#include <string>
#include <vector>

#include "client/characters/Place.h"

// Something to sit or lie on: a bench, a stool, a bed, or an object of the server with several seats.
//
// Its scene object names the points: "posS<n>" where one sits on place n, "posJ" where one stands before.
class ChairObj : public SeatObject {
 public:
  static constexpr int kNoPlace = 100;

  // Of the map itself; `CreatePosJoin` makes the points before it.
  ChairObj(int id, int numSeat, engine::Object& obj);
  void CreatePosJoin();
  // Furniture and objects of the server. 0 places: as many as there are points to sit.
  ChairObj(int id, int numSeat, int width, engine::Object* obj);
  // One more part of an object with several, which has its own action.
  void addPosJoin(int index, engine::Object* part, int16_t action);

  std::string name;
  int32_t width = 0;
  bool isActionItem = false;

  // --- Free places
  int getSeatable() const;       // kNoPlace: none
  int GetSeatableIndex() const;  // -1: none
  int getIndexAble() const;      // for whoever is invited; kNoPlace: none
  bool checkCanSit(int index) const;
  void setSitable(int index, bool taken, Mirel* who) override;
  void reset();

  // --- Where
  engine::Vec3 getPosTo() const;
  engine::Vec3 getPosJoin(int seat) const override;
  engine::Object* getJoinTransform(int seat) const override;
  engine::Vec3 getPosSit(int seat) const override;
  engine::Object* getPosSitObj(int seat) const override;
  engine::Vec3 getPosGetLine(int seat) const override;
  float getAngleSeat(int seat) const override;
  int16_t getActionSeat(int seat) const override;

 private:
  void findSeats();
  void playWhileTaken(Mirel* who);

  using Points = std::vector<engine::Ref<engine::Object>>;
  Points join_, seat_;
  std::vector<bool> isAble_;  // taken
  struct Part {
    engine::Ref<engine::Object> join;
    int16_t action = 0;
  };
  std::vector<Part> parts_;
};
