// What the server makes pets do.
#include "client/pets/PetManager.h"

#include <algorithm>
#include <vector>

#include "client/characters/Mirel.h"
#include "client/chat/trace.h"
#include "client/data/GameData.h"
#include "client/data/tables/PetTable.h"
#include "client/pets/Pet.h"
#include "client/world/Load.h"

using namespace engine;

// For angles from 0 to 359 the result stays between 1 and 360: 90 gives 270, 181 gives 1, and 180
// gives 360, the same way as 0.
static int opposite(int angle) { return angle < 181 ? angle + 180 : angle - 180; }

static bool isWithPet(const ActionInfo& info) { return info.type == 5 || info.type == 55; }
// A type in neither this list nor isWithPet counts as done alone, so new types with a partner
// belong here.
static bool isWithPerson(const ActionInfo& info) {
  static constexpr int8_t kTypes[] = {2, 12, 22, 3, 13, 23, 52, 62, 72, 53, 63, 73};
  return std::ranges::count(kTypes, info.type) > 0;
}

static void put(Pet& pet, Vec3 pos, int angle) {
  pet.clearActionInteract();
  pet.resetPath();
  if (pet.isIncar) return;
  if (pos != Vec3(0)) pet.setPosition(pos);
  pet.setAngle(angle != -1 ? angle : pet.GetAngle());  // also in the middle of a turn
}

void PetManager::onActionPet(const Act& act) {
  const auto info = GameData::gI().pets->listPetActionInfo.find(act.action);
  if (!getPet(act.idUser, act.IDpet) || !info) return;
  // The one that a screen shows of it does the same.
  if (petInfo && ownerOfShown == act.idUser && petInfo->IDpet == act.IDpet) petInfo->playAction(act.action);
  if (isWithPet(*info)) return onActionPetWithPet(act);
  isWithPerson(*info) ? onActionPetWithChar(act) : onActionPetAlone(act);
}

void PetManager::onActionPetWithPet(const Act& act) {
  Pet* const first = getPet(act.idUser, act.IDpet);
  Pet* const second = getPet(act.idUser2, act.IDpet2);
  if (!first || !second || !first->gameObj || !second->gameObj || first == second) return;
  put(*first, act.pos, act.angle);
  // Taken from the first pet after put has moved and turned it, so the two calls can't be swapped.
  // With a distance of 10 and an angle of 90 the second stands 10 units ahead and looks back at
  // 270.
  put(*second, first->GetPosition() + first->gameObj->forward() * distanceInteract, opposite(act.angle));
  first->setActionWithPet(act.action, act.idUser2, act.IDpet2, false, -1);
  second->setActionWithPet(act.action, act.idUser, act.IDpet, true, -1);
}

// The person about to join is left out, so that his own place doesn't count as taken when freeSide
// looks for one.
static std::vector<const Mirel*> othersWith(const Pet& pet, const Mirel& person) {
  std::vector<const Mirel*> all;
  for (const Mirel* const each : Load::gI().everybody())
    if (each != &person && each->gameObj && each->isWith(pet)) all.push_back(each);
  return all;
}

static Vec3 towards(int angle) { return fromEuler({0, float(angle), 0}) * kForward; }

int PetManager::freeSide(const Pet& pet, int angle, const std::vector<const Mirel*>& others) const {
  // At a distanceInteract of 10 the sides 60 degrees apart are also 10 units apart, so somebody
  // exactly on one leaves its neighbour free.
  constexpr float kBody = 10;
  const auto isTaken = [&](Vec3 place) {
    return std::ranges::any_of(
        others, [&](const Mirel* each) { return glm::distance(each->GetPosition(), place) < kBody; });
  };
  // Tries the wanted side, then goes outwards by turns: from 90 it tests 90, 150, 30, 210 and 330.
  // If all five are taken, the wanted angle comes back and two people may share a place.
  for (const int turn : {0, 60, 300, 120, 240})
    if (const int side = (angle + turn) % 360; !isTaken(pet.GetPosition() + towards(side) * distanceInteract))
      return side;
  return angle;
}

