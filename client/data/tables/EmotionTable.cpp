/*
 * Takes over the emoticons with their tabs and runs their animation. Publishing flattens the tabs
 * into one list ordered by key, then has ObjEmotionCs set its glyphs from the finished tables. For
 * drawing, updateIndex moves a tick on and GetImgPaint turns a changed tick into the next picture.
 * When pictures restart, all are dropped and get loaded again at the next painting.
 */
#include "client/data/tables/EmotionTable.h"

#include <algorithm>

#include "client/chat/ObjEmotionCs.h"
#include "client/data/GameData.h"
#include "client/data/tables/IconTables.h"
#include "client/shell/Moment.h"
#include "engine/core/Loop.h"
#include "engine/text/letters.h"

static const At restart(Moment::RestartPictures, [] {
  for (auto& each : GameData::gI().emotions->listEmotionInfo) each->clearImage();
});

void EmotionTable::File::publish() {
  std::vector<EmotionInfo> all;
  Records<&EmotionTab::tabID> freshTabs;
  for (Tab& tab : tabs) {
    if (tab.emoticons.empty()) continue;
    for (EmotionInfo& emoticon : tab.emoticons) {
      emoticon.type = tab.info.type;
      emoticon.tabID = tab.info.tabID;
      emoticon.DeviceKey = engine::toLower(emoticon.DeviceKey);
      emoticon.keyPass = engine::toLower(emoticon.keyPass);
      tab.info.listEmotionID.push_back(emoticon.ID);
      all.push_back(std::move(emoticon));
    }
    freshTabs.add(std::move(tab.info));
  }
  // Ascending order puts ":)" before ":))"; reversing it puts the longer key first.
  std::ranges::stable_sort(all, {}, &EmotionInfo::DeviceKey);
  std::ranges::reverse(all);

  EmotionTable& table = *GameData::gI().emotions;
  table.listEmotionTab = std::move(freshTabs);
  table.listEmotionInfo = Records<&EmotionInfo::ID>(std::move(all));
  ObjEmotionCs::setGlyph();
}

// --- The pictures of one

void EmotionInfo::loadImage() {
  if (isGetImg_) return;
  img_.resize(size_t(std::max<int>(frame, 1)));
  isGetImg_ = true;
  for (size_t i = 0; i < img_.size(); ++i) {
    if (!img_[i]) img_[i] = IconTables::getTexturePar(IDImage + int(i));
    // One missing picture keeps the whole set back, and the next call asks only for the empty
    // places.
    if (!img_[i]) isGetImg_ = false;
  }
}

ImagePtr EmotionInfo::GetImgPaint() {
  loadImage();
  if (!isGetImg_) return nullptr;
  // However often it is painted within a tick, the picture moves on once.
  if (indexSub_ != oldIndex_) {
    oldIndex_ = indexSub_;
    indexImg_ = (indexImg_ + 1) % img_.size();
  }
  return img_[indexImg_];
}

void EmotionInfo::updateIndex() {
  constexpr float kTick = 0.1f;
  constexpr int kTicks = 20;
  if ((timeDelay_ -= engine::loop().frameSeconds()) >= 0) return;
  timeDelay_ = kTick;
  indexSub_ = (indexSub_ + 1) % kTicks;
}

void EmotionInfo::clearImage() {
  img_.clear();
  isGetImg_ = false;
  indexImg_ = 0;
}
