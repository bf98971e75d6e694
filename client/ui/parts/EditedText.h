#pragma once
#include <functional>
#include <optional>
#include <string>

#include "client/ui/parts/MyButton.h"

namespace engine {
class InputField;
}

// A text about somebody that its owner edits in place. Emoticons show as pictures, and where there is none
// yet, its owner is asked for one.
class EditedText {
 public:
  // `asks` is a text of the client: another language may come.
  void begin(engine::Label& shown, engine::InputField& input, const MyButton& edit, const std::string& asks,
             std::function<void(const std::string& text)> changed);
  void show(std::string text, bool isOwn);
  // Somebody else has changed it. Whoever edits it goes on, and sees that if he types nothing.
  void change(std::string text, bool isOwn);

 private:
  void edit();  // or the end of it
  bool isOnButton() const;
  std::string text_;
  std::optional<std::string> changedTo_;  // while it is edited
  const std::string* asks_ = nullptr;
  engine::Ref<engine::Label> shown_;
  engine::Ref<engine::InputField> input_;
  MyButton edit_;
  std::function<void(const std::string&)> changed_;
};
