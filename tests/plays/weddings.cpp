/*
 * Plays weddings from the question in the garden, through the ceremony in the hall, to the dance
 * that follows. Lan is the client under test, while Nam, An and Hoa are bots with connections of
 * their own; Lan is the bride in some fixtures and a guest in others. A typical test brings
 * everybody into the hall, notes camera, music and pets, has the server start the ceremony, and
 * steps on until the waiting room of the dance shows. Then the noted state must be back. The
 * variations cut lines, hold back or reorder messages, or hand scripts straight to the client.
 */
#include "client/base/maps.h"
#include "client/dance/DanceService.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/match/DanceScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/ParkMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/popups/AutoHidePopup.h"
#include "client/wedding/Wedding.h"
#include "client/wedding/WeddingScr.h"
#include "client/world/CameraPlayer.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/Show.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/log.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Label.h"
#include "server/characters/actionIds.h"
#include "server/people/residents.h"
#include "server/wedding/ceremony.h"
#include "tests/plays/Play.h"
#include "tests/plays/Relay.h"
#include "tests/plays/asking.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

struct Weddings : Play {
  explicit Weddings(bool marries = true) {
    create("Lan");
    // Clothes and gender are set before the bots enter, so that they come into the world with
    // them.
    nam.clothes = an.clothes = {1, 2, 4, 6, 8};
    hoa.gender = 2;
    hoa.clothes = {22, 2, 422, 441, 8};
    for (Bot* each : {&nam, &an, &hoa}) each->enter(server->gamePort());
    server->command(marries ? "to Lan marry Nam" : "to Hoa marry Nam");
    // Lan is told of her marriage in a popup that has to be closed. When Hoa marries, Lan has
    // nothing to tap.
    if (marries) tapOk();
    goTo(maps::kWeddingGarden);
  }
  // Asks for the hall and returns the answer, from which some tests read whether it was open.
  static Message enterHall(Bot& guest) {
    guest.park.getInfoWedding(0);
    return guest.wait(Cmd_Message::ME_JOIN_PARK);
  }
  // Lan's own way in, through the door of the garden. It returns when room 200 is there and the
  // popup is gone.
  void enterHall() {
    GameScr::gI().doJoin("wedding2");
    expect("wait 20 room=200");
    expect("wait 20 popup=none");
  }
  // With everybody in the hall.
  void begin() {
    // The order counts: gather() notes the looks before the ceremony changes them.
    gather();
    server->command("wedding Nam");
    expect("wait 5 screen=WeddingScr");
    EXPECT_TRUE(PetManager::gI().stopUpdatePet) << "pets would stand in the picture";
  }
  void gather() {
    for (Bot* each : {&nam, &an, &hoa}) enterHall(*each);
    enterHall();
    // Six are the four players and at least two more. Their bodies have to be complete, so that
    // the ceremony doesn't begin with half-built figures.
    waitFor("all bodies", [] {
      const auto all = Load::gI().everybody();
      return all.size() >= 6 &&
             std::ranges::all_of(all, [](const Mirel* each) { return each->isLoadAllPart; });
    });
    // Puts the mark of a walk on the floor, which the ceremony has to take away again. The looks
    // are noted last, when the hall is at rest.
    Load::gI().ShowBlueIcon(Vec3(0));
    before = looks();
  }
  // Steps through up to 40 * 150 = 6,000 steps until the dance room shows, and then lets things
  // settle. A caller that hasn't used gather() must have set before itself, in the hall and ahead
  // of the ceremony. Afterwards nobody may be tied to another figure, and no player may stand
  // within 10 of anybody else; residents are excused from that.
  void watchToTheEnd() {
    for (int i = 0; i < 40 && !isOver(); ++i) expect("step 150");
    waitFor("the dance", isOver);
    expect("step 100");
    EXPECT_EQ(looks(), before);
    for (const auto& [id, at] : where()) {
      const Mirel& who = *Load::gI().getMirel(id);
      EXPECT_FALSE(who.parent) << who.name << " is still tied to another";
      for (const auto& [other, place] : where())
        if (other != id && !who.isNPC()) {
          EXPECT_GT(glm::distance(at, place), 10) << who.name;
        }
    }
  }
  // Copies the places, so the comparison works on one moment.
  static std::map<int32_t, Vec3> where() {
    std::map<int32_t, Vec3> all;
    for (const Mirel* each : Load::gI().everybody()) all[each->ID] = each->GetPosition();
    return all;
  }
  using Looks = std::tuple<bool, bool, bool, bool, float>;
  // What a ceremony borrows and has to give back. A value that is left changed makes the
  // comparison with before fail.
  static Looks looks() {
    const CameraPlayer& camera = *CameraPlayer::gI();
    return {camera.canRotateCamera, camera.canChangeCamera, BackgroundMusic::gI().isOn(),
            PetManager::gI().stopUpdatePet, Mirel::own()->v};
  }
  static bool isOver() { return WaitingRoomScr::gI().IsCurrent(); }

