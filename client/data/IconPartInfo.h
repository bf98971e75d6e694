#pragma once
#include <cstdint>
#include <memory>
#include <string>

class MyAsset;
class MyImage;

// One downloadable file that a table names, and its version.
struct IconPartInfo {
  static constexpr int8_t TYPE_ICON_PART = 5, TYPE_ICON_HOUSE_ITEM = 9, TYPE_MODEL_HOUSE_ITEM = 10,
                          TYPE_ANIM = 11, TYPE_TEXTURE_FACE = 13, TYPE_TEXTURE_PARTICLE = 14,
                          TYPE_ICON_CLAN = 21;

  IconPartInfo() = default;
  IconPartInfo(int16_t id, int8_t type) : ID(id), Type(type) {}

  int16_t ID = 0;
  int16_t version = 0, versionNew = 0;
  int8_t Type = 0;
  std::string fileName;  // instead of the id, for animations
  int8_t TypeData = -1;
  int32_t sizeData = 0;  // bytes, where the table tells

  // None until it has been loaded: ask again whenever it is to show.
  std::shared_ptr<MyImage> image();
  std::shared_ptr<MyAsset> myAsset;
};
