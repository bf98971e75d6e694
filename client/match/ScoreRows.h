#pragma once
#include <vector>

#include "client/ui/parts/MyButton.h"
#include "engine/core/Object.h"

namespace engine {
class Picture;
}
struct ScorePlayer;
class DanceMatch;

// One line of the list beside the stage. A score counts up, larger as long as it does.
class ScoreItem {
 public:
  explicit ScoreItem(engine::Object& row);
  void SetInfo(const ScorePlayer& SP, int place);

  engine::Ref<engine::Picture> Rank;
  engine::Ref<engine::Label> name, score;
  engine::Ref<engine::Object> red, blue;

 private:
  int place_ = -1;
  int32_t val_ = -1;
};

// The list itself, in the order of the scores; teams stand together, and pairs.
class ScoreRows {
 public:
  explicit ScoreRows(engine::Object& Content) : Content_(Content) {}
  void show(DanceMatch& match);  // each step

 private:
  engine::Ref<engine::Object> Content_;
  std::vector<ScoreItem> rows_;
};
