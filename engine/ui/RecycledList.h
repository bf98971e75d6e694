#pragma once
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/ui/Widget.h"

namespace engine {

class ScrollView;

// A list of any length with as many cells as fit into its window. Its object has a ScrollView, and its
// content a child "Cell", which is copied for each cell; code can make them instead. A cell is called after
// the row that it shows: "Row 0".
//
//   list.show(friends, &Friend::id, [](Object& cell, const Friend& one) { ... });
class RecycledList : public Widget {
 public:
  using Make = std::function<Object&(Object& content)>;
  using Fill = std::function<void(Object& cell, int row)>;
  using Id = std::function<size_t(int row)>;
  void setCell(Make make);  // the next `show` begins with new ones

  float spacing() const { return spacing_; }
  void setSpacing(float spacing);
  int columns() const { return columns_; }
  void setColumns(int columns);  // 0: as many as fit

  // The card that it lies on gets as high as the rows take; its height in the template is the most, and what
  // it has without.
  bool follow() const { return follow_; }
  void setFollow(bool follow);

  // For a cell that grows: what lies below its line moves down. -1: none does.
  void setRoomBelow(int row, float room);

  // Until others are given it shows these `rows`, whatever becomes of the list that they come from. `id` is
  // what a row is known by, wherever it stands: a press that began on another one does nothing. `look` may
  // take the number of the row, too.
  template <class Row, class Key, class Look>
  void show(std::vector<Row> rows, Key id, Look look) {
    const auto all = std::make_shared<const std::vector<Row>>(std::move(rows));
    const auto idOf = [all, id](int row) {
      const auto& known = std::invoke(id, (*all)[size_t(row)]);
      return std::hash<std::remove_cvref_t<decltype(known)>>()(known);
    };
    show(int(all->size()), idOf, [all, look](Object& cell, int row) {
      if constexpr (std::is_invocable_v<const Look&, Object&, const Row&, int>)
        look(cell, (*all)[size_t(row)], row);
      else
        look(cell, (*all)[size_t(row)]);
    });
  }
  void show(int count, Id id, Fill fill);  // what isn't at hand as a list
  void refresh();                          // fills the cells in sight again
  void scrollToRow(int row);
  int count() const { return count_; }
  Object* cellOf(int row) const;  // none while it is out of sight

  void created() override;
  void late() override;

 protected:
  void resized() override;

 private:
  struct Cell {
    Ref<Object> object;
    int row = -1;
    size_t id = 0;
  };
  float lineHeight() const { return cellSize_.y + spacing_; }
  int perLine() const;
  int openLine() const { return open_ < 0 ? -1 : open_ / perLine(); }
  void fitContent();
  Object& makeCell();
  void place(Object& cell, int row);
  Rect* card() const;
  void fitCard();
  void fillSight();  // with what has come into it
  void shareSizes(Object& cell);
  void levelTexts();

  Make make_;
  Fill fill_;
  Id id_;
  Ref<ScrollView> view_;
  std::vector<Cell> cells_;
  Vec2 cellSize_{0};
  float spacing_ = 16, roomBelow_ = 0;
  int columns_ = 1, count_ = 0;
  int open_ = -1;  // the row with room below
  bool resized_ = false, follow_ = false;
  float highestCard_ = 0;
  std::vector<std::shared_ptr<float>> textSizes_;  // of the texts in a cell, the same in all rows
};

}  // namespace engine
