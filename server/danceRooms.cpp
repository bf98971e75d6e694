// Rooms to dance in: the list, what is agreed on in a room, invitations and kicks.
#include <algorithm>

#include "server/Feature.h"
#include "server/Meetings.h"
#include "server/World.h"
#include "server/danceMatch.h"
#include "server/popups.h"

namespace server {

namespace {

constexpr int kTownRoom = 100, kArena = 103, kBeachRoom = 160, kWeddingHall = 200;
constexpr int kBeach = 21;
constexpr int kMostDancers = 6, kMostInTeam = 3, kGroup = 2;

struct Dancer {
  // Whoever comes in is taken for a dancer until he says otherwise.
  bool plays = true, isDownloading = false;
  // 0 or 1, and -1 for none.
  int team = -1;
};
struct Song {
  int id = -1;  // none is chosen yet
  int stage = 0, style = 0, level = 0;
};
// What a meeting to dance has beside its guests.
struct Dance {
  int type = 0, mode = 0;
  Song song = {};
  // By the id of the player. Entries appear when first asked for, and tellWhoIsThere removes those
  // of guests who have gone.
  std::map<int32_t, Dancer> dancers = {};
};

class DanceRooms {
 public:
  explicit DanceRooms(World& world)
      : world_(world), meetings_(world, {kTownRoom, kArena, kBeachRoom, kWeddingHall}) {
    // Whenever the guests change, all of them get the whole list anew, not just the difference.
    meetings_.whenChanged = [this](Meeting& meeting) { tellWhoIsThere(meeting); };
    world.whenJoining.push_back([this](Player& player) { greet(player); });

    on(Cmd::GET_LIST_ROOM_DANCE, &DanceRooms::list);
    on(Cmd::CREATE_ROOM, &DanceRooms::create);
    on(Cmd::JOIN_BY_ID, &DanceRooms::find);
    on(Cmd::QUICK_PLAY, &DanceRooms::findAny);
    on(Cmd::JOIN_DANCE_ARENA, &DanceRooms::enterArena);
    on(Cmd::SELECTED_MUSIC_DANCE, &DanceRooms::choose);
    on(Cmd::READY_DANCE, &DanceRooms::setReady);
    on(Cmd::CHANGE_STATUS_DANCE, &DanceRooms::setStatus);
    on(Cmd::STATUS_DOWNLOAD, &DanceRooms::setDownload);
    on(Cmd::ADD_PLAYER_TO_BOARD, &DanceRooms::listInvitable);
    on(Cmd::REQUEST_PLAYER_TO_BOARD, &DanceRooms::invite);
    on(Cmd::KICK_PLAYER, &DanceRooms::kick);
    on(Cmd::START_DANCE, &DanceRooms::start);
    // Put into the world as a function, so that others can open a room without knowing this class.
    // Such a room holds 100 guests and has song 1 chosen from the start, which greet then sends to
    // whoever comes in.
    world.openRoomToDance = [this](const Player& host, int room) {
      constexpr int kGuests = 100, kFirstSong = 1;
      Meeting& meeting = meetings_.open(host, room, "Wedding", "", kGuests);
      // Replaces the whole entry, and with it any dancers left under this number.
      danceOf(meeting) = {.type = 0, .mode = 0, .song = {.id = kFirstSong}};
      return meeting.place.board;
    };
    world.tellOfDance = [this](const Player& player) {
      const Meeting* const meeting = meetings_.of(player);
      if (!meeting) return;
      tellWhoIsThere(*meeting);
      player.send(songOf(*meeting));
    };
    matches_.whenOver = [this](const Place& place) {
      Meeting* const meeting = meetings_.find(place.board);
      // Only the board's number is looked up, so the room is compared as well before the meeting
      // is ended.
      if (meeting && meeting->place == place) meetings_.end(*meeting);
    };
  }

  // --- The console

