/*
 * Holds one small hand-written sample for each table format and runs them all through the same two
 * tests. A sample is decoded into bytes, read into the table's File type and written again, which
 * must give the same bytes; then it is installed, and its check looks at the finished records
 * through GameData. The rewrite guards the layout, while the check guards what installing makes of
 * it: records joined by id, scaled numbers, and entries that are left out. The second test cuts
 * each sample at every length and expects nearly all the pieces to be refused.
 */
#include <functional>

#include "client/data/tables/AchievementTable.h"
#include "client/data/tables/ActionTable.h"
#include "client/data/tables/AnimTable.h"
#include "client/data/tables/CarStyleTable.h"
#include "client/data/tables/EmotionTable.h"
#include "client/data/tables/GiftTable.h"
#include "client/data/tables/HashtagTable.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/JobTable.h"
#include "client/data/tables/NickNameTable.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/PetTable.h"
#include "client/data/tables/ProductTable.h"
#include "client/data/tables/RaceCarTable.h"
#include "client/data/tables/ShopTable.h"
#include "client/data/tables/SongTable.h"
#include "client/data/tables/SuportShopTable.h"
#include "client/data/tables/TreeTable.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/data/tables/files.h"
#include "tests/client/Catalogue.h"

namespace {

// Pairs a sample with the two things that depend on its table, so that the tests can loop over all
// formats without knowing a File type.
struct Case {
  TableId id;
  std::string bytes;
  // Reads and writes the bytes again without touching any GameData, so a record that installing
  // would drop must still survive here.
  Bytes (*rewrite)(BytesView);
  std::function<void(const GameData&)> check;
};

// File appears in no parameter, so the caller has to name it. The lambda captures nothing and
// therefore converts to the plain pointer in Case, with File fixed inside it; a capture would
// break that conversion.
template <class File>
Case of(TableId id, std::string bytes, std::function<void(const GameData&)> check) {
  return {id, std::move(bytes), [](BytesView bytes) { return writeTable(readTable<File>(bytes)); }, check};
}

// Eight four-byte prices with different values, so that a swapped or skipped one shows in the
// check. The blank at the end keeps the last group apart from the digits that are appended to it.
const std::string kPrices = "00000001 00000002 00000003 00000004 00000005 00000006 00000007 00000008 ";

const Case kCases[] = {
    of<PartTable::File>(
        TableId::Parts,
        "0002"
        "0005 'Áo' 03 01 02 00 " +
            kPrices +
            "0190 0007 02 02 FF 09 04 05 06 07 08 0A"
            "0006 'Mũ' 02 02 63 01 " +
            kPrices +
            "270F 0008 00 00"
            "0001 0005 01F4 0003"
            "0001 0005 02 07 08"
            "0001 0006 0011 0012"
            "0001 0005 0055"
            "0001 0005 'warm'",
        [](const GameData& data) {
          const auto shirt = data.parts->getPart(5), hat = data.parts->getPart(6);
          EXPECT_EQ(shirt->name, "Áo");
          EXPECT_EQ(shirt->zOrder, ItemPart::AO);
          EXPECT_EQ(shirt->gender, 1);
          EXPECT_EQ(shirt->shop, 2);
          // The shirt has 00 in this place and the hat 01; the hat's 63 just before it is its
          // shop.
          EXPECT_EQ(hat->moneytype, 1);
          EXPECT_EQ(shirt->price, (std::array<int32_t, 8>{1, 2, 3, 4, 5, 6, 7, 8}));
          EXPECT_EQ(shirt->idData, 400);
          // Not part of the shirt's own record. Five more sections follow the two parts, each with
          // its own count and naming parts by id; the first says 0005 01F4, which puts 500 into
          // part 5.
          EXPECT_EQ(shirt->idPart2, 500);
          EXPECT_EQ(shirt->typeInfo, ItemPart::HOT);
          // An id of FF ends its entry at once: the first of the two particles is this single
          // byte, and the 09 after it already begins the second, whose seven bytes run up to 0A.
          // Reading seven bytes for the first as well would shift everything behind it.
          EXPECT_EQ(shirt->partical[0].ID, -1);
          EXPECT_EQ(shirt->partical[1].ID, 9);
          EXPECT_EQ(shirt->partical[1].IDImg, 4);
          EXPECT_EQ(shirt->partical[1].count, 10);
          EXPECT_EQ(shirt->actionPart, 0x55);
          EXPECT_EQ(shirt->infoMore, "warm");
          // The hat is missing from the section that sets this value, so it shows the default and
          // not something read.
          EXPECT_EQ(hat->idPart2, -1);
          EXPECT_EQ(data.parts->listClothesPart.find(5)->listType, (std::vector<int8_t>{7, 8}));
          EXPECT_EQ(data.parts->GetFaceInfoPart(6)->IDface, 0x11);
          EXPECT_EQ(data.parts->GetFaceInfoPart(6)->IDtextureFace, 0x12);
        }),
    of<AnimTable::File>(TableId::Animations, "0002 'b@wave' 0007 'g@wave' 0008 01 00000064 02 000000C8",
                        [](const GameData& data) {
                          const auto wave = data.anims->getAnimInfo("g@wave");
                          EXPECT_EQ(wave->versionNew, 8);
                          // Names and versions come first for both animations; types and sizes
                          // follow as a second run in the same order. The second pair, 02 and C8,
                          // therefore belongs to the second name, and mixing up the order would
                          // give this one 1 and 100.
                          EXPECT_EQ(wave->TypeData, 2);
                          EXPECT_EQ(wave->sizeData, 200);
                          EXPECT_EQ(wave->Type, IconPartInfo::TYPE_ANIM);
                        }),
    of<SongTable::File>(TableId::Songs, "0001 0007 0002 0003 0002 0007 0009",
                        [](const GameData& data) {
                          EXPECT_EQ(data.songs->getMusicInfo(7)->version, 2);
                          EXPECT_EQ(data.songs->getMusicInfo(7)->versionInfo, 3);
                          // The list stands on its own after the songs and may name an id, here 9,
                          // that has no song record in the sample.
                          EXPECT_EQ(data.songs->listBasicMusic, (std::vector<int16_t>{7, 9}));
                        }),
    of<ParticleTable::File>(
        TableId::Particles, "0001 0064 0002",
        [](const GameData& data) { EXPECT_EQ(data.particles->getParticalInfo(100)->versionNew, 2); }),
    of<IconTables::FaceTextures>(TableId::FaceTextures, "0001 0064 0002",
                                 [](const GameData& data) {
                                   const auto face = data.icons->getTextureFaceInfo(100);
                                   EXPECT_EQ(face->version, 2);
                                   EXPECT_EQ(face->Type, IconPartInfo::TYPE_TEXTURE_FACE);
                                 }),
    of<TreeTable::File>(TableId::Trees, "01 07 'Lúa' 00000064 0000003C 0008 0009 000A 000B 02 000C 00000001",
                        [](const GameData& data) {
                          // Trees have one byte for the count and one for the id, where the
                          // formats above use two bytes for each.
                          const auto tree = data.trees->getTreeInfo(7);
                          EXPECT_EQ(tree->name, "Lúa");
                          EXPECT_EQ(tree->price, 100);
                          EXPECT_EQ(tree->lifeTime, 60);
                          EXPECT_EQ(tree->IDProduct, 8);
                          EXPECT_EQ(tree->productCount, 9);
                          EXPECT_EQ(tree->IDIcon, 10);
                          EXPECT_EQ(tree->IDModel, 11);
                          EXPECT_EQ(tree->LV, 2);
                          EXPECT_EQ(tree->XP, 12);
                          EXPECT_EQ(tree->price2, 1);
                        }),
    of<ProductTable::File>(TableId::Products, "0002 01F3 'Rice' 00000005 0003 01F4 'Egg' 00000006 0004",
                           [](const GameData& data) {
                             // The tab is not in the bytes but follows from the id: 499 falls into
                             // tab 0 and 500 into tab 1, so the two products stand on either side
                             // of the boundary.
                             EXPECT_EQ(data.products->getProductInfo(499)->Tab, 0);
                             const auto egg = data.products->getProductInfo(500);
                             EXPECT_EQ(egg->Tab, 1);
                             EXPECT_EQ(egg->price, 6);
                             EXPECT_EQ(egg->IDIcon, 4);
                           }),
    of<HouseItemTable::File>(
        TableId::HouseItems,
        "0001 0001 'Fence' 00000064 00000002 0003 0004 05 06 07 08 FF"
        "0001 0001 'Chair' 000000C8 00000003 0005 0006 01 01 02 01 09"
        "0001 0001 03 00000032"
        "0001 0001 01 0000003C"
        "0001 0064 'Hen' 01 0000000A 000B 000C 04 0A 14 05 0000003C 00000E10 01F4 0065 0003 0007"
        "0001 0065 'Corn' 'For hens' 01 0000000F 0010"
        "01 00",
        [](const GameData& data) {
          const HouseItemTable& table = *data.houseItems;
          // Both items have the id 1. They come from two separate sections, and only the second
          // argument tells them apart: 2 finds the fence and 1 the chair. A lookup by id alone
          // would mix them up.
          const auto fence = table.getHouseItemInfo(1, 2), chair = table.getHouseItemInfo(1, 1);
          EXPECT_EQ(fence->name, "Fence");
          EXPECT_EQ(fence->KindInOut, HouseItemInfo::KIND_OUTSIDE);
          EXPECT_EQ(fence->action, -1);
          // Sale prices follow in two later sections, in the same order as the item sections: 32
          // (50) for the fence, then 3C (60) for the chair. As both ids are 1, that order is what
          // keeps them apart.
          EXPECT_EQ(fence->priceSale, 50);
          EXPECT_EQ(chair->price, 200);
          EXPECT_EQ(chair->price2, 3);
          EXPECT_EQ(chair->IDModel, 6);
          EXPECT_EQ(chair->type, 2);
          EXPECT_EQ(chair->tab, HouseItemInfo::GHE);
          EXPECT_EQ(chair->typeInfo, 1);
          EXPECT_EQ(chair->priceSale, 60);
          EXPECT_EQ(table.getHouseItemInfo(1, 3), nullptr);

          const auto hen = table.listStableInfo.find(100);
          EXPECT_EQ(hen->money, 10);
          EXPECT_EQ(hen->maxSize, 4);
          // Stored as the byte 0A and scaled on reading, unlike the 14 after it, which stays 20.
          // Writing has to undo the scaling exactly to get the same byte back.
          EXPECT_EQ(hen->vPet, 0.5f);
          EXPECT_EQ(hen->distanceMove, 20);
          EXPECT_EQ(hen->timeEatGrow, 5);
          EXPECT_EQ(hen->timeHarvest, 60);
          EXPECT_EQ(hen->timeExp, 3600);
          // Leads to the corn below, whose id is 65 in hex, or 101.
          EXPECT_EQ(hen->IDfood, 101);
          EXPECT_EQ(hen->exp, 7);
          const auto corn = table.listStableFoodInfo.find(101);
          EXPECT_EQ(corn->info, "For hens");
          EXPECT_EQ(corn->price2, 15);
          EXPECT_EQ(corn->tab, HouseItemInfo::STABLE_FOOD);
          // The last two bytes are flags for the whole table and belong to no item.
          EXPECT_TRUE(table.ownerCanHeal);
          EXPECT_FALSE(table.ownerCanBuff);
        }),
    of<ActionTable::File>(TableId::Actions,
                          "0001 'Wave' 0007 04 'wave' 0008 01 '1' 0009 000A 000B 'bow' FF 01 00000064"
                          "0000000C 0000000D 000E 000F 0010"
                          "0001 0007 00000011",
                          [](const GameData& data) {
                            const auto wave = data.actions->getActionInfo(7);
                            EXPECT_EQ(wave->type, ActionInfo::Type_Anim);
                            EXPECT_EQ(wave->IDAnim, "wave");
                            EXPECT_EQ(wave->IDIcon, 8);
                            EXPECT_EQ(wave->loop, 1);
                            EXPECT_EQ(wave->checkGender, "1");
                            EXPECT_EQ(wave->IDParticle, 9);
                            EXPECT_EQ(wave->IDTextureBefore, 10);
                            EXPECT_EQ(wave->IDTextureAfter, 11);
                            EXPECT_EQ(wave->IDAnim2, "bow");
                            EXPECT_EQ(wave->IDAnimParticle, -1);
                            EXPECT_EQ(wave->price, 100);
                            // From here on the values come from a second run behind the main
                            // records, where these two textures take four bytes each instead of
                            // two.
                            EXPECT_EQ(wave->IDTextureBefore2, 12);
                            EXPECT_EQ(wave->IDTextureAfter2, 13);
                            EXPECT_EQ(wave->IDActionMove, 14);
                            // Stored in tenths: 000F is 15 and reads as 1.5.
                            EXPECT_EQ(wave->actionSpeed, 1.5f);
                            EXPECT_EQ(wave->imgVersion, 16);
                            // Comes from the last section, which names its action by id: 0007,
                            // then 11 in hex.
                            EXPECT_EQ(wave->IDParticleNew, 17);
                          }),
    of<ItemTable::File>(TableId::Items, "0001 0007 02 0008 0009 ' Box ' 'Opens' 'Open it?'",
                        [](const GameData& data) {
                          const auto box = data.items->getItemInventoryInfo(7);
                          EXPECT_EQ(box->type, ItemInventory::GIFT_OPEN);
                          EXPECT_EQ(box->IDModel, 9);
                          EXPECT_EQ(box->name, " Box ") << "these names keep their spaces";
                          EXPECT_EQ(box->askQuestion, "Open it?");
                        }),
    of<EmotionTable::File>(TableId::Emoticons,
                           "02 0003 01 'Love' 01 00000064 0004 0005 0006 0001 0007 ':x' '#x' 02 'Kiss' 0008"
                           "0004 02 'Empty' 00 00000000 0000 0000 0000 0000",
                           [](const GameData& data) {
                             const auto tab = data.emotions->getEmotionTab(3);
                             EXPECT_EQ(tab->money, 100);
                             EXPECT_EQ(tab->idSound, 4);
                             EXPECT_EQ(tab->idImgTab, 6);
                             EXPECT_EQ(tab->listEmotionID, (std::vector<int16_t>{7}));
                             const auto kiss = data.emotions->getEmotionInfo(7);
                             EXPECT_EQ(kiss->DeviceKey, ":x");
                             EXPECT_EQ(kiss->keyPass, "#x");
                             EXPECT_EQ(kiss->type, EmotionTab::STICKER);
                             // An emotion's record does not say where it belongs; the tab id is
                             // taken from the tab that encloses it. The same nesting fills the
                             // tab's listEmotionID.
                             EXPECT_EQ(kiss->tabID, 3);
                             EXPECT_EQ(kiss->frame, 2);
                             EXPECT_EQ(kiss->IDImage, 8);
                             // The second tab has a count of zero and cannot be found once
                             // installed, yet its bytes must come back in the rewrite. The File
                             // type therefore keeps it, and only installing leaves it out.
                             EXPECT_EQ(data.emotions->getEmotionTab(4), nullptr);
                           }),
    of<ShopTable::File>(
        TableId::Shop,
        "01 07 0008 'Food' 0001 0009 000A 'Tea' 'Hot' 01 0005 '7 days' 02 01 00000064 'Buy it?'",
        [](const GameData& data) {
          const auto tab = data.shops->getShopItemTab(7);
          EXPECT_EQ(tab->NameShop, "Food");
          EXPECT_EQ(tab->countItem, 1);
          EXPECT_EQ(tab->listItem, (std::vector<int16_t>{9}));
          const auto tea = data.shops->getShopItemInfo(9);
          EXPECT_EQ(tea->countItem, 5);
          EXPECT_EQ(tea->timeUse, "7 days");
          EXPECT_EQ(tea->typeInfo, 2);
          EXPECT_EQ(tea->moneyType, 1);
          EXPECT_EQ(tea->money, 100);
          EXPECT_EQ(tea->utfBuyItem, "Buy it?");
          // Tab ids take one byte in the file. The lookup must compare the whole number: 263 cut
          // down to a byte would be 7 and would wrongly find this tab.
          EXPECT_EQ(data.shops->getShopItemTab(7 + 256), nullptr);
        }),
    of<NickNameTable::File>(TableId::Nicknames, "01 07 'King' 0064 03 00C8 02",
                            [](const GameData& data) {
                              const auto king = data.nickNames->getNickNameInfo(7);
                              EXPECT_EQ(king->IDImageInfo, 100);
                              EXPECT_EQ(king->countFrameImageInfo, 3);
                              EXPECT_EQ(king->IDImageName, 200);
                            }),
    of<SuportShopTable::File>(TableId::SupportShops,
                              "01 05 'Buy' 01 0001 0002 0003 01 00 0001 0009 000A 'Seed' 'Grows' 01 0005 '' "
                              "02 01 00000064 00000032 'Sure?' 01",
                              [](const GameData& data) {
                                const auto shop = data.suportShops->getSuportShopInfo(5);
                                EXPECT_EQ(shop->nameButton, "Buy");
                                const SuportTabItem& tab = shop->listTab.at(0);
                                EXPECT_EQ(tab.idImgTabFocus, 3);
                                EXPECT_TRUE(tab.isMultiSelect);
                                EXPECT_FALSE(tab.isForceSelect);
                                const auto seed = data.suportShops->findSuportItem(9);
                                // Compares the pointers, not the contents: the lookup by id and
                                // the tab's list must share the same item.
                                EXPECT_EQ(seed, tab.listItem.at(0)) << "one record for both";
                                EXPECT_EQ(seed->money, 100);
                                EXPECT_EQ(seed->SaleOffMoney, 50);
                                EXPECT_TRUE(seed->isMultiBuy);
                              }),
    of<UpgradeTable::File>(TableId::Upgrades,
                           "03 03 04 03"
                           "0002 0001 'Ruby' 'Red' 0002 00000064 FFFFFFFF 01 0000000A 0000000B 0007 0008 0009"
                           "0002 'Glue' '' 0003 00000001 00000002 03"
                           "0001 0001 00000064 00000065 00000032 01 0002 0005"
                           "0001 0011 0012 00000066 00000067 00000033 01 0002 0006"
                           "0002 0009 00 000A 01 02 03 04 05 0008 01",
                           [](const GameData& data) {
                             const UpgradeTable& table = *data.upgrades;
                             const auto ruby = table.getMaterialUpdateInfo(1);
                             EXPECT_EQ(ruby->idImg, 2);
                             EXPECT_EQ(ruby->priceXu, 100);
                             // FFFFFFFF is -1, so this price is signed. The byte behind the two
                             // prices decides how the record goes on: Ruby has 01 and five more
                             // values, while Glue has 03 and ends there.
                             EXPECT_EQ(ruby->priceGem, -1);
                             EXPECT_EQ(ruby->priceGemGhep, 11);
                             EXPECT_EQ(table.getUpdateRockInfo(1)->priceGem, 101);
                             EXPECT_EQ(table.getUpdateRockInfo(1)->perSuccess, 50);
                             // A rock carries its own counted list of materials, each an id and a
                             // number: one entry here, five pieces of material 2.
                             EXPECT_EQ(table.getUpdateRockInfo(1)->materials.at(0).number, 5);
                             EXPECT_EQ(table.getUpdateItemInfo(0x11)->idItemUse, 0x12);
                             EXPECT_EQ(table.getUpdateItemInfo(0x11)->materials.at(0).idMaterial, 2);
                             EXPECT_EQ(table.getUpdateParticleInfo(9)->IDImg, 10);
                             EXPECT_EQ(table.getUpdateParticleInfo(9)->count, 5);
                             // This particle consists of its id and the type 01 only. The one
                             // before it has type 00, and an image and five bytes follow, so the
                             // type must be read before the length of the record is known.
                             EXPECT_EQ(table.getUpdateParticleInfo(8)->typePar, 1);
                             // The last position of the slot counts.
                             EXPECT_EQ(table.getUpdateParticleIBuyRock(1, 3)->ID, 9);
                             EXPECT_EQ(table.getUpdateParticleIBuyRock(1, 4)->ID, 8);
                             EXPECT_EQ(table.getUpdateParticleIBuyRock(1, 5), nullptr);
                             EXPECT_EQ(table.getUpdateParticleIBuyRock(2, 3), nullptr);
                           }),
    of<GiftTable::File>(TableId::Gifts, "0001 0007 'Box' 0001 0002 0003 0004 0005",
                        [](const GameData& data) {
                          EXPECT_EQ(data.gifts->getDataGiftInfo(7)->idAnim_3, 4);
                          EXPECT_EQ(data.gifts->getDataGiftInfo(7)->timeOpen, 5);
                          // The same trap as with the shop tabs, for an id of two bytes: 65543
                          // would shrink to 7.
                          EXPECT_EQ(data.gifts->getDataGiftInfo(7 + 65536), nullptr);
                        }),
    of<PetTable::File>(TableId::Pets,
                       "0001 0005 0006 02 01 0064 01 'Beg' 'beg' 'sit' 0007"
                       "0001 0001 32 01 0064 0002 0003 0004 0005 0F 0F 'Cat' 'Purrs' 0002 03ED 03EE"
                       "0001 0009 01 0002 0003 'Ball' 'Round' 02 01 0032 '7 days'"
                       "0001 0005 02 0032 0033",
                       [](const GameData& data) {
                         // The file calls this action 5, but it is known as 1005 once installed,
                         // which keeps it apart from an ordinary action 5. The next line wants the
                         // same object from both tables.
                         const auto beg = data.actions->getActionInfo(1005);
                         EXPECT_EQ(beg, data.pets->listPetActionInfo.find(1005));
                         EXPECT_EQ(beg->IDIcon, 6);
                         EXPECT_EQ(beg->Price, 100);
                         EXPECT_TRUE(beg->isLoop);
                         // The two animations are stored the other way round: 'beg' comes first
                         // and goes into IDAnim2, 'sit' comes second and goes into IDAnim.
                         EXPECT_EQ(beg->IDAnim, "sit");
                         EXPECT_EQ(beg->IDAnim2, "beg");
                         EXPECT_EQ(beg->IDParticle, 7);
                         // Filled from the last section, which uses the id as stored, 0005, so the
                         // thousand has to be added there too before the action is found.
                         EXPECT_EQ(beg->listBabyCanPlay, (std::vector<int16_t>{50, 51}));
                         const auto cat = data.pets->getPetInfo(1);
                         EXPECT_EQ(cat->type, 50);
                         EXPECT_EQ(cat->IDmodel, 3);
                         EXPECT_EQ(cat->IDtexture, 4);
                         EXPECT_EQ(cat->IDParticle, 5);
                         EXPECT_EQ(cat->sizeShadow, 1.5f);
                         // A pet lists its actions by their full ids, 03ED and 03EE for 1005 and
                         // 1006, with nothing left to add. The list is not checked against the
                         // actions: the sample defines no 1006.
                         EXPECT_TRUE(cat->checkAction(1006));
                         const auto ball = data.pets->getItemInfo(9);
                         EXPECT_EQ(ball->useMulti, 2);
                         EXPECT_EQ(ball->Price, 50);
                         EXPECT_EQ(ball->timeExp, "7 days");
                       }),
    of<CarStyleTable::File>(TableId::CarStyles,
                            "0001 0004 'Star' 0005 0006 01 00000064 0002 00FF0000 00 0000000A 0001"
                            "0000FF00 01 0000000B 0002",
                            [](const GameData& data) {
                              const auto star = data.carStyles->getPart_Car(4, 16);
                              EXPECT_EQ(star->idIcon, 5);
                              EXPECT_EQ(star->idImgDecalCar, 6);
                              EXPECT_EQ(star->price[0], 100);
                              EXPECT_EQ(star->shop, 11);
                              // The second argument chooses between decals (16) and colours (17).
                              // Number 1 is the second colour of the list, the one with 0000FF00.
                              const auto green = data.carStyles->getPart_Car(1, 17);
                              EXPECT_EQ(green->idColorCar, 0xFF00);
                              EXPECT_EQ(green->zOrder, ItemPart::XE_HOI_COLOR);
                              EXPECT_EQ(green->idIcon, 2);
                              EXPECT_EQ(data.carStyles->getPart_Car(4, 15), nullptr);
                            }),
    of<RaceCarTable::File>(TableId::RaceCars,
                           "0001 0007 'Fox' 000007D0 00002328 00001388 000005DC 000009C4 00000320 0000012C "
                           "00001770"
                           "0001 2C 00000001 00000002 01 'Town'"
                           "0002 0005 00000003 00000004 2C 00000002 00 'Short' 0006 00000003 00000004 2D "
                           "00000002 00 'Lost'",
                           [](const GameData& data) {
                             const RaceCarStat fox = data.raceCars->getRaceCarStat(7);
                             // The eight numbers are stored in thousandths: 07D0 is 2000 and gives
                             // 2, 05DC is 1500 and gives 1.5. Writing must round back to the same
                             // whole numbers, or the rewrite differs.
                             EXPECT_EQ(fox.acc, 2);
                             EXPECT_EQ(fox.maxSpeed, 9);
                             EXPECT_EQ(fox.accNitro, 5);
                             EXPECT_EQ(fox.timeNitro, 1.5f);
                             EXPECT_EQ(fox.vNitro, 2.5f);
                             EXPECT_EQ(fox.miniBoost, 0.8f);
                             EXPECT_EQ(fox.miniBoostTime, 0.3f);
                             EXPECT_EQ(fox.reachargeTimeNitro, 6);
                             // A car that is not there gives a default record and no null, since
                             // the result is a value here and not a pointer.
                             EXPECT_EQ(data.raceCars->getRaceCarStat(8), RaceCarStat());
                             // The map's id is the single byte 2C, or 44, which is what remains of
                             // 300 in eight bits (300 - 256). Asking for 300 has to find it all
                             // the same.
                             const RacingRoute town = data.raceCars->getRacingMap(300);
                             EXPECT_EQ(town.nameMap, "Town");
                             EXPECT_EQ(town.idModelMap, 2);
                             EXPECT_TRUE(town.isTrain);
                             // The second track names the map 2D, which is not in the sample, so
                             // it is dropped on installing though it is kept in the rewrite.
                             // ASSERT leaves the check here, because the lines below index into
                             // the list.
                             ASSERT_EQ(town.listRoute.size(), 1u) << "the other track has no map";
                             EXPECT_EQ(town.listRoute[0].idModelRoute, 4);
                             EXPECT_EQ(town.listRoute[0].lapRoute, 2);
                           }),
    of<HashtagTable::File>(
        TableId::Hashtags, "0001 'tet' 0002 0005 0006",
        [](const GameData& data) {
          EXPECT_EQ(data.hashtags->listHashtag.find("tet")->IDitem, (std::vector<int16_t>{5, 6}));
        }),
    of<JobTable::File>(TableId::Jobs,
                       "0001 0005 04 02 03 01 00000064 00000002 'Cake' 'Sweet' 01 0007 FF 02 0008 0009",
                       [](const GameData& data) {
                         // The -1 finds the cake although its type is 4, so it does not restrict
                         // the type. The last lookup gives the right type but a 2 in the middle,
                         // and gets an empty record.
                         const ItemCreateJob cake = data.jobs->getItemJob(5, 1, -1);
                         EXPECT_EQ(cake.nameItem, "Cake");
                         EXPECT_EQ(cake.typeItem, 4);
                         EXPECT_EQ(cake.lvlJobRequire, 3);
                         EXPECT_EQ(cake.stateRequire, 1);
                         EXPECT_EQ(cake.priceGem, 2);
                         // The number is an unsigned byte, so FF means 255 here and not -1 as in
                         // the parts above. The entries of listSub on the next line have no number
                         // in the file, only ids, and theirs stays 0.
                         EXPECT_EQ(cake.listMat, (std::vector<MatItemCreateJob>{{7, 255}}));
                         EXPECT_EQ(cake.listSub, (std::vector<MatItemCreateJob>{{8, 0}, {9, 0}}));
                         EXPECT_EQ(data.jobs->getItemJob(5, 2, 4), ItemCreateJob());
                       }),
    of<AchievementTable::File>(TableId::Achievements, "0001 0005 0006 'Dancer' 'Dance' 01 04 0007 'Shoes'",
                               [](const GameData& data) {
                                 const ItemThanhTuu& dancer = data.achievements->listItemThanhTuu.at(0);
                                 EXPECT_EQ(dancer.img, 6);
                                 EXPECT_EQ(dancer.listQ.at(0).imgQ, 7);
                                 EXPECT_EQ(dancer.listQ.at(0).infoQ, "Shoes");
                               }),
};

using TableFiles = Catalogue;

TEST_F(TableFiles, areReadAndWrittenByteForByte) {
  // All samples go into one fixture, one after the other, so tables installed earlier are still
  // there when a later one is checked. The trace names the sample, because a failure in a shared
  // loop would not tell which one it was.
  for (const Case& each : kCases) {
    SCOPED_TRACE(each.bytes);
    const Bytes bytes = bytesOf(each.bytes);
    EXPECT_EQ(each.rewrite(bytes), bytes);
    install(each.id, bytes);
    each.check(data());
  }
}

// Wherever a table is cut, either a section that may be missing begins there, or it is refused.
TEST_F(TableFiles, thatAreCutShortAreRefused) {
  for (const Case& each : kCases) {
    const Bytes bytes = bytesOf(each.bytes);
    int accepted = 0;
    // Starts with nothing at all and stops one byte before the end, since the full sample is
    // covered above. The try is the whole body of the loop: a refusal ends one length only, and
    // any exception other than BadRecord fails the test.
    for (size_t length = 0; length < bytes.size(); ++length) try {
        each.rewrite(BytesView(bytes).first(length));
        ++accepted;
      } catch (const BadRecord&) {
      }
    // An upper limit and not an exact count. A table that refuses every cut passes too, so this
    // does not prove that a missing section is accepted.
    EXPECT_LE(accepted, 5) << each.bytes;
  }
}

}  // namespace
