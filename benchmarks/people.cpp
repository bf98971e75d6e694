/*
 * Times two things that grow with the number of actions and people: filling the emoji menu with
 * 300 actions, and updating the bubbles of 60 guests together with their places on the screen.
 * Both start from Client, which runs a server and a game joined to it for 30 frames. The second
 * calls the updates directly, so the rest of a frame is not in its figure.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/Game.h"
#include "client/characters/Mirel.h"
#include "client/characters/OwnActions.h"
#include "client/data/ActionInfo.h"
#include "client/people/MenuIcon.h"
#include "client/people/SubMenuChar.h"
#include "client/ui/display/Hud.h"
#include "client/ui/parts/OverObject.h"
#include "client/world/Load.h"
#include "engine/ui/Button.h"

using namespace engine;

namespace {

struct Client {
  // Declared before the game, which is built from it; members are destroyed in reverse, so the
  // game also goes first.
  const server::Server server;
  const Game game{server};
  Client() {
    for (int i = 0; i < 30; ++i) loop().runFrame(false);
  }
};

}  // namespace

static void gridOf300Actions(benchmark::State& state) {
  Client client;
  MyVector<MyActionInfo> actions;
  for (int16_t id = 1; id <= 300; ++id) {
    ActionInfo info;
    info.ID = id;
    info.type = ActionInfo::Type_Anim;
    actions.addElement(MyActionInfo(info, 3));
  }
  Object& content = *Hud::gI().ObjMenuEmoji->find("Bg/ScrollView/Content");
  for (auto _ : state) {
    // The frame and the list of actions are restored outside the timing, which leaves only the
    // filling.
    state.PauseTiming();
    loop().runFrame(false);  // the old ones go, and the server may send others
    OwnActions::gI().setMyAction(actions);
    state.ResumeTiming();
    MenuIcon::fill(content);
  }
  state.counters["cells"] = double(content.children().size());
}
BENCHMARK(gridOf300Actions)->Unit(benchmark::kMillisecond);

// What they cost a frame: their places over the heads, and their time.
static void frameOf60Bubbles(benchmark::State& state) {
  Client client;
  std::vector<SubMenuChar*> bubbles;
  std::vector<OverObject*> places;
  for (int i = 0; i < 60; ++i) {
    auto who = std::make_unique<Mirel>(i + 100, "Guest " + std::to_string(i));
    // Ten guests to a row, 20 units apart: guest 37 stands at x = 140, z = 60.
    who->position = Vec3(i % 10 * 20, 0, i / 10 * 20);
    Load::gI().AddPlayer(std::move(who));
    SubMenuChar& bubble = SubMenuChar::of(*Load::gI().getMirel(i + 100));
    bubble.addElementMenu(SubMenuChar::TYPE_ADD_FRIEND, 0, i + 100);
    bubbles.push_back(&bubble);
    places.push_back(bubble.btn.button->object().get<OverObject>());
  }
  for (auto _ : state) {
    for (SubMenuChar* each : bubbles) each->update();
    for (OverObject* each : places) each->late();
  }
}
BENCHMARK(frameOf60Bubbles)->Unit(benchmark::kMicrosecond);
