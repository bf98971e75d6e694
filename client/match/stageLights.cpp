// What shines and turns on a stage. During the show time all of it is quicker and changes its colours.
#include <array>
#include <cmath>

#include "client/shell/StoredSettings.h"
#include "client/world/Show.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/render/Renderer.h"
#include "engine/templates/Reader.h"
#include "engine/templates/Template.h"

using namespace engine;

namespace {

constexpr const char *kMain = "_Color", *kTint = "_TintColor";

bool isShowTime() { return Show::now().isShowTime; }

// Each channel is drawn by itself in steps of a hundredth; only the opacity is left to the caller.
Color randomColor(float opacity = 1) {
  const auto channel = [] { return float(gameClock().random(0, 100)) / 100; };
  return {channel(), channel(), channel(), opacity};
}

// Gives null when the object, its renderer or its material is missing. That lets paint pass over
// lamps that a stage lacks, so the behaviours below need not check.
Material* materialOf(const Ref<Object>& object) {
  auto* const renderer = object ? object->get<Renderer>() : nullptr;
  return renderer ? renderer->material() : nullptr;
}

void paint(const Ref<Object>& object, const char* property, Color color) {
  if (Material* const material = materialOf(object)) material->set(property, color);
}

Ref<Object> firstChild(Object& object) { return object.children().empty() ? nullptr : &object.child(0); }

// Every sixth frame of a show time.
struct Beat {
  // Counts the calls, not the time, so it has to be asked once a frame. Five answers are false;
  // then (5 + 1) % 6 is 0 and the sixth is true.
  int frames = 0;
  bool isDue() {
    if (!isShowTime()) frames = 0;
    return isShowTime() && (frames = (frames + 1) % 6) == 0;
  }
};

struct RotateCylinderLight : Behaviour {
  Ref<Object> light;
  Beat beat;
  void started() override { light = firstChild(object()); }
  // Turns by the frame, not by the second. Outside the show the grey is set again each frame, so
  // the last random colour is gone as soon as the show ends.
  void frame() override {
    object().turn(kUp, 1);
    if (!isShowTime())
      paint(light, kTint, Color(0.5f));
    else if (beat.isDue())
      paint(light, kTint, randomColor());
  }
};

// --- Heads that look about

struct Turning {
  // Each step covers a share of what is left, so the goal is never quite reached and a distance of
  // 1 counts as arrival. From 30 degrees away this takes 16 frames at a speed of 0.2 and 135 at
  // 0.025.
  Vec3 now{0}, next{0};
  // True when it has arrived, and needs another goal.
  bool turn(Object& object, float speed) {
    now = lerp(now, next, speed);
    object.setLocalEuler(now);
    return glm::distance(now, next) <= 1;
  }
};

struct RotateLight : Behaviour {
  int x1 = -30, x2 = 30, y1 = -30, y2 = 30;
  int yInShow = 0;  // so far to both sides; 0: as otherwise
  Color usual{1, 1, 1, 0.5f};
  Ref<Object> light;
  Turning turning;
  Beat beat;

