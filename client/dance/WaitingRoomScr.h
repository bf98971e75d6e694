#pragma once
#include <map>
#include <memory>

#include "client/dance/RoomInfo.h"
#include "client/data/SongTable.h"
#include "client/ui/MyButton.h"
#include "client/ui/MyScreen.h"

class Mirel;
struct DanceStart;
class ScrollTextManager;

// Where those who want to dance together agree on song, stage and teams. The host chooses and starts; the
// others say when they are ready. What holds is what the server tells.
class WaitingRoomScr : public MyScreen {
 public:
  static WaitingRoomScr& gI() { return engine::single<WaitingRoomScr>(); }
  WaitingRoomScr();

  void join(const RoomInfo& room, const std::string& pass);  // asks the server
  RoomInfo InfoCurRoom;                                      // where the player is, or is going
  bool isThere() const;
  bool isHost() const;
  bool isGroup() const { return InfoCurRoom.DanceMode == 2; }

  void show() override;
  void InitUI() override;
  void update() override;
  void updateFunction() override;
  void updateKey() override;
  bool goBack() override;
  void BtnBack_Click() override;

  // --- The choice of the host
  SongTable::List listMusic;  // what the room has to choose from
  SongTable::List listType;   // and what is left of it for the host, by the categories
  std::shared_ptr<MusicInfo> musicSelected;
  int selectedMap = 0;  // the stage
  int newDoKho = 0;     // the level
  void sendChoice(int mode, int style, int level) const;

  // --- What the server tells
  struct Dancer {
    bool isPlay = true, isReady = false, isDownload = false;
    int team = -1;  // 0 red, 1 blue
  };
  struct Status {
    int32_t owner = 0;
    struct Player {
      int32_t id;
      bool isPlay, isReady;
    };
    std::vector<Player> players;
    bool hasTeams = false;
    std::vector<int32_t> teams[2];
  };
  void onChangeStatusDance(const Status& status);
  void onReady(int32_t idUser, bool isReady);
  void onChangeStatusDownload(int32_t idUser, bool isDownload);
  void onSelectedMusic(int16_t song, int stage, int style, int level, int mode);
  void Start(DanceStart start);
  bool isStartDance() const { return isStartDance_; }  // the screen fades for the match
  void comeBack(bool isAlone);                         // from the match, from which all others have gone
  void beKickByHost();
  void clearData();

 private:
  void build();
  void bindButtons();
  void makeListMusic();
  Dancer& own();
  void refeshStatusMirel();
  void showMarks(Mirel& mirel);
  void showButtons();
  void doplay_click();
  void dochangeteam_click();
  void askDownloadMusic();
  void changeStatusDownload(bool isDownload);
  void watchDownload();
  void endStart();
  void leave();

  std::map<int32_t, Dancer> dancers_;  // also of those whose bodies are still to come
  bool isStartDance_ = false;
  std::shared_ptr<DanceStart> start_;
  bool isReadyOrNot_ = false;  // what the player has said last
  float timeCountDown_ = 0;    // seconds until the marks are looked after again

 public:  // bound from the template
  MyButton btnBack, btnNextRoom, btnPlay, btnGuest, btnSetting, btnInvite, btnChangeTeam, btnChat, btnProfile,
      btnMess, btnQuest, btnRecord, BtnEmoji2;
  engine::Ref<engine::Label> txtRoomID, txtRoomName, txtStyle, txtMode, txtLevel, txtStatus;
  engine::Ref<engine::Object> objMusicBox, panelStage, ObjMenuEmoji2;
  engine::Ref<engine::Picture> Sannhay;
  engine::Ref<ScrollTextManager> txtMusic;
};
