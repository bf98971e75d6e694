#include "client/ui/RingMenu.h"

#include <algorithm>
#include <cmath>

#include "client/characters/Mirel.h"
#include "client/data/ResGame.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/parts/OverObject.h"
#include "client/ui/templates.h"
#include "engine/render/Camera.h"
#include "engine/templates/Binding.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static constexpr float kAround = 260, kWidest = 345, kButton = 62;  // of the ring and of a button
static constexpr float kCell = 133, kMargin = 20;  // of the grid, which leaves free whom it is about
static constexpr Vec2 kCorner{100, 170};           // of it, beside whom it is about
static constexpr int kFewest = 2, kColumns = 4, kRowsShown = 4;

bool RingMenu::isCurrent() const { return Canvas::gI().currentMenu == this; }

void RingMenu::close() {
  if (objMenu) objMenu->setActive(false);
  if (isCurrent()) Canvas::gI().currentMenu = nullptr;
}

// On a ride, the place comes along with the view.
void RingMenu::open(Object& around, std::vector<Entry> entries, float raise) {
  build();
  if (!place_) return;
  entries_ = std::move(entries);
  around_ = around;
  if (place_->target) place_->target->destroy();
  const Mirel* const own = Mirel::own();
  const bool rides = own && own->parentObj;
  place_->target = Object::make(name_, rides ? &Main::gI().camera->object() : nullptr);
  place_->target->setPosition(around.position() + kUp * raise);
  show();
}

// A layer over the whole picture, which lets fingers through to the world.
void RingMenu::build() {
  if (objMenu) return;
  objMenu = instantiate(newUI("/Popups/FanEditMode"), Main::gI().panelWorld.get());
  if (!objMenu) return;
  objMenu->name = name_;
  objMenu->need<Picture>().setTakesTaps(false);
  objMenu->need<Button>().setEnabled(false);
  place_ = objMenu->add<OverObject>();
}

void RingMenu::add(Object& button, const Entry& entry) {
  button.need<Button>().setOnClick([act = entry.act] {
    const TouchCheck touch;
    act();
  });
  if (Object* const caption = button.find("Text")) {
    caption->need<Label>().setText(entry.caption);
    caption->setActive(!entry.caption.empty());
  }
  button.find("RawImage")->need<Picture>().setTexture(ResGame::gI().imgLoading->texture);
  std::erase_if(waiting_, [&](const Waiting& each) { return each.button.get() == &button; });
  waiting_.push_back({button, entry.picture});
}

void RingMenu::showPictures() {
  std::erase_if(waiting_, [](const Waiting& each) {
    if (!each.button) return true;
    const TexturePtr texture = each.picture();
    if (texture) each.button->find("RawImage")->need<Picture>().setTexture(texture);
    return texture != nullptr;
  });
}

void RingMenu::InitUI() {
  // Degrees. Names and bubbles are above, the grid to the right. Captions need room below their buttons.
  const bool hasCaptions = !entries_.empty() && !entries_[0].caption.empty();
  const float first = hasCaptions ? 214 : 228, most = hasCaptions ? 45 : 34;
  // Of many, the last one ends beside the first, and the ring is as wide as there is room between the
  // buttons of the display.
  const float apart = std::min(most, 360 / float(std::max<size_t>(entries_.size(), 1)));
  const float around = std::min(kAround * most / apart, kWidest);
  Object& fan = *objMenu->find("Fan");
  fan.destroyChildren();
  waiting_.clear();
  ring_ = {Vec2(-kButton), Vec2(kButton)};
  for (size_t i = 0; i < entries_.size(); ++i) {
    Object* const button = instantiate(newUI("/BtnActionFan"), &fan);
    if (!button) return;
    const float angle = glm::radians(first - apart * float(i));
    const Vec2 place{around * std::cos(angle), -around * std::sin(angle)};
    button->name = "Action: " + std::to_string(i);
    button->rect()->setAnchored(place);
    ring_ = {glm::min(ring_.min, place - kButton), glm::max(ring_.max, place + kButton)};
    add(*button, entries_[i]);
  }
  showPictures();
  objMenu->find("ListAction")->setActive(false);
  objMenu->setLast();  // in front of what stands over heads
  objMenu->setActive(true);
  place_->reach = ring_;
  place_->place();
}

void RingMenu::showGrid(const std::vector<Entry>& cells) {
  if (!objMenu) return;
  Object& grid = *objMenu->find("ListAction");
  Object& content = *grid.find("ScrollView/Content");
  place_->reach = ring_;
  place_->place();
  const auto sizeOf = [](int count) { return 2 * kMargin + kCell * float(count); };
  const Area inside = OverObject::inside(*objMenu->parent()->rect()).moved(-Vec2(objMenu->localPosition()));
  const float outside = ring_.min.x - kMargin;  // beyond the buttons, where there is room beside the edge
  const bool isRight = inside.max.x - kCorner.x >= sizeOf(kFewest);
  const float room = isRight ? inside.max.x - kCorner.x : outside - inside.min.x;
  const int most = std::clamp(int((room - 2 * kMargin) / kCell), kFewest, kColumns);
  const int count = std::max(1, int(cells.size())), rows = (count + most - 1) / most;
  const int columns = (count + rows - 1) / rows;  // no wider than it must be
  // Cells stay, or the server's additions would take one away from under a finger.
  while (content.children().size() > cells.size()) content.children().back()->destroy();
  for (int i = 0; i < int(cells.size()); ++i) {
    const bool isThere = size_t(i) < content.children().size();
    Object* const cell = isThere ? &content.child(size_t(i)) : instantiate(newUI("/Action"), &content);
    if (!cell) return;
    cell->name = "Action: " + std::to_string(i);
    cell->rect()->setAnchored({kMargin + kCell * float(i % columns), -kMargin - kCell * float(i / columns)});
    add(*cell, cells[size_t(i)]);
  }
  const Vec2 size{sizeOf(columns), sizeOf(std::min(rows, kRowsShown))};
  content.rect()->setHeight(sizeOf(rows));
  content.rect()->setAnchored(Vec2(0));
  const Vec2 corner{isRight ? kCorner.x : outside - size.x, kCorner.y};
  grid.rect()->setSize(size);
  grid.rect()->setAnchored(corner);
  place_->reach = {glm::min(ring_.min, corner - Vec2(0, size.y)),
                   glm::max(ring_.max, corner + Vec2(size.x, 0))};
  showPictures();
  grid.setActive(!cells.empty());
  place_->place();
}

void RingMenu::update() {
  if (place_ && place_->target && around_) return showPictures();
  close();
  note(Closed);
}

void RingMenu::updateKey() {
  if (Canvas::gI().isPointerClick && !input().isDoubleTap()) close();
}
