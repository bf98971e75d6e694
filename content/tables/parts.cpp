/*
 * Builds the table of everything a character can wear or ride from tables/parts.xml, together with
 * side tables for the few parts that have a second model, a face, an action or a description.
 * Reading a row fills the records and names the assets they rely on. The versions of the models
 * are not known at that time, so they are filled in later, in the callback that gets the list of
 * assets and writes the table.
 */
#include "client/data/tables/PartTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "content/AssetList.h"
#include "content/Workshop.h"
#include "content/photo.h"
#include "content/tables/prices.h"

namespace content {
namespace {

// The value goes into zOrder unchanged. isOfHead and the angle of the photo depend on it too, so a
// new slot for the head has to be added to isOfHead as well.
const Row::Choices<int8_t> kSlots{{"head", ItemPart::DAU},
                                  {"hair", ItemPart::TOC},
                                  {"shirt", ItemPart::AO},
                                  {"trousers", ItemPart::QUAN},
                                  {"shoes", ItemPart::GIAY},
                                  {"hand", ItemPart::TAY},
                                  {"wings", ItemPart::CANH},
                                  {"necklace", ItemPart::DAYCHUYEN},
                                  {"ring", ItemPart::NHAN},
                                  {"held", ItemPart::GAY},
                                  {"face", ItemPart::MAT},
                                  {"ride", ItemPart::XE},
                                  {"car", ItemPart::XE_HOI},
                                  {"person", ItemPart::NPC_PLAYER},
                                  {"flowers", 19},
                                  {"outfit", ItemPart::DOBO},
                                  {"follower", ItemPart::DITHEO},
                                  {"babyHair", ItemPart::BABY_TOC},
                                  {"babyOutfit", ItemPart::BABY_DOBO},
                                  // These follow one bone.
                                  {"onHead", ItemPart::FL_DAU},
                                  {"onBack", ItemPart::FL_CANH},
                                  {"tail", ItemPart::FL_DUOI},
                                  {"onHand", ItemPart::FL_TAY},
                                  {"onFoot", ItemPart::FL_CHAN}};
const Row::Choices<int8_t> kGenders{{"all", 0}, {"boy", 1}, {"girl", 2}};
// What is in the last is every character's own.
const Row::Choices<int8_t> kShops{{"none", 0},  {"clothes", 1}, {"pets", 7},      {"babies", 9},
                                  {"cars", 10}, {"races", 15},  {"everybody", 99}};

// The wire has names of its own for some models: this one says that it is the part's own.
constexpr int16_t kOwnModel = 9999;

// An effect of the part: <effect id="3" picture="12" style="1" color="2"/>
ParticalInfo readEffect(Workshop& shop, const Row& row) {
  ParticalInfo effect;
  // The effect's number is that of a scene. Scene and picture are both read as int8_t, so they
  // have to be at most 127. They are only asked for here, not made.
  effect.ID = row.get<int8_t>("id");
  effect.IDImg = row.get<int8_t>("picture");
  effect.style = row.get<int8_t>("style", 0);
  effect.color = row.get<int8_t>("color", 0);
  shop.need(AssetKind::Scene, effect.ID, row);
  shop.need(AssetKind::Picture, effect.IDImg, row);
  return effect;
}

// Each attribute is independent of the others, so one part can land in several side tables or in
// none. The records find their way back to the part by id.
void readExtras(Workshop& shop, const Row& row, int16_t id, PartTable::File& file) {
  if (row.has("fine")) {
    file.secondModels.push_back({id, row.get<int16_t>("fine")});
    shop.need(AssetKind::Part, file.secondModels.back().idPart2, row);
  }
  if (row.has("face")) {
    ClothesPart& face = file.faces.emplace_back();
    face.IDpart = id;
    face.IDface = row.get<int16_t>("face");
    face.IDtextureFace = row.get<int16_t>("texture", 0);
    // Texture 0 means that the row gives none, so there is nothing to ask for.
    if (face.IDtextureFace) shop.need(AssetKind::Face, face.IDtextureFace, row);
  }
  if (row.has("action")) {
    file.actions.push_back({id, row.get<int16_t>("action")});
    shop.need("action", file.actions.back().actionPart, row);
  }
  if (row.has("info")) file.infos.push_back({id, row.say("info")});
}

// Hair and faces are photographed together, in people.cpp.
bool isOfHead(int8_t slot) {
  return slot == ItemPart::DAU || slot == ItemPart::MAT || slot == ItemPart::TOC ||
         slot == ItemPart::BABY_TOC;
}

void readPart(Workshop& shop, const Row& row, PartTable::File& file) {
  PartTable::File::Part& part = file.parts.emplace_back();
  part.ID = row.get<int16_t>("id");
  part.name = row.say("name");
  part.zOrder = row.choice("slot", kSlots);
  part.gender = row.choice<int8_t>("gender", kGenders, 0);
  part.shop = row.choice<int8_t>("shop", kShops, 1);
  // Here the money is 0 for coins or a free part and 1 for gems, unlike in the pets' table, where
  // coins are 1 and gems 2.
  const RentPrices prices = rentPricesOf(row);
  part.moneytype = prices.money;
  part.price = prices.all;
  part.typeInfo = labelOf(row);
  part.idData = row.get("model", kOwnModel);
  // Only a model written in the row is refused. Part 10 can still wear its own model 10 by leaving
  // the attribute out, since idData is then 9999.
  if (part.idData == 1 || part.idData == 10) row.fail("the client takes another model for this number");
  for (const Row& effect : row.rows("effect")) part.partical.push_back(readEffect(shop, effect));
  // Part 601 without a model uses model 601; with model="640" it uses 640. Assets are looked up by
  // this number, while the table keeps idData as it is.
  const int16_t model = part.idData == kOwnModel ? part.ID : part.idData;
  shop.define("part", part.ID, row);
  shop.need(AssetKind::Part, model, row);
  // The icon is taken of the model but numbered by the part, so parts that share a model still
  // have icons of their own. Shirts are turned less than the rest.
  if (!isOfHead(part.zOrder))
    shop.addPicture(AssetKind::PartIcon, part.ID, row, AssetKind::Part, model,
                    {.yaw = part.zOrder == ItemPart::AO ? 12.f : 25.f, .armsDown = 19});
  readExtras(shop, row, part.ID, file);
}

const Adds parts([](Workshop& shop) {
  PartTable::File file;
  for (const Row& row : shop.rows("tables/parts.xml")) readPart(shop, row, file);
  // The callback is mutable because it writes the versions into its own copy of the table before
  // passing that on.
  shop.addTable(TableId::Parts, [file](const AssetList& assets) mutable {
    const auto version = [&](int model) {
      // The result of find is used at once, so every model looked up here has to be in the list.
      // readPart and readExtras ask for each of them with need.
      return assets.find(AssetKind::Part, std::to_string(model))->version;
    };
    // 9999 is no model to look up, so it is replaced by the part's own number again.
    for (auto& part : file.parts) part.version = version(part.idData == kOwnModel ? part.ID : part.idData);
    for (auto& model : file.secondModels) model.version = version(model.idPart2);
    return writeTable(file);
  });
});

}  // namespace
}  // namespace content
