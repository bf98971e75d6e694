// Rooms to race in: the list, and what is agreed on in a room.
#include "client/net/Cmd_Message.h"
#include "client/racing/kinds.h"
#include "server/Feature.h"
#include "server/dance/WaitingRooms.h"
#include "server/popups.h"
#include "server/racing/races.h"
#include "server/texts/dance.h"
#include "server/texts/racing.h"

namespace server {

namespace {

// A new room starts with kFirstTrack, and create also looks that track up to find out whether a
// map can be raced on.
constexpr int kMostRacers = 6, kTeams = 1, kFirstTrack = 1;

// Their types are the maps to race on.
class RaceRooms : public WaitingRooms {
 public:
  explicit RaceRooms(World& world)
      : WaitingRooms(world,
                     {.rooms = {kRaceRoom}, .teamMode = kTeams, .answersIn = kRaceRoom, .dividesAll = true}) {
    // Whoever enters later has missed what choose told the room, so the present track is sent to
    // him alone.
    meetings_.whenEntered = [this](const Meeting& meeting, const Player& player) {
      player.send(trackOf(meeting));
    };

    onList(raceRoomKinds::List, &RaceRooms::list);
    onList(raceRoomKinds::Open, &RaceRooms::create);
    onList(raceRoomKinds::Any, &RaceRooms::enterAny);
    onList(raceRoomKinds::Find, &RaceRooms::find);
    on(Cmd::SELECTED_MUSIC_DANCE, &RaceRooms::choose);
    on(Cmd::START_DANCE, &RaceRooms::start);
    // The empty handler takes the command in this room and does nothing with it.
    world.onIn(kRaceRoom, Cmd::JOIN_DANCE_ARENA, [](Player&, Request&) {});  // the arena is for dances
    races_.whenOver = [this](const Place& place) {
      // The room is looked up again by its number, as it may have closed during the race; then
      // there is nothing to end.
      if (Meeting* const meeting = meetings_.find(place.board)) meetings_.end(*meeting);
    };
  }

  std::string openMany(engine::Arguments& in) {
    const int map = int(in.number());
    for (int count = int(in.number()); count > 0; --count) {
      Meeting& room = openForNobody(kRaceRoom, kMostRacers);
      // Even room numbers get mode 0 and odd ones mode 1, which is kTeams, so that the list has
      // both. A count of 0 or less opens none.
      begin(room, map, room.place.board % 2);
    }
    return "";
  }

 private:
  // --- The list

  void onList(int8_t kind, void (RaceRooms::*answer)(Player&, Request&)) {
    // One command serves the whole list, told apart by the kind. The handler holds a bare this, so
    // the object has to live as long as the world may call it.
    world_.on(Cmd::GET_LIST_ROOM_RACE, {kind},
              [this, answer](Player& player, Request& in) { (this->*answer)(player, in); });
  }

  void list(Player& player, Request& in) {
    const auto rooms = listFor(player, kRaceRoom);
    Reply reply(in.command);
    // The number of rooms goes ahead of them, so both have to come from the same list.
    reply.b(raceRoomKinds::List).s(int(rooms.size()));
    for (const Meeting* const each : rooms) {
      writeInList(reply, *each, each->mode);
      reply.s(0).s(0).s(0);
    }
    player.send(reply);
  }

  void begin(Meeting& room, int map, int mode) {
    room.type = map;
    room.mode = mode;
    // Nothing erases entries of tracks_, so this also replaces what an earlier room with the same
    // number has left. Both ways of opening a room have to come through here, or its track would
    // read as 0.
    tracks_[room.place.board] = kFirstTrack;
  }

  void create(Player& player, Request& in) {
    const std::string name = in.u("name", Most::Name);
    const int map = in.b("map");
    const std::string password = in.secret("password", Most::Name);
    const int mode = in.b("mode");
    // The map is checked before the room is opened, so a refusal leaves nothing to undo. By then
    // all fields have been read, in the order in which they are sent.
    if (!races_.findTrack(map, kFirstTrack)) return refuse(player, words::noSuchTrack);
    Meeting& room = meetings_.open(player, kRaceRoom, Text::plain(name), password, kMostRacers);
    // Map and mode have to be set before tellOpened gets the room.
    begin(room, map, mode);
    tellOpened(player, std::move(Reply(in.command).b(raceRoomKinds::Open)), room);
  }

  void enterAny(Player& player, Request& in) {
    const Meeting* const room = findForQuickPlay(player, kRaceRoom);
    // When no room is found, this sends nothing of its own.
    if (!room) return;
    Reply reply(in.command);
    writeRoom(reply.b(raceRoomKinds::Any).s(room->place.room).s(room->place.board), *room);
    player.send(reply.b(room->mode));
  }

  void find(Player& player, Request& in) {
    // This only looks the room up and describes it; the player isn't put into it.
    const Meeting* const room = meetings_.find(in.s("number"));
    in.secret("password", Most::Name);  // the client joins with it
    if (!room) return refuse(player, words::noRoomWithNumber);
    Reply reply(in.command);
    reply.b(raceRoomKinds::Find).s(room->place.room).s(room->place.board).i(room->host()).t(room->name);
    player.send(reply.b(room->type).b(room->mode));
  }

  // --- In a room

  // What a dance has besides means nothing here.
  Reply trackOf(const Meeting& meeting) {
    // The index operator adds a track of 0 for an unknown number, which begin prevents by setting
    // one first. Entering and choosing share this reply, so both show the same state.
    return std::move(Reply(Cmd::SELECTED_MUSIC_DANCE)
                         .s(tracks_[meeting.place.board])
                         .b(meeting.type)
                         .b(0)
                         .b(0)
                         .b(meeting.mode));
  }

  void choose(Player& player, Request& in) {
    const int chosen = in.s("track");
    // The value isn't used, but the field is part of the request and is read in its turn.
    in.i("nothing");
    const Meeting* const meeting = hosted(player);
    if (!meeting || !races_.findTrack(meeting->type, chosen)) return;
    // The choice is stored before the room is told, because trackOf reads it from there. A track
    // that the room's map doesn't have never gets this far.
    tracks_[meeting->place.board] = chosen;
    tell(*meeting, trackOf(*meeting));
  }

  void start(Player& player, Request& in) {
    const Meeting* const meeting = hosted(player);
    if (!meeting) return;
    // Without an agreement this returns before the meeting is started, so the room stays as it
    // was.
    auto racers = agree(player, *meeting);
    if (!racers) return;
    meetings_.start(player);
    const int track = tracks_[meeting->place.board];
    // The reply lists the ids that the race gives back, not racers, which has been moved into the
    // plan and can't be read any more.
    const auto all = races_.start(
        {.place = meeting->place, .map = meeting->type, .route = track, .racers = std::move(*racers)});
    Reply reply(in.command);
    reply.s(track).b(int(all.size()));
    for (const int32_t id : all) reply.i(id);
    tell(*meeting, reply.b(meeting->mode));
  }

  // The base class is built before the members, so world_ is already set here.
  Races races_{world_};
  std::map<int, int> tracks_;  // what the hosts have chosen, by the numbers of their rooms
};

const Feature raceRooms([](World& world) {
  // Both console commands hold a share of the object and so keep it alive for the handlers that
  // only have its bare pointer.
  const auto rooms = std::make_shared<RaceRooms>(world);
  world.console("raceRooms", "MAP COUNT: opens so many",
                [rooms](engine::Arguments& in) { return rooms->openMany(in); });
  world.console("raceKick", "NAME: as the host does",
                [rooms](engine::Arguments& in) { return rooms->kickGuest(in); });
});

}  // namespace

}  // namespace server
