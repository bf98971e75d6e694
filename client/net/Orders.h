#pragma once
#include <cstdint>
#include <deque>
#include <functional>

#include "client/net/Message.h"

class MyScreen;
class Session;

// What the player has asked for, until the server is through with it. That is so once the ping behind the
// request comes back, also where the server had nothing to say. Somebody buys a hat, and the server is 150 ms
// away:
//
//     0 ms  The tap on "Buy": `add` sends the request, with a ping behind it, and keeps it in `sent_`.
//   100 ms  Nothing has happened, and so there is a second tap: `add` finds the same in `sent_` and sends
//           nothing. The player reads that it is being done (needWords), and pays once.
//   200 ms  A scarf, too: orders go out one at a time, and this one lies in `waiting_`.
//   300 ms  The hat comes: `begin` finds the request that it answers. Right behind it the ping is back:
//           `done` forgets the hat and sends the request for the scarf. From now on "Buy" is a second hat.
//
// Only one ping is on its way at a time. What is asked meanwhile shares the next one, and so is done later.
//
// A question, as for somebody's profile, waits for nothing. Only the second of two taps doesn't ask it again,
// unless the answer is there by then. If its answer would open something, Back calls that back; from anything
// else, Back leads away at once. All on the main thread.
class Orders {
 public:
  explicit Orders(Session& session) : session_(session) {}
  // As the request says. One of which each counts is sent at once, and never one of these.
  enum class Kind : uint8_t { Question, Opens, Costs, EachCounts };
  void add(Message&& request, Kind kind, size_t check, std::function<void()> paid = {});
  void clear();  // the line is lost, and all may be asked again

  // What the player has tapped here opens nothing any more. False: there was none, or it has opened.
  bool recall(Kind kind);

  bool areUnderWay(Kind kind = Kind::Costs) const;
  void purseShrank();  // it has paid for the order that is under way, see Request::whenPaid
  // The way to another place begins: what was asked for it, in this frame, comes back there.
  void leadAway();
  // The player should be told that one is under way: when that takes long, and when he has asked again.
  bool needWords();

  struct Asked {
    Message message;
    Kind kind;
    size_t check;                // so many bytes at its end are others at each tap
    std::function<void()> paid;  // see Request::whenPaid
    int tap;                     // the last one that asked for it; 0: the client did by itself
    const MyScreen* where;       // the player was then; none: what comes may open anywhere
    bool isRecalled = false, hasOpened = false;
    bool isHeard = false;  // an answer with its command has come
    int64_t ping = 0;      // the number of the one behind it, which others may share
    int64_t frame = 0;     // in which it was asked
  };
  // While a message is read: what it answers, or nothing. Of several it is the one that asked with the same
  // command and kind, the first byte; of those alike the next one that isn't answered yet, wanted or not.
  // Where none asked with its command, it is one that the player still wants.
  void begin(const Message& answer, bool (*isWanted)(const Asked&));
  Asked* answered() { return answered_; }
  void end() { answered_ = nullptr; }

 private:
  int currentTap();
  void send(Asked&& asked);
  void done();

  Session& session_;
  std::deque<Asked> sent_;              // until their pings are back
  std::deque<Asked> waiting_;           // orders, behind the one that is sent
  Asked* answered_ = nullptr;           // one of those sent
  std::function<void()> justAnswered_;  // `paid` of the last order, until the next ping
  int64_t tellAt_ = 0;                  // ms
  int tap_ = 0;                         // the last one that asked for something
  int64_t tapped_ = -1;                 // its frame
};
