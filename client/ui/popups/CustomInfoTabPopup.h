#pragma once
#include <array>

#include "client/ui/Dialog.h"
#include "client/ui/parts/MyButton.h"
#include "client/ui/popups/CustomInfo.h"

namespace engine {
class ScrollView;
class Task;
}  // namespace engine

// A panel that the server has made, with up to three buttons. What the player chooses goes back to it.
class CustomInfoTabPopup : public Dialog {
 public:
  static CustomInfoTabPopup& gI() { return engine::single<CustomInfoTabPopup>(); }
  CustomInfoTabPopup() { SetNewUI(); }

  void start(CustomInfo info);
  void doSelectImage();  // the player picks a picture

  void SetNewUI() override;
  void InitUI() override;
  void onLoadImage(const engine::Image& picked);  // from the gallery

 private:
  void addText(const std::string& text, const std::string& style = "text");
  void addRow(const CustomInfo::Row& row, int index);
  void addPictureArea();
  engine::Task countDown(engine::Ref<engine::Label> label, int64_t end);
  void setButtons();
  void answer(int button);
  void clickCell(int row);

  CustomInfo info_;
  int index_ = 0;             // the row tapped last
  engine::TexturePtr image_;  // the picture picked last

 public:  // bound from the template
  engine::Ref<engine::Label> txtTitle;
  engine::Ref<engine::ScrollView> scroll;
  engine::Ref<engine::Object> tabContent;
  MyButton btnLeft, btnRight, btnCenter;
};
