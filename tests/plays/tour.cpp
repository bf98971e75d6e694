// Through all places and screens, while the server and another player do all that they can: nothing that is
// said goes unheard, by the client or by the server, and nothing that is asked for is missing.
#include <map>
#include <set>
#include <sstream>

#include "client/racing/RaceScr.h"
#include "client/racing/RaceService.h"
#include "client/ui/Dialog.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Popup.h"
#include "client/ui/Showcase.h"
#include "client/world/Load.h"
#include "tests/plays/Dancing.h"

using namespace engine;

namespace {

// Lines of the server's console that want words, and words that suit.
const std::multimap<std::string, std::string> kWords{
    {"action", "131"},
    {"baby", "22"},
    {"boxReady", "1"},
    {"bubble", "1001 1 5901 131"},
    {"button", "7"},
    {"clan", "Minh Hello"},
    {"colors", "255 65280"},
    {"danceKick", "Minh"},
    {"danceRooms", "2"},
    {"delay", "0"},
    {"dress", "26"},
    {"edition", "home"},
    {"find", "Minh"},
    {"forget", "sound"},
    {"form", "Who are you?"},
    {"give", "part 421"},
    {"hours", "25"},
    {"learn", "Lan 100"},
    {"lend", "422 600"},
    {"give", "item 1 2"},
    {"give", "rock 1 9"},
    {"give", "box 1"},
    {"ill", "Lan"},
    {"label", "1 5 Hello"},
    {"level", "3"},
    {"link", "https://example.org Look"},
    {"luck", "50"},
    {"marry", "Minh"},
    {"minutes", "10"},
    {"money", "1 5"},
    {"money", "4 5"},
    {"mood", "70"},
    {"pet", "4"},
    {"petfollows", "1002 20 5"},
    {"petsize", "30 20"},
    {"petsshown", "0"},
    {"petsshown", "1"},
    {"playtime", "0"},
    {"popup", "0 Hello"},
    {"popup", "1 Hello"},
    {"popup", "2 Hello"},
    {"popup", "3 Hello"},
    {"purchased", "gems Thanks"},
    {"raceKick", "Minh"},
    {"raceRooms", "1 3"},
    {"refresh", "3"},
    {"say", "Hello"},
    {"shop", "0 0 0"},
    {"shop", "1 0 0"},
    {"shop", "2 0 0"},
    {"shop", "3 1"},
    {"sky", "0 10"},
    {"sky", "1 2"},
    {"slot", "3"},
    {"smith", "0"},
    {"smith", "1"},
    {"smith", "2"},
    {"smith", "4"},
    {"statues", "3"},
    {"tabs", "1"},
    {"tabs", "2"},
    {"tabs", "3"},
    {"tabs", "4"},
    {"talk", "1001 Hello"},
    {"thing", "13 1 begins"},
    {"townhouse", "1 1"},
    {"unbutton", "7"},
    {"videoend", "Thanks"},
    {"voices", "on"},
    {"weather", "0 902 50 5"},
    {"wheelends", "Closed"},
    {"wildpet", "4 1"},
};
// These cut connections, wait for guests, or need a file.
const std::set<std::string> kTroubles{"backup", "silence",  "billing", "call",    "cut",      "dead",
                                      "drop",   "garbage",  "goodbye", "half",    "haste",    "ignore",
                                      "pass",   "patience", "sleep",   "wedding", "withhold", "wrong"};

// What goes wrong shows only as log lines beginning with "nobody ", which `unheard` gathers from
// all stops. They are compared once, at the very end, so one run names each distinct line instead
// of stopping at the first.
struct Tour : Dancing {
  Tour() {
    create("Lan");
    minh.enter(server->gamePort());
    // The mark is set last, so that what Lan's creation and Minh's entrance wrote lies before it.
    // It never moves: each call of `listen` reads the log of the whole tour again, and the set
    // makes the repeats harmless.
    log(kBegins);
  }

  static constexpr const char* kBegins = "a tour begins";
  std::set<std::string> unheard;
  // The client gets five steps and Minh's session takes in what has arrived before the log is
  // read, for a message complains only once it is handled. What Minh received is dropped, because
  // the tour judges by the log alone.
  void listen() {
    expect("step 5");
    minh.session.deliver(1000);
    minh.received.clear();
    for (const std::string& line : logSince(kBegins))
      if (line.starts_with("nobody ")) unheard.insert(line);
  }