  Bot nam{"Nam"}, an{"An"}, hoa{"Hoa"};
  Looks before;
};

TEST_F(Weddings, showAllTheSameCeremonyAndEndInADance) {
  begin();
  EXPECT_FALSE(Load::gI().arrowTarget->activeSelf()) << "nobody walks there any more";
  // Bride, groom and guests have to see the same thing, so the bytes sent to a guest must equal
  // those sent to the groom.
  Message ofGroom = nam.wait(Cmd_Message::WEDDING), ofGuest = an.wait(Cmd_Message::WEDDING);
  EXPECT_TRUE(std::ranges::equal(ofGroom.r.getData(), ofGuest.r.getData()));
  watchToTheEnd();
  expect("tap /Canvas/PanelGeneral/WaitRoomScr/Top/BackBtn");
  expect("wait 10 room=6");
}

// All that one sees in a window of 4:3.
TEST_F(Weddings, showWhoeverSpeaksWholeInANarrowWindowToo) {
  constexpr int kWidth = 720, kHeight = 1080;
  constexpr float kHalf = 6;
  window().resize(kWidth, kHeight);
  begin();
  int words = 0;
  for (int i = 0; i < 400 && !isOver(); ++i) {
    expect("step 20");
    const Mirel* const master = Load::gI().getMirel(Show::now().speaker);
    // Steps in which nobody speaks say nothing about the picture.
    if (!master || master->face.chat <= 0) continue;
    const Camera& camera = *Main::gI().camera;
    const Object& eye = camera.object();
    const Vec3 there = eye.directionToLocal(master->GetPosition() - eye.position());
    // Half the width that a 4:3 picture shows at the speaker's depth. With a view of 60 degrees
    // and a depth of 90 that is 90 * 0.577 * 4 / 3, about 69. A speaker 64 to the side, plus 6 for
    // half a body, is beyond it and is left out, as the wider window would cut him off too.
    const float edge = there.z * std::tan(glm::radians(camera.fieldOfView / 2)) * 4 / 3;
    if (std::abs(there.x) + kHalf > edge) continue;
    ++words;
    // Both edges of the body must fall between the sides of the window, 720 wide and higher than
    // it is broad.
    for (const float side : {-kHalf, kHalf}) {
      const float x = camera.toScreen(master->GetPosition() + eye.right() * side).x;
      EXPECT_TRUE(x > 0 && x < kWidth) << x;
    }
  }
  // Without this the test would also pass if the conditions above had skipped everybody.
  EXPECT_GT(words, 10);
}

// On a slow line the bride looks at something else when it begins.
struct Distracted : Weddings, testing::WithParamInterface<int> {};
TEST_P(Distracted, theBrideMissesNothing) {
  // Everybody gathers before the line turns slow, so the delay touches only what is asked for and
  // the ceremony.
  gather();
  delayLine(150);
  ask(GetParam());
  expect("frame 7");
  server->command("wedding Nam");
  expect("wait 5 screen=WeddingScr");
  // Leaves time for the late answer to what she asked for; it must not take the place of the
  // ceremony.
  expect("frame 30");
  EXPECT_EQ(driver().state("screen"), "WeddingScr");
  watchToTheEnd();
}
INSTANTIATE_TEST_SUITE_P(Weddings, Distracted, testing::ValuesIn(kAsking));

// A screen that comes by itself and takes the camera has ended it.
TEST_F(Weddings, endWhereOneComesBackTooLate) {
  begin();
  expect("step 300");
  struct Page : MyScreen {
  } page;
  // The page comes up as an interruption and then goes back to the screen below. By then the
  // ceremony has lost its hold, so the dance must follow instead of a frozen picture.
  page.interruptLast();
  page.show();
  page.backToLast();
  waitFor("the dance", isOver);
}

