// The people on the map: what the server tells of them, and what they then do.
#include "client/world/GameScr.h"

#include <algorithm>

#include "client/characters/ActionManager.h"
#include "client/characters/DelayedActions.h"
#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"
#include "client/home/HouseScr.h"
#include "client/media/SeftfieScr.h"
#include "client/net/Answer.h"
#include "client/net/ParkService.h"
#include "client/shell/Moment.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/world/Load.h"
#include "client/world/Show.h"

using namespace engine;

// Looks among everyone the map knows, the own character included; null while a body is still to be
// built.
static Mirel* find(int32_t id) { return Load::gI().getMirel(id); }

// The pointer reaches into listPlayerJoin_, so it holds only until something is added to or erased
// from that list.
PlayerJoin* GameScr::findComing(int32_t id) {
  const auto found = std::ranges::find(listPlayerJoin_, id, &PlayerJoin::ID);
  return found == listPlayerJoin_.end() ? nullptr : &*found;
}

std::vector<GameScr::Other> GameScr::others() const {
  std::vector<Other> all;
  const auto add = [&](int32_t id, bool isKnown, Vec3 place) {
    all.push_back({id, isKnown ? std::optional(place) : std::nullopt});
  };
  // Whoever still waits for a body is told of from his record; a zero position there counts as not
  // known.
  for (const PlayerJoin& each : listPlayerJoin_)
    add(each.ID, each.record.position != Vec3(0), each.record.position);
  // With a body, the place is unknown only while the position is zero and forceMove is set. What
  // is reported is the goal, so somebody walking counts as being where he is going.
  for (const auto& each : Load::gI().listPlayer)
    add(each->ID, each->position != Vec3(0) || !each->forceMove, each->GetGoal());
  return all;
}

// The waiting record goes first, because this one is newer and the body is made at once. Somebody
// who has a body already keeps it, though the Show still hears of the join.
void GameScr::onAnyJoin(const PlayerJoin& player) {
  std::erase_if(listPlayerJoin_, [&](const PlayerJoin& each) { return each.ID == player.ID; });
  Show::onJoin(player.ID, player.record.position);
  if (find(player.ID)) return;
  Load::gI().AddPlayer(player.make());
  // AddPlayer() takes the pointer over and gives nothing back, so the new body is looked up by its
  // id before it is seated.
  if (Mirel* const made = find(player.ID)) player.takeSeat(*made);
}

void GameScr::onPlayerLeave(int32_t idUser) {
  // Somebody without a body isn't in listPlayer, where Load::removePlayer() would announce
  // PlayerGone, so it is announced here.
  if (std::erase_if(listPlayerJoin_, [&](const PlayerJoin& each) { return each.ID == idUser; }) > 0)
    reach(Moment::PlayerGone, idUser);
  if (!Show::onLeave(idUser)) Load::gI().removePlayer(idUser);
}

void GameScr::onMove(int32_t idUser, Vec3 posTo, int DesAngle) {
  // Whoever is carried by him comes along, once both are there.
  if (DelayedActions::gI().holdsTogether(idUser))
    return DelayedActions::gI().add(DelayedActions::Kind::Move, idUser,
                                    [=] { gI().onMove(idUser, posTo, DesAngle); });
  DelayedActions::gI().forget(idUser);
  // Without a body only the record changes, so that others() tells the latest place; the angle is
  // dropped.
  if (PlayerJoin* const coming = findComing(idUser)) {
    coming->record.position = posTo;
    return;
  }
  Mirel* const mirel = find(idUser);
  // The own character isn't moved from here, and a Show that answers true has dealt with the move
  // itself.
  if (mirel && !mirel->isOwn() && !Show::onMove(idUser, posTo, DesAngle))
    mirel->SetMoveTo(posTo, DesAngle, false);
}

// --- Actions

static void doQuestAction(Mirel& mirel, int16_t action, int16_t food) {
  // For quest actions the angle of the message carries a food id instead, and -1 means none.
  if (food != -1 && !mirel.isOwn()) mirel.addPartFood(food);
  mirel.setActionQuest(action);
}

