// What the server tells during a match.
#include "client/base/amounts.h"
#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/data/CapchaImages.h"
#include "client/data/GameData.h"
#include "client/match/DanceScr.h"
#include "client/match/KeyDanceImages.h"
#include "client/match/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkMessageHandler.h"
#include "client/shell/Canvas.h"

namespace {

// News given to this captures its data by value and never the reply itself, so it does not matter
// how long the reply lives.
void tell(std::function<void()> news) { WaitingRoomScr::gI().tell(std::move(news)); }

struct Loaded {
  explicit Loaded(myReader& in) : player(in.ReadInt()) {}
  void apply() const {
    tell([player = player] { DanceScr::gI().onLoaded(player); });
  }
  int32_t player;
};

// Every field is read in the order in which it is sent. The three bonus fields are a tail that may
// be absent: a message that ends before them leaves them as RecordKey has them.
struct State {
  explicit State(myReader& in) {
    told.IDuser = in.ReadInt();
    told.State = in.ReadSByte();
    told.Key = in.ReadShort();
    told.score = in.ReadInt();
    told.numPerfect = in.ReadShort();
    told.scoreHeart = in.ReadInt();
    // Read only to step over it; without this the bonus fields would start one byte too early.
    in.ReadByte();
    if (in.available() == 0) return;
    told.idBonusImg = in.ReadShort();
    told.numberBonus = in.ReadShort();
    told.typeBonus = in.ReadSByte();
  }
  // Goes straight to the match, not through tell, and is dropped unless a match runs and the
  // waiting room is playing.
  void apply() const {
    if (DanceScr::running() && WaitingRoomScr::gI().isPlaying()) DanceScr::gI().onState(told);
  }
  RecordKey told;
};

struct Verdict {
  explicit Verdict(myReader& in) {
    measure = in.ReadShort();
    position = in.ReadSByte();
    verdict = in.ReadSByte();
  }
  void apply() const {
    if (DanceScr::running()) DanceScr::gI().OnCheckKeyPress(measure, position, verdict);
  }
  int16_t measure;
  int8_t position, verdict;
};

// A count, that many players, then perhaps a flag with the hearts, then perhaps a text. Hearts
// follow only after a flag of 1, one number for each entry, also for those who have left.
struct Finish {
  explicit Finish(myReader& in) : detail(in.ReadByte()) {
    for (DetailDanceInfo& each : detail) read(in, each);
    if (in.available() == 0) return;
    if (in.ReadSByte() == 1)
      for (DetailDanceInfo& each : detail) each.scoreHeart = in.ReadInt();
    if (in.available() > 0) text = in.ReadUTF();
  }
  static void read(myReader& in, DetailDanceInfo& player) {
    player.idUser = in.ReadInt();
    // Of one who has left only the id is sent, 4 bytes instead of 4 + 16 + 1 + 10 = 31. Reading on
    // would eat into the next player.
    if (player.hasLeft()) return;
    for (int32_t DetailDanceInfo::*part :
         {&DetailDanceInfo::price, &DetailDanceInfo::exp, &DetailDanceInfo::xu, &DetailDanceInfo::tropy})
      player.*part = in.ReadInt();
    player.rankReputation = in.ReadSByte();
    for (int16_t DetailDanceInfo::*part :
         {&DetailDanceInfo::perfect, &DetailDanceInfo::good, &DetailDanceInfo::bad, &DetailDanceInfo::miss,
          &DetailDanceInfo::combo})
      player.*part = in.ReadShort();
  }
  void apply() {
    const DanceMatch* const match = DanceScr::running();
    // Stops before coins and news, so a match that already has its result takes neither again.
    // Without a running match the message still goes through.
    if (match && match->isGetResult) return;
    // Has to come before tell, which moves the list out and leaves nothing to search for the own
    // entry.
    if (WaitingRoomScr::gI().isThere()) takeCoins();  // also whoever is back before the others
    tell([detail = std::move(detail), text = text] { DanceScr::gI().onFinishInfo(detail, text); });
  }
  void takeCoins() const {
    for (const DetailDanceInfo& each : detail)
      if (Mirel::own() && each.idUser == Mirel::own()->ID) addWithin(Canvas::gI().purse.money1, each.xu);
  }
  FinishDetail detail;
  std::string text;
};

struct Invited {
  explicit Invited(myReader& in) : from(in.ReadInt()), to(in.ReadInt()) {}
  void apply() const {
    if (CouplesView* const couples = DanceScr::gI().couples()) couples->onInviteDance(from, to);
  }
  // Members are initialised in the order of this declaration, which is therefore the order of the
  // two reads above.
  int32_t from, to;
};

// The two lists run side by side: hearts[i] belongs to players[i]. The view is looked up only when
// the news is carried out, and without one the news is dropped.
struct NewCouples {
  explicit NewCouples(myReader& in) {
    for (int left = in.ReadByte(); left > 0; --left) {
      players.push_back(in.ReadInt());
      hearts.push_back(in.ReadInt());
    }
  }
  void apply() {
    tell([players = std::move(players), hearts = std::move(hearts)] {
      if (CouplesView* const couples = DanceScr::gI().couples()) couples->onChangeCouple(players, hearts);
    });
  }
  std::vector<int32_t> players, hearts;
};

// Each of the two commands that bring them counts their bytes in its own way.
template <auto ReadLength>
struct KeyImages {
  explicit KeyImages(myReader& in) {
    for (int left = in.ReadShort(); left > 0; --left) {
      // The id needs its own statement: an assignment evaluates its right side first, so
      // images[in.ReadShort()] would take the length for the id. An id that comes twice keeps the
      // later picture.
      const int16_t id = in.ReadShort();
      images[id] = in.ReadBytes((in.*ReadLength)());
    }
  }
  void apply() const {
    auto& list = KeyDanceImages::gI().listKeyDanceImage;
    // The new set replaces the old one whole; an id that is not in this message is gone
    // afterwards.
    list.clear();
    for (const auto& [id, data] : images) list[id] = MyImage::createImage(data);
  }
  std::map<int16_t, Bytes> images;
};

struct CheckImages {
  explicit CheckImages(myReader& in) {
    for (int left = in.ReadByte(); left > 0; --left) {
      const int8_t type = in.ReadSByte(), id = in.ReadSByte();
      images.push_back({type, id, in.ReadBytes(in.ReadInt())});
    }
  }
  void apply() const {
    for (const auto& [type, id, data] : images) GameData::gI().capchaImages->onImgCapcha(type, id, data);
  }
  struct Image {
    int8_t type, id;
    Bytes data;
  };
  std::vector<Image> images;
};

// Gives a kind of message a row of its own while leaving its body unread and changing nothing.
struct Dropped {
  explicit Dropped(myReader&) {}
  void apply() const {}
};

using Cmd = Cmd_Message;
// KEY_DANCE carries two different things, told apart by the kind. The row for pictures also has a
// condition that holds only while no match runs. Its lengths are unsigned shorts, so a picture has
// at most 65535 bytes.
const ParkMessageHandler::Rows rows{
    {Cmd::LOADED_DANCE, reads<Loaded>},
    {Cmd::STATE_DANCE, reads<State>},
    {Cmd::KEY_DANCE, keyKinds::Images, reads<KeyImages<&myReader::ReadUShort>>,
     [] { return !DanceScr::running(); }},
    {Cmd::KEY_DANCE, keyKinds::Pressed, reads<Verdict>},
    {Cmd::COUBLE_DANCE, coupleKinds::Invite, reads<Invited>},
    {Cmd::COUBLE_DANCE, coupleKinds::Changed, reads<NewCouples>},
    {Cmd::FINISH_INFO, reads<Finish>}};
// The key pictures here have lengths of four bytes but end up in the same list as those above, so
// whichever comes last replaces the other.
const GlobalMessageHandler::Rows images{
    {Cmd::DOWNLOAD_OBJ_DYNAMIC, imageKinds::Other, reads<Dropped>},
    {Cmd::DOWNLOAD_OBJ_DYNAMIC, imageKinds::Checks, reads<CheckImages>},
    {Cmd::DOWNLOAD_OBJ_DYNAMIC, imageKinds::Keys, reads<KeyImages<&myReader::ReadInt>>}};

}  // namespace
