// Money and experience that the own character gets: they are seen over its head.
#include <optional>

#include "client/characters/Mirel.h"
#include "client/characters/UIAddMoney.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"

namespace {

bool hasLess(const Purse& now, const Purse& before) {
  return now.money1 < before.money1 || now.money2 < before.money2 || now.money3 < before.money3;
}

struct Money {
  explicit Money(myReader& in) : kind(in.ReadSByte()), amount(in.ReadInt()), action(in.ReadShort()) {
    if (!in.available()) return;
    const int32_t coins = in.ReadInt(), gems = in.ReadInt();
    purse = Purse{coins, gems, in.ReadInt()};
  }
  void apply() const {
    const auto& own = Canvas::gI().mirel;
    if (!own) return;
    own->tag.AddMoney(kind, amount);
    if (action > 0 && own->action == own->standAction) own->SetNextAction(action, -1);
    // What has come at the same moment may hide in the sum that some was taken.
    const bool isLess = purse && hasLess(*purse, Canvas::gI().purse);
    if (purse) Canvas::gI().purse = *purse;
    if (isLess || (amount < 0 && kind != UIAddMoney::Experience)) Session::Game().orders.purseShrank();
  }
  int8_t kind;
  int32_t amount;
  int16_t action;
  std::optional<Purse> purse;
};

// How far the own character is with dancing and with its home.
struct Levels {
  explicit Levels(myReader& in)
      : experience(in.ReadInt()),
        dance(in.ReadShort()),
        dancePercent(in.ReadSByte()),
        home(in.ReadShort()),
        homePercent(in.ReadSByte()) {}
  void apply() const {
    const auto& own = Canvas::gI().mirel;
    if (!own) return;
    own->tag.AddMoney(UIAddMoney::Experience, experience);
    const auto grow = [&](auto& known, auto now) {
      if (now > known) own->tag.AddMoney(UIAddMoney::Experience, now - known);
      known = now;
    };
    grow(own->myDanceLevel, dance);
    grow(own->myDancePercentLevel, dancePercent);
    grow(own->myFarmLevel, home);
    grow(own->myFarmPercentLevel, homePercent);
  }
  int32_t experience;
  int16_t dance;
  int8_t dancePercent;
  int16_t home;
  int8_t homePercent;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::ON_MONEY, reads<Money>},
                                      {Cmd_Message::UPDATE_LV, reads<Levels>}};

}  // namespace
