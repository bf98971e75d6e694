/*
 * Builds the park's requests: a method starts one for a command, writes its values in a fixed
 * order and sends it on the session that the service was made with. The order and width of the
 * writes are the message format, so they can't be rearranged here alone. Several methods share a
 * command and differ by a kind or by the values that follow. Only doMove uses the session beyond
 * sending, since it also has to report that a walk went out.
 */
#include "client/net/ParkService.h"

#include "client/cars/kinds.h"
#include "client/characters/kinds.h"
#include "client/data/ActionInfo.h"
#include "client/family/kinds.h"
#include "client/inventory/kinds.h"
#include "client/money/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "client/wedding/kinds.h"

using engine::Vec2, engine::Vec3;

// The default is the game connection; the other constructor takes any session, and all requests of
// that object then go there.
ParkService::ParkService() : ParkService(Session::Game()) {}

// --- Joining and moving

void ParkService::doJoin(int roomID, int boardID, Vec3 pos) {
  init(Cmd::ME_JOIN_PARK).writeShort(roomID).writeShort(boardID).writeShort3(pos).writeTouch().send();
}

void ParkService::doJoindDanceRoom(int roomID, int boardID, std::string_view pass, Vec3 pos) {
  // Goes out under doJoin's command, with the password between the board and the position. It is
  // written even when empty, so the position keeps its place.
  init(Cmd::ME_JOIN_PARK)
      .writeShort(roomID)
      .writeShort(boardID)
      .writeUTF(pass)
      .writeShort3(pos)
      .writeTouch()
      .opens()
      .send();
}

void ParkService::doJoinRaceRoom(int roomID, int boardID, std::string_view pass, Vec3 pos) {
  // A race room is joined with exactly the dance room's message, so a change to that layout
  // changes both.
  doJoindDanceRoom(roomID, boardID, pass, pos);
}

void ParkService::doMove(Vec3 pos, int type, float DesAngle) {
  // The request is queued before followMove, which sets its mark behind it and clears the commands
  // noted so far, the move's own among them. When tellPlace refuses, followMove must not run, or a
  // move would count as unheard though none went out.
  if (tellPlace(pos, type, DesAngle)) session.followMove();
}

bool ParkService::tellPlace(Vec3 pos, int type, float DesAngle) {
  const int8_t reader = Canvas::gI().CLIENT_TYPE;
  // Outside a park or a home nothing is sent, and false tells the caller so.
  if (reader != Canvas::PARK_TYPE && reader != Canvas::HOUSE_TYPE) return false;
  // The cast cuts the angle towards zero: 359.9 goes out as 359.
  init(Cmd::MOVE_PARK).writeShort3(pos).writeByte(type).writeShort(int(DesAngle)).eachCounts().send();
  return true;
}

void ParkService::CarMove(Vec3 pos, float angle) {
  // The kind after the position decides what follows: for Drives one angle and a 0 byte, for Flies
  // three shorts, see FlyMove.
  init(Cmd::CAR_MOVE)
      .writeShort3(pos)
      .writeByte(carMoves::Drives)
      .writeShort(int(angle))
      .writeByte(0)
      .eachCounts()
      .send();
}

void ParkService::FlyMove(Vec3 pos, Vec3 angle) {
  init(Cmd::CAR_MOVE).writeShort3(pos).writeByte(carMoves::Flies).writeShort3(angle).eachCounts().send();
}

void ParkService::changeArea(int roomID) {
  init(Cmd::CHANGE_AREA).writeInt(roomID).writeTouch().opens().send();
}

// --- Actions, seats, interactions

void ParkService::doAction(int action, float angle) {
  // Kept in a variable because its last mark depends on the action: ACTION_SEFTFIE gets opens(),
  // every other action eachCounts().
  Request request = init(Cmd::MIREL_FEEL);
  request.writeShort(action).writeShort(int(angle)).writeTouch();
  (action == ActionInfo::ACTION_SEFTFIE ? request.opens() : request.eachCounts()).send();
}

