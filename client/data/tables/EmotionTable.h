#pragma once
#include "client/data/MyImage.h"
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

struct EmotionTab {
  static constexpr int8_t SMILE = 0, STICKER = 1, BUZZ = 2;

  int16_t tabID = 0;
  int8_t type = SMILE;
  std::string name;
  int8_t moneyType = 0;
  int32_t money = 0;
  int16_t idSound = 0, idImgShop = 0, idImgTab = 0;
  std::vector<int16_t> listEmotionID;
};

struct EmotionInfo {
  int16_t ID = 0;
  int8_t type = 0;  // like its tab's
  int16_t tabID = 0;
  std::string DeviceKey;  // what a player types for it
  std::string keyPass;    // what messages have in its place
  int8_t frame = 0;       // how many pictures it has, from IDImage on
  std::string name;
  int16_t IDImage = 0;

  // --- Its pictures, which all that show it share
  void loadImage();        // what is missing of them
  ImagePtr GetImgPaint();  // the one to show now; none until all are there
  void updateIndex();      // each frame, by each that shows it: several make it faster
  void clearImage();

  static void columns(auto& file, auto& emoticon) {
    file(emoticon.ID, trimmed(emoticon.DeviceKey), trimmed(emoticon.keyPass), emoticon.frame, emoticon.name,
         emoticon.IDImage);
  }

 private:
  std::vector<ImagePtr> img_;
  bool isGetImg_ = false;
  size_t indexImg_ = 0;
  int indexSub_ = 0, oldIndex_ = 0;  // the tick, and the one shown last
  float timeDelay_ = -1;
};

class EmotionTable {
 public:
  std::shared_ptr<EmotionInfo> getEmotionInfo(int32_t ID) const { return listEmotionInfo.find(int16_t(ID)); }
  std::shared_ptr<EmotionTab> getEmotionTab(int32_t ID) const { return listEmotionTab.find(int16_t(ID)); }

  // A key that begins like another and goes on stands before it, so that the longer one is found first.
  Records<&EmotionInfo::ID> listEmotionInfo;
  Records<&EmotionTab::tabID> listEmotionTab;

  struct File {
    struct Tab {
      EmotionTab info;
      std::vector<EmotionInfo> emoticons;
      static void columns(auto& file, auto& tab) {
        file(tab.info.tabID, tab.info.type, tab.info.name, tab.info.moneyType, tab.info.money,
             tab.info.idSound, tab.info.idImgShop, tab.info.idImgTab, tab.emoticons);
      }
    };
    std::vector<Tab> tabs;
    static void columns(auto& file, auto& table) { file(counted<int8_t>(table.tabs)); }
    void publish();
  };
};
