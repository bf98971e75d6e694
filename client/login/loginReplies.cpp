// What the server answers to a login and to a new character. Either way the client then goes home.
#include <optional>
#include <utility>

#include "client/characters/Mirel.h"
#include "client/characters/WornPart.h"
#include "client/chat/OwnLines.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/assetIds.h"
#include "client/data/tables/AnimTable.h"
#include "client/home/kinds.h"
#include "client/login/CreateCharScr.h"
#include "client/login/LoginPopup.h"
#include "client/media/GGAnalyticsManager.h"
#include "client/media/VoiceRecordManager.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/ReconnectInfo.h"
#include "client/shell/Canvas.h"
#include "client/texts/login.h"
#include "client/ui/popups/InfoPopup.h"

namespace {

// --- With a character

struct Own {
  Purse purse;
  PlayerRecord record;
  int8_t gender = 0;
  std::vector<SeriPartPtr> parts;

  // Shared by a login and a new character. The figure of the creation screen goes before the own
  // character is made, and the body is created once the clothes are on; the requests to the server
  // follow when the character is complete.
  void enter(int32_t id, const std::string& name) const {
    CreateCharScr::gI().removePlayer();
    Canvas::gI().purse = purse;
    Mirel& own = Mirel::makeOwn(id, name);
    // Copies only the PlayerRecord part, so members that Mirel itself declares keep what makeOwn
    // gave them.
    static_cast<PlayerRecord&>(own) = record;
    own.gender = gender;
    for (auto& part : parts)
      if (part) own.clothes.addSeri(part);
    own.body.createBody(false);

    GlobalService& service = GlobalService::gI();
    service.setDataType(0);
    service.getListTop(0);
    service.getListEmotion();
    service.getinfo1ST();
    service.getInfoAdminHouse(sampleKinds::Types);
    service.GetHomepageUrl();
    VoiceRecordManager::gI().init();
    GGAnalyticsManager::StartAnalytics();
    AnimTable& anims = *GameData::gI().anims;
    // The load may have begun already, for example at an earlier login in the same run, and is not
    // started twice.
    if (!anims.isStartLoadFullAnim) anims.AddAnim(false, true);
    OwnLines::gI().sendAgain();
    ReconnectInfo::gI().checkReconnect(id);
    AssetManager::gI().GetAsset(AssetKind::HouseModel, assetIds::kBus, true);  // before it first shows
  }
};

// The reads follow the order of the message, so none may move or go, even where its value is not
// used.
Own readOwn(myReader& in) {
  Own own;
  own.purse.money1 = in.ReadInt();
  own.purse.money2 = in.ReadInt();
  own.purse.money3 = in.ReadInt();
  PlayerRecord& record = own.record;
  record.myDanceLevel = in.ReadShort();
  record.myDancePercentLevel = in.ReadSByte();
  record.myFarmLevel = in.ReadShort();
  record.myFarmPercentLevel = in.ReadSByte();
  own.gender = in.ReadSByte();
  for (auto& part : WornPart::readList(in)) own.parts.push_back(part.make());
  // Dropped, but it has to be read to reach the fields after it.
  in.ReadSByte();
  record.idClan = in.ReadShort();
  record.idImgClan = in.ReadShort();
  record.idImgRank = in.ReadShort();
  record.permissionClan = in.ReadSByte();
  record.idImgRing = in.ReadShort();
  record.idImgVip = in.ReadShort();
  return own;
}

// The server tells no levels: everybody begins with the first ones.
Own readNew(myReader& in) {
  Own own;
  own.record.myDanceLevel = own.record.myFarmLevel = 1;
  own.gender = in.ReadSByte();
  // The count is one signed byte; at 0 or below no part is read and the purse follows at once.
  for (int left = in.ReadSByte(); left > 0; --left) {
    own.parts.push_back(WornPart{in.ReadShort(), {}}.make());
    in.ReadUTF();  // how long it lasts: the inventory tells it
  }
  own.purse.money1 = in.ReadInt();
  own.purse.money2 = in.ReadInt();
  own.purse.money3 = in.ReadInt();
  // The colours may be missing at the end of the message; the record then keeps the ones it was
  // made with.
  if (in.available() > 0) {
    own.record.nameColor = in.ReadInt();
    own.record.chatColor = in.ReadInt();
  }
  return own;
}

// --- Without one, or refused

struct Welcome {
  // An empty name means that there is no character. What follows then is optional: if the message
  // ends after the first flag, showDefaultInfo stays empty.
  explicit Welcome(myReader& in) : kind(in.ReadSByte()), id(in.ReadInt()), name(in.ReadUTF()) {
    if (!name.empty()) {
      own = readOwn(in);
    } else if (in.available() > 0) {
      in.ReadBool();  // whether to ask for a gift code
      if (in.available() == 0) return;
      in.ReadBool();  // and for an address; nobody is asked for either
      showDefaultInfo = in.ReadBool();
    }
  }
  void apply() const {
    LoginPopup& login = LoginPopup::gI();
    login.answered();
    login.currentTypeLogin = kind;
    if (kind == LoginPopup::FACEBOOK && InfoPopup::gI().isCurrent()) InfoPopup::gI().end();
    // A refusal needs both signs: an empty name with any other id is a login that succeeded but
    // has no character yet.
    if (name.empty() && id == kRefused) return login.refused();
    if (kind == LoginPopup::ZENDRI_ACCOUNT) login.useAccount();
    if (kind == LoginPopup::FACEBOOK) login.useSocialAccount();
    if (login.isloginAcc) login.saveLogin(kind);
    // Read and cleared in one step, so the notice that the saved account was refused comes with
    // this login and not again with a later one.
    const bool isInstead = std::exchange(login.isFailLogin, false);
    if (!name.empty()) {
      own.enter(id, name);
      GlobalService::gI().getMyAction();
      GlobalService::gI().checkTimeZone();
      if (isInstead) InfoPopup::gI().startOK(MyTT::SaiMatKhauVuiLongDangNhapLai);
      return;
    }
    CreateCharScr& creation = CreateCharScr::gI();
    // If the message had no such flag, the screen keeps the value it has.
    creation.showDefaultInfo = showDefaultInfo.value_or(creation.showDefaultInfo);
    creation.onAccountWithoutCharacter();
    if (isInstead) creation.onWrongPass();
    if (kind == LoginPopup::ZENDRI_ACCOUNT) InfoPopup::gI().startOK(MyTT::dangnhaptaikhoanthanhcong);
    if (kind == LoginPopup::FACEBOOK) InfoPopup::gI().startOK(MyTT::dangnhaptkfbthanhcong);
  }
  static constexpr int32_t kRefused = -1;
  // The constructor reads in this order, so kind, id and name must stay declared as the message
  // has them. The two members at the end are filled in its body, because they depend on the name.
  int8_t kind;
  int32_t id;
  std::string name;
  Own own;
  std::optional<bool> showDefaultInfo;
};

struct Created {
  explicit Created(myReader& in) : id(in.ReadInt()), name(in.ReadUTF()), own(readNew(in)) {}
  void apply() const { own.enter(id, name); }
  // Here too the declaration sets the order of reading: own takes the rest of the message and must
  // stay last.
  int32_t id;
  std::string name;
  Own own;
};

// The row for a login names no kind, so Welcome reads that first byte itself.
const GlobalMessageHandler::Rows rows{{Cmd_Message::LOGIN, reads<Welcome>},
                                      {Cmd_Message::CREATE_CHAR, reads<Created>}};

}  // namespace
