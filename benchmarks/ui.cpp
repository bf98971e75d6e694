/*
 * Times the interface in three ways: a frame of a store that is still or scrolls, chat bubbles
 * made and destroyed again, and the store drawn by the driver. The trees are put together by make,
 * which hangs an object with one component below a parent and places it. The first two stop at the
 * figures that the painter builds, while the last needs a graphics context and draws into a
 * target. They end with endSingles, so that the next benchmark doesn't find their canvas.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Loop.h"
#include "engine/render/Drawing.h"
#include "engine/render/Window.h"
#include "engine/render/gl.h"
#include "engine/text/richText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Painter.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiRoot.h"

using namespace engine;

namespace {

// Gives back the component, not its object; whoever wants to hang something below it goes on with
// object(). The anchor is set before size and place, which are meant relative to it.
template <class T>
T& make(const std::string& name, Object& parent, const char* anchor, Vec2 at, Vec2 size) {
  Object& object = Object::make(name, &parent);
  T& made = object.add<T>();
  object.rect()->anchorTo(anchor);
  object.rect()->setSize(size);
  object.rect()->setAnchored(at);
  return made;
}

Object& makeCanvas() {
  window().resize(1920, 1080);
  Object& canvas = Object::make("Canvas");
  canvas.add<UiRoot>();
  return canvas;
}

// As a store shows them: a picture of its own, a name, a price and a button each.
ScrollView& makeStore(Object& canvas) {
  auto& view = make<ScrollView>("Store", canvas, "center", {0, 0}, {1800, 1000});
  Object& content = Object::make("Content", &view.object());
  content.add<Rect>();
  view.setContent(content);
  // Taller than the view's 1000, or there would be nothing to scroll. The cells fill the first
  // 1000 of it.
  content.rect()->setHeight(3000);
  for (int i = 0; i < 30; ++i) {
    // Six in a row, and y goes down: cell 7 is at 300, -200 and the last, 29, at 1500, -800. The
    // minus belongs to i, and the division cuts towards zero, so cells 0 to 5 stay at 0.
    auto& cell = make<Button>("Cell", content, "left top", {i % 6 * 300, -i / 6 * 200}, {280, 190});
    cell.object().add<Picture>().setStyle("cell");
    auto& icon = make<Picture>("Icon", cell.object(), "top", {0, -10}, {90, 90});
    // A new texture in each cell, so no two icons share one.
    icon.setTexture(std::make_shared<Texture>(Image(64, 64)));
    make<Label>("Name", cell.object(), "left top", {20, -100}, {200, 40})
        .setText("Straw hat " + std::to_string(i));
    auto& price = make<Label>("Price", cell.object(), "left bottom", {20, 10}, {140, 40});
    price.setRich(true);
    price.setText("<s color=#FF0000>1200</s> " + std::to_string(900 + i));
    auto& buy = make<Button>("Buy", cell.object(), "right bottom", {-10, 10}, {110, 60});
    buy.object().add<Picture>().setStyle("button.primary");
    buy.setCaption("Buy");
  }
  return view;
}

}  // namespace

static void frameOf30StoreCells(benchmark::State& state) {
  const bool moving = state.range(0);
  ScrollView& view = makeStore(makeCanvas());
  // The first build of the whole store happens before the clock starts.
  painter().build();
  float y = 0;
  for (auto _ : state) {
    // Goes 3, 6 and so on to 402, then back to 0, so the view has moved in each round.
    if (moving) view.scrollTo({0, y = y > 400 ? 0 : y + 3});
    loop().runFrame(false);
    painter().build();
  }
  // Figures of the last build, not a sum over the rounds.
  state.counters["goes"] = double(painter().figures().drawCalls);
  state.counters["vertices"] = double(painter().figures().vertices);
  endSingles();
}
BENCHMARK(frameOf30StoreCells)->ArgName("moving")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

static void fiftyRichBubblesAnew(benchmark::State& state) {
  Object& canvas = makeCanvas();
  for (auto _ : state) {
    for (int i = 0; i < 50; ++i) {
      auto& bubble =
          make<Picture>("Bubble", canvas, "center", {i % 7 * 200 - 600, i / 7 * 120 - 400}, {500, 88});
      bubble.setStyle("bubble");
      auto& text = make<Label>("Text", bubble.object(), "left top", {30, -12}, {440, 60});
      text.setRich(true);
      text.setFollow(Label::Follow::Height);
      text.setText("<color=#6D4DF2>" + harmless("Minh Anh " + std::to_string(i)) +
                   "</color>: gặp nhau ở bãi biển lúc tám giờ nhé! <sprite index=1> " +
                   std::to_string(state.iterations()));
      // Possible once the text is set, as its height follows from its lines. The 24 leave 12
      // above, where the label begins, and 12 below.
      bubble.rect().setHeight(text.preferredHeight() + 24);
    }
    painter().build();
    // Both calls belong to the measured time. Without them the canvas would gain fifty bubbles a
    // round, and later rounds would cost more.
    canvas.destroyChildren();
    scene().freeDestroyed();
  }
  endSingles();
}
BENCHMARK(fiftyRichBubblesAnew)->Unit(benchmark::kMillisecond);

// With the driver at hand, which may be one without a graphics card.
static void drawnStore(benchmark::State& state) {
  Object& canvas = makeCanvas();
  make<Picture>("Screen", canvas, "stretch", {0, 0}, {1920, 1080}).setStyle("screen");
  make<Picture>("Panel", canvas, "center", {0, 0}, {1840, 1040}).setStyle("panel");
  makeStore(canvas);
  // The target's parts are made in the current context, so this comes first.
  window().useContext();
  RenderTarget target(1920, 1080);
  for (auto _ : state) {
    target.use();
    drawing().draw();
    // Waits until the drawing is done; without it the time would be that of handing over the
    // commands.
    glFinish();
  }
  endSingles();
}
BENCHMARK(drawnStore)->Unit(benchmark::kMillisecond);
