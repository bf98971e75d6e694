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
static constexpr int kArea = 512;  // the same on the screen, in units of the older interface

static const Window<PaintSrc> window(
    "/Scrs/PaintScr", {part("BtnBack", &PaintSrc::btnBack), part("BtnBrush", &PaintSrc::btnBrush),
                       part("BtnZoom", &PaintSrc::btnZoom), part("BtnClear", &PaintSrc::btnClear),
                       part("BtnMode", &PaintSrc::btnMode), part("Sand", &PaintSrc::sand)});

static const Showcase showcase("PaintSrc", [] {
  PaintSrc& paint = PaintSrc::gI();
  paint.show();
  const int before = std::exchange(paint.brushSize, 7);
  for (float angle = 0; angle < 6.28f; angle += 0.02f) {  // a heart
    const float side = std::pow(std::sin(angle), 3.f);
    const float up =
        13 * std::cos(angle) - 5 * std::cos(2 * angle) - 2 * std::cos(3 * angle) - std::cos(4 * angle);
    paint.stroke({int(kArea * (0.5f + 0.32f * side)), int(kArea * (0.48f - 0.02f * up))});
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

// With the grains and waves of the beach.
static TexturePtr copyOf(const Texture& from) {
  const TexturePtr grains = resources().load<Texture>("Data/ground/sand");
  auto copy = std::make_shared<Texture>(Image(kSand, kSand));
  for (int y = 0; y < kSand; ++y)
    for (int x = 0; x < kSand; ++x) {
      const float u = (float(x) + 0.5f) / kSand, v = (float(y) + 0.5f) / kSand;
      const float light = grains ? std::pow(grains->sample(u, v).x, 3.f) : 1;
      copy->setPixel(x, y, from.sample(u, v) * Color(light, light, light, 1));
    }
  return copy;
}

void PaintSrc::loadModel() {
  constexpr float kAbove = 0.2f;
  paintModel_ = instantiate("model/paintBeach");
  if (!paintModel_) return;
  if (const Mirel* const own = Mirel::own()) paintModel_->setPosition(own->GetPosition() + kUp * kAbove);
  paintModel_->setEuler({90, 0, 0});
  paintModel_->add<autoDestroy>().setTimeDestroy(0, true);
  defaultTex_ = copyOf(*paintModel_->need<Renderer>().material()->texture());
  clearAll();
}

void PaintSrc::clearAll() {
  if (!defaultTex_) return;
  mainTex = std::make_shared<Texture>(defaultTex_->image());
  marks_.assign(size_t(kSand * kSand), Vec2(0));
  if (paintModel_) paintModel_->need<Renderer>().material()->set("_MainTex", mainTex);
  showSand();
}

// --- The tools

void PaintSrc::setBrush(int size) {
  brushSize = size;
  btnBrush.SetText(std::to_string(size));
}

void PaintSrc::setZoom(int percent) {
  currentZoom = percent;
  btnZoom.SetText(std::to_string(percent) + "%");
  move(Point(0));
}

void PaintSrc::setMode(Mode mode) {
  static constexpr std::array<const char*, kModes> kLooks{"Paint/paint", "Paint/clear", "Paint/move"};
  currentMode = mode;
  btnMode.button->object().find("Icon")->need<Picture>().setSprite(loadSprite(kLooks[mode]));
}

// --- What one sees of the sand. Its rows count from the bottom, and the first one shows at the top.

void PaintSrc::showSand() {
  if (!sand || !mainTex) return;
  const float part = 100.f / float(currentZoom);
  const float left = -float(offset_.x) / kArea * part, first = 1 - (1 - float(offset_.y) / kArea) * part;
  Sprite seen(mainTex);
  seen.area = {left, 1 - first, left + part, 1 - first - part};
  sand->setSprite(seen);
}

void PaintSrc::move(Point by) {
  const int most = kArea - kArea * currentZoom / 100;
  offset_ = glm::clamp(offset_ + Point(by.x, -by.y), Point(most), Point(0));
  showSand();
}

// --- Painting

static constexpr int kRound = 4;

// How much of a pixel the brush covers. One of four pixels and more is round, with soft edges.
static float coverOf(int column, int row, int size) {
  if (size < kRound) return row < size ? 1 : 0;
  const float middle = float(size - 1) / 2;
  return std::clamp(float(size) / 2 + 0.6f - std::hypot(float(column) - middle, float(row) - middle), 0.f,
                    1.f);
}

void PaintSrc::stroke(Point at) {
  constexpr int kEdge = 2;
  if (!mainTex || currentMode == MODE_MOVE) return;
  const auto toSand = [](int units) { return units * kSand / kArea; };
  const auto within = [this](int place) {
    return place <= kEdge ? kEdge : std::min(place, kSand - brushSize - kEdge);
  };
  const int half = brushSize / 2;
  const int x = within((toSand(at.x) - toSand(offset_.x) - half) * 100 / currentZoom);
  const int y = within(kSand - (kSand + half - toSand(offset_.y) - toSand(at.y)) * 100 / currentZoom);
  currentMode == MODE_PAINT ? press({x, y}) : erase({x, y});
}

// Below the line there is a light edge, as where a stick was in the sand. Where lines meet they are one.
void PaintSrc::press(Point corner) {
  static constexpr Color kWetSand{159 / 256.f, 122 / 256.f, 43 / 256.f, 1}, kLight{1, 0.95f, 0.78f, 1};
  const int edge = brushSize < kRound ? 0 : 2;
  for (int row = 0; row < brushSize + edge; ++row)
    for (int column = 0; column < brushSize; ++column) {
      const Point at = corner + Point(column, row);
      Vec2& mark = marks_[size_t(at.y * kSand + at.x)];
      mark = glm::max(mark, Vec2(coverOf(column, row, brushSize),
                                 edge ? coverOf(column, row - edge, brushSize) * 0.7f : 0));
      const Color sand = glm::mix(defaultTex_->pixel(at.x, at.y), kLight, mark.y);
      mainTex->setPixel(at.x, at.y, glm::mix(sand, kWetSand, mark.x));
    }
}

void PaintSrc::erase(Point corner) {
  for (int row = 0; row < brushSize + 2; ++row)
    for (int column = 0; column < brushSize + 2; ++column) {
      const Point at = corner + Point(column, row);
      marks_[size_t(at.y * kSand + at.x)] = Vec2(0);
      mainTex->setPixel(at.x, at.y, {1, 1, 1, 0});
    }
}

void PaintSrc::updateKey() {
  constexpr int kBelowFinger = 25;
  Canvas& canvas = Canvas::gI();
  endTap();
  if (!canvas.isPointerDown) return last_.reset();
  const Point now{canvas.guiX(), canvas.guiY() + kBelowFinger};
  const Point place = now - Point(canvas.w / 2 - kArea / 2, canvas.h / 2 - kArea / 2);
  const bool isInside = place.x > 0 && place.y > 0 && place.x < kArea && place.y < kArea;
  if (isInside) currentMode == MODE_MOVE ? move(now - last_.value_or(now)) : stroke(place);
  last_ = now;
}
