#pragma once
#include <array>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>

#include "engine/driver/Driver.h"
#include "server/Network.h"
#include "server/Player.h"
#include "server/Reply.h"
#include "server/Request.h"
#include "server/Rows.h"
#include "server/TownTime.h"
#include "server/places.h"

namespace content {
class Built;
}

namespace server {

class Asking;
class PlayersFile;
class Things;
class Wardrobe;

// The players, where they are, and what the server does about each request and each line of its console. What
// it does stands in one file for each feature, see Feature.h.
class World {
 public:
  World(Network& network, const std::string& keptIn, const content::Built& content);
  ~World();

  // --- For features, at the start
  // Answers of a player who is in take (World&, Player&, Request&) or (Player&, Request&). With kinds, they
  // get only the requests that begin with them: world.on(Cmd::SUB_FARM, {4, 3}, moveThing).
  template <class Answer>
  void on(int8_t command, Rows::Kinds kinds, Answer answer, int room = Rows::kAnywhere) {
    const auto answerPlayer = [this, answer](Peer& peer, Request& in) {
      // After a lost connection a client first sends what had been waiting.
      if (!peer.player || !mayAsk(*peer.player, in.command)) return;
      if constexpr (std::invocable<Answer, World&, Player&, Request&>)
        answer(*this, *peer.player, in);
      else
        answer(*peer.player, in);
    };
    onGame_.add(command, kinds, answerPlayer, room);
  }
  template <class Answer>
  void on(int8_t command, Answer answer) {
    on(command, {}, answer);
  }
  // For whoever is in that room, where the command means something of its own.
  template <class Answer>
  void onIn(int room, int8_t command, Answer answer) {
    on(command, {}, answer, room);
  }
  // Before the login too, and on the data port.
  void onPeer(int8_t command, Rows::Answer answer) { onGame_.add(command, {}, std::move(answer)); }
  void onData(int8_t command, Rows::Answer answer) { onData_.add(command, {}, std::move(answer)); }
  // Others hear or see what such a request does, and nobody may press them: see chat/floods.h.
  void reachesOthers(int8_t command, Rows::Kinds kinds = {});
  bool doesReachOthers(const Request& request) const;
  // Nothing comes of such a request while its player takes part in something. What only ends something always
  // counts.
  void countsWhenFree(int8_t command, Rows::Kinds kinds);
  using Command = std::function<std::string(engine::Arguments&)>;
  void console(const std::string& name, std::string usage, Command command);
  // A line that sends something to all who are online, or after "to NAME" or "to ID" to one of them.
  void push(std::string name, std::string usage, std::function<Reply(Player&, engine::Arguments&)> make);
  void add(PlaceRow row);         // throws for a second row
  std::vector<Player> residents;  // people of the places, with ids above 1,000,000,000
  std::vector<std::function<void(Player&)>> whenBeginning;  // a character has logged in, or was created
  // A player has come into a place and knows who is there: what else he is to see.
  std::vector<std::function<void(Player&)>> whenJoining;
  std::vector<std::function<void(Player&)>> whenLeaving;  // a place, also to come in again, or offline
  // He doesn't count as online any more, see there; and he does again, without having left his place.
  std::vector<std::function<void(Player&)>> whenAway, whenBack;
  std::vector<std::function<void(Player&)>> whenRemoving;  // a character, with what it shares with others
  // A player's request has been answered: for what follows from things that other features do.
  std::vector<std::function<void(Player&, int8_t command)>> whenAnswered;
  std::map<const void*, std::shared_ptr<void>> singles;  // what features have once, see Single.h
  // For faults: whether nobody answers this request.
  std::function<bool(Peer&, const Request&)> goesUnheard = [](Peer&, const Request&) { return false; };

