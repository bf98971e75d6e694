// What stands in a home: furniture, the yard with its stables, crops and what they yield.
#include "client/data/tables/HouseItemTable.h"
#include "client/data/tables/ProductTable.h"
#include "client/data/tables/TreeTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "content/Workshop.h"
#include "content/photo.h"
#include "content/tables/pictureIds.h"
#include "content/tables/prices.h"

namespace content {
namespace {

using Info = HouseItemInfo;
// Walls and floors are in this list too, and isCovering tells them by these numbers: the tab
// decides how the model of an item is read.
const Row::Choices<int8_t> kTabs{{"seats", Info::GHE},
                                 {"tables", Info::BAN},
                                 {"beds", Info::GIUONG},
                                 {"lamps", Info::DEN},
                                 {"appliances", Info::DO_DIEN},
                                 {"cabinets", Info::TU},
                                 {"decoration", Info::TRANG_TRI},
                                 {"bathroom", Info::NHA_VESINH},
                                 {"kitchen", Info::NHA_BEP},
                                 {"walls", Info::TUONG},
                                 {"floors", Info::GACH},
                                 {"stables", Info::STABLE}};
// How it is used.
const Row::Choices<int8_t> kUses{{"none", 0},     {"seat", 1},   {"seatForTwo", 2}, {"seatForThree", 3},
                                 {"barStool", 4}, {"bed", 5},    {"bedForTwo", 6},  {"toilet", 7},
                                 {"shower", 8},   {"action", 9}, {"onWall", 10},    {"interact", 11},
                                 {"stable", 12}};

bool isCovering(const Info& item) { return item.tab == Info::TUONG || item.tab == Info::GACH; }

void readItem(Workshop& shop, const Row& row, int side, HouseItemTable::File& file) {
  // Things for the room and for the yard are kept in two lists; side chooses here and once more
  // for the sales.
  Info& item = (side == Info::KIND_INSIDE ? file.inside : file.outside).emplace_back();
  item.IDInfo = item.IDIcon = row.get<int16_t>("id");
  item.name = row.say("name");
  // Gems go into price2 and any other money into price; the one not chosen stays as it was made.
  const Price price = priceOf(row);
  (price.money == Money::Gems ? item.price2 : item.price) = price.amount;
  item.tab = row.choice<int8_t>("tab", kTabs, Info::GHE);
  item.type = row.choice<int8_t>("use", kUses, 0);
  // Width and depth in cells. Nothing given means 1 by 1, a single number means a square, and "2
  // 3" gives w = 2 and h = 3.
  const auto cells = row.list<int8_t>("cells");
  item.w = cells.empty() ? int8_t(1) : cells.front();
  item.h = cells.empty() ? int8_t(1) : cells.back();
  item.action = row.get<int16_t>("action", 0);
  if (item.action) shop.need("action", item.action, row);
  shop.define("furniture", item.IDInfo, row);
  // For a covering, IDModel is the number of a picture and "pattern" has to be there. Everything
  // else has a model, by default with the number of the item. The icon is made from whichever it
  // is.
  if (isCovering(item)) {  // painted on the room
    item.IDModel = row.get<int16_t>("pattern");
    shop.addPicture(AssetKind::HouseIcon, item.IDIcon, row, AssetKind::Picture, item.IDModel);
  } else {
    item.IDModel = row.get("model", item.IDInfo);
    shop.addPicture(AssetKind::HouseIcon, item.IDIcon, row, AssetKind::HouseModel, item.IDModel);
  }
  if (row.has("label") || row.has("sale")) {
    // Relies on the sales having been made before the first row is read. An item with only a label
    // is listed with a sale of 0.
    auto& sales = side == Info::KIND_INSIDE ? file.sales->inside : file.sales->outside;
    sales.push_back({item.IDInfo, labelOf(row), row.get<int32_t>("sale", 0)});
  }
}

void readAnimal(Workshop& shop, const Row& row, HouseItemTable::File& file) {
  StableInfo& animal = file.stables->animals.emplace_back();
  // An animal has no number of its own: it goes by its stable, which must be among the furniture,
  // and so does its icon.
  animal.IDinfo = row.get<int16_t>("stable");
  animal.namePet = row.say("name");
  const Price price = priceOf(row);
  animal.typeMoney = price.money == Money::Gems;
  animal.money = price.amount;
  animal.IDimagePet = int16_t(kAnimals + animal.IDinfo);
  animal.IDmodel = row.get<int16_t>("model");
  animal.maxSize = row.get<int8_t>("places");
  animal.vPet = row.get("speed", 0.3f);
  animal.distanceMove = row.get("wanders", 20.f);
  animal.timeEatGrow = row.get<int8_t>("feedings");
  // Times are written in seconds: 1.5 minutes become 90, and half a day of "days" becomes 43200.
  animal.timeHarvest = row.get<float>("minutes") * 60;
  animal.timeExp = row.get<float>("days") * 24 * 60 * 60;
  animal.IDproduct = row.get<int16_t>("gives");
  animal.IDfood = row.get<int16_t>("eats");
  animal.lvUnlock = row.get<int16_t>("level");
  animal.exp = row.get<int16_t>("experience");
  shop.need("furniture", animal.IDinfo, row);
  // Products are defined from farm.xml further down, so an animal there needs its counterpart in
  // the other file.
  shop.need("product", animal.IDproduct, row);
  shop.need("animal food", animal.IDfood, row);
  // "1" of its model is a grown one, "0" a young one.
  shop.addPicture(AssetKind::HouseIcon, animal.IDimagePet, row, AssetKind::HouseModel, animal.IDmodel,
                  {.part = "1", .looksBack = 0.5f});
  // The young one has its icon at a fixed distance from the grown one, so the numbers of animals
  // must not reach across kYoung.
  shop.addPicture(AssetKind::HouseIcon, animal.IDimagePet + StableInfo::kYoung, row, AssetKind::HouseModel,
                  animal.IDmodel, {.fills = 0.8f, .part = "0", .looksBack = 0.5f});
}

// Food is kept with the stables, not with the furniture, and is defined under the words by which
// readAnimal asks for it.
void readFood(Workshop& shop, const Row& row, HouseItemTable::File& file) {
  Info& food = file.stables->foods.emplace_back();
  food.IDInfo = row.get<int16_t>("id");
  food.name = row.say("name");
  food.info = row.say("info");
  const Price price = priceOf(row);
  food.moneyType = price.money == Money::Gems;
  food.price = price.amount;
  food.IDIcon = int16_t(kAnimalFoods + food.IDInfo);
  shop.define("animal food", food.IDInfo, row);
  shop.addPicture(AssetKind::HouseIcon, food.IDIcon, row);
}

const Adds furniture([](Workshop& shop) {
  HouseItemTable::File file;
  // Both have to exist before the loop, as the readers reach into them without asking.
  file.sales.emplace();
  file.stables.emplace();
  file.owner = {true, true};
  for (const Row& row : shop.rows("tables/furniture.xml")) {
    const std::string kind = row.kind();
    if (kind == "food")
      readFood(shop, row, file);
    else if (kind == "animal")
      readAnimal(shop, row, file);
    else if (kind == "pattern")
      shop.addPicture(AssetKind::Picture, row.get<int>("id"), row);
    else
      readItem(shop, row, kind == "room" ? Info::KIND_INSIDE : Info::KIND_OUTSIDE, file);
  }
  // Takes a copy of the file, so it has to come after the loop: rows read later would be missing
  // from the table.
  shop.addTable(TableId::HouseItems, [file](auto&) { return writeTable(file); });
});

// --- The farm

const Adds crops([](Workshop& shop) {
  // One xml feeds two tables. Plots and products are dealt with first and leave with continue, so
  // any other kind of row is read as a crop.
  TreeTable::File trees;
  ProductTable::File products;
  for (const Row& row : shop.rows("tables/farm.xml")) {
    if (row.kind() == "plot") {
      // The plot gives no row in either table, only an icon made from its model. There is one
      // number for it, so there can be one plot.
      shop.addPicture(AssetKind::HouseIcon, kPlot, row, AssetKind::HouseModel, row.get<int>("id"));
      continue;
    }
    if (row.kind() == "product") {
      ProductInfo& product = products.products.emplace_back();
      product.IDProduct = row.get<int16_t>("id");
      product.name = row.say("name");
      product.price = row.get<int32_t>("coins");
      product.IDIcon = int16_t(kProducts + product.IDProduct);
      shop.define("product", product.IDProduct, row);
      shop.addPicture(AssetKind::HouseIcon, product.IDIcon, row);
      continue;
    }
    TreeIFarmnfo& crop = trees.trees.emplace_back();
    // A signed byte, so crops are numbered up to 127, while products have 16 bits.
    crop.IDTree = row.get<int8_t>("id");
    crop.name = row.say("name");
    const Price price = priceOf(row);
    (price.money == Money::Gems ? crop.price2 : crop.price) = price.amount;
    // Whole minutes, unlike those of the animals, which may have fractions; 5 becomes 300 seconds.
    crop.lifeTime = row.get<int32_t>("minutes") * 60;
    crop.IDProduct = row.get<int16_t>("gives");
    crop.productCount = row.get<int16_t>("count");
    crop.IDIcon = int16_t(kTrees + crop.IDTree);
    crop.IDModel = row.get<int16_t>("model");
    crop.LV = row.get<int8_t>("level");
    crop.XP = row.get<int16_t>("experience");
    shop.define("crop", crop.IDTree, row);
    // The product may stand before or after the crop in the xml, as long as it has a row; its icon
    // belongs to the product and the crop has another.
    shop.need("product", crop.IDProduct, row);
    shop.need(AssetKind::HouseModel, crop.IDModel, row);
    shop.addPicture(AssetKind::HouseIcon, crop.IDIcon, row);
  }
  shop.addTable(TableId::Trees, [trees](auto&) { return writeTable(trees); });
  shop.addTable(TableId::Products, [products](auto&) { return writeTable(products); });
});

}  // namespace
}  // namespace content
