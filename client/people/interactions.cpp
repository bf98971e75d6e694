/*
 * Makes two people, or one alone, carry out an action the server names. A staged one first sends
 * them to their places and waits in a shared list; each world step starts those whose people have
 * arrived or whose time is up. Starting goes through the same function that a message for an
 * immediate action calls. An action for somebody whose body isn't ready is put off and run again
 * from the start. Invitations to a seat and the server's questions about a position are handled
 * here as well.
 */
#include "client/people/interactions.h"

#include <algorithm>
#include <vector>

#include "client/characters/DelayedActions.h"
#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/characters/kinds.h"
#include "client/characters/rest.h"
#include "client/chat/trace.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"
#include "client/flying/FlyObjControl.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/people/SubMenuChar.h"
#include "client/people/kinds.h"
#include "client/pets/PetManager.h"
#include "client/shell/Moment.h"
#include "client/texts/answers.h"
#include "client/texts/places.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/popups/whenFree.h"
#include "client/world/ChairObj.h"
#include "client/world/Load.h"
#include "client/world/Taps.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"

using namespace engine;

using Role = Interaction::Role;

// None without a body.
static Mirel* find(int32_t id) {
  Mirel* const who = id == 0 ? nullptr : Load::gI().getMirel(id);
  return who && who->gameObj ? who : nullptr;
}

// While the body of one of them is still being built, or something else of them waits for that, it waits too.
static bool isHeld(DelayedActions::Kind kind, int32_t first, int32_t second, std::function<void()> replay) {
  for (const int32_t id : {first, second}) {
    const Mirel* const who = Load::gI().getMirel(id);
    const bool isBuilt = !who || who->isLoadAllPart;
    DelayedActions& held = DelayedActions::gI();
    if (!Place::gI().isComing(id) && !held.shouldAddActionDelay(isBuilt) && !held.holds(id)) continue;
    // Kept under the first of the two who isn't ready. The replay runs the whole function again,
    // so this check is made anew and may then wait for the other one.
    held.add(kind, id, std::move(replay), id == first ? second : first);
    return true;
  }
  return false;
}

// --- First they go to their places

namespace {

struct Stages {
  struct Stage {
    Interaction what;
    float timeLeft = 10;  // seconds; then whoever is still on its way is put there
  };
  std::vector<Stage> all;
};

}  // namespace

static void goThere(Mirel& who, const Role& part) {
  const bool isBusy = who.action > 0 && who.action != who.standAction && who.action != who.moveAction;
  // Only what is more than standing or walking is remembered: somebody who is kept and is busy
  // with an action 40 goes back to 40 after the scene, if the message names no end action.
  const int16_t before = part.isKept && isBusy ? who.action : -1;
  const Vec3 place = part.isKept ? who.GetPosition() : Vec3(0);
  const int16_t angle = part.isKept ? who.GetAngle() : -1;
  // A position of zero means to stay on the spot and only turn.
  who.SetMoveTo(part.position == Vec3(0) ? who.GetPosition() : part.position, part.angle, false);
  who.lastAction = before;
  who.lastPosition = place;
  who.lastAngle = angle;
  who.isWaitForAction = true;
}

static bool isThere(const Role& part) {
  Mirel* const who = find(part.id);
  // Nobody counts as arrived, so a scene for one starts as soon as that one is there.
  return !who || (!who->isWaitMove && who->isRotated());
}

// It has set out for somewhere else meanwhile.
static bool isOff(const Role& part) {
  constexpr float kNear = 5;
  const Mirel* const who = find(part.id);
  if (!who || part.position == Vec3(0) || who->walk.wayPoints().empty()) return false;
  const Vec3 way = who->walk.wayPoints().back() - part.position;
  return glm::length(Vec2(way.x, way.z)) > kNear;
}

static void trace(const std::string& what, const Interaction& with) {
  trace("--" + what + " idFrom " + std::to_string(with.first.id) + " idTo " + std::to_string(with.second.id) +
        " action " + std::to_string(with.action));
}

void onSetInteractNPC(const Interaction& what) {
  if (isHeld(DelayedActions::Kind::Interact, what.first.id, what.second.id, [=] { onSetInteractNPC(what); }))
    return;
  trace("SetInteractNPC", what);
  Mirel* const first = find(what.first.id);
  Mirel* const second = find(what.second.id);
  if (!first || what.action == 0 || first->isAhead() || (second && second->isAhead())) return;
  goThere(*first, what.first);
  if (second) goThere(*second, what.second);
  single<Stages>().all.push_back({what});
}

