/*
 * Plays the life of a married couple against a running server: the client plays Lan, and Nam is a
 * bot with a line of his own. The fixture marries the two first, and open() then leads to their
 * page. Lan acts through driver commands, the partner through the bot's services, and console
 * commands bring babies, gifts and divorces. News comes over the line, so a play waits for the
 * state it needs before it goes on, and reads it from ProfileScr, Family and PetManager. Parents
 * adds three babies, whose place in the marriage's list is the index its helpers take.
 */
#include "client/family/Family.h"

#include "client/base/maps.h"
#include "client/family/MarriedView.h"
#include "client/inventory/InventoryScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/pets/MenuPet.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/shop/StoreScreen.h"
#include "client/social/ProfileImageManager.h"
#include "client/social/ProfileScr.h"
#include "client/texts/captions.h"
#include "client/texts/pets.h"
#include "client/texts/shop.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "client/world/Figure.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "engine/core/log.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Window.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

// Each path is built from the one before it, so the order has to stay: constants of one file are
// initialized from top to bottom.
const std::string kView = "/Canvas/PanelGeneral/ProfileScr/MarriedView/BgMarried/";
const std::string kList = kView + "BgBot/ScrollView/Content/", kText = kList + "Info/GioiThieu/";
// Both of the couple have to be in this action before waitForCouple() lets a play go on.
constexpr int16_t kHoldHands = 141;

// The bot is a member, so it exists before the constructor's body runs and is gone before anything
// that LastingPlay holds. It has to enter before the marriage is commanded, and tapOk() answers
// for Lan.
struct Families : LastingPlay {
  Families() {
    create("Lan");
    nam.clothes = {1, 2, 4, 6, 8};
    nam.enter(server->gamePort());
    server->command("to Lan marry Nam");
    tapOk();
  }
  // Returns only when the couple stands on the page, so that callers may tap and measure at once.
  // It needs a marriage with a partner who can be shown; without one the last wait is never met.
  void open(int32_t id) {
    ParkService::gI().requestProfileMirel(id);
    expect("wait 10 screen=ProfileScr");
    ProfileScr::gI().doActionButton(ProfileScr::MARRIAGE);
    waitForCouple();
  }
  // Looks at both halves: the character shown and the one its toPlayer points to. The pointer is
  // tested before it is followed, since it is null while there is no partner beside the character.
  void waitForCouple() {
    waitFor("the couple", [] {
      const Mirel* const shown = ProfileScr::gI().mirelTarget();
      return shown->action == kHoldHands && shown->toPlayer && shown->toPlayer->action == kHoldHands &&
             shown->toPlayer->gameObj->active();
    });
  }
  static Mirel& own() { return *Canvas::gI().mirel; }
  // Takes the bot's messages until one begins with the wanted kind. Those of other kinds are
  // dropped on the way, so news has to be asked for in the order in which it comes. The kind is
  // already read from what is returned: after marriageNews(6) the first ReadInt() gives the
  // parent's ID.
  Message marriageNews(int8_t kind) {
    while (true) {
      Message told = nam.wait(Cmd_Message::REQUEST_MARRIED_INFO);
      if (told.r.ReadSByte() == kind) return told;
    }
  }
  // Hands bytes to the client's handler as though they had come over the line; the server knows
  // nothing of them. The first byte is the kind, as in marriageNews().
  static void receive(Bytes payload) {
    Message message(Cmd_Message::REQUEST_MARRIED_INFO, std::move(payload));
    guarded("news of a marriage", [&] { GlobalMessageHandler::gI().onMessage(message); });
  }
  // May be called only while there is a marriage, since the pointer is followed without a test and
  // a divorce makes it null.
  static size_t babies() { return ProfileScr::gI().profile.marriage->listChild.size(); }

  Bot nam{"Nam"};
};

