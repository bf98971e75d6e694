/*
 * Plays one client, Lan, against bots on the same server, and checks how friends are asked for,
 * listed, pictured and removed. Much depends on order across separate connections: a bot waits for
 * the packet that a step of the client causes and answers it, then the client is polled until its
 * list or a window has changed. Bots ask Lan as well, and the question appears as a window or as a
 * bubble, depending on whether the asker is in view. The tests on pictures compare textures with
 * the stock portraits.
 */
#include <algorithm>

#include "client/base/maps.h"
#include "client/chat/ChatPopup2.h"
#include "client/data/portraits.h"
#include "client/net/Cmd_Message.h"
#include "client/net/ParkService.h"
#include "client/people/SubMenuChar.h"
#include "client/social/FriendList.h"
#include "client/social/ProfileImageManager.h"
#include "client/social/ProfileScr.h"
#include "client/texts/social.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Load.h"
#include "client/world/Show.h"
#include "engine/files/DataFolder.h"
#include "engine/render/Window.h"
#include "engine/resources/Library.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

const std::string kFriends = "/Canvas/PanelGeneral/ProfileScr/FriendList/",
                  kTabs = "/Canvas/PanelGeneral/ProfileScr/MenuChucNang/ListBtnTab/Content/",
                  kInfo = "/Canvas/PanelPopup/InfoPopup/Bg/";

struct Friends : Play {
  // The bot is built by its initializer before this body runs, so it can enter as soon as Lan has
  // been created.
  Friends() {
    create("Lan");
    minh.enter(server->gamePort());
  }
  void open() {
    ParkService::gI().requestProfileMirel(Mirel::own()->ID);
    expect("wait 10 screen=ProfileScr");
    expect("tap " + kTabs + "BtnTab_3");
  }
  bool isFriend() const { return FriendList::gI().checkFriend(minh.id); }
  Bot minh{"Minh"};
};

TEST_F(Friends, areFoundByNameAndHaveEachOther) {
  open();
  expect("tap " + kFriends + "Bot/InputField");
  expect("type Minh");
  expect("tap " + kFriends + "Bot/BtnSearch");
  expect("wait 5 popup=InfoPopup");
  expect("tap " + kInfo + "Bot/BtnLeft");
  // Waiting for the request here makes sure that there is one for Minh to confirm.
  Message request = minh.wait(Cmd_Message::MIREL_REQUEST_ADD_FRIEND);
  EXPECT_EQ(request.r.ReadInt(), Mirel::own()->ID);
  minh.park.confirmAddFriend(Mirel::own()->ID, true);
  expect("wait 5 text " + kInfo + "Info Minh" + MyTT::dongyketbanvoiban);
  expect("tap " + kInfo + "Bot/BtnRight");
  waitFor("the new list", [this] { return isFriend(); });
  const std::string row = kFriends + "ScrollListFriend/Content/Row 0";
  expect("wait 5 text " + row + "/TxtName Minh");
  EXPECT_EQ(expect("active " + row + "/TxtOnline"), "true");
  minh.session.close();
  waitFor("him to be away", [&] { return driver().answer("active " + row + "/TxtOnline") == "ok false"; });
  expect("tap " + row);
  expect("tap " + kFriends + "Bot/BtnInvite");
  expect("wait 10 text /Canvas/PanelPopup/QuickMsgPopup/Bg/Content Minh isn't online.");

  // Leaving the screen and coming back must show the row again, also for a friend who is away.
  expect("tap /Canvas/PanelGeneral/ProfileScr/BtnBack");
  expect("tap " + kTabs + "BtnTab_3");
  EXPECT_EQ(expect("text " + row + "/TxtName"), "Minh");
  expect("tap " + row + "/BtnChat");
  EXPECT_EQ(driver().state("screen"), "ChatScreen");
}

