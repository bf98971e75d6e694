#include "tests/plays/Play.h"

namespace {

const std::string kOk = "/Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight";

TEST_F(Play, aLostConnectionIsTheSameRoadAgain) {
  for (int time = 0; time < 3; ++time) {
    enter();
    server->command("drop game");
    expect("wait 10 popup=InfoPopup");
    expect("key escape");  // neither this nor a tap beside it is a way on
    expect("tap 20 20");
    expect("wait 1 popup=InfoPopup");
    expect("tap " + kOk);
    expect("wait 10 popup=MsgPopup");
  }
}

}  // namespace
