#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class ScrollView;
}

// Picks an emoticon: for a line of the chat screen, or for the own profile.
class EmotionPopup : public Popup {
 public:
  static EmotionPopup& gI() { return engine::single<EmotionPopup>(); }
  EmotionPopup() { SetNewUI(); }

  void startSelectEmotion();
  void startSelectEmoProfile(std::function<void(int16_t)> chosen);
  void end() { close(); }

  void SetNewUI() override;
  void update() override;

 private:
  struct TabEmotion {
    int type = 0;
    int16_t idImgTab = 0;
    std::vector<int16_t> listEmo;
  };
  void open(std::vector<TabEmotion> tabs);
  void addTabs();
  void showColumn(bool isShown);
  bool showTabPictures();
  void SelectTab(size_t index);
  void Emotion_Click(size_t index);

  std::vector<TabEmotion> tabs_;
  std::vector<MyButton> buttons_;
  size_t tab_ = 0;
  bool hasPictures_ = false;
  std::function<void(int16_t)> chosen_;  // none: for a line

 public:  // bound from the template
  engine::Ref<engine::ScrollView> scrollEmotion, scrollTab;
  engine::Ref<engine::Object> contentEmotion, contentTab, line;
  engine::Ref<engine::Rect> bg;
};
