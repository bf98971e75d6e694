/*
 * Opens the player's gift boxes and follows the server's answers. A tap on an opened box sends the
 * request at once, while one that waits or is opening asks the player first. The answer arrives in
 * `onOpenGift`, which either changes the box in the inventory or shows what was inside, one popup
 * after another. The time left is worked out from `timeLeftOpen` and `toldAt`, so the two must be
 * set together.
 */
#include "client/inventory/giftBoxes.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "client/base/Price.h"
#include "client/base/myReader.h"
#include "client/data/GameData.h"
#include "client/data/pictures.h"
#include "client/data/tables/PartTable.h"
#include "client/inventory/Inventory.h"
#include "client/inventory/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/texts/answers.h"
#include "client/texts/gifts.h"
#include "client/texts/times.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/ui/popups/inTurn.h"
#include "engine/core/Clock.h"

static void open(int16_t box) { GlobalService::gI().openGift(boxKinds::Open, box); }

// It opens also while nobody looks.
std::string timeLeft(const ItemInventory& box) {
  constexpr int64_t kMinute = 60'000;
  // Just a box that is opening counts down; for the others the time sent stands as it is. With 102
  // minutes told and 90,000 ms passed, 90,000 / 60,000 gives 1 and 101 are left. The result stops
  // at 0.
  const int64_t passed =
      box.status == ItemInventory::OPENING ? engine::gameClock().withSleep() - box.toldAt : 0;
  const int64_t left = std::max<int64_t>(box.timeLeftOpen - passed / kMinute, 0);
  return ": " + std::to_string(left) + " " + MyTT::phut;
}

static std::string waitOf(const ItemInventory& box) { return MyTT::waitTime + timeLeft(box); }

void doClickTypeGift(const ItemInventory& box) {
  if (box.status == ItemInventory::OPENED) return open(box.ID);
  const bool isOpening = box.status == ItemInventory::OPENING;
  if (!isOpening && box.status != ItemInventory::NOT_OPEN) return;
  // The id is kept and not the box, because the inventory may have been replaced before the player
  // answers.
  const auto yes = [id = box.ID] {
    open(id);
    InfoPopup::gI().end();
  };
  const Price atOnce{Money::Gems, box.priceGemOpenQuick};
  // The price in gems is named for a box that is already opening, where yes means to skip the rest
  // of the wait.
  const std::string question =
      isOpening ? MyTT::doYouWantOpenQuick + "\n" + atOnce.text() : MyTT::doYouWantOpenGift;
  InfoPopup::gI().startYesNo(question + "\n" + waitOf(box), std::make_shared<Command>(MyTT::yes, yes));
}

namespace {

ItemInventory* find(int16_t box) {
  return Inventory::gI().getItemInventoryFix(box, ItemInventory::GIFT_OPEN);
}

struct Begun {
  // Members are read in the order of their declaration, so `time` must stay in front of `price`.
  explicit Begun(myReader& in) : time(in.ReadInt()), price(in.ReadInt()) {}
  void apply(ItemInventory& box) const {
    box.status = ItemInventory::OPENING;
    // Both are set before the message below, since `waitOf` counts from them.
    box.timeLeftOpen = time, box.toldAt = engine::gameClock().withSleep();
    box.priceGemOpenQuick = int16_t(price);
    addQuickMsg(waitOf(box));
  }
  int32_t time, price;
};

// One thing that was in it.
struct Content {
  enum Kind : uint8_t { Coins = 1, LockedGems = 3, Part, Item, Material, Box };
  explicit Content(myReader& in) : kind(in.ReadByte()) {
    // The amount is read and dropped, otherwise the next content would start in the middle of this
    // one.
    if (kind <= LockedGems) in.ReadInt();  // the text says how much
    if (kind <= LockedGems || kind > Box) return;
    id = in.ReadShort();
    // A part (4) or a box (7) has no count in the message, an item (5) or a material (6) has one
    // between its id and its expiry.
    if (kind == Item || kind == Material) count = in.ReadShort();
    expiry = in.ReadUTF();
  }

  bool isMoney() const { return kind >= Coins && kind <= LockedGems; }
  // The kind chooses the popup. A part or an item that the tables don't know shows nothing.
  void show(const std::string& text) const {
    InfoItemPopup& details = InfoItemPopup::gI();
    const GameData& data = GameData::gI();
    if (isMoney()) {
      InfoPopup& popup = InfoPopup::gI();
      popup.start(text, std::make_shared<Command>(MyTT::OK, [] { InfoPopup::gI().end(); }), true);
    } else if (const auto part = kind == Part ? data.parts->getPart(id) : nullptr) {
      details.startClothInfo(part->name, expiry, text, pictureOfPart(id));
    } else if (const auto item = kind == Item ? data.items->getItemInventoryInfo(id) : nullptr) {
      details.startBoxItemInfo(item->name, expiry, pictureOfItem(id), count, text);
    } else if (kind == Material) {
      details.startUpdateItemInfo(id, text, expiry);
    } else if (kind == Box) {
      details.startGiftItemInfo(id, text, expiry);
    }
  }

  uint8_t kind;
  int16_t id = 0, count = 0;
  std::string expiry;
};

// The box is gone, and what was in it is there.
struct Unpacked {
  explicit Unpacked(myReader& in) : text(in.ReadUTF()) {
    for (int left = in.ReadSByte(); left > 0; --left) contents.emplace_back(in);
  }
  void apply() const {
    // The first money passes and sets the flag, later money is left out. Kinds 1, 4, 2 give two
    // popups, for 1 and 4. Each popup keeps its own copy of the content and the text, as it may
    // show after this object is gone.
    bool isMoneyTold = false;  // all of it with the text
    for (const Content& each : contents)
      if (!each.isMoney() || !std::exchange(isMoneyTold, true))
        showInTurn([each, text = text] { each.show(text); });
    // Nothing here takes the box out or puts the contents in, so the whole inventory is asked for
    // again.
    Inventory::gI().ask();
  }
  std::string text;
  std::vector<Content> contents;
};

void onOpenGift(Message& message) {
  const int16_t id = message.r.ReadShort();
  const int8_t state = message.r.ReadSByte();
  // The id and the state are already read, so `Unpacked` starts at its text. It needs no box in
  // the inventory.
  if (state == boxStates::Unpacked) return reads<Unpacked>(message);
  if (state == boxStates::Begun) {
    const Begun begun(message.r);
    if (ItemInventory* const box = find(id)) begun.apply(*box);
  } else if (ItemInventory* const box = state == boxStates::Ready ? find(id) : nullptr) {
    box->status = ItemInventory::OPENED;
  }
}

const GlobalMessageHandler::Rows rows{{Cmd_Message::OPEN_GIFT, boxKinds::Open, onOpenGift}};

}  // namespace