  std::string openMany(engine::Arguments& in) {
    for (int count = int(in.number()); count > 0; --count) {
      Player nobody;
      // Ids count down from -1, so each room opened this way has an opener of its own. With nobody
      // inside, hostOf falls back on that id, for which nameOf usually finds no player.
      nobody.id = --lastNobody_;
      const int number = -lastNobody_;
      // The number decides what the room is like: room 5 has a password, type 0, mode 2 and style
      // 1.
      open(nobody, kTownRoom, "Room " + std::to_string(number), number % 5 == 0 ? "secret" : "",
           {.type = number % 5, .mode = number % 3, .song = {.style = number % 2}});
    }
    return "";
  }

  std::string kickGuest(engine::Arguments& in) {
    const Player* const guest = world_.findByName(in.word());
    const Meeting* const meeting = guest ? meetings_.of(*guest) : nullptr;
    // The first guest is the host, so the kick is made in his name and follows the same rules as
    // his own. A meeting that has this guest cannot be empty, so there is a first one.
    return meeting && kickBy(*meeting->guests.front().player, guest->id) ? "" : "is no guest";
  }

 private:
  using Answer = void (DanceRooms::*)(Player&, Request&);
  void on(int8_t command, Answer answer) {
    world_.on(command, [this, answer](Player& player, Request& in) { (this->*answer)(player, in); });
  }

  int32_t hostOf(const Meeting& meeting) const {
    // The host is not stored: when the first guest leaves, the next in the list takes over. The
    // opener counts only while the room is empty.
    return meeting.guests.empty() ? meeting.opener : meeting.guests.front().player->id;
  }
  std::string nameOf(int32_t id) const {
    const Player* const player = world_.find(id);
    return player ? player->name : "";
  }
  // Goes by the number of the board alone and adds a default entry if there is none, so the
  // reference can always be used.
  Dance& danceOf(const Meeting& meeting) { return dances_[meeting.place.board]; }
  // The room that the player is in, if it is one to dance in and he its host.
  Meeting* hosted(const Player& player) {
    Meeting* const meeting = meetings_.of(player);
    return meeting && meeting->isHost(player) ? meeting : nullptr;
  }
  static void tell(const Meeting& meeting, const Reply& reply) {
    for (const auto& guest : meeting.guests) guest.player->send(reply);
  }

  // --- The list

  void list(Player& player, Request&) {
    const int from = player.place.room;
    // Has to come before the move, which takes away the place it reads. Coming from nowhere keeps
    // the list seen last.
    if (from != -1) lobby_[player.id] = from == kBeach || from == kBeachRoom;
    world_.move(player, {});
    // A player not seen before gets an entry with false here, and so the list of the town.
    const int shown = lobby_[player.id] ? kBeachRoom : kTownRoom;
    std::vector<const Meeting*> rooms;
    // Rooms of the arena and of weddings match neither list and do not appear.
    for (const Meeting& each : meetings_.all())
      if (each.place.room == shown) rooms.push_back(&each);
    Reply reply(Cmd::GET_LIST_ROOM_DANCE);
    reply.s(int(rooms.size()));
    for (const Meeting* each : rooms) writeInList(reply, *each);
    player.send(reply);
  }

  void writeInList(Reply& reply, const Meeting& room) {
    const Dance& dance = danceOf(room);
    const int32_t host = hostOf(room);
    reply.s(room.place.room).s(room.place.board).i(host).u(room.name).u(nameOf(host)).b(dance.song.style);
    reply.z(room.isPlaying).z(!room.password.empty()).b(dance.type).b(room.most);
    // One byte for each seat up to the limit, taken or not: 0 for an empty one, 2 for gender 2 and
    // 1 for any other. With 2 guests of 6, four zeros follow.
    for (size_t i = 0; i < size_t(room.most); ++i)
      reply.b(i >= room.guests.size() ? 0 : room.guests[i].player->gender == 2 ? 2 : 1);
    reply.b(dance.mode).s(0).s(0).s(0);
  }

  // What all answers about a single room have.
  Reply& writeRoom(Reply& reply, const Meeting& room) {
    // Writes into the reply it is given and returns the same one, so callers put their own fields
    // before and after these.
    const int32_t host = hostOf(room);
    return reply.i(host).u(nameOf(host)).u(room.name).b(danceOf(room).type);
  }

