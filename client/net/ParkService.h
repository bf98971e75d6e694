#pragma once
#include <string>
#include <vector>

#include "client/net/MessageControler.h"
#include "engine/core/Singles.h"

// The requests of the park and its rooms: joining, walking, acting, sitting, friends, private chat, and what
// is done with clothes and items on the way.
class ParkService : public MessageControler {
 public:
  static ParkService& gI() { return engine::single<ParkService>(); }
  ParkService();  // on the game connection
  explicit ParkService(Session& session) : MessageControler(session) {}

  // --- Joining and moving. Board -1: any
  void doJoin(int roomID, int boardID, engine::Vec3 pos);
  void doJoindDanceRoom(int roomID, int boardID, std::string_view pass, engine::Vec3 pos);
  void doJoinRaceRoom(int roomID, int boardID, std::string_view pass, engine::Vec3 pos);
  void doMove(engine::Vec3 pos, int type,
              float DesAngle);  // only while the server's reader is a park or a home
  void doMove(engine::Vec3 pos, float angle) { doMove(pos, 0, angle); }
  bool tellPlace(engine::Vec3 pos, int type, float DesAngle);  // no walk: what comes meanwhile still counts
  void CarMove(engine::Vec3 pos, float angle);
  void FlyMove(engine::Vec3 pos, engine::Vec3 angle);
  void changeArea(int roomID);

  // --- Actions, seats, interactions
  void doAction(int action, float angle);
  void setAction(int idChair, int idSeat, float angle, engine::Vec2 pos);  // chair -1: leaves the seat
  void setActionInteract(int idChair, int idSeat, float angle, engine::Vec2 pos, int IDdynamicObj,
                         int IDinvite);
  void setInteract(int type, int id2, int idAction, engine::Vec3 pos2, float angle2, int time, int curAct,
                   engine::Vec3 pos1, float angle1);
  void clearInteract(int idTo);
  void doHitTo(int idFocus, int idAction, engine::Vec3 pos, float angle);
  void sendInvitePlayAction(int IDdynamicObj, int IDplayer, int IDchair, int indexChair);
  void catchDynamicObj(int IDObj, int step);

  // --- Friends, profile, private chat
  void requestFriendList();
  void requestAddFriend(int id);
  void confirmAddFriend(int id, bool isAgree);
  void removeFriend(int id);
  void requestProfileMirel(int idMirel);
  void requestEditIntroProfile(std::string_view content, int type, int idStatus);
  void requestChatToPlayer(int id, std::string_view content, std::string_view convertS, int typeMess);
  void askToHome(int IDUser, int type, int step);
  void requestKickPlayer(int id);

  // --- Clothes, items, money
  struct GiftPart {
    int16_t idPart = 0;
    int time = -1;  // days; -1 for ever
  };
  void requestUpdateCurPartItemMirel(std::span<const int16_t> listPart);
  void requestGiftCloth(int idGiftPlayer, std::span<const GiftPart> parts);
  void openContain(int type);
  void openThanhTuu(int type);
  void openThanhTuu(int type, int id);
  void muaNhaPho(int type, int slot, bool isChosen = true);  // a house; else it shows those to choose from
  void useItemInventory(int ID, int count = 1);
  void getListMoney();
  void addMoneyCard(int type, std::string_view seri, std::string_view passCard);

  // --- Rooms and weddings
  struct OwnedPart {
    int16_t idPart = 0;
    int32_t idOwner = 0;
  };
  void sendStatusDownload(bool isDownload, int percent);
  void getInfoWedding(int type);
  void sendInfoWedding(int step);  // 99 ends it
  void requestMarriedTextProfile(std::string_view content, int type, int id);
  void requestMarriedChangeBaby(int idBaby, int type);
  void requestMarriedChangeClothesBaby(int idBaby, std::span<const OwnedPart> listpart);
};
