// Five friends spend an evening together. One of them is 150 ms away, one taps everything twice, and one
// always comes later. Nobody is ever inside somebody else, cut off, or without a word.
#include "client/base/maps.h"
#include "client/shell/Main.h"
#include "engine/render/Camera.h"
#include "tests/plays/Company.h"

using namespace engine;

namespace {

struct FiveFriends : Company {
  FiveFriends() {
    create("Lan");
    goTo(maps::kPark);
    lineDelay = 150;
    far = &invite("Nam", maps::kPark);
    lineDelay = 0;
    twice = &invite("Hoa", maps::kPark);
    minh = &invite("Minh", maps::kPark);
    late = &invite("Mai", maps::kSquare);
  }
  void letAllCome(int room) {
    goTo(room);
    for (Companion* const each : {far, twice, minh}) each->goTo(room);
  }
  // Who stands there already may get the tap of the next one.
  void allWalkTo(Vec3 place) {
    const std::string walk = "walk " + std::to_string(place.x) + " " + std::to_string(place.z);
    expect(walk);
    for (Companion* const each : {far, twice, minh, twice}) each->ask(walk);
  }
  void expectAllApart(const std::string& when, size_t people) {
    constexpr float kBody = 15;
    expectAllSeeTheSame(when);
    const auto all = Load::gI().everybody();
    std::vector<const Mirel*> friends;
    for (const Mirel* const each : all)
      if (!each->isNPC()) friends.push_back(each);
    EXPECT_EQ(friends.size(), people) << when;
    for (const Mirel* const one : friends)
      for (const Mirel* const other : friends)
        EXPECT_TRUE(one == other || glm::distance(one->GetPosition(), other->GetPosition()) > kBody)
            << when << ": " << one->name << " stands in " << other->name;
  }

  Companion *far = nullptr, *twice = nullptr, *minh = nullptr, *late = nullptr;
};

TEST_F(FiveFriends, spendAnEveningTogether) {
  const Vec3 start = own().GetPosition();
  for (const Vec3 step : {Vec3(-60, 0, -20), Vec3(-70, 0, 30)}) {
    allWalkTo(start + step);
    expectAllApart("all have tapped the same spot", 4);
  }
  late->goTo(maps::kPark);
  expectAllApart("Mai has come, too", 5);

  // All are refused at the same closed gate.
  letAllCome(maps::kWeddingGarden);
  late->goTo(maps::kWeddingGarden);
  expectAllApart("in the garden", 5);
  const std::vector<Companion*> others{far, twice, minh, late};
  constexpr int kBeside[]{-56, -32, 32, 56};  // past the registrar, who would get the tap
  for (size_t i = 0; i < others.size(); ++i)
    others[i]->expect("walk " + std::to_string(kBeside[i]) + " -112");
  expect("walk 76 -112");
  letPass(650);
  const std::string tapGate = "tap3d /Map 6/wedding2";
  for (Companion* const each : others) each->expect(tapGate);
  expect(tapGate);
  twice->expect(tapGate);
  letPass(400);
  expect("wait 5 popup=InfoPopup");
  for (Companion* const each : others) each->expect("wait 5 popup=InfoPopup");
  letPass(100);  // the picture is bright again
  tapOk();
  for (Companion* const each : others) each->expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  expectAllApart("no wedding is on, and all have read so", 5);
}

}  // namespace
