// What the server tells both partners of their marriage.
#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/family/MarriedView.h"
#include "client/family/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/social/ProfileScr.h"

// It says nothing of whose marriage it is: it counts for a profile of the player or the spouse.
static bool isAboutThem() {
  // With an own ID of 7, this holds for the own profile if it has a marriage, and for one whose
  // idMarriedPlayer is 7. It also assures the marriage that the methods of MarriedView use.
  const Profile& shown = ProfileScr::gI().profile;
  return shown.marriage && Mirel::own() &&
         (shown.isOwn() || shown.marriage->idMarriedPlayer == Mirel::own()->ID);
}

namespace {

// Like the other types here, reads all its data when constructed and changes something only in
// apply(), so a message can be read and then dropped.
struct Text {
  explicit Text(myReader& in) : text(in.ReadUTF()) {}
  void apply() { MarriedView::gI().setText(std::move(text)); }
  std::string text;
};

struct Title {
  // Members are initialised in the order of their declaration, so title must stay declared before
  // ring to match the order in the message.
  explicit Title(myReader& in) : title(in.ReadShort()), ring(in.ReadShort()) {}
  void apply() const { MarriedView::gI().setTitle(title, ring); }
  int16_t title, ring;
};

struct GoAlong {
  explicit GoAlong(myReader& in) {
    for (int left = in.ReadSByte(); left > 0; --left) {
      // Read in a statement of its own, because the order in which arguments are evaluated isn't
      // fixed and the id comes before the player. A count of zero or less reads nothing.
      const int16_t baby = in.ReadShort();
      babies.emplace_back(baby, in.ReadInt());
    }
  }
  void apply() const {
    for (const auto& [baby, player] : babies) MarriedView::gI().ChangeBaby(baby, player);
  }
  std::vector<std::pair<int16_t, int32_t>> babies;
};

struct Evolved {
  explicit Evolved(myReader& in) : child(Profile::Child::read(in)) {}
  void apply() { MarriedView::gI().evolve(std::move(child)); }
  Profile::Child child;
};

// The one in the world behind the profile.
struct Dressed {
  // Here too the declarations set the order of reading: player, baby, then the parts.
  explicit Dressed(myReader& in) : player(in.ReadInt()), baby(in.ReadShort()) {
    for (int left = in.ReadSByte(); left > 0; --left) {
      const int16_t part = in.ReadShort();
      parts.emplace_back(part, in.ReadInt());
    }
  }
  void apply() const {
    Pet* const known = PetManager::gI().getPet(player, baby);
    if (!known) return;
    // The message holds the complete clothes, so the old ones go first; an empty list leaves the
    // baby with none.
    known->clothes.deleteAllPart();
    for (const auto& [part, owner] : parts) known->clothes.addPart(part, owner);
  }
  int32_t player;
  int16_t baby;
  std::vector<std::pair<int16_t, int32_t>> parts;
};

template <class T>
void ofCouple(Message& message) {
  T told(message.r);
  // News for another profile, or while the profile isn't the current screen, is read but not
  // applied.
  if (ProfileScr::gI().IsCurrent() && isAboutThem()) told.apply();
}

// Also behind another page, or they would hold hands when that leads back.
void ended(Message&) {
  if (isAboutThem()) MarriedView::gI().end();
}

constexpr int8_t kMarriage = Cmd_Message::REQUEST_MARRIED_INFO;
// The second column picks the handler by kind. The handlers don't read that byte themselves, so
// their data starts right after it.
const GlobalMessageHandler::Rows rows{{kMarriage, marriageKinds::Note, ofCouple<Text>},
                                      {kMarriage, marriageKinds::Ended, ended},
                                      {kMarriage, marriageKinds::Title, ofCouple<Title>},
                                      {kMarriage, marriageKinds::GoAlong, ofCouple<GoAlong>},
                                      {kMarriage, marriageKinds::Grow, ofCouple<Evolved>},
                                      {kMarriage, marriageKinds::Dress, ofCouple<Dressed>}};

}  // namespace