void ParkService::setAction(int idChair, int idSeat, float angle, Vec2 pos) {
  // Leaving a seat sends the -1 alone, without seat, angle or position, so this message is shorter
  // than the one for sitting down.
  if (idChair == -1) return init(Cmd::SET_ACTION).writeShort(-1).send();
  // The two -1 fill IDdynamicObj and IDinvite, so that a plain seat keeps the same layout as one
  // with an object or an invitation.
  setActionInteract(idChair, idSeat, angle, pos, -1, -1);
}

void ParkService::setActionInteract(int idChair, int idSeat, float angle, Vec2 pos, int IDdynamicObj,
                                    int IDinvite) {
  init(Cmd::SET_ACTION)
      .writeShort(idChair)
      .writeShort(idSeat)
      .writeShort(int(angle))
      .writeShort2(pos)
      .writeInt(IDdynamicObj)
      .writeInt(IDinvite)
      .writeTouch()
      .send();
}

void ParkService::setInteract(int type, int id2, int idAction, Vec3 pos2, float angle2, int time, int curAct,
                              Vec3 pos1, float angle1) {
  // The values numbered 2 go out before those numbered 1, and the touch value stands between
  // curAct and pos1, not at the end as in setActionInteract.
  init(Cmd::SET_INTERACT)
      .writeByte(type)
      .writeInt(id2)
      .writeShort(idAction)
      .writeShort3(pos2)
      .writeShort(int(angle2))
      .writeByte(time)
      .writeShort(curAct)
      .writeTouch()
      .writeShort3(pos1)
      .writeShort(int(angle1))
      .send();
}

void ParkService::clearInteract(int idTo) {
  // Shares setInteract's command, but with the kind End only idTo and the touch value follow.
  initSub(Cmd::SET_INTERACT, togetherKinds::End).writeInt(idTo).writeTouch().send();
}

void ParkService::doHitTo(int idFocus, int idAction, Vec3 pos, float angle) {
  init(Cmd::ACTION_INTERACT)
      .writeInt(idFocus)
      .writeShort(idAction)
      .writeShort3(pos)
      .writeShort(int(angle))
      .writeTouch()
      .eachCounts()
      .send();
}

void ParkService::sendInvitePlayAction(int IDdynamicObj, int IDplayer, int IDchair, int indexChair) {
  // The player goes out before the object, the reverse of the parameters. The chair is an int
  // here, while setAction writes its chair as a short.
  initSub(Cmd::INVITE_PLAY_ACTION, playKinds::Invite)
      .writeInt(IDplayer)
      .writeInt(IDdynamicObj)
      .writeInt(IDchair)
      .writeShort(indexChair)
      .send();
}

void ParkService::catchDynamicObj(int IDObj, int step) {
  init(Cmd::CATCH_CLEAR_DYNAMIC_OBJ).writeInt(IDObj).writeByte(step).send();
}

// --- Friends, profile, private chat

void ParkService::requestFriendList() { init(Cmd::REQUEST_FRIENDLIST).send(); }

void ParkService::requestAddFriend(int id) { init(Cmd::MIREL_REQUEST_ADD_FRIEND).writeInt(id).send(); }

void ParkService::confirmAddFriend(int id, bool isAgree) {
  init(Cmd::ADD_FRIEND).writeInt(id).writeBoolean(isAgree).send();
}

void ParkService::removeFriend(int id) { init(Cmd::REMOVE_FRIEND).writeInt(id).send(); }

void ParkService::requestProfileMirel(int idMirel) {
  init(Cmd::GET_PROFILE_MIREL).writeInt(idMirel).opens().send();
}

void ParkService::requestEditIntroProfile(std::string_view content, int type, int idStatus) {
  init(Cmd::EDIT_INTRO_PROFILE).writeUTF(content).writeByte(type).writeShort(idStatus).send();
}

void ParkService::requestChatToPlayer(int id, std::string_view content, std::string_view convertS,
                                      int typeMess) {
  init(Cmd::CHAT_TO_PLAYER)
      .writeInt(id)
      .writeUTF(content)
      .writeUTF(convertS)
      .writeByte(typeMess)
      .writeTouch()
      .eachCounts()
      .send();
}