void PetManager::onActionPetWithChar(const Act& act) {
  Pet* const pet = getPet(act.idUser, act.IDpet);
  Mirel* const person = Load::gI().getMirel(act.idUser2);
  if (!pet || !person) return;
  const Mirel* const owner = pet->owner();
  trace("--ActionPetWithChar from " + (owner ? owner->name : std::to_string(act.idUser)) + " To " +
        person->name);
  if (!pet->gameObj || !person->gameObj) return;
  const auto others = othersWith(*pet, *person);
  // Whoever drives, rides or swims stays there, and so does the pet.
  const bool isApart = person->parentObj || person->isSwimming();
  const Vec3 place = isApart ? Vec3(0) : act.pos;
  // With others around it the pet keeps its place and angle, and the newcomer is fitted in around
  // it.
  if (others.empty()) put(*pet, place, isApart ? -1 : act.angle);  // it doesn't turn away from them
  pet->setActionWithChar(act.action, act.idUser2);
  if (isApart) return;

  person->resetMove();
  if (person->IDChair != -1) {  // he sits down again
    // Kept before setAngle below turns him towards the pet, so that it holds the angle he had on
    // the chair.
    person->lastAngle = person->GetAngle();
    person->Stand();
  }
  person->removeAction();
  const int side = freeSide(*pet, pet->GetAngle(), others);
  person->setPosition(pet->GetPosition() + towards(side) * distanceInteract);
  person->setAngle(opposite(side));
  person->setActionWithPet(act.action, *pet);
}

// Nobody is put anywhere: the person walks to it, or else it walks there itself.
void PetManager::onSetActionPet(const Act& act) {
  Pet* const pet = getPet(act.idUser, act.IDpet);
  if (!pet || !pet->gameObj) return;
  if (Mirel* const person = Load::gI().getMirel(act.idUser2); person && person->gameObj)
    return person->SetActionWith(act.action, *pet, act.pos, act.angle, Vec3(0), -1);
  pet->doMove(act.pos);
  pet->SetNextAction(act.action, act.angle);
}

void PetManager::onActionPetAlone(const Act& act) {
  Pet* const pet = getPet(act.idUser, act.IDpet);
  if (!pet || !pet->gameObj) return;
  pet->clearActionInteract();
  pet->clearFollow(false);
  // Must come after clearFollow, which resets the path when it ends a follow and would throw this
  // walk away.
  pet->SetMoveTo(act.pos, act.angle, false);
  pet->setActionWithPet(act.action, act.idUser, act.IDpet, true, act.angle);
}

// An IDpet2 of -1 means that the partner is a person. Either side is released even if the other is
// no longer there.
void PetManager::clearInteract(int32_t idUser, int16_t IDpet, int32_t idUser2, int16_t IDpet2) {
  if (Pet* const pet = getPet(idUser, IDpet)) pet->clearActionInteract();
  if (IDpet2 != -1) {
    if (Pet* const partner = getPet(idUser2, IDpet2)) partner->clearActionInteract();
  } else if (Mirel* const person = Load::gI().getMirel(idUser2)) {
    person->clearActionPet();
  }
}

// --- Following others

void PetManager::onFollow(const FollowCommand& follow) {
  Pet* const pet = getPet(follow.idUser, follow.IDpet);
  Base* target = Load::gI().getMirel(follow.idUserFollow);
  if (follow.idPetFollow != -1) target = getPet(follow.idUserFollow, follow.idPetFollow);
  if (!pet || !pet->gameObj || !target || !target->gameObj) return;
  // Only the target's object is kept, so once that reference is empty followWhom goes back to
  // following the owner.
  pet->setFollow({.IDplayer = follow.idUserFollow,
                  .IDpet = follow.idPetFollow,
                  .type = follow.type,
                  .farthest = float(follow.distance),
                  .longest = float(follow.time),
                  .target = target->gameObj});
}

void PetManager::clearFollow(int32_t idUser, int16_t IDpet, int32_t idUser2, int16_t IDpet2) {
  // False keeps the end of the follow from being sent back to the server.
  if (Pet* const pet = getPet(idUser, IDpet)) pet->clearFollow(false);
  if (IDpet2 == -1) return;
  if (Pet* const other = getPet(idUser2, IDpet2)) other->clearFollow(false);
}
