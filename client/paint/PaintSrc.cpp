#include "client/paint/PaintSrc.h"

#include <algorithm>
#include <array>
#include <cmath>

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
  for (float angle = 0; angle < 6.28f; angle += 0.02f) {  // a heart
    const float side = std::pow(std::sin(angle), 3.f);
    const float up =
        13 * std::cos(angle) - 5 * std::cos(2 * angle) - 2 * std::cos(3 * angle) - std::cos(4 * angle);
    paint.stroke({int(kArea * (0.5f + 0.32f * side)), int(kArea * (0.48f - 0.02f * up))});
  }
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

// How much of a pixel the brush covers. One of four pixels and more is round, with soft edges.
static float coverOf(int column, int row, int size) {
  if (size < 4) return 1;
  const float middle = float(size - 1) / 2;
  return std::clamp(float(size) / 2 + 0.6f - std::hypot(float(column) - middle, float(row) - middle), 0.f,
                    1.f);
}

void PaintSrc::stroke(Point at) {
  constexpr int kEdge = 2;
  static constexpr Color kWetSand{159 / 256.f, 122 / 256.f, 43 / 256.f, 1}, kNothing{1, 1, 1, 0};
  if (!mainTex || currentMode == MODE_MOVE) return;
  const auto toSand = [](int units) { return units * kSand / kArea; };
  const auto within = [this](int place) {
    return place <= kEdge ? kEdge : std::min(place, kSand - brushSize - kEdge);
  };
  const int half = brushSize / 2;
  const int x = within((toSand(at.x) - toSand(offset_.x) - half) * 100 / currentZoom);
  const int y = within(kSand - (kSand + half - toSand(offset_.y) - toSand(at.y)) * 100 / currentZoom);
  const bool isPaint = currentMode == MODE_PAINT;
  const int size = isPaint ? brushSize : brushSize + 2;
  for (int row = 0; row < size; ++row)
    for (int column = 0; column < size; ++column) {
      const Color before = mainTex->pixel(x + column, y + row);
      const Color painted = glm::mix(before, kWetSand, coverOf(column, row, size));
      mainTex->setPixel(x + column, y + row, isPaint ? painted : kNothing);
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