// Until there is a picture of them.
TEST_F(Friends, theBestAndWhoeverWasMetLookLikeABoyOrAGirl) {
  const auto looksLike = [](int32_t id, const char* who) {
    const TexturePtr shown =
        ProfileImageManager::gI().getProfileImage(id, ProfileImageManager::kSmall)->texture;
    // Textures are compared by pointer, so this relies on load() giving the very texture that the
    // image manager uses for the same path.
    for (int i = 0; i < kPortraits; ++i)
      if (shown == resources().load<Texture>(portraitPath(who, i))) return true;
    return false;
  };
  ParkService::gI().requestAddFriend(minh.id);
  minh.wait(Cmd_Message::MIREL_REQUEST_ADD_FRIEND);
  minh.park.confirmAddFriend(Mirel::own()->ID, true);
  waitFor("the new list", [this] { return isFriend(); });
  EXPECT_TRUE(looksLike(minh.id, "boy"));

  Bot hoa("Hoa"), nam("Nam");
  hoa.gender = 2;
  hoa.enter(server->gamePort());
  // Hoa has to enter before the list is asked for. Lan has not met her, so what tells a girl from
  // a boy must come with the reply.
  GlobalService::gI().getListTop(0);
  waitFor("Hoa among the best", [&] { return looksLike(hoa.id, "girl"); });

  goTo(maps::kPark);
  nam.enter(server->gamePort());
  nam.join(maps::kPark);
  const auto isHere = [&] { return Load::gI().getMirel(nam.id) != nullptr; };
  waitFor("Nam", isHere);
  nam.session.close();
  waitFor("his leaving", [&] { return !isHere(); });
  // Nam is no longer on the map, so his portrait must rest on what was remembered of him.
  EXPECT_TRUE(looksLike(nam.id, "boy"));
}

// Also of whoever was met as a stranger, and when the client begins again.
TEST_F(Friends, haveTheFacesThatWereSeenLast) {
  Bot hoa("Hoa");
  hoa.clothes = {10, 260, 213, 218, 219};
  hoa.gender = 2;
  hoa.enter(server->gamePort());
  window().resize(320, 180);  // which is drawn soon
  loop().on(Phase::Draw, [] { window().shot(); });
  const auto meet = [&](bool isDrawn) {
    goTo(maps::kPark);
    hoa.join(maps::kPark);
    waitFor("her, dressed", [&] {
      const Mirel* const who = Load::gI().getMirel(hoa.id);
      return who && who->headObj && who->body.mainPartsAreOn();
    });
    // Counts from 200 down to 1, so with isDrawn the frames at 200, 150, 100 and 50 are drawn,
    // four in all; without it none is.
    for (int frames = 200; frames > 0; --frames) loop().runFrame(isDrawn && frames % 50 == 0);
    hoa.join(maps::kBeach);
    waitFor("her to be away", [&] { return !Load::gI().getMirel(hoa.id); });
  };
  const auto faceOf = [](int32_t id) {
    return ProfileImageManager::gI().getProfileImage(id, ProfileImageManager::kSmall);
  };
  // Holds for a texture that is none of the girl portraits, which is how a seen face is told from
  // a stock one.
  const auto isSeen = [&] {
    const TexturePtr shown = faceOf(hoa.id)->texture;
    for (int i = 0; i < kPortraits; ++i)
      if (shown == resources().load<Texture>(portraitPath("girl", i))) return false;
    return true;
  };
  meet(true);
  ParkService::gI().requestAddFriend(hoa.id);
  hoa.wait(Cmd_Message::MIREL_REQUEST_ADD_FRIEND);
  hoa.park.confirmAddFriend(Mirel::own()->ID, true);
  waitFor("a friend", [&] { return FriendList::gI().checkFriend(hoa.id); });
  EXPECT_TRUE(isSeen());
  const ImagePtr shown = faceOf(hoa.id);
  constexpr int kStrangers = 200, kFirst = 5'000;
  // Asks for the ids 5000 to 5199. So many other faces must not push out the friend's, which has
  // to be the same object afterwards.
  for (int i = 0; i < kStrangers; ++i) faceOf(kFirst + i);
  EXPECT_EQ(faceOf(hoa.id), shown);
  meet(true);
  dropConnection("Lan");
  // No frame of this loop is drawn, so the face is expected from what was kept before the
  // connection dropped.
  meet(false);
  waitFor("her face", isSeen);
  const auto isKept = [&] { return DataFolder().exists("Face" + std::to_string(hoa.id) + ".bytes"); };
  EXPECT_TRUE(isKept());
  // Hoa ends the friendship, not Lan, so the file must also go when the change comes from the
  // other side.
  hoa.park.removeFriend(Mirel::own()->ID);
  waitFor("her face to leave the device", [&] { return !isKept(); });
}

TEST_F(Friends, areNotSaidToBeAskedWhoTakeNoRequests) {
  minh.global.sendPrivateSetting({true, true, true, true, true, true, true, true});
  // The setting travels on the bot's connection and the search on the client's, which have no
  // order between them. Hence finish() comes before the search.
  minh.finish();
  open();
  GlobalService::gI().searchFriend("Minh");
  expect("wait 5 text " + kInfo + "Info Minh takes no friend requests.");
}

