#include "server/Decisions.h"

#include <algorithm>
#include <utility>

#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/popups.h"
#include "server/texts/social.h"

namespace server {

static size_t placeIn(const std::array<int32_t, 2>& who, int32_t id) { return who[0] == id ? 0 : 1; }

auto Decisions::of(const Player& player) -> Open* {
  const auto found =
      std::ranges::find_if(open_, [&](const Open& each) { return std::ranges::count(each.who, player.id); });
  return found == open_.end() ? nullptr : &*found;
}

bool Decisions::isOpen(const Player& one, const Player& other) const {
  return std::ranges::any_of(open_, [&](const Open& each) {
    return std::ranges::count(each.who, one.id) && std::ranges::count(each.who, other.id);
  });
}

// Nobody is asked by two at once: the second question would take the place of the first one.
Text Decisions::refusal(const Player& asker, const Player& asked, Asking::What what) const {
  for (const Player* each : {&asker, &asked})
    for (const Open& open : open_)
      if (std::ranges::count(open.who, each->id)) return words::hasJustBeenAsked(each->name);
  return world_.asking->refusal(asker, asked, what);
}

void Decisions::ask(Decision decision) {
  constexpr int kTimes = 4;
  Open open{std::move(decision), ++last_};
  for (size_t i = 0; i < open.who.size(); ++i) open.from[i] = world_.find(open.who[i])->position;
  open_.push_back(std::move(open));
  remind(last_, kTimes);
}

// The question is seen for a few seconds only: whoever has missed it is asked again.
void Decisions::remind(int32_t number, int times) {
  constexpr int kUntilNext = 8000;
  const auto open = std::ranges::find(open_, number, &Open::number);
  if (open == open_.end()) return;
  if (times == 0) {
    const Player& silent = *world_.find(open->who[open->agrees[1] ? 0 : 1]);
    return end(silent, words::hasNotAnswered(silent.name));
  }
  for (size_t i = 0; i < open->who.size(); ++i)
    if (!open->agrees[i])
      server::ask(world_, *world_.find(open->who[i]), open->questions[i], words::yesIWill,
                  [=, this, id = open->who[i]] { accept(*world_.find(id), number); });
  world_.network.after(kUntilNext, [=, this] { remind(number, times - 1); });
}

void Decisions::accept(Player& player, int32_t number) {
  Open* const open = of(player);
  if (!open || open->number != number) return;
  const size_t place = placeIn(open->who, player.id);
  open->agrees[place] = true;
  Player &first = *world_.find(open->who[0]), &second = *world_.find(open->who[1]);
  if (!open->agrees[1 - place])
    return tellAbove(player, words::nowItIsUpTo((place == 0 ? second : first).name));
  for (const Player* const each : {&first, &second}) tellAbove(*each, words::youBothAgree);
  const auto agreed = std::move(open->agreed);
  std::erase_if(open_, [=](const Open& each) { return each.number == number; });
  agreed(first, second);
}

void Decisions::end(const Player& refuses, const Text& told) {
  const Open* const found = of(refuses);
  if (!found) return;
  const Open open = *found;
  std::erase_if(open_, [&](const Open& each) { return each.number == open.number; });
  const Player &asker = *world_.find(open.who[0]), &asked = *world_.find(open.who[1]);
  world_.asking->ask(asker, asked, open.what);
  world_.asking->take(asker, asked, open.what, false);
  tellAbove(&refuses == &asker ? asked : asker, told);
}

void Decisions::refuse(const Player& player) { end(player, words::ratherNotNow(player.name)); }

void Decisions::hasWalked(const Player& player) {
  constexpr float kAway = 80;
  const Open* const open = of(player);
  if (!open || glm::distance(player.position, open->from[placeIn(open->who, player.id)]) < kAway) return;
  refuse(player);
  tellAbove(player, words::notToday);  // in place of the question
}

static const Feature feature([](World& world) {
  world.whenAnswered.push_back([&](const Player& player, int8_t command) {
    if (command == Cmd::MOVE_PARK) world.asking->decisions->hasWalked(player);
  });
  for (auto* when : {&world.whenLeaving, &world.whenAway})
    when->push_back([&](const Player& player) { world.asking->decisions->refuse(player); });
});

}  // namespace server
