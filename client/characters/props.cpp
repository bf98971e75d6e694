// Small behaviours of things that belong to characters and to the stages they dance on.
#include "client/base/layers.h"
#include "client/world/Show.h"
#include "engine/animation/Animation.h"
#include "engine/core/Loop.h"
#include "engine/physics/Physics.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/templates/Reader.h"

using namespace engine;

namespace {

// A mark on the ground below somebody, which turns a little faster each frame.
struct ShadowTextScript : Behaviour {
  // Whom the mark follows; without one it stays where it is.
  Ref<Object> obj;
  float y = 0;
  void frame() override {
    constexpr float kAbove = 500, kDeep = 1000, kLift = 0.2f;
    if (!obj) return;
    // The ray starts 500 above and is 1000 long, so it finds ground down to 500 below the followed
    // object. Without a hit the mark keeps its last place.
    const auto ground = rayCast({obj->position() + kUp * kAbove, -kUp}, kDeep, layerMask(layers::Ground));
    if (!ground) return;
    // The small lift keeps the mark from lying exactly in the surface of the ground.
    object().setPosition(ground->point + kUp * kLift);
    object().setUp(ground->normal);
    // Goes up by 1 in each frame that finds ground, to 360, and then starts again at 0.
    y = y >= 360 ? 0 : y + 1;
    object().turn(kUp, y);
  }
};

// Shows the expressions of a head one after the other.
struct ManagerBlendShap : Behaviour {
  Ref<SkinnedRenderer> skin;
  float timeUpdate = 0;
  // The weight runs from -10 to 110: one step beyond either end stops the counting, and such
  // values are not passed on to the mesh.
  int weight = 0, ID = 0;
  bool isFalling = false;

  void created() override { skin = object().getFirstBelow<SkinnedRenderer>(); }
  void frame() override {
    constexpr float kPhase = 2;  // seconds
    constexpr int kStep = 10, kFull = 100, kLast = 26;
    if (!isFalling && weight <= kFull) weight += kStep;
    if (isFalling && weight >= 0) weight -= kStep;
    timeUpdate += loop().frameSeconds();
    // The weight moves by frames but the phases go by time. At 30 frames a second a shape is full
    // after a third of a second and is held for the rest of the two seconds.
    if (timeUpdate > kPhase) {
      timeUpdate = 0;
      if (isFalling) {
        // The next shape is chosen only after a falling phase, so one expression takes two phases,
        // about four seconds. After shape 26 it begins again with 0.
        weight = 0;
        ID = ID == kLast ? 0 : ID + 1;
      }
      isFalling = !isFalling;
    }
    if (skin && weight >= 0 && weight <= kFull) skin->setShapeWeight(ID, float(weight));
  }

  // Shapes 1 and 2 also belong to the round that frame() makes, which writes its own weight over
  // this one when their turn comes.
  void setEyes(float closed) {
    for (int shape : {1, 2})
      if (skin) skin->setShapeWeight(shape, closed);
  }
  void SetCloseEyes() { setEyes(100); }
  void SetHalfCloseEyes() { setEyes(50); }
  void SetOpenEyes() { setEyes(0); }
};

// --- Things on a stage know two phases: the usual one, and the show time of a dance.

struct AnimController : Behaviour {
  void frame() override {
    const char* const wanted = Show::now().isShowTime ? "showtime" : "thuong";
    auto* const ani = object().get<Animation>();
    // Asked in each frame, so the blend is started only if the wanted clip is not playing yet. The
    // clip names differ from those in OffSetAnim, so a model has to suit the behaviour it gets.
    if (ani && !ani->isPlaying(wanted)) ani->crossFade(wanted);
  }
};

// Starts the clip of the current phase at a set time instead of its beginning, so that equal
// things with different offsets move out of step.
struct OffSetAnim : Behaviour {
  float offsetTimeNormal = 0, offsetTimeShowTime = 0;  // where the clips begin
  void started() override {
    // A clip that already plays would pass the test in frame() and never get its offset.
    if (auto* const ani = object().get<Animation>()) ani->stop();
  }
  void frame() override {
    const bool isShowTime = Show::now().isShowTime;
    const char* const wanted = isShowTime ? "ShowTime" : "Normal";
    auto* const ani = object().get<Animation>();
    ClipState* const clip = ani ? ani->clip(wanted) : nullptr;
    if (!clip || ani->isPlaying(wanted)) return;
    clip->setTime(isShowTime ? offsetTimeShowTime : offsetTimeNormal);
    ani->play(wanted);
  }
};

// Switches a mesh on and off in turns, with separate lengths for the usual phase and the show
// time. curTime counts within the current turn, and a turn of length 0 is passed over without
// touching the mesh.
struct LightSkinMesh : Behaviour {
  float timeOnST = 0, timeOffST = 0, offsetTime = 0, timeOn = 0, timeOff = 0;  // seconds
  float curTime = 0;
  bool isSeen = false, isSetInfoST = false;  // it is seen; the next show time begins at the offset
  Ref<SkinnedRenderer> smr;

  void created() override { smr = object().get<SkinnedRenderer>(); }
  void frame() override {
    if (!smr) return;
    const bool isShowTime = Show::now().isShowTime;
    // Happens in the first frame of a show time only. With an offset of 0.3 and a turn of 1
    // second, the turn it is in lasts another 0.7; whether the mesh is seen carries over from
    // before.
    if (isShowTime && isSetInfoST) curTime = offsetTime;
    // Set again by each frame outside the show time, which prepares the next one.
    isSetInfoST = !isShowTime;
    const float length = isSeen ? (isShowTime ? timeOnST : timeOn) : (isShowTime ? timeOffST : timeOff);
    if (curTime < length) {
      curTime += loop().frameSeconds();
      smr->setEnabled(isSeen);
    } else {
      curTime = 0;
      // The mesh itself follows in the next frame, when the new turn has a length above 0.
      isSeen = !isSeen;
    }
  }
};

struct effect_highlight : Behaviour {
  void created() override {
    if (auto* const ani = object().get<Animation>()) ani->setWrap(Wrap::Loop);
  }
};

const Registered<ShadowTextScript> marker("ShadowTextScript", {field("obj", &ShadowTextScript::obj)});
const Registered<ManagerBlendShap> shapes("ManagerBlendShap",
                                          {operation("SetCloseEyes", &ManagerBlendShap::SetCloseEyes),
                                           operation("SetHalfCloseEyes", &ManagerBlendShap::SetHalfCloseEyes),
                                           operation("SetOpenEyes", &ManagerBlendShap::SetOpenEyes)});
const Registered<AnimController> phases("AnimController", {});
const Registered<OffSetAnim> offsets("OffSetAnim", {field("normal", &OffSetAnim::offsetTimeNormal),
                                                    field("showTime", &OffSetAnim::offsetTimeShowTime)});
// The quoted names are not those of the members: "onInShow" fills timeOnST and "offInShow" fills
// timeOffST.
const Registered<LightSkinMesh> blinking("LightSkinMesh", {field("on", &LightSkinMesh::timeOn),
                                                           field("off", &LightSkinMesh::timeOff),
                                                           field("onInShow", &LightSkinMesh::timeOnST),
                                                           field("offInShow", &LightSkinMesh::timeOffST),
                                                           field("offset", &LightSkinMesh::offsetTime)});
const Registered<effect_highlight> highlight("EffectHighlight", {});

}  // namespace
