/*
 * Builds a text snapshot of everybody on the map that can be compared between clients.
 * seenPeople() sorts the people by name and describe() turns each into one line, with helpers for
 * places, holders and lists of numbers. Lists are sorted and seats of things are named by the
 * thing's ID, so that local order and numbering don't show.
 */
#include "client/app/seenPeople.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "client/cars/CarObj.h"
#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/world/Load.h"

// Sorts its own copy by value, not as text: 413 and 31 give "31,413". Duplicates stay, and an
// empty list gives "none".
static std::string joined(std::vector<int> numbers) {
  std::ranges::sort(numbers);
  std::string all;
  for (const int each : numbers) all += (all.empty() ? "" : ",") + std::to_string(each);
  return all.empty() ? "none" : all;
}

// The seats of things have other numbers on each client.
static std::string seatOf(const Mirel& who) {
  for (const auto& thing : DynamicObjects::gI().listDynamicObj)
    if (thing->idChair != -1 && thing->idChair == who.IDChair)
      return "thing_" + std::to_string(thing->ID) + "/" + std::to_string(who.IDSeat);
  // No listed thing has this chair, so the chair's own number is used.
  return "seat_" + std::to_string(who.IDChair) + "/" + std::to_string(who.IDSeat);
}

static std::string holderOf(const Mirel& who) {
  // The first match wins: a parent hides a car, and a car hides a chair.
  if (who.parent) return who.parent->name;
  if (who.IDCar != -1) return "car_" + std::to_string(who.IDCar) + "/" + std::to_string(who.IDSeat);
  return who.IDChair != -1 ? seatOf(who) : "ground";
}

static std::string placeOf(const engine::Vec3& place, const char* x, const char* z) {
  return x + std::to_string(std::lround(place.x)) + z + std::to_string(std::lround(place.z));
}

static std::string describe(const Mirel& who) {
  // Without a body the line ends here, before the position or the car is read.
  if (!who.gameObj) return "name=" + who.name + " without a body";
  std::vector<int> parts, pets;
  for (const auto& each : who.clothes.listPart) parts.push_back(each->idPart);
  for (const Pet* each : PetManager::gI().petsOf(who.ID, PetManager::Kind::Every))
    if (each->isUse) pets.push_back(each->IDinfo);
  const bool hasCar = who.car && who.car->isActive();
  return "name=" + who.name + placeOf(who.GetPosition(), " x=", " z=") + " on=" + holderOf(who) +
         " action=" + std::to_string(who.action) + " motion=" + std::to_string(who.defaultActionType) +
         " car=" + (hasCar ? "here" + placeOf(who.car->object().position(), " carX=", " carZ=") : "none") +
         " wears=" + joined(std::move(parts)) + " pets=" + joined(std::move(pets));
}

std::string seenPeople() {
  auto all = Load::gI().everybody();
  std::ranges::sort(all, {}, &Mirel::name);
  std::string lines;
  for (const Mirel* each : all) lines += (lines.empty() ? "" : "\n") + describe(*each);
  return lines;
}
