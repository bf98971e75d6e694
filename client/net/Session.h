#pragma once
#include <atomic>
#include <bitset>
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "client/net/Message.h"
#include "client/net/Orders.h"
#include "engine/core/Task.h"

class Connection;
class IMessageHandler;

// A line to the server. There are three, for the life of the client: what is sent waits in a queue until the
// line is up, also over a loss; what comes in, messages and events alike, waits in order until the main
// thread takes it.
//
// Each connect has a Connection of its own, with its socket, keys and threads. Nothing of an earlier one
// reaches a later one.
class Session {
 public:
  static Session& Game();
  static Session& Data();
  static Session& Music();

  explicit Session(std::string name);
  ~Session();

  const std::string name;

  // --- Main thread
  void connect(std::string host, int port);  // unless it is connecting or connected
  void close();                              // raises no event; both queues keep their messages
  void flush();                              // waits until all has gone out, for a second at most
  void lose(const std::string& reason);      // like a line that breaks: the reader is told
  bool isConnected() const { return connected != 0; }
  int connected = 0;  // 1 connecting, 2 the key has been agreed on

  // Each frame, on the game's line: pings, or the server would take the player for absent, and loses the line
  // once nothing has come for long. Any byte is a sign of life: on a slow phone the ping's answer waits
  // behind what it downloads. The lines for data carry no pings, see DataDownloader::watch.
  void watch();
  void sendPing();       // unless one is on its way
  float unanswered = 0;  // seconds in which frames ran: since then nothing has come, though a ping went out

  // The dispatch, one task for the life of the client: at most five messages a physics step, and more once
  // more than fifty wait, or who is sent more than that would fall behind without end.
  engine::Task update();
  // Hands over what has come in. Returns the number of messages.
  int deliver(int most);
  bool isChanging();  // the line has come or gone, and the main thread hasn't taken that yet
  bool hasNews();     // something has come in and waits for that
  // As if the server were so far away: milliseconds from a request to its answer. All of it lies on the way
  // back, which makes no difference to the client.
  int roundTrip = 0;
  void setMessageHandler(IMessageHandler* handler);

  // Calls once the server has answered all that was asked before, behind all that it said until then; never
  // if the line is lost meanwhile. A ping tells it, of which only one is on its way: marks that are made
  // meanwhile share the next one. Gives its number.
  int64_t mark(std::function<void()> answered);
  Orders orders{*this};
  // Own moves count at once. What the server tells of the own character before it has heard of them is over,
  // see Answer::isOver.
  void followMove();  // the last request was one
  bool isMoveUnheard() const { return unheardMoves_ > 0; }
  bool hasAskedSinceMove(int8_t command);

  std::function<void(const Message&)> whenAsked;  // hears each request before it goes out
  // --- Any thread; the main one alone where `whenAsked` is set
  void sendMessage(Message&& message);
  std::string status();  // what is coming in, in the test-server mode
  // Bytes of tables and assets that have come in on all lines: the loading view and the watchdog look at it.
  static inline std::atomic<int64_t> downloaded = 0;

  // The round trip of a ping, in ms, and when the one that is on its way was sent (0: there is none).
  std::atomic<int> ping = 0;
  std::atomic<int64_t> pingTime = 0;
  // Pings also while no frames run, after so many milliseconds without a word; 0: it doesn't. Or a player
  // whose time stands still between two commands would count as asleep.
  std::atomic<int> pingsAfter = 0;

  std::atomic<int> nAdd = 0, nReceived = 0, nSent = 0, nSentPacket = 0;

 private:
  friend class Connection;
  struct Event {
    enum Kind { Received, Connected, Lost, Answered } kind;
    std::string reason = {};
    std::optional<Message> message = {};
    std::function<void()> answered = {};
    int connection = 0;
    int64_t cameAt = 0;  // milliseconds
  };
  struct Outgoing {
    Message message;
    std::function<void()> answered;  // of a ping that somebody waits for
  };
  void queue(Outgoing&& outgoing);
  bool isDue(const Event& event) const;
  int waiting();
  void connectionChanged(const Event& event);
  void endFinished();
  std::vector<std::function<void()>> marks_;  // wait for the next ping
  int unheardMoves_ = 0;
  int64_t markPing_ = 0;               // the last one that had any
  bool isMarkUnderWay_ = false;        // also while its answer is played to be on the way, see `roundTrip`
  std::string loss_;                   // why there is no line
  std::atomic<bool> isHeard_ = false;  // since the last look
  float untilPing_ = 0;                // seconds

  std::mutex sendLock_;
  std::condition_variable wakeWriter_;
  std::deque<Outgoing> sendingMessage_;
  bool isWriting_ = false;           // what it has taken from there
  std::bitset<256> askedSinceMove_;  // by command

  std::mutex receiveLock_;
  std::deque<Event> receiveMsg_;
  std::string status_;

  std::mutex handlerLock_;  // held while the read thread tells it something
  IMessageHandler* messageHandler_ = nullptr;

  // Last, since their threads use all of the above.
  std::vector<std::unique_ptr<Connection>> closed_;  // until their threads have ended
  std::unique_ptr<Connection> connection_;
};
