// At night or in the rain: while it is there, all that takes light is darker.
#include <vector>

#include "engine/render/Light.h"
#include "engine/templates/Reader.h"

using namespace engine;

namespace {

class Air : public Component {
 public:
  Color color{1};

  void becameEnabled() override {
    single<Airs>().all.push_back(this);
    mix(surroundings());
  }
  void becameDisabled() override {
    if (auto* const airs = singleIfMade<Airs>()) std::erase(airs->all, this);
    if (auto* const around = singleIfMade<Surroundings>()) mix(*around);
  }

 private:
  struct Airs {
    std::vector<const Air*> all;
  };
  static void mix(Surroundings& around) {
    around.air = Color(1);
    if (const auto* const airs = singleIfMade<Airs>())
      for (const Air* const each : airs->all) around.air *= each->color;
  }
};

const Registered<Air> registered("Air", {field("color", &Air::color)});

}  // namespace
