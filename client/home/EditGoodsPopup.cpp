#include "client/home/EditGoodsPopup.h"

#include <cmath>

#include "client/home/HouseScr.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/MyButton.h"
#include "client/ui/OutsidePanelClick.h"
#include "client/ui/templates.h"
#include "engine/render/Camera.h"
#include "engine/resources/Pictures.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Window<EditGoodsPopup> window("/Popups/FanEditMode", {part("Fan", &EditGoodsPopup::Fan)});

// Turning leaves the menu open for more of it.
struct HouseAction {
  const char* img;
  bool closes;
  void (*perform)();
};
static constexpr HouseAction kActions[]{
    {"hd/ResImg/Home/icn_Menu7", true, [] {}},  // it is selected: the finger moves it
    {"hd/ResImg/Home/icn_Menu2", false, [] { HouseScr::gI().rotate(); }}};

void EditGoodsPopup::SetNewUI() {
  constexpr float kAround = 260, kFirst = 280, kApart = 36;  // degrees
  if (!build(window)) return;
  objPopup->name = "EditGoodsPopup";
  for (size_t i = 0; i < std::size(kActions); ++i) {
    Object* const made = instantiate(newUI("/BtnActionFan"), Fan.get());
    if (!made) return;
    const float angle = glm::radians(kFirst - kApart * float(i));
    made->name = "Action: " + std::to_string(i);
    made->rect()->setAnchored({kAround * std::cos(angle), -kAround * std::sin(angle)});
    made->find("RawImage")->need<Picture>().setSprite(loadSprite(kActions[i].img));
    made->need<Button>().setOnClick([this, i] {
      if (kActions[i].closes) end();
      const TouchCheck touch;
      kActions[i].perform();
    });
  }
}

void EditGoodsPopup::start(HouseItem& item) {
  if (!objPopup) return;
  Canvas::gI().isPointerClick = false;
  item_ = item;
  show();
  update();
}

void EditGoodsPopup::end() {
  if (objPopup) objPopup->setActive(false);
  if (isCurrent()) close();
}

void EditGoodsPopup::update() {
  constexpr float kWall = 35;
  if (!item_ || !item_->obj || !Fan) return;
  const Vec3 place = item_->obj->position() + Vec3(0, item_->kind == Footprint::Hangs ? kWall : 0, 0);
  const Vec3 pixel = Main::gI().camera->toScreen(place);
  Fan->setPosition({pixel.x, pixel.y, 0});
}
