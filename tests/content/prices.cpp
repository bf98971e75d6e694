// What things cost, compared.
#include <gtest/gtest.h>

#include <algorithm>

#include "client/data/tables/PartTable.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "content/Built.h"
#include "tests/engine/EngineTest.h"

namespace {

// Reads the built tables once for each test and turns every price into coins, so that things paid
// in coins and in gems can be compared. The tables are read from built, which therefore has to
// stay declared first.
struct PricesTest : EngineTest {
  const content::Built built;
  const UpgradeTable::File upgrades = readTable<UpgradeTable::File>(built.table(TableId::Upgrades));
  const PartTable::File parts = readTable<PartTable::File>(built.table(TableId::Parts));

  // In coins. Packs of 100 gems and of 20,000 coins cost the same.
  static double inCoins(int32_t coins, int32_t gems) {
    constexpr double kGem = 200;
    // Negative prices count as nothing. 500 coins and 3 gems make 500 + 3 * 200 = 1,100.
    return std::max(coins, 0) + std::max(gems, 0) * kGem;
  }
  double ofPart(int16_t id) const {
    constexpr int kForEver = 3;
    // The part has to be in the table, as the result is used without a look at whether it was
    // found.
    const auto& part = *std::ranges::find(parts.parts, id, &PartTable::File::Part::ID);
    const int32_t price = part.price[kForEver];
    return part.moneytype == 0 ? inCoins(price, 0) : inCoins(0, price);
  }
  const materialUpdateInfo& material(int16_t id) const {
    return *std::ranges::find(upgrades.materials, id, &materialUpdateInfo::ID);
  }
  static double ofMaterial(const materialUpdateInfo& each) { return inCoins(each.priceXu, each.priceGem); }

  // With the attempts that fail: these cost all but the clothes.
  double ofMaking(const auto& formula) const {
    // Clothes are paid once, and all the rest once for each attempt. With 1,000 coins to pay, two
    // stones of 500 and a success in 40 of 100 attempts, it comes to 2,000 * 100 / 40 = 5,000
    // coins, and the clothes on top.
    double clothes = 0, eachTime = inCoins(formula.priceXu, formula.priceGem);
    for (const FormulaMaterial& each : formula.materials) {
      const materialUpdateInfo& needed = material(each.idMaterial);
      // For clothes the material is just a reference: idImg holds the number of the part, and the
      // price is the one of that part.
      if (needed.type == materialUpdateInfo::CLOTHING)
        clothes += ofPart(needed.idImg);
      else
        eachTime += ofMaterial(needed) * each.number;
    }
    return clothes + eachTime * 100 / formula.perSuccess;
  }
};

// Rocks are compared with their own price as a material, clothes with the price of the part that
// comes out.
TEST_F(PricesTest, nothingIsDearerAtTheSmithsThanInTheShops) {
  for (const auto& each : upgrades.rockFormulas)
    EXPECT_LE(ofMaking(each), ofMaterial(material(each.idRock))) << material(each.idRock).name;
  for (const auto& each : upgrades.itemFormulas)
    EXPECT_LE(ofMaking(each), ofPart(each.idItemEf)) << "part " << each.idItemEf;
}

}  // namespace