TEST_F(Families, showBothAsACoupleWithWhatTheyWrite) {
  open(own().ID);
  EXPECT_EQ(expect("text " + kView + "Top/ObjName2/Bg/Text"), "Nam");
  EXPECT_NE(expect("text " + kView + "Top/TxtDate"), "");
  EXPECT_EQ(expect("text " + kView + "Top/Slider/TxtPercent"), "Love level 1");
  expect("tap " + kText + "BtnChangeInfo");
  // The first blank ends the command's name, the second one belongs to the text. Nam reads the
  // text without the blanks at its ends, so it is trimmed on its way.
  expect("type  Two cups of tea ");
  expect("submit");
  EXPECT_EQ(marriageNews(0).r.ReadUTF(), "Two cups of tea");
  // Now the other way round: what Nam writes has to appear on the page that Lan has open already.
  nam.park.requestMarriedTextProfile("and one umbrella", 0, 0);
  expect("wait 5 text " + kText + "TextMesh and one umbrella");

  // Kept from before the choice, because the picture of the ring has to change along with the
  // title.
  const int16_t ring = ProfileScr::gI().profile.marriage->idImgRing;
  expect("tap " + kList + "Info/BtnChangeDanhHieu");
  expect("step 30");
  expect("tap /Canvas/PanelPopup/EditPopup/Bg/ScrollView/Content/Row 1");
  waitFor("the other title", [] { return ProfileScr::gI().profile.marriage->idImgAppellation == 14; });
  EXPECT_NE(ProfileScr::gI().profile.marriage->idImgRing, ring) << "each title has its own";
}

// The camera stands farther away than before one alone.
TEST_F(Families, areNotLookedAtFromWithinTheCafe) {
  goTo(maps::kCafe);
  for (const float x : {-120.f, 0.f, 60.f})
    for (const float z : {140.f, 60.f, -20.f, -60.f}) {
      // Twelve spots are tried, three by four. The player is moved before the profile is opened,
      // so that each couple and its camera are set up for the new spot.
      own().setPosition({x, 0, z});
      open(own().ID);
      // Gives the camera time to come to rest before its place is read.
      expect("step 100");
      const Vec3 eye = CameraPlayer::gI()->object().position(), place = ProfileScr::gI().figure->place();
      EXPECT_TRUE(MapPath::gI().CheckClear(place, eye)) << x << ' ' << z;
      // Twice, since the first step back leads from the marriage to the plain profile and only the
      // second one leaves it.
      expect("key escape");
      expect("key escape");
      expect("wait 10 screen=GameScr");
    }
}

// How much one sees of the two, of all that would be seen without anything else.
float seenPart(const Mirel& one) {
  // Sorts what is drawn into the couple's own renderers and those of the world. Whatever is on the
  // UI layer gets into neither list: it stays the same in all four pictures and so adds nothing to
  // the difference.
  std::vector<Renderer*> theirs, others;
  for (Renderer* each : single<Renderers>().all()) {
    const bool isTheirs =
        each->object().isBelow(*one.gameObj) || each->object().isBelow(*one.toPlayer->gameObj);
    // A shadow on the ground would vanish together with the couple and be counted as a part of
    // them. The shadows stay off afterwards.
    if (isTheirs) each->shadows = false;
    if (each->object().layer != kUiLayer) (isTheirs ? theirs : others).push_back(each);
  }
  const auto show = [](const std::vector<Renderer*>& all, bool shown) {
    for (Renderer* each : all) each->setEnabled(shown);
  };
  // Takes one picture with the couple and one without, and counts the pixels that differ. Four
  // bytes make a pixel and only the first is compared: 120 against 126 is taken as equal, 120
  // against 127 counts. The couple is switched on again at the end, as the next call needs it.
  const auto pixels = [&] {
    const Image with = window().shot();
    show(theirs, false);
    const Image without = window().shot();
    show(theirs, true);
    int count = 0;
    for (size_t i = 0; i < with.rgba.size(); i += 4) count += std::abs(with.rgba[i] - without.rgba[i]) > 6;
    return float(count);
  };
  // First as the player sees them, then with the world hidden. If 4500 pixels differ at first and
  // 6000 without the world, the result is 0.75. The couple has to be in the picture, or the
  // division has nothing below it.
  const float seen = pixels();
  show(others, false);
  const float whole = pixels();
  show(others, true);
  return seen / whole;
}