  // The commands come from the server's own help, so a new one is tried without a change here. If
  // it needs words, they belong in `kWords`; if it would break the connection, its name belongs in
  // `kTroubles`.
  void hearServer() {
    std::istringstream help(server->command("help"));
    std::string line;
    std::getline(help, line);  // how to name a player
    while (std::getline(help, line)) {
      const std::string name = line.substr(0, line.find(' '));
      if (kTroubles.contains(name)) continue;
      std::vector<std::string> words;
      // A name can stand in `kWords` several times, even apart from each other: "give" yields four
      // rounds, for a part, an item, a rock and a box.
      for (auto [at, end] = kWords.equal_range(name); at != end; ++at) words.push_back(at->second);
      // Without this the loop below would pass over a command that takes no words. One empty
      // string makes it run once.
      if (words.empty()) words.emplace_back();
      for (const std::string& each : words) {
        // A command that throws counts as a failure but does not end the tour, so the ones after
        // it are still tried.
        try {
          server->command("to Lan " + name + " " + each);
        } catch (const std::exception& e) {
          ADD_FAILURE() << name << " " << each << ": " << e.what();
        }
        // Listening after each command lets the client handle it before the next one changes the
        // scene.
        listen();
      }
    }
  }

  // What another player does in sight of the client, and to its player.
  void act() {
    // The id and the place are read anew at each call, since the client stands somewhere else in
    // each room. Minh acts 10 units beside it along x.
    const int32_t own = Mirel::own()->ID;
    const Vec3 place = Mirel::own()->GetPosition() + Vec3(10, 0, 0);
    // These services belong to Minh, so all that follows goes out over his connection. `ask` uses
    // the client's own ones.
    GlobalService& global = minh.global;
    ParkService& park = minh.park;
    global.changeMoveOther(1);
    park.doMove(place, 0, 90);
    global.doChatPublic("Hello", ":)");
    park.doAction(131, 90);
    for (const int seat : {4, -1}) park.setAction(seat, 0, 90, {place.x, place.z});
    park.setInteract(1, own, 122, place, 90, 5, 6, place, 80);
    park.clearInteract(own);
    park.sendInvitePlayAction(1, own, 3, 0);
    global.SetActionInCar(false, minh.id, 0, place, 90);
    park.CarMove(place, 90);
    global.DoBuyModCar(GlobalService::TYPE_CAR_BUY_DECAL, 1);
    global.DoBuyModCar(GlobalService::TYPE_CAR_BUY_COLOR, 1);
    global.SetActionInCar(true, minh.id, 0, place, 90);
    park.requestUpdateCurPartItemMirel(std::array<int16_t, 2>{10, 260});
    park.requestChatToPlayer(own, "Hello", "Hello", 0);
    park.askToHome(own, 0, 0);
    park.requestAddFriend(own);
    global.sendActionPet(own, 1, 5, 90, place);
    global.clearInteractPet(own, 1, 1);
    global.sendPetMove(1, 0, 90, place);
    global.callPet(minh.id, 1, 90, place);
    global.clearFollowPet(own, 1, 1);
    for (const int pet : {0, 1}) global.changePet(pet);
    global.sendShopTrade(3, {2, 1, 10, 50, -1}, 0);
    global.sendShopTrade("Stones!");
    global.activeShopTrade();
    global.activeShopTrade();
  }
  // What the client's player wants to know and to have.
  void ask() {
    GlobalService& global = GlobalService::gI();
    ParkService& park = ParkService::gI();
    for (const int32_t id : {Mirel::own()->ID, minh.id}) park.requestProfileMirel(id);
    for (const int kind : {0, 1, 2, 3, 4}) global.getListTop(kind);
    global.reportMirelProfile(minh.id, "rude");
    global.getInfoAdminHouse(2);
    for (const int race : {0, 1}) global.getPetArenaInfo(race);
    global.getInfoTopPetRacing();
    for (const int kind : {2, 3}) global.requestClan(kind, 0, 0, 0);
    for (const int kind : {0, 4}) global.getQuest(kind, 1, 0);
    global.sendShopTrade(3, {2, 1, 10, 50, -1}, 0);
    global.sendShopTrade(4, {2, 1, 10, 50, 1}, 0);
    global.statePlayerSquid(1, Mirel::own()->ID);
    global.buyIemPet(1, 1);
    global.useIemPet(1, 1);
  }