TEST_F(Weddings, showWhoLosesTheConnectionAndComesBack) {
  begin();
  expect("step 300");
  nam.session.close();
  expect("step 300");
  // A second bot under the same name takes over from the one whose session was closed, while the
  // ceremony runs on.
  Bot again("Nam");
  again.enter(server->gamePort());
  enterHall(again);
  watchToTheEnd();
  EXPECT_TRUE(Load::gI().getMirel(again.id));
}

TEST_F(Weddings, goOnForTheBrideWhoComesBack) {
  begin();
  expect("step 300");
  dropConnection("Lan");
  goTo(maps::kWeddingGarden);
  enterHall();
  // The groom must be there again before the ceremony is asked for, since it is played with his
  // figure.
  waitFor("the groom", [this] { return Load::gI().getMirel(nam.id); });
  // Taken anew, as the return has set up the hall and her figure afresh.
  before = looks();
  server->command("wedding Nam");
  expect("wait 5 screen=WeddingScr");
  watchToTheEnd();
}

TEST_F(Weddings, endInDancesOnTheFloorOfTheHall) {
  begin();
  watchToTheEnd();
  // Held to compare identity: the dances have to use the same hall, not load it again.
  const Ref<Object> hall = Load::gI().mapObject;
  ASSERT_TRUE(hall);
  for (int dance = 0; dance < 2; ++dance) {
    // After sending, heard() takes in what has come for the bot, so that old messages don't pile
    // up between the dances.
    for (Bot* each : {&nam, &an, &hoa}) DanceService(each->session).doReady(true), each->heard();
    DanceService::gI().doReady(true);
    expect("step 20");
    DanceService(nam.session).doStart();  // the first of the couple is the host
    waitFor("the match", [] { return DanceScr::running(); });
    // Everyone has to report as loaded before the song can start; Lan's client does so by itself.
    for (Bot* each : {&nam, &an, &hoa}) DanceService(each->session).doLoaded(1);
    waitFor("the song", [] { return DanceScr::gI().match->isStart(); });
    EXPECT_EQ(Load::gI().mapObject, hall);
    // Whoever is back before the others may watch them.
    for (Bot* each : {&nam, &an, &hoa}) DanceService(each->session).doLoaded(2), each->heard();
    DanceScr::gI().backToRoom();
    expect("step 50");
    EXPECT_TRUE(isOver());
    EXPECT_EQ(Load::gI().mapObject, hall);
    // The match may have hidden figures; back in the room each one must show again.
    for (const Mirel* each : Load::gI().everybody()) EXPECT_TRUE(each->isShowModel) << each->name;
  }
}

TEST_F(Weddings, goOnWithoutThoseWhoLoseTheConnection) {
  begin();
  expect("step 300");
  an.session.close();
  expect("step 300");
  nam.session.close();
  expect("step 300");
  // His figure is still needed by the script, so it goes only after the end, which the last line
  // checks.
  EXPECT_TRUE(Load::gI().getMirel(nam.id)) << "the groom stays until the end";
  watchToTheEnd();
  EXPECT_FALSE(Load::gI().getMirel(nam.id));
}

TEST_F(Weddings, leaveNothingBehindWhenTheConnectionIsLost) {
  begin();
  expect("step 300");
  server->command("drop Lan");
  expect("wait 5 popup=InfoPopup");
  // The popup about the lost line must survive these steps, although the ceremony was running when
  // it came.
  expect("step 600");  // the steps close what is open
  EXPECT_EQ(engine::driver().state("popup"), "InfoPopup");
  beginAgain();
  expect("step 100");
  EXPECT_EQ(looks(), before);
  // A ceremony that was broken off must not go on moving figures in the next session.
  EXPECT_FALSE(Show::now().placesPeople);
}

// Either of the couple begins the dance, also while the other one still watches the ceremony.
TEST_F(Weddings, callTheBrideWhenTheDanceBegins) {
  begin();
  const auto song = [] { return WaitingRoomScr::gI().musicSelected; };
  // The song of the dance loads while the ceremony is still on the screen. The dance is begun only
  // when it is there.
  waitFor("the song", [&] { return song() && song()->isDownload(); });
  // The bots report themselves far ahead and ready, while Lan's client still shows the ceremony.
  for (Bot* each : {&nam, &an, &hoa})
    each->park.sendInfoWedding(99), DanceService(each->session).doReady(true);
  for (Bot* each : {&nam, &an, &hoa}) each->heard();
  EXPECT_EQ(driver().state("screen"), "WeddingScr");
  DanceService(nam.session).doStart();
  expect("wait 20 screen=DanceScr");
  DanceScr::gI().backToRoom();
  expect("step 50");
  EXPECT_EQ(looks(), before);
}

