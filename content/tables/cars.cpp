/*
 * Reads two lists for the cars and writes one table from each: decals and colors from
 * carStyles.xml, and maps, tracks and cars from races.xml. Styles bring their own pictures along,
 * while races only ask for scenes, pictures and parts that have to come from elsewhere. Numbers of
 * pictures are worked out from a fixed start for each sort plus the number or place of the row.
 */
#include "client/data/tables/CarStyleTable.h"
#include "client/data/tables/RaceCarTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "content/Workshop.h"
#include "content/tables/pictureIds.h"
#include "content/tables/prices.h"
#include "engine/resources/Pictures.h"

namespace content {
namespace {

// The kind of money becomes 1 for gems and 0 for any other. Only the first price is set.
void putPrice(const Row& row, ItemPart& style) {
  const Price price = priceOf(row);
  style.moneytype = price.money == Money::Gems;
  style.price[0] = price.amount;
}

void readDecal(Workshop& shop, const Row& row, CarStyleTable::File& file) {
  ItemPart& decal = file.decals.emplace_back();
  decal.ID = row.get<int16_t>("id");
  decal.name = row.say("name");
  // A decal has two pictures in two ranges of numbers: the icon and the one for the car. Both come
  // from the same look, and only the second gets its size set here, so the icon has to be added
  // before that.
  decal.idIcon = int16_t(kDecals + decal.ID);
  decal.idImgDecalCar = int16_t(kDecalPictures + decal.ID);
  putPrice(row, decal);
  shop.define("decal", decal.ID, row);
  engine::PictureRow look = Workshop::lookOf(row);
  shop.addPicture(AssetKind::Picture, decal.idIcon, look);
  look.width = look.height = 128;  // what is painted on the car
  shop.addPicture(AssetKind::Picture, decal.idImgDecalCar, look);
}

void readColor(Workshop& shop, const Row& row, CarStyleTable::File& file) {
  ItemPart& color = file.colors.emplace_back();
  const auto value = row.get<std::string>("color");
  // Cuts off the first character, reads the rest as hexadecimal and sets the top byte to full:
  // "#ff8000" becomes 0xffff8000, which is -32768 as a signed number. Without the leading sign the
  // first digit would be lost.
  color.idColorCar = int32_t(0xff00'0000u | uint32_t(std::stoul(value.substr(1), nullptr, 16)));
  // The color is already in the list, hence the -1: the first one gets kCarColors itself. The
  // number follows the place in the xml, so a color put in between moves the icons of all after
  // it.
  color.idIcon = int16_t(kCarColors + int(file.colors.size()) - 1);
  putPrice(row, color);
  shop.addPicture(AssetKind::Picture, color.idIcon, row);
}

const Adds styles([](Workshop& shop) {
  CarStyleTable::File file;
  // Whatever is not a decal is read as a color.
  for (const Row& row : shop.rows("tables/carStyles.xml"))
    row.kind() == "decal" ? readDecal(shop, row, file) : readColor(shop, row, file);
  shop.addTable(TableId::CarStyles, [file](auto&) { return writeTable(file); });
});

// --- Races

void readMap(Workshop& shop, const Row& row, RaceCarTable::File& file) {
  RacingRoute& map = file.maps.emplace_back();
  map.indexMap = row.get<int8_t>("id");
  map.icnMap = kRaceMaps + map.indexMap;
  map.idModelMap = row.get<int32_t>("scene");
  map.isTrain = row.get<int>("practice", 0);
  map.nameMap = row.say("name");
  shop.need(AssetKind::Scene, map.idModelMap, row);
  shop.need(AssetKind::Picture, map.icnMap, row);
  for (const Row& each : row.rows("track")) {
    // Tracks of all maps stand in one list, each beside the number of its map; the names refer to
    // the two halves of the new entry.
    auto& [track, indexMap] = file.tracks.emplace_back();
    indexMap = map.indexMap;
    track.indexRoute = each.get<int16_t>("id");
    // Ten numbers for each map: track 3 of map 2 gets 23 after the start. Tracks have to stay
    // within 0 to 9, since track 10 of map 2 would take the picture of track 0 of map 3.
    track.icnRoute = kRaceTracks + map.indexMap * 10 + track.indexRoute;
    track.idModelRoute = each.get<int32_t>("scene");
    track.lapRoute = each.get<int32_t>("laps");
    track.isTrain = each.get<int>("practice", 0);
    track.nameRoute = each.say("name");
    shop.need(AssetKind::Scene, track.idModelRoute, each);
    shop.need(AssetKind::Picture, track.icnRoute, each);
  }
}

// Speeds must be given, while nitro times and the small boost have defaults. A race car shares its
// number with a part, which is asked for at the end.
void readCar(Workshop& shop, const Row& row, RaceCarTable::File& file) {
  RaceCarStat& car = file.cars.emplace_back();
  car.ID = row.get<int16_t>("id");
  car.name = row.say("name");
  car.acc = row.get<float>("speedUp");
  car.maxSpeed = row.get<float>("fastest");
  car.accNitro = row.get<float>("nitroSpeedUp");
  car.vNitro = row.get<float>("nitroFastest");
  car.timeNitro = row.get("nitroSeconds", 2.f);
  car.reachargeTimeNitro = row.get("nitroRest", 3.8f);
  car.miniBoost = row.get("boost", 0.5f);
  car.miniBoostTime = row.get("boostSeconds", 0.7f);
  shop.define("race car", car.ID, row);
  shop.need("part", car.ID, row);
}

const Adds races([](Workshop& shop) {
  RaceCarTable::File file;
  for (const Row& row : shop.rows("tables/races.xml"))
    row.kind() == "car" ? readCar(shop, row, file) : readMap(shop, row, file);
  shop.addTable(TableId::RaceCars, [file](auto&) { return writeTable(file); });
});

}  // namespace
}  // namespace content
