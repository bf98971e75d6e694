// The hall of a wedding: how one comes in, and what it is after the ceremony.
#include "client/wedding/hall.h"

#include "client/base/maps.h"
#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/ParkMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/people/MenuChar.h"
#include "client/shell/Moment.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/wedding/Wedding.h"
#include "client/wedding/WeddingScr.h"
#include "client/wedding/kinds.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "client/world/Portals.h"

// Whoever loads a map of the hall sets isOnWedding after the loading, so that a PlaceLeft reached
// meanwhile can't leave it false.
static const At left(Moment::PlaceLeft, [] { Wedding::gI().isOnWedding = false; });

// One looks along the aisle, to the altar.
static const maps::Rows rowOfHall{{.map = maps::kWeddingHall, .view = {0, 50, 188}}};

static const Portals portals{{"wedding2", [] {
                                MsgPopup::gI().startWaiting();
                                ParkService::gI().getInfoWedding(0);
                              }}};

// --- Coming in

static void showNames() {
  // This runs at each ScreenStep, and one of the couple may not be found then. The longer text
  // wins: "A & B" with 5 characters replaces "A", and a later "B" alone doesn't replace it.
  Wedding& wedding = Wedding::gI();
  if (!wedding.isOnWedding) return;
  std::string names;
  for (const int32_t id : {wedding.idGroom, wedding.idBride})
    if (const Mirel* const who = Load::gI().getMirel(id)) names += (names.empty() ? "" : " & ") + who->name;
  if (names.size() > wedding.names.size()) wedding.names = names;
  WaitingRoomScr& screen = WaitingRoomScr::gI();
  // InitUI runs just when the name has changed, not at every step.
  if (!screen.IsCurrent() || screen.InfoCurRoom.name == wedding.names) return;
  screen.InfoCurRoom.name = wedding.names;
  screen.InitUI();
}
static const At step(Moment::ScreenStep, showNames);

bool isBeforeParty() {
  const Wedding& wedding = Wedding::gI();
  return wedding.isOnWedding && wedding.stateWedding != Wedding::STATE_DANCE;
}

static void show(const GameScr::Join&) {
  // Until stateWedding is STATE_DANCE just the world is shown, though the waiting room has already
  // been given the room and its board.
  if (isBeforeParty()) return GameScr::gI().showWorld();
  Load::gI().isWaitDance = true;
  WaitingRoomScr::gI().show();
  WaitingRoomScr::gI().standApart();
}

static const GameScr::Rooms rooms{{maps::kFirstWedding,
                                   [](GameScr::Join& join) {
                                     WaitingRoomScr::gI().enter(join.room, join.board);
                                     // MapID comes from the Hall message, so that has to be
                                     // applied before the join; the other row loads by the join's
                                     // own room and kind.
                                     MapLoader::gI().loadMapWedding(Wedding::gI().MapID);
                                     Wedding::gI().isOnWedding = true;
                                   },
                                   show},
                                  {maps::kFirstOfServer,
                                   [](GameScr::Join& join) {
                                     WaitingRoomScr::gI().enter(join.room, join.board);
                                     MapLoader::gI().loadMapSV(join.room, join.kind);
                                     Wedding::gI().isOnWedding = true;
                                   },
                                   show, 2}};

// --- After the ceremony, and after each match

bool stayInHall() {
  Wedding& wedding = Wedding::gI();
  if (!wedding.isOnWedding) return false;
  MapLoader::gI().loadMapWaitWedding(wedding.MapID);
  // The assignment is meant: it sets the flag again after the loading and gives the true that
  // callers test.
  return wedding.isOnWedding = true;
}

void danceInHall() {
  if (stayInHall()) WaitingRoomScr::gI().comeBack(true);
}

bool leaveHall() {
  // isOnWedding isn't touched here; PlaceLeft clears it once the player is really gone.
  if (!Wedding::gI().isOnWedding) return false;
  ParkService::gI().doJoin(maps::kWeddingGarden, -1, engine::Vec3(0));
  return true;
}

// The couple has invited them all.
static const MenuChar::Entries kick{
    {5, "hd/menuIcon/ic_50", [](Mirel& who) { ParkService::gI().requestKickPlayer(who.ID); },
     [] { return Mirel::own() && Wedding::gI().isOfCouple(Mirel::own()->ID); }}};

// --- What the server tells

namespace {

struct Hall {
  // Members are read in the order of their declaration below, not of this list: groom, bride, map,
  // state, which is 4 + 4 + 2 + 1 = 11 bytes. To move a declaration is to read the message
  // wrongly.
  explicit Hall(myReader& in)
      : groom(in.ReadInt()), bride(in.ReadInt()), map(in.ReadShort()), state(in.ReadSByte()) {}
  void apply() const {
    Wedding& wedding = Wedding::gI();
    // Without this the names of the last couple could stay, since showNames takes only longer
    // ones.
    if (wedding.idGroom != groom || wedding.idBride != bride) wedding.names.clear();
    wedding.idGroom = groom;
    wedding.idBride = bride;
    wedding.MapID = map;
    wedding.stateWedding = state;
  }
  int32_t groom, bride;
  int16_t map;
  int8_t state;
};

struct Script {
  explicit Script(myReader& in) : script(in) {}
  // The script is moved away, so apply works once for each message.
  void apply() { WeddingScr::gI().startWedding(std::move(script)); }
  WeddingScript script;
};

const ParkMessageHandler::Rows rows{{Cmd_Message::WEDDING, weddingKinds::Hall, reads<Hall>},
                                    {Cmd_Message::WEDDING, weddingKinds::Ceremony, reads<Script>}};

}  // namespace
