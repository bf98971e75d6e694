// Messages that reach the phone from outside the game are shown as its own notices.
#include "client/shell/Moment.h"
#include "engine/device/Push.h"

using engine::push;

static void show(const std::optional<engine::Push::Notice>& notice) {
  constexpr const char* kChannel = "Android_id";
  constexpr int kHigh = 4;
  if (!notice) return;
  push().addChannel(kChannel, "Android Channel", "Android generic notification", kHigh);
  push().show(kChannel, *notice);
}

static void listen(bool available) {
  if (!available) return;
  push().listen(show, [](auto&) {});
  push().subscribe("Message");
  push().askPermission();
}

static const At start(Moment::StartBubbles, [] { push().checkAvailable(listen); });