TEST_F(Friends, whoIsThereComesFirst) {
  Bot hoa{"Hoa"};
  hoa.enter(server->gamePort());
  // Minh becomes a friend first, so his place at the front could be mere order of arrival. That
  // Hoa passes him once he leaves shows that presence decides.
  for (Bot* const each : {&minh, &hoa}) {
    each->park.requestAddFriend(Mirel::own()->ID);
    expect("wait 5 text " + kInfo + "Info " + each->name + MyTT::muonketbanvoiban);
    expect("tap " + kInfo + "Bot/BtnRight");
    waitFor("a friend", [&] { return FriendList::gI().checkFriend(each->id); });
  }
  const auto& list = FriendList::gI().friendList;
  EXPECT_EQ(list.front().name, "Minh");
  minh.session.close();
  waitFor("her before him", [&] { return list.front().name == "Hoa" && list.back().name == "Minh"; });
}

// Another list comes while the question is open.
TEST_F(Friends, theRightOneGoes) {
  open();
  expect("step 50");
  sleep(true);  // it knows of no friends
  auto& list = FriendList::gI().friendList;
  for (int32_t id : {21, 22, 23, 24, 25}) list.push_back({.id = id, .name = std::to_string(id)});
  const auto known = list;
  expect("tap " + kTabs + "BtnTab_0");
  expect("tap " + kTabs + "BtnTab_3");
  expect("tap " + kFriends + "Bot/BtnEditFriend");
  expect("tap " + kFriends + "ScrollListFriend/Content/Row 2/BtnDelete");
  expect("step 20");
  list = known;
  // Row 2 showed 23, but with 21 gone position 2 holds 24. The answer must still remove 23 and
  // leave "22 24 25 "; going by position would leave "22 23 25 ".
  std::erase_if(list, [](const Friend& each) { return each.id == 21; });
  expect("tap " + kInfo + "Bot/BtnRight");
  std::string left;
  for (const Friend& each : list) left += each.name + " ";
  EXPECT_EQ(left, "22 24 25 ");
  sleep(false);
}

// Neither the window that one is about to tap changes, nor does one stand before a race.
TEST_F(Friends, askWhoeverIsFree) {
  const auto asks = [this] {
    minh.park.requestAddFriend(Mirel::own()->ID);
    minh.park.requestChatToPlayer(Mirel::own()->ID, "Please!", "", 0);
    // The chat line is sent after the request on the same connection, so its arrival tells that
    // the request came too. Setting the count back to 0 makes the next call wait for a line of its
    // own.
    waitFor("the line behind it", [] { return std::exchange(Hud::gI().numMess, 0) > 0; });
    expect("step 50");
  };
  InfoPopup::gI().startOK("Look here");
  asks();
  EXPECT_EQ(expect("text " + kInfo + "Info"), "Look here");
  expect("tap " + kInfo + "Bot/BtnRight");
  const std::string question = "Minh" + MyTT::muonketbanvoiban;
  expect("wait 5 text " + kInfo + "Info " + question);
  // The left button declines, so Minh is still no friend and can ask again below.
  expect("tap " + kInfo + "Bot/BtnLeft");
  {
    // The question is held back as long as this object lives. It ends with the block, and the
    // window may come after that.
    const Show game{{}};
    asks();
    EXPECT_EQ(driver().state("popup"), "none");
  }
  expect("tap /Canvas/PanelGeneral/MainScr/MenuMusic/BtnMusic");  // its panel may stay open all evening
  expect("wait 5 popup=InfoPopup");
}

// Whatever covers the question, or leads elsewhere, only interrupts it.
TEST_F(Friends, areAskedUntilTheyAnswer) {
  const std::string shown = kInfo + "Info", question = "Minh" + MyTT::muonketbanvoiban;
  minh.park.requestAddFriend(Mirel::own()->ID);
  expect("wait 5 text " + shown + " " + question);
  server->command("popup 0 Your hat is worn out.");
  expect("wait 5 text " + shown + " Your hat is worn out.");
  tapOk();
  expect("wait 5 text " + shown + " " + question);
  goTo(maps::kPark);
  expect("wait 5 text " + shown + " " + question);
  expect("tap 10 10");
  EXPECT_EQ(driver().state("popup"), "InfoPopup") << "a stray tap is no answer";
  // Escape does count as an answer, namely a no: Minh is told, and the question stays away for the
  // 300 steps that follow.
  expect("key escape");
  Message told = minh.wait(Cmd_Message::SERVER_POPUP);
  // Other popups may reach the bot first, so their texts are read and dropped until the refusal
  // turns up.
  while (told.r.ReadUTF() != "Lan would rather not be friends now.")
    told = minh.wait(Cmd_Message::SERVER_POPUP);
  expect("step 300");
  EXPECT_EQ(driver().state("popup"), "none");
}

