/*
 * Keeps what was asked until its ping returns, and decides whether a new request is sent, queued
 * or dropped. `add` compares it with those in `sent_`; `send` puts a ping behind each, and `done`
 * takes the front one off when that ping is back, then releases the next waiting order. In
 * between, `begin` picks the request that an incoming message answers, which stays in `answered_`
 * until `end`. This rests on pings coming back in the order of `sent_`.
 */
#include "client/net/Orders.h"

#include <algorithm>
#include <array>

#include "client/net/Answer.h"
#include "client/net/Session.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/ui/Input.h"

static bool costs(const Orders::Asked& asked) { return asked.kind == Orders::Kind::Costs; }

static bool isSame(const Orders::Asked& one, const Orders::Asked& other) {
  const auto meant = [](const Orders::Asked& asked) {
    const BytesView all = asked.message.getData();
    // Drops the touch check, so two taps on one button are equal although their times differ.
    return all.first(all.size() - asked.check);
  };
  return one.message.command == other.message.command && std::ranges::equal(meant(one), meant(other));
}

// What the client asks by itself belongs to none.
int Orders::currentTap() {
  const engine::Input& input = engine::input();
  if (std::ranges::none_of(input.fingers(), &engine::Input::Finger::ended) && input.keyPresses().empty())
    return 0;
  // Counts once per frame, and only for taps that ask something: two requests in the frame of tap
  // 5 both get 5, and the next tap that asks is 6.
  if (std::exchange(tapped_, engine::loop().frames()) != engine::loop().frames()) ++tap_;
  return tap_;
}

void Orders::add(Message&& request, Kind kind, size_t check, std::function<void()> paid) {
  Asked asked{std::move(request), kind, check, std::move(paid), currentTap(), Answer::place()};
  asked.frame = engine::loop().frames();
  // What an answer asks for further, before anything has opened, is still for the same tap.
  const Asked* const answered = Answer::request();
  // A question asked while reading such an answer inherits its tap and kind, so Back can still
  // call off the whole chain.
  const bool isOnTheWay = answered && answered->kind == Kind::Opens && !answered->hasOpened;
  if (isOnTheWay && kind == Kind::Question && answered->where == asked.where)
    asked.kind = Kind::Opens, asked.tap = answered->tap;
  // Only what the tap before has asked: behind anything else, the answer may be another one. Whoever has it
  // already means it anew. An order isn't sure of that: the same may have been told of somebody else.
  const auto isAgain = [&](const Asked& each) {
    const bool isNext = asked.tap && each.tap == asked.tap - 1 && !each.isHeard;
    return isSame(each, asked) && (costs(asked) || isNext);
  };
  if (const auto before = std::ranges::find_if(sent_, isAgain); before != sent_.end()) {
    // The old request takes over the new tap. Otherwise a third tap, two numbers further on, would
    // no longer be the next one and would ask again.
    before->tap = asked.tap;
    before->where = asked.where;
    before->isRecalled = false;
    // Makes needWords speak at once instead of after the delay.
    if (costs(asked)) tellAt_ = 0;
  } else if (!costs(asked) || !areUnderWay()) {
    send(std::move(asked));
  } else if (std::ranges::none_of(waiting_, isAgain)) {
    waiting_.push_back(std::move(asked));
  } else {
    tellAt_ = 0;
  }
}

void Orders::send(Asked&& asked) {
  constexpr int kLong = 700;
  if (costs(asked)) tellAt_ = engine::gameClock().milliseconds() + kLong;
  // Sends a copy, as the original stays in `sent_` to be compared with later taps and answers.
  session_.sendMessage(Message(asked.message));
  asked.ping = session_.mark([this] { done(); });
  sent_.push_back(std::move(asked));
}

void Orders::begin(const Message& answer, bool (*isWanted)(const Asked&)) {
  const auto kindOf = [](BytesView data) { return data.empty() ? -1 : int(data[0]); };
  const int kind = kindOf(answer.r.getData());
  std::array<bool, 4> best{};
  for (Asked& each : sent_) {
    // Stops at the first other ping: what was asked behind it can't have been answered yet.
    if (each.ping != sent_.front().ping) break;
    const bool isSame = each.message.command == answer.command, isNext = isSame && !each.isHeard;
    const bool isSameKind = isSame && kindOf(each.message.getData()) == kind;
    // Arrays compare from the left, so the command outweighs the kind, and the kind outweighs
    // being next. Of two equal questions the first is heard already, and the second wins; on a tie
    // the earlier one stays.
    const std::array fits{isSame, isSameKind, isNext, isNext || isWanted(each)};
    if (!answered_ || fits > best) answered_ = &each, best = fits;
  }
  if (best[0]) answered_->isHeard = true;
}

void Orders::done() {
  const bool wasOrder = costs(sent_.front());
  if (std::function<void()>& paid = sent_.front().paid) {
    // Kept for one more ping, since the news of the purse may come right behind this one.
    justAnswered_ = std::move(paid);
    session_.mark([this] { justAnswered_ = {}; });
  }
  sent_.pop_front();
  // Only an order's ping releases a waiting order; a question that is done changes nothing for
  // them.
  if (!wasOrder || waiting_.empty()) return;
  send(std::move(waiting_.front()));
  waiting_.pop_front();
}

// What comes before the ping of an order belongs to what was asked before it.
void Orders::purseShrank() {
  // Emptied before it is called, so that it runs once.
  if (justAnswered_) return std::exchange(justAnswered_, {})();
  for (Asked& each : sent_)
    if (each.paid && each.ping == sent_.front().ping) return std::exchange(each.paid, {})();
}

void Orders::clear() {
  // Has to come before `sent_` is cleared, as `answered_` points into it.
  end();
  justAnswered_ = {};
  sent_.clear();
  waiting_.clear();
}

bool Orders::recall(Kind kind) {
  bool isAny = false;
  for (Asked& each : sent_)
    if (each.kind == kind && each.tap && !each.hasOpened && each.where && each.where == Answer::place())
      isAny = !std::exchange(each.isRecalled, true) || isAny;
  return isAny;
}

void Orders::leadAway() {
  for (Asked& each : sent_)
    if (each.frame == engine::loop().frames()) each.where = nullptr;
}

bool Orders::areUnderWay(Kind kind) const {
  return std::ranges::any_of(sent_, [kind](const Asked& each) { return each.kind == kind; });
}

bool Orders::needWords() {
  constexpr int kAgain = 2500;
  const int64_t now = engine::gameClock().milliseconds();
  if (!areUnderWay() || now < tellAt_) return false;
  // An order sent at 1000 ms is told of from 1700 on, and if that is when it is told, again from
  // 4200.
  tellAt_ = now + kAgain;
  return true;
}