  // The range is chosen at this moment: a goal picked before the show stays until it is reached,
  // and only the next one uses the wider range. With yInShow at 70, y then lies between -70 and
  // 70.
  void aim() {
    const int from = isShowTime() && yInShow ? -yInShow : y1, to = isShowTime() && yInShow ? yInShow : y2;
    turning.next = {float(gameClock().random(x1, x2)), float(gameClock().random(from, to)), 0};
  }
  void started() override {
    // The lamp hangs two levels down, as the first child of the first child. If either is missing,
    // frame stops at once and the object doesn't turn either.
    const Ref<Object> arm = firstChild(object());
    light = arm ? firstChild(*arm) : nullptr;
    aim();
  }
  void frame() override {
    constexpr float kQuick = 0.2f, kSlow = 0.025f;
    if (!light) return;
    if (turning.turn(object(), isShowTime() ? kQuick : kSlow)) aim();
    if (!isShowTime())
      paint(light, kMain, usual);
    else if (beat.isDue())
      paint(light, kMain, randomColor());
  }
};
// A type of its own, so that RotateLightEditLaze can find exactly this one on its object.
struct RotateLightEdit : RotateLight {};
// The variants only replace defaults. Here x1 stays at -30, so x is drawn between -30 and -10.
struct RotateLightBadBoy : RotateLight {
  RotateLightBadBoy() {
    x2 = -10;
    yInShow = 70;
    usual = {0.16f, 0.385f, 0.75f, 0.27f};
  }
};
struct RotateLightKpop : RotateLight {
  RotateLightKpop() {
    x1 = -15;
    x2 = 0;
    yInShow = 60;
  }
};
struct RotateLightVpop : RotateLight {
  RotateLightVpop() {
    x2 = 0;
    yInShow = 60;
  }
};

// A head that is set up from its template: turning, blinking and colour each have their own
// settings and timers and don't depend on one another.
struct RotateLightEditLaze : Behaviour {
  int x1 = -30, x2 = 30, y1 = -30, y2 = 30;
  float speedLightNormal = 0.025f, speedLightShowTime = 0.2f;
  bool isRandomRotateLight = true, isRandomColor = false;
  // Says when it blinks, not when it shines: with Never the renderer is left as it is. Templates
  // give the number, 0 to 2 in this order.
  enum Blinks { Always, InShow, Never };
  int typeLight = Always;
  float timeOn = 1, timeOff = 3;
  float timeColorST = 0.2f, timeColorNormal = 0.2f;  // below 0: it keeps its own colour
  std::vector<Color> colorLaze{{0.5f, 1, 0, 1}, {1, 0, 0, 1},     {1, 0.51f, 0, 1},    {0.99f, 1, 0.3f, 1},
                               {0, 0, 1, 1},    {0.77f, 0, 1, 1}, {0, 0.65f, 0.11f, 1}};
  Color defaultColor{0, 0.65f, 0.11f, 1};

  Ref<Object> light;
  Turning turning;
  bool isCorner = false, isOn = false;
  float blink = 0, change = 0;
  size_t color = 0;

