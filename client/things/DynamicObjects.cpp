/*
 * Owns the things on the current map and passes the moments of the world on to them. A list from
 * the server is merged in by ID, single things come and go in between, and each physics step
 * updates them all once beginLoadDynamicObj is set. Leaving the map or changing the board drops
 * only the models, which later steps load again; a restart empties the list. Through Load it also
 * tells whether any model is still awaited.
 */
#include "client/things/DynamicObjects.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/things/DynamicObject.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"

using namespace engine;

static const At step(Moment::WorldThings, [] { DynamicObjects::gI().update(); });
static const At mapLeft(Moment::MapLeft, [] { DynamicObjects::gI().reloadDynamicObj(); });
static const At boardChanges(Moment::BoardChanges, [] { DynamicObjects::gI().reloadDynamicObj(); });
static const At mapStands(Moment::MapStands, [] { DynamicObjects::gI().forgetSeats(); });
static const At restart(Moment::RestartMap, [] { DynamicObjects::gI().clearListDynamicObj(); });

DynamicObjects::DynamicObjects() { Load::gI(); }  // which has to outlive the things on it
DynamicObjects::~DynamicObjects() = default;

DynamicObject* DynamicObjects::getDynamicObj(int32_t id) const {
  const auto found = std::ranges::find(listDynamicObj, id, [](const auto& each) { return each->ID; });
  return found == listDynamicObj.end() ? nullptr : found->get();
}

DynamicObject* DynamicObjects::getModelDynamicObj(int idModel) const {
  const auto found =
      std::ranges::find(listDynamicObj, idModel, [](const auto& each) { return each->info.IDmodel; });
  return found == listDynamicObj.end() ? nullptr : found->get();
}

int16_t DynamicObjects::seatOf(int32_t thing, int16_t chair) const {
  const DynamicObject* const found = chair != -1 ? getDynamicObj(thing) : nullptr;
  // A thing whose model hasn't come has no chair yet, so the number goes back unchanged.
  return found && found->chair() ? found->idChair : chair;
}

void DynamicObjects::setListDynamicObj(const std::vector<DynamicRecord>& list) {
  reloadDynamicObj();
  // A thing that is in the new list keeps its object and its old record. Erasing comes before
  // adding, so that places below the limit become free and something gone isn't revived in place
  // of a new thing.
  std::erase_if(listDynamicObj, [&](const auto& each) {
    return std::ranges::find(list, each->ID, &DynamicRecord::ID) == list.end();
  });
  for (const DynamicRecord& each : list)
    if (!getDynamicObj(each.ID)) addDynamicObj(std::make_unique<DynamicObject>(each));
}

// Something to fetch is there again where it was before.
void DynamicObjects::addDynamicObj(std::unique_ptr<DynamicObject> obj) {
  constexpr float kSamePlace = 3;
  const auto isOld = [&](const auto& each) {
    return each->type == DynamicRecord::Type_CollectItem &&
           glm::distance(each->position, obj->position) <= kSamePlace;
  };
  if (obj->type == DynamicRecord::Type_CollectItem)
    if (const auto old = std::ranges::find_if(listDynamicObj, isOld); old != listDynamicObj.end())
      return (*old)->revive();
  constexpr size_t kMost = 255;  // those who come in hear of no more
  // Takes out an older thing with the same ID first, so IDs stay unique. When the list is full the
  // new one is dropped without notice.
  removeDynamicObj(obj->ID);
  if (listDynamicObj.size() < kMost) listDynamicObj.push_back(std::move(obj));
}

void DynamicObjects::removeDynamicObj(int32_t id) {
  const auto found = std::ranges::find(listDynamicObj, id, [](const auto& each) { return each->ID; });
  if (found != listDynamicObj.end()) listDynamicObj.erase(found);
}

void DynamicObjects::reloadDynamicObj() {
  for (const auto& each : listDynamicObj) each->destroy();
}

void DynamicObjects::clearListDynamicObj() { listDynamicObj.clear(); }

void DynamicObjects::forgetSeats() {
  // Has to come first: destroy() finds the people to get off by idChair, and with -1 it would
  // leave them seated.
  reloadDynamicObj();
  for (const auto& each : listDynamicObj) each->idChair = -1;
}

void DynamicObjects::onInteractDynamicObj(int32_t player, int16_t action, int32_t id, int8_t moneyType,
                                          int32_t change) {
  // Happens before the player is looked up, so the thing goes even if he isn't on this map.
  if (id > 0) removeDynamicObj(id);
  Mirel* const mirel = Load::gI().getMirel(player);
  if (!mirel) return;
  if (change != 0) mirel->tag.AddMoney(moneyType, change);
  // Only somebody who just stands takes up the action; another one under way isn't broken off.
  if (action > 0 && mirel->action == mirel->standAction) GameScr::gI().onAction(player, action, -1);
}

void DynamicObjects::update() {
  // Starts as true and is cleared by the first thing still waiting for its model. While things are
  // hidden or may not load yet it stays true, so they hold nothing up.
  Load::gI().isLoadAllDynamicObj = true;
  if (Main::gI().HIDE_ITEMMAP || !beginLoadDynamicObj) return;
  for (const auto& each : listDynamicObj) {
    each->update();
    if (!each->isReady()) Load::gI().isLoadAllDynamicObj = false;
  }
}
