/*
 * Measures whole pictures of the client's places, and two pieces of its logic: a crowded park's
 * step and strokes on the sand. For a picture, Pictures brings the client to a scene, then draw()
 * lets it settle, warms up, and times each picture apart from the frame's work before it. Its
 * counters also give processor time and the calls and triangles handed to OpenGL. As draw() sets
 * the times itself, its benchmarks have to be registered through eachFrame().
 */
#include "engine/render/Drawing.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>

#include "benchmarks/Visit.h"
#include "client/app/scenes/people.h"
#include "client/base/maps.h"
#include "client/cars/CarObj.h"
#include "client/chat/ChatScreen.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/paint/PaintSrc.h"
#include "client/racing/RaceScr.h"
#include "client/shell/Canvas.h"
#include "client/sky/SkyBox.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "engine/core/Loop.h"
#include "engine/render/gl.h"

using namespace engine;

namespace {

// What the driver was told to draw: no busy machine changes that.
struct Drawn {
  int64_t calls = 0, triangles = 0;
} drawn;

void countDrawing() {
  // Static, so that the driver's function is taken only once. On a later call glDrawElements may
  // already be the counting function, which would then call itself without end. It also spares the
  // lambda a capture, without which it can become a plain function pointer.
  static const auto draw = glDrawElements;
  glDrawElements = [](GLenum mode, GLsizei count, GLenum type, const void* indices) {
    ++drawn.calls;
    drawn.triangles += count / 3;
    draw(mode, count, type, indices);
  };
}

double secondsOf(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

struct Pictures : Visit {
  void goToThePark(int players) {
    goTo(maps::kPark);
    const Vec3 own = Canvas::gI().mirel->GetPosition();
    // Begins at 1 because the player himself is one of them: 25 players are 24 visitors.
    for (int i = 1; i < players; ++i) {
      auto visitor = std::make_unique<Mirel>(1000 + i, "visitor");
      makeBody(*visitor, i % 2 ? Mirel::BOY : Mirel::GIRL);
      // Rows of eight, 16 apart, around the player: visitor 10 stands at -28 in x and 4 in z from
      // him.
      visitor->setPosition(own + Vec3(i % 8 * 16 - 60, 0, i / 8 * -16 + 20));
      Load::gI().AddPlayer(std::move(visitor));
    }
  }

  // The computer drives the other five cars.
  void race() {
    goTo(maps::kSquare);
    GameScr::gI().doJoin("racing");
    // Practice can be chosen only once its screen is up and no popup is left. After that, steps
    // run until the race clock goes and all six cars exist, so that no picture shows a half-filled
    // track.
    tell("wait 60 screen=RaceFindRoomScreen");
    tell("wait 60 popup=none");
    RaceScr::gI().OnClickPractice();
    while (!RaceScr::gI().clock.isRun || RaceScr::gI().raceCars.size() < 6) tell("step 10");
  }

  // To and fro, always on the way.
  void walk() {
    Mirel& own = *Canvas::gI().mirel;
    // A walk under way is left to end. The direction turns before it is used, so the first walk
    // goes 80 towards negative x and the next one back.
    if (own.isWaitMove) return;
    way_ = -way_;
    own.SetMoveTo(own.GetPosition() + way_, -1, true);
  }

  // What a window draws in each frame. The work before it is counted by itself.
  void draw(benchmark::State& state, bool walks = false) {
    tell("step 300");  // all have their clothes, and the camera has come to rest
    // OpenGL needs a current context, so this comes before the target is made.
    window().useContext();
    RenderTarget target(window().width(), window().height());
    const auto frame = [&] {
      target.use();
      drawing().draw(false);
      // Waits until the picture is really done. Otherwise the clock could stop while commands are
      // still queued.
      glFinish();
    };
    for (int i = 0; i < 60; ++i) {  // the driver's programs and the coarser meshes are made
      loop().runFrame(false);
      frame();
    }
    countDrawing();
    using std::chrono::steady_clock;
    const auto since = [](steady_clock::time_point begin) {
      return std::chrono::duration<double>(steady_clock::now() - begin).count();
    };
    std::vector<double> times;
    double work = 0, processors = 0, leastProcessors = 1e9, leastOwn = 1e9;
    // The counts are global and may still hold those of an earlier benchmark.
    drawn = {};
    for (auto _ : state) {
      if (walks) walk();
      const auto begin = steady_clock::now();
      loop().runFrame(false);
      work += since(begin);
      const auto ready = steady_clock::now();
      // Both processor clocks are read right around the picture, so the frame's work before it is
      // not in them.
      const double before = secondsOf(CLOCK_PROCESS_CPUTIME_ID), own = secondsOf(CLOCK_THREAD_CPUTIME_ID);
      frame();
      const double used = secondsOf(CLOCK_PROCESS_CPUTIME_ID) - before;
      processors += used;
      leastProcessors = std::min(leastProcessors, used);
      leastOwn = std::min(leastOwn, secondsOf(CLOCK_THREAD_CPUTIME_ID) - own);
      times.push_back(since(ready));
      // Only the picture is the iteration's time. The loop's work goes into work_ms, and a walk's
      // new goal into neither.
      state.SetIterationTime(times.back());
    }
    const double count = double(state.iterations());
    // Needed for the two counters below: the first time is then the least, and of 200 times the
    // one at index 100 serves as the median.
    std::ranges::sort(times);
    state.counters["least_ms"] = times.front() * 1000;  // on a machine that does other things too
    state.counters["median_ms"] = times[times.size() / 2] * 1000;
    state.counters["cpu_ms"] = processors * 1000 / count;  // of all threads
    state.counters["least_cpu_ms"] = leastProcessors * 1000;
    state.counters["least_own_ms"] = leastOwn * 1000;  // of this thread: no other can help it
    state.counters["work_ms"] = work * 1000 / count;
    state.counters["calls"] = double(drawn.calls) / count;
    state.counters["triangles"] = double(drawn.triangles) / count;
  }

 private:
  Vec3 way_{80, 0, 0};
};

}  // namespace

static void eachFrame(benchmark::internal::Benchmark* all) {
  // Without UseManualTime() the times that draw() sets would be ignored. The fixed number of
  // iterations gives each scene equally many pictures to take its least and median from.
  all->Iterations(200)->Unit(benchmark::kMillisecond)->UseManualTime();
}

static void pictureOfAPark(benchmark::State& state) {
  Pictures visit;
  visit.goToThePark(int(state.range(0)));
  if (state.range(1)) ChatScreen::gI().start();
  drawing().smoothsWorld = state.range(2);
  visit.draw(state);
}
BENCHMARK(pictureOfAPark)
    ->ArgNames({"players", "chat", "smooth"})
    ->Args({1, 0, 0})
    ->Args({25, 0, 0})
    ->Args({25, 0, 1})
    ->Args({99, 0, 0})
    ->Args({99, 1, 0})
    ->Apply(eachFrame);

// The world is out of focus there.
static void pictureOfAMessage(benchmark::State& state) {
  Pictures visit;
  visit.goToThePark(1);
  InfoPopup::gI().startOK("Hello!");
  visit.draw(state);
}
BENCHMARK(pictureOfAMessage)->Apply(eachFrame);

static void pictureOfARace(benchmark::State& state) {
  Pictures visit;
  visit.race();
  visit.draw(state);
}
BENCHMARK(pictureOfARace)->Apply(eachFrame);

// The client's own work in a physics step, among so many who move about.
static void stepOfABusyPark(benchmark::State& state) {
  Pictures visit;
  visit.goToThePark(60);
  // Ten to a row, 30 apart, with three models in turn: thing 23 stands at x = 240, z = -140, and
  // has two points to move between, 90 apart in z.
  for (int i = 0; i < int(state.range(0)); ++i) {
    constexpr int kButterfly = 15103;
    DynamicRecord record;
    record.ID = 50'000 + i;
    record.type = DynamicRecord::Type_CatchMove;
    record.IDmodel = int16_t(kButterfly + i % 3);
    record.position = {150 + i % 10 * 30, 0, -200 + i / 10 * 30};
    record.listMove = {record.position, record.position + Vec3(0, 0, 90)};
    DynamicObjects::gI().addDynamicObj(std::make_unique<DynamicObject>(record));
  }
  std::vector<Mirel*> drivers;
  for (int i = 1; i <= int(state.range(1)); ++i) {
    constexpr int16_t kCar = 3898;
    // goToThePark(60) made visitors 1001 to 1059. Twenty drivers are 1011 to 1030, and more than
    // 49 would ask for somebody who is not there.
    drivers.push_back(Load::gI().getMirel(1010 + i));
    drivers.back()->clothes.addNewSeriPart(*GameData::gI().parts->getPart(kCar));
  }
  // A car is not there at once when its part is put on, so steps have to pass before the check
  // below.
  visit.tell("step 600");
  for (Mirel* driver : drivers) {
    if (!driver->car) return state.SkipWithError("a car is missing");
    driver->SetInfoIncar({false, driver->ID, 0, 19, driver->GetPosition(), 0}, false);
  }
  visit.tell("step 100");
  int step = 0;
  for (auto _ : state) {
    // Every tenth step the cars get a goal 20 away from where they are, for 200 steps one way
    // along x and for the next 200 the other, so they keep driving without going far.
    if (step++ % 10 == 0)
      for (Mirel* driver : drivers)
        driver->SetCarMove(driver->car->object().position() + Vec3(step % 400 < 200 ? 20 : -20, 0, 0), 90);
    Canvas::gI().update();
    for (Mirel* driver : drivers) driver->car->step();
  }
  // A driver who had dropped out would have made the steps cheaper, so the result counts only if
  // all still drive.
  for (const Mirel* driver : drivers)
    if (!driver->isDriving()) state.SkipWithError("somebody does not drive");
}
BENCHMARK(stepOfABusyPark)
    ->ArgNames({"things", "cars"})
    ->Args({0, 0})
    ->Args({100, 0})
    ->Args({100, 20})
    ->Unit(benchmark::kMillisecond);

// Most of the time one walks.
static void pictureOfAWalk(benchmark::State& state, int room) {
  Pictures visit;
  // Room 0 means to stay where the visit begins.
  if (room) visit.goTo(room);
  visit.draw(state, state.range(0));
}
BENCHMARK_CAPTURE(pictureOfAWalk, home, 0)->ArgName("walks")->Arg(0)->Arg(1)->Apply(eachFrame);
BENCHMARK_CAPTURE(pictureOfAWalk, park, maps::kPark)->ArgName("walks")->Arg(0)->Arg(1)->Apply(eachFrame);
BENCHMARK_CAPTURE(pictureOfAWalk, street, maps::kStreet)->ArgName("walks")->Arg(0)->Arg(1)->Apply(eachFrame);

// When the lamps shine.
static void pictureAtNight(benchmark::State& state, int room) {
  Pictures visit;
  visit.goTo(room);
  constexpr int kNight = 2;
  SkyBox::current()->allDayNightLong(kNight);
  visit.draw(state);
}
BENCHMARK_CAPTURE(pictureAtNight, park, maps::kPark)->Apply(eachFrame);
BENCHMARK_CAPTURE(pictureAtNight, street, maps::kStreet)->Apply(eachFrame);

static void strokeOnTheSand(benchmark::State& state) {
  Visit visit;
  visit.tell("open PaintSrc");
  visit.tell("wait 10 screen=PaintSrc");
  int at = 0;
  // Each stroke goes one further along x in the same row, and after 511 it begins again at 0.
  for (auto _ : state) PaintSrc::gI().stroke({++at % 512, 256});
}
BENCHMARK(strokeOnTheSand)->Unit(benchmark::kMillisecond);
