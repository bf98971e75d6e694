#include "client/base/maps.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/ui/BackgroundMusic.h"
#include "client/wedding/Wedding.h"
#include "client/wedding/WeddingScr.h"
#include "client/world/CameraPlayer.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

const std::string kInfo = "/Canvas/PanelPopup/InfoPopup/Bg/Bot/";

struct Weddings : Play {
  Weddings() {
    create("Lan");
    nam.clothes = an.clothes = {1, 2, 4, 6, 8};
    hoa.gender = 2;
    hoa.clothes = {22, 2, 422, 441, 8};
    for (Bot* each : {&nam, &an, &hoa}) each->enter(server->gamePort());
    server->command("to Lan marry Nam");
    expect("wait 5 popup=InfoPopup");
    expect("tap " + kInfo + "BtnRight");
    GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
    ParkService::gI().doJoin(maps::kWeddingGarden, -1, Vec3(0));
    expect("wait 10 room=6");
    expect("wait 10 popup=none");
  }
  static Message enterHall(Bot& guest) {
    guest.park.getInfoWedding(0);
    return guest.wait(Cmd_Message::ME_JOIN_PARK);
  }
  void enterHall() {
    GameScr::gI().doJoin("wedding2");
    expect("wait 20 room=200");
    expect("wait 20 popup=none");
  }
  // With everybody in the hall.
  void begin() {
    for (Bot* each : {&nam, &an, &hoa}) enterHall(*each);
    enterHall();
    waitFor("all bodies", [] {
      const auto all = Load::gI().everybody();
      return all.size() >= 6 &&
             std::ranges::all_of(all, [](const Mirel* each) { return each->isLoadAllPart; });
    });
    before = looks();
    server->command("wedding Lan");
    expect("wait 5 screen=WeddingScr");
  }
  using Looks = std::tuple<bool, bool, bool, float>;
  static Looks looks() {
    const CameraPlayer& camera = *CameraPlayer::gI();
    return {camera.canRotateCamera, camera.canChangeCamera, BackgroundMusic::gI().isPlayMusic,
            Mirel::own()->v};
  }
  static bool isOver() { return WaitingRoomScr::gI().IsCurrent(); }

  Bot nam{"Nam"}, an{"An"}, hoa{"Hoa"};
  Looks before;
};

TEST_F(Weddings, showAllTheSameCeremonyAndEndInADance) {
  begin();
  Message ofGroom = nam.wait(Cmd_Message::WEDDING), ofGuest = an.wait(Cmd_Message::WEDDING);
  EXPECT_TRUE(std::ranges::equal(ofGroom.r.getData(), ofGuest.r.getData()));
  for (int i = 0; i < 30 && !isOver(); ++i) expect("step 150");
  waitFor("the dance", isOver);
  expect("step 100");
  EXPECT_EQ(looks(), before);
  expect("tap /Canvas/PanelGeneral/WaitRoomScr/Top/BackBtn");
  expect("wait 10 room=6");
}

}  // namespace
