// What falls from the sky. The client puts it in front of the camera, above the picture.
#include "content/Workshop.h"

namespace content {

// At a rate of 170 and a mean lifetime of 8, about 1360 flakes are there at once, just below the
// limit of 1400. The colours begin and end transparent, so that flakes fade in and out.
static const char* const kSnow = R"(
  <Object name="901">
    <Particles name="Air" rotation="180 0 0" shape="box" extent="240 20 150" angle="0" rate="170" limit="1400" duration="60" nearest="70"
               speed="22 38" lifetime="7 9" size="0.8 2" push="3 0 0" color="#ffffff" colors="#ffffff00, #ffffff, #ffffff, #ffffff00"/>
  </Object>)";

// Drops live at most 1.6, so 800 * 1.6 = 1280 stays within the limit of 1300. The slant comes from
// the rotation, as there is no push.
static const char* const kRain = R"(
  <Object name="902">
    <Air color="#a9b6c6"/>
    <Particles name="Air" rotation="176 0 4" shape="box" extent="240 20 150" angle="0" rate="800" limit="1300" duration="60" nearest="70"
               speed="190 230" lifetime="1.3 1.6" size="0.6 1" stretch="0.07" color="#d8ecffb0"/>
  </Object>)";

// The count stays below its limit: 26 * 12 = 312 of 400.
static const char* const kBlossom = R"(
  <Object name="903">
    <Particles name="Air" rotation="180 0 0" shape="box" extent="240 20 150" angle="0" rate="26" limit="400" duration="60" nearest="70"
               speed="16 26" lifetime="9 12" size="2.4 4" turn="0 360" spin="-120 120" push="4 0 -1"
               colors="#ffffff00, #ffffff, #ffffff, #ffffff00">
      <material shader="Legacy Shaders/Particles/Alpha Blended" texture="weather/blossom"/>
    </Particles>
  </Object>)";

// Here 26 * 11 = 286 of 300 leaves little room, so a higher rate or a longer lifetime needs a
// higher limit too.
static const char* const kLeaves = R"(
  <Object name="904">
    <Particles name="Air" rotation="180 0 0" shape="box" extent="240 20 150" angle="0" rate="26" limit="300" duration="60" nearest="70"
               speed="18 32" lifetime="8 11" size="4 7" turn="0 360" spin="-160 160" push="6 0 0"
               colors="#ffffff00, #ffffff, #ffffff, #ffffff00">
      <material shader="Legacy Shaders/Particles/Alpha Blended" texture="weather/leaf"/>
    </Particles>
  </Object>)";

static const Adds weather([](Workshop& shop) {
  // The ids count up in the order of the list below and must equal the names in the templates. A
  // new kind of weather goes at the end, or the later ones shift.
  int id = 901;
  // Each function keeps a copy of the pointer, which stays valid because string literals live as
  // long as the program.
  for (const char* const each : {kSnow, kRain, kBlossom, kLeaves})
    shop.addPack(AssetKind::Scene, id++, [each](AssetPack& pack) { pack.setTemplate(each); });
});

}  // namespace content