static void play() {
  auto& all = single<Stages>().all;
  // Collected first and started after the list has been cleaned up, so that whatever starting sets
  // off may add to the list; erase_if doesn't allow that while it runs.
  std::vector<Interaction> ready;
  std::erase_if(all, [](const Stages::Stage& each) {
    if (!isOff(each.what.first) && !isOff(each.what.second)) return false;
    // Both are released, also the one who was still on the right way, as nothing will start this
    // scene any more.
    for (const Role* part : {&each.what.first, &each.what.second})
      if (Mirel* const who = find(part->id)) who->isWaitForAction = false;
    return true;
  });
  std::erase_if(all, [&](Stages::Stage& each) {
    each.timeLeft -= kStepSeconds;
    if (each.timeLeft > 0 && !(isThere(each.what.first) && isThere(each.what.second))) return false;
    ready.push_back(each.what);
    return true;
  });
  for (const Interaction& each : ready) onActionInterractNPC(each);
}

static const At step(Moment::WorldThings, play);
static const At left(Moment::PlaceLeft, [] { single<Stages>().all.clear(); });
static const At restart(Moment::RestartPlayers, [] { single<Stages>().all.clear(); });

// --- Then they act

static void act(Mirel& who, const Role& part, const ActionInfo& info, bool isFirst) {
  who.resetMove();
  who.removeAction();
  // Whoever keeps a seat keeps its angle too; the message's angle is for those who stand or are
  // moved.
  const bool sitsOn = part.position == Vec3(0) && (who.parentObj || who.isSitOnSomeThing());
  if (part.position != Vec3(0)) who.setPosition(part.position);
  if (part.angle != -1 && !sitsOn) who.setAngle(part.angle);
  // Emptied while it is read, so that it is used for one scene only.
  const int16_t before = std::exchange(who.lastAction, -1);
  // The message's end action comes first, then what goThere() remembered, then a rest. With
  // endAction 0 and 40 remembered it is 40; with -1 remembered, restAction() decides.
  const int16_t after = part.endAction > 0 ? part.endAction : before > 0 ? before : restAction(who);
  who.isWaitForAction = false;
  who.tellsPlace = who.isOwn();
  who.isPlayer2 = !isFirst;
  who.action = info.ID;
  who.nextAction = info.loop == 1 ? 0 : after;
  who.isWaitAnim = true;
}

static void follow(Mirel& first, Mirel& second, const ActionInfo& info) {
  if (!info.isRide()) return;
  // The second follows the first, except when a girl starts a Type_Follow action: then she
  // follows. isPlayer2 is set anew because act() went by who was first.
  const bool isCarried = info.type == ActionInfo::Type_Follow && first.gender == Base::GIRL;
  Mirel& leader = isCarried ? second : first;
  Mirel& other = isCarried ? first : second;
  other.SetFollow(leader, info.ID);
  leader.actionSpeed = info.actionSpeed;
  leader.isPlayer2 = false;
  other.isPlayer2 = true;
}

// The first time its model still has to come.
static Task addFlyObj(int16_t IDFlyObj, Role from, Role to) {
  constexpr double kLongest = 3;  // seconds
  const AssetPtr effect = AssetManager::gI().GetAsset(AssetKind::Scene, IDFlyObj, true);
  const auto isDecided = [&effect, end = loop().seconds() + kLongest] {
    return effect->GetAsset() || effect->error || loop().seconds() > end;
  };
  // Both roles are copies, because the caller's message may be gone when this goes on.
  co_await until(isDecided);
  // Looked up only after the wait, as either may have left or been built anew in up to 3 seconds.
  const Mirel *const first = find(from.id), *const second = find(to.id);
  if (!effect->GetAsset() || !first || !second) co_return;
  Object& thrown = instantiate(*effect->GetAsset(), Load::gI().mapObject.get());
  auto* const flight = thrown.get<FlyObjControl>();
  if (!flight) {
    thrown.destroy();
    co_return;
  }
  flight->setPos(first->GetPosition(), second->GetPosition());
  flight->setAction(from.id, to.id, from.endAction, to.endAction);
}

void onActionInterractNPC(const Interaction& what) {
  if (isHeld(DelayedActions::Kind::Interact, what.first.id, what.second.id,
             [=] { onActionInterractNPC(what); }))
    return;
  trace("ActionInterractNPC", what);
  Mirel* const first = find(what.first.id);
  Mirel* const second = find(what.second.id);
  const auto info = GameData::gI().actions->getActionInfo(what.action);
  // A second who is named but isn't here stops the scene. One who is here without a body doesn't:
  // the first then acts alone.
  if (!first || !info || (what.second.id != 0 && !Load::gI().getMirel(what.second.id))) return;
  for (Mirel* const who : {first, second})
    if (who && who->isOwn()) {
      // A new scene for the own character closes what was still open: an unanswered question in
      // the bubble is asked another way, and the food order is given up.
      SubMenuChar::renew(*who);
      who->food.isOrderFood = false;
      MsgPopup::gI().end();
    }
  // Taken before anybody acts. Whoever isn't ahead still acts below, but with one of them ahead
  // the two aren't tied to each other.
  const bool isOver = first->isAhead() || (second && second->isAhead());
  if (second && !second->isAhead()) act(*second, what.second, *info, false);
  if (!first->isAhead()) act(*first, what.first, *info, true);
  if (!second) return;
  if (!isOver && (first->isOwn() || second->isOwn())) {
    first->IDInteract = second->ID;
    second->IDInteract = first->ID;
  }
  // What flies ties nobody to anybody.
  if (what.IDFlyObj > 0) return run(addFlyObj(what.IDFlyObj, what.first, what.second));
  if (isOver) return;
  follow(*first, *second, *info);
  if (!first->isSitOnSomeThing() && !first->parentObj && second->parentObj && !second->parent)
    first->SetParentObj(second->parentObj.get());
}

