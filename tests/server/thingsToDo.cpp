// What there is to do: nothing leads nowhere, and nothing is paid again and again.
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

#include "client/data/tables/ItemTable.h"
#include "client/data/tables/JobTable.h"
#include "client/data/tables/ShopTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/home/FarmService.h"
#include "client/shell/Canvas.h"
#include "content/Built.h"
#include "server/Feature.h"
#include "server/Server.h"
#include "server/World.h"
#include "server/farm/farm.h"
#include "server/home/homes.h"
#include "server/social/deeds.h"
#include "tests/client/Device.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;

namespace {

// A player does what the town offers, such as crafts, quests, videos, the wheel and the farm, and
// the server's answers show that each leads somewhere and pays no more than it should. A feature
// hooked into the server copies the game's tables out of its world and adds console commands, with
// which the tests look into a purse or skip the work that leads up to a case. The tables are
// filled from a server's world, so they can be read once the fixture has one. Most steps go
// through Lan's session, and a test waits for an answer before it looks at the result.
constexpr int kForCrafts = 5, kInside = 1;

struct Tables {
  std::vector<ItemCreateJob> recipes;
  std::vector<ItemInventory> items;
  std::vector<ShopItemInfo> materials;  // for sale
};
Tables tables;
const server::Feature reader([](server::World& world) {
  // The lists are replaced and not added to, so a further server in the same process doesn't
  // double them.
  tables.recipes = readTable<JobTable::File>(world.content.table(TableId::Jobs)).items;
  tables.items = readTable<ItemTable::File>(world.content.table(TableId::Items)).items;
  for (const auto& tab : readTable<ShopTable::File>(world.content.table(TableId::Shop)).tabs)
    if (tab.info.IDshop == kForCrafts) tables.materials = tab.items;
  world.console("sofa", "", [&](engine::Arguments&) {
    // The first one online stands for Lan, who enters in the fixture before any other bot. She has
    // to be online and own a thing indoors.
    const auto& all = server::things(*world.online().front());
    return std::to_string(std::ranges::find(all, kInside, &server::HomeThing::area)->id);
  });
  world.console("harvest", "PRODUCT COUNT", [&](engine::Arguments& in) {
    // The product is read in a statement of its own, since the numbers have to be taken in the
    // order in which they were typed.
    const int product = int(in.number());
    server::farmOf(world, *world.online().front()).products[product] += int(in.number());
    return "stored";
  });
  world.console("veteran", "", [&](engine::Arguments&) {
    server::Deeds& done = server::deeds(*world.online().front());
    // The counts are set directly, past the places where a deed would be noticed, so that the
    // server finds four things achieved at once.
    done.harvests = done.fullBarns = 1, done.races = done.crafted = 10;
    return "experienced";
  });
  world.console("coins", "",
                [&](engine::Arguments&) { return std::to_string(world.online().front()->coins); });
  world.console("gems", "", [&](engine::Arguments&) { return std::to_string(world.online().front()->gems); });
});

struct ThingsToDo : Device {
  ThingsToDo() {
    // The quest test sends this same list again as a change of clothes that changes nothing.
    lan.clothes = {1, 2, 4, 6, 8};
    lan.enter(server.gamePort());
  }
  // Goes from the material's number to its item, and from the item's name to the shop's entry,
  // because the shop has numbers of its own. 0 means that either step found nothing, so the result
  // also answers yes or no.
  static int16_t forSale(int16_t material) {
    const auto item = std::ranges::find(tables.items, material, &ItemInventory::IDInfo);
    if (item == tables.items.end()) return 0;
    const auto found = std::ranges::find(tables.materials, item->name, &ShopItemInfo::name);
    return found == tables.materials.end() ? int16_t(0) : found->ID;
  }
  void buy(int16_t material) {
    lan.global.getInfoShopSupItem(2, kForCrafts, forSale(material));
    lan.wait(Cmd::SHOP_SUPITEM);
  }
  // The level that it leads to; 0: it was refused.
  int make(const ItemCreateJob& recipe) {
    // One purchase counts as five pieces: for 7 the rest goes 7, 2, -3, which makes two purchases.
    for (const auto& each : recipe.listMat)
      for (int left = each.numAdd; left > 0; left -= 5) buy(each.IDMat);
    return makeOfOwn(recipe.ID);
  }
  // Uses what is already in the bag. The level that comes back is also used as yes or no, since a
  // refusal gives 0. An extra of -1 is an empty place.
  int makeOfOwn(int16_t recipe, const std::vector<int16_t>& extras = {-1, -1, -1}) {
    lan.global.createItemJob(recipe, extras);
    while (true) {
      Message told = lan.wait(Cmd::JOB);
      // Other news about the job comes under the same command and is passed over.
      if (told.r.ReadSByte() != 3) continue;
      if (told.r.ReadSByte() != 0) return 0;
      told.r.ReadUTF(), told.r.ReadShort();
      return told.r.ReadSByte();
    }
  }

