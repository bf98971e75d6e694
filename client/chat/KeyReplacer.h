#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Replaces keys in a text one after the other, each only where none before it was: what has been put in
// stays.
class KeyReplacer {
 public:
  explicit KeyReplacer(std::string_view text) : pieces_{{std::string(text), false}} {}

  void replace(std::string_view key, const std::string& with) {
    if (key.empty()) return;  // it is found everywhere
    for (size_t i = 0; i < pieces_.size(); ++i) {
      if (pieces_[i].isDone) continue;
      const size_t found = pieces_[i].text.find(key);
      if (found == std::string::npos) continue;
      std::string rest = pieces_[i].text.substr(found + key.size());
      pieces_[i].text.resize(found);
      pieces_.insert(pieces_.begin() + ptrdiff_t(i) + 1, {{with, true}, {std::move(rest), false}});
      ++i;  // the rest comes next
    }
  }

  // `change` is applied to what is left of the text.
  template <class Change>
  std::string text(Change change) const {
    std::string whole;
    for (auto& each : pieces_) whole += each.isDone ? each.text : std::string(change(each.text));
    return whole;
  }
  std::string text() const {
    return text([](auto& rest) { return rest; });
  }

 private:
  struct Piece {
    std::string text;
    bool isDone;
  };
  std::vector<Piece> pieces_;
};