TEST_F(Families, areHiddenByNoPierNoBenchAndNoBush) {
  // Each place takes four pictures that are compared pixel by pixel; at this size one has 230,400
  // of them.
  window().resize(640, 360);
  struct Place {
    int map;
    Vec3 at;
    // The least part of the couple that has to show there, as seenPart() counts it.
    float seen;
  };
  for (const auto& [map, at, seen] : {Place{maps::kBeach, {-209, 0, -486}, 0.6f},  // they swim
                                      {maps::kStreet, {865, 0, -524}, 0.9f},
                                      {maps::kTownHouses, {354, 0, -171}, 0.9f}}) {
    goTo(map);
    own().setPosition(Load::RayCastToY(at));
    expect("step 200");
    open(own().ID);
    expect("step 150");
    EXPECT_GT(seenPart(*ProfileScr::gI().mirelTarget()), seen) << map;
    expect("key escape");
    expect("key escape");
    expect("wait 10 screen=GameScr");
  }
}

// One page of the server lets the profile below go on, the other one ends it.
TEST_F(Families, areStillTogetherBehindAPageOfTheServer) {
  // The page is opened once, before the loop, so the second round starts from the profile that the
  // first one has come back to.
  open(own().ID);
  for (const char* const page : {"to Lan roulette", "to Lan smith 1"}) {
    server->command(page);
    waitFor(page, [] { return !ProfileScr::gI().IsCurrent(); });
    expect("step 60");
    expect("key escape");
    expect("wait 10 screen=ProfileScr");
    expect("step 60");
    waitForCouple();
  }
}

// The marriage ends while a page covers the profile, hence the wait until the profile is no longer
// current. The data goes at once, but the view is looked at only after the way back: it has to be
// the default one, with nobody beside the character.
TEST_F(Families, areApartBehindAPageOfTheServerOnceTheirMarriageHasEnded) {
  for (const char* const page : {"to Lan roulette", "to Lan smith 1"}) {
    open(own().ID);
    server->command(page);
    waitFor(page, [] { return !ProfileScr::gI().IsCurrent(); });
    server->command("to Lan divorce");
    waitFor("the end", [] { return !ProfileScr::gI().profile.marriage; });
    expect("key escape");
    expect("wait 10 screen=ProfileScr");
    expect("step 60");
    EXPECT_EQ(ProfileScr::gI().typeView, ProfileScr::DEFAULT_VIEW);
    EXPECT_FALSE(ProfileScr::gI().mirelTarget()->toPlayer);
    expect("key escape");
    // The next round's open() waits for a couple, so the two have to be married again.
    server->command("to Lan marry Nam");
    tapOk();
  }
}

TEST_F(Families, portraitsShowTheCoupleWhereverTheyAre) {
  const auto portrait = [this] { return ProfileImageManager::gI().getProfileImage(nam.id, 0); };
  ParkService::gI().requestProfileMirel(own().ID);
  expect("wait 10 screen=ProfileScr");
  // Asked for before the marriage is opened, while there is only a picture that could be
  // anybody's. The wait below ends as soon as the same request gives another one.
  const ImagePtr ofAnybody = portrait();
  ProfileScr::gI().doActionButton(ProfileScr::MARRIAGE);
  waitFor("Nam's own face", [&] { return portrait() != ofAnybody; });
}