// Another server names the host once: before she is in the hall, or while she waits there.
struct HostOfParty : Weddings, testing::WithParamInterface<bool> {};
TEST_P(HostOfParty, isNamedOnceAndBeginsTheDance) {
  // Stands between server and client. For a command with an entry, the client gets what the
  // function returns instead of the original. It must be in place before begin(), because the
  // entry into the hall is what it changes.
  Relay relay;
  const bool isEarly = GetParam();
  // An empty answer swallows the server's own word on the host, so the one made below is the only
  // one that she gets.
  relay.says[Cmd_Message::CHANGE_STATUS_DANCE] = [](BytesView) { return Relay::Said{}; };
  relay.says[Cmd_Message::ME_JOIN_PARK] = [&](BytesView data) {
    const Relay::One join{Cmd_Message::ME_JOIN_PARK, data};
    const server::Reply host =
        std::move(server::Reply(Cmd_Message::CHANGE_STATUS_DANCE).i(Mirel::own()->ID).b(0));
    const Relay::One status{host.command, host.payload()};
    // The same two messages in either order. Named early, she must remember it until she is in the
    // hall.
    return isEarly ? Relay::Said{status, join} : Relay::Said{join, status};
  };
  begin();
  watchToTheEnd();
  EXPECT_TRUE(WaitingRoomScr::gI().isHost());
}
INSTANTIATE_TEST_SUITE_P(Weddings, HostOfParty, testing::Bool());

// Marries Hoa to Nam, which leaves Lan to watch.
struct WeddingGuest : Weddings {
  WeddingGuest() : Weddings(false) {}
};

// Another server lets it follow at once, before the bodies of the couple are built.
TEST_F(WeddingGuest, seesTheCeremonyThatBeginsAsHeComesIn) {
  for (Bot* each : {&nam, &an, &hoa}) enterHall(*each);
  Relay relay;
  relay.says[Cmd_Message::ME_JOIN_PARK] = [this](BytesView data) {
    // The server's own script, sent right behind the answer to her entry, so no frame need pass
    // for the couple to be built.
    const server::Reply script = server::ceremonyOf({nam.id, hoa.id, server::Text::plain("Nam and Hoa")}, 0);
    return Relay::Said{{Cmd_Message::ME_JOIN_PARK, data}, {script.command, script.payload()}};
  };
  GameScr::gI().doJoin("wedding2");
  expect("wait 20 screen=WeddingScr");
  // Still there after 100 steps: missing bodies may delay the ceremony but not end it.
  expect("step 100");
  EXPECT_EQ(driver().state("screen"), "WeddingScr");
  EXPECT_TRUE(Load::gI().getMirel(nam.id) && Load::gI().getMirel(hoa.id));
}

TEST_F(WeddingGuest, whoComesLateSeesTheRest) {
  for (Bot* each : {&nam, &an, &hoa}) enterHall(*each);
  server->command("wedding Nam");
  nam.wait(Cmd_Message::WEDDING);
  // Nam reports a later step before Lan comes in, so for her the ceremony doesn't start at its
  // beginning.
  nam.park.sendInfoWedding(3);
  enterHall();
  waitFor("the couple", [this] { return Load::gI().getMirel(nam.id) && Load::gI().getMirel(hoa.id); });
  const Vec3 besideAn = server::placeOnBench(1);
  // She must be seated before the looks are noted, or they would catch her on the way there.
  waitFor("the seat beside An", [&] {
    const Mirel& own = *Mirel::own();
    return own.action == server::kSit && glm::distance(own.GetPosition(), besideAn) < 5;
  });
  before = looks();
  server->command("wedding Nam");
  expect("wait 5 screen=WeddingScr");
  // Joining late, she has to hear the music too, not just see the figures.
  waitFor("the song that the others hear", [] {
    const Object* const song = scene().find("/MusicWedding/1");
    return song && song->getFirstBelow<SoundSource>()->playing();
  });
  watchToTheEnd();
}

