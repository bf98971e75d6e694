/*
 * Runs the three lines to the server. Requests enter a locked queue for the connection's writer,
 * and what comes in waits in a second queue until deliver hands it to the handler on the main
 * thread. Pings serve two ends: watch uses them to notice a silent line, and marks ride on them to
 * learn that earlier requests were answered. Losing a line goes through lose, which closes it and
 * then tells the handler.
 */
#include "client/net/Session.h"

#include <algorithm>

#include "client/net/Cmd_Message.h"
#include "client/net/Connection.h"
#include "client/net/IMessageHandler.h"
#include "client/shell/Canvas.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/log.h"

namespace {

struct Sessions {
  Session game{"Game"}, data{"Data"}, music{"Music"};
};

}  // namespace

Session& Session::Game() { return engine::single<Sessions>().game; }
Session& Session::Data() { return engine::single<Sessions>().data; }
Session& Session::Music() { return engine::single<Sessions>().music; }

Session::Session(std::string name) : name(std::move(name)) {}
Session::~Session() = default;

void Session::connect(std::string host, int port) {
  if (connected) return;
  engine::gameClock();  // made here, and not by the threads that ask it
  endFinished();
  connected = 1;
  connection_ = std::make_unique<Connection>(*this, std::move(host), port, Canvas::gI().isSVTest);
}

void Session::close() {
  if (!connection_) return;
  connection_->close();
  // Kept, since its threads may still be running; endFinished destroys it once they are done.
  closed_.push_back(std::move(connection_));
  connected = 0;
  orders.clear();
  marks_.clear();
  isMarkUnderWay_ = false;
  pingTime = 0;
  unheardMoves_ = 0;
  endFinished();
  std::scoped_lock guard(sendLock_, receiveLock_);
  // What they asked about went down with the line.
  std::erase_if(sendingMessage_, [](auto& each) { return each.message.command == Cmd_Message::SEND_PING; });
  status_.clear();
}

void Session::flush() {
  std::unique_lock lock(sendLock_);
  // An empty queue isn't enough: the writer may have taken messages that aren't written out yet.
  const auto isThrough = [this] { return sendingMessage_.empty() && !isWriting_; };
  if (connected == 2) wakeWriter_.wait_for(lock, std::chrono::seconds(1), isThrough);
}

void Session::endFinished() {
  std::erase_if(closed_, [](auto& each) { return each->finished(); });
}

void Session::sendMessage(Message&& message) {
  if (whenAsked) whenAsked(message);
  queue({std::move(message), {}});
}

void Session::queue(Outgoing&& outgoing) {
  ++nAdd;
  {
    std::lock_guard guard(sendLock_);
    // Commands are signed, so the cast turns them into an index from 0 to 255: -5 becomes 251.
    askedSinceMove_.set(uint8_t(outgoing.message.command));
    sendingMessage_.push_back(std::move(outgoing));
  }
  wakeWriter_.notify_all();
}

int64_t Session::mark(std::function<void()> answered) {
  marks_.push_back(std::move(answered));
  // Read before sendPing, which may raise markPing_. If it stands at 4, the mark gets 5, whether
  // its ping leaves now or after the one under way.
  const int64_t next = markPing_ + 1;
  sendPing();
  return next;
}

void Session::followMove() {
  ++unheardMoves_;
  mark([this] { --unheardMoves_; });
  std::lock_guard guard(sendLock_);
  askedSinceMove_.reset();
}

bool Session::hasAskedSinceMove(int8_t command) {
  std::lock_guard guard(sendLock_);
  return askedSinceMove_[uint8_t(command)];
}

void Session::sendPing() {
  int64_t none = 0;
  // Tests and claims in one step: only a 0 is replaced by the current time, so a second ping can't
  // start while one is out.
  if (!pingTime.compare_exchange_strong(none, engine::gameClock().milliseconds())) return;
  Outgoing ping{Message(Cmd_Message::SEND_PING), {}};
  ping.message.w.writeByte(0);
  // With a played round trip, an answer may have arrived but still be held back; new marks then
  // wait until it is delivered.
  if (!marks_.empty() && !(roundTrip && isMarkUnderWay_)) {
    ++markPing_;
    isMarkUnderWay_ = true;
    // Takes the marks along and leaves the list empty, so later ones fall to the next ping.
    ping.answered = [this, marks = std::exchange(marks_, {})] {
      for (const auto& each : marks) engine::guarded(name + ": answered", each);
    };
  }
  queue(std::move(ping));
}

