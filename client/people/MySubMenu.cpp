/*
 * Gives an object from a template a picture that can be tapped, and passes taps on it to the
 * SubMenuChar bubble of the player whose number the template filled in.
 */
#include "client/people/MySubMenu.h"

#include "client/data/MyImage.h"
#include "client/people/SubMenuChar.h"
#include "client/world/Taps.h"
#include "engine/physics/Collider.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<MySubMenu> registered("MySubMenu", {field("player", &MySubMenu::player)});

static const Taps::ByName badges{{"subMenu", [](const Taps::Tapped& tapped) {
                                    if (const auto* const badge = tapped.object.get<MySubMenu>())
                                      badge->click();
                                  }}};

void MySubMenu::started() {
  constexpr float kPixels = 10;  // to a unit
  const ImagePtr image = MyImage::createImagePNG("NewUI/VX2/image/Furniture/BG_Bt_1");
  if (!image) return;
  auto& picture = object().add<SpriteRenderer>();
  picture.sprite = MyImage::createSprite(image->texture);
  picture.pixelsPerUnit = kPixels;
  // As large as the picture: an image of 40 by 20 pixels gives 4 by 2 units.
  object().add<BoxCollider>().setSize({float(image->w) / kPixels, float(image->h) / kPixels, 1});
}

void MySubMenu::click() const {
  // The bubble is looked up at each tap; without one, nothing happens.
  if (SubMenuChar* const bubble = SubMenuChar::find(player)) bubble->SubMenu_Click();
}
