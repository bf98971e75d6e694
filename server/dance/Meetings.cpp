/*
 * Keeps the open meetings of one feature in a list and fits them into the world through its gate
 * and its hooks for joining, leaving, falling silent and coming back. A meeting is opened first
 * and entered afterwards: the gate asks refusal(), then come() gives the player a seat. Which
 * meeting somebody is in follows from his place, and who is host from the order of the guests, so
 * both must be kept right. Changes of guests or readiness end in whenChanged, through which the
 * owner of the object tells the clients.
 */
#include "server/dance/Meetings.h"

#include <algorithm>
#include <limits>

#include "server/popups.h"
#include "server/texts/dance.h"
#include "server/texts/login.h"

namespace server {

static constexpr int kMost = 1000;  // meetings in a room of the world

Meetings::Meetings(World& world, const std::vector<int>& rooms) : world_(world) {
  for (int room : rooms)
    world.add({.room = room,
               .boards = kMost,
               .most = std::numeric_limits<int>::max(),  // each meeting has its own
               .gate =
                   [this, room](const Player& player, int board, const std::string& password) {
                     return refusal(player, {room, board}, password);
                   },
               .hasMenus = false});  // games end here, with results
  // These hooks and the gate hold `this`, so the object has to stay where it is for as long as the
  // world may call them.
  world.whenJoining.push_back([this](Player& player) { come(player); });
  world.whenLeaving.push_back([this](Player& player) { leave(player); });
  world.whenAway.push_back([this](const Player& player) { closeUnentered(player); });
  for (auto* when : {&world.whenAway, &world.whenBack})
    when->push_back([this](const Player& player) {
      if (Meeting* const meeting = of(player)) putInOrder(*meeting);
    });
}

// Whoever sits first is host, unless the room is still its owners' and he is none of them. With
// hosts 7 and 8, guest 3 in front and isTheirs() true, the answer is 7, even if 7 isn't there. So
// isTheirs() may be true only while ids has an entry.
int32_t Meeting::host() const {
  if (guests.empty()) return opener;
  const int32_t first = guests.front().player->id;
  return hosts.has(first) || !hosts.isTheirs() ? first : hosts.ids.front();
}

// The result of the search is used unchecked: the player must have a seat here.
Meeting::Guest& Meeting::seat(const Player& player) {
  return *std::ranges::find(guests, &player, &Guest::player);
}

// --- Opening and finding

Meeting& Meetings::open(const Player& opener, int room, Text name, std::string password, int most) {
  // Goes before the search for a number, so that the board of his abandoned meeting is free again.
  closeUnentered(opener);
  // The lowest free number over all rooms of the feature, as find() looks at the board alone: with
  // 1, 2 and 4 taken it is 3.
  int board = 1;
  while (find(board)) ++board;
  // A list doesn't move its elements, so references and pointers to a meeting hold until that
  // meeting is erased.
  Meeting& meeting = all_.emplace_back();
  meeting.place = {room, board};
  meeting.name = std::move(name);
  meeting.password = std::move(password);
  meeting.most = most;
  meeting.opener = opener.id;
  return meeting;
}

void Meetings::closeUnentered(const Player& opener) {
  std::erase_if(all_, [&](const Meeting& each) { return each.opener == opener.id && each.guests.empty(); });
}

Meeting* Meetings::find(int board) {
  const auto found = std::ranges::find(all_, board, [](const Meeting& each) { return each.place.board; });
  return found == all_.end() ? nullptr : &*found;
}

// Goes by the place and not by the guests, so come() can use it before the player has a seat. For
// leave() he must still have his old place.
Meeting* Meetings::of(const Player& player) {
  const auto found = std::ranges::find(all_, player.place, &Meeting::place);
  return found == all_.end() ? nullptr : &*found;
}

// --- Coming and going

Text Meetings::refusal(const Player& player, const Place& place, const std::string& password) {
  Meeting* const meeting = find(place.board);
  if (!meeting || meeting->place != place) return words::noSuchRoom;
  // Whoever is there already, or is one of its hosts, passes before ban, password and number of
  // guests are looked at.
  if (player.place == place || meeting->hosts.has(player.id)) return {};
  const auto banned = meeting->banned.find(player.id);
  if (banned != meeting->banned.end() && world_.network.clock.milliseconds() < banned->second)
    return words::hostPutYouOut;
  if (const Text why = wrongPassword(player, *meeting, password); !why.empty()) return why;
  return int(meeting->guests.size()) >= meeting->most ? words::roomIsFull : Text();
}

// Known players need the right password too, but used-up tries don't stop them. For others the
// tries are checked before a right password counts; otherwise the limit would not hold back a
// lucky guess. An empty password is refused without costing a try.
Text Meetings::wrongPassword(const Player& player, Meeting& meeting, const std::string& password) {
  const bool isRight = password == meeting.password;
  if (meeting.password.empty() || player.id == meeting.opener) return {};
  if (isRight && meeting.knowPassword.contains(player.id)) return {};
  const int64_t now = world_.network.clock.milliseconds();
  const uint32_t address = player.peer->address;
  if (!meeting.wrongOfPlayer.isLeft(player.id, now) || !meeting.wrongOfAddress.isLeft(address, now))
    return words::tooManyPasswords;
  if (isRight) return {};
  if (!password.empty()) {
    meeting.wrongOfPlayer.use(player.id, now);
    meeting.wrongOfAddress.use(address, now);
  }
  return words::wrongPassword;
}

void Meetings::come(Player& player) {
  Meeting* const meeting = of(player);
  if (!meeting) return;
  meeting->leftLast.erase(player.id);
  // True only if he was neither here nor invited before. It puts the opener in front on his first
  // arrival, even if 9 came before him; if he leaves and returns, he queues at the end.
  const bool isNew = meeting->knowPassword.insert(player.id).second;
  auto& guests = meeting->guests;
  // Somebody may be faster than who has opened it.
  if (std::ranges::find(guests, &player, &Meeting::Guest::player) == guests.end())
    guests.insert(isNew && player.id == meeting->opener ? guests.begin() : guests.end(), {&player});
  whenEntered(*meeting, player);
  putInOrder(*meeting);
}

void Meetings::putInOrder(Meeting& meeting) {
  // Hosts who are online come first, then other guests, then the silent. Being stable, it keeps
  // the order within each group: when A of A, B, C falls silent, it becomes B, C, A, and B stays
  // in front when A is back.
  std::ranges::stable_sort(meeting.guests, {}, [&](const Meeting::Guest& each) {
    return !each.player->online() ? 2 : meeting.hosts.has(each.player->id) ? 0 : 1;
  });
  whenChanged(meeting);
}

void Meetings::leave(Player& player) {
  Meeting* const meeting = of(player);
  if (!meeting || player.comesAgain) return;  // it would close around him
  std::erase_if(meeting->guests, [&](const auto& guest) { return guest.player == &player; });
  // Erased everywhere before it is set here, so a player is in leftLast of one meeting at most.
  for (Meeting& each : all_) each.leftLast.erase(player.id);
  meeting->leftLast.insert(player.id);
  // The meeting is gone after this, so whenChanged must not be reached with it.
  if (meeting->guests.empty())
    return void(all_.remove_if([&](const auto& each) { return &each == meeting; }));
  whenChanged(*meeting);
}

// --- What the host and the guests do

bool Meetings::kick(const Player& host, int32_t guest) {
  constexpr int64_t kLong = 5 * 60 * 1000;
  Meeting* const meeting = of(host);
  Player* const other = world_.find(guest);
  if (!meeting || !meeting->isHost(host) || !other || other == &host || of(*other) != meeting) return false;
  if (meeting->hosts.has(guest)) return false;
  if (other->takesPart != Event::None) return refuse(host, words::othersNotBack), false;
  // Written before he is moved, so the gate already knows of the ban when he is out. Haste
  // shortens it: at 10, five minutes become 30 seconds.
  meeting->banned[guest] = world_.network.clock.milliseconds() + kLong / world_.network.haste;
  world_.move(*other, {});
  return true;
}

bool Meetings::start(const Player& host) {
  Meeting* const meeting = of(host);
  if (!meeting || !meeting->isHost(host) || meeting->isPlaying) return false;
  // Cleared at the start and not at the end, so whoever gets ready afterwards keeps it. Nothing is
  // announced here; end() does that.
  for (auto& guest : meeting->guests) guest.isReady = false;
  return meeting->isPlaying = true;
}

void Meetings::setReady(const Player& guest, bool isReady) {
  Meeting* const meeting = of(guest);
  if (!meeting) return;
  meeting->seat(guest).isReady = isReady;
  whenChanged(*meeting);
}

void Meetings::end(Meeting& meeting) {
  meeting.isPlaying = false;
  whenChanged(meeting);
}

}  // namespace server