// --- Two players

static void onSetInterract(int32_t id1, int32_t id2, int16_t action, Vec3 pos2, int16_t angle2, Vec3 pos1,
                           int16_t angle1) {
  if (isHeld(DelayedActions::Kind::SetInteract, id1, id2,
             [=] { onSetInterract(id1, id2, action, pos2, angle2, pos1, angle1); }))
    return;
  Mirel* const first = find(id1);
  Mirel* const second = find(id2);
  if (!first || !second || first == second) return;
  // One who is ahead is enough: then the first catches up instead of starting in the ordinary way.
  if (first->isAhead() || second->isAhead()) return first->catchUpWith(action, *second);
  first->SetActionWith(action, *second, pos2, angle2, pos1, angle1);
}

// Whoever stays is free at once.
static const At gone(Moment::PlayerGone, [](int32_t id) {
  const Load* const map = singleIfMade<Load>();
  if (!map) return;
  for (Mirel* const each : map->everybody())
    if (each->toPlayer && each->toPlayer->ID == id) {
      each->stayAlone();
      each->IDInteract = -1;
    }
});

// --- Invited to a seat of an object

static void sitBeside(int32_t object, int16_t chair, int16_t inviter) {
  ChairObj* const seats = Load::gI().getChairObj(chair);
  if (!seats) return;
  // Tries the neighbours before any other place: with the inviter on 3 it is 4, then 2, then
  // whatever getSeatable() finds.
  const int place = seats->checkCanSit(inviter + 1)   ? inviter + 1
                    : seats->checkCanSit(inviter - 1) ? inviter - 1
                                                      : seats->getSeatable();
  if (place == ChairObj::kNoPlace) return InfoPopup::gI().startOK(MyTT::KhongConChoTrong);
  Taps::setActionItem(*seats, object, place, "");
}

static void onInvitePlayAction(int32_t inviter, int32_t object, int16_t chair, int16_t seat,
                               const std::string& question) {
  trace("--InvitePlayAction idFrom " + std::to_string(inviter) + " IDchair " + std::to_string(chair));
  const ChairObj* const seats = Load::gI().getChairObj(chair);
  if (!Mirel::own() || Mirel::own()->IDChair != -1 || !seats || !seats->gameObj || !seats->isActionItem)
    return;
  constexpr float kPatience = 20;
  // Holds the chair's number and not the pointer: up to 20 seconds may pass before the answer, and
  // sitBeside() then looks whether it is still there.
  const auto answer = [=](bool agrees) {
    if (agrees) sitBeside(object, chair, seat);
  };
  InfoPopup::gI().askForOther(question, answer, overIn(kPatience), InfoPopup::Answers::YesOrNo);
}

// --- Where somebody stands, for the server

static Vec3 aside(const Mirel& who, int8_t direction, int8_t distance) {
  enum { Behind = 2, Right, Left };
  const Object& body = *who.gameObj;
  const Vec3 way = direction == Behind  ? -body.forward()
                   : direction == Right ? body.right()
                   : direction == Left  ? -body.right()
                                        : body.forward();
  // Any direction but 2, 3 or 4 means ahead, and a distance of 0 or less means the spot itself:
  // direction 3 with distance 2 gives a point 2 units to the right.
  return distance > 0 ? way * float(distance) : Vec3(0);
}

static void getInfoNPCInteract(int32_t id, int32_t other, int8_t direction, int8_t distance, bool isHeld) {
  Mirel* const who = find(id);
  if (!who) return GlobalService::gI().sendInfoNPCInteract(id, Vec3(0), -1, -1);
  // Stopped before the answer is put together, so that it tells the action he is left with.
  // isWaitForAction then stays set until a scene starts or is called off.
  if (isHeld) {
    who->resetMove();
    who->removeAction();
    who->isWaitForAction = true;
  }
  if (const Mirel* const partner = find(other); partner && partner != who) {
    const Vec3 way = partner->GetPosition() - who->GetPosition();
    // Measured from the z axis towards x: a partner straight along x is at 90 degrees, one along z
    // at 0.
    who->setAngle(int(glm::degrees(std::atan2(way.x, way.z))));
  }
  GlobalService::gI().sendInfoNPCInteract(other, who->GetPosition() + aside(*who, direction, distance),
                                          who->GetAngle(), who->action);
}