// Lan gets two babies and Nam one, of a kind that Lan has too. Only Lan's are waited for here,
// since petsOf() is asked for hers; a play that needs all three opens the page and calls
// waitForAll(3).
struct Parents : Families {
  Parents() {
    for (const char* line : {"to Lan baby 22", "to Lan baby 23", "to Nam baby 22"}) server->command(line);
    waitFor("both", [] { return PetManager::gI().petsOf(own().ID, PetManager::Kind::Babies).size() == 2; });
  }
  // The reference points into the marriage's list, so it is taken afresh after each wait: news
  // from the server may change the list. An index beyond the end throws.
  static Profile::Child& child(size_t index) {
    return ProfileScr::gI().profile.marriage->listChild.at(index);
  }
  // Null until the baby has a body that is active, so it serves both as a test and as the way to
  // the pet.
  static const Pet* standing(size_t index) {
    const Pet* const baby = Family::gI().getBaby(child(index).IDpet);
    return baby && baby->gameObj && baby->gameObj->active() ? baby : nullptr;
  }
  void waitForAll(size_t count) {
    waitFor("all babies", [count] {
      for (size_t i = 0; i < count; ++i)
        if (!standing(i)) return false;
      return true;
    });
  }
  // Counts how often the text occurs in the part of the log that the server returns. The search
  // goes on one character behind the last find.
  size_t requestsFor(const std::string& field) {
    const std::string log = server->command("log 100");
    size_t count = 0;
    for (size_t at = log.find(field); at != log.npos; at = log.find(field, at + 1)) ++count;
    return count;
  }
  static std::string cell(int index) { return kList + "Baby: " + std::to_string(index) + "/"; }
};

TEST_F(Parents, takeABabyAlongOneAtATime) {
  open(own().ID);
  ASSERT_EQ(babies(), 3);
  waitForAll(3);
  const int16_t first = child(0).IDpet;
  // IDPlayer tells with whom the baby goes; 0 means that it stays at home.
  const auto isWith = [&](int32_t id) { return child(0).IDPlayer == id; };
  ASSERT_TRUE(isWith(own().ID));
  expect("tap " + cell(0) + "Toggle");
  waitFor("nobody", [&] { return isWith(0); });
  EXPECT_FALSE(PetManager::gI().getPet(own().ID, first)->isUse) << "it stays at home";

  nam.park.requestMarriedChangeBaby(first, 1);
  waitFor("Nam", [&] { return isWith(nam.id); });
  // Nam has the baby now, so this tap must send nothing. The three requests counted below are
  // Lan's first tap, Nam's taking it and Nam's giving it back; a request from this tap would be
  // the fourth.
  expect("tap " + cell(0) + "Toggle");
  nam.park.requestMarriedChangeBaby(first, 0);
  waitFor("nobody again", [&] { return isWith(0); });
  EXPECT_EQ(requestsFor("along="), 3) << "nobody asks for a baby that goes with the other";
  expect("tap " + cell(0) + "Toggle");
  waitFor("the player", [&] { return isWith(own().ID); });
  waitFor("its joy", [&] { return standing(0)->action == 1003; });
  expect("tap /Canvas/PanelGeneral/ProfileScr/BtnBack");
  expect("wait 10 screen=HouseScr");
  waitFor("the baby behind its parent", [&] {
    const Pet* const baby = PetManager::gI().getPet(own().ID, first);
    return baby && baby->gameObj && baby->gameObj->active();
  });
}

TEST_F(Parents, feedTheOneThatIsLeftWhenTheOtherStaysAtHome) {
  constexpr int kMilk = 11;
  // Sends the main baby home, so that mainPet() below has to come up with the other one.
  ParkService::gI().requestMarriedChangeBaby(own().IDmainBaby, 0);
  GlobalService::gI().buyIemPet(kMilk, 1);
  tapOk();
  const auto& things = PetManager::gI().listItemMainChar;
  // What is used is the thing that one owns, by its ID; the number of its kind, 11, only serves to
  // find it.
  GlobalService::gI().useIemPet(std::ranges::find(things, kMilk, &PetItem::IDinfo)->ID, 1);
  waitFor("its joy", [] {
    const Pet* const baby = PetManager::gI().mainPet(own(), PetManager::Kind::Babies);
    return baby && baby->isOnAction;
  });
}

