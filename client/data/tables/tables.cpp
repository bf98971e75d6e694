/*
 * Lists for each table how it is asked for, where it is cached and how its bytes become the
 * catalogue's. A TableId is the index of its row, so the rows must stand in the order of that
 * enum. The work is split in two: the row's function reads the bytes and may run on another
 * thread, and what it returns publishes the result on the main thread.
 */
#include "client/data/tables/tables.h"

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
#include "client/data/tables/ParticleTable.h"
#include "client/data/tables/PetTable.h"
#include "client/data/tables/ProductTable.h"
#include "client/data/tables/RaceCarTable.h"
#include "client/data/tables/ShopTable.h"
#include "client/data/tables/SongTable.h"
#include "client/data/tables/SuportShopTable.h"
#include "client/data/tables/TreeTable.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/data/tables/files.h"
#include "client/net/Cmd_Message.h"

namespace {

// One instance per kind of file serves as the Read function of a row. A file needs columns for
// readTable() and a publish() without arguments.
template <class File>
std::function<void()> reads(BytesView bytes) {
  // Reading happens here, at once, so a table that is cut short throws before anything of the
  // catalogue has changed. The file is shared because std::function copies what it holds, and
  // because publish() may then change the file from within a const lambda. Publish methods may
  // move the rows out, so the result is meant to be called once.
  const auto file = std::make_shared<File>(readTable<File>(bytes));
  return [file] { file->publish(); };
}

// The type numbers don't follow the order of the rows (11 stands first among them, 26 before 24),
// so a type is no index. The assertion below the rows compares only their number with
// TableId::Count: two rows that are swapped still compile.
constexpr int8_t kParts = Cmd_Message::GET_MIREL_PART, kTable = Cmd_Message::GET_VERSION_DATA_ANIM_MUSIC,
                 kHome = Cmd_Message::GET_MUSIC_DATA, kNoType = TableInfo::kNoType;
// Plain or Zero belongs to what the server expects for that type, so a new row can't simply copy
// its neighbour's.
constexpr auto Plain = TableInfo::Plain, Zero = TableInfo::WithZero;
// With OnPool the reading leaves the main thread, so such a file's columns must not touch the
// catalogue; that is left to publish().
constexpr auto Now = TableInfo::Now, OnPool = TableInfo::InBackground;

// clang-format off
constexpr TableInfo kTables[] = {
    {kParts, kNoType, Plain, Now, "W3DMirelPart", "versionMirelPart", reads<PartTable::File>},
    {kTable, 11, Zero, Now, "W3DAnimFull", "versionAnim", reads<AnimTable::File>},
    {kTable, 2, Zero, Now, "W3DMusicFull", "versionMusic", reads<SongTable::OwnFile>,
     reads<SongTable::File>},
    {kTable, 3, Zero, Now, "W3DPartical", "versionPartical", reads<ParticleTable::File>},
    {kTable, 5, Zero, OnPool, "W3DIconPartInfo", "versionIconPart", reads<IconTables::PartIcons>},
    {kHome, 6, Plain, OnPool, "W3DTreeInfo", "versionTreeHCur", reads<TreeTable::File>},
    {kHome, 7, Plain, OnPool, "W3DProductInfo", "versionProductItemHCur", reads<ProductTable::File>},
    {kHome, 8, Plain, OnPool, "W3DHouseItemInfo", "versionItemHouse", reads<HouseItemTable::File>},
    {kTable, 9, Zero, Now, "W3DIconHouseItemInfo", "versionIconHCur", reads<IconTables::HouseIcons>},
    {kTable, 10, Zero, Now, "W3DModelHouseItemInfo", "versionModelHCur", reads<IconTables::HouseModels>},
    {kTable, 12, Zero, OnPool, "W3DActionInfo", "versionActionCur", reads<ActionTable::File>},
    {kTable, 13, Zero, Now, "W3DTextureFaceInfo", "versionTextureFaceCur", reads<IconTables::FaceTextures>},
    {kTable, 14, Zero, Now, "W3DTextureParInfo", "versionTextureParCur", reads<IconTables::ParticleTextures>},
    {kTable, 16, Zero, Now, "W3DItemInventoryInfo", "versionItemInventoryInfoCur", reads<ItemTable::File>},
    {kTable, 18, Zero, OnPool, "W3DEmotionInfo", "versionEmotionInfoCur", reads<EmotionTable::File>},
    {kTable, 19, Zero, OnPool, "W3DShopFull", "versionShopCur", reads<ShopTable::File>},
    {kTable, 20, Zero, OnPool, "W3DNickNameFull", "versionNickNameCur", reads<NickNameTable::File>},
    {kTable, 21, Zero, Now, "W3DIconClanInfo", "versionIconClanCur", reads<IconTables::ClanIcons>},
    {kTable, 22, Zero, OnPool, "W3DSuportShop", "versionSuportShopCur", reads<SuportShopTable::File>},
    {kTable, 26, Plain, OnPool, "W3DDataUpdate080", "versionDataUpdateCur", reads<UpgradeTable::File>},
    {kTable, 24, Plain, OnPool, "W3DDataGift", "versionDataGiftCur", reads<GiftTable::File>},
    {kTable, 25, Plain, OnPool, "W3DInfoPet", "versionPetInfoCur", reads<PetTable::File>},
    {kTable, 27, Zero, OnPool, "W3DDecalColor", "versionDecalColor", reads<CarStyleTable::File>},
    {kTable, 30, Plain, OnPool, "CarStat", "versionCarStat", reads<RaceCarTable::File>},
    {kTable, 33, Plain, OnPool, "W3DHashtag", "versionHashtag", reads<HashtagTable::File>},
    {kTable, 29, Plain, Now, nullptr, nullptr, reads<JobTable::File>},
    {kTable, 32, Plain, Now, nullptr, nullptr, reads<AchievementTable::File>},
};
// clang-format on
static_assert(std::size(kTables) == size_t(TableId::Count));

}  // namespace

// The view stays valid for the whole run, as the rows are static.
std::span<const TableInfo> tableInfos() { return kTables; }