  void aim() {
    // Without random goals it swings between two corners. The flag starts as false and is turned
    // first, so the first goal is x1, y1 and the second x2, y2.
    isCorner = !isCorner;
    const auto between = [](int from, int to) { return float(gameClock().random(from, to)); };
    turning.next = isRandomRotateLight ? Vec3(between(x1, x2), between(y1, y2), 0)
                   : isCorner          ? Vec3(x1, y1, 0)
                                       : Vec3(x2, y2, 0);
  }
  void started() override {
    // Both would turn the same object towards different goals.
    if (auto* const other = object().get<RotateLightEdit>()) other->setEnabled(false);
    const Ref<Object> arm = firstChild(object());
    light = arm ? firstChild(*arm) : nullptr;
    aim();
    // As isOn is still false, a head with ordinary times begins with its dark phase.
    blink = timeOff;
  }
  void frame() override {
    // Comes before the check for a lamp, so the head turns even without one.
    if (turning.turn(object(), isShowTime() ? speedLightShowTime : speedLightNormal)) aim();
    if (!light) return;
    showOrHide();
    paintNext();
  }
  void showOrHide() {
    auto* const renderer = light->get<Renderer>();
    if (!renderer || typeLight == Never) return;
    if (typeLight == InShow && !isShowTime()) {
      isOn = false;
      blink = 0;  // the next show begins with light
      return renderer->setEnabled(false);
    }
    blink -= loop().frameSeconds();
    if (blink < 0) {
      isOn = !isOn;
      blink = isOn ? timeOn : timeOff;
    }
    // A timeOn below 0 swaps the phases. The lamp shines through timeOff; then isOn becomes true
    // with a blink that has already run out, so it is dark for one frame and shines again.
    renderer->setEnabled(timeOn < 0 ? !isOn : isOn);
  }
  void paintNext() {
    change -= loop().frameSeconds();
    if (change > 0) return;
    change = isShowTime() ? timeColorST : timeColorNormal;
    // A negative time leaves change below 0, so the own colour is set each frame and a change of
    // show is noticed at once. The check for an empty list also keeps the remainder below from
    // dividing by zero.
    if (change < 0 || colorLaze.empty()) return paint(light, kTint, defaultColor);
    // The counter runs on and the remainder wraps it: with seven colours, 7 gives the first again.
    // Random colours don't move it.
    paint(light, kTint, isRandomColor ? randomColor() : colorLaze[color++ % colorLaze.size()]);
  }
};

// Two spotlights that walk around what they look at.
struct TestEffectLight : Behaviour {
  Ref<Object> rig, target;
  std::array<Ref<Object>, 2> lights, planes;
  void started() override {
    target = &Object::make("Target", &object());
    rig = instantiate("EffectShowtime/LightChar", &object());
    // If the template gave nothing, all refs stay empty and frame passes over them.
    for (size_t i = 0; rig && i < lights.size(); ++i) {
      lights[i] = rig->find("LightChar" + std::to_string(i));
      planes[i] = rig->find("Plane" + std::to_string(i));
    }
  }
  void frame() override {
    if (rig) rig->turn(kUp, 4);
    // The planes hang in the turning rig; setting their rotation to zero after each turn keeps
    // them level and still. The lamps are aimed anew for the same reason, so the turn has to come
    // first.
    for (const auto& each : planes)
      if (each) each->setEuler(Vec3(0));
    for (const auto& each : lights)
      if (each) each->lookAt(target->position(), kForward);
  }
};

// --- Surfaces

struct SanShowTime : Behaviour {
  Color usual{1};
  bool isDark = false;
  void started() override {
    // Taken before the first frame can darken it, so that the end of a show can bring it back.
    if (const Material* const material = materialOf(object())) usual = material->color();
  }
  void frame() override {
    // exchange returns the state of the last frame, so it paints only in the frame in which a show
    // begins or ends, not in between.
    if (std::exchange(isDark, isShowTime()) != isShowTime())
      paint(object(), kMain, isDark ? Color(0.3f) : usual);
  }
};

struct RandomColorShowTime : Behaviour {
  Color color{1};
  Beat beat;
  void frame() override {
    if (!isShowTime())
      paint(object(), kMain, color);
    else if (beat.isDue())
      paint(object(), kMain, randomColor());
  }
};

struct ChangeColoST : Behaviour {
  Color usual{1};
  Beat beat;
  // The usual tint comes from the material itself, whereas RandomColorShowTime gets its colour
  // from the template.
  void started() override {
    if (const Material* const material = materialOf(object())) usual = material->color(kTint);
  }
  void frame() override {
    if (!isShowTime())
      paint(object(), kTint, usual);
    else if (beat.isDue())
      paint(object(), kTint, randomColor());
  }
};

// Color(light) would set the opacity as well; here it stays at 1.
Color grey(float light) { return {light, light, light, 1}; }

struct ShowTimeBadBoy : Behaviour {
  // Looks at the setting once; a later change shows only when the stage is started again.
  void started() override {
    paint(object(), kMain, grey(StoredSettings::gI().intEffDanceMap ? 0.578f : 0.8f));
  }
};

struct ShowTimeTavo : Behaviour {
  void started() override {
    const bool isDark = StoredSettings::gI().intEffDanceMap;
    // In the dark variant the picture is taken off too, which leaves a plain surface that is
    // nearly black.
    if (Material* const material = materialOf(object()); material && isDark)
      material->set("_MainTex", TexturePtr());
    paint(object(), kMain, grey(isDark ? 0.035f : 1));
  }
};

// --- Walls of lamps: their pictures run

struct LedLight : Behaviour {
  std::array<Ref<Object>, 2> leds;
  std::array<float, 2> offsets{};
  float wait = 1;

