// Rooms to dance in: the list, and what is agreed on in a room.
#include "server/dance/danceRooms.h"

#include <algorithm>

#include "client/base/maps.h"
#include "client/data/AssetKind.h"
#include "client/net/Cmd_Message.h"
#include "content/Built.h"
#include "server/Feature.h"
#include "server/Single.h"
#include "server/dance/WaitingRooms.h"
#include "server/match/danceMatch.h"
#include "server/popups.h"
#include "server/texts/dance.h"

namespace server {

namespace {

constexpr int kTownRoom = maps::kFirstWaitingRoom, kArena = maps::kDanceArena,
              kBeachRoom = maps::kBeachWaitingRoom, kWeddingHall = maps::kFirstWedding;
constexpr int kMostDancers = 6, kGroup = 2;
// Upper ends of what a client may ask for, counted from 0: choose holds mode, style and level to
// them, create only the mode.
constexpr int kLastMode = kGroup, kLastStyle = 1, kLastLevel = 2;

struct Song {
  int id = -1;  // none is chosen yet
  int stage = 0, style = 0, level = 0;
};

// Their modes are those of the dances, their types the maps where one waits.
class DanceRooms : public WaitingRooms {
 public:
  explicit DanceRooms(World& world)
      : WaitingRooms(world, {.rooms = {kTownRoom, kArena, kBeachRoom, kWeddingHall}, .teamMode = kGroup}) {
    // A room where nothing is chosen yet stays silent. The brackets add a Song with id -1 when the
    // number has no entry, so the test also works for such a room.
    meetings_.whenEntered = [this](const Meeting& meeting, const Player& player) {
      if (songs_[meeting.place.board].id != -1) player.send(songOf(meeting));
    };

    on(Cmd::GET_LIST_ROOM_DANCE, &DanceRooms::list);
    on(Cmd::CREATE_ROOM, &DanceRooms::create);
    on(Cmd::JOIN_BY_ID, &DanceRooms::find);
    on(Cmd::QUICK_PLAY, &DanceRooms::enterAny);
    on(Cmd::JOIN_DANCE_ARENA, &DanceRooms::enterArena);
    on(Cmd::SELECTED_MUSIC_DANCE, &DanceRooms::choose);
    on(Cmd::STATUS_DOWNLOAD, &DanceRooms::setDownload);
    on(Cmd::START_DANCE, &DanceRooms::start);
    matches_.whenOver = [this](const Place& place) {
      Meeting* const meeting = meetings_.find(place.board);
      // The lookup goes by the board's number alone, so the whole place is compared before ending
      // anything: a meeting under that number in another room goes on.
      if (meeting && meeting->place == place) meetings_.end(*meeting);
    };
  }

  // Opens a room with a song already set: id 1, with stage, style and level 0. As the id is not
  // -1, whenEntered sends it to whoever comes in. The limit is 100 guests instead of the 6 of the
  // other rooms, and the number returned is also the key into songs_.
  int openFor(const Player& opener, int room, Hosts hosts) {
    constexpr int kGuests = 100, kFirstSong = 1;
    Meeting& meeting = meetings_.open(opener, room, words::weddingRoom, "", kGuests);
    meeting.hosts = std::move(hosts);
    songs_[meeting.place.board] = {.id = kFirstSong};
    return meeting.place.board;
  }

  // The song goes out before the guests because a client forgets who is ready when a song arrives;
  // the other way round the list would be lost. A player without a meeting gets nothing.
  void tellOf(const Player& player) {
    Meeting* const meeting = meetings_.of(player);
    if (!meeting) return;
    player.send(songOf(*meeting));
    tellWhoIsThere(*meeting);
  }

  std::string openMany(engine::Arguments& in) {
    // A count of zero or less opens nothing. The number of the room spreads the variants: room 7
    // gets type 2, mode 1 and style 1.
    for (int count = int(in.number()); count > 0; --count) {
      Meeting& room = openForNobody(kTownRoom, kMostDancers);
      const int number = room.place.board;
      room.type = number % 5;
      room.mode = number % 3;
      songs_[number] = {.style = number % 2};
    }
    return "";
  }

 private:
  // --- The list: one of the beach, and one of the town, which has all others

