/*
 * Turns the gifts that a server message offers into store entries beside the player who has the
 * focus. Offered parses the message and passes the list to start, which notes the receiver and
 * fills the store; confirming an entry asks a question, and its answer sends the gift to that
 * receiver. A list that arrives while the screen is open replaces the old one, and an empty one
 * then closes the screen.
 */
#include "client/inventory/GiftSVScr.h"

#include <algorithm>

#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/shop/StoreScreen.h"
#include "client/texts/gifts.h"
#include "client/texts/shop.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Figure.h"
#include "client/world/Load.h"

using namespace engine;

static constexpr int8_t kClothes = 0, kBox = 1;

// It comes again after each present, with what is left.
void GiftSVScr::start(std::vector<Gift> gifts) {
  gifts_ = std::move(gifts);
  // While the screen is open, receiver and title stay as they are, even if another player has the
  // focus by now.
  if (IsCurrent()) return gifts_.empty() ? void(goBack()) : showGifts();
  const Ref<Mirel> who = Load::gI().focusPlayer;
  if (!who || !showOnSpot(this, who.get())) return;
  receiver_ = who->ID;
  title_ = MyTT::presentFor + who->name;
  showGifts();
}

void GiftSVScr::takeAgain() {
  // Only the ID is kept, so the player is looked up anew and may be gone; then there is nobody to
  // give to.
  const Mirel* const who = Load::gI().getMirel(receiver_);
  if (!who) return backToLast();
  if (showOnSpot(this, who)) showGifts();
}

void GiftSVScr::showGifts() {
  List all;
  // IdPart serves as both IDs of the entry. getGift reverses this mapping, so a new kind has to be
  // added in both places.
  for (const auto& each : gifts_)
    all.push_back(CastType::of(each.typeGift == kClothes ? CastType::CLOTH
                               : each.typeGift == kBox   ? CastType::ITEMKIT
                                                         : CastType::BUY_ROCK,
                               each.IdPart, each.IdPart));
  CastStore::start({}, std::move(all));
}

// --- The presents

const GiftSVScr::Gift* GiftSVScr::getGift(const CastType& entry) const {
  const int8_t type = entry.type == CastType::CLOTH     ? kClothes
                      : entry.type == CastType::ITEMKIT ? kBox
                                                        : int8_t(2);
  // The type is compared too, since a box and a piece of clothing may share a number. The pointer
  // leads into gifts_ and holds only until the next list replaces it.
  const auto found = std::ranges::find_if(
      gifts_, [&](const Gift& each) { return each.typeGift == type && each.IdPart == entry.idItem; });
  return found == gifts_.end() ? nullptr : &*found;
}

void GiftSVScr::adjust(const CastType& entry, StoreLook& look) const {
  const Gift* const gift = getGift(entry);
  look.text = gift && entry.type != CastType::CLOTH ? "x" + std::to_string(gift->maxCount) : "";
  look.money = Money::None;
  look.label = 0;
  look.hasDetails = true;
  look.buy = MyTT::gift;
}

bool GiftSVScr::tryOn(const CastType& entry) {
  const auto part = entry.type == CastType::CLOTH ? GameData::gI().parts->getPart(entry.idItem) : nullptr;
  if (part && figure_ && figure_->isShown()) {
    figure_->tryOn(*part);
    figure_->admire(*part);
  }
  return true;
}

void GiftSVScr::confirm(const CastType& entry) {
  if (const Gift* const gift = getGift(entry)) startGiftMultiItem(*gift);
}

void GiftSVScr::startGiftMultiItem(const Gift& gift) {
  // Gift and receiver are copied, because gifts_ may be exchanged while the question is still
  // open.
  const auto give = [gift, to = receiver_](int32_t count) {
    GlobalService::gI().sendGiftCustomShop(to, gift.typeGift, gift.IdPart, count);
  };
  // Clothes have no number to choose, so -1 is sent as their count.
  constexpr int32_t kUncounted = -1;
  InfoPopup& question = InfoPopup::gI();
  if (gift.typeGift == kClothes)
    question.ask(gift.askGift, [give] { give(kUncounted); });
  else
    question.askHowMany(gift.askGift, gift.maxCount, give);
  question.btnRight.SetText(MyTT::gift);
}

namespace {

struct Offered {
  explicit Offered(myReader& in) {
    // This number is not used, but it has to be read for the count after it to be found.
    in.ReadInt();
    for (int left = in.ReadShort(); left > 0; --left) {
      GiftSVScr::Gift& gift = gifts.emplace_back();
      gift.typeGift = int8_t(in.ReadByte());
      gift.IdPart = in.ReadShort();
      gift.askGift = in.ReadUTF();
      // The message holds no count for clothes; reading one would shift all that follows.
      if (gift.typeGift != kClothes) gift.maxCount = in.ReadInt();
    }
  }
  void apply() { GiftSVScr::gI().start(std::move(gifts)); }
  std::vector<GiftSVScr::Gift> gifts;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::CUSTOM_SHOP_GIFT, reads<Offered>}};

}  // namespace
