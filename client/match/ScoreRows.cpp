#include "client/match/ScoreRows.h"

#include <algorithm>

#include "client/match/DanceMatch.h"
#include "client/ui/templates.h"
#include "engine/resources/Pictures.h"
#include "engine/templates/Binding.h"
#include "engine/text/letters.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Binding<ScoreItem> parts({"NewUI/Prefabs/VX2/ObjScoreItem"},
                                      {part("Rank", &ScoreItem::Rank), part("Name", &ScoreItem::name),
                                       part("TextMesh", &ScoreItem::score),
                                       part("RedGroupBG", &ScoreItem::red),
                                       part("BlueGroupBG", &ScoreItem::blue)});

ScoreItem::ScoreItem(Object& row) { parts.bind(*this, row); }

void ScoreItem::SetInfo(const ScorePlayer& SP, int place) {
  constexpr int kLastRank = 6;
  constexpr float kCounting = 0.3f, kLargest = 1.4f, kSmaller = 0.1f;
  if (std::exchange(place_, place) != place)
    Rank->setSprite(
        loadSprite("NewUI/VX2/image/Dance/Rank_" + std::to_string(std::min(place + 1, kLastRank))));
  if (name->text() != SP.name) name->setText(oneLine(SP.name));
  red->setActive(SP.team == 0);
  blue->setActive(SP.team == 1);

  const bool isCounting = SP.lastScores < SP.newScores;
  const auto shown = SP.newScores + int32_t(float(SP.lastScores - SP.newScores) * kCounting);
  if (std::exchange(val_, isCounting ? shown : SP.newScores) != val_) score->setText(std::to_string(val_));
  score->object().setLocalScale(isCounting ? std::max(kLargest - kSmaller * float(place), 1.f) : 1);
}

void ScoreRows::show(DanceMatch& match) {
  constexpr float kHigh = 74;
  std::vector<ScorePlayer*> order;
  std::vector<int> places;
  const auto add = [&](const std::vector<ScorePlayer*>& members) {
    for (size_t i = 0; i < members.size(); ++i) places.push_back(int(i));
    order.insert(order.end(), members.begin(), members.end());
  };
  if (match.isGroup())
    for (const int team : {0, 1}) add(match.scores.of(team));
  else
    add(match.scores.of(-1));
  if (match.isCouple()) {
    std::ranges::stable_sort(order, {}, &ScorePlayer::TeamCouple);
    std::ranges::transform(order, places.begin(), &ScorePlayer::TeamCouple);
  }
  while (rows_.size() < order.size()) {
    Object* const row = instantiate(newUI("/ObjScoreItem"), Content_.get());
    if (!row) return;
    row->name = "ScorePlayer: " + std::to_string(rows_.size());
    row->rect()->setAnchored({0, -kHigh * float(rows_.size())});
    rows_.emplace_back(*row);
  }
  Content_->rect()->setHeight(kHigh * float(order.size()));
  for (size_t i = 0; i < order.size(); ++i) rows_[i].SetInfo(*order[i], places[i]);
}
