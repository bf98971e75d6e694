// Materials that move: water, signs, and pictures of several frames. An offset of 1 is a whole picture.
#include "client/sky/Surface.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"
#include "engine/templates/Reader.h"

using namespace engine;

namespace {

// Walks over a picture that holds several.
class UVscript : public Surface {
 public:
  // 1 steps through four quarters, 2 goes row by row, and other values move both axes together.
  int32_t TypeOffset = 0, TypeTilling = 0;
  float timeChangeOffset = 0, timeChangeTiling = 0;  // seconds; 0: it stays
  Vec2 offsetChange{0}, tilingChange{0};

  void frame() override {
    if (!material()) return;
    if (isDue(timeChangeOffset, timeChangeOffsetCur_))
      material()->setOffset(next(TypeOffset, step_, material()->offset(), offsetChange));
    if (isDue(timeChangeTiling, timeChangeTilingCur_))
      material()->setTiling(next(TypeTilling, stepT_, material()->tiling(), tilingChange));
  }

 private:
  // Starts again from 0 and drops what ran over, so a long frame brings one change, not several.
  static bool isDue(float every, float& passed) {
    if (every <= 0) return false;
    passed += loop().frameSeconds();
    if (passed < every) return false;
    passed = 0;
    return true;
  }
  // Exactly 1 still counts as inside: steps of 0.25 go 0.75, 1, then 0. Going below 0 enters at 1.
  // The result tells next() that a row is done.
  static bool wrap(float& value) {
    const bool isOut = value > 1 || value < 0;
    if (isOut) value = value > 1 ? 0 : 1;
    return isOut;
  }
  // For quarters, change is ignored and step counts: 1 gives (0.5, 0), 2 gives (0, 0.5), 3 gives
  // (0.5, 0.5), then 0 the origin. Offset and tiling bring a counter each, so they don't disturb
  // one another.
  static Vec2 next(int32_t type, int32_t& step, Vec2 at, Vec2 change) {
    constexpr int32_t kFourCells = 1, kRowByRow = 2;
    if (type == kFourCells) {
      step = (step + 1) % 4;
      return Vec2(step % 2, step / 2) * 0.5f;
    }
    at.x += change.x;
    const bool isRowDone = wrap(at.x);
    // Row by row, y waits for x to wrap. With a change of (0.25, 0.5), (1, 0) becomes (0, 0.5).
    if (type != kRowByRow || isRowDone) {
      at.y += change.y;
      wrap(at.y);
    }
    return at;
  }

  float timeChangeOffsetCur_ = 0, timeChangeTilingCur_ = 0;
  int32_t step_ = 0, stepT_ = 0;
};

// Layers of a sea or a river that pass over each other. The object's name says which.
class UVWaterSea : public Surface {
 public:
  static constexpr int32_t WATER_OCEAN = 0, STARLIGHT = 1, KHUCUOI = 2, WAVE_OCEAN = 3, BIEN_VX1 = 4;
  int32_t typeUV = WATER_OCEAN;
  float t = 0;  // how fast

  void started() override {
    constexpr std::pair<const char*, int32_t> kNames[] = {{"nuoc_bien", WATER_OCEAN},
                                                          {"song_cauanhsao", STARLIGHT},
                                                          {"song_khucuoi", KHUCUOI},
                                                          {"songbien", WAVE_OCEAN},
                                                          {"bien", BIEN_VX1}};
    for (const auto& [name, type] : kNames)
      if (object().name == name) typeUV = type;
  }

