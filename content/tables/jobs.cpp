/*
 * Builds the table of recipes from tables/jobs.xml, one record for each row. readRecipe first
 * settles whether a part or an item is made, because the type, the number and the name it is
 * looked up under all follow from that, and then collects the price and the ingredients. The
 * callback that writes the table holds its own copy of the finished records.
 */
#include "client/data/tables/JobTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "content/Workshop.h"
#include "content/tables/prices.h"

namespace content {
namespace {

// On the wire they count from 1.
const Row::Choices<uint8_t> kJobs{{"cook", 1}, {"tailor", 2}, {"trousers", 3}, {"cobbler", 4}, {"skirts", 5}};
constexpr uint8_t kPart = 4, kItem = 5;

void readRecipe(Workshop& shop, const Row& row, JobTable::File& file) {
  ItemCreateJob& recipe = file.items.emplace_back();
  // Equal answers mean that the row names both or neither, and both cases are refused.
  if (row.has("part") == row.has("item")) row.fail("it makes a part or an item");
  recipe.typeItem = row.has("part") ? kPart : kItem;
  recipe.ID = row.get<int16_t>(row.has("part") ? "part" : "item");
  shop.need(row.has("part") ? "part" : "item", recipe.ID, row);
  recipe.typeJob = row.choice("job", kJobs);
  recipe.stateRequire = row.get<uint8_t>("stage", 0);
  recipe.lvlJobRequire = row.get<uint8_t>("level");
  // A recipe for gems fills priceGem; one for coins, or without a price, fills priceXu.
  const Price price = priceOf(row);
  (price.money == Money::Gems ? recipe.priceGem : recipe.priceXu) = price.amount;
  recipe.nameItem = row.say("name");
  recipe.infoItem = row.say("info");
  for (const Row& each : row.rows("needs")) {
    recipe.listMat.push_back({each.get<int16_t>("item"), each.get<uint8_t>("count", 1)});
    shop.need("item", recipe.listMat.back().IDMat, each);
  }
  // Spices are looked up among the same items as the materials, but the row gives no count for
  // them.
  for (int16_t spice : row.list<int16_t>("spices")) {
    recipe.listSub.push_back({spice, 0});
    shop.need("item", spice, row);
  }
}

const Adds jobs([](Workshop& shop) {
  JobTable::File file;
  for (const Row& row : shop.rows("tables/jobs.xml")) readRecipe(shop, row, file);
  shop.addTable(TableId::Jobs, [file](auto&) { return writeTable(file); });
});

}  // namespace
}  // namespace content
