/*
 * Turns the finger's way over a square of the screen into marks on two grids of sand, a coarse one
 * for the model in the world and a finer one for the screen. updateKey() cuts the way into short
 * steps, and stroke() puts each on both grids, by the same zoom and offset_ with which showSand()
 * picks the visible part. Until loadModel() has made the grids, strokes and clearing do nothing.
 */
#include "client/paint/PaintSrc.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "client/characters/Mirel.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/endTap.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/autoDestroy.h"
#include "engine/render/Renderer.h"
#include "engine/resources/Library.h"
#include "engine/resources/Pictures.h"
#include "engine/templates/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"

using namespace engine;

using Point = glm::ivec2;

static constexpr int kSand = 256;  // pixels along a side
static constexpr int kFiner = 3;   // so many times as many on the screen
static constexpr int kArea = 512;  // the same on the screen, in units of the older interface

static const Window<PaintSrc> window(
    "/Scrs/PaintScr", {part("BtnBack", &PaintSrc::btnBack), part("BtnBrush", &PaintSrc::btnBrush),
                       part("BtnZoom", &PaintSrc::btnZoom), part("BtnClear", &PaintSrc::btnClear),
                       part("BtnMode", &PaintSrc::btnMode), part("Sand", &PaintSrc::sand)});

static const Showcase showcase("PaintSrc", [] {
  PaintSrc& paint = PaintSrc::gI();
  paint.show();
  const int before = std::exchange(paint.brushSize, 7);
  for (float angle = 0; angle < 6.28f; angle += 0.01f) {  // a heart
    const float side = std::pow(std::sin(angle), 3.f);
    const float up =
        13 * std::cos(angle) - 5 * std::cos(2 * angle) - 2 * std::cos(3 * angle) - std::cos(4 * angle);
    paint.stroke(float(kArea) * Vec2(0.5f + 0.32f * side, 0.48f - 0.02f * up));
  }
  paint.brushSize = before;
});

PaintSrc::PaintSrc() {
  IDscreen = 37;
  objScreen = window.make(*this, Main::gI().panelOut.get());
  btnBack.SetActionOnClick([this] { goBack(); });
  btnBrush.SetActionOnClick([this] { setBrush(brushSize % 10 + 1); });
  btnZoom.SetActionOnClick([this] { setZoom(currentZoom < 400 ? currentZoom + 50 : 100); });
  btnClear.SetActionOnClick([this] { clearAll(); });
  btnMode.SetActionOnClick([this] { setMode(Mode((currentMode + 1) % kModes)); });
  setBrush(brushSize);
  setZoom(currentZoom);
  setMode(currentMode);
}

// --- Coming and going

void PaintSrc::show() {
  if (!rememberLast()) return;
  loadModel();
  MyScreen::show();
  MsgPopup::gI().end();
}

// The painting stays for a while, as long as the player does.
bool PaintSrc::goBack() {
  constexpr float kStays = 60;  // seconds
  if (paintModel_) paintModel_->need<autoDestroy>().setTimeDestroy(kStays, true);
  backToLast();
  return true;
}

void PaintSrc::loadModel() {
  constexpr float kAbove = 0.2f;
  paintModel_ = instantiate("model/paintBeach");
  if (!paintModel_) return;
  if (const Mirel* const own = Mirel::own()) paintModel_->setPosition(own->GetPosition() + kUp * kAbove);
  paintModel_->setEuler({90, 0, 0});
  paintModel_->add<autoDestroy>().setTimeDestroy(0, true);
  Material& material = *paintModel_->need<Renderer>().material();
  constexpr Color kWet{159 / 256.f, 122 / 256.f, 43 / 256.f, 1};
  constexpr Sand::Groove kFromAfar{kWet, kWet, 0.12f};
  constexpr Sand::Groove kNear{{0.74f, 0.56f, 0.33f, 1}, {0.55f, 0.39f, 0.21f, 1}, 0.35f};  // in the sun
  // Both grids sample the material's texture, so they are made before set() puts the painted one
  // there. emplace() replaces the grids of an earlier visit, and none of their marks are carried
  // over.
  ground_.emplace(*material.texture(), kSand, kFromAfar);
  seen_.emplace(*material.texture(), kSand * kFiner, kNear);
  material.set("_MainTex", mainTex = ground_->texture);
  showSand();
}

void PaintSrc::clearAll() {
  if (ground_) ground_->smoothOut();
  if (seen_) seen_->smoothOut();
}

// --- The tools

void PaintSrc::setBrush(int size) {
  brushSize = size;
  constexpr float kLeast = 10, kPerStep = 4.2f;
  btnBrush.SetText(std::to_string(size));
  btnBrush.button->object().find("Icon/Dot")->rect()->setSize(Vec2(kLeast + kPerStep * float(size)));
}

