#include "engine/render/shaders.h"

#include <algorithm>

namespace engine {

using enum Blend;

const std::vector<Shader>& allShaders() {
  static const std::vector<Shader> all{
      {"Diffuse", Opaque, false, "LIT", {"_Color", "_MainTex", "_MainTex2"}},
      {"Figure",
       Opaque,
       false,
       "LIT FIGURE",
       {"_Color", "_MainTex", "_MainTex2"}},  // faces never lie in the dark
      {"Figure/TwoSided", Opaque, true, "LIT FIGURE", {"_Color", "_MainTex", "_MainTex2"}},
      {"TwoSided", Opaque, true, "LIT", {"_Color", "_MainTex", "_MainTex2"}},
      {"CutOut", CutOut, true, "LIT CUT_OUT", {"_Color", "_MainTex", "_MainTex2"}},
      {"Transparent/Diffuse", Alpha, true, "LIT", {"_Color", "_MainTex"}},
      {"Transparent/OneSided", Alpha, false, "LIT", {"_Color", "_MainTex"}},
      {"Legacy Shaders/Particles/Alpha Blended", Alpha, true, "TINT", {"_TintColor", "_MainTex"}},
      {"Legacy Shaders/Particles/Additive", Add, true, "TINT", {"_TintColor", "_MainTex"}},
      // Of a ground that is seen in a picture behind all: only what shadows others throw on it.
      {"ShadowOnly", Alpha, false, "LIT SHADE", {"_Color"}},
      {"Mirel/AlphaNoLight", Alpha, true, "", {"_Color", "_MainTex"}},
      {"Mirel/DefaultNoLight", Opaque, false, "", {"_Color", "_MainTex"}},
      {"Mirel/MirelTreeNoLight", CutOut, true, "CUT_OUT", {"_Color", "_MainTex"}},
      {"Mirel/TreeColor", CutOut, true, "CUT_OUT", {"_Color", "_MainTex"}},
      {"Mirel/EffectLight", Opaque, true, "LIT HIGHLIGHT", {"_Color", "_MainTex"}},
      {"MyShaders/Pixel", Opaque, true, "PIXEL", {"_MainTex", "_PixelCountU", "_PixelCountV"}},
      // The night is that of the surroundings, or the alpha of _Color. Then what has half see-through colours
      // shines, more see-through ones as warm as lamps, and _MainTex2 is the light of the lamps: of the
      // ground from above, placed by units of the world.
      {"DayNight", Opaque, false, "LIT NIGHT", {"_Color", "_MainTex", "_MainTex2"}},
      {"Water",
       Alpha,
       true,
       "WATER",
       {"_Color", "_MainTex", "_MainTex2", "_BumpMap", "_BumpMap2", "_ReflectionTex", "_ProjMatrix"}},
      // The alpha of _Color is the night, as above. The sea hides its ground, foam lies on it.
      {"Sea", Opaque, true, "WATER", {"_Color", "_MainTex", "_BumpMap", "_BumpMap2"}},
      {"Foam", Alpha, true, "FOAM", {"_Color", "_MainTex"}},
      {"Hologram",
       Add,
       true,
       "HOLOGRAM",
       {"_Color", "_MainTex", "_NoiseTex", "_GlitchIntensity", "_GlowIntensity"}},
      {"Sky", Opaque, true, "SKY", {"_Color", "_Color2", "_Exposure", "_CExposure"}},
      {"Backdrop", Opaque, true, "BACKDROP", {"_Color", "_Color2"}},
  };
  return all;
}

const Shader* findShader(std::string_view name) {
  auto found = std::ranges::find(allShaders(), name, &Shader::name);
  return found == allShaders().end() ? nullptr : &*found;
}

}  // namespace engine
