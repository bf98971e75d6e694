// What the server says about purchases.
#include "client/base/myReader.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shop/ShopScr.h"

namespace {

struct BoughtClothes {
  explicit BoughtClothes(myReader& in) {
    bought.coins = in.ReadInt();
    bought.gems = in.ReadInt();
    for (int left = in.ReadSByte(); left > 0; --left) {
      bought.parts.push_back(in.ReadShort());
      in.ReadShort();  // for how many days
    }
    for (int left = in.ReadShort(); left > 0; --left) {
      bought.worn.push_back(in.ReadShort());
      in.ReadUTF();  // until when
    }
  }
  void apply() const { ShopScr::gI().onBuyPart(bought); }
  ShopScr::Bought bought;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::BUY_PART, reads<BoughtClothes>}};

}  // namespace