TEST_F(Friends, areAskedOtherwiseOnceTheBubbleIsGone) {
  goTo(maps::kPark);
  // Ten units from Lan puts him in the picture. The request waits until he is seen, since
  // otherwise the question could come as a window.
  minh.join(maps::kPark, Mirel::own()->GetPosition() + Vec3(10, 0, 0));
  waitFor("Minh", [this] { return SubMenuChar::whoIsSeen(minh.id) != nullptr; });
  minh.park.requestAddFriend(Mirel::own()->ID);
  waitFor("the bubble",
          [this] { return SubMenuChar::find(minh.id) && SubMenuChar::find(minh.id)->isShowMenu(); });
  EXPECT_EQ(driver().state("popup"), "none");
  // The bubble does not come along to another map, so the question, still unanswered, has to move
  // to the window.
  goTo(maps::kBeach);
  expect("wait 5 text " + kInfo + "Info Minh" + MyTT::muonketbanvoiban);
}

TEST_F(Friends, areAskedAsFromElsewhereWhereTheyAreOutOfThePicture) {
  goTo(maps::kPark);
  // Far enough off to be out of view though on the same map: getMirel() finds him, yet the
  // question comes as a window.
  minh.join(maps::kPark, {900, 0, 900});
  waitFor("Minh", [this] { return Load::gI().getMirel(minh.id) != nullptr; });
  expect("step 100");
  minh.park.requestAddFriend(Mirel::own()->ID);
  expect("wait 5 text " + kInfo + "Info Minh" + MyTT::muonketbanvoiban);
}

TEST_F(Friends, askWithABubbleWhereTheyAreSeen) {
  minh.park.requestAddFriend(Mirel::own()->ID);
  expect("wait 5 text " + kInfo + "Info Minh" + MyTT::muonketbanvoiban);
  // Declining settles the first request, so the one sent from the park is asked anew, this time by
  // a bubble.
  expect("tap " + kInfo + "Bot/BtnLeft");

  goTo(maps::kPark);
  minh.join(maps::kPark);
  waitFor("Minh", [this] { return Load::gI().getMirel(minh.id) != nullptr; });
  minh.park.requestAddFriend(Mirel::own()->ID);
  waitFor("the bubble", [this] {
    const SubMenuChar* const bubble = SubMenuChar::find(minh.id);
    return bubble && bubble->isShowMenu();
  });
  SubMenuChar::find(minh.id)->SubMenu_Click();
  // The click on the bubble is a yes, which Minh hears of through the server; Lan's own list is
  // polled separately.
  minh.wait(Cmd_Message::ADD_FRIEND);
  waitFor("the new list", [this] { return isFriend(); });

  // Her profile shows her where she stands, as she looks.
  ParkService::gI().requestProfileMirel(minh.id);
  expect("wait 10 screen=ProfileScr");
  EXPECT_EQ(ProfileScr::gI().mirelTarget()->name, "Minh");
  EXPECT_EQ(expect("text /Canvas/PanelGeneral/ProfileScr/View/Top/TxtName"), "Minh");
}

TEST_F(Friends, readWhatIsSaidAboveTheBubble) {
  goTo(maps::kPark);
  // Lan's own character carries the bubble here, so no bot has to stand in the park.
  SubMenuChar& bubble = SubMenuChar::of(*Mirel::own());
  bubble.addElementMenu(SubMenuChar::TYPE_ADD_FRIEND, 0, minh.id);
  Mirel::own()->tag.ChatPopup(5, "Shall we?");
  expect("step 50");
  const auto& all = ChatPopups::gI().chatPopups;
  // The list can hold popups that are not active, so the one showing is searched for. The
  // assertion stops the test before an end iterator would be dereferenced.
  const auto said = std::ranges::find_if(all, [](auto& each) { return each->object().active(); });
  ASSERT_NE(said, all.end());
  // Screen y grows upwards here: the lower edge of the words must lie above the upper edge of the
  // button.
  EXPECT_GT((*said)->bubble->rect()->onScreen().min.y, bubble.btn.button->rect().onScreen().max.y);
}

}  // namespace
