#pragma once
#include "client/dance/RoomInfo.h"
#include "client/ui/MyButton.h"
#include "client/ui/MyScreen.h"

namespace engine {
class InputField;
class RecycledList;
}  // namespace engine

// The list of the rooms to dance in. One opens a room, joins one by a tap or by its number, or lets the
// server find one. The own character stands beside it.
class FindRoomScreen : public MyScreen {
 public:
  static FindRoomScreen& gI() { return engine::single<FindRoomScreen>(); }
  FindRoomScreen();

  void onListRoom(std::vector<RoomInfo> rooms);  // the server's, shown as far as the filter lets them
  int danceMode = -1, typeMode = -1;             // the filter; -1: all
  std::string rememPass;                         // typed for the last search by number

  bool isAsking() const;  // a number or a password is being typed
  void show() override;
  void update() override;
  void updateKey() override;
  void BtnBack_Click() override;
  bool goBack() override;

 private:
  void build();
  void enterScene();
  void fill(engine::Object& card, const RoomInfo& room);
  void Click(const RoomInfo& room);
  void pullToReload();
  void openSearch();
  void AcceptSearchRoom();
  void AcceptLoginRoom();

  std::vector<RoomInfo> roomList_;
  RoomInfo rif_;  // whose password is asked for
  bool isRefesh_ = false;

 public:  // bound from the template
  engine::Ref<engine::RecycledList> Content;
  engine::Ref<engine::Object> SearchRoomScr, LoginRoomScr, objEmpty;
  engine::Ref<engine::InputField> MaPhongtxt, Passtxt, passRoomLogin;
  engine::Ref<engine::Label> txtLogin, txtSearch, txtEmpty;
  MyButton btnBack, btnRecord, btnSearch, btnFilter, btnQuickPlay, btnCreateRoom, btnAcceptLogin,
      btnAcceptSearch;
};