// --- A place to stand at

void actAtPoint(int32_t id, int16_t action, int16_t angle, Vec2 point) {
  Mirel* const who = find(id);
  if (!who) return;
  // Height isn't in the message, so it stays that of where he stands. A point of zero keeps him on
  // the spot.
  const Vec3 place = point == Vec2(0) ? who->GetPosition() : Vec3(point.x, who->GetPosition().y, point.y);
  who->SetMoveTo(place, angle, false);
  single<Stages>().all.push_back({{.first = {id, place, angle}, .second = {}, .action = action}});
  if (point != Vec2(0)) PetManager::gI().goWith(*who, place);
}

// --- From the server

namespace {

struct SetInteract {
  explicit SetInteract(myReader& in) : isOn(in.ReadByte() != 0), first(in.ReadInt()), second(in.ReadInt()) {
    if (!isOn) return;
    // Read without being used, like the two below, because the fields after it would otherwise be
    // taken from the wrong place.
    in.ReadSByte();
    pos2 = in.ReadShort3();
    angle2 = in.ReadShort();
    in.ReadSByte();
    action = in.ReadShort();
    in.ReadShort();
    // The first one's place is optional; without it pos1 stays zero and angle1 -1.
    if (in.available() == 0) return;
    pos1 = in.ReadShort3();
    angle1 = in.ReadShort();
  }
  void apply() const {
    if (isOn) onSetInterract(first, second, action, pos2, angle2, pos1, angle1);
  }
  bool isOn;
  int32_t first, second;
  Vec3 pos2{0}, pos1{0};
  int16_t angle2 = -1, angle1 = -1, action = 0;
};

struct Invitation {
  explicit Invitation(myReader& in) {
    inviter = in.ReadInt();
    object = in.ReadInt();
    chair = int16_t(in.ReadInt());
    seat = in.ReadShort();
    question = in.ReadUTF();
  }
  void apply() const {
    onInvitePlayAction(inviter, object, DynamicObjects::gI().seatOf(object, chair), seat, question);
  }
  int32_t inviter, object;
  int16_t chair, seat;
  std::string question;
};

struct Question {
  explicit Question(myReader& in)
      : id(in.ReadInt()),
        other(in.ReadInt()),
        direction(in.ReadSByte()),
        distance(in.ReadSByte()),
        isHeld(in.ReadBool()) {}
  void apply() const { getInfoNPCInteract(id, other, direction, distance, isHeld); }
  int32_t id, other;
  int8_t direction, distance;
  bool isHeld;
};

struct Meeting {
  explicit Meeting(myReader& in) {
    // Binds by position, so it needs exactly four members in Interaction, in this order. The
    // thrown object is left to the derived types, which find it at different places.
    auto& [first, second, action, thrown] = what;
    first.id = in.ReadInt();
    second.id = in.ReadInt();
    action = in.ReadShort();
    // Values come in pairs, both positions, then both angles, then both end actions; one loop for
    // each person would mix them up.
    for (Role* each : {&first, &second}) each->position = in.ReadShort3();
    for (Role* each : {&first, &second}) each->angle = in.ReadShort();
    for (Role* each : {&first, &second}) each->endAction = in.ReadShort();
  }
  Interaction what;
};

struct AtOnce : Meeting {
  explicit AtOnce(myReader& in) : Meeting(in) { what.IDFlyObj = in.ReadShort(); }
  void apply() const { onActionInterractNPC(what); }
};

struct Staged : Meeting {
  explicit Staged(myReader& in) : Meeting(in) {
    // Has to be read all the same, so that the two flags and the object's number after it are
    // found.
    in.ReadShort2();  // ways to move; all walk
    for (Role* each : {&what.first, &what.second}) each->isKept = in.ReadBool();
    what.IDFlyObj = in.ReadShort();
  }
  void apply() const { onSetInteractNPC(what); }
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::SET_INTERACT, reads<SetInteract>},
                                      {Cmd_Message::INVITE_PLAY_ACTION, playKinds::Invite, reads<Invitation>},
                                      {Cmd_Message::NPC_INTERACT, interactKinds::Ask, reads<Question>},
                                      {Cmd_Message::NPC_INTERACT, interactKinds::Staged, reads<Staged>},
                                      {Cmd_Message::NPC_INTERACT, interactKinds::AtOnce, reads<AtOnce>}};

}  // namespace
