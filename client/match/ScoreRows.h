#pragma once
#include <array>
#include <span>
#include <vector>

#include "client/ui/parts/MyButton.h"
#include "engine/core/Object.h"

namespace engine {
class Picture;
}
struct ScorePlayer;
class DanceMatch;

// A score that counts up, larger as long as it does.
struct CountedScore {
  engine::Ref<engine::Label> label;
  int32_t val = -1;
  void show(const ScorePlayer& SP, int place);
};

// One line of the list beside the stage.
class ScoreItem {
 public:
  explicit ScoreItem(engine::Object& row);
  void SetInfo(const ScorePlayer& SP, int place);

  engine::Ref<engine::Picture> Rank;
  engine::Ref<engine::Label> name, score;
  engine::Ref<engine::Object> red, blue;

 private:
  int place_ = -1;
  CountedScore counted_;
};

// The line of a pair.
class ScoreItem2 {
 public:
  explicit ScoreItem2(engine::Object& row);
  void SetInfo(std::span<const ScorePlayer* const> both, int place);  // or one, whose partner has left

  engine::Ref<engine::Picture> Rank;
  engine::Ref<engine::Label> name1, name2, score1, score2;

 private:
  int place_ = -1;
  std::array<CountedScore, 2> counted_;
};

// The list itself, in the order of the scores; teams stand together.
class ScoreRows {
 public:
  explicit ScoreRows(engine::Object& Content) : Content_(Content) {}
  void show(DanceMatch& match);  // each step

 private:
  void showPairs(DanceMatch& match);
  template <class Row>
  bool makeRows(std::vector<Row>& rows, size_t count, const char* look, float high);

  engine::Ref<engine::Object> Content_;
  std::vector<ScoreItem> rows_;
  std::vector<ScoreItem2> pairs_;
};
