// People dance to a song, from their room and back.
#include "client/dance/FindRoomScreen.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/media/ARManager.h"
#include "client/world/CameraPlayer.h"
#include "client/world/Load.h"
#include "client/world/StageShow.h"
#include "engine/animation/Animation.h"
#include "engine/device/Service.h"
#include "engine/ui/Button.h"
#include "engine/ui/RecycledList.h"
#include "tests/plays/Dancing.h"

using namespace engine;
using Cmd = Cmd_Message;
using Stage = DanceMatch::Phase;

namespace {

const std::string kBox = "/Canvas/PanelGeneral/WaitRoomScr/Bottom/BGMusicBox/";

struct Match : Dancing {
  DanceScr& screen = DanceScr::gI();

  Match() {
    create("Lan");
    for (const auto& part : Mirel::own()->clothes.listPart) minh.clothes.push_back(part->idPart);
  }
  void enterMinh(int gender = Base::BOY) {
    minh.gender = gender;
    minh.enter(server->gamePort());
    minh.join(maps::kSquare);
  }

  // The player is a guest in a room of the bot.
  void meet(int style, int level, int mode) {
    enterMinh(mode == Dance::MODE_COUPLE ? Base::GIRL : Base::BOY);
    minhs.getListRoom();
    minhs.doCreateRoom("Lights", 1, "", mode);
    Message opened = minh.wait(Cmd::CREATE_ROOM);
    const int16_t number = opened.r.ReadShort(), board = opened.r.ReadShort();
    minh.park.doJoindDanceRoom(number, board, "", {});
    minhs.doSelectedMusic(3, 0, style, level, mode);
    minh.wait(Cmd::SELECTED_MUSIC_DANCE);
    goIn();
    expect("wait 10 screen=WaitingRoomScr");
    expect("wait 10 popup=none");
    waitFor("the song", [] {
      const auto& song = WaitingRoomScr::gI().musicSelected;
      return song && song->ID == 3 && song->isDownload();
    });
    expect("step 100");
  }
  void goIn() {
    goToRooms();
    FindRoomScreen::gI().Content->cellOf(0)->need<Button>().press();
  }
  void agree() {
    expect("tap " + kBox + "BtnPlay");
    const auto isReady = [this] {
      Message told = minh.wait(Cmd::READY_DANCE);
      told.r.ReadInt();
      return told.r.ReadBool();
    };
    while (!isReady()) continue;  // while the song came, he was not
    minhs.doStart();
    minh.wait(Cmd::START_DANCE);
    expect("wait 20 screen=DanceScr");
  }
  void start(Stage until = Stage::Playing) {
    agree();
    minhs.doLoaded(1);
    waitFor("the intro", [this] { return isIn(Stage::Intro); });
    EXPECT_TRUE(screen.BoxmusicIntro);
    ASSERT_TRUE(runUntil([&] { return isIn(until); }));
  }
  bool isIn(Stage phase) const { return screen.match && screen.match->phase == phase; }
  int lastWithKeys() const {
    int last = 0;
    for (int i = 0; i < screen.match->map.count(); ++i)
      if (screen.match->map.listAni[size_t(i)].numberOfKey > 0) last = i;
    return last;
  }

  // True when it was so at some time of the match.
  bool danceUntilTheEnd(const std::function<bool()>& seen) {
    bool wasSeen = false;
    EXPECT_TRUE(runUntil(
        [&] {
          press();
          wasSeen = (screen.match && seen()) || wasSeen;
          return !screen.match;
        },
        20'000));
    return wasSeen;
  }
};

TEST_F(Match, whoIsOnTheBeatWinsAndComesBack) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  start();
  const Ref<Mirel> other = screen.match->getMirelDance(minh.id);
  ASSERT_TRUE(other);
  minhs.doState(Dance::MISS, 1, {});
  waitFor("the stumble", [&] { return other->clips.GetAnimation()->isPlaying("1001"); });
  minhs.doState(Dance::MISS, lastWithKeys(), {});  // he has done all that he ever will

  const int32_t coins = Canvas::gI().purse.money1;
  int32_t best = 0;
  int run = 0;
  EXPECT_TRUE(danceUntilTheEnd([&] {
    best = screen.match->scores.scoreList.front().newScores;
    run = std::max(run, screen.match->countPerfect);
    return StageShow::gI().isShowTime && screen.match->scores.scoreList.front().id == Mirel::own()->ID;
  })) << "no show time";
  EXPECT_GT(run, 10);
  EXPECT_EQ(Canvas::gI().purse.money1, coins + best / 20);

  EXPECT_EQ(driver().state("screen"), "WaitingRoomScr");
  EXPECT_FALSE(StageShow::gI().isShowTime || StageShow::gI().isDanced);
  EXPECT_TRUE(CameraPlayer::gI()->enabledSelf());
  for (const char* left : {"Game Music", "Audio", "Camera_Dance", "InTro", "LightChar", "DanceScr"})
    EXPECT_FALSE(scene().findByName(left)) << left;

  minhs.doLoaded(2);
  expect("step 100");
  start();
  server->command("drop");
  expect("wait 10 popup=InfoPopup");
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  expect("wait 20 screen=HouseScr");
  EXPECT_FALSE(screen.match);
  EXPECT_FALSE(scene().findByName("Game Music"));
}

TEST_F(Match, whoeverLeavesKeepsNobodyWaiting) {
  meet(Dance::STYLE_4K, 2, Dance::MODE_NORMAL);
  agree();
  minh.session.close();
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Playing); }));
  danceUntilTheEnd([] { return false; });
  EXPECT_EQ(driver().state("screen"), "WaitingRoomScr");
}