// Those of the other one have the same numbers.
TEST_F(Parents, bringTheirBabiesIntoTheNextMarriage) {
  constexpr int16_t kClap = 9;
  const int16_t before = own().IDmainBaby;
  Bot hoa("Hoa");
  hoa.enter(server->gamePort());
  // Hoa has her babies before she marries, so that two households with equal numbers meet and
  // Lan's main baby needs a new one.
  for (const char* line : {"to Hoa baby 22", "to Hoa baby 23", "to Lan divorce", "to Hoa marry Lan"})
    server->command(line);
  waitFor("its new number", [&] { return own().IDmainBaby != before; });
  const auto baby = [] { return PetManager::gI().mainPet(own(), PetManager::Kind::Babies); };
  waitFor("its body", [&] { return baby() && baby()->gameObj && baby()->gameObj->active(); });
  // Sent with the new number: the clapping comes back only if client and server mean the same baby
  // by it.
  GlobalService::gI().sendActionPet(own().ID, own().IDmainBaby, kClap, 90, baby()->GetPosition());
  waitFor("its clapping", [&] { return baby()->isOnAction; });
}

TEST_F(Parents, dressTheirBabyFromTheInventory) {
  constexpr int16_t kRomper = 604;
  const auto main = [] { return PetManager::gI().mainPet(own(), PetManager::Kind::Babies); };
  waitFor("the baby", [&] { return main() && main()->gameObj && main()->gameObj->active(); });
  expect("step 100");
  // Goes from the ring around the baby to the inventory. The button is counted from the end, the
  // last but one: with five children below the ring it is Action: 3.
  const auto chooseClothes = [&] {
    MenuPet::gI().startAt(*main());
    expect("step 2");
    const std::string ring = "/Canvas/PanelWorld/MenuPet/Fan";
    const size_t buttons = scene().find(ring)->children().size();
    expect("tap " + ring + "/Action: " + std::to_string(buttons - 2));
    expect("wait 10 screen=InventoryScr");
    waitFor("the character", [] { return ProfileScr::gI().figure && ProfileScr::gI().figure->isShown(); });
  };
  chooseClothes();
  EXPECT_EQ(UIQuickMsgPopup::toast()->content->text(), MyTT::noBabyClothes);
  expect("key escape");
  expect("wait 5 screen=ProfileScr");
  expect("key escape");
  expect("wait 5 screen=HouseScr");
  expect("step 60");
  server->command("to Lan give part " + std::to_string(kRomper));
  chooseClothes();
  const auto shown = [] { return Family::gI().getBaby(own().IDmainBaby); };
  waitFor("the baby beside it", [&] { return shown() && shown()->gameObj && shown()->gameObj->active(); });
  const std::string store = "/Canvas/PanelDialog/StoreScr/";
  expect("tap " + store + "MenuChucNang/BgStore/ScrollViewTab/Content/Row 0/BtnSuDung");
  expect("step 100");
  EXPECT_EQ(std::ranges::count(shown()->clothes.listPart, kRomper, &SeriPart::idPart), 1);
  const std::string use = store + "MenuChucNang/BgStore/ScrollViewTab/Content/Row 0/BtnSuDung/Text";
  EXPECT_EQ(expect("text " + use), MyTT::thaoRa);
  // Empties the list as if the clothes were still on their way. The caption has to follow what the
  // baby wears and not the last tap, so it changes back once the list is restored.
  const auto worn = std::exchange(shown()->clothes.listPart, {});
  expect("step 2");
  EXPECT_EQ(expect("text " + use), MyTT::sudung) << "its clothes have not come yet";
  shown()->clothes.listPart = worn;
  expect("step 2");
  EXPECT_EQ(expect("text " + use), MyTT::thaoRa);
  expect("tap " + store + "BtnBack");
  expect("wait 5 screen=ProfileScr");
  Message told = marriageNews(6);
  EXPECT_EQ(told.r.ReadInt(), own().ID);
  expect("step 60");
  expect("key escape");
  expect("wait 5 screen=HouseScr");

  chooseClothes();
  expect("wait 10 text " + use + " " + MyTT::thaoRa);
  expect("tap " + store + "MenuChucNang/BgStore/ScrollViewTab/Content/Row 0/BtnSuDung");
  expect("step 100");
  // The clothes were taken off but the store was not left, so the change has to reach Nam although
  // the line breaks.
  dropConnection("Lan");
  told = marriageNews(6);
  EXPECT_EQ(told.r.ReadInt(), own().ID) << "the line was lost";
  told.r.ReadShort();
  // After the parent and the baby come a count and, for each part, a short and an int. The int is
  // read in the loop's last clause, so that the next pass starts at the next part.
  for (int left = told.r.ReadSByte(); left > 0; --left, told.r.ReadInt())
    EXPECT_NE(told.r.ReadShort(), kRomper) << "it was taken off";

  constexpr int16_t kLittleBob = 612;  // nobody has given it to her
  const ParkService::OwnedPart wanted[]{{kRomper, own().ID}, {kLittleBob, own().ID}};
  // Asks for the same two parts each time and returns how many of them the server lets the baby
  // wear.
  const auto wears = [&] {
    ParkService::gI().requestMarriedChangeClothesBaby(own().IDmainBaby, wanted);
    told = marriageNews(6);
    told.r.ReadInt(), told.r.ReadShort();
    return int(told.r.ReadSByte());
  };
  EXPECT_EQ(wears(), 1) << "only what its parents own";
  // The part is hers now but is put up for trade at once, so the answer stays 1. After trade 4 it
  // counts as her own again, and the answer is 2.
  server->command("to Lan give part " + std::to_string(kLittleBob));
  GlobalService::gI().sendShopTrade(3, {0, kLittleBob, 1, 10, -1}, 0);
  EXPECT_EQ(wears(), 1) << "and not what they sell";
  GlobalService::gI().sendShopTrade(4, {0, kLittleBob, 1, 10, 1}, 0);
  EXPECT_EQ(wears(), 2);
}

