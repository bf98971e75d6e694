/*
 * Merges a newer table into the parts and picks parts for a slot. Known parts are changed in
 * place, so whoever holds a pointer to one sees the new values. The rows come first, because the
 * later sections only look parts up and skip IDs that they do not find.
 */
#include "client/data/tables/PartTable.h"

#include <algorithm>

#include "client/data/AssetVersions.h"
#include "client/data/GameData.h"

namespace {

constexpr int8_t kPartModel = 1;

void fill(ItemPart& part, PartTable::File::Part& row) {
  part.name = std::move(row.name);
  part.zOrder = row.zOrder;
  part.gender = row.gender;
  part.shop = row.shop;
  part.moneytype = row.moneytype;
  part.price = row.price;
  part.idData = row.idData;
  part.typeInfo = row.typeInfo;
  // A row without effects leaves the part's old ones.
  if (!row.partical.empty()) part.partical = std::move(row.partical);
  // Cleared for each row; the second models, entered after all rows, set it again where there is
  // one.
  part.idPart2 = -1;
}

}  // namespace

void PartTable::File::publish() {
  GameData& data = GameData::gI();
  PartTable& table = *data.parts;
  for (Part& row : parts) {
    auto part = table.getPart(row.ID);
    if (!part) part = table.listPart.add(ItemPart(row.ID));
    data.versions->SetNewVersion(kPartModel, ItemPart::modelOf(row.ID, row.idData), row.version);
    fill(*part, row);
  }
  for (const SecondModel& model : secondModels)
    if (const auto part = table.getPart(model.ID)) {
      part->idPart2 = model.idPart2;
      data.versions->SetNewVersion(kPartModel, model.idPart2, model.version);
    }
  // Unlike the parts, these two lists are not merged: what the new table does not name is gone.
  table.listClothesPart = table.listFaceInfoPart = {};
  for (ClothesPart& clothes : types)
    if (!clothes.listType.empty()) table.listClothesPart.add(std::move(clothes));
  for (ClothesPart& clothes : faces) table.listFaceInfoPart.add(std::move(clothes));
  for (const Action& action : actions)
    if (const auto part = table.getPart(action.ID)) part->actionPart = action.actionPart;
  for (Info& info : infos)
    if (const auto part = table.getPart(info.ID)) part->infoMore = std::move(info.infoMore);
}

std::vector<std::shared_ptr<ItemPart>> PartTable::getPartList(int16_t zOrder, int8_t gender,
                                                              std::span<const int32_t> listIgnore) const {
  std::vector<std::shared_ptr<ItemPart>> found;
  for (const auto& part : listPart)
    if (part->zOrder == zOrder && (gender == -1 || part->gender == gender) &&
        std::ranges::find(listIgnore, part->ID) == listIgnore.end())
      found.push_back(part);
  return found;
}
