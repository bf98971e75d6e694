/*
 * Draws the live ranking beside the stage, with one row for a dancer or one for a pair. On each
 * step ScoreRows::show picks who gets a row, makeRows creates what is lacking, and SetInfo fills
 * the rows in place. The rows outlive a step, so they remember the place they last showed and load
 * its picture again only when it changes.
 */
#include "client/match/ScoreRows.h"

#include <algorithm>
#include <numeric>

#include "client/base/amounts.h"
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

static const Binding<ScoreItem2> pairParts(
    {"NewUI/Prefabs/VX2/CoupleScoreItem"},
    {part("Rank", &ScoreItem2::Rank), part("Name1", &ScoreItem2::name1), part("Name2", &ScoreItem2::name2),
     part("TextMesh1", &ScoreItem2::score1), part("TextMesh2", &ScoreItem2::score2)});

static void showRank(Picture& badge, int place) {
  badge.setSprite(loadSprite("NewUI/VX2/image/Dance/Rank_" + std::to_string(place + 1)));
}

static void showName(Label& label, const ScorePlayer& SP) {
  if (label.text() != SP.name) label.setText(oneLine(SP.name));
}

void CountedScore::show(const ScorePlayer& SP, int place) {
  constexpr float kCounting = 0.3f, kLargest = 1.4f, kSmaller = 0.1f;
  const bool isCounting = SP.lastScores < SP.newScores;
  // Only 0.3 of the gap between lastScores and newScores is left open: with 0 on the way to 1000
  // it already gives 700.
  const auto shown = SP.newScores + int32_t(float(SP.lastScores - SP.newScores) * kCounting);
  if (std::exchange(val, isCounting ? shown : SP.newScores) != val) label->setText(amountInFull(val));
  // While counting, place 0 is drawn at 1.4, place 1 at 1.3, and from place 4 on at the normal
  // size.
  label->object().setLocalScale(isCounting ? std::max(kLargest - kSmaller * float(place), 1.f) : 1);
}

ScoreItem::ScoreItem(Object& row) {
  // bind fills score, so counted_ can take it only afterwards.
  parts.bind(*this, row);
  counted_.label = score;
}

void ScoreItem::SetInfo(const ScorePlayer& SP, int place) {
  // place_ starts at -1, which no place equals, so the first call loads the picture.
  if (std::exchange(place_, place) != place) showRank(*Rank, place);
  showName(*name, SP);
  red->setActive(SP.team == 0);
  blue->setActive(SP.team == 1);
  counted_.show(SP, place);
}

ScoreItem2::ScoreItem2(Object& row) {
  pairParts.bind(*this, row);
  counted_[0].label = score1;
  counted_[1].label = score2;
}

void ScoreItem2::SetInfo(std::span<const ScorePlayer* const> both, int place) {
  // As place 9 the scale would be 1.4 - 0.9, which is held to 1 for whichever pair.
  constexpr int kNotLarger = 9;  // there is no room
  if (std::exchange(place_, place) != place) showRank(*Rank, place);
  Label* const names[] = {name1.get(), name2.get()};
  for (size_t i = 0; i < std::size(names); ++i) {
    const bool isThere = i < both.size();
    names[i]->object().setActive(isThere);
    counted_[i].label->object().setActive(isThere);
    if (!isThere) continue;
    showName(*names[i], *both[i]);
    counted_[i].show(*both[i], kNotLarger);
  }
}

// --- The list

template <class Row>
bool ScoreRows::makeRows(std::vector<Row>& rows, size_t count, const char* look, float high) {
  // Rows are added here but not removed, and row n hangs at -n * high, so the third one of height
  // 74 is at -148. False means that rows is shorter than count, and the caller then must not index
  // it.
  while (rows.size() < count) {
    Object* const row = instantiate(newUI(look), Content_.get());
    if (!row) return false;
    row->name = "Row " + std::to_string(rows.size());
    row->rect()->setAnchored({0, -high * float(rows.size())});
    rows.emplace_back(*row);
  }
  Content_->rect()->setHeight(high * float(count));
  return true;
}

// The first ones, and oneself in the last row.
template <class Row>
static void keepWhatFits(std::vector<Row>& all, size_t most, const auto& isOwn) {
  // With six rows and oneself at index 8, index 5 is overwritten with one's own entry and the rest
  // is cut off. The entry brings its place along, so the badge still shows Rank_9.
  if (all.size() <= most) return;
  const auto own = std::ranges::find_if(all, isOwn);
  if (own - all.begin() >= long(most) && own != all.end()) all[most - 1] = *own;
  all.resize(most);
}

void ScoreRows::show(DanceMatch& match) {
  constexpr float kHigh = 74;
  constexpr size_t kMost = 6;
  if (match.isCouple()) return showPairs(match);
  const std::vector<int> teams = match.isGroup() ? std::vector{0, 1} : std::vector{-1};
  std::vector<std::pair<const ScorePlayer*, int>> order;  // and the place of each
  for (const int team : teams) {
    std::vector<std::pair<const ScorePlayer*, int>> ranked;
    // The place is noted before the cut and starts from 0 in each team; with two teams, each gets
    // three of the six rows.
    for (const ScorePlayer* const each : match.scores.of(team)) ranked.emplace_back(each, int(ranked.size()));
    keepWhatFits(ranked, kMost / teams.size(),
                 [](const auto& each) { return Mirel::own() && Mirel::own()->ID == each.first->id; });
    order.insert(order.end(), ranked.begin(), ranked.end());
  }
  if (!makeRows(rows_, order.size(), "/ObjScoreItem", kHigh)) return;
  for (size_t i = 0; i < order.size(); ++i) rows_[i].SetInfo(*order[i].first, order[i].second);
}

void ScoreRows::showPairs(DanceMatch& match) {
  constexpr float kHigh = 98;
  constexpr size_t kMost = 4;
  std::vector<int> order(size_t(match.couples.count()));
  std::iota(order.begin(), order.end(), 0);
  const ScorePlayer* const own = Mirel::own() ? match.scores.find(Mirel::own()->ID) : nullptr;
  // A pair's number is its place as well: with six pairs and one's own number 5, the rows are 0,
  // 1, 2 and 5.
  keepWhatFits(order, kMost, [own](int pair) { return own && own->TeamCouple == pair; });
  if (!makeRows(pairs_, order.size(), "/CoupleScoreItem", kHigh)) return;
  for (size_t i = 0; i < order.size(); ++i) {
    std::vector<const ScorePlayer*> both;
    for (const ScorePlayer& each : match.scores.scoreList)
      if (each.TeamCouple == order[i]) both.push_back(&each);
    Content_->child(i).setActive(!both.empty());  // who comes late doesn't know those who have left
    // Whoever is not a girl comes first, so in a mixed pair the boy gets Name1 and the girl Name2,
    // whatever order scoreList has.
    std::ranges::stable_partition(both, [](const auto* each) { return each->gender != Base::GIRL; });
    pairs_[i].SetInfo(both, order[i]);
  }
}