// The others have taken their marks while she didn't see it.
TEST_F(WeddingGuest, whoComesBackBehindTheOthersTakesAFreeMark) {
  for (Bot* each : {&nam, &an, &hoa}) enterHall(*each);
  server->command("wedding Nam");
  enterHall();
  // Three marks, 40 apart, taken by the bots. Lan's client has to find another one for her.
  const std::map<int32_t, Vec3> marks{{nam.id, {0, 0, 10}}, {an.id, {-40, 0, 10}}, {hoa.id, {40, 0, 10}}};
  for (Bot* each : {&nam, &an, &hoa})
    each->park.sendInfoWedding(99), each->park.doMove(marks.at(each->id), 0);
  // Her client must have seen them on their marks before it places her, since it has to choose
  // around them.
  waitFor("the others at the party", [&] {
    return std::ranges::all_of(marks, [](const auto& each) {
      const Mirel* const who = Load::gI().getMirel(each.first);
      return who && glm::distance(who->GetPosition(), each.second) < 1;
    });
  });
  server->command("wedding Nam");
  waitFor("the party", isOver);
  expect("step 100");
  for (const auto& [id, mark] : marks) {
    const Mirel& who = *Load::gI().getMirel(id);
    EXPECT_LT(glm::distance(who.GetPosition(), mark), 1) << who.name << " stands elsewhere";
    // The others stay within 1 of their marks, and she keeps more than 10 away from each.
    EXPECT_GT(glm::distance(Mirel::own()->GetPosition(), mark), 10) << "she stands in " << who.name;
  }
}

TEST_F(WeddingGuest, whoHasLookedInAndLeftDoesNotEndIt) {
  enterHall(an);
  an.join(maps::kWeddingGarden);
  for (Bot* each : {&nam, &hoa}) {
    Message joined = enterHall(*each);
    EXPECT_EQ(joined.r.ReadShort(), maps::kFirstWedding);
    // The second number is -1 when the hall is closed. An's short visit must not have used it up
    // for the couple.
    EXPECT_NE(joined.r.ReadShort(), -1) << "it is closed";
  }
  enterHall();
  waitFor("the couple", [this] { return Load::gI().getMirel(nam.id) && Load::gI().getMirel(hoa.id); });
}

TEST_F(WeddingGuest, waitsInVainForNobody) {
  // Tries the door with An and sends him straight back out if he gets in, so that the next try
  // begins in the garden again. The first number has to be read to reach the second.
  const auto isOpen = [this] {
    Message joined = enterHall(an);
    joined.r.ReadShort();
    const bool isIn = joined.r.ReadShort() != -1;
    if (isIn) an.join(maps::kWeddingGarden);
    return isIn;
  };
  EXPECT_TRUE(isOpen());
  hoa.session.close();
  // The server has to notice the closed line first; asked too early, it might still count her as
  // present.
  waitFor("her to be away", [this] { return server->command("players").find("Hoa") == std::string::npos; });
  EXPECT_FALSE(isOpen()) << "the bride is away";
  hoa.enter(server->gamePort());
  EXPECT_TRUE(isOpen());
  server->command("to Nam divorce");
  EXPECT_FALSE(isOpen()) << "they are no couple any more";
  server->command("to Nam marry An");
  EXPECT_TRUE(isOpen());
}

TEST_F(WeddingGuest, theBrideStaysForTheOthersWhenSheLosesTheConnection) {
  begin();
  expect("step 300");
  hoa.session.close();
  // Her figure stays 600 steps after the line has gone, since the script still needs her. It goes
  // when the ceremony is over.
  expect("step 600");
  EXPECT_TRUE(Load::gI().getMirel(hoa.id));
  watchToTheEnd();
  EXPECT_FALSE(Load::gI().getMirel(hoa.id));
}

