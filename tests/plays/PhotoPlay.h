/*
 * Takes a snapshot of camera, people, names and map once the park has settled, and lets a story
 * check that all of it is restored after a screen has changed it. The constructor fills before,
 * the story opens and closes the screen, and isBack compares.
 */
#pragma once
#include <algorithm>

#include "client/base/maps.h"
#include "client/characters/Place.h"
#include "client/world/CameraPlayer.h"
#include "client/world/Load.h"
#include "engine/render/Camera.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

// Lan is in the park, and Minh with her. What screens that take pictures change is looked at as a whole.
struct PhotoPlay : Play {
  Bot minh{"Minh"};

  PhotoPlay() {
    create("Lan");
    goTo(maps::kPark);
    minh.enter(server->gamePort());
    minh.join(maps::kPark);
    // Minh has to be visible before the snapshot, or his arrival would count as a difference.
    waitFor("Minh", [this] { return Place::gI().getMirel(minh.id) != nullptr; });
    expect("step 200");
    before = looks();
  }
  static Mirel& own() { return *Mirel::own(); }
  static CameraPlayer& eye() { return *CameraPlayer::gI(); }
  // True only if the name of everybody present is shown, and also when nobody is there.
  static bool seesNames() {
    const auto isShown = [](const Mirel* who) { return who->gameObj->find("name")->activeSelf(); };
    const auto everybody = Load::gI().everybody();
    return std::ranges::all_of(everybody, isShown);
  }
  static bool hasPixels() { return eye().object().get<engine::Camera>()->effect != nullptr; }

  // The default comparison covers every field, the floats exactly. A new field also needs its
  // value in looks(), in the same order.
  struct Looks {
    CameraPlayer::Type type;
    float near, fieldOfView;
    bool hasPixels, seesNames, seesPeople, seesMap;
    bool operator==(const Looks&) const = default;
  };
  static Looks looks() {
    const CameraPlayer::View view = eye().view();
    return {view.type,
            view.near,
            view.fieldOfView,
            hasPixels(),
            seesNames(),
            Mirel::playerHold().activeSelf() && own().gameObj->active(),
            Load::gI().mapObject && Load::gI().mapObject->active()};
  }
  Looks before{};
  void isBack(const char* how) {
    expect("wait 20 popup=none");
    expect("step 200");
    EXPECT_EQ(looks(), before) << how;
    EXPECT_EQ(own().action, own().standAction) << how;
    EXPECT_EQ(own().gameObj->localScale(), engine::Vec3(1)) << how;
    // The camera is measured against where the player stands now, as the snapshot holds no
    // positions.
    EXPECT_LT(glm::distance(eye().object().position(), own().GetPosition()), 400) << how;
  }
};
