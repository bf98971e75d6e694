/*
 * Keeps track of the message being handled, so that its handler can ask whether the answer still
 * fits where the player is. An Answer must live for as long as the handling: its constructor
 * counts the message, matches it with its request and notes the current screen, and its destructor
 * clears all that again. The static methods read this shared state.
 */
#include "client/net/Answer.h"

#include <array>
#include <numeric>
#include <optional>
#include <utility>

#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "client/ui/popups/FadeScreen.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/Singles.h"

namespace {

struct Read {
  bool isLate = false;
  const MyScreen* before = nullptr;
  std::optional<int8_t> command = {};
};
Read& read() { return engine::single<Read>(); }

struct Heard {
  std::array<int, 256> count{};  // by command
  int of(const std::vector<int8_t>& commands) const {
    // Commands are signed, so the cast is needed to stay inside the array: -1 is counted at 255.
    return std::transform_reduce(commands.begin(), commands.end(), 0, std::plus(),
                                 [this](int8_t each) { return count[uint8_t(each)]; });
  }
};
Heard& heard() { return engine::single<Heard>(); }

bool isInTime(const Orders::Asked& asked) {
  // A request without a place is in time anywhere; otherwise the player must still be there and it
  // must not be recalled.
  return !asked.where || (!asked.isRecalled && asked.where == Answer::place());
}

}  // namespace

bool Answer::isRead() { return read().command.has_value(); }

const MyScreen* Answer::place() {
  const auto* const view = engine::singleIfMade<MsgPopup>();
  const auto* const fade = engine::singleIfMade<FadeScreen>();
  // While a screen is loading or fading in, the player is nowhere, which matches no place that was
  // noted.
  const bool isOnTheWay = (view && view->typeLoading) || (fade && fade->fade == FadeScreen::In);
  return isOnTheWay ? nullptr : Canvas::gI().currentScreen();
}

Orders::Asked* Answer::request() { return Session::Game().orders.answered(); }

// What comes with a screen that it did open isn't.
bool Answer::isLate() { return read().isLate && read().before == Canvas::gI().currentScreen(); }

bool Answer::isRecalled() {
  const Orders::Asked* const asked = request();
  return asked && asked->isRecalled;
}

bool Answer::mayOpen() {
  if (isLate()) return false;
  // Noted on the request itself, if the message answers one.
  if (Orders::Asked* const asked = request()) asked->hasOpened = true;
  return true;
}

bool Answer::isOver() {
  Session& game = Session::Game();
  return game.isMoveUnheard() && !(read().command && game.hasAskedSinceMove(*read().command));
}

void Answer::unlessTold(std::vector<int8_t> commands, std::function<void()> work) {
  // Work is done only if the count is unchanged when the mark comes back: 3 and then 3 runs it, 3
  // and then 4 doesn't.
  const int before = heard().of(commands);
  Session::Game().mark([before, commands = std::move(commands), work = std::move(work)] {
    if (heard().of(commands) == before) work();
  });
}

Answer::Answer(const Message& message) {
  ++heard().count[uint8_t(message.command)];
  Session::Game().orders.begin(message, isInTime);
  // Judged before the handler acts, since that may change the screen; isLate() compares with the
  // one kept here.
  read() = {request() && !isInTime(*request()), Canvas::gI().currentScreen(), message.command};
}

Answer::~Answer() {
  // It has led where the player is now, and so has all else that belongs to it.
  if (request() && read().before != Canvas::gI().currentScreen()) request()->where = nullptr;
  Session::Game().orders.end();
  // From here on isRead() is false until the next message.
  read() = {};
}