  Meeting& open(const Player& opener, int room, const std::string& name, const std::string& pass,
                Dance dance) {
    Meeting& meeting = meetings_.open(opener, room, name, pass, kMostDancers);
    // Whatever an earlier room with this number had, its song and teams included, is replaced.
    danceOf(meeting) = std::move(dance);
    return meeting;
  }

  void tellOpened(Player& player, int8_t command, const Meeting& room) {
    Reply reply(command);
    writeRoom(reply.s(room.place.room).s(room.place.board), room);
    player.send(reply.z(!room.password.empty()).b(danceOf(room).mode));
  }

  void create(Player& player, Request& in) {
    // Each field is read in a statement of its own, because the order of the message counts and
    // C++ does not fix the order in which arguments of a call are evaluated.
    const std::string name = in.u("name");
    const int type = in.b("type");
    const std::string password = in.secret("password");
    const int mode = in.b("mode");
    const int room = lobby_[player.id] ? kBeachRoom : kTownRoom;
    tellOpened(player, in.command, open(player, room, name, password, {.type = type, .mode = mode}));
  }

  void find(Player& player, Request& in) {
    const Meeting* const room = meetings_.find(in.s("number"));
    // A wedding has a number like the others but is not to be found by it. Unlike the quick
    // search, this one also returns rooms that are full, playing or locked.
    if (!room || room->place.room == kWeddingHall)
      return refuse(player, "There is no room with this number.");
    Reply reply(in.command);
    player.send(writeRoom(reply.b(room->place.room).s(room->place.board), *room));
  }

  void findAny(Player& player, Request& in) {
    const int wanted = lobby_[player.id] ? kBeachRoom : kTownRoom;
    // The first room of the list he looks at that has no password, is not playing and has a seat
    // left.
    const auto room = std::ranges::find_if(meetings_.all(), [&](const Meeting& each) {
      return each.place.room == wanted && each.password.empty() && !each.isPlaying &&
             int(each.guests.size()) < each.most;
    });
    if (room == meetings_.all().end()) return refuse(player, "No room is free just now. Open one!");
    Reply reply(in.command);
    reply.s(room->place.room).s(room->place.board).u("");
    player.send(writeRoom(reply, *room).b(danceOf(*room).mode));
  }

  // Any room of the arena but the one where he is.
  void enterArena(Player& player, Request& in) {
    const Meeting* room = nullptr;
    // Runs through to the end, so of several fitting rooms the last is taken. Leaving out his own
    // place sends a player who asks again to another room.
    for (const Meeting& each : meetings_.all())
      if (each.place.room == kArena && each.place != player.place && !each.isPlaying &&
          int(each.guests.size()) < each.most)
        room = &each;
    // Nothing fits, so he gets a new one, with type 3 and no song chosen.
    if (!room) room = &open(player, kArena, "Arena", "", {.type = 3});
    tellOpened(player, in.command, *room);
    join(world_, player, kArena, room->place.board);
  }

  // --- In a room

  // Whoever comes into a room learns who is there before this.
  void greet(Player& player) {
    // In a room he no longer looks at the list, so isInLobby is false and he cannot be invited
    // until he opens the list again.
    lobby_.erase(player.id);
    const Meeting* const meeting = meetings_.of(player);
    if (meeting && danceOf(*meeting).song.id != -1) player.send(songOf(*meeting));
  }

  Reply songOf(const Meeting& meeting) {
    const Dance& dance = danceOf(meeting);
    const auto& [id, stage, style, level] = dance.song;
    return std::move(Reply(Cmd::SELECTED_MUSIC_DANCE).s(id).b(stage).b(style).b(level).b(dance.mode));
  }

