#pragma once
#include <functional>
#include <map>
#include <vector>

#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"

class Mirel;

// Where people agree before they play together: a room to dance in, or one to race in. The host chooses and
// starts; the others say when they are ready, and the marks below all of them tell who is. What holds is what
// the server tells.
class WaitingRoom : public MyScreen {
 public:
  WaitingRoom();
  ~WaitingRoom() override;
  // Where the player is, also while another screen covers it; none: he is in no such room. The reply to a
  // join says so, whatever he has asked for.
  static WaitingRoom* there();
  bool isThere() const { return there() == this; }
  void enter(int32_t number, int32_t board);  // before its map is loaded

  virtual bool isGroup() const = 0;  // two teams play
  virtual int32_t& IDOwner() = 0;    // the host
  bool isHost();
  static void tellThatHeIsBusy();  // who was ready to play, and opens something that takes him longer

  void show() override;
  void update() override;
  void updateFunction() override;
  void updateKey() override;
  bool goBack() override;
  void BtnBack_Click() override;

  // --- What the server tells. Of who is there it may name only those for whom something has changed
  struct Guest {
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
    bool namesTeams() const { return !teams[0].empty() || !teams[1].empty(); }
  };
  // Of a room, it may tell things just before the reply to the join.
  static void hear(std::function<void(WaitingRoom&)> news);
  virtual void onChangeStatus(const Status& status);
  void onReady(int32_t idUser, bool isReady);
  void onChangeStatusDownload(int32_t idUser, bool isDownload);
  void onLeave(int32_t idUser) { guests_.erase(idUser); }
  // What is told of the match or race. Its screen opens in the dark, and what comes before that waits: for a
  // phone that has slept through the start, all of it. Without one it is dropped.
  void tell(std::function<void()> news);
  virtual bool isPlaying() const = 0;  // its screen is there, and what is told is about it
  virtual void endPlay() = 0;          // what goes on in the room, if anything does
  virtual void beKickByHost();
  virtual void clearData();

  // --- Where people stand: each on a mark of his own
  void standApart();  // the player, where nobody else does
  // All, from what they have played. Into a party, the others may have come before the player was there.
  void comeBack(bool mayHaveMissedMoves = false);

 protected:
  bool build(engine::Object* made);        // with the buttons that all have
  void begin(std::function<void()> play);  // once the screen is black, unless the player leaves
  bool isStarting_ = false;
  void addPanel(const engine::Ref<engine::Object>& panel);  // a tap beside it and the back key close it

  // Into `InfoCurRoom`, and forgets what was chosen in another one.
  virtual void takeRoom(int32_t number, int32_t board) = 0;
  Guest& own();
  void refeshStatusMirel();
  virtual void showMarks(Mirel& mirel);
  virtual void showButtons();

  // --- Buttons
  virtual void doplay_click() = 0;
  virtual void doguest_click() = 0;
  virtual void doSetting_click() = 0;
  virtual void doInviteFriend() = 0;
  void dochangeteam_click();
  void switchReady();  // a guest has tapped on it
  // Whether he is ready. That is noted at once, as only the others may be told; what the server says later
  // counts.
  void tellReady(bool isReady);
  virtual void sendReady(bool isReady) = 0;
  virtual void changeStatus(bool plays, int team) = 0;  // asks for it; team -1: for none
  virtual void leave() = 0;

 private:
  void bindButtons();
  std::vector<std::function<void()>> early_;
  bool isLeaving_ = false;           // the server may not have heard of it
  double saidAt_ = -1;               // whether he is ready
  std::map<int32_t, Guest> guests_;  // also those whose bodies are still to come
  std::vector<engine::Ref<engine::Object>> panels_;
  float timeCountDown_ = 0;  // seconds until the marks are looked after again

 public:  // bound from the template
  MyButton btnBack, btnPlay, btnGuest, btnSetting, btnInvite, btnChangeTeam, btnChat, btnProfile, btnMess,
      btnQuest, btnRecord, BtnEmoji2;
  engine::Ref<engine::Label> txtRoomID, txtRoomName;
  engine::Ref<engine::Object> objMusicBox, ObjMenuEmoji2;
};