  // The two walls run against each other; a variant overrides this to change the direction.
  virtual float way(size_t led) const { return led == 0 ? 1 : -1; }
  void started() override { leds = {object().find("led_01"), object().find("led_02")}; }
  void frame() override {
    constexpr float kEvery = 0.1f, kSlow = 0.0625f;
    if ((wait -= loop().frameSeconds()) > 0) return;
    wait = kEvery;
    for (size_t i = 0; i < leds.size(); ++i) {
      // A step is a sixteenth of the picture every tenth of a second, so a round takes 16 steps or
      // about 1.6 seconds, and half of that in a show.
      offsets[i] += way(i) * (isShowTime() ? 2 * kSlow : kSlow);
      // Works for both directions. A change of pace may step past the end, as 0.9375 + 0.125 does,
      // and still starts again at 0.
      if (std::abs(offsets[i]) >= 1) offsets[i] = 0;
      if (Material* const material = materialOf(leds[i])) material->setOffset({offsets[i], 0});
    }
  }
};

struct LedLightKpop : LedLight {
  Beat beat;
  float way(size_t) const override { return 1; }
  void frame() override {
    LedLight::frame();
    if (isShowTime() && !beat.isDue()) return;
    // Drawn once before the loop, so that both walls get the same colour.
    const Color color = isShowTime() ? randomColor() : Color(0.5f);
    for (const auto& each : leds) paint(each, kTint, color);
  }
};

struct LightLedVMap : Behaviour {
  float offset = 0;
  void frame() override {
    constexpr float kStep = 0.01f;
    // Moves with each frame, about a hundred to a round, and takes no notice of the show.
    offset = offset + kStep >= 1 ? 0 : offset + kStep;
    if (Material* const material = materialOf(object())) material->setOffset({offset, 0});
  }
};

struct LedDanceMap : Behaviour {
  Color color{1}, goal{0, 0, 0, 1};
  bool isRising = false;
  void frame() override {
    constexpr float kDark = 0.15f, kBright = 0.7f;
    const float seconds = loop().frameSeconds();
    // The opacity moves by 1 a second, so the way from 0.15 to 0.7 takes 0.55 seconds. The other
    // channels drift towards the goal by a share of the distance; the mixed opacity is thrown
    // away.
    color = {Vec3(glm::mix(color, goal, seconds)), color.a + (isRising ? seconds : -seconds)};
    if (isRising && color.a >= kBright) isRising = false;
    if (!isRising && color.a <= kDark) {
      // The new goal is chosen at the darkest point, where the change of direction is least seen.
      // The opacity is set to the limit, as a long frame may have gone below it.
      color.a = kDark;
      isRising = true;
      goal = randomColor();
    }
    paint(object(), kTint, color);
  }
};

// --- In templates

const Registered<RotateCylinderLight> cylinder("RotateCylinderLight", {});
const Registered<RotateLightBadBoy> badBoy("RotateLightBadBoy", {});
const Registered<RotateLightKpop> kpop("RotateLightKpop", {});
const Registered<RotateLightVpop> vpop("RotateLightVpop", {});
// Templates use the names in quotes; a field they don't mention keeps the default from the struct.
const Registered<RotateLightEdit> edit("RotateLightEdit",
                                       {field("x1", &RotateLightEdit::x1), field("x2", &RotateLightEdit::x2),
                                        field("y1", &RotateLightEdit::y1),
                                        field("y2", &RotateLightEdit::y2)});
using Laze = RotateLightEditLaze;
const Registered<Laze> laze(
    "RotateLightEditLaze",
    {field("x1", &Laze::x1), field("x2", &Laze::x2), field("y1", &Laze::y1), field("y2", &Laze::y2),
     field("speed", &Laze::speedLightNormal), field("speedInShow", &Laze::speedLightShowTime),
     field("randomWay", &Laze::isRandomRotateLight), field("blinks", &Laze::typeLight),
     field("on", &Laze::timeOn), field("off", &Laze::timeOff), field("randomColor", &Laze::isRandomColor),
     field("colors", &Laze::colorLaze), field("color", &Laze::defaultColor),
     field("change", &Laze::timeColorNormal), field("changeInShow", &Laze::timeColorST)});
const Registered<TestEffectLight> around("TestEffectLight", {});
const Registered<SanShowTime> floorInShow("SanShowTime", {});
const Registered<RandomColorShowTime> randomInShow("RandomColorShowTime",
                                                   {field("color", &RandomColorShowTime::color)});
const Registered<ChangeColoST> tintInShow("ChangeColoST", {});
const Registered<ShowTimeBadBoy> wall("ShowTimeBadBoy", {});
const Registered<ShowTimeTavo> backdrop("ShowTimeTavo", {});
const Registered<LedLight> led("LedLight", {});
const Registered<LedLightKpop> ledKpop("LedLightKpop", {});
const Registered<LightLedVMap> running("LightLedVMap", {});
const Registered<LedDanceMap> pulsing("LedDanceMap", {});

}  // namespace