  void tellWhoIsThere(const Meeting& meeting) {
    Dance& dance = danceOf(meeting);
    // Leavers lose their settings first. Otherwise they would still fill a team, and on coming
    // back they would have their old one.
    std::erase_if(dance.dancers, [&](const auto& each) {
      return std::ranges::find(meeting.guests, each.first, [](auto& guest) { return guest.player->id; }) ==
             meeting.guests.end();
    });
    Reply reply(Cmd::CHANGE_STATUS_DANCE);
    reply.i(hostOf(meeting)).b(int(meeting.guests.size()));
    // The brackets add an entry for a newcomer. start relies on that, as it reads with at, which
    // throws for an id that has none.
    for (const auto& guest : meeting.guests)
      reply.i(guest.player->id).z(dance.dancers[guest.player->id].plays).z(guest.isReady);
    // Only in the mode for groups do the teams follow, each as its size and then its members; in
    // other modes the message ends with the guests.
    for (int team = 0; team < 2 && dance.mode == kGroup; ++team) {
      reply.b(countIn(dance, team));
      for (const auto& [id, dancer] : dance.dancers)
        if (dancer.team == team) reply.i(id);
    }
    tell(meeting, reply);
  }

  static int countIn(const Dance& dance, int team) {
    return int(std::ranges::count(dance.dancers, team, [](const auto& each) { return each.second.team; }));
  }

  void choose(Player& player, Request& in) {
    // Braces fix the order of reading from left to right, which a call with parentheses would not.
    const Song song{in.s("song"), in.b("stage"), in.b("style"), in.b("level")};
    const int mode = in.b("mode");
    const Meeting* const meeting = hosted(player);
    if (!meeting) return;
    Dance& dance = danceOf(*meeting);
    dance.song = song;
    // Teams belong to the mode they were chosen in, so a different one puts everybody back to -1.
    // Another song in the same mode keeps them.
    if (std::exchange(dance.mode, mode) != mode)
      for (auto& [id, dancer] : dance.dancers) dancer.team = -1;
    tell(*meeting, songOf(*meeting));
  }

  void setReady(Player& player, Request& in) {
    const bool isReady = in.z("ready");
    const Meeting* const meeting = meetings_.of(player);
    if (!meeting) return;
    // The meeting keeps who is ready, not the Dancer. The whole room hears of it, the sender too.
    meetings_.setReady(player, isReady);
    tell(*meeting, Reply(in.command).i(player.id).z(isReady));
  }

  void setStatus(Player& player, Request& in) {
    const bool plays = in.z("plays");
    // The team is sent only at times, counted from 1: a 2 becomes team 1 here, and nothing sent
    // becomes -1.
    const int team = in.left() > 0 ? in.b("team") - 1 : -1;
    Meeting* const meeting = meetings_.of(player);
    if (!meeting) return;
    Dance& dance = danceOf(*meeting);
    Dancer& dancer = dance.dancers[player.id];
    dancer.plays = plays;
    // A watcher gives up his place in the team, so that another can have it.
    if (!plays) dancer.team = -1;
    // A team takes three. Whoever asks for a full one keeps the team he had, which also covers a
    // member who asks for his own full team again.
    if (plays && dance.mode == kGroup && (team == 0 || team == 1) && countIn(dance, team) < kMostInTeam)
      dancer.team = team;
    // Sent even if the wish was not granted, so that the client shows what really holds.
    tellWhoIsThere(*meeting);
  }

  void setDownload(Player& player, Request& in) {
    const bool isDownloading = in.z("downloads");
    const int percent = in.s("percent");
    const Meeting* const meeting = meetings_.of(player);
    if (!meeting) return;
    // While this is set, start leaves him out of the dancers.
    danceOf(*meeting).dancers[player.id].isDownloading = isDownloading;
    if (!isDownloading) matches_.show(player);
    world_.tellOthers(player, Reply(in.command).i(player.id).z(isDownloading).s(percent));
  }

  // --- Invitations and kicks

  bool isInLobby(const Player& player) const {
    // Online, at no place and with an entry in lobby_, which list makes and greet removes. Being
    // nowhere is not enough: he must have opened the list.
    return player.online() && player.place == Place{} && lobby_.contains(player.id);
  }