  int stateOf(int group, int quest) {
    // An answer to an earlier request would tell an old state.
    lan.received.clear();
    lan.global.getQuest(0, 0, 0);
    while (true) {
      Message told = lan.wait(Cmd::GET_QUEST);
      if (told.r.ReadSByte() != 0) continue;
      // The list has no index, so each field has to be read in its order, even of quests that
      // nobody asked about; one left out would shift all that follow.
      for (int groups = told.r.ReadSByte(); groups > 0; --groups) {
        const int id = told.r.ReadSByte();
        told.r.ReadUTF();
        for (int left = told.r.ReadShort(); left > 0; --left) {
          const int each = told.r.ReadShort();
          told.r.ReadUTF();
          const int state = told.r.ReadSByte();
          if (id == group && each == quest) return state;
        }
        // A group ends with a mark, and a text follows just when it isn't 0.
        if (told.r.ReadSByte() != 0) told.r.ReadUTF();
      }
      // The whole list was read and the quest isn't in it.
      return -1;
    }
  }

  server::Server server;
  Bot lan{"Lan"};
};

TEST_F(ThingsToDo, allThatCraftsNeedIsForSale) {
  ASSERT_FALSE(tables.recipes.empty());
  for (const ItemCreateJob& recipe : tables.recipes) {
    for (const auto& each : recipe.listMat) EXPECT_TRUE(forSale(each.IDMat)) << recipe.nameItem;
    for (const auto& each : recipe.listSub) EXPECT_TRUE(forSale(each.IDMat)) << recipe.nameItem;
  }
}

TEST_F(ThingsToDo, whatWasAchievedLongAgoIsToldInOneLine) {
  server.command("veteran");
  lan.received.clear();
  lan.global.getQuest(0, 0, 0);  // whatever is asked
  std::string told;
  while (told.find('4') == told.npos) told = lan.wait(Cmd::SERVER_POPUP).r.ReadUTF();
  lan.global.getQuest(0, 0, 0);
  while (!std::ranges::count(lan.received, Cmd::GET_QUEST, &Message::command)) lan.session.deliver(1000);
  // The end of the popup serves as its mark, whatever it says: no popup that came until the second
  // answer may end the same way.
  const std::string where = told.substr(told.size() - 12);  // the reward waits
  for (Message& each : lan.received)
    EXPECT_FALSE(each.command == Cmd::SERVER_POPUP && each.r.ReadUTF().ends_with(where));
}

TEST_F(ThingsToDo, videosPayTwentyTimesADay) {
  constexpr int kVideo = 23, kWatched = 2;
  const auto watchAll = [&] {
    for (int videos = 0; videos < 25; ++videos) {
      server.command("video");
      lan.global.sendAdmodInfo(kVideo, kWatched);
      // The container is opened for its answer alone, which comes once the server has handled the
      // video before it.
      lan.park.openContain(0);
      lan.wait(Cmd::OPEN_CONTAINER);
    }
    return server.command("gems");
  };
  EXPECT_EQ(watchAll(), "300");
  server.command("hours 24");
  // Of 25 videos a day 20 pay. The second day adds 100 gems, so that is 5 for each, and the 300 of
  // the first day are 200 from before and 100 earned.
  EXPECT_EQ(watchAll(), "400");
}

TEST_F(ThingsToDo, turnsByCloversOutliveMidnight) {
  constexpr int kClover = 1003;
  const auto turns = [&] {
    // Waiting for this answer drops older messages about the wheel, which would tell an old
    // number.
    lan.park.openContain(0);
    lan.wait(Cmd::OPEN_CONTAINER);  // behind what was told before
    server.command("roulette");
    while (true) {
      Message told = lan.wait(Cmd::ROULET);
      told.r.ReadSByte();
      if (told.r.ReadSByte() == 3) return int(told.r.ReadShort());
    }
  };
  server.command("to Lan give item 3 3");
  lan.park.useItemInventory(kClover, 3);
  lan.wait(Cmd::USE_ITEM_INVENTORY);
  EXPECT_EQ(turns(), 5 + 3);
  // Six turns use the five of the day and one clover, which leaves two clovers for the morning: 5
  // + 2. If clovers went first, three of each would be gone and only 5 would be there.
  for (int turn = 0; turn < 6; ++turn) {
    lan.global.sendRoulet();
    lan.wait(Cmd::ROULET);
  }
  server.command("hours 24");
  EXPECT_EQ(turns(), 5 + 2) << "those of the day are turned first";
}

TEST_F(ThingsToDo, aTailorGetsOnWithWhatHeCanMake) {
  constexpr int kTailor = 2;
  std::vector<ItemCreateJob> recipes;
  for (const ItemCreateJob& each : tables.recipes)
    if (each.typeJob == kTailor) recipes.push_back(each);
  // Recipes of the same level keep the order of the table, so the first one is the easiest and the
  // same in every run.
  std::ranges::stable_sort(recipes, {}, &ItemCreateJob::lvlJobRequire);
  // Jobs count from 1 in the table but from 0 in this request.
  lan.global.sendJob(1, kTailor - 1);
  int level = 1;
  for (const ItemCreateJob& next : recipes) {
    // He repeats his easiest recipe until the next is within reach. After 20 tries it goes on
    // anyway, so a recipe out of reach fails the check below instead of holding up the test.
    for (int tries = 0; level < next.lvlJobRequire && tries < 20; ++tries) level = make(recipes.front());
    // The new level is kept for the next recipe. A refusal gives 0 and so falls below what was
    // required.
    EXPECT_GE(level = make(next), next.lvlJobRequire) << next.nameItem;
  }
}

TEST_F(ThingsToDo, aCookTakesWhatTheFarmHasGiven) {
  constexpr int kCook = 1;
  constexpr int16_t kBreakfastEgg = 301, kPancakes = 302;
  lan.global.sendJob(1, kCook - 1);  // with two eggs, and flour and milk for one tower
  EXPECT_TRUE(makeOfOwn(kBreakfastEgg) && makeOfOwn(kBreakfastEgg));
  // Both eggs are gone by now. The refusal mustn't use up the flour and milk, or the pancakes
  // below would fail in spite of the new eggs.
  EXPECT_FALSE(makeOfOwn(kPancakes));
  server.command("harvest 500 2");
  // Of the two harvested eggs one goes into the pancakes and one into the breakfast, so the next
  // breakfast finds none.
  EXPECT_TRUE(makeOfOwn(kPancakes) && makeOfOwn(kBreakfastEgg));
  EXPECT_FALSE(makeOfOwn(kBreakfastEgg)) << "both are used up";
}

// A changed client would become a master with one egg and a handful of salt.
TEST_F(ThingsToDo, eachExtraGoesInOnce) {
  constexpr int kCook = 1;
  constexpr int16_t kBreakfastEgg = 301;
  lan.global.sendJob(1, kCook - 1);
  const auto recipe = std::ranges::find(tables.recipes, kBreakfastEgg, &ItemCreateJob::ID);
  const int16_t extra = recipe->listSub.front().IDMat;
  // With a hundred in the bag, the refusal can't come from a lack of them.
  server.command("give item " + std::to_string(extra) + " 100");
  EXPECT_FALSE(makeOfOwn(kBreakfastEgg, std::vector<int16_t>(100, extra)));
  // The same extra is taken when it is given once, so it was the repetition that was refused.
  EXPECT_EQ(makeOfOwn(kBreakfastEgg, {extra, -1, -1}), 1);
}

TEST_F(ThingsToDo, townspeopleAnswer) {
  // No bot plays her: the server itself has to answer for the townspeople.
  lan.global.searchFriend("Thảo Vy");
  const int32_t vy = lan.wait(Cmd::SEARCH_FRIEND).r.ReadInt();
  lan.park.requestAddFriend(vy);
  EXPECT_EQ(lan.wait(Cmd::ADD_FRIEND).r.ReadInt(), vy);
  lan.park.requestChatToPlayer(vy, "Hello!", "", 0);
  EXPECT_EQ(lan.wait(Cmd::CHAT_TO_PLAYER).r.ReadInt(), vy);
  for (int time = 0; time < 2; ++time) {  // drawn, and kept
    lan.global.getMirelProfile(vy, 0, 0);
    Message picture = lan.wait(Cmd::MIREL_PROFILE);
    picture.r.ReadShort();  // what it is, and its size
    EXPECT_EQ(picture.r.ReadInt(), vy);
    EXPECT_EQ(picture.r.ReadShort(), 1) << "the first version";
    EXPECT_GT(picture.r.ReadInt(), 1000) << "bytes";
  }
}

TEST_F(ThingsToDo, aLongWalkMakesARegular) {
  constexpr int kLongWalk = 3, kRegular = 2;
  const auto isRegular = [&] {
    Request(lan.session, Cmd::EMOTION_TAB).send();
    Message told = lan.wait(Cmd::EMOTION_TAB);
    for (int tabs = told.r.ReadShort(); tabs > 0; --tabs) told.r.ReadShort();
    bool is = false;
    // All titles are read to the end, and one match among them is enough.
    for (int titles = told.r.ReadSByte(); titles > 0; --titles) is |= told.r.ReadSByte() == kRegular;
    return is;
  };
  Canvas::gI().CLIENT_TYPE = Canvas::PARK_TYPE;
  lan.join(13);
  for (int walk = 0; walk < 100; ++walk) {
    lan.park.tellPlace({float(300 + walk % 50), 0, 60}, 0, 90);
    // She waits at every twentieth step, so the server sees several places and not just the last.
    // The way goes from 300 to 349 and then once more.
    if (walk % 20 == 0) lan.heard();  // of many moves in a row only the last counts
  }
  // Having walked far isn't enough; the title comes when she asks for the reward.
  EXPECT_FALSE(isRegular());
  Request(lan.session, Cmd::THANH_TUU).writeByte(1).writeShort(kLongWalk).send();
  lan.wait(Cmd::THANH_TUU);
  lan.received.clear();
  EXPECT_TRUE(isRegular());
}

TEST_F(ThingsToDo, questsWantMoreThanARequest) {
  constexpr int kFirstSteps = 1, kDressed = 4, kOwnPlace = 5, kAccepted = 1, kDone = 2;
  // She sends her clothes before and after accepting the quest; neither may count, as nothing
  // about them is new.
  lan.park.requestUpdateCurPartItemMirel(lan.clothes);
  for (const int quest : {kDressed, kOwnPlace}) lan.global.getQuest(2, kFirstSteps, quest);
  lan.park.requestUpdateCurPartItemMirel(lan.clothes);
  FarmService(lan.session).getInfoHouse(kInside, lan.id);  // who comes home has moved nothing yet
  EXPECT_EQ(stateOf(kFirstSteps, kDressed), kAccepted);
  EXPECT_EQ(stateOf(kFirstSteps, kOwnPlace), kAccepted);

  constexpr int16_t kLimeHoodie = 352;
  // Now she really wears something else, and below a thing in her room gets a new place. These are
  // the two steps that were missing.
  lan.park.requestUpdateCurPartItemMirel(std::vector<int16_t>{kLimeHoodie});
  Request(lan.session, Cmd::SUB_FARM)
      .writeByte(Cmd::ITEM_INSIDE_MSG)
      .writeByte(Cmd::SUB_ITEM_MOVE)
      .writeShort(std::stoi(server.command("sofa")))
      .writeShort(5)
      .writeShort(5)
      .writeShort(0)
      .send();
  EXPECT_EQ(stateOf(kFirstSteps, kDressed), kDone);
  EXPECT_EQ(stateOf(kFirstSteps, kOwnPlace), kDone);
}

TEST_F(ThingsToDo, aCraftHasToSucceedForItsQuest) {
  constexpr int kExplore = 3, kCraft = 3, kAccepted = 1, kDone = 2, kTailor = 2;
  // The first tailor's recipe in the table will do, as any craft counts here.
  const auto handkerchief = std::ranges::find(tables.recipes, kTailor, &ItemCreateJob::typeJob);
  lan.global.getQuest(2, kExplore, kCraft);
  // The request reaches the server but can't succeed without the job, so the quest has to stay
  // accepted.
  lan.global.createItemJob(handkerchief->ID, std::array<int16_t, 3>{-1, -1, -1});  // it isn't learned yet
  EXPECT_EQ(stateOf(kExplore, kCraft), kAccepted);
  lan.global.sendJob(1, kTailor - 1);
  // The same recipe with the job learned and the materials bought is what completes it.
  make(*handkerchief);
  EXPECT_EQ(stateOf(kExplore, kCraft), kDone);
}

TEST_F(ThingsToDo, dailyQuestsArePaidOnceADay) {
  constexpr int kDaily = 2, kFeeling = 3, kReset = 4, kWave = 100, kPaid = 120;
  const int before = std::stoi(server.command("coins"));
  for (int time = 0; time < 2; ++time) {
    lan.global.getQuest(2, kDaily, kFeeling);
    lan.park.doAction(kWave, 0);
    lan.global.getQuest(kReset, kDaily, 0);  // what is done and not taken yet is paid
    lan.letAnswer();
  }
  // Each wait goes on behind the popup found before, so the three have to come in this order: the
  // quest, its reward, and the refusal of the second round.
  for (const char* const told : {"Show a feeling", "120 coins, Cotton", "once a day"})
    EXPECT_NE(lan.wait(Cmd::SERVER_POPUP).r.ReadUTF().find(told), std::string::npos) << told;
  // Two rounds were played, but the purse has grown by a single reward.
  EXPECT_EQ(std::stoi(server.command("coins")), before + kPaid);
}

TEST_F(ThingsToDo, dailyQuestsComeAgainOnTheNextDay) {
  // The order gives the numbers 0 to 3 that the server sends as states.
  enum { kOpen, kAccepted, kDone, kRewarded };
  constexpr int kFirstSteps = 1, kDressed = 4, kDaily = 2, kSmallTalk = 1, kFeeling = 3, kWave = 100,
                kPaid = 120;
  // One and the same request moves a quest on: from open to accepted, and from done to rewarded.
  const auto change = [&](int group, int quest) {
    lan.global.getQuest(2, group, quest);
    lan.wait(Cmd::GET_QUEST);
  };
  const auto showFeeling = [&] {
    change(kDaily, kFeeling);
    lan.park.doAction(kWave, 0);
    EXPECT_EQ(stateOf(kDaily, kFeeling), kDone);
    change(kDaily, kFeeling);
    EXPECT_EQ(stateOf(kDaily, kFeeling), kRewarded);
  };
  // Three cases are prepared for the next day: a daily quest that is merely begun, one that is
  // rewarded, and a quest that exists once.
  change(kDaily, kSmallTalk);
  change(kFirstSteps, kDressed);
  lan.park.requestUpdateCurPartItemMirel(std::vector<int16_t>{352});
  EXPECT_EQ(stateOf(kFirstSteps, kDressed), kDone);
  change(kFirstSteps, kDressed);
  // Read after the first steps were rewarded, so that just the two daily rewards count: 2 * 120 =
  // 240.
  const int before = std::stoi(server.command("coins"));
  showFeeling();
  server.command("hours 25");
  EXPECT_EQ(stateOf(kDaily, kFeeling), kOpen);
  EXPECT_EQ(stateOf(kDaily, kSmallTalk), kAccepted) << "what is begun goes on";
  EXPECT_EQ(stateOf(kFirstSteps, kDressed), kRewarded) << "only once";
  showFeeling();
  EXPECT_EQ(std::stoi(server.command("coins")), before + 2 * kPaid);
}

// Each is done twice: with a purse that holds no more, and when there is room again.
TEST_F(ThingsToDo, whoHasNoRoomForMoneyKeepsWhatHeGivesForIt) {
  constexpr int kBagOfCoins = 1007, kStone = 2, kOffer = 3, kBuy = 6, kWave = 100, kReadyBag = 4, kDaily = 2,
                kFeeling = 3;
  constexpr int16_t kEggs = 500;
  // The quest is done here but its reward isn't taken, so that taking it can be one of the ways
  // below.
  lan.global.getQuest(2, kDaily, kFeeling);
  lan.park.doAction(kWave, 0);
  Bot minh("Minh");
  minh.enter(server.gamePort());
  for (Bot* const each : {&lan, &minh}) {
    FarmService(each->session).getInfoHouse(kInside, lan.id);
    each->wait(Cmd::GET_INFO_HOUSE);
  }
  StallItem stones{kStone, 1, 10, 50, 1};
  lan.global.sendShopTrade(kOffer, stones, 0);
  lan.global.activeShopTrade();
  // A fee that was taken later would make room in the full purse and spoil the sums.
  lan.finish();  // the fee is paid
  server.command("harvest 500 2");
  server.command("to Lan give box 6");
  server.command("to Lan boxReady " + std::to_string(kReadyBag));
  FarmService farm(lan.session);
  const int sofa = std::stoi(server.command("sofa"));
  // The name is told when a check fails. Each action runs twice, so whatever it gives away has to
  // be there for the second time too: the two eggs stored above are enough for one sale.
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"a bag of coins", [&] { lan.park.useItemInventory(kBagOfCoins, 1); }},
      {"a paper bag", [&] { lan.global.openGift(0, kReadyBag); }},
      {"the harvest",
       [&] {
         farm.sellProduct(std::vector<FarmService::Product>{{kEggs, 2}});
       }},
      {"a sofa", [&] { farm.SellItem(sofa, kInside, false); }},
      {"a quest", [&] { lan.global.getQuest(2, kDaily, kFeeling); }},
      {"a card", [&] { lan.park.addMoneyCard(2, "SERIAL", "12345678"); }},
      {"a turn of the wheel", [&] { server.command("slot 0"), lan.global.sendRoulet(); }},
      {"stones on the stall", [&] { minh.global.sendShopTrade(kBuy, stones, lan.id); }},
  };
  const auto coins = [&] {
    // Both lines have to be through, because the last way is asked for by Minh and pays Lan.
    lan.finish();
    minh.finish();
    return std::stoi(server.command("coins"));
  };
  for (auto& [what, act] : ways) {
    // The amount is added and stops at the largest 32-bit number, so the purse is full whatever
    // the way before has left in it.
    server.command("to Lan money 1 2147483647");
    act();
    EXPECT_EQ(coins(), 2147483647) << what;
    // A million less makes room: 2147483647 - 1000000 = 2146483647. The exact sum also shows that
    // the refused payment doesn't come in late.
    server.command("to Lan money 1 -1000000");
    EXPECT_EQ(coins(), 2146483647);
    // This can pay only if the first attempt has taken nothing from him.
    act();
    EXPECT_GT(coins(), 2146483647) << what;
  }
}

TEST_F(ThingsToDo, whoComesBackIsToldOnceOfAReadyBox) {
  constexpr int kPaperBag = 1;
  lan.global.getQuest(2, 1, 1);  // newcomers are told more
  lan.global.openGift(0, kPaperBag);
  lan.wait(Cmd::OPEN_GIFT);
  const auto news = [&] {
    // He comes in under the same name as the player who opened the bag, so the news of that player
    // is told to him.
    Bot back("Lan");
    back.enter(server.gamePort());
    // This popup marks the end of what is told on entering. It is added to the text as well, so no
    // news at all reads "end" and a line break.
    server.command("to Lan popup 1 end");
    std::string all;
    for (std::string text; text != "end"; all += text + "\n") text = back.wait(Cmd::SERVER_POPUP).r.ReadUTF();
    return all;
  };
  EXPECT_EQ(news(), "end\n") << "it needs a minute";
  server.command("hours 1");
  // The first return after the hour tells of the box, and that return uses the news up for the
  // next one.
  EXPECT_NE(news().find("Ready to open: Paper Bag"), std::string::npos);
  EXPECT_EQ(news(), "end\n");
}

}  // namespace
