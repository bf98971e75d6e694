#pragma once

struct Message;

// An answer opens a screen only where the player has asked for it. On a slow line he may have gone elsewhere
// before it comes, or the way to another place may have begun. What the server opens by itself always opens.
//
// No feature has to ask: screens (MyScreen::rememberLast), dialogs, popups, menus and gates do.
class Answer {
 public:
  static void askedFor(const Message& request);  // each to the game
  static bool isLate();                          // of the message that is read now; false without one

  explicit Answer(const Message& message);  // while it is read
  ~Answer();
  Answer(const Answer&) = delete;
  Answer& operator=(const Answer&) = delete;
};