void PaintSrc::setZoom(int percent) {
  currentZoom = percent;
  btnZoom.SetText(std::to_string(percent) + "%");
  // Zooming out narrows the range of offset_; a move by nothing clamps it again and redraws.
  move(Point(0));
}

void PaintSrc::setMode(Mode mode) {
  static constexpr std::array<const char*, kModes> kLooks{"Paint/paint", "Paint/clear", "Paint/move"};
  currentMode = mode;
  btnMode.button->object().find("Icon")->need<Picture>().setSprite(loadSprite(kLooks[mode]));
}

// --- What one sees of the sand. Its rows count from the bottom, and the first one shows at the top.

void PaintSrc::showSand() {
  if (!sand || !seen_) return;
  // At 200 percent part is 0.5: with offset_ at (0, 0), left is 0 and first 0.5; at (-512, -512),
  // left is 0.5 and first 0.
  const float part = 100.f / float(currentZoom);
  const float left = -float(offset_.x) / kArea * part, first = 1 - (1 - float(offset_.y) / kArea) * part;
  Sprite seen(seen_->texture);
  seen.area = {left, 1 - first, left + part, 1 - first - part};
  sand->setSprite(seen);
}

void PaintSrc::move(Point by) {
  // The lowest offset is 0 at 100 percent, -256 at 150 and -1536 at 400, so the view cannot leave
  // the sand. The y of a move is turned round, as offset_ counts it upward.
  const int most = kArea - kArea * currentZoom / 100;
  offset_ = glm::clamp(offset_ + Point(by.x, -by.y), Point(most), Point(0));
  showSand();
}

// --- Painting

void PaintSrc::stroke(Vec2 at) {
  // loadModel() sets mainTex after both grids, so this test also covers their use below.
  if (!mainTex || currentMode == MODE_MOVE) return;
  // The ground has whole pixels; on the screen a line is smooth, and lies between them.
  const auto mark = [&](Sand& sand, auto at, auto side) {
    using Number = decltype(side);
    // Sand::press() adds side / 128 rows for the light edge, 2 or 6, which is just this edge.
    // within() leaves room for the stick and that edge, because Sand indexes its marks without a
    // range check.
    const int finer = sand.side / kSand, edge = 2 * finer, size = brushSize * finer;
    const auto toSand = [&](Number units) { return units * side / Number(kArea); };
    const auto within = [&](Number place) {
      return place <= Number(edge) ? Number(edge) : std::min(place, side - Number(size + edge));
    };
    const Number half = Number(size) / 2, zoom = Number(currentZoom);
    const Number left = toSand(Number(offset_.x)), up = toSand(Number(offset_.y));
    // With a brush of 4 at (256, 256), unzoomed and unmoved, the ground gets its corner at 128 - 2
    // = 126 across and 256 - 130 = 126 up.
    const Vec2 corner(within((toSand(at.x) - left - half) * 100 / zoom),
                      within(side - (side + half - up - toSand(at.y)) * 100 / zoom));
    currentMode == MODE_PAINT ? sand.press(corner, size) : sand.erase(Point(corner), size + edge);
  };
  // The type of the side chooses the arithmetic: whole numbers here, fractions for the finer grid.
  mark(*ground_, Point(at), ground_->side);
  mark(*seen_, at, float(seen_->side));
}

void PaintSrc::updateKey() {
  constexpr int kBelowFinger = 25;
  Canvas& canvas = Canvas::gI();
  endTap();
  // Forgetting the place when the finger lifts keeps the next touch from being joined to this
  // line.
  if (!canvas.isPointerDown) return last_.reset();
  const Point now{canvas.guiX(), canvas.guiY() + kBelowFinger};
  const Point corner = Point(canvas.w, canvas.h) / 2 - kArea / 2, place = now - corner;
  const auto isInside = [](Point at) { return at.x > 0 && at.y > 0 && at.x < kArea && at.y < kArea; };
  // A finger that comes in from outside starts at its present place, so no line is drawn from
  // beyond the border.
  const Point before = last_ && isInside(*last_ - corner) ? *last_ - corner : place;
  last_ = now;
  if (!isInside(place)) return;
  if (currentMode == MODE_MOVE) return move(place - before);
  constexpr float kApart = 2;  // a quick finger leaves a line, too
  // A way of 9 units gives 5 steps of 1.8. There is at least one, so a resting finger marks too; i
  // starts at 1 because before was the end of the previous call.
  const float steps = std::max(std::ceil(glm::distance(Vec2(place), Vec2(before)) / kApart), 1.f);
  for (float i = 1; i <= steps; ++i) stroke(glm::mix(Vec2(before), Vec2(place), i / steps));
}
