#pragma once
#include "engine/ui/Widget.h"

namespace engine {

// The top of the UI: fills the screen, 1080 units high. World positions below it are pixels. Every picture of
// what lies below is drawn in front of the world.
class UiRoot : public Widget {
 public:
  void created() override;
  void fit();  // to the window, which may have another size

 protected:
  void becameEnabled() override;
  void becameDisabled() override;
};

// All that are active, the backmost first.
const std::vector<UiRoot*>& uiRoots();

}  // namespace engine
