#pragma once
#include <string>
#include <vector>

// How a screen, popup or dialog opens with something to show, said in its own source file:
//
//   static const Showcase showcase("InfoPopup", [] { InfoPopup::gI().startOK("Hello!"); });
//
// A test opens and closes all of them, in every language and shape of the screen. The driver's command
// `open NAME` opens one.
// Each opens without what usually leads there: there may be no own character (`Mirel::own()` is none), no
// place around it, and nothing that the server tells.
struct Showcase {
  Showcase(std::string name, void (*open)());
  std::string name;
  void (*open)();

  static const std::vector<Showcase>& all();
};
