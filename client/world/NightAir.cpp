// Out in the open at night: while it is there, all that takes light is darker.
#include "engine/render/Light.h"
#include "engine/templates/Reader.h"

using namespace engine;

namespace {

class NightAir : public Component {
 public:
  Color color{1};

  void becameEnabled() override { before_ = std::exchange(surroundings().ambientColor, color); }
  void becameDisabled() override {
    if (auto* const around = singleIfMade<Surroundings>()) around->ambientColor = before_;
  }

 private:
  Color before_{1};
};

const Registered<NightAir> registered("NightAir", {field("color", &NightAir::color)});

}  // namespace