void ParkService::askToHome(int IDUser, int type, int step) {
  // Type and step go out before the user, again unlike the parameters.
  init(Cmd::INVITE_TO_HOME).writeByte(type).writeByte(step).writeInt(IDUser).send();
}

void ParkService::requestKickPlayer(int id) { init(Cmd::KICK_PLAYER).writeInt(id).send(); }

// --- Clothes, items, money

void ParkService::requestUpdateCurPartItemMirel(std::span<const int16_t> listPart) {
  init(Cmd::CHANGE_CLOTH_MIREL).writeShorts(listPart).send();
}

void ParkService::requestGiftCloth(int idGiftPlayer, std::span<const GiftPart> parts) {
  Request request = init(Cmd::GIFT_CLOTH);
  // The count comes first and tells how many pairs follow: two parts give id, 2, idPart, time,
  // idPart, time. It is a single byte, which limits the length of the list. An empty list is still
  // sent, with a count of 0.
  request.writeInt(idGiftPlayer).writeByte(int(parts.size()));
  for (auto& part : parts) request.writeShort(part.idPart).writeByte(part.time);
  request.costs().send();
}

void ParkService::openContain(int type) { initSub(Cmd::OPEN_CONTAINER, type).opens().send(); }

void ParkService::openThanhTuu(int type) { initSub(Cmd::THANH_TUU, type).opens().send(); }

void ParkService::openThanhTuu(int type, int id) { initSub(Cmd::THANH_TUU, type).writeShort(id).send(); }

void ParkService::muaNhaPho(int type, int slot, bool isChosen) {
  // One flag sets both marks, so exactly one of them holds: a choice costs, while a request for
  // the houses to choose from opens something.
  initSub(Cmd::NHAPHO, type).writeByte(slot).opens(!isChosen).costs(isChosen).send();
}

void ParkService::useItemInventory(int ID, int count) {
  initSub(Cmd::USE_ITEM_INVENTORY, useKinds::Use).writeShort(ID).writeShort(count).costs().send();
}

void ParkService::getListMoney() { initSub(Cmd::ADD_MONEY, moneyKinds::Packs).opens().send(); }

void ParkService::addMoneyCard(int type, std::string_view seri, std::string_view passCard) {
  initSub(Cmd::ADD_MONEY, type).writeUTF(seri).writeUTF(passCard).costs().send();
}

// --- Rooms and weddings

void ParkService::sendStatusDownload(bool isDownload, int percent) {
  init(Cmd::STATUS_DOWNLOAD).writeBoolean(isDownload).writeShort(percent).eachCounts().send();
}

void ParkService::getInfoWedding(int type) { initSub(Cmd::WEDDING, type).opens().send(); }

void ParkService::sendInfoWedding(int step) {
  initSub(Cmd::WEDDING, weddingKinds::Reached).writeByte(step).send();
}

void ParkService::requestMarriedTextProfile(std::string_view content, int type, int id) {
  Request request = initSub(Cmd::REQUEST_MARRIED_INFO, type);
  // Text goes out only with a Note, and id only with Title or Grow. With other types both
  // arguments are ignored and the message ends after the type.
  if (type == marriageKinds::Note) request.writeUTF(content);
  if (type == marriageKinds::Title || type == marriageKinds::Grow) request.writeShort(id);
  request.send();
}

void ParkService::requestMarriedChangeBaby(int idBaby, int type) {
  initSub(Cmd::REQUEST_MARRIED_INFO, marriageKinds::GoAlong).writeShort(idBaby).writeByte(type).send();
}

void ParkService::requestMarriedChangeClothesBaby(int idBaby, std::span<const OwnedPart> listpart) {
  // Without parts nothing is sent at all, unlike requestGiftCloth.
  if (listpart.empty()) return;
  Request request = initSub(Cmd::REQUEST_MARRIED_INFO, marriageKinds::Dress);
  request.writeShort(idBaby).writeByte(int(listpart.size()));
  // Each part carries its own owner, so one outfit can mix parts of several owners.
  for (auto& part : listpart) request.writeShort(part.idPart).writeInt(part.idOwner);
  request.send();
}