  void frame() override {
    if (!material()) return;
    const bool isSlow = typeUV == STARLIGHT || typeUV == KHUCUOI;
    offset_ += loop().frameSeconds() * t / (isSlow ? 5 : 1);
    // The layers move by whole multiples of offset_, so at 1 each stands at a full picture and the
    // jump to 0 hardly shows.
    if (offset_ > 1) offset_ = 0;
    Material& water = *material();
    switch (typeUV) {
      // This is the ocean with a moving reflection added, hence the fall through. STARLIGHT
      // likewise adds a second picture to KHUCUOI.
      case BIEN_VX1:
        water.setOffset({0, 4 * offset_}, "_ReflectionTex");
        [[fallthrough]];
      case WATER_OCEAN:
        water.setOffset({4 * offset_, 0});
        water.setOffset({4 * offset_, 0}, "_BumpMap");
        water.setOffset({-offset_, 0}, "_BumpMap2");
        break;
      case STARLIGHT:
        water.setOffset({offset_, 0}, "_MainTex2");
        [[fallthrough]];
      case KHUCUOI:
        water.setOffset({0, 5 * offset_});
        break;
      case WAVE_OCEAN:
        water.setOffset({0, -offset_});
        break;
      default:
        break;
    }
  }

 private:
  float offset_ = 0;
};

// Three pictures beside each other.
class UVScriptBadBoy : public Surface {
 public:
  // Also the countdown itself: the template's value holds for the first change alone, then kShown
  // takes over.
  float timeDelay = 0.2f;  // seconds until the next one

  void frame() override {
    constexpr float kShown = 0.375f, kPicture = 0.125f;
    if (!material()) return;
    timeDelay -= loop().frameSeconds();
    if (timeDelay >= 0) return;
    timeDelay = kShown;
    deltaOffsetX_ += kPicture;
    // Offsets run 0, 0.125, 0.25 and back to 0. Eighths are exact in a float, so the comparison
    // meets 0.375 precisely.
    if (deltaOffsetX_ >= 3 * kPicture) deltaOffsetX_ = 0;
    material()->setOffset({deltaOffsetX_, 0});
  }

 private:
  float deltaOffsetX_ = 0;
};

// Moves the noise picture alone, by frames and not by seconds: 0.005 takes about 200 frames for a
// whole picture, so the pace follows the frame rate. Either sign works, as the size of the offset
// is compared.
class UVNoise : public Surface {
 public:
  float offX = 0.005f, offY = 0.005f;  // a frame

  void frame() override {
    if (!material()) return;
    val_ += Vec2(offX, offY);
    for (float* each : {&val_.x, &val_.y})
      if (std::abs(*each) >= 1) *each = 0;
    material()->setOffset(val_, "_NoiseTex");
  }

 private:
  Vec2 val_{0};
};

// Slides by one whole picture in three seconds, whatever the frame rate; isFountain turns the
// direction.
class UVSea : public Surface {
 public:
  bool isFountain = false;  // it rises

  void frame() override {
    constexpr float kWhole = 3;  // seconds
    if (!material()) return;
    offsetY_ += loop().frameSeconds() / kWhole;
    if (offsetY_ >= 1) offsetY_ = 0;
    material()->setOffset({0, isFountain ? offsetY_ : -offsetY_});
  }

 private:
  float offsetY_ = 0;
};

// Flows, and comes and goes in two turns.
class waterScript : public Surface {
 public:
  Vec2 uvAnimationRate{0};  // a frame
  // Alpha changes by this much a frame while the time in seconds lies between start and end; 0
  // switches the turn off.
  float AlphaChange1 = 0, TimeStart1 = 0, TimeEnd1 = 0;
  float AlphaChange2 = 0, TimeStart2 = 0, TimeEnd2 = 0;
  float lenghAni = 0, StartDelay = 0;

  void started() override {
    if (material()) defaultColor_ = material()->color();
  }

  void frame() override {
    if (!material()) return;
    if (StartDelay > 0) {
      StartDelay -= loop().frameSeconds();
      return;
    }
    flow();
    currentTime_ += loop().frameSeconds();
    fade(AlphaChange1, TimeStart1, TimeEnd1);
    fade(AlphaChange2, TimeStart2, TimeEnd2);
    // A cycle ends after lenghAni seconds and cuts off a turn that would last longer. The first
    // colour is put back because the small steps of fade() add up in the material and needn't
    // cancel out. Without fading there is nothing to restore, and just flow() goes on.
    if ((AlphaChange1 == 0 && AlphaChange2 == 0) || currentTime_ < lenghAni) return;
    currentTime_ = 0;
    material()->set("_Color", defaultColor_);
  }

