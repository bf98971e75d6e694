#pragma once
#include <functional>

#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"
#include "client/world/CameraPlayer.h"
#include "engine/ui/RecycledList.h"

namespace engine {
class InputField;
}

// What the lists of rooms have in common, be it to dance or to race. One opens a room, joins one by a tap or
// by its number, or lets the server find one. The own character stands beside the list.
class RoomListScreen : public MyScreen {
 public:
  // --- The filter. -1: all
  virtual int& mode() = 0;
  virtual std::vector<std::string> modes() const = 0;  // what they are called
  int typeMode = -1;                                   // the style of the dances
  virtual bool hasStyles() const { return false; }

  std::string rememPass;  // typed for the last search by number

  virtual void reload() = 0;  // asks the server for the list
  bool isAsking() const;      // a number or a password is being typed
  void onInvited(const std::string& question, std::function<void()> join);

  void show() override;
  void OnShow() override;
  void update() override;
  void updateKey() override;
  bool goBack() override;
  void onRecalled() override { reload(); }  // which gives up a room that the server has let him into

 protected:
  RoomListScreen(int map, CameraPlayer::Type view);

  // --- What each list does in its own way
  virtual engine::Object* make() = 0;  // of its own template, which has the parts below
  virtual void quickPlay() = 0;
  virtual void openRoom() = 0;
  virtual void joinByID(int number) = 0;

  void enterScene();
  static constexpr int kTowardsCamera = 330;  // in degrees; so the own character stands at first
  template <class Room, class Fill>
  void showRooms(std::vector<Room> rooms, bool isHidden, Fill fill) {  // some, by the filter
    const auto place = [](const Room& each) { return int64_t(each.IDRoom) << 32 | uint32_t(each.IDBoard); };
    if (objScreen) Content->show(std::move(rooms), place, std::move(fill));
    roomsShown(isHidden);
  }
  // Of a locked room.
  void askPassword(const std::string& room, std::function<void(const std::string& pass)> join);

 private:
  void roomsShown(bool isHidden);
  void build();
  void openSearch();
  void AcceptSearchRoom();
  void closePanels();
  void pullToReload();
  void lookAgain();

  int map_;
  CameraPlayer::Type view_;
  std::function<void(const std::string& pass)> join_;  // the room whose password is asked for
  bool isRefesh_ = false;
  static constexpr float kLookAgain = 5;  // seconds, while there is no room
  float untilNext_ = kLookAgain;

 public:  // bound from the template
  engine::Ref<engine::RecycledList> Content;
  engine::Ref<engine::Object> SearchRoomScr, LoginRoomScr;
  engine::Ref<engine::InputField> MaPhongtxt, Passtxt, passRoomLogin;
  engine::Ref<engine::Label> txtLogin, txtSearch, txtEmpty;
  MyButton btnBack, btnMess, btnQuest, btnSearch, btnFilter, btnQuickPlay, btnCreateRoom, btnAcceptLogin,
      btnAcceptSearch;
};
