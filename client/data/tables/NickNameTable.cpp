/*
 * Replaces the list of titles and animates their pictures by the clock of the loop.
 */
#include "client/data/tables/NickNameTable.h"

#include <algorithm>

#include "client/data/GameData.h"
#include "client/data/tables/IconTables.h"
#include "engine/core/Loop.h"

void NickNameTable::File::publish() {
  GameData::gI().nickNames->listNickNameInfo = Records<&NickNameInfo::ID>(std::move(titles));
}

void NickNameInfo::loadImageProfile() {
  imgProfile_.resize(size_t(std::max<int>(countFrameImageInfo, 1)));
  for (size_t i = 0; i < imgProfile_.size(); ++i)
    if (!imgProfile_[i]) imgProfile_[i] = IconTables::getTexturePar(IDImageInfo + int(i));
}

ImagePtr NickNameInfo::GetNickNameImg() const {
  constexpr double kSecondsEach = 0.2;
  // Empty until loadImageProfile has run; the remainder below would then divide by zero.
  if (imgProfile_.empty()) return nullptr;
  // With 4 pictures at 1.3 seconds: 6 steps have passed, and 6 % 4 shows picture 2.
  return imgProfile_[size_t(engine::loop().seconds() / kSecondsEach) % imgProfile_.size()];
}
