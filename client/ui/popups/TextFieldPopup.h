#pragma once
#include <string>
#include <vector>

#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class InputField;
class Label;
}  // namespace engine

// A form that the server has made: a text, and fields to fill in.
class TextFieldPopup : public Popup {
 public:
  static TextFieldPopup& gI() { return engine::single<TextFieldPopup>(); }
  TextFieldPopup() { SetNewUI(); }

  enum Kind : int8_t { ALL = 0, NUMBER = 1, PASS = 2, TEXT = 3 };
  struct Field {
    std::string name;
    int8_t kind = ALL;
    bool operator==(const Field&) const = default;
  };
  void start(const std::string& info, int32_t id, int8_t subId, std::vector<Field> fields);

  void SetNewUI() override;
  void InitUI() override;

 private:
  void OK_click();
  void Cancel_click();

  int32_t id_ = 0;  // goes back with the answer, as `subId_`
  int8_t subId_ = 0;
  std::string info_;
  std::vector<Field> fields_;
  std::vector<engine::Ref<engine::InputField>> inputFields_;
  std::vector<std::string> typed_;  // last

 public:  // bound from the template
  engine::Ref<engine::Object> rtBg, rtBot, tfPos;
  engine::Ref<engine::Label> txtInfo;
  MyButton Ok, Cancel;
};