  void dance() {
    constexpr int kShortSong = 5;
    minh.join(maps::kSquare);
    open({kShortSong, Dance::STYLE_4K, 0, Dance::MODE_NORMAL});
    goToRooms();
    // The last row is taken for the room that was just opened.
    tapRoom(FindRoomScreen::gI().Content->count() - 1);
    isInRoom();
    expect("step 200");
    act();
    for (const bool isDownloading : {true, false}) minh.park.sendStatusDownload(isDownloading, 0);
    listen();
    // What Minh did may have left windows above the button that is tapped next. Each round closes
    // at most one popup and one dialog, and does nothing when none is open.
    for (int i = 0; i < 5; ++i) closeWindow();
    expect("tap /Canvas/PanelGeneral/WaitRoomScr/Bottom/BGMusicBox/BtnPlay");
    expect("step 100");
    minhs.doStart();
    expect("wait 20 screen=DanceScr");
    // Minh reports that he has loaded only after the client has reached DanceScr. The wait below
    // also checks `match` itself, which may still be null at its first tries.
    minhs.doLoaded(1);
    waitFor("the dance",
            [] { return DanceScr::gI().match && DanceScr::gI().match->phase == DanceMatch::Phase::Playing; });
    // The same deeds once more, now that they reach the client in the middle of a dance.
    act();
    listen();
  }

  // Each request waits for the screen that the one before it leads to, and twice for popups to
  // vanish, because the next step counts on both.
  void race() {
    goTo(maps::kSquare);
    GameScr::gI().doJoin("racing");
    expect("wait 10 screen=RaceFindRoomScreen");
    expect("wait 10 popup=none");
    RaceService::gI().doCreateRoomRace("Sunday drivers", 1, "", 0);
    expect("wait 20 screen=RaceWaitingRoomScr");
    expect("wait 10 popup=none");
    expect("step 200");
    listen();
    RaceService::gI().doStartRace();
    expect("wait 20 screen=RaceScr");
    // The screen is there before the race runs. Only from here on do the 100 steps belong to the
    // race itself.
    waitFor("the start", [] { return RaceScr::gI().clock.isRun; });
    expect("step 100");
    listen();
  }

  static void closeWindow() {
    Canvas& canvas = Canvas::gI();
    if (canvas.currentPopup) canvas.currentPopup->close();
    if (canvas.currentDialog) canvas.currentDialog->done();
  }
  // Every window, with what it shows first.
  void look() {
    // Windows may put another screen in front. The one from before is made current again at the
    // end, so that the next stop begins where this one did.
    MyScreen* const here = Canvas::gI().currentScreen();
    for (const Showcase& each : Showcase::all()) {
      each.open();
      expect("frame 2");
      closeWindow();
    }
    here->SetCurrent();
    listen();
  }
};

TEST_F(Tour, leavesNothingUnheard) {
  goTo(maps::kPark);
  minh.join(maps::kPark);
  hearServer();
  // The client goes first and Minh follows, so that he is in the same room when he acts. The park
  // comes again at the end, because only the server's commands were tried there before.
  for (const int room :
       {maps::kStreet, maps::kSquare, maps::kBeach, maps::kCafe, maps::kHall, maps::kPetArena,
        maps::kWeddingGarden, maps::kTownHouses, maps::kDollsGame, maps::kPark}) {
    goTo(room);
    minh.join(room);
    act();
    listen();
    ask();
    listen();
    look();
  }
  goTo(maps::kWeddingGarden);
  GameScr::gI().doJoin("wedding2");
  arrive(maps::kFirstWedding);
  minh.park.getInfoWedding(0);
  // The next command needs both of them in one place, so it waits until the client knows Minh's
  // figure.
  waitFor("the spouse", [this] { return Load::gI().getMirel(minh.id) != nullptr; });
  // `kTroubles` keeps this command out of `hearServer`, so it has its turn here, where a guest is
  // present.
  server->command("wedding Minh");
  expect("wait 10 screen=WeddingScr");
  expect("step 100");
  race();
  dance();
  // Joined into one text, the lines are all printed when the comparison fails.
  std::string all;
  for (auto& each : unheard) all += each + '\n';
  EXPECT_EQ(all, "");
}

}  // namespace
