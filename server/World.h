#pragma once
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "content/Built.h"
#include "engine/driver/Driver.h"
#include "server/Network.h"
#include "server/Player.h"
#include "server/Reply.h"
#include "server/Request.h"

namespace server {

// The players, where they are, and what the server does about each request and each line of its console. What
// it does stands in one file for each feature, whose function is listed in features.h.
class World {
 public:
  World(Network& network, std::string keptIn, content::Built content);
  ~World();

  // --- For features, at the start
  void on(int8_t command, std::function<void(Player&, Request&)> answer);  // of a player who is in
  void on(int8_t command, void (*answer)(World&, Player&, Request&));
  void onPeer(int8_t command, std::function<void(Peer&, Request&)> answer);  // before the login too
  void onData(int8_t command, std::function<void(Peer&, Request&)> answer);  // on the data port
  using Command = std::function<std::string(engine::Arguments&)>;
  void console(std::string name, std::string usage, Command command);
  // A line that sends something to all who are online, or after "to NAME" or "to ID" to one of them.
  void push(std::string name, std::string usage, std::function<Reply(Player&, engine::Arguments&)> make);
  std::vector<std::function<void(Player&)>> whenLeaving;
  // For faults: whether nobody answers this request.
  std::function<bool(Peer&, const Request&)> goesUnheard = [](Peer&, const Request&) { return false; };

  // --- Players
  Player* find(int32_t id);  // none if there is none
  Player* findByName(std::string_view name);
  Player& add();
  std::vector<Player*> online();
  const std::map<int32_t, std::unique_ptr<Player>>& players() const { return players_; }
  void enter(Player& player, Peer& peer);  // an older connection of the same player ends
  void leave(Player& player);
  void remove(Player& player);  // for good
  void changed();               // something that is kept

  // --- Who is where
  std::vector<Player*> at(const Place& place);
  void tellAll(const Player& near, const Reply& reply);  // on the same place, that player too
  void tellOthers(const Player& near, const Reply& reply);
  void move(Player& player, const Place& place);  // tells those whom it leaves

  std::string command(std::string_view line);
  Network& network;
  const content::Built content;

 private:
  void receive(Peer& peer, Frame&& frame);
  void save();
  void load();

  template <class Who>
  using Table = std::map<int8_t, std::function<void(Who&, Request&)>>;
  Table<Player> onPlayer_;
  Table<Peer> onPeer_, onData_;
  struct Line {
    std::string usage;
    Command command;
  };
  std::map<std::string, Line, std::less<>> console_;
  std::vector<Player*> targets_;  // of the console line that runs

  std::map<int32_t, std::unique_ptr<Player>> players_;
  std::string keptIn_;
  bool saveDue_ = false;
  std::deque<std::string> log_;  // the last requests
};

}  // namespace server
