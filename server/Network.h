#pragma once
#include <poll.h>

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/core/Clock.h"
#include "server/Allowance.h"
#include "server/Peer.h"
#include "server/Timer.h"

namespace server {

class WebPeer;

// The fields of a form that a program posts to the server's web page, by their names.
using WebForm = std::map<std::string, std::string>;

// The server's sockets and timers, and the one thread on which everything happens. No peer waits for another;
// one that talks nonsense or stops in the middle of a frame loses its own connection alone.
class Network {
 public:
  // 0 picks a free port; throws when one is taken. The web page is for programs of this machine alone, unless
  // it is to be public.
  Network(int gamePort, int dataPort, int webPort = 0, bool isWebPublic = false);
  ~Network();
  int gamePort() const { return ports_[0]; }
  int dataPort() const { return ports_[1]; }
  int webPort() const { return ports_[2]; }

  std::function<void(Peer&, Frame&&)> received;
  std::function<void(Peer&)> left;
  std::function<void(Peer&)> silent = [](Peer&) {}, backAgain = [](Peer&) {};  // see Peer::isSilent
  // Asked before anything goes out. As long as it says no, everybody waits.
  std::function<bool()> mayTell = [] { return true; };
  // Somebody posted a form to the web page: what it answers, or nothing to keep him waiting.
  std::function<std::string(const WebForm&)> posted = [](const WebForm&) { return "nothing here"; };

  void run();  // until `stop`
  void stop();
  void post(std::function<void()> work);  // from any thread
  // Always. What is about a player or a question asks by its number whether that is still there.
  void after(int64_t milliseconds, std::function<void()> work);
  // Only as long as the timer is kept: it lies in the state that the work is about, an order for example, and
  // a new order in its place calls off what was to come of the last one.
  Timer timer(int64_t milliseconds, std::function<void()> work);

  // A fault: so much time is over at once, and what was to come in it has come. No line has been silent
  // meanwhile.
  void pass(int64_t milliseconds);

  const std::vector<std::unique_ptr<Peer>>& peers() const { return peers_; }
  Peer* find(int64_t number);  // none when it has gone
  // Milliseconds for a greeting, or between the pieces of a frame. Other limits are so many times as long.
  int patience = 10'000;
  size_t mostHeld = 512 << 20;       // bytes on their way, of all lines together
  int haste = 1;                     // so many times as fast as usual do clients live
  bool nextGreetingIsWrong = false;  // a fault for whoever connects next
  int roundTrip = 0;                 // a fault for all: milliseconds until they are heard
  bool isAsleep = false;             // and another: it hears nobody, and drops nobody
  engine::Clock clock;               // time and chance of the server

 private:
  friend class Peer;
  int listen(int port, int& chosen, bool isPublic = true);
  void accept(int listener, const std::function<void(int file)>& take);
  bool makeRoom();
  bool dropQuietest(const std::function<bool(const Peer&)>& isMeant);
  // Which address has most of something, and how much.
  std::pair<uint32_t, size_t> greediest(const std::function<size_t(const Peer&)>& share) const;
  void saveMemory();
  void remove(std::vector<std::unique_ptr<Peer>>::iterator peer);
  void rest();
  void wait();
  void countTurn();
  void excuse(int64_t milliseconds);  // from having been silent for so long
  std::vector<Peer*> whoSpeaks();
  void receive(const std::vector<pollfd>& files);
  void inTurns(std::vector<Peer*> peers, const std::function<void(Peer&)>& work);
  void runPosted();
  // When it is due, and which of them it is.
  using Due = std::pair<int64_t, int64_t>;
  Due plan(int64_t milliseconds, std::function<void()> work);
  void runDue();
  void endPeers();
  void lookAtAll(int64_t now);

  size_t mostLines_;  // of one address
  int listeners_[3], ports_[3], wake_;
  int64_t acceptsAt_ = 0;  // milliseconds: not before that
  std::vector<std::unique_ptr<Peer>> peers_;
  // With whom something goes on: each round is for them. All others only lie in `events_`, and cost nothing.
  std::vector<Peer*> awake_;
  const int events_;
  int64_t looksAgainAt_ = 0;  // milliseconds: at all of them
  int64_t turnBegan_ = 0;     // milliseconds
  int64_t lastNumber_ = 0;
  // Milliseconds of the thread's time that went to requests lately: of each address, and of each line.
  Allowance<> spentOn_{1'000, 10'000};
  Allowance<int64_t> spentOnLine_{100, 10'000};
  std::vector<std::unique_ptr<WebPeer>> webPeers_;
  std::map<Due, std::function<void()>> timers_;
  int64_t lastTimer_ = 0;
  std::mutex lock_;
  std::vector<std::function<void()>> posted_;
  bool isTelling_ = true, stopping_ = false;
};

}  // namespace server
