#pragma once
#include <functional>
#include <vector>

#include "engine/ui/ScrollView.h"

namespace engine {

// A list of any length with as many cells as fit into its window. Its object has a ScrollView.
//
//   list.show(friends.size(), [](Object& cell, int row) { cell.find("Name")->need<Label>().setText(...); });
class RecycledList : public Widget {
 public:
  using Make = std::function<Object&(Object& content)>;
  using Fill = std::function<void(Object& cell, int row)>;

  void setCell(Make make) { make_ = std::move(make); }  // makes one cell below the content
  void setSpacing(float spacing) { spacing_ = spacing; }
  void setColumns(int columns) { columns_ = columns; }

  void show(int count, Fill fill);
  void refresh();  // fills the cells in sight again
  void setCount(int count);
  void scrollToRow(int row);
  int count() const { return count_; }
  Object* cellOf(int row) const;  // none while it is out of sight

  void created() override;

 protected:
  void resized() override;
  void arrange() override;

 private:
  struct Cell {
    Ref<Object> object;
    int row = -1;
  };
  void follow();

  Make make_;
  Fill fill_;
  std::vector<Cell> cells_;
  Vec2 cellSize_{0};
  float spacing_ = 16;
  int columns_ = 1, count_ = 0;
};

}  // namespace engine