static void showFace(Mirel& mirel, const ActionInfo& info) {
  // An id of 0 or less means no face. With 0 first and 12 second, an animation plays 12, while a
  // plain face plays nothing.
  int32_t face = info.IDTextureBefore;
  if (face <= 0 && info.type == ActionInfo::Type_Anim) face = info.IDTextureBefore2;
  if (face > 0) mirel.face.playFaceAni(face);
}

void GameScr::onAction(int32_t idUser, int16_t action, int16_t angle) {
  Mirel* const mirel = find(idUser);
  const bool isDelayed =
      mirel && !Show::now().placesPeople && DelayedActions::gI().shouldAddActionDelay(mirel->isLoadAllPart);
  if (mirel && mirel->isAhead()) return;
  // What waits keeps the id and not the pointer, and runs through all of onAction() again, so a
  // body that went or came in the meantime is looked up afresh.
  if (findComing(idUser) || isDelayed || DelayedActions::gI().holds(idUser))
    return DelayedActions::gI().add(DelayedActions::Kind::Feeling, idUser,
                                    [=] { gI().onAction(idUser, action, angle); });
  const auto info = GameData::gI().actions->getActionInfo(action);
  if (!mirel || !info) return;
  // A Show with its own handler takes the action over; only a plain face is still shown here.
  if (const auto& plays = Show::now().onAction) {
    plays(idUser, action);
    if (info->type == ActionInfo::Type_Face) showFace(*mirel, *info);
    return;
  }
  if (info->type == ActionInfo::Type_Quest) return doQuestAction(*mirel, action, angle);
  // An animation goes on to the body below after its face, while a plain face ends here.
  if (info->type == ActionInfo::Type_Face || info->type == ActionInfo::Type_Anim) showFace(*mirel, *info);
  if (info->type == ActionInfo::Type_Face) return;
  if (mirel->isOwn() && ActionManager::gI().checkActionSelfie(action))
    return SeftfieScr::gI().openSelfie(action);
  mirel->SetNextAction(action, angle);
}

void GameScr::onSetAction(int32_t idUser, int16_t chair, int16_t seat, int16_t angle, int32_t thing) {
  Mirel* const mirel = find(idUser);
  if (mirel && mirel->isAhead()) return;
  const bool isCalledBack = chair != -1 && Answer::isRecalled();
  // If the own character has no chair and the seat was recalled, the server is told where he
  // stands instead of seating him.
  if (mirel && mirel->isOwn() && mirel->IDChair == -1 && isCalledBack)
    return ParkService::gI().doMove(mirel->GetPosition(), float(mirel->GetLookAngle()));  // he stays
  const DynamicObject* const object = DynamicObjects::gI().getDynamicObj(thing);
  const auto* const home = singleIfMade<HouseScr>();
  // With a thing its own readiness decides, otherwise the furniture of the house, if there is a
  // HouseScr. Chair -1 waits for neither.
  const bool isSeatComing = chair != -1 && (object ? !object->isReady() : home && home->isSeatComing(chair));
  if (findComing(idUser) || isSeatComing || DelayedActions::gI().holds(idUser) || Show::now().placesPeople)
    return DelayedActions::gI().add(DelayedActions::Kind::Seat, idUser,
                                    [=] { gI().onSetAction(idUser, chair, seat, angle, thing); });
  if (mirel) mirel->OnActionItem(DynamicObjects::gI().seatOf(thing, chair), seat, angle);
}

void GameScr::onChangeLV(int32_t idUser, int8_t typeLV, int16_t action, const std::string& info) {
  Mirel* const mirel = find(idUser);
  if (!mirel) return;
  // Only somebody standing idle plays the action, and by way of onAction(), so it may be delayed
  // like any other; -1 means no food if it is a quest action.
  if (action > 0 && !Show::now().placesPeople && mirel->action == mirel->standAction)
    onAction(idUser, action, -1);
  if (mirel->gameObj) mirel->tag.CreateLevelUpParticle(typeLV, 0);
  mirel->tag.addInfoFly(info);
}
