// What the server answers to a login.
#include "client/characters/WornPart.h"
#include "client/data/AnimTable.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/login/LoginPopup.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/ReconnectInfo.h"
#include "client/shell/Canvas.h"
#include "client/ui/InfoPopup.h"

namespace {

void askForTheWorld() {
  GlobalService& service = GlobalService::gI();
  service.setDataType(0);
  service.getListTop(0);
  service.getListEmotion();
  service.getinfo1ST();
  service.getInfoAdminHouse(1);
}

void fetchForTheWorld() {
  constexpr int8_t kEffect = 10;
  AnimTable& anims = *GameData::gI().anims;
  if (!anims.isStartLoadFullAnim) anims.AddAnim(false, true);
  AssetManager::gI().GetAsset(kEffect, 2090, true);  // before it first shows
}

struct Character {
  void read(myReader& in) {
    purse.money1 = in.ReadInt();
    purse.money2 = in.ReadInt();
    purse.money3 = in.ReadInt();
    myDanceLevel = in.ReadShort();
    myDancePercentLevel = in.ReadSByte();
    myFarmLevel = in.ReadShort();
    myFarmPercentLevel = in.ReadSByte();
    gender = in.ReadSByte();
    parts = WornPart::readList(in);
    in.ReadSByte();
    idClan = in.ReadShort();
    idImgClan = in.ReadShort();
    idImgRank = in.ReadShort();
    permissionClan = in.ReadSByte();
    idImgRing = in.ReadShort();
    idImgVip = in.ReadShort();
  }
  void apply(int32_t id) const {
    Canvas::gI().purse = purse;
    askForTheWorld();
    GlobalService& service = GlobalService::gI();
    service.getMyAction();
    service.GetHomepageUrl();
    service.checkTimeZone();
    ReconnectInfo::gI().checkReconnect(id);
    fetchForTheWorld();
  }

  Purse purse;
  int16_t myDanceLevel = 0, myFarmLevel = 0;
  int8_t myDancePercentLevel = 0, myFarmPercentLevel = 0, gender = 0, permissionClan = 0;
  int16_t idClan = -1, idImgClan = -1, idImgRank = -1, idImgRing = -1, idImgVip = -1;
  std::vector<WornPart> parts;
};

struct LoginReply {
  explicit LoginReply(myReader& in) : kind(in.ReadSByte()), id(in.ReadInt()), name(in.ReadUTF()) {
    if (hasCharacter()) character.read(in);
  }
  void apply() const {
    LoginPopup& login = LoginPopup::gI();
    login.answered();
    login.currentTypeLogin = kind;
    if (kind == LoginPopup::FACEBOOK && InfoPopup::gI().isCurrent()) InfoPopup::gI().end();
    if (!hasCharacter() && id == kRefused) return login.refused();
    if (kind == LoginPopup::ZENDRI_ACCOUNT) login.useAccount();
    if (kind == LoginPopup::FACEBOOK) login.useSocialAccount();
    if (!hasCharacter()) return;
    if (login.isloginAcc) login.saveLogin(kind);
    character.apply(id);
  }
  bool hasCharacter() const { return !name.empty(); }
  static constexpr int32_t kRefused = -1;
  int8_t kind;
  int32_t id;
  std::string name;
  Character character;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::LOGIN, reads<LoginReply>}};

}  // namespace