  int listOf(int room) const override { return room == kBeachRoom ? kBeachRoom : kTownRoom; }
  // Looks without adding an entry, and whoever has none counts as standing at the list of the
  // town.
  int lobbyOf(const Player& player) const {
    const auto found = lobby_.find(player.id);
    return found == lobby_.end() ? kTownRoom : found->second;
  }

  void list(Player& player, Request& in) {
    const int from = player.place.room;
    // Room -1 tells nothing about where the player comes from, so the list remembered for him is
    // shown. From anywhere at sea it is that of the beach, otherwise the one his room belongs to:
    // from the arena, that of the town.
    const int shown = from == -1 ? lobbyOf(player) : maps::isAtSea(from) ? kBeachRoom : listOf(from);
    const auto rooms = listFor(player, shown);
    Reply reply(in.command);
    reply.s(int(rooms.size()));
    for (const Meeting* const each : rooms) {
      // The style is kept in songs_ and not in the meeting, so it has to be handed over.
      writeInList(reply, *each, songs_[each->place.board].style);
      reply.b(each->mode).s(0).s(0).s(0);
    }
    player.send(reply);
  }

  Meeting& open(const Player& opener, int room, const Text& name, const std::string& pass, int type,
                int mode) {
    Meeting& meeting = meetings_.open(opener, room, name, pass, kMostDancers);
    meeting.type = type;
    meeting.mode = mode;
    // No entry is erased when a room ends, so this clears what an earlier room with the same
    // number may have left. Without it, guests could be told of a song nobody chose here.
    songs_[meeting.place.board] = {};
    return meeting;
  }

  void create(Player& player, Request& in) {
    constexpr int kLastMap = 4, kLastOfBeach = 3;  // on another one guests would stand in the void
    const std::string name = in.u("name", Most::Name);
    // The limit depends on the list the player is at: type 4 stays 4 in the town and becomes 3 at
    // the beach. Below 0 it becomes 0.
    const int type = std::clamp(in.b("type"), 0, lobbyOf(player) == kBeachRoom ? kLastOfBeach : kLastMap);
    const std::string password = in.secret("password", Most::Name);
    const int mode = std::clamp(in.b("mode"), 0, kLastMode);
    tellOpened(player, Reply(in.command),
               open(player, lobbyOf(player), Text::plain(name), password, type, mode));
  }

  void find(Player& player, Request& in) {
    const Meeting* const room = meetings_.find(in.s("number"));
    // A number is only good at the list the room belongs to. From the town an arena room is found
    // and one of the beach is refused; a wedding is refused from both.
    if (!room || room->place.room == kWeddingHall || listOf(room->place.room) != lobbyOf(player))
      return refuse(player, words::noRoomWithNumber);
    Reply reply(in.command);
    player.send(writeRoom(reply.b(room->place.room).s(room->place.board), *room));
  }

  void enterAny(Player& player, Request& in) {
    const Meeting* const room = findForQuickPlay(player, lobbyOf(player));
    if (!room) return;
    Reply reply(in.command);
    reply.s(room->place.room).s(room->place.board).u();
    player.send(writeRoom(reply, *room).b(room->mode));
  }

  void enterArena(Player& player, Request& in) {
    // A room that findAny offers is used first; only without one is a new one opened, with type 3
    // and mode 0.
    const Meeting* room = findAny(player, kArena);
    if (!room) room = &open(player, kArena, words::arena, "", 3, 0);
    tellOpened(player, Reply(in.command), *room);
    // The answer with the room's number is sent before the player is moved, so it precedes
    // whatever his entering sets off.
    join(world_, player, kArena, room->place.board);
  }

  // --- In a room

  // Clients take nobody for ready behind it: who is there, and who is ready, follows.
  Reply songOf(const Meeting& meeting) {
    const auto& [id, stage, style, level] = songs_[meeting.place.board];
    // The chained calls return a reference to the temporary; the move takes its contents into the
    // result instead of copying them.
    return std::move(Reply(Cmd::SELECTED_MUSIC_DANCE).s(id).b(stage).b(style).b(level).b(meeting.mode));
  }

