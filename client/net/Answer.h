#pragma once
#include <functional>
#include <vector>

#include "client/net/Orders.h"

// An answer opens a screen only where the player has asked for it. On a slow line he may have gone elsewhere
// before it comes, or the way to another place may have begun. What the server opens by itself opens too.
//
// No feature has to ask: screens (MyScreen::rememberLast), dialogs, popups, menus and gates do. `Orders`
// knows which request an answer belongs to.
class Answer {
 public:
  static bool isRead();            // a message is read just now
  static const MyScreen* place();  // where somebody asks now; none on the way to another place
  // Of the message that is read now:
  static Orders::Asked* request();  // what it answers; none: nothing, or no message is read
  static bool isLate();             // the player has gone elsewhere since he asked
  static bool isRecalled();         // or has pressed Back
  static bool mayOpen();            // whatever is about to open by it asks this: false when it is late
  // It tells where the own character is, but the server said so before it had heard of his last move. What
  // answers a request that was sent after the move is not over.
  static bool isOver();
  // Calls once the server has answered all that was asked so far, unless one of these has come meanwhile.
  static void unlessTold(std::vector<int8_t> commands, std::function<void()> work);

  explicit Answer(const Message& message);  // while it is read
  ~Answer();
  Answer(const Answer&) = delete;
  Answer& operator=(const Answer&) = delete;
};
