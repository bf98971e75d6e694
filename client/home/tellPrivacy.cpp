// The server learns the privacy switches of this device once after each login, when the player is at home.
#include "client/home/HouseScr.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/shell/StoredSettings.h"

struct Told {
  bool isTold = false;
};
static bool& isTold() { return engine::single<Told>().isTold; }

static const At login(Moment::RestartHouse, [] { isTold() = false; });
static const At otherAccount(Moment::AccountChanged, [] { isTold() = true; });  // it has its own there
static const At step(Moment::ScreenStep, [] {
  if (isTold() || Canvas::gI().currentPopup || !HouseScr::gI().IsCurrent()) return;
  isTold() = true;
  StoredSettings::gI().savechange();
});