void Session::watch() {
  constexpr float kPause = 3, kLongest = 20;
  // isHeard_ is read and cleared only while a ping is out on a ready line. Anything heard sets the
  // count back to 0.
  const bool isWaiting = pingTime && connected == 2 && !isHeard_.exchange(false);
  unanswered = isWaiting ? unanswered + engine::kFrameSeconds : 0;
  if (unanswered > kLongest) return lose("the server is silent");
  untilPing_ -= engine::loop().frameSeconds();
  // untilPing_ keeps falling while a ping is out, so after a slow answer the next one leaves at
  // once.
  if (connected != 2 || pingTime || untilPing_ > 0) return;
  untilPing_ = kPause;
  sendPing();
}

std::string Session::status() {
  std::lock_guard guard(receiveLock_);
  return status_;
}

void Session::setMessageHandler(IMessageHandler* handler) {
  std::lock_guard guard(handlerLock_);
  messageHandler_ = handler;
}

engine::Task Session::update() {
  while (true) {
    // With 30 waiting this takes 5, with 200 it takes 20.
    deliver(std::max(5, waiting() / 10));
    co_await engine::nextStep();
  }
}

int Session::waiting() {
  std::lock_guard guard(receiveLock_);
  return int(receiveMsg_.size());
}

int Session::deliver(int most) {
  int delivered = 0;
  while (delivered < most && messageHandler_) {
    std::unique_lock lock(receiveLock_);
    if (receiveMsg_.empty() || !isDue(receiveMsg_.front())) break;
    Event event = std::move(receiveMsg_.front());
    receiveMsg_.pop_front();
    // Released before any handler runs: close() takes this lock too, and would block on it
    // forever.
    lock.unlock();
    // Events of the line itself don't count towards the limit.
    if (!event.message) {
      connectionChanged(event);
      continue;
    }
    ++delivered;
    engine::guarded(name + ": " + Cmd_Message::describe(event.message->command),
                    [&] { messageHandler_->onMessage(*event.message); });
  }
  return delivered;
}

bool Session::isChanging() {
  std::lock_guard guard(receiveLock_);
  return std::ranges::any_of(receiveMsg_, [](const Event& each) {
    return each.kind == Event::Connected || each.kind == Event::Lost;
  });
}

bool Session::hasNews() {
  // Asked before locking, since isChanging takes the same lock.
  if (isChanging()) return true;  // behind what was said before: time alone brings it
  std::lock_guard guard(receiveLock_);
  return !receiveMsg_.empty() && isDue(receiveMsg_.front());
}

bool Session::isDue(const Event& event) const {
  const bool isFromServer = event.kind == Event::Received || event.kind == Event::Answered;
  // With a roundTrip of 300, a message that came at 1000 is due at 1300. Connected and Lost are
  // never held back themselves, but wait behind what is.
  return !roundTrip || !isFromServer || event.cameAt + roundTrip <= engine::gameClock().milliseconds();
}

void Session::connectionChanged(const Event& event) {
  // An event of an earlier connection may still be queued after a reconnect; its number gives it
  // away and it is dropped.
  if (!connection_ || connection_->number != event.connection) return;
  if (event.kind == Event::Connected) {
    connected = 2;
    loss_.clear();
    engine::guarded(name + ": connected", [&] { messageHandler_->onConnectOK(); });
  } else if (event.kind == Event::Answered) {
    // Cleared before the call, so that a mark made inside it can go out with a new ping.
    if (event.answered) isMarkUnderWay_ = false, event.answered();
    if (!marks_.empty()) sendPing();
  } else {
    lose(event.reason);
  }
}

void Session::lose(const std::string& reason) {
  if (loss_ != reason) engine::log(name + " connection: " + reason);  // once for many tries
  loss_ = reason;
  // Closes first, so connected is already 0 and the handler may call connect() at once.
  close();
  engine::guarded(name + ": disconnected", [&] { messageHandler_->onDisconnected(); });
}
