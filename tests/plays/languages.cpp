// Each player reads what the server says, and its tables, in the own language.
#include "client/base/MyTT.h"
#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/tables/AchievementTable.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/JobTable.h"
#include "client/data/tables/NickNameTable.h"
#include "client/net/ParkService.h"
#include "client/shell/Main.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

namespace {

// Starts only the server. Each test calls begin() itself, because the language, and once the
// edition, must be settled before the client loads its tables.
struct Languages : Play {
  Languages() : Play(std::make_unique<server::Server>()) {}

  // Furniture, an item, a title, a recipe and an achievement.
  static std::string catalogue() {
    // expectCatalogue asks for this again and again while the tables come in, so a missing entry
    // gives a text that matches no expected list, instead of a null access.
    const GameData& data = GameData::gI();
    const auto chair = data.houseItems->getHouseItemInfo(1, 1);
    const auto clover = data.items->getItemInventoryInfo(3);
    const auto title = data.nickNames->getNickNameInfo(1);
    if (!chair || !clover || !title || data.jobs->listItemCreateJob.empty()) return "not there yet";
    return chair->name + ", " + clover->name + ", " + title->name + ", " +
           data.jobs->listItemCreateJob[0].nameItem + ", " + data.achievements->listItemThanhTuu[0].name;
  }
  size_t timesItemsWereSent() const {
    const std::string log = server->command("downloads 500");
    size_t count = 0;
    // Without ++at, find would return the same match for ever.
    for (size_t at = 0; (at = log.find("table=16", at)) != log.npos; ++at) ++count;
    return count;
  }
  std::string introduction() {
    // An open popup would lie over the profile, so it has to be gone first. The way back to
    // HouseScr at the end lets a test call this twice.
    expect("wait 20 popup=none");
    expect("step 100");
    ParkService::gI().requestProfileMirel(Mirel::own()->ID);
    expect("wait 10 screen=ProfileScr");
    const std::string text =
        expect("text /Canvas/PanelGeneral/ProfileScr/View/Default/GioiThieuBanThan/TextMesh");
    expect("tap /Canvas/PanelGeneral/ProfileScr/BtnBack");
    expect("wait 10 screen=HouseScr");
    return text;
  }
  void expectCatalogue(const std::string& names) {
    waitFor(names.c_str(), [&] { return catalogue() == names; });
    EXPECT_EQ(catalogue(), names);
  }
};

TEST_F(Languages, twoPlayersReadTheSameInTheirOwn) {
  constexpr int32_t kIceCreamSeller = 2'000'000'002;
  begin("vi");
  create("Lan");
  goTo(13);
  Bot minh("Minh");
  minh.enter(server->gamePort());
  minh.join(13);
  // Both players send the same requests to the same server, so a difference in the answers can
  // only come from their languages.
  for (GlobalService* each : {&GlobalService::gI(), &minh.global}) {
    each->actionWithNPC(kIceCreamSeller, 0, 0, 0, 0, 0);
    each->getQuest(1, 1, 1);
  }
  expect("wait 5 popup=InfoPopup");
  EXPECT_EQ(expect("text /Canvas/PanelPopup/InfoPopup/Bg/Info"),
            "Bạn ngồi xuống một chiếc ghế trước đã, rồi gọi kem nhé!");
  EXPECT_EQ(minh.wait(Cmd_Message::SERVER_POPUP).r.ReadUTF(),
            "Have a seat on one of the benches first, and then ask me again!");
  Message quest = minh.wait(Cmd_Message::GET_QUEST);
  // Four bytes stand before the title of the quest and are skipped.
  quest.r.ReadBytes(4);
  EXPECT_EQ(quest.r.ReadUTF(), "Say hello");
}

TEST_F(Languages, nothingOfTheOldOneIsLeftAfterAChange) {
  begin("en");
  create("Lan");
  // The names are joined by commas, and the achievement has one of its own: "Hello, World" is a
  // single name.
  expectCatalogue("Kitchen Chair, Lucky Clover, Newcomer, Breakfast Egg, Hello, World");
  const std::string english = introduction();
  // The language is saved before the restart, since the new start has to read it.
  MyTT::gI().saveLange(MyTT::LANGE_VIET);
  Main::gI().doRestartApp();
  expect("wait 20 screen=HouseScr");
  EXPECT_NE(introduction(), english);
  expectCatalogue("Ghế bếp, Cỏ bốn lá, Tân thủ, Trứng bữa sáng, Xin chào thế giới");

  expect("step 200");  // what was asked for is here
  // They are kept so, and not fetched again.
  const size_t fetched = timesItemsWereSent();
  nextRun();
  startClient("vi");
  expect("wait 20 screen=HouseScr");
  expectCatalogue("Ghế bếp, Cỏ bốn lá, Tân thủ, Trứng bữa sáng, Xin chào thế giới");
  EXPECT_EQ(timesItemsWereSent(), fetched);
}

TEST_F(Languages, theWorldEditionHasOthers) {
  // Comes before begin(), so that the client meets this edition from its first request on.
  server->command("edition world");
  begin("es");
  expectCatalogue("Silla de Cocina, Trébol de la Suerte, Novato, Huevo de Desayuno, Hola, Mundo");
}

}  // namespace
