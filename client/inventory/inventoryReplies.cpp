// What the server tells of the player's things.
#include "client/base/myReader.h"
#include "client/characters/WornPart.h"
#include "client/data/GameData.h"
#include "client/inventory/Inventory.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/inTurn.h"
#include "engine/core/Clock.h"

namespace {

// Reads the whole message into two lists before `apply` hands them to the inventory. The five
// reads follow each other in the message, so their order can't change. Worn and stored clothes end
// up in one list, the worn ones first.
struct Container {
  explicit Container(myReader& in) {
    readClothes(in);  // worn
    readClothes(in);  // stored
    readThings(in, ItemInventory::ITEM);
    readThings(in, ItemInventory::ROCK);
    readBoxes(in);
  }
  void apply() { Inventory::gI().openContain(std::move(clothes), std::move(things)); }

  void readClothes(myReader& in) {
    for (int left = in.ReadShort(); left > 0; --left) {
      const int16_t id = in.ReadShort();
      const std::string leftTime = in.ReadUTF();
      auto piece = Inventory::Piece::of({id, WornPart::readUpgrades(in)});
      // A piece may be dropped only here, after all its fields are read, or the next one would be
      // read from the wrong place.
      if (!piece) continue;
      piece->leftTime = leftTime;
      clothes.push_back(std::move(*piece));
    }
  }

  void readThings(myReader& in, int8_t kind) {
    for (int left = in.ReadShort(); left > 0; --left) {
      const int16_t id = in.ReadShort(), info = in.ReadShort();
      const auto known =
          kind == ItemInventory::ITEM ? GameData::gI().items->getItemInventoryInfo(info) : nullptr;
      // The catalogue's entry is copied first and the player's own values are written over it.
      ItemInventory thing = known ? *known : ItemInventory();
      thing.ID = id;
      thing.IDInfo = info;
      thing.typeItem = kind;
      thing.count = in.ReadShort();
      thing.leftTime = in.ReadUTF();
      // An unknown item is left out once it is read to its end. Rocks are not looked up here and
      // are kept with their ids.
      if (known || kind != ItemInventory::ITEM) things.push_back(std::move(thing));
    }
  }

  void readBoxes(myReader& in) {
    for (int left = in.ReadShort(); left > 0; --left) {
      ItemInventory& box = things.emplace_back();
      box.typeItem = ItemInventory::GIFT_OPEN;
      box.count = 1;
      box.ID = in.ReadShort();
      box.IDInfo = in.ReadShort();
      box.status = in.ReadSByte();
      // The status decides what follows: a text and a time for a box not yet opened, a time and a
      // price for one that is opening, nothing for any other.
      if (box.status == ItemInventory::NOT_OPEN) box.leftTime = in.ReadUTF();
      if (box.status == ItemInventory::NOT_OPEN || box.status == ItemInventory::OPENING)
        box.timeLeftOpen = in.ReadInt(), box.toldAt = engine::gameClock().withSleep();
      if (box.status == ItemInventory::OPENING) box.priceGemOpenQuick = in.ReadShort();
    }
  }

  std::vector<Inventory::Piece> clothes;
  MyVector<ItemInventory> things;
};

// Several are answered one by one.
struct Used {
  // `id` is declared before `text`, and that is the order in which they are read.
  explicit Used(myReader& in) : id(in.ReadShort()), text(in.ReadUTF()) {}
  void apply() const {
    // A text under two bytes isn't shown, but the answer still counts for `checkRefesh`.
    if (text.size() >= 2) showInTurn([text = text] { InfoPopup::gI().startOK(text); }, text);
    Inventory::gI().checkRefesh(id);
  }
  int16_t id;
  std::string text;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::OPEN_CONTAINER, reads<Container>},
                                      {Cmd_Message::USE_ITEM_INVENTORY, reads<Used>}};

}  // namespace
