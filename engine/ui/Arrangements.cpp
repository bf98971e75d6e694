#include "engine/ui/Arrangements.h"

#include <algorithm>
#include <vector>

#include "engine/core/Singles.h"
#include "engine/core/log.h"
#include "engine/ui/Widget.h"

namespace engine {

struct Arrangements {
  struct Due {
    int depth;
    Ref<Widget> widget;
  };
  std::vector<Due> due, current;
  bool settling = false;

  void add(Widget& widget) {
    if (widget.due_) return;
    widget.due_ = true;
    int depth = 0;
    for (const Object* each = &widget.object(); each; each = each->parent()) ++depth;
    due.push_back({depth, widget});
    if (!settling) detail::settlePoses = [] { single<Arrangements>().settle(); };
  }

  void settle() {
    // From here on everything reads as it stands: whoever depends on a later change is due again.
    detail::settlePoses = nullptr;
    settling = true;
    constexpr int kMostRounds = 50;  // two rules may contradict each other
    for (int round = 0; !due.empty(); ++round) {
      if (round == kMostRounds) {
        log("a layout does not come to rest: " + due.front().widget->object().path());
        for (auto& each : due)
          if (each.widget) each.widget->due_ = false;
        due.clear();
        break;
      }
      current.swap(due);
      // The innermost first: the size of a row follows from that of its texts.
      std::ranges::stable_sort(current, std::greater(), &Due::depth);
      for (auto& each : current) {
        Widget* widget = each.widget.get();
        if (!widget) continue;
        widget->due_ = false;
        guarded("a layout", [&] { widget->arrange(); });
      }
      current.clear();
    }
    settling = false;
  }

  ~Arrangements() { detail::settlePoses = nullptr; }
};

void arrangeWhenRead(Widget& widget) { single<Arrangements>().add(widget); }

}  // namespace engine
