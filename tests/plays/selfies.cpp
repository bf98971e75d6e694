#include "client/base/maps.h"
#include "client/characters/Place.h"
#include "client/data/ActionInfo.h"
#include "client/media/EffectStrip.h"
#include "client/media/SeftfieScr.h"
#include "client/ui/Hud.h"
#include "client/world/CameraPlayer.h"
#include "client/world/ChairObj.h"
#include "client/world/Load.h"
#include "engine/core/log.h"
#include "engine/render/Camera.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

const std::string kScreen = "/Canvas/PanelGeneral/SelfieScr/", kHud = "/Canvas/PanelGeneral/MainScr/";
constexpr int16_t kPose = ActionInfo::ACTION_SEFTFIE;

struct Selfies : Play {
  Bot minh{"Minh"};

  Selfies() {
    create("Lan");
    GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
    ParkService::gI().doJoin(maps::kPark, -1, Vec3(0));
    expect("wait 20 room=13");
    expect("wait 20 popup=none");
    minh.enter(server->gamePort());
    minh.join(maps::kPark);
    waitFor("Minh", [this] { return Place::gI().getMirel(minh.id) != nullptr; });
    expect("step 200");
  }
  static Mirel& own() { return *Mirel::own(); }
  static bool seesNames() {
    const auto isShown = [](const Mirel* who) { return who->gameObj->find("name")->activeSelf(); };
    const auto everybody = Load::gI().everybody();
    return std::ranges::all_of(everybody, isShown);
  }
  // Of what a selfie changes.
  static auto looks() {
    const CameraPlayer& camera = *CameraPlayer::gI();
    const CameraPlayer::View view = camera.view();
    return std::tuple(view.type, view.near, view.fieldOfView,
                      camera.object().get<Camera>()->effect != nullptr, seesNames(), own().action,
                      own().GetLookAngle(), own().IDChair);
  }
  void take() {
    SeftfieScr::startSeftfie();
    expect("wait 5 screen=SeftfieScr");
    expect("frame 200");
    EXPECT_EQ(CameraPlayer::gI()->currentType, CameraPlayer::Type_Seftfie);
    EXPECT_FALSE(seesNames());
  }
  // What Minh hears of Lan.
  std::pair<int, int> action() {
    Message told = minh.wait(Cmd_Message::MIREL_FEEL);
    EXPECT_EQ(told.r.ReadInt(), own().ID);
    told.r.ReadSByte();
    const int angle = told.r.ReadShort();
    return {told.r.ReadShort(), angle};
  }
};

TEST_F(Selfies, areTakenInThePark) {
  const auto before = looks();
  const Vec3 eye = CameraPlayer::gI()->object().position();
  expect("tap " + kHud + "MenuRight/BtnAction");
  const std::string menu = kHud + "MenuRight/MenuEmoji/Bg/ScrollView/Content/Item: 7";
  expect("wait 5 active " + menu);
  expect("frame 10");
  expect("tap " + menu);
  expect("wait 5 screen=SeftfieScr");
  EXPECT_EQ(action().first, kPose);
  expect("frame 200");

  // The whole face lies in the picture.
  Camera& camera = *CameraPlayer::gI()->object().get<Camera>();
  for (const Vec3 point : {Vec3(-5, 5, 0), Vec3(5, 5, 0), Vec3(0, 11, 0), Vec3(0, 0, 0)}) {
    const Vec3 pixel = camera.toScreen(own().headObj->toWorld(point));
    EXPECT_TRUE(pixel.x > 480 && pixel.x < 1440 && pixel.y > 0 && pixel.y < 1080)
        << pixel.x << " " << pixel.y;
  }
  expect("tap " + kScreen + "EffectStrip/Buttons/BtnName");
  EXPECT_TRUE(seesNames());
  expect("tap " + kScreen + "BtnChat");
  expect("type Cheese");
  expect("submit");
  EXPECT_EQ(minh.wait(Cmd_Message::CHAT_PARK).r.ReadInt(), own().ID);

  expect("tap " + kScreen + "BtnBack");
  expect("wait 5 screen=GameScr");
  expect("step 100");
  EXPECT_EQ(looks(), before);
  EXPECT_LT(glm::distance(CameraPlayer::gI()->object().position(), eye), 1);
}

TEST_F(Selfies, keepTheSeat) {
  own().SetActionItem(*Load::gI().getChairObj(0), false, -1, -1, 0, "sofa");
  waitFor("the seat", [] { return own().action == Base::SIT; });
  expect("step 100");
  const auto before = looks();
  take();
  expect("tap " + kScreen + "BtnBack");
  expect("step 50");
  EXPECT_EQ(looks(), before);
  // For the others as well.
  while (action().first != Base::SIT) {
  }
  minh.park.setAction(0, 0, 0, {});
  EXPECT_EQ(minh.wait(Cmd_Message::SERVER_POPUP).r.ReadUTF(), "Lan sits there already.");
}

// However it ends, nothing of it stays.
TEST_F(Selfies, endWithWhateverComes) {
  const auto before = looks();
  const auto isBack = [&](const char* how) {
    expect("wait 20 popup=none");
    expect("step 200");
    EXPECT_FALSE(SeftfieScr::isSeftfie()) << how;
    EXPECT_EQ(expect("active " + kScreen), "false") << how;
    EXPECT_EQ(std::get<0>(looks()), std::get<0>(before)) << how;
    EXPECT_EQ(std::get<2>(looks()), std::get<2>(before)) << how;
    EXPECT_TRUE(seesNames()) << how;
    EXPECT_EQ(own().action, own().standAction) << how;
  };
  take();
  own().SetMoveTo(own().GetPosition() + Vec3(0, 0, 30), -1, true);
  expect("wait 5 screen=GameScr");
  isBack("somebody walks away");

  take();
  ParkService::gI().doJoin(maps::kStreet, -1, Vec3(0));
  expect("wait 10 room=" + std::to_string(maps::kStreet));
  isBack("another place");

  take();
  server->command("drop");
  expect("wait 10 popup=InfoPopup");
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  expect("wait 20 screen=HouseScr");
  isBack("a lost connection");

  take();
  expect("tap " + kScreen + "BtnBack");
  expect("wait 5 screen=HouseScr");
  isBack("at home");
}

TEST_F(Selfies, knowOneEffect) {
  take();
  EffectStrip& strip = *SeftfieScr::gI().effects;
  const auto hasPixels = [] { return CameraPlayer::gI()->object().get<Camera>()->effect != nullptr; };
  const struct {
    int effect, chosen;
    bool isPixels;
  } effects[]{{3, 3, true}, {3, 3, true}, {5, 0, false}, {9, 9, false}, {3, 3, true}, {0, 0, false}};
  for (const auto& [effect, chosen, isPixels] : effects) {
    strip.ChangeEffect(effect);
    EXPECT_EQ(strip.curEffectType, chosen) << effect;
    EXPECT_EQ(hasPixels(), isPixels) << effect;
  }
  for (const auto& [filter, chosen] : {std::pair(2, 0), {24, 24}, {3, 0}}) {
    strip.ChangeFilter(filter);
    EXPECT_EQ(strip.curFilterType, chosen) << filter;
  }
  expect("tap " + kScreen + "EffectStrip/Buttons/BtnEffect");
  expect("tap " + kScreen + "EffectStrip/Effects/ScrollView/Content/Row 3");
  EXPECT_TRUE(hasPixels());
  EXPECT_EQ(expect("active " + kScreen + "EffectStrip/Effects"), "false");
}

}  // namespace
