#pragma once
#include <cstdint>
#include <deque>
#include <functional>

#include "client/net/Message.h"

class MyScreen;
class Session;

// What the player has asked for, until the server has answered: the ping behind each request tells that it is
// through with it, also where it had nothing to say. All on the main thread.
//
// - What costs something goes out one at a time. The same once more meanwhile is left out, so that whoever
//   taps twice on a slow line pays once.
// - So is a question that the second of two taps asks again.
// - What comes in belongs to the first one that isn't answered yet, or to another that shares its ping.
// - Back calls back what would open something. From anything else it leads away at once.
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
    size_t check;                // so many bytes at its end say nothing
    std::function<void()> paid;  // see Request::whenPaid
    int tap;                     // that asked last; 0: none did
    const MyScreen* where;       // the player was then; none: what comes may open anywhere
    bool isRecalled = false, hasOpened = false;
    bool isHeard = false;  // an answer with its command has come
    int64_t ping = 0;      // that tells when it is answered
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
  std::deque<Asked> sent_, waiting_;    // behind an order
  Asked* answered_ = nullptr;           // one of those sent
  std::function<void()> justAnswered_;  // `paid` of the last order, until the next ping
  int64_t tellAt_ = 0;                  // ms
  int tap_ = 0;                         // the last one that asked for something
  int64_t tapped_ = -1;                 // its frame
};
