/*
 * Keeps one table from a kind of goods to the functions that describe it, and adds the row for
 * clothes. Rows register themselves while the program starts, and lookOf() and showDetails() then
 * pick the row by the entry's type.
 */
#include "client/shop/StoreKinds.h"

#include "client/base/RowTable.h"
#include "client/data/GameData.h"
#include "client/data/pictures.h"
#include "client/data/tables/PartTable.h"
#include "client/shop/partPrices.h"
#include "client/texts/shop.h"
#include "client/ui/popups/InfoItemPopup.h"

static RowTable<int8_t, StoreKinds::Row>& table() {
  // Made on first use, because rows in other source files may be added before this file's own
  // statics exist.
  static RowTable<int8_t, StoreKinds::Row> rows;
  return rows;
}

StoreKinds::StoreKinds(std::initializer_list<Row> rows) {
  for (const Row& row : rows) table().add(row.kind, "the goods of kind " + std::to_string(row.kind), row);
}

StoreLook StoreKinds::lookOf(const CastType& entry) {
  const Row* const row = table().find(entry.type);
  return row ? row->look(entry) : StoreLook();
}

void StoreKinds::showDetails(const CastType& entry) {
  if (const Row* const row = table().find(entry.type)) row->showDetails(entry);
}

// --- Clothes

static StoreLook lookOfClothes(const CastType& entry) {
  const auto part = GameData::gI().parts->getPart(entry.idItem);
  if (!part) return {};
  StoreLook look;
  look.picture = pictureOfPart(part->ID);
  look.label = part->typeInfo;
  look.buy = MyTT::buy;
  // A rock without a picture is left out, so there may be fewer pictures than ids.
  for (const int16_t id : entry.listRock)
    if (PictureOf rock = pictureOfMaterial(id)) look.rocks.push_back(std::move(rock));
  return look.cost(lowestPrice(*part));
}

static void showClothes(const CastType& entry) {
  const auto part = GameData::gI().parts->getPart(entry.idItem);
  if (part) InfoItemPopup::gI().startClothInfo(part->name, "", "", pictureOfPart(part->ID));
}

static const StoreKinds clothes{{CastType::CLOTH, lookOfClothes, showClothes}};
