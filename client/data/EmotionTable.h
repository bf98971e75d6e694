#pragma once
#include "client/data/Records.h"
#include "client/data/columns.h"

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

  static void columns(auto& file, auto& emoticon) {
    file(emoticon.ID, trimmed(emoticon.DeviceKey), trimmed(emoticon.keyPass), emoticon.frame, emoticon.name,
         emoticon.IDImage);
  }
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
