#pragma once
#include "engine/core/Component.h"
#include "engine/core/Singles.h"
#include "engine/render/Material.h"

namespace engine {

// Shines along its object's forward direction on everything alike. Of several, the first made counts.
class Light : public Component {
 public:
  Color color{1, 0.95f, 0.86f, 1};
  float intensity = 1;
  bool shadows = true;

 protected:
  void becameEnabled() override;
  void becameDisabled() override;
};

// What lies around the scene.
struct Surroundings {
  Color ambientColor{1, 1, 1, 1};  // colours all that is lit
  Color air{1, 1, 1, 1};           // what of that comes through the weather
  float ambientIntensity = 1;      // how much the sky's colour shows on what faces it
  float night = 0;                 // how much of it has come, for all that lies out there: "DayNight"
  Vec2 moon = kMoon;               // how far to the right and up for whoever looks along -z
  MaterialPtr sky;                 // none: the camera's background

  static constexpr Vec2 kMoon{0.044f, 0.052f};
  Surroundings();
  // Where the sky meets the ground. _CExposure is the daylight, _Exposure the gold of dusk and dawn.
  Vec3 horizon() const;
  static Light* light();  // none is possible
};

inline Surroundings& surroundings() { return single<Surroundings>(); }

}  // namespace engine
