// Small things that live in a scene.
#include "client/characters/Mirel.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/files/DataFolder.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Window.h"
#include "engine/resources/images.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Input.h"

using namespace engine;

namespace {

// The surf.
struct WaveScript : Behaviour {
  float timePlay = 0;  // seconds until it begins

  void frame() override {
    auto* const surf = object().get<SoundSource>();
    if (!surf) return;
    if (timePlay > 0)
      timePlay -= loop().frameSeconds();
    else if (!surf->playing())
      surf->play();
  }
};

struct Rotate : Behaviour {
  void started() override { angle_ = object().euler(); }
  void frame() override {
    angle_.y = std::fmod(angle_.y + 100 * loop().frameSeconds(), 360.f);
    object().setEuler(angle_);
  }

 private:
  Vec3 angle_{0};
};

struct RotateCar : Behaviour {  // on a turntable
  void step() override { object().turn(kUp, 0.2f); }
};

struct NightLight : Behaviour {  // on the ground, in the colour of its mesh
  void frame() override { object().need<MeshRenderer>().setColor({1, 1, 1, surroundings().night}); }
};

// The mark of where one is going leaves when one stands.
struct AutoHideBlueArrow : Behaviour {
  void frame() override {
    const Mirel* const own = Mirel::own();
    timeStand_ = own && own->action == own->standAction ? timeStand_ + loop().frameSeconds() : 0;
    if (timeStand_ <= 1) return;
    timeStand_ = 0;
    object().setActive(false);
  }

 private:
  float timeStand_ = 0;
};

// The space key saves a picture, for developers.
struct SnapshotCamera : Behaviour {
  void late() override {
    if (!input().pressed(Key::Space)) return;
    const std::tm now = gameClock().localTime();
    char name[40];
    std::strftime(name, sizeof name, "snap_%Y-%m-%d_%H-%M-%S.png", &now);
    DataFolder("Snapshots").write(name, encodePng(window().shot()));
  }
};

const Registered<WaveScript> surf("WaveScript", {field("timePlay", &WaveScript::timePlay)});
const Registered<Rotate> turning("Rotate", {});
const Registered<RotateCar> turntable("RotateCar", {});
const Registered<NightLight> nightLight("NightLight", {});
const Registered<AutoHideBlueArrow> arrow("AutoHideBlueArrow", {});
const Registered<SnapshotCamera> snapshots("SnapshotCamera", {});

}  // namespace
