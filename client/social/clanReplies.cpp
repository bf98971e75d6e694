// What the server tells about clans.
#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/social/ClanScr.h"
#include "client/social/kinds.h"
#include "client/social/questions.h"
#include "client/ui/popups/InfoPopup.h"

namespace {

// The server's first reply to founding a clan: a text to be confirmed. The step is read only to
// get past its byte, since the text comes right after it.
struct AskedToFound {
  explicit AskedToFound(myReader& in) {
    in.ReadSByte();  // a step: each comes with the question
    text = in.ReadUTF();
  }
  void apply() const { createClan(text); }
  std::string text;
};
// Serves both leaving and dissolving, which differ in the question asked. Step 0 brings a text and
// asks it; step 1 means it is done, so the player's clan permission and own clan are reset. Other
// steps do nothing.
template <void (*ask)(const std::string&)>
struct Left {
  explicit Left(myReader& in) : step(in.ReadSByte()) {
    if (step == 0) text = in.ReadUTF();
  }
  void apply() const {
    if (step == 0) ask(text);
    // Step 0 ends here too, after its question. Without an own player there is nobody to reset.
    if (step != 1 || !Mirel::own()) return;
    Mirel::own()->permissionClan = 0;
    ClanScr::gI().setOwnClan(-1, -1, -1);
  }
  int8_t step;
  std::string text;
};

struct ClanDetails {
  explicit ClanDetails(myReader& in) {
    const int16_t id = in.ReadShort();
    if (id == -1) return;
    clan = Clan::readDetails(in);
    // The id comes before the details, and the assignment above replaces the whole clan, so it can
    // be put in only now.
    clan.idClan = id;
  }
  void apply() {
    if (clan.idClan != -1) ClanScr::gI().updateClanDetailInfo(std::move(clan));
  }
  Clan clan;
};

struct Page {
  explicit Page(myReader& in) {
    total = in.ReadShort();
    start = in.ReadShort();
    // A page that starts at or past the total is read no further, as with start 40 of 40.
    if (start >= total) return;
    for (int left = in.ReadShort(); left > 0; --left) clans.push_back(Clan::readRank(in));
  }
  void apply() {
    // An empty page is passed on only when the total is 0, so one past the end leaves the shown
    // list alone.
    if (!clans.empty() || total == 0) ClanScr::gI().updateSetInfoClan(std::move(clans), start == 0);
  }
  int total = 0, start = 0;
  std::vector<Clan> clans;
};

struct Given {
  explicit Given(myReader& in) {
    // This number isn't used, but must be read to reach the coins.
    in.ReadInt();
    coins = in.ReadInt();
    gems = in.ReadInt();
    text = in.ReadUTF();
  }
  void apply() const {
    ClanScr::gI().onGiven(coins, gems);
    InfoPopup::gI().startOK(text);
  }
  int32_t coins = 0, gems = 0;
  std::string text;
};

struct OwnBadge {
  explicit OwnBadge(myReader& in) : clan(in.ReadShort()), badge(in.ReadShort()), rank(in.ReadShort()) {}
  void apply() const { ClanScr::gI().setOwnClan(clan, badge, rank); }
  // Members are initialized in the order of this declaration, so it must stay that of the message.
  int16_t clan, badge, rank;
};

const GlobalMessageHandler::Rows rows{
    {Cmd_Message::REQUEST_CLAN, clanKinds::Found, reads<AskedToFound>},
    {Cmd_Message::REQUEST_CLAN, clanKinds::Details, reads<ClanDetails>},
    {Cmd_Message::REQUEST_CLAN, clanKinds::Ranking, reads<Page>},
    {Cmd_Message::REQUEST_CLAN, clanKinds::Give, reads<Given>},
    {Cmd_Message::REQUEST_CLAN, clanKinds::Leave, reads<Left<confirmLeaveClan>>},
    {Cmd_Message::REQUEST_CLAN, clanKinds::Badge, reads<OwnBadge>},
    {Cmd_Message::REQUEST_CLAN, clanKinds::Dissolve, reads<Left<confirmDestroyClan>>}};

}  // namespace
