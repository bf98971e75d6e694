// What the server tells of the doll's game. Elsewhere nothing comes of it.
#include "client/doll/SquidGameUI.h"
#include "client/doll/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"

namespace {

// Reading and acting are kept apart: the constructor takes the bytes off the message, and apply
// looks up the game only then, so a message read while there is no game changes nothing.
struct Song {
  explicit Song(myReader& in) : number(in.ReadByte()) {}
  void apply() const {
    if (auto* const game = SquidGameUI::instance()) game->checkState(SquidGameUI::Green, number);
  }
  int number;
};

struct Countdown {
  explicit Countdown(myReader& in) : seconds(in.ReadShort()) {}
  void apply() const {
    if (auto* const game = SquidGameUI::instance()) game->setInfo(seconds);
  }
  int seconds;
};

struct Out {
  explicit Out(myReader& in) : player(in.ReadInt()) {}
  void apply() const {
    if (auto* const game = SquidGameUI::instance()) game->checkPlayer(player);
  }
  int32_t player;
};

struct Doll {
  explicit Doll(myReader& in) {
    // Twelve shorts stand before the model and have to be read one by one to reach it. That is why
    // the model is set in the body and not, like the fields of the others, in the initialiser
    // list.
    constexpr int kUnused = 12;
    for (int i = 0; i < kUnused; ++i) in.ReadShort();
    model = in.ReadShort();
  }
  void apply() const {
    if (auto* const game = SquidGameUI::instance()) game->getIDModel(model);
  }
  int16_t model;
};

// A row joins the command and two kinds, News first, with its handler. The two empty handlers
// leave their messages unread.
const GlobalMessageHandler::Rows rows{
    {Cmd_Message::SQUID_GAME, {dollKinds::News, dollKinds::Song}, reads<Song>},
    {Cmd_Message::SQUID_GAME, {dollKinds::News, dollKinds::Seconds}, reads<Countdown>},
    {Cmd_Message::SQUID_GAME, {dollKinds::News, dollKinds::IsOut}, reads<Out>},
    {Cmd_Message::SQUID_GAME, {dollKinds::News, dollKinds::HasArrived}, [](Message&) {}},  // who has arrived
    {Cmd_Message::SQUID_GAME, {dollKinds::News, dollKinds::Unused}, [](Message&) {}},      // nothing needs it
    {Cmd_Message::SQUID_GAME, {dollKinds::News, dollKinds::Model}, reads<Doll>}};

}  // namespace
