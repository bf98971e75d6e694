#pragma once
#include <cstdint>
#include <string>

#include "client/ui/MyScreen.h"

// All places in miniature: the player chooses where to go. The way there asks the server first who reads the
// game connection from then on, and joins when that is answered.
class MiniMapScr : public MyScreen {
 public:
  static MiniMapScr& gI() { return engine::single<MiniMapScr>(); }
  MiniMapScr();

  void show() override;
  void updateKey() override;
  void click(engine::Vec2 pixel);
  void forgetJoin();  // the player stays, or goes elsewhere
  void onJoin();      // goes to what was chosen, once the server has answered who reads on

  int32_t selected = -1;  // one of the destinations, or the number of a room
  bool isJoin = false;    // the player comes to the next place by bus
  bool isFromMiniMap = false;
  bool isAsked = false;  // who reads on

 private:
  void choose(const std::string& name);
  void doJoin();
  bool isTran_ = false;  // a press has begun
};
