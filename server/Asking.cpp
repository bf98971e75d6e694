/*
 * Remembers who has asked whom for what, so that nobody is asked too often and an answer counts
 * only for an open question. Callers consult refusal(), then call ask(), and later hand the answer
 * to take(). A yes removes the question at once. A refused or ended one stays in all_ until its
 * timer runs out, because refusal() judges by it whether the same may be asked again.
 */
#include "server/Asking.h"

#include <algorithm>
#include <utility>

#include "server/Decisions.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/popups.h"
#include "server/texts/social.h"

namespace server {

static constexpr int kPatience = 60'000;  // milliseconds

Asking::Asking(World& world) : decisions(std::make_unique<Decisions>(world)), world_(world) {}
Asking::~Asking() = default;

auto Asking::isThat(const Player& asker, const Player& asked, What what) {
  // Ids are copied instead of references, since the timer keeps this test for a minute and the
  // players may be gone by then. The direction counts: A asking B is not B asking A.
  return [=, asker = asker.id, asked = asked.id](const Question& each) {
    return each.what == what && each.asker == asker && each.asked == asked;
  };
}

Text Asking::refusal(const Player& asker, const Player& asked, What what) const {
  constexpr int kPause = 10'000;
  if (!asked.online()) return words::isNotOnline(asked.name);
  const auto last = std::ranges::find_if(all_, isThat(asker, asked, what));
  if (last == all_.end()) return {};
  // The added 1 keeps this above zero, so that a large haste can end the pause even within the
  // same millisecond. With a haste of 1, an open question bars the next one for about 10 s, a
  // refused one for 60 s.
  const int64_t passed = world_.network.clock.milliseconds() - last->since + 1;
  const bool isTooSoon =
      passed * world_.network.haste < (last->state == Question::Refused ? kPatience : kPause);
  return isTooSoon ? words::hasJustBeenAsked(asked.name) : Text();
}

void Asking::ask(const Player& asker, const Player& asked, What what) {
  // An older question of the same kind makes way, so all_ holds at most one for each asker, asked
  // and kind.
  std::erase_if(all_, isThat(asker, asked, what));
  all_.push_back({what, asker.id, asked.id, world_.network.clock.milliseconds()});
  // The timer is kept in the question itself, and its callback counts on finding that question in
  // all_.
  all_.back().end = world_.network.timer(kPatience, [this, isIt = isThat(asker, asked, what)] {
    const auto question = std::ranges::find_if(all_, isIt);
    tellUnanswered(*question);
    all_.erase(question);
  });
}

void Asking::tellUnanswered(const Question& question) const {
  const Player *const asker = world_.find(question.asker), *const asked = world_.find(question.asked);
  // Refused and ended questions were dealt with before, so the asker hears nothing more about
  // them.
  if (asker && asked && question.state == Question::Open)
    tellAside(*asker, words::hasNotAnswered(asked->name));
}

void Asking::endAll() {
  // The list is emptied first, and the loop runs over what was taken out.
  for (const Question& each : std::exchange(all_, {})) tellUnanswered(each);
}

bool Asking::take(const Player& asker, const Player& asked, What what, bool agrees) {
  const auto question = std::ranges::find_if(all_, isThat(asker, asked, what));
  if (question == all_.end() || question->state != Question::Open) return false;
  // A refused question stays, now closed: a second answer returns false, and refusal() holds until
  // the minute since the asking is over.
  question->state = Question::Refused;
  if (agrees) all_.erase(question);
  return true;
}

void Asking::refuse(const Player& asker, const Player& asked, What what) {
  // Asked anew just to be refused, so that the minute starts now, however old the real question
  // was.
  ask(asker, asked, what);
  take(asker, asked, what, false);
}

void Asking::forget(const Player& player) {
  decisions->forget(player);
  for (Question& each : all_) {
    if (each.state != Question::Open || (each.asker != player.id && each.asked != player.id)) continue;
    // Ended, not erased, so that coming straight back doesn't get round the pause. Only an asker
    // who is left behind is told; if the asker himself has gone, nobody is.
    each.state = Question::Ended;
    const Player* const asker = each.asked == player.id ? world_.find(each.asker) : nullptr;
    if (!asker) continue;
    const bool isKept = each.what == Friendship;
    tellAside(*asker, isKept ? words::isAskedLater(player.name) : words::isNotOnline(player.name));
  }
}

static const Feature feature([](World& world) {
  world.console("unanswered", "(what players have asked each other is too long ago now)",
                [&world](engine::Arguments&) {
                  world.asking->endAll();
                  return "";
                });
});

}  // namespace server
