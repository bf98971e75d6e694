#pragma once
#include <functional>
#include <memory>
#include <string>

#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class InputField;
class Label;
}  // namespace engine
class LatePicture;
class MyImage;

// Asks for a number to type: how many of a thing to buy.
class KeyBoardPopup : public Popup {
 public:
  static KeyBoardPopup& gI() { return engine::single<KeyBoardPopup>(); }
  KeyBoardPopup() { SetNewUI(); }

  using Icon = std::function<std::shared_ptr<MyImage>()>;
  // `agreed` hears a number above 0, or nothing. What is typed takes the place of `countBuy`.
  void start(const std::string& what, Icon picture, int countBuy, std::function<void(int)> agreed);
  void SetNewUI() override;

 private:
  void agree();
  std::function<void(int)> agreed_;
  int count_ = 1;  // without a number typed

 public:  // bound from the template
  engine::Ref<engine::Label> txtTitle;
  engine::Ref<LatePicture> icon;
  engine::Ref<engine::InputField> tfNumber;
  MyButton btnLeft, btnCenter;
};