TEST_F(Parents, seeWhatEachBabyWears) {
  constexpr int16_t kOfMain = 604, kOfOther = 603, kOfNobody = 602;
  for (const int16_t part : {kOfMain, kOfOther, kOfNobody})
    server->command("to Lan give part " + std::to_string(part));
  open(own().ID);
  const int16_t main = own().IDmainBaby;
  // Lan's second baby: not her main one, yet known to PetManager under her ID, which leaves out
  // Nam's.
  const auto other = std::ranges::find_if(
      ProfileScr::gI().profile.marriage->listChild,
      [&](const auto& each) { return each.IDpet != main && PetManager::gI().getPet(own().ID, each.IDpet); });
  for (const auto& [baby, part] : {std::pair(main, kOfMain), {other->IDpet, kOfOther}}) {
    const ParkService::OwnedPart worn[]{{part, own().ID}};
    ParkService::gI().requestMarriedChangeClothesBaby(baby, worn);
  }
  waitFor("the clothes", [] { return !Family::gI().infoBaby(kOfOther).empty(); });
  EXPECT_EQ(Family::gI().infoBaby(kOfOther), other->name);
  EXPECT_NE(Family::gI().infoBaby(kOfMain), other->name);
  EXPECT_EQ(Family::gI().infoBaby(kOfNobody), "");
}

