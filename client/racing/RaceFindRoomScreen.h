#pragma once
#include "client/dance/RoomListScreen.h"
#include "client/racing/RaceRoomInfo.h"

// The lobby: the list of the rooms to race in, and practice alone.
class RaceFindRoomScreen : public RoomListScreen {
 public:
  static RaceFindRoomScreen& gI() { return engine::single<RaceFindRoomScreen>(); }
  RaceFindRoomScreen();

  void enter();                   // through the gate, or from the race store
  void ExitRaceFindRoomScreen();  // hides it: a practice run begins
  // The server's, shown as far as the filter lets them. It opens the lobby for whoever comes back to it.
  void sortFilterListRoom(std::vector<RaceRoomInfo> rooms);

  int RaceMode = -1;  // the filter
  int& mode() override { return RaceMode; }
  std::vector<std::string> modes() const override;

  void reload() override;
  void show() override;
  void update() override;
  void BtnBack_Click() override;

 private:
  engine::Object* make() override;
  void quickPlay() override;
  void openRoom() override;
  void joinByID(int number) override;
  void fill(engine::Object& card, const RaceRoomInfo& room);
  void Click(const RaceRoomInfo& room);
  static void showCar();
  bool haveOwnRooms_ = false;  // each is known by its room then; else they are copies of one

 public:  // bound from the template
  MyButton btnPractice;
};
