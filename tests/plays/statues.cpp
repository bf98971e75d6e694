// The champions who stand in the park.
#include "client/statues/Statues.h"

#include "client/base/maps.h"
#include "client/media/SeftfieScr.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/world/Load.h"
#include "engine/render/Renderer.h"
#include "engine/render/WorldText.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

// The tests begin in the park, once the server has been asked for its handler. Statues are
// recognised among the children of the players' holder by how they are built, not by a list of the
// client.
struct Champions : Play {
  Champions() {
    create("Lan");
    GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
    go(maps::kPark);
  }
  void go(int room, int board = -1) {
    ParkService::gI().doJoin(room, board, Vec3(0));
    expect("wait 10 room=" + std::to_string(room));
    expect("wait 10 popup=none");
  }
  // Those who are dressed as statues.
  static std::vector<const Object*> all() {
    // A statue counts once a Renderer with the unlit shader hangs below its "high". One still
    // loading is left out, so callers poll through waitForAll. The pointers own nothing and end
    // with their objects.
    std::vector<const Object*> found;
    for (const auto& each : Mirel::playerHold().children()) {
      const Object* const worn = each->find("high");
      const auto* const part = worn ? worn->getFirstBelow<Renderer>() : nullptr;
      if (each->name == "0_" && part && part->sharedMaterial()->shader() == "Mirel/DefaultNoLight")
        found.push_back(each.get());
    }
    return found;
  }
  void waitForAll(size_t count) {
    waitFor("the statues", [count] { return all().size() == count; });
  }
};

TEST_F(Champions, standInTheParkWheneverOneComesBack) {
  waitForAll(3);
  const Object* const pedestal = scene().findByName("15201");
  ASSERT_TRUE(pedestal);
  EXPECT_EQ(pedestal->getFirstBelow<WorldText>()->text(), "Mira Moon");
  for (const Object* each : all()) EXPECT_GT(each->position().y, 8) << "on a pedestal";
  go(maps::kPark, 1);
  waitForAll(3);
  go(maps::kBeach);
  // Nothing waits here: by the time the new room is reported, the statues of the old one have to
  // be gone.
  EXPECT_TRUE(all().empty());
  EXPECT_FALSE(scene().findByName("15201"));
  go(maps::kPark);
  waitForAll(3);
  server->command("statues 1");
  waitForAll(1);
  server->command("statues 0");
  waitForAll(0);
  EXPECT_FALSE(scene().findByName("15201"));
}

TEST_F(Champions, hideNobodyInAProfile) {
  waitForAll(3);
  // The same pointer is read again after the profile closes, so the pedestal has to be switched
  // off and on, not destroyed and rebuilt.
  const Object* const pedestal = scene().findByName("15201");
  ParkService::gI().requestProfileMirel(Mirel::own()->ID);
  expect("wait 10 screen=ProfileScr");
  EXPECT_FALSE(pedestal->active()) << "it could stand before her";
  expect("tap /Canvas/PanelGeneral/ProfileScr/BtnBack");
  expect("wait 10 screen=GameScr");
  EXPECT_TRUE(pedestal->active());
}

TEST_F(Champions, letWhoeverIsBehindThemShineThrough) {
  waitForAll(3);
  // A count of one also shows that the statues don't share a material, or it would be 0 or 3.
  const auto countFaded = [] {
    return std::ranges::count_if(all(), [](const Object* each) {
      return each->find("high")->getFirstBelow<Renderer>()->sharedMaterial()->number("_Faded") > 0.5f;
    });
  };
  standAt({302, 0, -235});
  waitFor("the one before her", [&] { return countFaded() == 1; });
  SeftfieScr::startSeftfie();
  expect("wait 5 screen=SeftfieScr");
  waitFor("all, for the picture", [&] { return countFaded() == 0; });
  SeftfieScr::gI().goBack();
  waitFor("the same one", [&] { return countFaded() == 1; });
  standAt({302, 0, -150});
  waitFor("all", [&] { return countFaded() == 0; });
}

TEST_F(Champions, standThereWithWhatHasCome) {
  const auto statue = [](int16_t model, int16_t texture, int16_t part) {
    oneSTinfo made;
    made.IDmap = maps::kPark;
    made.IDmodel = model;
    made.IDTexture = texture;
    made.action = 100;
    made.type = 1;
    made.gender = 1;
    made.position = {300, 0, -200};
    made.listPart = {21, 341, 342, 343, part};
    return made;
  };
  constexpr int16_t kMissing = 31'999;
  // The first lacks its texture, the second its model and the third one of its parts. Three must
  // stand all the same, so a failed load may cost a statue that piece but not its place.
  Statues::gI().setList1STinfo(
      {statue(15201, kMissing, 344), statue(kMissing, 8910, 344), statue(15202, 8911, kMissing)});
  waitForAll(3);
}

}  // namespace
