#pragma once
#include <string>
#include <string_view>

#include "client/ui/parts/MyButton.h"
#include "engine/core/Singles.h"
#include "engine/core/Task.h"

namespace engine {
class InputField;
}
class MyScreen;

// The line to type into that all places share. What is sent goes to the screen on which it was opened.
class ChatTextField {
 public:
  static ChatTextField& gI() { return engine::single<ChatTextField>(); }

  void showTF();
  bool isShow() const { return bool(objBase); }
  float coveredBelow() const;  // so high does it reach from the lower edge, also above a keyboard
  void BtnChat_Click();
  void close();   // what was typed is lost
  void forget();  // also what was typed before another screen has come

  // --- Emoticons in lines. Players type keys, messages carry codes, rich text shows tags.
  static std::string convertIconString(std::string_view str);  // keys and codes become tags
  static std::string revertIconString(std::string_view str);   // tags become codes
  static std::string convert_ID_ICON(int32_t id);  // its tag, or empty when it isn't one for texts
  // What another player wrote, as rich text: nothing in it acts but its emoticons.
  static std::string convertForeign(std::string_view str);

  engine::Ref<engine::Object> objBase;
  engine::Ref<engine::InputField> inputChat;
  MyButton btnChat;

 private:
  engine::Task closeWithScreen();

  MyScreen* parentMyScreen_ = nullptr;
  std::string interrupted_;  // by another screen
};

// Without anything that looks like a tag.
std::string withoutTags(std::string text);
