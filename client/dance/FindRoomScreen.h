#pragma once
#include "client/dance/RoomInfo.h"
#include "client/dance/RoomListScreen.h"

// The list of the rooms to dance in.
class FindRoomScreen : public RoomListScreen {
 public:
  static FindRoomScreen& gI() { return engine::single<FindRoomScreen>(); }
  FindRoomScreen();

  void onListRoom(std::vector<RoomInfo> rooms);  // the server's, shown as far as the filter lets them
  int danceMode = -1;
  int& mode() override { return danceMode; }
  std::vector<std::string> modes() const override;
  bool hasStyles() const override { return true; }

  void reload() override;
  void BtnBack_Click() override;

 private:
  engine::Object* make() override;
  void quickPlay() override;
  void openRoom() override;
  void joinByID(int number) override;
  void fill(engine::Object& card, const RoomInfo& room);
  void Click(const RoomInfo& room);

 public:  // bound from the template
  MyButton btnRecord;
};
