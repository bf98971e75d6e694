#pragma once
#include <functional>
#include <string>
#include <vector>

#include "client/ui/parts/MyButton.h"
#include "engine/resources/Pictures.h"

// A row or column of tabs, one of which is open. Where they stand says the arrangement of the object that
// holds them in the template (`Row` or `Column`).
class TabRow {
 public:
  struct Tab {
    std::string caption;
    engine::Sprite picture, chosen;  // in place of a caption: as it is, and while it is open
  };
  // `tapped` gets the number of a tab that is not open; whoever opens it marks it.
  void show(engine::Object& holder, const std::vector<Tab>& tabs, std::function<void(size_t)> tapped);
  void mark(size_t index);
  size_t marked() const { return marked_; }
  engine::Object* objectOf(size_t index) const;

 private:
  std::vector<MyButton> buttons_;
  size_t marked_ = 0;
};
