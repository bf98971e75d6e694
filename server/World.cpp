/*
 * Holds the players, the rooms and who is where, and leads each request to its answer. The
 * constructor hooks itself into the network, then lets the registered features add their requests,
 * console lines and work for certain moments. A frame passes through receive(), which filters,
 * answers and logs it. enter() ties a player to a peer and goOffline() unties both; the two
 * pointers must change together. move() is what keeps there_ in step with each player's place, and
 * everything that is told to others near him relies on that.
 */
#include "server/World.h"

#include <algorithm>
#include <array>
#include <stdexcept>

#include "client/login/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/frames.h"
#include "content/Built.h"
#include "engine/core/log.h"
#include "server/Asking.h"
#include "server/Feature.h"
#include "server/PlayersFile.h"
#include "server/Things.h"
#include "server/characters/Wardrobe.h"
#include "server/chat/floods.h"
#include "server/records.h"
#include "server/texts/login.h"

namespace server {

static constexpr size_t kLogged = 500;

std::vector<Feature::Add>& Feature::all() {
  // Features register while static objects are being built, in an order between files that the
  // language doesn't fix. Inside the function, the list exists as soon as the first one needs it.
  static std::vector<Add> features;
  return features;
}

bool Player::online() const { return peer && !peer->isSilent(); }

bool Player::isNear(engine::Vec3 at) const {
  constexpr float kInSight = 300;
  const engine::Vec3 unknown{0};  // he has just come in
  return position == unknown || glm::distance(position, at) <= kInSight;
}

void Player::send(const Reply& reply) const {
  if (peer) peer->send(reply);
}

// That somebody goes or comes back. A feature that fails keeps neither him there nor the next from its turn.
static void tellFeatures(const std::vector<std::function<void(Player&)>>& features, Player& player) {
  // Each one is guarded by itself, so an exception ends only that feature's turn.
  for (auto& each : features) engine::guarded("a feature", [&] { each(player); });
}

World::World(Network& network, const std::string& keptIn, const content::Built& content)
    : network(network),
      time(network.clock),
      content(content),
      wardrobe(std::make_unique<const Wardrobe>(content)),
      things(std::make_unique<Things>(*this)),
      asking(std::make_unique<Asking>(*this)) {
  if (!keptIn.empty()) load(keptIn);
  network.mayTell = [this] { return keep(); };
  network.received = [this](Peer& peer, Frame&& frame) { receive(peer, std::move(frame)); };
  network.left = [this](Peer& peer) {
    if (peer.player) leave(*peer.player);
  };
  // Holds the list by reference, so work that features add at the end of the constructor is called
  // too.
  const auto tell = [](const auto& features) {
    return [&features](Peer& peer) {
      if (peer.player) tellFeatures(features, *peer.player);
    };
  };
  network.silent = tell(whenAway);
  network.backAgain = tell(whenBack);
  console("help", "", [this](engine::Arguments&) {
    std::string all = "to NAME|ID ... (in front of what is sent to players: only to that one)";
    for (auto& [name, line] : console_) all += '\n' + name + (line.usage.empty() ? "" : ' ' + line.usage);
    return all;
  });
  for (const bool isGame : {true, false})
    console(isGame ? "log" : "downloads", "[COUNT]", [&log = log_[isGame]](engine::Arguments& in) {
      const size_t count = in.empty() ? 20 : size_t(std::max(0., in.number()));
      std::string lines;
      // Without the smaller of both, the subtraction would wrap around: with 5 lines and 20
      // wanted, it begins at 0.
      for (size_t i = log.size() - std::min(count, log.size()); i < log.size(); ++i)
        lines += (lines.empty() ? "" : "\n") + log[i];
      return lines;
    });
  console("players", "", [this](engine::Arguments&) {
    std::string lines;
    for (const Player* each : connected())
      lines += (lines.empty() ? "" : "\n") + std::to_string(each->id) + ' ' + each->name + " in room " +
               std::to_string(each->place.room) + ", board " + std::to_string(each->place.board);
    return lines;
  });
  console("backup", "FILE (the players as they are now, for a server with --keep FILE)",
          [this](engine::Arguments& in) { return backUp(in.rest()); });
  // Last, so that features find the network hooks, the console and all members ready.
  for (auto add : Feature::all()) add(*this);
}

World::~World() {
  // Before keep(), so that whatever ending the receipts changes is already there when it runs.
  for (Player* const each : connected()) each->peer->receipts.end(*each);
  changes_.emplace(kNobody, kOwn);  // when that was
  keep();
}

// --- Requests and console lines

void World::receive(Peer& peer, Frame&& frame) {
  // Ahead of the echo below, so pings are heard here as well.
  peer.receipts.hear(frame.command, peer.player);
  // An echo, whatever else goes wrong. It would soon fill the log.
  if (frame.command == Cmd::SEND_PING) return peer.send(Reply(frame.command).bytes(frame.payload));
  Request request(frame.command, std::move(frame.payload));
  // Copied before the answer runs, since that may part the player from the peer or remove him, and
  // the log needs the name afterwards.
  const std::string who = !peer.game ? "data" : peer.player ? peer.player->name : "nobody";
  const bool fine = engine::guarded("request of " + who, [&] {
    if (goesUnheard(peer, request)) return request.showRest();
    // While he takes part in an event, requests registered with countsWhenFree() are dropped
    // without an answer. This comes before the flood check, so they don't get that far.
    const bool isFree = !peer.player || peer.player->takesPart == Event::None;
    if (!isFree && isAmong(countWhenFree_, request)) return request.showRest();
    if (peer.player && isFlood(*this, *peer.player, request)) return refuseFlood(*peer.player, request);
    const int room = peer.player ? peer.player->place.room : Rows::kAnywhere;
    if (const auto* answer = (peer.game ? onGame_ : onData_).find(request, room))
      (*answer)(peer, request);
    else
      engine::log("nobody answers " + request.text());
    // Asked only after the answer, which may just have changed whether this peer plays.
    if (peer.plays())
      for (auto& work : whenAnswered) work(*peer.player, request.command);
  });
  // An exception in any step above costs the connection; a request nobody answers is only logged.
  if (!fine) peer.drop();
  auto& log = log_[peer.game];
  log.push_back(who + ": " + request.text() + (fine ? "" : " (bad)"));
  if (log.size() > kLogged) log.pop_front();
}

// Whoever has no name yet can only get one, or change to an account.
bool World::mayAsk(const Player& player, int8_t command) {
  constexpr std::array kWithoutName{Cmd::CREATE_CHAR, Cmd::LINK_ACCOUNT, Cmd::LINK_ACCOUNT_FACEBOOK,
                                    Cmd::LIMIT_TIME};  // and settings
  return !player.name.empty() || std::ranges::count(kWithoutName, command) > 0;
}

void World::reachesOthers(int8_t command, Rows::Kinds kinds) {
  reachOthers_.emplace_back(command, std::vector<int8_t>(kinds.begin(), kinds.end()));
}

void World::countsWhenFree(int8_t command, Rows::Kinds kinds) {
  countWhenFree_.emplace_back(command, std::vector<int8_t>(kinds.begin(), kinds.end()));
}

bool World::isAmong(const Requests& all, const Request& request) {
  return std::ranges::any_of(all, [&](const auto& each) {
    return each.first == request.command && request.beginsWith(each.second);
  });
}

bool World::doesReachOthers(const Request& request) const { return isAmong(reachOthers_, request); }

void World::console(const std::string& name, std::string usage, Command command) {
  // emplace() keeps the first line of that name, so without the exception the second would be lost
  // silently.
  if (!console_.emplace(name, Line{std::move(usage), std::move(command)}).second)
    throw std::logic_error("two console lines " + name);
}

void World::push(std::string name, std::string usage,
                 std::function<Reply(Player&, engine::Arguments&)> make) {
  console(std::move(name), std::move(usage), [this, make = std::move(make)](engine::Arguments& in) {
    for (Player* each : targets_) {
      // Reading takes the words out, so each player needs a fresh copy; otherwise the second would
      // find none left.
      engine::Arguments own = in;
      each->send(make(*each, own));
      changed(*each);
    }
    return "sent to " + std::to_string(targets_.size());
  });
}

std::string World::command(std::string_view line) {
  engine::Arguments in(line);
  std::string name = in.word();
  // Set anew for each line: everybody connected, unless "to" narrows it to one. The pointers are
  // meant for this one command, as players may be erased later.
  targets_ = connected();
  if (name == "to") {
    const std::string who = in.word();
    const auto isMeant = [&](const Player* each) {
      // A name made of digits can equal somebody's id; then the first in the list is taken.
      return each->name == who || std::to_string(each->id) == who;
    };
    const auto one = std::ranges::find_if(targets_, isMeant);
    if (one == targets_.end()) throw std::invalid_argument("nobody online has that name or id");
    targets_ = {*one};
    name = in.word();
  }
  const auto found = console_.find(name);
  if (found == console_.end()) throw std::invalid_argument("no such command: " + name + "; help lists them");
  return found->second.command(in);
}

Text World::named(const std::string& english) const {
  // Without an entry in the dictionary, the English text is used as it is.
  const auto* const texts = content.dictionary().find(english);
  return texts ? Text(*texts) : Text::plain(english);
}

// --- Players

Player* World::find(int32_t id) {
  const auto found = players_.find(id);
  return found == players_.end() ? nullptr : &found->second;
}

Player* World::findByName(std::string_view name) {
  for (auto& [id, player] : players_)
    if (player.name == name) return find(id);
  return nullptr;
}

Player& World::add(int32_t id) {
  constexpr int32_t kFirst = 1001;
  // Clients remember whom they know by the id, also those who are no more.
  if (id == 0) {
    // Above both the last id given and the highest one present: with 1010 given last and 1007 the
    // highest left, the next is 1011. So the id of a removed player isn't given again.
    id = lastId_ = std::max({kFirst, lastId_ + 1, players_.empty() ? 0 : players_.rbegin()->first + 1});
    changes_.emplace(kNobody, kOwn);
  }
  // Replaces whoever had this id: a caller that passes an id gets an empty player, not the
  // existing one.
  Player& player = players_[id] = Player();
  player.id = id;
  player.changes = &changes_;
  changed(player);
  return player;
}

bool World::isHeard(int32_t id, int milliseconds) const {
  const auto player = players_.find(id);
  return player != players_.end() && player->second.peer && player->second.peer->silence() <= milliseconds;
}

// Includes those whose peer has fallen silent; online() leaves them out.
std::vector<Player*> World::connected() {
  std::vector<Player*> all;
  for (auto& peer : network.peers())
    if (peer->player) all.push_back(peer->player);
  return all;
}

std::vector<Player*> World::online() {
  std::vector<Player*> all = connected();
  std::erase_if(all, [](const Player* each) { return !each->online(); });
  return all;
}

void World::enter(Player& player, Peer& peer) {
  // The player who was on this peer before may be erased by this, if he isn't kept.
  if (peer.player && peer.player != &player) leave(*peer.player);
  if (player.peer && player.peer != &peer) {
    Peer& older = *player.peer;
    // Not leave(), which could erase the very player who is entering. The older peer is remembered
    // first, because this sets player.peer to null.
    goOffline(player);
    older.send(Reply(Cmd::LIMIT_TIME).b(limitKinds::Goodbye).z(true).t(words::otherDevice));
    older.end();
  }
  player.peer = &peer;
  player.hasArrived = false;
  peer.player = &player;
}

void World::begin(Player& player) {
  for (auto& work : whenBeginning) work(player);
}

void World::leave(Player& player) {
  goOffline(player);
  // Whoever isn't kept is erased here, so the caller's reference is dead afterwards.
  if (!player.isKept()) players_.erase(player.id);
}

void World::goOffline(Player& player) {
  // Asked while he still has a peer. One who was silent has already been reported by
  // network.silent, so whenAway isn't run for him twice.
  const bool wasOnline = player.online();
  player.peer->receipts.end(player);
  asking->forget(player);
  // While the peer is still there: the others hear that he left, and there_ loses its pointer to
  // him before leave() or remove() can erase him.
  move(player, {});
  player.peer->player = nullptr;
  player.peer = nullptr;
  if (wasOnline) tellFeatures(whenAway, player);
}

void World::remove(Player& player) {
  if (player.peer) goOffline(player);
  tellFeatures(whenRemoving, player);
  changed(player);
  // Friends are stored as ids, so his must be taken out of every other list; only the players
  // whose list really changed are marked.
  for (auto& [id, other] : players_)
    if (std::erase(other.friends, player.id)) changed(other);
  std::erase_if(files_, [&](const auto& each) { return each.first.first == player.id; });
  players_.erase(player.id);
}

// --- Who is where

void World::add(PlaceRow row) {
  // Read first, because the row is moved away in the next line.
  const int room = row.room;
  if (!places_.emplace(room, std::move(row)).second)
    throw std::logic_error("two rows for room " + std::to_string(room));
}

const PlaceRow* World::place(int room) const {
  const auto found = places_.find(room);
  return found == places_.end() ? nullptr : &found->second;
}

// Returns a copy, so a caller may move players while it walks through the list.
std::vector<Player*> World::at(const Place& place) {
  const auto found = there_.find(place);
  return found == there_.end() ? std::vector<Player*>() : found->second;
}

bool World::isAudience(const Player& player) const {
  const PlaceRow* const row = place(player.place.room);
  return row && row->isAudience;
}

std::vector<const Player*> World::others(const Player& player) {
  std::vector<const Player*> all;
  // In an audience room players don't see each other, but residents are still listed. Those are
  // matched by room alone, so they appear on every board.
  if (!isAudience(player))
    for (const Player* each : at(player.place))
      if (each != &player) all.push_back(each);
  for (const Player& each : residents)
    if (each.place.room == player.place.room) all.push_back(&each);
  return all;
}

void World::tellOthers(const Player& near, const Reply& reply) {
  // The default place means nowhere: players there aren't together.
  if (near.place == Place()) return;
  for (const Player* each : at(near.place))
    if (each != &near) each->send(reply);
}

Player* World::reach(const Player& player, int32_t id) {
  Player* const other = find(id);
  const bool isThere = other && other != &player && other->place == player.place && player.place != Place();
  // Null for himself, for somebody in another place or nowhere, and for whoever takes part in an
  // event.
  return isThere && other->takesPart == Event::None ? other : nullptr;
}

void World::whenCertain(Player& player, Receipts::Then then) {
  // Without a living connection nothing can be confirmed, so the callback runs at once with false.
  player.online() ? player.peer->receipts.expect(player, std::move(then)) : then(player, false);
}

void World::tellAll(const Player& near, const Reply& reply) {
  tellOthers(near, reply);
  near.send(reply);
}

void World::move(Player& player, const Place& place) {
  // Compared before the place changes. The features and the message below also need the old place:
  // afterwards tellOthers() would reach the wrong players.
  player.comesAgain = player.place == place;
  tellFeatures(whenLeaving, player);
  tellOthers(player, Reply(Cmd::PLAYER_LEAVE_PARK).i(player.id));
  if (const auto before = there_.find(player.place); before != there_.end()) {
    std::erase(before->second, &player);
    // Empty lists are dropped, so there_ holds only places with somebody in them.
    if (before->second.empty()) there_.erase(before);
  }
  player.place = place;
  // Stays true through later moves, also to nowhere, until enter() resets it.
  player.hasArrived |= place != Place();
  if (place != Place()) there_[place].push_back(&player);
  // Assigns only the Doing part of the player; the rest, such as the place just set, is left
  // alone.
  static_cast<Doing&>(player) = {};
}

void World::tellOfJoin(Player& player) {
  Reply news(Cmd::PLAYER_JOIN_PARK);
  writeNewcomer(news, player);
  // An audience isn't told of newcomers, but the work for the one who joins runs in either case.
  if (!isAudience(player)) tellOthers(player, news);
  for (auto& work : whenJoining) work(player);
}

}  // namespace server
