/*
 * Answers what clients ask while they wait to play, on top of Meetings, which keeps the guests,
 * hosts and bans. A request is read, the meeting is found by the player's place and changed, and
 * tellWhoIsThere() sends all guests the new state, having divided the teams first where that is
 * due. The lobby notes who looks at which list; entering a room clears the entry, and invitations
 * depend on it. Before a game agree() decides who plays, but starting it is left to the caller.
 */
#include "server/dance/WaitingRooms.h"

#include <algorithm>

#include "client/base/genders.h"
#include "client/net/Cmd_Message.h"
#include "server/popups.h"
#include "server/social/privacy.h"
#include "server/texts/dance.h"
#include "server/texts/home.h"

namespace server {

// `kind.rooms` is read before `kind` is moved from, because meetings_ is declared before kind_ and
// members are initialised in that order. Swapping the declarations would hand meetings_ an emptied
// list.
WaitingRooms::WaitingRooms(World& world, Kind kind)
    : world_(world), meetings_(world, kind.rooms), kind_(std::move(kind)) {
  meetings_.whenChanged = [this](Meeting& meeting) { tellWhoIsThere(meeting); };
  world.whenJoining.push_back([this](Player& player) { lobby_.erase(player.id); });

  on(Cmd::READY_DANCE, &WaitingRooms::setReady);
  on(Cmd::CHANGE_STATUS_DANCE, &WaitingRooms::setStatus);
  on(Cmd::ADD_PLAYER_TO_BOARD, &WaitingRooms::listInvitable);
  world.reachesOthers(Cmd::REQUEST_PLAYER_TO_BOARD);
  on(Cmd::REQUEST_PLAYER_TO_BOARD, &WaitingRooms::invite);
  world.reachesOthers(Cmd::START_DANCE);
  on(Cmd::KICK_PLAYER, &WaitingRooms::kick);
}

Meeting* WaitingRooms::hosted(const Player& player) {
  Meeting* const meeting = meetings_.of(player);
  return meeting && meeting->isHost(player) ? meeting : nullptr;
}

// An id that the world doesn't find gives an empty name. That can happen in a list, as a room
// without guests shows its opener as host.
std::string WaitingRooms::nameOf(int32_t id) const {
  const Player* const player = world_.find(id);
  return player ? player->name : "";
}

void WaitingRooms::tell(const Meeting& meeting, const Reply& reply) {
  for (const auto& guest : meeting.guests) guest.player->send(reply);
}

// --- The list

std::vector<const Meeting*> WaitingRooms::listFor(Player& player, int room) {
  // Out of any room first, then noted: isInvitable() wants both no place and an entry for this
  // list. A new entry replaces the old one, so he looks at one list at a time.
  world_.move(player, {});
  lobby_[player.id] = room;
  std::vector<const Meeting*> rooms;
  for (const Meeting& each : meetings_.all())
    if (each.place.room == room) rooms.push_back(&each);
  return rooms;
}

void WaitingRooms::writeInList(Reply& reply, const Meeting& room, int style) const {
  reply.s(room.place.room).s(room.place.board).i(room.host()).t(room.name).u(nameOf(room.host()));
  reply.b(style).z(room.isPlaying).z(!room.password.empty()).b(room.type).b(room.most);
  // Writes exactly `most` seats, whatever the number of guests: with 2 guests and room for 6, two
  // genders and four zeros. Hosts may enter a full room, and guests beyond `most` are left out
  // here.
  for (size_t i = 0; i < size_t(room.most); ++i)
    reply.b(i >= room.guests.size()                          ? 0
            : room.guests[i].player->gender == genders::Girl ? genders::Girl
                                                             : genders::Boy);
}

Reply& WaitingRooms::writeRoom(Reply& reply, const Meeting& room) const {
  return reply.i(room.host()).u(nameOf(room.host())).t(room.name).b(room.type);
}

void WaitingRooms::tellOpened(const Player& player, Reply reply, const Meeting& room) const {
  writeRoom(reply.s(room.place.room).s(room.place.board), room);
  player.send(reply.z(!room.password.empty()).b(room.mode));
}

// The fullest one, which begins soonest. The one that he has just left comes last: he may have slipped, or
// had a reason. A host who put him out had one.
const Meeting* WaitingRooms::findAny(const Player& player, int room) const {
  // Pairs compare their first half first, and false is less than true: an empty room (true, 0)
  // beats the one he has just left with 5 guests (false, 5). Among equals the one opened earlier
  // stays, as only a greater worth replaces it.
  const auto worth = [&](const Meeting& each) {
    return std::pair(!each.leftLast.contains(player.id), each.guests.size());
  };
  const Meeting* best = nullptr;
  for (const Meeting& each : meetings_.all()) {
    // A ban counts here even when its time is over; only an invitation removes the entry.
    const bool isMeant = each.place.room == room && each.place != player.place && each.password.empty() &&
                         each.isOpen() && !each.banned.contains(player.id);
    if (isMeant && (!best || worth(each) > worth(*best))) best = &each;
  }
  return best;
}

const Meeting* WaitingRooms::findForQuickPlay(const Player& player, int room) {
  if (meetings_.of(player)) return nullptr;
  const Meeting* const found = findAny(player, room);
  if (!found) refuse(player, words::noFreeRoom);
  return found;
}

// --- Who is there

static auto countOf(const Meeting& meeting, int team) {
  // Those who only watch aren't counted, even if they have a team.
  return std::ranges::count_if(meeting.guests,
                               [&](auto& guest) { return meeting.plays(guest) && guest.team == team; });
}

// Clients let nobody choose a team any more once each has three. At a wedding more want to dance.
bool WaitingRooms::isDivided(const Meeting& meeting) const {
  constexpr int kMostChosen = 3;
  // With 3 and 2 players nobody is put into a team yet; with 3 and 3 the next one without a team
  // is.
  return meeting.mode == kind_.teamMode &&
         (kind_.dividesAll || (countOf(meeting, 0) >= kMostChosen && countOf(meeting, 1) >= kMostChosen));
}

// Counts anew for each guest, since every one placed changes the balance. A tie goes to team 0: at
// 3 and 3 the first one gets 0, the second one 1.
void WaitingRooms::divide(Meeting& meeting) const {
  for (auto& guest : meeting.guests)
    if (meeting.plays(guest) && guest.team == -1)
      guest.team = countOf(meeting, 1) < countOf(meeting, 0) ? 1 : 0;
}

void WaitingRooms::tellWhoIsThere(Meeting& meeting) {
  // Has to come before the lists are written, or those just placed would be missing from them.
  if (isDivided(meeting)) divide(meeting);
  Reply reply(Cmd::CHANGE_STATUS_DANCE);
  reply.b(int(meeting.guests.size()));
  for (const auto& guest : meeting.guests) reply.i(guest.player->id).z(meeting.plays(guest)).z(guest.isReady);
  // Outside the team mode nothing is written for teams, not even zeros. In it, a player without a
  // team appears only in the list of guests above.
  for (int team = 0; team < 2 && meeting.mode == kind_.teamMode; ++team) {
    reply.b(int(countOf(meeting, team)));
    for (const auto& guest : meeting.guests)
      if (meeting.plays(guest) && guest.team == team) reply.i(guest.player->id);
  }
  // The common part is built once; only the host's id in front of it differs from one receiver to
  // another.
  const auto all = reply.payload();
  for (const auto& guest : meeting.guests) {
    const Player& player = *guest.player;
    const int32_t host = meeting.isHost(player) ? player.id : meeting.host();  // of several, each is it
    player.send(Reply(Cmd::CHANGE_STATUS_DANCE).i(host).bytes(all));
  }
}

void WaitingRooms::setReady(Player& player, Request& in) {
  const bool isReady = in.z("ready");
  Meeting* const meeting = meetings_.of(player);
  if (!meeting) return;
  // Set before the call below, which already tells everybody who plays.
  if (isReady) meeting->seat(player).plays = true;  // who has only watched wants to play, too
  meetings_.setReady(player, isReady);
  tell(*meeting, Reply(in.command).i(player.id).z(isReady));
}

void WaitingRooms::setStatus(Player& player, Request& in) {
  const bool plays = in.z("plays");
  // Teams count from 1 in the request and from 0 here: 1 becomes 0, and 0 becomes -1, no team. The
  // field may be absent, which means the same.
  const int team = in.left() > 0 ? in.b("team") - 1 : -1;
  Meeting* const meeting = meetings_.of(player);
  if (!meeting) return;
  const bool isTeam = meeting->mode == kind_.teamMode && (team == 0 || team == 1);
  // Half of the seats, rounded up: 3 for 6 seats and also for 5. He counts himself, so asking
  // again for his own full team isn't free, and he just keeps it.
  const bool isFree = isTeam && countOf(*meeting, team) < (meeting->most + 1) / 2;
  Meeting::Guest& guest = meeting->seat(player);
  // Choosing a team with a free seat means playing, whatever `plays` says.
  guest.plays = plays || isFree;
  // Asked of the meeting and not of the flag: a host who wants to watch still plays, and keeps his
  // team.
  if (!meeting->plays(guest)) guest.team = -1, guest.isReady = false;
  if (meeting->plays(guest) && isFree) guest.team = team;
  tellWhoIsThere(*meeting);
}

// No value means refused, which differs from an empty list, so callers must test the optional
// itself. Watchers, the silent and those still downloading are passed over and hold nobody up;
// hosts needn't be ready.
std::optional<std::vector<int32_t>> WaitingRooms::agree(const Player& host, const Meeting& room) const {
  if (room.isPlaying) {
    refuse(host, words::othersNotBack);
    return {};
  }
  std::vector<int32_t> players;
  for (const auto& guest : room.guests) {
    if (!room.takesPart(guest)) continue;
    if (!guest.isReady && !room.isHost(*guest.player)) {
      refuseStart(host, room, words::notAllReady);
      return {};
    }
    players.push_back(guest.player->id);
  }
  if (const Text why = unevenTeams(room); !why.empty()) {
    refuseStart(host, room, why);
    return {};
  }
  return players;
}

// Who is alone practises.
Text WaitingRooms::unevenTeams(const Meeting& room) const {
  // Only an empty team is objected to, not unequal numbers: 4 against 1 may play, 2 against none
  // may not. The multiset keeps doubles, so two in the same team aren't taken for one who is
  // alone. Even he needs a team.
  if (room.mode != kind_.teamMode) return {};
  std::multiset<int> teams;
  for (const auto& guest : room.guests)
    if (room.takesPart(guest)) teams.insert(guest.team);
  if (teams.contains(-1)) return words::teamMissing;
  return teams.size() > 1 && !(teams.contains(0) && teams.contains(1)) ? words::teamIsEmpty : Text();
}

void WaitingRooms::refuseStart(const Player& host, const Meeting& room, const Text& why) {
  refuse(host, why);
  for (const auto& guest : room.guests)
    if (guest.player != &host) tellAside(*guest.player, why);
}

// --- Invitations and kicks

// Who looks at its list. Others would come from somewhere else, and see another place around them; but
// whoever was put out can come back from where he is now, as from the garden to a wedding.
bool WaitingRooms::isInvitable(const Player& player, const Meeting& room) const {
  // Lists are compared, not rooms, since listOf() may put several rooms on one list. For somebody
  // put out, the entry in `banned` is enough, also after its time. His wish not to be invited goes
  // before both.
  const auto found = lobby_.find(player.id);
  const bool looks =
      player.place == Place{} && found != lobby_.end() && found->second == listOf(room.place.room);
  const bool isOut = room.banned.contains(player.id) && player.place != room.place;
  return player.online() && (looks || isOut) && !refuses(player, Refused::InvitationsToDance);
}

void WaitingRooms::listInvitable(Player& player, Request& in) {
  constexpr size_t kMost = 100;
  const Meeting* const room = meetings_.of(player);
  std::vector<const Player*> free;
  // Whoever is in no meeting gets an answer as well, with an empty list.
  for (const Player* const each : world_.online())
    if (room && isInvitable(*each, *room) && free.size() < kMost) free.push_back(each);
  Reply reply(in.command);
  reply.b(int(free.size()));
  for (const Player* const each : free) reply.i(each->id).u(each->name).s(each->danceLevel).b(each->gender);
  player.send(reply);
}

void WaitingRooms::invite(Player& player, Request& in) {
  std::vector<int32_t> ids(in.count("players"));
  for (int32_t& id : ids) id = in.i("player");
  // Each is invited on his own, so one who can't come doesn't stop the others.
  for (const int32_t id : ids) invite(player, id);
}

void WaitingRooms::invite(const Player& host, int32_t id) {
  Meeting* const room = hosted(host);
  const Player* const invited = world_.find(id);
  if (!room || !invited) return;
  if (!isInvitable(*invited, *room)) return tellAside(host, words::cannotComeNow(invited->name));
  // Lifts the ban and lets him past the limit on wrong passwords; the invitation brings the
  // password itself. Both happen before he is told, so he can come at once.
  room->banned.erase(id);
  room->knowPassword.insert(id);
  // Without an entry in the lobby he can only be one who was put out and is now elsewhere. He gets
  // a line of text in place of the invitation.
  if (!lobby_.contains(id)) return tellAside(*invited, words::comeBack(host.name));
  Reply reply(Cmd::REQUEST_PLAYER_TO_BOARD);
  reply.i(host.id).u(host.name).s(room->place.room).s(room->place.board).u(room->password);
  invited->send(writeRoom(reply, *room));
}

void WaitingRooms::kick(Player& player, Request& in) { kickBy(player, in.i("player")); }

bool WaitingRooms::kickBy(const Player& host, int32_t id) {
  if (!meetings_.kick(host, id)) return false;
  // Found for sure, as kick() has just looked him up. The host hasn't moved either, so his meeting
  // is still there below.
  world_.find(id)->send(Reply(Cmd::KICK_PLAYER));
  if (meetings_.of(host)->hosts.ids.empty())
    lobby_[id] = listOf(host.place.room);  // he goes back to the list where he found it
  else
    offerToAskBack(host, id);
  return true;
}

// A finger slips easily. Before a ceremony there is no list to invite from, and the guest would miss it.
void WaitingRooms::offerToAskBack(const Player& host, int32_t guest) {
  constexpr int kLong = 20'000;
  // Keeps ids and not references, because the answer comes later. invite() then checks again who
  // is host and whether the guest can come.
  const int32_t question = ask(world_, host, words::isOutNow(nameOf(guest)), words::askBack,
                               [this, id = host.id, guest] { invite(*world_.find(id), guest); });
  world_.network.after(kLong, [this, question] { endQuestion(world_, question); });
}

// --- The console

Meeting& WaitingRooms::openForNobody(int room, int most) {
  // A passing Player will do, because open() keeps only his id. Each gets an id of his own,
  // counting down from -1: with a shared one, opening the next room would close the last while it
  // is empty. The fifth has id -5 and number 5, so it gets the password.
  Player nobody;
  nobody.id = --lastNobody_;
  const int number = -lastNobody_;
  return meetings_.open(nobody, room, words::roomNumber(number), number % 5 == 0 ? "secret" : "", most);
}

std::string WaitingRooms::kickGuest(engine::Arguments& in) {
  const Player* const guest = world_.findByName(in.word());
  const Meeting* const meeting = guest ? meetings_.of(*guest) : nullptr;
  // Done in the name of the first guest and under the rules of kick(): nothing happens if that is
  // the named player himself, or no host. There is a first one, since the meeting was found
  // through somebody in it.
  return meeting && kickBy(*meeting->guests.front().player, guest->id) ? "" : "is no guest";
}

}  // namespace server