// Brings Lan through the park to the registrar and opens his menu, with Nam close by. Nothing is
// agreed yet when a test begins.
struct InTheGarden : Play {
  InTheGarden() {
    create("Lan");
    ParkService::gI().doJoin(maps::kPark, -1, Vec3(0));
    expect("wait 10 room=13");
    expect("wait 10 popup=none");
    GameScr::gI().doJoin("wedding1");
    expect("wait 10 room=6");
    expect("wait 10 popup=none");
    Mirel::own()->setPosition({5, 0, -50});
    // The first call moves her figure on the client, this one tells the server the same place.
    ParkService::gI().doMove({5, 0, -50}, 180);
    nam.enter(server->gamePort());
    nam.join(maps::kWeddingGarden, {-20, 0, -50});
    const Mirel* const registrar = Load::gI().getMirel(server::kRegistrar);
    // The tap below has to hit his body, so it must be built first.
    waitFor("the registrar", [&] { return registrar && registrar->isLoadAllPart; });
    expect("step 100");
    expect("tap3d /Players/" + registrar->gameObj->name + "/root/hip/mirel_" + std::to_string(registrar->ID));
    expect("step 50");
  }
  // Skips the popups that don't begin with the question. The byte and the number before the id are
  // read just to reach it.
  void namAgrees(std::string_view question) {
    Message popup = nam.wait(Cmd_Message::SERVER_POPUP);
    while (!popup.r.ReadUTF().starts_with(question)) popup = nam.wait(Cmd_Message::SERVER_POPUP);
    popup.r.ReadSByte();
    popup.r.ReadInt();
    // The id is read in a line of its own because C++ doesn't fix the order in which arguments are
    // evaluated; two reads within one call could change places.
    const int id = popup.r.ReadInt();
    nam.global.sendSVPopup(id, popup.r.ReadSByte(), true);
  }
  inline static const std::string kMarry = "/Canvas/PanelWorld/MenuNPC/Fan/Action: 0",
                                  kYes = "/Canvas/PanelPopup/AutoHidePopup/BtnAction";
  static constexpr int kHoldHands = 141;
  Bot nam{"Nam"};
};

TEST_F(InTheGarden, theRegistrarMarriesTwoWhoBothSayYes) {
  expect("tap " + kMarry);
  // The same request again must not upset the question that is already on its way.
  GlobalService::gI().actionWithNPC(server::kRegistrar, 0, 0, 0, -1, -1);  // a second tap
  expect("wait 5 popup=AutoHidePopup");
  expect("step 20");
  expect("tap " + kYes);
  // One yes is not enough: she is told to wait, and she must not have moved from where she stood
  // until Nam has agreed too.
  waitFor("the other one", [] { return AutoHidePopup::gI().text->text().starts_with("You said yes!"); });
  EXPECT_LT(glm::distance(Mirel::own()->GetPosition(), Vec3(5, 0, -50)), 1) << "they are moved too soon";
  namAgrees("💍 Will you marry Lan?");
  constexpr int kKiss = 144;
  waitFor("their hands", [] { return Mirel::own()->action == kHoldHands; });
  // Nam hears the three lines in this order, so a speaker out of turn fails the test.
  for (const int32_t speaker : {int32_t(server::kRegistrar), Mirel::own()->ID, nam.id})
    EXPECT_EQ(nam.wait(Cmd_Message::CHAT_PARK).r.ReadInt(), speaker);
  waitFor("the kiss", [] { return Mirel::own()->action == kKiss; });
  waitFor("the news", [] { return AutoHidePopup::gI().text->text().starts_with("You are married!"); });
  EXPECT_TRUE(nam.wait(Cmd_Message::SERVER_POPUP).r.ReadUTF().starts_with("You are married!"));

  // Six babies, each with a name of its own.
  const Mirel& own = *Mirel::own();
  // Counts different names, not babies: two with one name would count once, and the wait below
  // would never see its number.
  const auto babies = [&] {
    std::set<std::string> names;
    for (const auto& each : PetManager::gI().listPet)
      if (each->isBaby() && each->IDPlayer == own.ID) names.insert(each->name);
    return names.size();
  };
  for (size_t count = 1; count <= 6; ++count) {
    GlobalService::gI().actionWithNPC(server::kRegistrar, 0, 1, 0, -1, -1);
    waitFor("the question", [] { return AutoHidePopup::gI().text->text().starts_with("👶 Would you like"); });
    expect("step 20");
    expect("tap " + kYes);
    namAgrees("👶 Would you like");
    waitFor("the baby", [&] { return babies() == count; });
  }
  // One more request after the sixth ends in a popup that just has to be confirmed, not in a
  // question for two.
  GlobalService::gI().actionWithNPC(server::kRegistrar, 0, 1, 0, -1, -1);
  tapOk();
  GameScr::gI().doJoin("wedding2");
  expect("wait 20 text /Canvas/PanelPopup/QuickMsgPopup/Bg/Content The ceremony is waiting for Nam.");
  std::string told;
  // Other popups may come before this one, so they are read away until the text fits.
  while (told != "Lan is waiting for you in the wedding hall.")
    told = nam.wait(Cmd_Message::SERVER_POPUP).r.ReadUTF();
}

