/*
 * Turns catalogue numbers into functions that fetch a picture when called. The catalogue is looked
 * up once, when the function is made; the picture itself is asked for anew at each call, so one
 * that arrives late still shows up.
 */
#include "client/data/pictures.h"

#include <cstdlib>
#include <string>

#include "client/data/GameData.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/UpgradeTable.h"

PictureOf pictureOfPart(int16_t id) {
  return [icon = GameData::gI().icons->getIconPartInfo(id)] { return icon->image(); };
}

PictureOf pictureOfItem(int16_t id) {
  const auto item = GameData::gI().items->getItemInventoryInfo(id);
  if (!item || item->IDIcon <= 0) return nullptr;
  return [icon = item->IDIcon] { return IconTables::getTextureIconHouse(icon); };
}

PictureOf pictureOfMaterial(int16_t id) {
  const auto material = GameData::gI().upgrades->getMaterialUpdateInfo(id);
  if (!material) return nullptr;
  // Clothing has its picture among the parts, so idImg is a part's number here.
  if (material->type == materialUpdateInfo::CLOTHING) return pictureOfPart(material->idImg);
  return [image = material->idImg] { return IconTables::getTexturePar(image); };
}

engine::Sprite coverOf(int16_t song) {
  constexpr int kCovers = 6;
  // The remainder picks a cover from 0 to 5: song 20 gets Cover_2, and song -7 gets Cover_1.
  return engine::loadSprite("NewUI/VX2/image/RoomDance/Cover_" + std::to_string(std::abs(song) % kCovers));
}
