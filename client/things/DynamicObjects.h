#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "client/world/DynamicRecord.h"
#include "engine/core/Singles.h"

class DynamicObject;

// The things that the server has put on the current map, see DynamicObject.
class DynamicObjects {
 public:
  static DynamicObjects& gI() { return engine::single<DynamicObjects>(); }
  DynamicObjects();
  ~DynamicObjects();

  std::vector<std::unique_ptr<DynamicObject>> listDynamicObj;
  bool beginLoadDynamicObj = false;  // not before the furniture of a home stands

  DynamicObject* getDynamicObj(int32_t id) const;
  DynamicObject* getModelDynamicObj(int idModel) const;

  // What others call this seat: those of things have other numbers on each client. -1, or no thing: the same.
  int16_t seatOf(int32_t thing, int16_t chair) const;

  // What an entered place has: one that is there already stays.
  void setListDynamicObj(const std::vector<DynamicRecord>& list);
  void addDynamicObj(std::unique_ptr<DynamicObject> obj);
  void removeDynamicObj(int32_t id);
  void reloadDynamicObj();  // all get new models
  void clearListDynamicObj();
  void forgetSeats();  // the map's list of them begins anew

  // Somebody has caught or got something. 0: the thing stays.
  void onInteractDynamicObj(int32_t player, int16_t action, int32_t id, int8_t moneyType, int32_t change);

  void update();  // each physics step
};
