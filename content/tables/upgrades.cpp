/*
 * Builds the table for improving clothes: materials, rocks with their effects, and the formulas
 * that use them up. Each row of tables/upgrades.xml goes to a reader by its kind, and whatever is
 * neither an effect nor an upgrade is a material. A formula yields either a rock or a new piece of
 * clothing made from an old one, which is then listed as a material too. The second block makes
 * the scenes for sparks, which effects can name by number.
 */
#include "client/data/ItemPart.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "content/Workshop.h"
#include "content/tables/pictureIds.h"
#include "content/tables/prices.h"
#include "content/xml.h"

namespace content {
namespace {

// In these slots a rock shows its effect.
constexpr int8_t kSlots[] = {ItemPart::TOC,       ItemPart::AO,  ItemPart::QUAN,
                             ItemPart::GIAY,      ItemPart::TAY, ItemPart::CANH,
                             ItemPart::DAYCHUYEN, ItemPart::GAY, ItemPart::DOBO};
constexpr int32_t kNotForSale = -1;

// Both money columns of a price; what is not asked for cannot be paid.
void split(const Price& price, int32_t& coins, int32_t& gems) {
  // A price of 250 coins gives 250 and -1. A row without a price gives -1 twice, so it can be paid
  // for with neither money.
  coins = price.money == Money::Coins ? price.amount : kNotForSale;
  gems = price.money == Money::Gems ? price.amount : kNotForSale;
}

// <effect id="1" scene="31" picture="301" shape="star"/>: sparks of that picture where the part is worn.
void readEffect(Workshop& shop, const Row& row, UpgradeTable::File& file) {
  ParticalInfo& effect = file.effects.emplace_back();
  // An effect is known by the number of its scene, so a rock that wants the one above writes
  // effect="31".
  effect.ID = row.get<int16_t>("scene");
  effect.IDImg = row.get<int16_t>("picture");
  effect.style = row.get<int8_t>("style", 0);
  effect.color = row.get<int8_t>("tint", 0);
  shop.define("upgrade effect", effect.ID, row);
  shop.need(AssetKind::Scene, effect.ID, row);
  // The picture is made here from the row, while the scene is only asked for.
  shop.addPicture(AssetKind::Picture, effect.IDImg, row);
}

void readMaterial(Workshop& shop, const Row& row, UpgradeTable::File& file) {
  materialUpdateInfo& material = file.materials.emplace_back();
  material.ID = row.get<int16_t>("id");
  // Gifts begin at 5500 among the pictures, so material numbers stay below 500. That also keeps
  // them clear of the clothing, which is numbered from 1000 on.
  material.idImg = int16_t(kMaterials + material.ID);
  material.name = row.say("name");
  material.info = row.say("info");
  split(priceOf(row), material.priceXu, material.priceGem);
  shop.define("material", material.ID, row);
  shop.addPicture(AssetKind::Picture, material.idImg, row);
  if (row.kind() == "rock") {
    const auto effect = row.get<int16_t>("effect");
    shop.need("upgrade effect", effect, row);
    material.type = row.get<int>("whole", 0) ? materialUpdateInfo::MATERIAL_SP : materialUpdateInfo::MATERIAL;
    // Setting a rock into clothes costs coins only, so the column for gems is closed.
    material.priceXuGhep = row.get<int32_t>("inlay");
    material.priceGemGhep = kNotForSale;
    // One entry for each of the nine slots, in the order of file.slots. A rock has the same effect
    // in all of them.
    material.idParticle.assign(std::size(kSlots), effect);
  } else {
    material.type = row.get<int8_t>("kind");
  }
}

// The piece of clothing that becomes another is one of its materials.
int16_t addClothing(Workshop& shop, const Row& row, UpgradeTable::File& file) {
  // Part 601 becomes material 1601. Its idImg holds the number of the part, not of a picture, so
  // no picture is added and the part is asked for instead.
  constexpr int16_t kFirst = 1000;
  materialUpdateInfo& material = file.materials.emplace_back();
  material.idImg = row.get<int16_t>("from");
  material.ID = int16_t(kFirst + material.idImg);
  material.type = materialUpdateInfo::CLOTHING;
  material.priceXu = material.priceGem = kNotForSale;
  shop.define("material", material.ID, row);
  shop.need("part", material.idImg, row);
  return material.ID;
}

void readFormula(Workshop& shop, const Row& row, UpgradeTable::File& file) {
  std::vector<FormulaMaterial> needs;
  for (const Row& each : row.rows("needs")) {
    needs.push_back({each.get<int16_t>("material"), each.get<int16_t>("count", 1)});
    shop.need("material", needs.back().idMaterial, each);
  }
  // Both kinds of formula have these fields, so one generic lambda serves them. It sees needs by
  // reference and copies the list when it is called, so the list has to be complete by then.
  const auto fill = [&](auto& formula) {
    split(priceOf(row), formula.priceXu, formula.priceGem);
    formula.perSuccess = row.get<int32_t>("chance");
    formula.materials = needs;
  };
  if (row.has("rock")) {
    fill(file.rockFormulas.emplace_back());
    // The assignment inside the call stores the number and hands the same value on to be checked.
    shop.need("material", file.rockFormulas.back().idRock = row.get<int16_t>("rock"), row);
  } else {
    // The old piece goes in front of the other materials, once, and before fill copies the list.
    needs.insert(needs.begin(), {addClothing(shop, row, file), 1});
    fill(file.itemFormulas.emplace_back());
    shop.need("part", file.itemFormulas.back().idItemEf = row.get<int16_t>("part"), row);
    file.itemFormulas.back().idItemUse = row.get<int16_t>("from");
  }
}

const Adds upgrades([](Workshop& shop) {
  UpgradeTable::File file;
  // The client gets the slots in the same order in which each rock lists its effects.
  file.slots.assign(std::begin(kSlots), std::end(kSlots));
  for (const Row& row : shop.rows("tables/upgrades.xml"))
    if (row.kind() == "effect")
      readEffect(shop, row, file);
    else if (row.kind() == "upgrade")
      readFormula(shop, row, file);
    else
      readMaterial(shop, row, file);
  shop.addTable(TableId::Upgrades, [file](auto&) { return writeTable(file); });
});

// Sparks that hang on a bone; their picture comes with the upgrade.
const Adds sparks([](Workshop& shop) {
  static constexpr const char* kMoves[] = {
      R"(rate="8" speed="1 3" lifetime="0.5 1.1" size="1 2.4" shape="sphere" extent="4" spin="-60 60")",
      R"(rate="6" speed="1 3" lifetime="1 2" size="0.9 1.6" shape="sphere" extent="4" gravity="-0.6" spin="-90 90")",
      R"(rate="14" speed="6 10" lifetime="0.4 0.7" size="1 2" shape="sphere" extent="1.5")"};
  // The three movements become scenes 31, 32 and 33 in the order of kMoves. Effects refer to these
  // numbers, so a new movement belongs at the end.
  int id = 31;
  for (const char* moves : kMoves)
    shop.addPack(AssetKind::Scene, id++, [moves](AssetPack& pack) {
      // All three differ only in how the sparks move. The pointer moves is captured by value,
      // since the loop variable changes with each round, and the text it points to lives as long
      // as the program.
      pack.setTemplate(
          xml(R"(<Particles name="{}" {} inWorld="true" colors="#ffffff00, #ffffff, #ffffff00"/>)", pack.id(),
              moves));
    });
});

}  // namespace
}  // namespace content
