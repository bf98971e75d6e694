/*
 * Builds a row of tab buttons and shows which one is open. show replaces what the holder contains,
 * and its buttons report taps on tabs other than the marked one. It leaves the mark as it was, so
 * the caller has to call mark after it for the new buttons to show it.
 */
#include "client/ui/parts/TabRow.h"

#include "client/ui/templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

static void showPicture(Object& tab, const char* look, const Sprite& picture) {
  if (Object* const found = tab.find(look)) found->need<Picture>().setSprite(picture);
}

void TabRow::show(Object& holder, const std::vector<Tab>& tabs, std::function<void(size_t)> tapped) {
  holder.destroyChildren();
  buttons_.clear();
  for (size_t i = 0; i < tabs.size(); ++i) {
    const Tab& tab = tabs[i];
    Object* const made = instantiate(newUI(tab.caption.empty() ? "/BtnTab" : "/Button/BtnTabFocus"), &holder);
    if (!made) return;
    made->name = "BtnTab_" + std::to_string(i);
    showPicture(*made, "Unfocus", tab.picture);
    showPicture(*made, "Focus", tab.chosen);
    MyButton& button = buttons_.emplace_back(made);
    button.SetText(tab.caption);
    // The callback keeps `this`, so the row must stay at its address while its buttons can be
    // tapped. It reads marked_ at the tap, not when the button is made.
    button.SetActionOnClick([this, i, tapped] {
      if (i != marked_) tapped(i);
    });
  }
}

void TabRow::mark(size_t index) {
  marked_ = index;
  for (size_t i = 0; i < buttons_.size(); ++i) {
    buttons_[i].SetFocus(i == index);
    Object& tab = buttons_[i].button->object();
    // A tab without a "Focus" child has no second look to switch to, so its picture's style tells
    // whether it is open.
    if (!tab.find("Focus")) tab.need<Picture>().setStyle(i == index ? "tab.selected" : "tab");
  }
  const Object* const open = objectOf(index);
  auto* const list = open ? open->parent()->parent()->get<ScrollView>() : nullptr;
  if (!list) return;
  // The tab itself comes last, so that it is in sight even if its neighbours do not fit too. For
  // index 0, index - 1 wraps to the largest size_t, for which objectOf gives null.
  for (const size_t each : {index + 1, index - 1, index})  // its neighbours show that there are more
    if (const Object* const tab = objectOf(each)) list->scrollIntoSight(*tab->rect());
}

Object* TabRow::objectOf(size_t index) const {
  return index < buttons_.size() ? &buttons_[index].button->object() : nullptr;
}
