/*
 * Keeps at most one wheel's turn under way, in a single shared pointer. begin() ends an older turn
 * and sets it, take() clears it, and a screen step or camera restart ends a turn that still runs,
 * so that its win is told in a message.
 */
#include "client/luck/Turn.h"

#include "client/characters/Suspense.h"
#include "client/characters/whenBack.h"
#include "client/shell/Moment.h"
#include "client/ui/MyScreen.h"
#include "client/ui/popups/InfoPopup.h"

namespace {
struct Now {
  Turn* turn = nullptr;
};
}  // namespace
static Turn*& now() { return engine::single<Now>().turn; }

static void tell(const std::string& won) {
  if (!won.empty()) InfoPopup::gI().tellOfOther(won);
}

static const Suspense untilItStands([] { return now() != nullptr; });
static const At step(Moment::ScreenStep, [] {
  if (now() && !now()->isSeen()) now()->end();
});
static const At restart(Moment::RestartCamera, [] {  // which forgets what is to be read
  if (now()) whenBack([won = now()->stop()] { tell(won); });
});

bool Turn::begin(const std::string& won) {
  if (now()) now()->end();
  now() = this;
  won_ = won;
  if (!isSeen()) end();
  return now() == this;
}

// An older turn that is taken late leaves the pointer to the newer one alone. The text is handed
// out once; a second call returns an empty one, which tell() passes over.
std::string Turn::take() {
  if (now() == this) now() = nullptr;
  return std::exchange(won_, {});
}

void Turn::end() { tell(stop()); }

bool Turn::isSeen() const { return screen_.IsCurrent(); }

std::string Turn::stop() {
  stop_();
  return take();
}