TEST_F(Match, bubblesArePoppedWithTwoThumbs) {
  meet(Dance::STYLE_BUBBLE, 2, Dance::MODE_NORMAL);
  start();
  const auto finger = [this](const char* what, int number, Vec2 pixel) {
    expect(what + (" " + std::to_string(number) + " " + std::to_string(int(pixel.x)) + " " +
                   std::to_string(1080 - int(pixel.y))));
  };
  const auto isOn = [this] { return screen.match->schedule.current()->listBubble.size() >= 4; };
  ASSERT_TRUE(runUntil([&] { return screen.match->schedule.current() && isOn(); }));
  const int measure = screen.match->schedule.curAniPlayer;
  const AnimateClip& now = *screen.match->schedule.current();
  for (size_t i = 0; i < now.listBubble.size(); ++i) {
    const BubbleInfo& bubble = now.listBubble[i];
    ASSERT_TRUE(
        runUntil([&] { return screen.match->songTime() >= now.timebegin + bubble.timeStart - 0.05f; }));
    finger("press", int(i % 2), {bubble.x, bubble.y});
    finger("release", int(i % 2), {bubble.x, bubble.y});
    EXPECT_EQ(screen.match->bubbles.of(measure)[i].touchResult, Dance::PERFECT) << i;
  }
  ASSERT_TRUE(runUntil([&] { return screen.match->songTime() >= now.timeEnd() - 0.05f; }));
  finger("press", 0, BubbleView::finishPlace());
  waitFor("the run of all bubbles", [&] { return screen.match->numCombo >= float(now.listBubble.size()); });
  EXPECT_EQ(screen.match->schedule.curAniPlayer, measure + 1);
}

TEST_F(Match, canBeDancedOnAPrintedPicture) {
  meet(Dance::STYLE_4K, 1, Dance::MODE_NORMAL);
  start();
  const Object& eye = CameraPlayer::gI()->object();
  const auto before = screen.match->camera.typeCamera;
  const Object* const hold = Mirel::own()->gameObj->parent();
  expect("open ARScreen");
  prepare("tracking", "found myImageTarget");
  expect("frame 30");
  EXPECT_EQ(eye.parent(), scene().find("/myARCamera"));
  for (const auto& dancer : screen.match->listDancer)
    EXPECT_EQ(dancer->gameObj->parent(), scene().find("/myImageTarget"));
  expect("open ARScreen");
  expect("frame 30");
  for (const auto& dancer : screen.match->listDancer) EXPECT_EQ(dancer->gameObj->parent(), hold);
  EXPECT_EQ(screen.match->camera.typeCamera, before);
  EXPECT_TRUE(Load::gI().mapObject->active());

  // It ends with the match, too.
  expect("open ARScreen");
  prepare("tracking", "found myImageTarget");
  expect("frame 30");
  server->command("drop");
  expect("wait 10 popup=InfoPopup");
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  expect("wait 20 screen=HouseScr");
  EXPECT_FALSE(ARManager::gI().isLoadAR);
  EXPECT_TRUE(Mirel::own()->gameObj);
}

TEST_F(Match, aBoyInvitesAGirlAndTheirHeartsCount) {
  meet(Dance::STYLE_4K, 1, Dance::MODE_COUPLE);
  start(Stage::Inviting);
  expect("step 20");
  expect("tap /Canvas/PanelOut/DanceScr/InviteButtonHolder/invite_0");
  waitFor("his way to her", [this] { return screen.match->couples.posChar[0] == Vec3(-20, 0, 0); });
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Playing); }));
  EXPECT_EQ(Mirel::own()->IDCouple, minh.id);
  minhs.doState(Dance::PERFECT, lastWithKeys(), {});
  EXPECT_TRUE(danceUntilTheEnd([this] { return screen.match->couples.hearts(0) > 5; }));
}

TEST_F(Match, whoeverComesLateWatches) {
  enterMinh();
  minhs.getListRoom();
  minhs.doCreateRoom("Lights", 1, "", 0);
  Message opened = minh.wait(Cmd::CREATE_ROOM);
  const int16_t number = opened.r.ReadShort(), board = opened.r.ReadShort();
  minh.park.doJoindDanceRoom(number, board, "", {});
  minhs.doSelectedMusic(1, 0, 0, 0, 0);
  minhs.doStart();
  minh.wait(Cmd::START_DANCE);
  minhs.doLoaded(1);
  minh.wait(Cmd::LOADED_DANCE);
  goIn();
  expect("wait 20 screen=DanceScr");
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Playing); }));
  EXPECT_FALSE(screen.match->isPlay);
  minhs.doState(Dance::PERFECT, 12, {});
  waitFor("the place in the song",
          [this] { return screen.match->songTime() >= screen.match->map.listAni[13].timebegin; });
  expect("tap /Canvas/PanelOut/DanceScr/TopBtn/BtnBack");
  expect("wait 10 screen=FindRoomScreen");
  EXPECT_FALSE(screen.match);
}

}  // namespace