// The question comes while she still looks at the menu.
TEST_F(InTheGarden, twoWhoBothTapMarryAreMarried) {
  nam.global.actionWithNPC(server::kRegistrar, 0, 0, 0, -1, -1);
  expect("wait 5 popup=AutoHidePopup");
  expect("tap " + kMarry);
  expect("step 100");
  // The tap on the menu fell together with the popup. If it had gone through to the floor, she
  // would have walked off.
  EXPECT_LT(glm::distance(Mirel::own()->GetPosition(), Vec3(5, 0, -50)), 1)
      << "that was no tap on the ground";
  expect("tap " + kYes);
  namAgrees("💍 Will you marry Lan?");
  waitFor("their hands", [] { return Mirel::own()->action == kHoldHands; });
}

TEST_F(Weddings, goOnWithoutWhatNeverArrives) {
  for (Bot* each : {&nam, &an, &hoa}) enterHall(*each);
  enterHall();
  // The looks are noted by hand here, as this test enters without gather().
  before = looks();
  server->command("ignore -15");  // neither cameras nor music nor models come
  server->command("wedding Lan");
  expect("wait 5 screen=WeddingScr");
  watchToTheEnd();
}

TEST_F(Weddings, goOnWithWhatNobodyKnows) {
  for (Bot* each : {&nam, &an, &hoa}) enterHall(*each);
  enterHall();
  before = looks();
  // Fits into 16 bits, whose highest value is 32,767, and stands in for ids of actions, cameras,
  // songs, things and people alike.
  constexpr int16_t kUnknown = 30'000;
  WeddingInfo step;
  step.timeEndStep = 1;
  step.groom.action = step.bride.action = kUnknown;
  step.listCameraID = {kUnknown, kUnknown};
  step.MusicID = kUnknown;
  step.listChatInfo = {{kUnknown, 0, kUnknown, "Who am I?"}, {nam.id, 1, kUnknown, "I do"}};
  step.listWeddingItemMap = {{kUnknown, kUnknown}, {WeddingItemMap::kAtCamera, kUnknown}};
  step.listWeddingActionGuest = {kUnknown};
  step.listRandomPosMapObj = {{5, 5}};
  step.listWeddingCustomGuest = {{kUnknown, kUnknown}, {an.id, kUnknown}};
  // A copy with a walk added. The step itself stays without one, so both ways of handling the
  // couple meet the unknown ids.
  WeddingInfo walk = step;
  walk.groom.posTo = {0, 0, 20};
  walk.actionFollow = kUnknown;
  WeddingScript script;
  script.idGroom = nam.id;
  script.idBride = Mirel::own()->ID;
  script.idMC = kUnknown;
  script.idCamera = script.idMusic = kUnknown;
  script.listTavoer = {{kUnknown, kUnknown}, {an.id, kUnknown}};
  script.listWeddingInfo = {walk, step};
  server->command("wedding Lan");  // on a slow machine it would begin by itself, in the middle or after it
  expect("wait 5 screen=WeddingScr");
  // Replaces the server's ceremony on the screen with the one made here, so the unknown ids reach
  // the client without passing the server.
  WeddingScr::gI().startWedding(script);
  // The client must get through both steps and still reach an ordinary end.
  expect("step 3600");
  watchToTheEnd();
}

TEST_F(Weddings, beginWithAWholeScriptOnly) {
  for (Bot* each : {&an, &hoa}) enterHall(*each);  // without Nam it doesn't begin by itself
  enterHall();
  const server::Reply whole =
      server::ceremonyOf({Mirel::own()->ID, nam.id, server::Text::plain("Lan and Nam")}, 0);
  const Bytes payload = whole.payload();
  // Cut after the first byte, early on, and one byte before the end. The last is the hardest, as
  // nearly everything has been read when it fails.
  for (const size_t size : {size_t(1), size_t(20), payload.size() - 1}) {
    Message part(whole.command, Bytes(payload.begin(), payload.begin() + long(size)));
    EXPECT_FALSE(guarded("a part", [&] { ParkMessageHandler::gI().onMessage(part); })) << size;
  }
  Message hall(whole.command, {0, 0, 0});
  // guarded() tells by false that the handler didn't get through. The broken messages must leave
  // no ceremony begun and what is known of the couple as it was.
  EXPECT_FALSE(guarded("a part", [&] { ParkMessageHandler::gI().onMessage(hall); }));
  expect("step 100");
  EXPECT_EQ(engine::driver().state("screen"), "GameScr");
  EXPECT_TRUE(Wedding::gI().isOfCouple(Mirel::own()->ID));
}

