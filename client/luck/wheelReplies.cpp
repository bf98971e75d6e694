// What the server tells about the wheel that one turns for a chosen prize.
#include "client/base/myReader.h"
#include "client/luck/RotateItemScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/InfoPopup.h"

namespace {

Prize readPrize(myReader& in) {
  Prize prize;
  prize.kind = in.ReadSByte();
  prize.id = in.ReadShort();
  return prize;
}

struct Opening {
  explicit Opening(myReader& in) {
    const int count = in.ReadSByte();
    if (count != kSlots) throw BadRecord("a wheel of " + std::to_string(count));
    for (int i = 0; i < count; ++i) list.push_back(readPrize(in));
    if (in.available() > 0) price = in.ReadUTF();
  }
  void apply() const { RotateItemScr::gI().open(list, price); }
  Prizes list;
  std::string price;  // of a turn, in words
};

// The wait is over; the prize of the turn before may still show.
void endWait() {
  if (InfoPopup::gI().isCurrent()) InfoPopup::gI().endWaitTime();
}

struct Won {
  explicit Won(myReader& in) : slot(readSlot(in.ReadSByte())), message(in.ReadUTF()) {
    if (in.available() > 0) prize = readPrize(in);
  }
  void apply() const {
    endWait();
    RotateItemScr::gI().showRotateGiftForPlayer(slot, message, prize);
  }
  int slot;
  std::string message;
  Prize prize{.id = -1};
};

struct Refused {
  explicit Refused(myReader& in) : message(in.ReadUTF()) {}
  void apply() const {
    RotateItemScr::gI().refuse();
    endWait();
    // What the last turn has brought is read first.
    InfoPopup& popup = InfoPopup::gI();
    InfoItemPopup::gI().isCurrent() ? popup.tellOfOther(message) : popup.startOK(message);
  }
  std::string message;
};

struct Ended : Refused {
  using Refused::Refused;
  void apply() const {
    RotateItemScr& screen = RotateItemScr::gI();
    screen.refuse();
    if (screen.IsCurrent()) screen.goBack();  // what was left already leads nowhere
    Refused::apply();
  }
};

const GlobalMessageHandler::Rows rows{
    {Cmd_Message::GET_INFO_ROTATE_GIFT, wheelKinds::Opening, reads<Opening>},
    {Cmd_Message::GET_INFO_ROTATE_GIFT, wheelKinds::Won, reads<Won>},
    {Cmd_Message::GET_INFO_ROTATE_GIFT, wheelKinds::Refused, reads<Refused>},
    {Cmd_Message::GET_INFO_ROTATE_GIFT, wheelKinds::Turn, reads<Ended>}};

}  // namespace