  void listInvitable(Player& player, Request& in) {
    constexpr size_t kMost = 100;
    std::vector<const Player*> free;
    // Stops adding at 100, as the number of them is sent in a single byte.
    for (const Player* each : world_.online())
      if (isInLobby(*each) && free.size() < kMost) free.push_back(each);
    Reply reply(in.command);
    reply.b(int(free.size()));
    for (const Player* each : free) reply.i(each->id).u(each->name).s(each->danceLevel).b(each->gender);
    player.send(reply);
  }

  void invite(Player& player, Request& in) {
    // The ids are taken out of the message first, and only then is it checked whether the player
    // is a host.
    std::vector<int32_t> ids(in.count("players"));
    for (int32_t& id : ids) id = in.i("player");
    const Meeting* const room = hosted(player);
    if (!room) return;
    Reply reply(in.command);
    // The password goes along, so that an invited player has what a locked room asks for.
    reply.i(player.id).u(player.name).s(room->place.room).s(room->place.board).u(room->password);
    writeRoom(reply, *room);
    // Checked again for each id, since somebody may have entered a room or gone offline after the
    // host got his list. Such ids are passed over silently.
    for (const int32_t id : ids)
      if (const Player* const invited = world_.find(id); invited && isInLobby(*invited)) invited->send(reply);
  }

  void kick(Player& player, Request& in) { kickBy(player, in.i("player")); }

  bool kickBy(const Player& host, int32_t id) {
    // The host's command and the console both come through here. Whoever is to go hears of it only
    // if the meeting agreed to the kick.
    if (!meetings_.kick(host, id)) return false;
    world_.find(id)->send(Reply(Cmd::KICK_PLAYER));
    return true;
  }

  // --- The match

  // Whoever still lacks the song is left behind; all others who dance have to be ready.
  void start(Player& player, Request&) {
    const Meeting* const meeting = hosted(player);
    if (!meeting) return;
    const Dance& dance = danceOf(*meeting);
    std::vector<int32_t> dancers;
    for (const auto& guest : meeting->guests) {
      const Dancer& dancer = dance.dancers.at(guest.player->id);
      // Skipped before the checks below, so a watcher or somebody still downloading cannot keep
      // the others from starting.
      if (!dancer.plays || dancer.isDownloading) continue;
      // The host need not be ready: his tap on the start says so.
      if (!guest.isReady && guest.player != &player) return refuse(player, "Not everybody is ready yet.");
      if (dance.mode == kGroup && dancer.team == -1) return refuse(player, "Somebody has no team yet.");
      dancers.push_back(guest.player->id);
    }
    DancePlan plan{.place = meeting->place,
                   .song = dance.song.id,
                   .style = dance.song.style,
                   .level = dance.song.level,
                   .mode = dance.mode,
                   .guests = {},
                   .dancers = std::move(dancers)};
    // Everybody present, watchers too: the match waits for all of these to come back before it
    // closes.
    for (const auto& guest : meeting->guests) plan.guests.push_back(guest.player->id);
    // A second tap during a match ends here, before another one is begun.
    if (meeting->isPlaying) return;
    const std::string refusal = matches_.start(plan);
    refusal.empty() ? void(meetings_.start(player)) : refuse(player, refusal.c_str());
  }

  World& world_;
  Meetings meetings_;
  // Is given world_, so it has to be declared after it: members are initialized in the order of
  // their declaration.
  DanceMatches matches_{world_};
  std::map<int, Dance> dances_;    // by the number of the room
  std::map<int32_t, bool> lobby_;  // who looks at the list, and whether at that of the beach
  // The last id given to an opener who does not exist; openMany counts it down.
  int32_t lastNobody_ = 0;
};

const Feature danceRooms([](World& world) {
  // The handlers registered in the constructor hold a bare this. Both console commands share the
  // pointer, and through them the rooms live on after this function returns.
  const auto rooms = std::make_shared<DanceRooms>(world);
  world.console("danceRooms", "COUNT: opens so many",
                [rooms](engine::Arguments& in) { return rooms->openMany(in); });
  world.console("danceKick", "NAME: as the host does",
                [rooms](engine::Arguments& in) { return rooms->kickGuest(in); });
});

}  // namespace

}  // namespace server