TEST_F(Weddings, haveTheirMusicAlsoWhenItComesLate) {
  for (Bot* each : {&nam, &an, &hoa}) enterHall(*each);
  enterHall();
  server->command("wedding Lan");
  sleep(true);  // it has sent the ceremony, but no music
  expect("wait 5 screen=WeddingScr");
  expect("step 100");
  // The ceremony runs without music for now; the song must still start once the server wakes and
  // sends it.
  ASSERT_FALSE(scene().find("/MusicWedding"));
  sleep(false);
  waitFor("the song of the first step", [] {
    const Object* const song = scene().find("/MusicWedding/1");
    return song && song->getFirstBelow<SoundSource>()->playing();
  });
}

// An plays the piano of the hall and Lan listens. The constructor checks that it is silent before
// he sits down and ends when the tune sounds.
struct Piano : Weddings {
  Piano() {
    enterHall(an);
    enterHall();
    // Sets piano as part of the wait, so sounds() may be called only after it.
    waitFor("the piano", [this] {
      piano = DynamicObjects::gI().getDynamicObj(server::kPianoOfHall);
      const Mirel* const player = Load::gI().getMirel(an.id);
      return piano && piano->gameObj && player && player->isLoadAllPart;
    });
    EXPECT_FALSE(sounds());
    an.park.setActionInteract(999, 0, 0, {96, -44}, server::kPianoOfHall, -1);
    waitFor("the tune", [this] { return sounds(); });
  }
  bool sounds() const { return piano->gameObj->getFirstBelow<SoundSource>()->playing(); }

  const DynamicObject* piano = nullptr;
};

TEST_F(Piano, soundsUntilWhoPlaysGetsUp) {
  // Walking away is enough; nobody says that the tune is over.
  an.park.doMove({60, 0, 20}, 0);
  waitFor("the silence", [this] { return !sounds(); });
}

TEST_F(Piano, hidesNobodyBehindItAndNeitherDoesWhoPlays) {
  // Seen means that at least one enabled part is not faded. A thing that is wholly faded doesn't
  // count, though it is still in the scene.
  const auto isSeen = [](const Object& thing) {
    return std::ranges::any_of(thing.getBelow<Renderer>(false), [](const Renderer* each) {
      return each->enabled() && each->sharedMaterial()->number("_Faded") == 0;
    });
  };
  const Object &player = *Load::gI().getMirel(an.id)->gameObj->find("high"),
               &model = *piano->gameObj->find("AnimObj/piano");
  EXPECT_TRUE(isSeen(player) && isSeen(model));
  // She goes behind the piano, so both it and the player would hide her and have to fade.
  standAt({96, 0, -110});
  expect("step 100");
  EXPECT_FALSE(isSeen(player) || isSeen(model));
  an.park.doMove({60, 0, 20}, 0);
  waitFor("him beside it", [&] { return isSeen(player); });
  // He is beside it now and shows again, while the piano still stands before her.
  EXPECT_FALSE(isSeen(model));
  standAt({96, 0, 0});
  waitFor("the piano", [&] { return isSeen(model); });
}

TEST_F(Weddings, beginForNobodyWhoHasLeft) {
  begin();
  expect("step 100");
  ParkService::gI().doJoin(maps::kPark, -1, Vec3(0));
  expect("wait 10 room=13");
  expect("wait 10 popup=none");
  EXPECT_EQ(looks(), before);
  // Names Lan as one of the couple, so her being in the park is what has to keep this ceremony
  // from beginning.
  const server::Reply late =
      server::ceremonyOf({Mirel::own()->ID, nam.id, server::Text::plain("Lan and Nam")}, 0);
  Message message(late.command, late.payload());
  ParkMessageHandler::gI().onMessage(message);
  expect("step 100");
  EXPECT_EQ(engine::driver().state("screen"), "GameScr");
}

}  // namespace
