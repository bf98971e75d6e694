#pragma once
#include <algorithm>
#include <functional>
#include <list>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "server/Allowance.h"
#include "server/World.h"

namespace server {

// Whose room it is, whoever has opened it. Others are its hosts only when they are away and it `isTheirs` no
// more.
struct Hosts {
  std::vector<int32_t> ids;
  std::function<bool()> isTheirs = [] { return false; };
  bool has(int32_t id) const { return std::ranges::find(ids, id) != ids.end(); }
};

// A room that a player has opened. He is its host; when he leaves or falls silent, the next one who came is.
// Of a room that belongs to somebody all of them are.
struct Meeting {
  struct Guest {
    Player* player = nullptr;
    bool isReady = false;
    bool plays = true, isDownloading = false;  // or only watches; or still lacks something for it
    int team = -1;
  };
  Place place;  // its board is the number that players see
  Text name;    // which its host has given it
  std::string password;
  int most = 0;
  int type = 0, mode = 0;  // what was chosen when it was opened, see the features
  int32_t opener = 0;
  Hosts hosts = {};
  std::vector<Guest> guests;               // in the order in which they came, whoever is silent last
  std::map<int32_t, int64_t> banned = {};  // who were put out, and until when: milliseconds
  std::set<int32_t> leftLast = {};         // who were here, and in no other one since
  std::set<int32_t> knowPassword = {};     // who were here, or have been invited: they don't guess
  // Wrong passwords. Many people can have one address, but characters cost nothing.
  Allowance<int32_t> wrongOfPlayer{5, 5 * 60 * 1000};
  Allowance<> wrongOfAddress{50, 5 * 60 * 1000};
  bool isPlaying = false;

  bool isHost(const Player& player) const { return hosts.has(player.id) || host() == player.id; }
  int32_t host() const;               // whom all see as such
  Guest& seat(const Player& player);  // of a guest
  bool plays(const Guest& guest) const { return guest.plays || isHost(*guest.player); }  // a host always does
  bool takesPart(const Guest& guest) const {
    return plays(guest) && !guest.isDownloading && guest.player->online();
  }
  // One more can play there. Nobody is sent to a host who doesn't hear him.
  bool isOpen() const {
    return !isPlaying && int(guests.size()) < most && (guests.empty() || guests.front().player->online());
  }
};

// Those of one feature, in rooms of the world that are its own. One comes in and leaves as everywhere.
class Meetings {
 public:
  Meetings(World& world, const std::vector<int>& rooms);
  Meetings(const Meetings&) = delete;

  // It closes when the last one leaves. Whoever opens it still has to join.
  Meeting& open(const Player& opener, int room, Text name, std::string password, int most);
  const std::list<Meeting>& all() const { return all_; }
  Meeting* find(int board);
  Meeting* of(const Player& player);  // where he is

  // Only the host can do these. Whoever is put out is then in no place, and stays out for some minutes; not
  // in the middle of what they play.
  bool kick(const Player& host, int32_t guest);
  bool start(const Player& host);  // not while they play. From then on nobody is ready

  void setReady(const Player& guest, bool isReady);
  void end(Meeting& meeting);  // everybody is back

  // Its guests are to learn who is there and who is ready. Whoever is just leaving is none any more.
  std::function<void(Meeting&)> whenChanged = [](Meeting&) {};
  // Somebody has come in, and is to learn what has been chosen: before that.
  std::function<void(const Meeting&, const Player&)> whenEntered = [](const Meeting&, const Player&) {};

 private:
  Text refusal(const Player& player, const Place& place, const std::string& password);
  Text wrongPassword(const Player& player, Meeting& meeting, const std::string& password);
  void closeUnentered(const Player& opener);  // what nobody will come to any more
  void come(Player& player);
  void leave(Player& player);
  void putInOrder(Meeting& meeting);

  World& world_;
  std::list<Meeting> all_;
};

}  // namespace server
