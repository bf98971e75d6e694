/*
 * Puts a text into the world that looks after itself. show builds the object, its letters and this
 * behaviour; from then on frame adds the dots and asks isOver_ whether to destroy the object.
 * isOver must hold a function, and what it refers to must last as long as the text.
 */
#include "client/earlier/UITextFindPath.h"

#include "client/base/mSystem.h"
#include "client/shell/Main.h"
#include "engine/render/Camera.h"
#include "engine/render/WorldText.h"

using namespace engine;

void UITextFindPath::show(const std::string& text, Vec3 position, std::function<bool()> isOver) {
  constexpr float kSize = 5;
  Object& object = Object::make("TextFindPath");
  object.setPosition(position);
  auto& letters = object.add<WorldText>();
  letters.setText(text);
  letters.setSize(kSize);
  letters.setBold(true);
  letters.setOutline(0.5f, {0.17f, 0.15f, 0.32f, 1});
  auto& label = object.add<UITextFindPath>();
  label.txtFind_ = text;
  label.isOver_ = std::move(isOver);
  label.text_ = letters;
  label.timeWait_ = mSystem::currentTimeMillis();
}

void UITextFindPath::frame() {
  constexpr int kMostDots = 4, kPause = 1000;
  if (const int64_t now = mSystem::currentTimeMillis(); now - timeWait_ >= kPause) {
    timeWait_ = now;
    // Runs through 0 to 4 dots and back to 0, so a round takes five pauses.
    numDot_ = numDot_ == kMostDots ? 0 : numDot_ + 1;
    text_->setText(txtFind_ + std::string(size_t(numDot_), '.'));
  }
  if (isOver_()) object().destroy();
}

// Takes the camera's rotation instead of looking at its position, which keeps the letters parallel
// to the screen.
void UITextFindPath::late() { object().setRotation(Main::gI().camera->object().rotation()); }
