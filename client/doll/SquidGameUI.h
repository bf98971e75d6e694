#pragma once
#include <optional>
#include <string>

#include "client/ui/parts/MyButton.h"
#include "client/world/Show.h"
#include "engine/core/Object.h"

class JoyStick;
class Mirel;

namespace engine {
class Label;
class Picture;
class SoundSource;
}  // namespace engine

// The game on the doll's island: one runs while she sings, and is out who moves when she has ended. It lies
// over the world as long as the player is there, and the joystick is the only way to move.
class SquidGameUI : public engine::Behaviour {
 public:
  static SquidGameUI* instance();  // none elsewhere
  static void open();              // the player has come to the island
  static void Exit();              // and walks on as before

  // --- What the server tells
  enum State { None = -1, Green, Red };
  void checkState(State state, int idPlay);  // idPlay: the song
  void setInfo(int timeWait);                // a countdown of so many seconds: to the start, then to the end
  void checkPlayer(int32_t idPlayer);        // who is out
  void getIDModel(int16_t id) { idModel_ = id; }

  State state() const { return state_; }
  bool isDead() const { return isDead_; }
  bool isEnd() const { return isEnd_; }  // the player has arrived

  void created() override;
  void step() override;

 private:
  void prepare(Mirel& who);
  void findFields();
  void showField();
  void countDown();
  void showStart(int left);
  void showClock(int left);
  void tellPlayer(const std::string& text, bool isLost);
  void steer(Mirel& own);
  void lose();
  void arrive();
  void findDoll();
  void setNPC(engine::Object& doll);
  void turnDoll(const std::string& clip);

  bool isDead_ = false, isEnd_ = false, isPlay_ = false;  // isPlay: the game has begun
  State state_ = None;
  int timeWait_ = 0;         // seconds
  int64_t currentTime_ = 0;  // the clock's second at which they began
  int timeMove_ = 0;         // steps
  int16_t idModel_ = -1;
  engine::Ref<engine::Object> npc_, colBegin_, colEnd_, colSquid_;
  engine::Ref<engine::SoundSource> music_, gunSound_;
  bool isSinging_ = false;
  struct Walk {
    int16_t standBase, moveBase;
    float vBase;
  };
  std::optional<Walk> before_;  // how the player walks elsewhere
  std::optional<Show> show_;    // from when it is created: its template's prototype directs nobody

 public:  // bound from the template
  engine::Ref<JoyStick> joyStick;
  MyButton btnChat, btnQuit;
  engine::Ref<engine::Picture> imgTime, bgInfo;
  engine::Ref<engine::Label> infoTimeWait, rules, time;
  engine::Ref<engine::Object> timePlay;
};
