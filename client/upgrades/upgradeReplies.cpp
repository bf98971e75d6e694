// What the server tells of upgrades, inlays and bought rocks.
#include <algorithm>

#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/characters/WornPart.h"
#include "client/data/GameData.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/texts/refusals.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/upgrades/RockShop.h"
#include "client/upgrades/UpdateDlg.h"
#include "client/upgrades/kinds.h"

namespace {

// --- Who opens what

template <UpgradeType type>
void opens(Message&) {
  // The kind of dialog is fixed when the row is set up, so the message itself is never read.
  UpdateDlg::gI().openUpgradeItem(type);
}
void opensShop(Message&) { RockShop::gI().show(); }

// The constructor only reads and apply() only acts, a split that the types named in reads<> below
// share.
struct InlayList {
  explicit InlayList(myReader& in) {
    // A count of zero or below reads nothing, and the dialog opens with no pieces. Each part is
    // read even if of() gives nothing for it, so that the next one starts at its own first byte.
    for (int left = in.ReadShort(); left > 0; --left)
      if (auto piece = Inventory::Piece::of(WornPart::read(in))) pieces.push_back(std::move(*piece));
  }
  void apply() { UpdateDlg::gI().openUpgradeItem(UpgradeType::KHAM_DA, std::move(pieces)); }
  std::vector<Inventory::Piece> pieces;
};

// --- What has become of it

struct Outcome {
  // Members are set up in the order of their declaration, so status has to stay above text to
  // match the message. A base is built before what derives from it, so the derived readers go on
  // right behind the text.
  explicit Outcome(myReader& in) : status(in.ReadSByte()), text(in.ReadUTF()) {}
  void tell() const {
    // The open dialog gets the result even without a text; elsewhere an empty text shows nothing.
    if (UpdateDlg::gI().IsCurrent())
      UpdateDlg::gI().onUpgradeItem({status, text});
    else if (!text.empty())
      InfoPopup::gI().startOK(text);
  }
  int8_t status;
  std::string text;
};

// Each amount belongs to the id before it.
struct Upgraded : Outcome {
  explicit Upgraded(myReader& in) : Outcome(in) {
    // Neither value is used, but both must be read to reach the count.
    in.ReadShort(), in.ReadSByte();
    const int count = in.ReadSByte();
    int16_t id = in.ReadShort();
    // One id more than there are amounts is read: a count of 2 takes id, amount, id, amount, id,
    // and the last id is dropped.
    for (int k = 0; k < count; ++k) {
      spent.emplace_back(id, in.ReadSByte());
      id = in.ReadShort();
    }
  }
  void apply() const {
    for (const auto& [id, count] : spent) Inventory::gI().addRocks(id, -count);
    tell();
  }
  std::vector<std::pair<int16_t, int>> spent;
};

struct Bought : Outcome {
  explicit Bought(myReader& in) : Outcome(in) {
    // A failure ends the reading here, so id and count stay 0 and apply() adds nothing.
    if (status == UpdateDlg::Result::Failure) return;
    id = in.ReadShort();
    in.ReadSByte();
    count = in.ReadShort();
  }
  void apply() const {
    const bool isFailure = status == UpdateDlg::Result::Failure;
    if (!isFailure && !Inventory::gI().addRocks(id, count)) Inventory::gI().ask();
    // A failure without a text falls back on a general one, while a success without a text stays
    // silent.
    const std::string& message = text.empty() && isFailure ? MyTT::CoLoiXayRa : text;
    if (!message.empty()) InfoPopup::gI().startOK(message);
  }
  int16_t id = 0, count = 0;
};

struct Inlaid : Outcome {
  explicit Inlaid(myReader& in) : Outcome(in) {
    in.ReadShort(), in.ReadSByte();
    rock = in.ReadShort();
    part.id = in.ReadShort();
    // Upgrades are read only after a success and for a part the player wears. Otherwise they stay
    // empty, which tells apply() that there is nothing to refresh.
    const bool isWorn = Mirel::own() && Mirel::own()->clothes.getSeriByID(part.id);
    if (status == UpdateDlg::Result::Success && isWorn) part.upgrades = WornPart::readUpgrades(in);
  }
  void apply() const {
    // The rock is taken off whatever the status says.
    Inventory::gI().addRocks(rock, -1);
    if (!part.upgrades.empty()) part.refresh(*Mirel::own());
    tell();
  }
  int16_t rock = 0;
  WornPart part{-1, {}};
};

// Another server knows more kinds of results. Their text tells what there is to know.
void tellsOther(Message& message) {
  // The kind is read off first, so that Outcome begins at the status; kinds below UpgradeRock are
  // passed over.
  if (message.r.ReadSByte() >= upgradeKinds::UpgradeRock) Outcome(message.r).tell();
}

constexpr int8_t kUpgrade = Cmd_Message::UPGRADE_ITEM;
const GlobalMessageHandler::Rows rows{{kUpgrade, upgradeKinds::Rocks, opens<UpgradeType::UPDATE_DA>},
                                      {kUpgrade, upgradeKinds::Clothes, opens<UpgradeType::UPDATE_ITEM>},
                                      {kUpgrade, upgradeKinds::Shop, opensShop},
                                      {kUpgrade, upgradeKinds::Materials, opensShop},
                                      {kUpgrade, upgradeKinds::Inlays, reads<InlayList>},
                                      {kUpgrade, upgradeKinds::UpgradeRock, reads<Upgraded>},
                                      {kUpgrade, upgradeKinds::UpgradeClothes, reads<Upgraded>},
                                      {kUpgrade, upgradeKinds::BuyRock, reads<Bought>},
                                      {kUpgrade, upgradeKinds::BuyMaterial, reads<Bought>},
                                      {kUpgrade, upgradeKinds::Inlay, reads<Inlaid>},
                                      {kUpgrade, tellsOther}};

}  // namespace