  // --- Players
  Player* find(int32_t id);  // none if there is none
  Player* findByName(std::string_view name);
  Player& add(int32_t id = 0);                       // 0: the next one
  std::vector<Player*> online();                     // who can be played with
  bool isHeard(int32_t id, int milliseconds) const;  // something has come from him within that time
  std::vector<Player*> connected();  // who can be told something: also those who sleep, for when they wake up
  const std::map<int32_t, Player>& players() const { return players_; }
  void enter(Player& player, Peer& peer);  // an older connection of the same player ends
  void begin(Player& player);              // with what features tell once the client knows its character
  void leave(Player& player);
  void remove(Player& player);  // for good
  // What is his own, as coins or clothes. It is written before anybody is told; what features keep of him is
  // by itself.
  void changed(const Player& player);
  // What is large and seldom asked for, as a picture, lies on the disk and not in memory.
  void storeFile(const Player& player, const std::string& name, Bytes bytes);
  Bytes storedFile(const Player& player, const std::string& name) const;  // empty when there is none
  // What belongs to nobody and outlives all, as payments do. Once noted it stays.
  void note(const std::string& what);
  bool isNoted(const std::string& what) const { return notes_.contains(what); }

  // --- Who is where
  const PlaceRow* place(int room) const;                    // none if there is none
  std::vector<Player*> at(const Place& place);              // in the order in which they came
  std::vector<const Player*> others(const Player& player);  // at the same place, with its residents
  void tellAll(const Player& near, const Reply& reply);     // on the same place, that player too
  void tellOthers(const Player& near, const Reply& reply);
  // Somebody else, to do something with him or his: in the same place, and free. Otherwise none.
  Player* reach(const Player& player, int32_t id);
  // Whether what he has just been told has come. Not when he isn't online, or his line ends first.
  void whenCertain(Player& player, Receipts::Then then);
  void move(Player& player, const Place& place);  // tells those whom it leaves
  void tellOfJoin(Player& player);                // once it knows itself

  bool isWorldEdition = false;  // whose clients speak Portuguese, English and Spanish
  std::string command(std::string_view line);
  Network& network;
  TownTime time;  // by which all that lasts is measured
  const content::Built& content;
  Text named(const std::string& english) const;  // what the tables of the content call something
  const std::unique_ptr<const Wardrobe> wardrobe;
  const std::unique_ptr<Things> things;  // on the maps
  const std::unique_ptr<Asking> asking;  // of players among each other

 private:
  static bool mayAsk(const Player& player, int8_t command);
  bool isAudience(const Player& player) const;
  void goOffline(Player& player);
  void receive(Peer& peer, Frame&& frame);
  bool keep();  // what has changed; false as long as it can't be written
  void write(int32_t player, int part);
  std::string backUp(const std::string& path);
  void load(const std::string& path);
  void loadOld(const std::string& path);

  Rows onGame_, onData_;
  // Commands, and the kinds they begin with.
  using Requests = std::vector<std::pair<int8_t, std::vector<int8_t>>>;
  static bool isAmong(const Requests& all, const Request& request);
  Requests reachOthers_, countWhenFree_;
  std::map<int, PlaceRow> places_;
  struct Line {
    std::string usage;
    Command command;
  };
  std::map<std::string, Line, std::less<>> console_;
  std::vector<Player*> targets_;  // of the console line that runs

  std::map<int32_t, Player> players_;
  std::map<Place, std::vector<Player*>> there_;  // a step costs as much as people see it, however many play
  static constexpr int32_t kNobody = 0;          // under whose number the last one is kept
  int32_t lastId_ = 0;                           // that was given
  std::set<std::string> notes_;
  std::vector<std::string> newNotes_;
  std::unique_ptr<PlayersFile> file_;  // none: nobody is kept
  Changes changes_;
  // That are still to be written; all of them when nobody is kept.
  std::map<std::pair<int32_t, std::string>, Bytes> files_;
  int64_t keepsAgainAt_ = 0;                    // milliseconds, after a failure
  std::array<std::deque<std::string>, 2> log_;  // the last requests: for downloads, of players
};

}  // namespace server
