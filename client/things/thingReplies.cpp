// What the server tells of the things on the map.
#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/people/kinds.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/world/ChairObj.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/Taps.h"
#include "client/world/UIMessShowModel.h"

using namespace engine;

namespace {

// The constructor takes the fields off the message and apply() changes the map, a split that every
// struct of replies here keeps.
struct Arrives {
  explicit Arrives(myReader& in) : record(DynamicRecord::readInHome(in)) {
    // An unknown record, or one of Type_CollectJob, is read like the others but puts nothing on
    // the map.
    isMade = record.isKnown() && record.type != DynamicRecord::Type_CollectJob;
    // The flag is read only when bytes are left; a message that ends with the record leaves isNow
    // false, and apply() then loads no model.
    if (isMade && in.available() > 0) isNow = in.ReadBool();
  }
  void apply() const {
    if (!isMade) return;
    auto made = std::make_unique<DynamicObject>(record);
    if (isNow) made->loadModel();
    DynamicObjects::gI().addDynamicObj(std::move(made));
  }
  DynamicRecord record;
  bool isMade, isNow = false;
};

// What follows the first two fields depends on the kind: nothing for Removed, a position for Goes,
// one bool for Plays, Stops and Caught. Every other kind is an outcome with four fields, so kind 7
// reads player, action, money and amount, while kind 100 reads `to`.
struct Happens {
  // Members are initialised in the order of their declaration, so `thing` must stay declared
  // before `kind`: that is the order of the bytes.
  explicit Happens(myReader& in) : thing(in.ReadInt()), kind(in.ReadByte()) {
    if (kind == Goes) {
      to = in.ReadShort3();
    } else if (kind == Plays || kind == Stops || kind == Caught) {
      isCaught = in.ReadBool();
    } else if (kind != Removed) {
      isOutcome = true;
      player = in.ReadInt();
      action = in.ReadSByte();
      money = in.ReadSByte();
      amount = in.ReadInt();
    }
  }
  void apply() const {
    DynamicObjects& all = DynamicObjects::gI();
    if (kind == Removed) return all.removeDynamicObj(thing);
    // An outcome is passed on before the lookup below, so it arrives even when no thing has this
    // number.
    if (isOutcome) return all.onInteractDynamicObj(player, action, thing, money, amount);
    DynamicObject* const found = all.getDynamicObj(thing);
    if (!found) return;
    if (kind == Plays) found->playAnim();
    if (kind == Stops) found->stopAnim();
    if (kind == Caught) found->isCatching = isCaught;
    if (kind == Goes) found->move(to);
  }
  enum : uint8_t { Removed, Plays, Stops, Caught, Goes = 100 };
  int32_t thing;
  uint8_t kind;
  Vec3 to{0};
  bool isCaught = false, isOutcome = false;
  int32_t player = 0, amount = 0;
  int8_t action = 0, money = 0;
};

struct Notice {
  // The declarations below stand in the order of the message, since they decide which field is
  // read first.
  explicit Notice(myReader& in) : thing(in.ReadInt()), seconds(in.ReadShort()), text(in.ReadUTF()) {}
  void apply() const {
    const DynamicObject* const found = DynamicObjects::gI().getDynamicObj(thing);
    // The text is dropped when the thing is not there, has no object yet, or its object carries no
    // sign.
    auto* const sign = found && found->gameObj ? found->gameObj->get<UIMessShowModel>() : nullptr;
    if (sign) sign->setInfo(text, seconds);
  }
  int32_t thing;
  int16_t seconds;
  std::string text;
};

// Somebody is put on a thing: the first free place is his.
struct Seated {
  explicit Seated(myReader& in)
      : player(in.ReadInt()), thing(in.ReadInt()), walks(in.ReadBool()), asks(in.ReadBool()) {}
  void apply() const {
    Mirel* const who = Load::gI().getMirel(player);
    DynamicObject* const found = DynamicObjects::gI().getDynamicObj(thing);
    ChairObj* const seats = found ? found->chair() : nullptr;
    // A missing thing or one without seats also gives kNoPlace, so the one check below covers
    // them, and after it `found` and `seats` are not null.
    const int seat = seats ? seats->getSeatable() : ChairObj::kNoPlace;
    if (!who || seat == ChairObj::kNoPlace) return;
    // Who does not walk there is put at the joining point of the seat before the action starts.
    if (!walks) who->setPosition(seats->getPosJoin(seat));
    // Only the own player can be given the choice, and the action does not start here then; for
    // everybody else it starts at once.
    if (who->isOwn() && asks && seats->isActionItem) return Taps::setActionItem(*seats, thing, seat, "");
    GameScr::gI().onSetAction(player, found->idChair, int16_t(seat), -1, thing);
  }
  int32_t player, thing;
  bool walks, asks;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::ADD_DYNAMIC_OBJ, reads<Arrives>},
                                      {Cmd_Message::CATCH_CLEAR_DYNAMIC_OBJ, reads<Happens>},
                                      {Cmd_Message::TEXT_DYNAMIC_ITEM, reads<Notice>},
                                      {Cmd_Message::NPC_INTERACT, interactKinds::Seated, reads<Seated>}};

}  // namespace