 private:
  void flow() {
    if (uvAnimationRate == Vec2(0)) return;
    uvOffset_ += uvAnimationRate;
    for (float* each : {&uvOffset_.x, &uvOffset_.y})
      if (*each >= 1) *each = 0;
    material()->setOffset(uvOffset_);
  }
  void fade(float change, float from, float to) {
    // The end is excluded, so two turns that meet at one moment don't both act in the same frame.
    if (change == 0 || currentTime_ < from || currentTime_ >= to) return;
    Color color = material()->color();
    color.a = std::clamp(color.a + change, 0.f, 1.f);
    material()->set("_Color", color);
  }

  float currentTime_ = 0;
  Vec2 uvOffset_{0};
  Color defaultColor_{1};
};

// A hologram that flickers now and then.
class GlitchControl : public Surface {
 public:
  float glitchChance = 0.1f;  // ten times a second

  void started() override {
    if (material()) run(object(), flicker(glitchChance, material()));
  }

 private:
  // Static, with chance and material by value: the coroutine keeps its own copies across its waits
  // and needs nothing of the component. A later change of glitchChance doesn't reach it.
  static Task flicker(float chance, MaterialPtr hologram) {
    Clock& clock = gameClock();
    while (true) {
      if (clock.random(0.f, 1.f) <= chance) {
        // Read anew before each flicker and put back after it, so the dimming doesn't pile up. A
        // glow of 2 falls to between 0.28 and 0.88 for a moment.
        const float glow = hologram->number("_GlowIntensity");
        hologram->set("_GlitchIntensity", clock.random(0.07f, 0.1f));
        hologram->set("_GlowIntensity", glow * clock.random(0.14f, 0.44f));
        co_await seconds(clock.random(0.05f, 0.1f));
        hologram->set("_GlitchIntensity", 0.f);
        hologram->set("_GlowIntensity", glow);
      }
      // Stands outside the condition: without a wait after a miss, the loop would spin on without
      // giving control back.
      co_await seconds(0.1f);
    }
  }
};

const Registered<UVscript> sheet("UVscript", {field("TypeOffset", &UVscript::TypeOffset),
                                              field("timeChangeOffset", &UVscript::timeChangeOffset),
                                              field("offsetChange", &UVscript::offsetChange),
                                              field("TypeTilling", &UVscript::TypeTilling),
                                              field("timeChangeTiling", &UVscript::timeChangeTiling),
                                              field("tilingChange", &UVscript::tilingChange)});
const Registered<UVWaterSea> sea("UVWaterSea",
                                 {field("typeUV", &UVWaterSea::typeUV), field("t", &UVWaterSea::t)});
const Registered<UVScriptBadBoy> three("UVScriptBadBoy", {field("timeDelay", &UVScriptBadBoy::timeDelay)});
const Registered<UVNoise> noise("UVNoise", {field("offX", &UVNoise::offX), field("offY", &UVNoise::offY)});
const Registered<UVSea> fountain("UVSea", {field("isFountain", &UVSea::isFountain)});
const Registered<waterScript> water(
    "WaterScript",
    {field("uvAnimationRate", &waterScript::uvAnimationRate),
     field("AlphaChange1", &waterScript::AlphaChange1), field("TimeStart1", &waterScript::TimeStart1),
     field("TimeEnd1", &waterScript::TimeEnd1), field("AlphaChange2", &waterScript::AlphaChange2),
     field("TimeStart2", &waterScript::TimeStart2), field("TimeEnd2", &waterScript::TimeEnd2),
     field("lenghAni", &waterScript::lenghAni), field("StartDelay", &waterScript::StartDelay)});
const Registered<GlitchControl> hologram("GlitchControl",
                                         {field("glitchChance", &GlitchControl::glitchChance)});

}  // namespace