  // One that there is: on another one all would dance in the empty sky.
  int stageFor(int room, int chosen) const {
    constexpr int kTown = 100, kBeach = 200;
    const int scene = (room == kBeachRoom ? kBeach : kTown) + chosen;
    // Scenes of town and beach are 100 apart, so 3 means scene 103 in the town and 203 at the
    // beach. Without the range, 103 chosen in the town would reach that beach scene. What is out
    // of range or has no scene in the assets becomes 0.
    const bool isMeant = chosen >= 0 && chosen < kBeach - kTown;
    return isMeant && world_.content.assets().find(AssetKind::Scene, std::to_string(scene)) ? chosen : 0;
  }

  void choose(Player& player, Request& in) {
    // Braces evaluate from left to right, so the fields are read in the order they are written
    // here. All of them are read before it is known whether the player is a host.
    Song song{in.s("song"), in.b("stage")};
    song.style = std::clamp(in.b("style"), 0, kLastStyle);  // clients read the keys by it
    song.level = std::clamp(in.b("level"), 0, kLastLevel);
    const int mode = std::clamp(in.b("mode"), 0, kLastMode);
    Meeting* const meeting = hosted(player);
    if (!meeting) return;
    // Only now is the room known, and with it which scenes the stage may stand for.
    song.stage = stageFor(meeting->place.room, song.stage);
    songs_[meeting->place.board] = song;
    // exchange hands back the former mode. Teams are dissolved only if it differs, so another song
    // in the same mode leaves them as they are.
    const bool isOther = std::exchange(meeting->mode, mode) != mode;
    for (auto& guest : meeting->guests)
      if (isOther) guest.team = -1;
    tell(*meeting, songOf(*meeting));
    tellWhoIsThere(*meeting);
  }

  void setDownload(Player& player, Request& in) {
    const bool isDownloading = in.z("downloads");
    const int percent = in.s("percent");
    Meeting* const meeting = meetings_.of(player);
    if (!meeting) return;
    // Kept at the guest's seat, while the percentage is only passed on to the others and stored
    // nowhere here.
    meeting->seat(player).isDownloading = isDownloading;
    if (!isDownloading) matches_.show(player);
    world_.tellOthers(player, Reply(in.command).i(player.id).z(isDownloading).s(percent));
  }

  // Of two hosts who tap at once, one begins it.
  void start(Player& player, Request&) {
    const Meeting* const meeting = hosted(player);
    // The first tap has made this host take part already, so the second one ends here and no
    // second match is planned.
    if (!meeting || player.takesPart == Event::Dance) return;
    auto dancers = agree(player, *meeting);
    // Without agreement there is no list of dancers, and nothing has been changed yet.
    if (!dancers) return;
    const Song& song = songs_[meeting->place.board];
    DancePlan plan{.place = meeting->place,
                   .song = song.id,
                   .style = song.style,
                   .level = song.level,
                   .mode = meeting->mode,
                   .guests = {},
                   .dancers = std::move(*dancers)};
    // Everyone in the room is listed here, also those who only watch; plan.dancers has just the
    // ones agree returned.
    for (const auto& guest : meeting->guests) plan.guests.push_back(guest.player->id);
    const Text refusal = matches_.start(plan);
    // The meeting counts as started only once the match has accepted the plan; otherwise it stays
    // open and the reason is passed on. The cast gives both branches the type void.
    refusal.empty() ? void(meetings_.start(player)) : refuseStart(player, *meeting, refusal);
  }

  DanceMatches matches_{world_};
  std::map<int, Song> songs_;  // by the number of the room
};

const Single<DanceRooms> danceRooms;

const Feature feature([](World& world) {
  // Getting the rooms here also registers their commands, which the constructor does. The console
  // works on the same object as the two functions below.
  DanceRooms& rooms = danceRooms(world);
  world.console("danceRooms", "COUNT: opens so many",
                [&rooms](engine::Arguments& in) { return rooms.openMany(in); });
  world.console("danceKick", "NAME: as the host does",
                [&rooms](engine::Arguments& in) { return rooms.kickGuest(in); });
});

}  // namespace

int openRoomToDance(World& world, const Player& opener, int room, Hosts hosts) {
  return danceRooms(world).openFor(opener, room, std::move(hosts));
}

void tellOfDance(World& world, const Player& player) { danceRooms(world).tellOf(player); }

}  // namespace server
