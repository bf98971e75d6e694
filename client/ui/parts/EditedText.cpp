/*
 * Swaps a shown text for an input field and back. begin must come first, since the other methods
 * use the parts it stores, and its callbacks hold `this`, so the object must stay where it is.
 * show leads to the reading state, while edit switches between the two, told apart by whether the
 * field is active.
 */
#include "client/ui/parts/EditedText.h"

#include <algorithm>

#include "client/chat/ChatInput.h"
#include "client/chat/ChatTextField.h"
#include "client/chat/isBlank.h"
#include "client/data/tables/columns.h"
#include "client/texts/social.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/InputField.h"

using namespace engine;

void EditedText::begin(Label& shown, InputField& input, const MyButton& edit, const std::string& asks,
                       std::function<void(const std::string&)> changed) {
  shown_ = shown;
  input_ = input;
  edit_ = edit;
  asks_ = &asks;
  changed_ = std::move(changed);
  edit_.SetActionOnClick([this] { this->edit(); });
  input.setShown(shownInput);
  input.setOnEnd([this](bool) {
    // With a finger on the button, its click calls edit. If the field's end did so too, that click
    // would find the field closed and open it again.
    if (input_->object().activeSelf() && !isOnButton()) this->edit();
  });
}

void EditedText::change(std::string text, bool isOwn) {
  if (input_->object().activeSelf())
    changedTo_ = std::move(text);
  else
    show(std::move(text), isOwn);
}

void EditedText::show(std::string text, bool isOwn) {
  text_ = std::move(text);
  changedTo_.reset();
  input_->setPlaceholder(*asks_);
  input_->object().setActive(false);
  edit_.SetActive(isOwn);
  constexpr float kAround = 28, kButton = 108;
  Rect& place = *shown_->object().rect();
  Vec4 offsets = place.offsets();
  offsets.z = isOwn ? kButton : kAround;
  place.setOffsets(offsets);
  shown_->object().setActive(true);
  shown_->setText(!isBlank(text_) ? ChatTextField::convertForeign(text_) : isOwn ? *asks_ : MyTT::emptyIntro);
}

// A tap on the button ends it as well, with its click.
bool EditedText::isOnButton() const {
  return edit_.button && std::ranges::any_of(input().fingers(), [this](const Input::Finger& finger) {
           return edit_.button->rect().contains(finger.position);
         });
}

// However one leaves the field, what was typed is kept.
void EditedText::edit() {
  if (input_->object().activeSelf()) {
    std::string typed = trim(ChatTextField::revertIconString(fromInput(input_->text())));
    // He typed nothing new, so the text that came meanwhile is shown and not reported as his
    // change. Otherwise his own wins, and show drops the waiting one.
    if (changedTo_ && typed == text_) return show(std::move(*changedTo_), true);
    show(std::move(typed), true);
    changed_(text_);
    return;
  }
  input_->object().setActive(true);
  shown_->object().setActive(false);
  input_->setText(toInput(ChatTextField::convertIconString(text_)));
  input_->select();
}
