/*
 * Hangs a clickable sign over each player who calls out goods for sale, and keeps the signs by
 * player id. A new call replaces the old sign, while leaving the place, a player's going or a shop
 * restart takes signs away. Each sign follows its seller by itself, frame by frame.
 */
#include "client/stalls/ShopTradePopup.h"

#include <algorithm>

#include "client/base/mSystem.h"
#include "client/characters/Mirel.h"
#include "client/characters/NameScript.h"
#include "client/characters/rest.h"
#include "client/characters/whenThere.h"
#include "client/net/GlobalService.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/ui/parts/FreeSpot.h"
#include "client/ui/templates.h"
#include "client/world/Load.h"
#include "engine/render/Camera.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/spaces.h"

using namespace engine;

static const At placeLeft(Moment::PlaceLeft, [] { ShopTradePopup::gI().clearShopTradeOther(); });
static const At gone(Moment::PlayerGone, [](int32_t id) { ShopTradePopup::gI().deleteShopTradeOther(id); });
static const At restart(Moment::RestartShop, [] { ShopTradePopup::gI().clearShopTradeOther(); });

namespace {

class FollowSeller : public Behaviour {
 public:
  Ref<Object> follow;
  void frame() override {
    constexpr float kAbove = 38;
    constexpr Vec3 kOutOfSight{0, -10000, 0};
    // The seller's object may vanish before the sign does, so it is checked in every frame.
    if (!follow || !Main::gI().camera) return;
    // The sign stands 38 above the seller's position, or at the top of the name if that is higher.
    Vec3 foot = follow->position() + Vec3(0, kAbove, 0);
    const Object* const hip = follow->find("root/hip");
    if (const NameScript* const name = hip ? NameScript::of(*hip) : nullptr)
      foot.y = std::max(foot.y, name->top());
    Vec3 pixel = Main::gI().camera->toScreen(foot);
    // The camera gives pixels, so the sign's size is turned into pixels too before room is sought
    // for it.
    const Vec2 size = Vec2(object().rect()->width(), object().rect()->height()) * pixelsPerUnit();
    const auto middle =
        middleBesideCards({{pixel.x - size.x / 2, pixel.y}, {pixel.x + size.x / 2, pixel.y + size.y}});
    pixel.x = middle.value_or(pixel.x);
    // Without room, or with the seller behind the camera, the sign is moved far away. It stays
    // active, because that state belongs to turnOn.
    object().setPosition(middle && pixel.z > 0 ? mSystem::positionToUISpace(pixel) : kOutOfSight);
  }
};

}  // namespace

static void makeSign(Mirel& seller, const std::string& text, Object& sign) {
  constexpr float kWidest = 250, kLowest = 88, kHighest = 200, kAround = 50;
  sign.add<FollowSeller>().follow = *seller.gameObj;
  Label& label = sign.find("Text")->need<Label>();
  label.setText(text);
  // A text 120 wide gives a sign of 170; one of 400 is held at 300.
  sign.rect()->setWidth(std::min(label.preferredWidth() + kAround, kWidest + kAround));
  sign.rect()->setHeight(std::clamp(label.preferredHeight() + kAround, kLowest, kHighest));
  // Keeps the id and not the seller, who may be gone when the sign is tapped.
  sign.need<Button>().setOnClick([id = seller.ID] {
    if (ShopTradePopup::gI().isClick) GlobalService::gI().sendShopTrade(id);
  });
  sign.setFirst();
}

void ShopTradePopup::setShopTradeOther(const std::string& callSell, int32_t userID) {
  whenThere(userID, [this, callSell](Mirel& seller) {
    constexpr int16_t kSells = 51;
    // The old sign has to go first, or its entry would be overwritten and it would stay on the
    // screen. This also puts the seller at rest, so the selling action must come later.
    deleteShopTradeOther(seller.ID);
    Object* const sign = instantiate(newUI("/Popups/ShopTradePopup"), Main::gI().chatpopupParent.get());
    if (!sign || !seller.gameObj) return;
    seller.playAction(kSells);
    makeSign(seller, callSell, *sign);
    // A sign made while they are turned off starts hidden.
    sign->setActive(turnOn_);
    listShopTradeOther_[seller.ID] = *sign;
  });
}

void ShopTradePopup::deleteShopTradeOther(int32_t userId) {
  const auto found = listShopTradeOther_.find(userId);
  if (found == listShopTradeOther_.end()) return;
  if (found->second) found->second->destroy();
  listShopTradeOther_.erase(found);
  // The seller may have left already; one still here stops the selling action.
  if (Mirel* const seller = Load::gI().getMirel(userId)) seller->playAction(restAction(*seller));
}

// Takes away the signs alone: unlike the removal of one, it leaves the sellers' actions as they
// are.
void ShopTradePopup::clearShopTradeOther() {
  for (const auto& [id, sign] : listShopTradeOther_)
    if (sign) sign->destroy();
  listShopTradeOther_.clear();
}

void ShopTradePopup::turnOnShopTradeOther(bool turnOn) {
  // Kept for signs that are made later.
  turnOn_ = turnOn;
  for (const auto& [id, sign] : listShopTradeOther_)
    if (sign) sign->setActive(turnOn);
}
