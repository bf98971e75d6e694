/*
 * Packs login, account, character and settings requests into messages and sends them. A method
 * starts a message with its command, appends its fields in a fixed order and ends with send,
 * without which nothing goes out. No answer is awaited here and no state is kept between calls.
 * Commands with several uses go through initSub, whose second argument tells those uses apart.
 */
#include <string>

#include "client/data/GameData.h"
#include "client/login/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/deviceId.h"
#include "client/sky/kinds.h"

void GlobalService::doLogin(std::string_view user, std::string_view pass) {
  init(Cmd::LOGIN)
      .writeUTF(user)
      .writeUTF(pass)
      .writeUTF(deviceId())
      .writeUTF(Canvas::gI().getSubIMEI())
      .writeUTF(GameData::SK)
      .send();
}

// Sends the last three fields of doLogin in the same order, with no name or password before them.
void GlobalService::loginWithEmei() {
  init(Cmd::LOGIN_WITH_EMEI)
      .writeUTF(deviceId())
      .writeUTF(Canvas::gI().getSubIMEI())
      .writeUTF(GameData::SK)
      .send();
}

void GlobalService::doRegister(std::string_view idUser, std::string_view pass, std::string_view email) {
  init(Cmd::NEW_REGISTER).writeUTF(idUser).writeUTF(pass).writeUTF(email).send();
}

void GlobalService::linkAccount(std::string_view name, std::string_view pass, int type) {
  initSub(Cmd::LINK_ACCOUNT, type).writeUTF(name).writeUTF(pass).send();
}

// Shares its command with linkAccount; the kind alone makes it a different request, and no fields
// follow.
void GlobalService::deleteCurrentCharactor() { initSub(Cmd::LINK_ACCOUNT, linkKinds::Forget).send(); }

void GlobalService::linkAccountFaceBook(std::string_view idFace, std::string_view token,
                                        std::string_view nameFace, int type) {
  initSub(Cmd::LINK_ACCOUNT_FACEBOOK, type).writeUTF(idFace).writeUTF(token).writeUTF(nameFace).send();
}

// The message does not follow the order of the parameters: listPart comes right after nam, and
// phoneEmail goes last. Moving one write shifts the fields behind it for whoever reads them.
void GlobalService::createChar(std::string_view name, int gender, int ngay, int thang, int nam,
                               std::string_view giftcode, std::string_view realName, std::string_view address,
                               std::string_view phoneEmail, std::string_view id, int ngay2, int thang2,
                               int nam2, std::string_view adressID, std::span<const int16_t> listPart) {
  // Joined without leading zeros: 5, 3 and 2012 give "5/3/2012".
  const std::string cardDate =
      std::to_string(ngay2) + '/' + std::to_string(thang2) + '/' + std::to_string(nam2);
  init(Cmd::CREATE_CHAR)
      .writeUTF(name)
      .writeByte(gender)
      .writeByte(ngay)
      .writeByte(thang)
      .writeShort(nam)
      .writeShorts(listPart)
      .writeUTF(giftcode)
      .writeUTF(realName)
      .writeUTF(address)
      .writeUTF(id)
      .writeUTF(cardDate)
      .writeUTF(adressID)
      .writeUTF(phoneEmail)
      .send();
}

void GlobalService::checkTimeZone() { initSub(Cmd::CUSTOM_FUNCTION, functionKinds::Sky).send(); }

void GlobalService::GetHomepageUrl() { initSub(Cmd::LIMIT_TIME, limitKinds::Links).send(); }

// The size of the array is part of its type, so exactly eight values follow and no count is sent
// with them.
void GlobalService::sendPrivateSetting(const std::array<bool, 8>& switches) {
  Request request = initSub(Cmd::LIMIT_TIME, limitKinds::PlayTime);
  for (bool each : switches) request.writeByte(each);
  request.send();
}

// Here the caller picks the kind of LIMIT_TIME, where the two methods above fix it.
void GlobalService::sendCheckTime(int type, int info) {
  initSub(Cmd::LIMIT_TIME, type).writeShort(info).send();
}
