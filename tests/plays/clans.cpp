/*
 * Plays the life of a clan and the lists of the best, through the screens and against the server,
 * with bots as members and bystanders. Most tests tap their way through the clan screen and then
 * compare three views of the same change: the client's state, what the screen shows and what a bot
 * is told. Some feed the client directly, by cut-off messages or through a relay that answers in
 * the server's stead, to see that lists and selections survive it. The ranking is also tested by
 * itself, without client or server.
 */
#include "client/base/maps.h"
#include "client/chat/ChatScreen.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/social/ClanScr.h"
#include "client/social/Clancontroller.h"
#include "client/social/MoneyClanPopup.h"
#include "client/social/TopScr.h"
#include "client/texts/buttons.h"
#include "client/ui/display/Hud.h"
#include "client/world/CameraPlayer.h"
#include "client/world/Figure.h"
#include "client/world/Load.h"
#include "engine/core/log.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"
#include "server/Reply.h"
#include "tests/plays/Play.h"
#include "tests/plays/Relay.h"
#include "tools/Bot.h"

using namespace engine;
using namespace std::string_view_literals;
using server::Reply;

namespace {

const std::string kClan = "/Canvas/PanelOut/ClanScr/",
                  kAbout = kClan + "PanelSafe/PanelInfoClan/Info/BgInfo/";

TEST(ClanRanking, putsTheBestFirstAndKeepsNames) {
  const auto clan = [](int16_t id, std::string name, int16_t level, int16_t members, int64_t coins) {
    Clan made;
    made.idClan = id, made.nameClan = std::move(name), made.level = level, made.curMember = members;
    made.coinClan = coins;
    return made;
  };
  const auto ids = [](const ClanRanking& ranking) {
    std::string all;
    for (const Clan& each : ranking.listClan) all += std::to_string(each.idClan);
    return all;
  };
  ClanRanking ranking;
  ranking.add({clan(1, "Abc", 3, 5, 10), clan(2, "xyz", 3, 9, 0), clan(3, "CAB", 1, 1, 500)});
  ranking.sort(ClanRanking::LEVEL);
  // Clans 1 and 2 share level 3, and 2 has nine members against five, so it leads; clan 3 has
  // level 1 and comes last.
  EXPECT_EQ(ids(ranking), "213") << "of one level, more members count";
  ranking.sort(ClanRanking::COIN);
  EXPECT_EQ(ids(ranking), "312");
  // Letters match in either case and anywhere in the name, so both "CAB" and "Abc" fit. Clan 3 is
  // already in front and the order stays.
  EXPECT_TRUE(ranking.findFirst("Ab"));
  EXPECT_EQ(ids(ranking), "312");
  EXPECT_TRUE(ranking.findFirst("z"));
  // Only the clan that fits moves to the front; the others keep their order, so 312 becomes 231
  // and not a new sorting.
  EXPECT_EQ(ids(ranking), "231");
  EXPECT_FALSE(ranking.findFirst("?"));
  // Clan 3 is known already: it keeps its row and its name but takes the new coins, 7 instead of
  // 500. Clan 4 is new and goes to the end.
  ranking.add({clan(3, "other", 2, 1, 7), clan(4, "new", 1, 1, 1)});
  EXPECT_EQ(ids(ranking), "2314");
  EXPECT_EQ(ranking.listClan[1].nameClan, "CAB");
  EXPECT_EQ(ranking.listClan[1].coinClan, 7);
}

struct Clans : LastingPlay {
  Clans() { create("Lan"); }
  void open() {
    Hud::gI().doPerformButton(MyScreen::BT_FAM);
    expect("wait 5 screen=ClanScr");
  }
};

TEST_F(Clans, areFoundedGivenToAndDissolved) {
  Bot minh("Minh");
  minh.enter(server->gamePort());
  open();
  expect("tap " + kClan + "PanelSafe/MyClanScr/PanelDefault/BtnCreate");
  tapOk();
  expect("wait 5 text " + kAbout + "Info/NameFamTxt Lan's FAM");
  EXPECT_EQ(Canvas::gI().purse.money1, 30'000);
  const int16_t clan = Mirel::own()->idClan;
  EXPECT_GT(clan, 0);
  EXPECT_GE(Mirel::own()->idImgClan, 0);

  // Kind 5 asks to join. Waiting for the popup makes sure that he is a member before the gift is
  // made, so he is told of it.
  minh.global.requestClan(5, 0, clan, 0);
  minh.wait(Cmd_Message::SERVER_POPUP);
  expect("tap " + kAbout + "BtnDonate");
  for (int taps = 0; taps < 3; ++taps) expect("tap /Canvas/PanelPopup/MoneyClanPopup/Bg/Coin/BtnAdd");
  // Three taps give 300, so each adds 100.
  EXPECT_EQ(MoneyClanPopup::gI().amounts[0], 300);
  expect("tap /Canvas/PanelPopup/MoneyClanPopup/Bg/Bot/BtnRight");
  tapOk();
  EXPECT_EQ(expect("text " + kAbout + "Money/Coin/Text"), "300");
  waitFor("the balance", [] { return Canvas::gI().purse.money1 == 29'700; });
  enum { Details = 1, Line = 7, Badge };
  // Skips news of other kinds and returns the message with its kind already read, so callers go on
  // with what follows it.
  const auto toldMinh = [&](int8_t kind) {
    Message news = minh.wait(Cmd_Message::REQUEST_CLAN);
    while (news.r.ReadSByte() != kind) news = minh.wait(Cmd_Message::REQUEST_CLAN);
    return news;
  };
  const auto detailsForMinh = [&] {
    Message details = toldMinh(Details);
    details.r.ReadShort();
    return Clan::readDetails(details.r);
  };
  // The two details arrive in this order: one from his joining, before the gift, and one sent
  // because of it.
  EXPECT_EQ(detailsForMinh().coinClan, 0) << "when he came";
  EXPECT_EQ(detailsForMinh().coinClan, 300) << "without asking";
  // More than he owns and less than nothing: both have to be refused. The details asked for
  // afterwards would show either of them in the coins.
  minh.global.addMoneyToClan(4, 2'000'000, 0);
  minh.global.addMoneyToClan(4, -5, 0);
  minh.global.requestClan(1, 0, clan, 0);
  const Clan seen = detailsForMinh();
  EXPECT_EQ(seen.coinClan, 300) << "nobody gives more than they have";
  EXPECT_EQ(seen.listMember.size(), 2u);

  // Only the clan reads what is said there.
  minh.global.ChatClanGroup(7, "to all of us", 0);
  toldMinh(Line);
  const auto conversation = [] { return ChatScreen::gI().getPlayerChild(ChatScreen::ID_CLAN); };
  waitFor("the line", [&] { return conversation() != nullptr; });

  expect("tap " + kAbout + "BtnTask");
  expect("wait 5 screen=QuestSrc");
  // Kind 9 dissolves the clan, here while the tasks cover its screen. Back on the clan screen, the
  // page for those without a clan must be shown.
  GlobalService::gI().requestClan(9, 0, 0, 0);
  tapOk();
  waitFor("the end of the clan", [] { return Mirel::own()->idClan == -1; });
  expect("key escape");
  expect("wait 5 screen=ClanScr");
  EXPECT_EQ(expect("active " + kClan + "PanelSafe/MyClanScr/PanelDefault"), "true");
  // The former member is told to take the badge off, with -1 for none.
  EXPECT_EQ(toldMinh(Badge).r.ReadShort(), -1);
  ChatScreen::gI().start();
  EXPECT_FALSE(conversation()) << "nobody is there any more";
  EXPECT_EQ(Hud::gI().numMess, 0);
}

// Everybody around sees at once who belongs where.
TEST_F(Clans, showTheirBadgeOverWhoeverJoins) {
  constexpr int kSunflowers = 1, kBadge = 3, kJoin = 5, kLeave = 6;
  Bot minh("Minh"), an("An");
  for (Bot* each : {&minh, &an}) {
    each->enter(server->gamePort());
    each->join(maps::kPark);
  }
  goTo(maps::kPark);
  // False while Minh is not in sight at all, so waiting for -1 also waits for his arrival.
  const auto wears = [&](int badge) {
    const Mirel* const seen = Load::gI().getMirel(minh.id);
    return seen && seen->idImgClan == badge;
  };
  // Reads who is meant and returns the new badge. It takes one news per call, so joining and
  // leaving are checked in turn.
  const auto toldAn = [&] {
    Message news = an.wait(Cmd_Message::UPDATE_ALL_IMG_PLAYER);
    EXPECT_EQ(news.r.ReadSByte(), 1);
    EXPECT_EQ(news.r.ReadInt(), Mirel::own()->ID);
    news.r.ReadSByte();
    return news.r.ReadShort();
  };
  waitFor("Minh without a badge", [&] { return wears(-1); });

  open();
  expect("tap " + kClan + "Top/BtnRank");
  waitFor("the ranking", [] { return ClanScr::gI().ranking.listClan.size() >= 3; });
  expect("frame 2");
  const auto& clans = ClanScr::gI().ranking.listClan;
  // The row depends on how the ranking is sorted at this moment, so it is looked up instead of
  // being fixed.
  const auto row = std::ranges::find(clans, kSunflowers, &Clan::idClan) - clans.begin();
  expect("tap " + kClan + "PanelSafe/RankScr/Bg/ScrollViewClan/Content/Row " + std::to_string(row));
  expect("wait 5 active " + kAbout + "BtnJoin");
  expect("tap " + kAbout + "BtnJoin");
  tapOk();  // she is welcome
  EXPECT_EQ(toldAn(), kBadge);
  expect("tap " + kClan + "Top/BtnMyClan");
  expect("wait 5 active " + kAbout + "BtnLeave");
  EXPECT_EQ(expect("text " + kAbout + "Info/NameFamTxt"), "Sunflowers");
  expect("tap " + kAbout + "BtnLeave");
  tapOk();
  expect("wait 5 active " + kClan + "PanelSafe/MyClanScr/PanelDefault");
  EXPECT_EQ(toldAn(), -1);

  // The other direction: here the bot joins and leaves, and the client has to change the badge
  // over a figure that it already shows.
  minh.global.requestClan(kJoin, 0, kSunflowers, 0);
  waitFor("his badge", [&] { return wears(kBadge); });
  minh.global.requestClan(kLeave, 1, 0, 0);
  waitFor("no badge", [&] { return wears(-1); });
}

TEST_F(Clans, takeNoGiftsOnceTheyAreDissolved) {
  enum { Found = 0, Join = 5, Dissolve = 9 };
  Bot minh("Minh");
  minh.enter(server->gamePort());
  minh.global.requestClan(Found, 1, 0, 0);
  Message founded = minh.wait(Cmd_Message::REQUEST_CLAN);
  // Drops the kind, so that the next short, read below, is the new clan's ID.
  founded.r.ReadSByte();
  open();
  GlobalService::gI().requestClan(Join, 0, founded.r.ReadShort(), 0);
  tapOk();  // she is welcome
  expect("wait 5 active " + kAbout + "BtnDonate");
  expect("tap " + kAbout + "BtnDonate");
  expect("wait 5 popup=MoneyClanPopup");
  // The founder dissolves the clan while the player has the popup for gifts open. It must close by
  // itself, since there is nothing left to give to.
  minh.global.requestClan(Dissolve, 1, 0, 0);
  waitFor("the end of the clan", [] { return Mirel::own()->idClan == -1; });
  EXPECT_FALSE(MoneyClanPopup::gI().isCurrent());
}

TEST_F(Clans, areThereAfterARestartOfServerAndClient) {
  open();
  expect("tap " + kClan + "PanelSafe/MyClanScr/PanelDefault/BtnCreate");
  tapOk();
  expect("wait 5 text " + kAbout + "Info/NameFamTxt Lan's FAM");
  // Goes past the popup with its steps of 100. The gift also lifts the clan to rank 2, and the sum
  // must be 20.000 on the page, not twice that.
  GlobalService::gI().addMoneyToClan(4, 20'000, 0);
  expect("wait 5 popup=InfoPopup");
  expect("wait 5 text " + kAbout + "RankStar/Text 2");
  EXPECT_EQ(expect("text " + kAbout + "Money/Coin/Text"), "20.000") << "it counts once";
  // Nothing may depend on memory: after both sides start anew, the name and the coins have to come
  // from what was stored.
  restart();
  open();
  expect("wait 5 text " + kAbout + "Info/NameFamTxt Lan's FAM");
  EXPECT_EQ(expect("text " + kAbout + "Money/Coin/Text"), "20.000");
}

TEST_F(Clans, andTheBestStayAsTheyWereWhenAnAnswerIsCutOff) {
  const auto receive = [](int8_t command, Bytes payload) {
    Message message(command, std::move(payload));
    guarded("a message", [&] { GlobalMessageHandler::gI().onMessage(message); });
  };
  const auto& lists = TopScr::gI().listTopPlayer;
  waitFor("the best", [&] { return !lists.empty() && !lists[0].listPlayerTop.empty(); });
  open();
  expect("tap " + kClan + "Top/BtnRank");
  waitFor("the ranking", [] { return ClanScr::gI().ranking.listClan.size() >= 3; });
  constexpr size_t kCoins = 2;
  waitFor("the richest", [&] { return !lists[kCoins].listPlayerTop.empty(); });
  const std::string coins = lists[kCoins].listPlayerTop.front().info;
  // Three digits must follow the last dot. In "20.000" the dot stands at 2 and the length is 6, so
  // 6 - 4 fits.
  EXPECT_EQ(coins.find_last_of('.'), coins.size() - 4) << coins;
  const size_t clans = ClanScr::gI().ranking.listClan.size(), best = lists[0].listPlayerTop.size(),
               all = lists.size();
  // Each kind is sent with a single byte after it, too little for its content.
  for (const uint8_t kind : {0, 1, 2, 4, 6, 8, 9}) receive(Cmd_Message::REQUEST_CLAN, {kind, 0});
  // Announces nine clans but ends in the first one's name, which should have three letters and has
  // one. Nothing of a half-read page may enter the ranking.
  receive(Cmd_Message::REQUEST_CLAN, {2, 0, 9, 0, 0, 0, 9, 0, 1, 0, 1, 0, 3, 'C'});
  receive(Cmd_Message::REQUEST_TOP_INFO, {0, 2, 1, 0, 9});
  receive(Cmd_Message::REQUEST_TOP_INFO, {uint8_t(lists[0].ID), 0, 9, 0, 0, 0, 1, 0, 1, 'C'});
  receive(Cmd_Message::REQUEST_TOP_INFO, {77, 0, 1, 0, 0, 0, 1, 0, 1, 'C', 1, 0, 1, '5', 0});
  EXPECT_EQ(ClanScr::gI().ranking.listClan.size(), clans);
  EXPECT_EQ(lists[0].listPlayerTop.size(), best);
  EXPECT_EQ(lists.size(), all);
  EXPECT_EQ(expect("active " + kClan + "PanelSafe/RankScr"), "true");
  EXPECT_EQ(driver().state("popup"), "none");
}

TEST_F(Clans, canBeGivenToFromATemplateToo) {
  Object& page = Object::make("Page", scene().find("/Canvas"));
  page.add<Picture>();
  Object& donation = Object::make("PopupDonate", &page);
  for (const char* name : {"Coin", "Gem"}) Object::make(name, &donation).add<Label>();
  Object::make("Search", &page).add<InputField>();
  Object::make("Caption_23", &page).add<Label>();
  // Added last, because it looks for the labels and fills them as soon as it is there; the check
  // right below relies on that.
  auto& controller = page.add<Clancontroller>();
  EXPECT_EQ(page.find("Caption_23")->need<Label>().text(), MyTT::agree);
  controller.addCoin_click();
  controller.addCoin_click();
  controller.subGem_click();
  // Each click counts 10, so two clicks up and one down give "20" and "-10", joined here into one
  // string. The page lets the sum fall below zero and sends it on, as the log shows further down.
  EXPECT_EQ(controller.txtCoin->text() + controller.txtGem->text(), "20-10") << "the server decides";
  controller.DongYDonatePopup_click();
  EXPECT_FALSE(donation.activeSelf());
  waitFor("both gifts", [&] { return server->command("log 100").find("gems=-10") != std::string::npos; });
}

TEST_F(Clans, showAnswersOnlyWhereTheyWereAskedFor) {
  open();
  expect("tap " + kClan + "Top/BtnRank");
  waitFor("the ranking", [] { return ClanScr::gI().ranking.listClan.size() >= 3; });
  const std::string row = kClan + "PanelSafe/RankScr/Bg/ScrollViewClan/Content/Row 0";
  expect("frame 2");
  expect("tap " + row);
  // Leaves the ranking before the answer to the tap can arrive. The late details must not open
  // over the own clan's page.
  expect("tap " + kClan + "Top/BtnMyClan");
  expect("step 100");
  EXPECT_EQ(expect("active " + kClan + "PanelSafe/PanelInfoClan"), "false");
  // The same tap without leaving shows that the panel stayed shut because of the change of tabs
  // and not for want of an answer.
  expect("tap " + kClan + "Top/BtnRank");
  expect("tap " + row);
  expect("wait 5 active " + kClan + "PanelSafe/PanelInfoClan");
  EXPECT_EQ(expect("active " + kAbout + "BtnJoin"), "true");
  expect("tap " + kClan + "Top/BackBtn");
  EXPECT_EQ(expect("active " + kClan + "PanelSafe/RankScr"), "true");
  expect("tap " + kClan + "Top/BackBtn");
  expect("wait 5 screen=HouseScr");
}

// Of another server, which tells what it likes while one looks.
TEST_F(Clans, andTheBestMayBecomeFewer) {
  Relay relay;
  const auto tell = [&](const Reply& said) { relay.tell(said.command, said.payload()); };
  // Builds a page of the ranking with IDs from 900 on, so the same count always names the same
  // clans.
  const auto page = [](int count) {
    Reply all(Cmd_Message::REQUEST_CLAN);
    all.b(2).s(count).s(0).s(count);
    for (int i = 0; i < count; ++i)
      all.s(900 + i).s(1).u("Hoa"sv).u("Clan"sv).s(5).s(30).s(99).l(1).l(0).i(0);
    return all;
  };
  const auto details = [](int members) {
    Reply clan(Cmd_Message::REQUEST_CLAN);
    clan.b(1).s(900).s(1).u("Clan"sv).u("Hoa"sv).l(1).l(0).i(0).s(99).u().s(30).s(members);
    for (int i = 0; i < members; ++i)
      clan.i(7000 + i).u("Member"sv).b(0).i(1).i(1).l(0).l(0).i(0).z(true).u();
    return clan;
  };
  ClanScr& screen = ClanScr::gI();
  open();
  expect("tap " + kClan + "Top/BtnRank");
  waitFor("the ranking", [&] { return screen.listRank->count() >= 3; });
  // None of the 30 is known yet, so all are added. The single clan of the later page is one of
  // them and leaves the count as it is.
  const int all = screen.listRank->count() + 30;
  tell(page(30));
  EXPECT_EQ(screen.listRank->count(), all) << "a page takes no clan away";
  // From here on each request about clans is answered with these details, whatever it asked for.
  relay.says[Cmd_Message::REQUEST_CLAN] = [&](BytesView) {
    return Relay::Said{{Cmd_Message::REQUEST_CLAN, details(30).payload()}};
  };
  expect("frame 2");
  expect("tap " + kClan + "PanelSafe/RankScr/Bg/ScrollViewClan/Content/Row 0");
  expect("wait 5 text " + kAbout + "Info/NameFamTxt Clan");
  // Details without members arrive while a list of 30 is open, and row 20 must still be there to
  // scroll to.
  tell(details(0));
  screen.listMember->scrollToRow(20);
  ASSERT_TRUE(screen.listMember->cellOf(20)) << "it stays as it was";
  tell(page(1));
  expect("tap " + kClan + "Top/BackBtn");
  screen.listRank->scrollToRow(all - 1);
  EXPECT_TRUE(screen.listRank->cellOf(all - 1));
  // Now an empty page answers instead. Changing the tabs asks for the ranking anew, and as the
  // answer to that it does empty the list.
  relay.says[Cmd_Message::REQUEST_CLAN] = [&](BytesView) {
    return Relay::Said{{Cmd_Message::REQUEST_CLAN, page(0).payload()}};
  };
  for (const char* tab : {"BtnMyClan", "BtnRank"}) expect("tap " + kClan + "Top/" + tab);
  waitFor("the last one to go", [&] { return screen.listRank->count() == 0; });
  expect("key escape");
  expect("wait 5 screen=HouseScr");

  TopScr& top = TopScr::gI();
  const auto& lists = top.listTopPlayer;
  const auto areThere = [&] { return !lists.empty() && lists.back().listPlayerTop.size() > 2; };
  waitFor("the best", areThere);
  const int first = lists[0].ID;
  Hud::gI().doPerformButton(MyScreen::BT_TOPSV);
  expect("wait 5 screen=TopScr");
  top.SetTabSelect(lists.size() - 1);
  // First one list is left while the last tab is selected, so the selection points past the end;
  // then none is left at all.
  for (const int left : {1, 0}) {
    Reply fewer(Cmd_Message::REQUEST_TOP_INFO);
    fewer.b(0).b(left);
    if (left) fewer.b(first).u("The only one"sv).s(-1).s(-1);
    tell(fewer);
    // The list that stays comes without its players, so nothing is shown until they have been
    // asked for again.
    EXPECT_EQ(top.list->count(), 0);
    if (!left) break;
    waitFor("its players", areThere);
    expect("frame 30");
    expect("tap /Canvas/PanelGeneral/TopScr/Panel/BgTop/ScrollViewTab/Content/Row 2");
    EXPECT_EQ(top.mirelTarget->mirel().name, lists[0].listPlayerTop[2].name);
  }
  EXPECT_FALSE(top.mirelTarget) << "there is nobody to look at";
  expect("key escape");
  expect("wait 5 screen=HouseScr");
}

TEST_F(Clans, theBestStandWhereThePlayerStood) {
  TopScr& top = TopScr::gI();
  // Everything that the screen of the best borrows from the world: the camera's settings and the
  // place where the player stands. It is compared as a whole before and after.
  const auto looks = [] {
    const CameraPlayer& camera = *CameraPlayer::gI();
    return std::tuple(camera.currentType, camera.lockCamera, camera.canRotateCamera,
                      Mirel::playerHold().activeSelf(), Mirel::playerHold().children().size());
  };
  // A failed ASSERT leaves only this lambda, so the test itself goes on after it.
  const auto open = [&] {
    waitFor("the lists",
            [&] { return !top.listTopPlayer.empty() && !top.listTopPlayer.back().listPlayerTop.empty(); });
    expect("step 200");
    Hud::gI().doPerformButton(MyScreen::BT_TOPSV);
    expect("wait 5 screen=TopScr");
    ASSERT_TRUE(top.mirelTarget);
    EXPECT_EQ(top.mirelTarget->mirel().name, top.listTopPlayer[0].listPlayerTop[0].name);
  };
  // Lets the start settle, so that the picture taken of it is the one to come back to.
  expect("step 200");
  const auto before = looks();
  const auto isBack = [&](const char* way) {
    expect("wait 20 screen=HouseScr");
    expect("wait 20 popup=none");
    expect("step 100");
    EXPECT_FALSE(top.mirelTarget) << way;
    EXPECT_FALSE(PetManager::gI().petInfo) << way;
    EXPECT_EQ(looks(), before) << way;
  };
  open();
  top.SetIndexMirel(3);
  EXPECT_EQ(top.mirelTarget->mirel().name, top.listTopPlayer[0].listPlayerTop[3].name);
  waitFor("the pet beside", [] {
    const auto& pet = PetManager::gI().petInfo;
    return pet && pet->gameObj && pet->gameObj->active();
  });
  expect("tap /Canvas/PanelGeneral/TopScr/Panel/MenuTop/ListBtnTab/Content/BtnTab_1");
  server->command("smith 0");  // over it, and away again
  expect("wait 5 screen=UpdateDlg");
  expect("key back");
  expect("wait 5 screen=TopScr");
  EXPECT_TRUE(top.mirelTarget);
  // After another screen has covered it and gone, the second tab must still be the chosen one,
  // with its own heading.
  EXPECT_EQ(expect("text /Canvas/PanelGeneral/TopScr/Panel/BgTop/Donvi"), top.listTopPlayer[1].name);
  expect("tap /Canvas/PanelGeneral/TopScr/BtnBack");
  isBack("the back button");

  open();
  // Nobody closes the screen this time. It has to give the camera and the player's place back when
  // the connection goes, just as the button does.
  dropConnection();
  isBack("a lost connection");
}

}  // namespace