TEST_F(Parents, playWithABabyUntilItEvolves) {
  constexpr int16_t kClap = 9;
  // Three times are enough for typeStatus 2, which is looked for below. The page is opened
  // afterwards, so that its list has the new state already.
  for (int i = 0; i < 3; ++i)
    GlobalService::gI().sendActionPet(own().ID, own().IDmainBaby, kClap, 90, Vec3(0));
  open(own().ID);
  const auto grown =
      std::ranges::find(ProfileScr::gI().profile.marriage->listChild, 2, &Profile::Child::typeStatus);
  ASSERT_NE(grown, ProfileScr::gI().profile.marriage->listChild.end());
  // Kept as an index, because the list may be filled anew when the server answers, and an iterator
  // would not outlast that.
  const size_t index = size_t(grown - ProfileScr::gI().profile.marriage->listChild.begin());
  waitForAll(3);
  const float before = child(index).size;
  // Pressed directly and not by a tap, so the row need not be scrolled into sight.
  ProfileScr::gI()
      .objMarried->find(("BgMarried/BgBot/ScrollView/Content/Baby: " + std::to_string(index)))
      ->need<BabyCs>()
      .btnUpgrade.button->click({});
  tapOk();
  waitFor("a larger baby", [&] { return child(index).size > before; });
  EXPECT_EQ(child(index).curlevel.substr(0, 7), "Level 2");
  waitFor("its light", [&] { return standing(index) && standing(index)->gameObj->find("lvUp1"); });
}

TEST_F(Parents, keepTheirPlacesWhateverTheServerTells) {
  open(own().ID);
  waitForAll(3);
  // Follows standing() without a test, so the first three babies have to stand there.
  const auto places = [] {
    std::vector<Vec3> all;
    for (size_t i = 0; i < 3; ++i) all.push_back(standing(i)->GetPosition());
    return all;
  };
  const auto before = places();
  const int16_t first = child(0).IDpet;
  // Nine letters are announced and one follows, so the reading runs beyond the end.
  receive({0, 0, 9, 'a'});                                                // a short text
  receive({3, 0, 99, 0, 0});                                              // a title that is in no table
  receive({4, 1, 0x7f, 0, 0, 0, 0, 1});                                   // a baby that they don't have
  receive({5, 0x30, 0, 0x03, 0xe7, 0, 1, 'X', 20, 0, 0, 0, 0, 0, 0, 1});  // a new one of no known kind
  server->command("to Lan baby 23");
  // Three from the start, the one called X and the one just commanded make five. X has a row but
  // its kind is unknown, so the body waited for is that of the last one.
  waitFor("the next one", [] { return babies() == 5 && standing(4); });
  EXPECT_EQ(places(), before);
  expect("active " + cell(4));

  server->command("to Nam divorce");
  expect("wait 5 active /Canvas/PanelGeneral/ProfileScr/View/Default");
  EXPECT_FALSE(ProfileScr::gI().profile.marriage);
  expect("step 50");
  const Mirel& shown = *ProfileScr::gI().mirelTarget();
  EXPECT_EQ(shown.action, shown.standAction);
  EXPECT_EQ(shown.GetPosition(), ProfileScr::gI().figure->place());
  EXPECT_FALSE(Family::gI().getBaby(first)) << "they stand there no more";
}

TEST_F(Parents, keepTheBabiesWhenTheOtherOneHasGoneForGood) {
  nam.global.deleteCurrentCharactor();
  // The answer shows that the character is deleted; only then is the profile asked for.
  nam.wait(Cmd_Message::LINK_ACCOUNT);
  ParkService::gI().requestProfileMirel(own().ID);
  expect("wait 10 screen=ProfileScr");
  // Not by open(), which would wait for a partner who can't appear any more.
  ProfileScr::gI().doActionButton(ProfileScr::MARRIAGE);
  waitForAll(3);
  for (const char* each : {"Top/Heart", "Top/ObjName2", "Top/Slider"})
    EXPECT_EQ(expect("active " + kView + each), "false") << each;
  EXPECT_EQ(child(2).IDPlayer, own().ID) << "it went with the other one";
  expect("tap " + cell(2) + "Toggle");
  waitFor("nobody", [] { return child(2).IDPlayer == 0; });
}

}  // namespace
