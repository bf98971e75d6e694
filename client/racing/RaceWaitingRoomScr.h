#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "client/dance/WaitingRoom.h"
#include "client/data/tables/RaceCarTable.h"
#include "client/racing/RaceRoomInfo.h"
#include "client/racing/RaceStart.h"

namespace engine {
class RecycledList;
}
class LatePicture;
class RaceScr;

// Where those who want to race together agree on the track.
class RaceWaitingRoomScr : public WaitingRoom {
 public:
  static RaceWaitingRoomScr& gI() { return engine::single<RaceWaitingRoomScr>(); }

  RaceRoomInfo expected;     // where the player is going
  RaceRoomInfo InfoCurRoom;  // where he is
  // Asks the server for a place in it.
  void join(const RaceRoomInfo& room, const std::string& pass);
  bool isGroup() const override { return InfoCurRoom.RaceMode == RaceRoomInfo::TEAM_RACE; }
  int32_t& IDOwner() override { return InfoCurRoom.IDOwner; }

  void show() override;
  void InitUI() override;

  void donextroom_click();  // for templates; the server has no next room yet

  // --- What the server tells
  void onChangeStatus(const Status& status) override;
  void onSelectedTrack(int16_t route, int8_t map);
  void showRacing(int32_t player);  // he has told where his car is
  void Start(int16_t route, std::vector<int32_t> racers, bool isTeam);
  bool isPlaying() const override;
  void endPlay() override;
  void clearData() override;

 private:
  void takeRoom(int32_t number, int32_t board) override;
  bool make();
  void showTrack();
  void showButtons() override;
  void doplay_click() override;
  void doguest_click() override;
  void doSetting_click() override;
  void doInviteFriend() override;
  void sendReady(bool isReady) override;
  void changeStatus(bool plays, int team) override;
  void leave() override;

  // --- The tracks to choose from
  void fill(engine::Object& card, const RacingRoute::Route& route);
  void acceptStage();
  std::optional<int16_t> tapped_;

  int16_t indexStage_ = 1;                 // the track
  bool isMapKnown_ = false;                // on which it is
  std::map<int32_t, double> racingUntil_;  // seconds, by player: how long it is shown

 public:  // bound from the template
  engine::Ref<engine::Picture> typeRoomRace;
  engine::Ref<LatePicture> Stage, track;
  engine::Ref<engine::Label> txtMap, txtTrack, txtChoose;
  engine::Ref<engine::Object> SettingStage;
  engine::Ref<engine::RecycledList> listStage;
  MyButton btnAcceptStage;
};
