#pragma once
#include <memory>

#include "client/dance/RoomInfo.h"
#include "client/dance/WaitingRoom.h"
#include "client/data/tables/SongTable.h"

struct DanceStart;
class ScrollTextManager;

// Where those who want to dance together agree on song, stage and teams.
class WaitingRoomScr : public WaitingRoom {
 public:
  static WaitingRoomScr& gI() { return engine::single<WaitingRoomScr>(); }

  void join(const RoomInfo& room, const std::string& pass);  // asks the server
  RoomInfo expected;                                         // where he is going, or will be led
  RoomInfo InfoCurRoom;                                      // where he is
  bool isGroup() const override { return InfoCurRoom.DanceMode == 2; }
  int32_t& IDOwner() override { return InfoCurRoom.IDOwner; }

  void show() override;
  void InitUI() override;
  void update() override;

  // --- The choice of the host
  SongTable::List listMusic;  // what the room has to choose from
  SongTable::List listType;   // and what is left of it for the host, by the categories
  std::shared_ptr<MusicInfo> musicSelected;
  int selectedMap = 0;  // the stage
  int newDoKho = 0;     // the level
  void sendChoice(int mode, int style, int level) const;

  // --- What the server tells
  void onSelectedMusic(int16_t song, int stage, int style, int level, int mode);
  void Start(DanceStart start);
  bool isStartDance() const { return isStarting_; }  // the screen fades for the match
  bool isPlaying() const override;
  void endPlay() override;
  void beKickByHost() override;

 private:
  void takeRoom(int32_t number, int32_t board) override;
  bool make();
  void makeListMusic();
  void setModes(int style, int mode);
  void showButtons() override;
  void doplay_click() override;
  void doguest_click() override;
  void doSetting_click() override;
  void doInviteFriend() override;
  void sendReady(bool isReady) override;
  void changeStatus(bool plays, int team) override;
  void leave() override;
  void askDownloadMusic();
  void changeStatusDownload(bool isDownload);
  void watchDownload();
  std::shared_ptr<MusicInfo> toldSong_;  // without one the room shows any

 public:  // bound from the template
  MyButton btnNextRoom;
  engine::Ref<engine::Label> txtStyle, txtMode, txtLevel, txtStatus;
  engine::Ref<engine::Object> panelStage;
  engine::Ref<engine::Picture> Sannhay;
  engine::Ref<ScrollTextManager> txtMusic;
};
