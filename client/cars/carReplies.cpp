// What the server tells of cars.
#include "client/base/myReader.h"
#include "client/cars/kinds.h"
#include "client/characters/Mirel.h"
#include "client/characters/whenThere.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"

using namespace engine;

namespace {

struct InOrOut {
  explicit InOrOut(myReader& in) : player(in.ReadInt()) {
    // Zero is out, any other value is in.
    it.isOut = in.ReadSByte() == 0;
    it.owner = in.ReadInt();
    it.seat = in.ReadByte();
    it.action = in.ReadShort();
    // The message may end here; then place and angle keep the defaults of CarAction.
    if (!in.available()) return;
    it.pos = in.ReadShort3();
    it.angle = in.ReadShort();
  }
  void apply() const {
    // The lambda holds a copy, so it does not need this reply to live on.
    whenThere(player, [it = it](Mirel& who) { who.SetInfoIncar(it, false); });
  }
  int32_t player;
  Mirel::CarAction it;
};

struct Parked {
  explicit Parked(myReader& in) : player(in.ReadInt()), pos(in.ReadShort3()), angle(in.ReadShort()) {}
  void apply() const {
    whenThere(player, [pos = pos, angle = angle](Mirel& who) { who.SetParkedCar(pos, angle); });
  }
  // Members are initialised in the order of their declaration, whatever the constructor lists.
  // This order must therefore stay that of the message: player, place, angle.
  int32_t player;
  Vec3 pos;
  int16_t angle;
};

struct Look {
  explicit Look(myReader& in) : player(in.ReadInt()), car(CarInfo::read(in)) {}
  void apply() const {
    whenThere(player, [car = car](Mirel& who) { who.SetInfoCar(car); });
  }
  int32_t player;
  CarInfo car;
};

struct Drives {
  explicit Drives(myReader& in) : player(in.ReadInt()), to(in.ReadShort3()) {
    // The kind of move stands between place and angle. It is read only to get past it, as its
    // value makes no difference here.
    in.ReadSByte();
    angle = in.ReadShort();
  }
  void apply() const {
    whenThere(player, [to = to, angle = angle](Mirel& who) {
      // The own car obeys the joystick, so moves told by the server are dropped for it.
      if (!who.isOwn()) who.SetCarMove(to, angle);
    });
  }
  int32_t player;
  Vec3 to;
  int16_t angle;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::MIREL_CAR, carKinds::InOrOut, reads<InOrOut>},
                                      {Cmd_Message::MIREL_CAR, carKinds::Decal, reads<Look>},
                                      {Cmd_Message::MIREL_CAR, carKinds::Color, reads<Look>},
                                      {Cmd_Message::MIREL_CAR, carKinds::Parked, reads<Parked>},
                                      {Cmd_Message::CAR_MOVE, reads<Drives>}};

}  // namespace
