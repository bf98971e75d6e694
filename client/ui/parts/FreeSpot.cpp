/*
 * Measures what is visible on the screen and finds places that cover little of it. FreeSpot::keep
 * collects readable texts, things to tap and window cards, then tries a grid of positions for a
 * notice and takes the one with the lowest cost. middleBesideCards instead moves a line sideways
 * at its given height, using lists of cards and side buttons that are gathered once in a frame.
 * Areas are in screen pixels, while anchored positions are in units, with pixelsPerUnit between
 * them.
 */
#include "client/ui/parts/FreeSpot.h"

#include <algorithm>
#include <limits>
#include <utility>
#include <vector>

#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/TouchPad.h"
#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/spaces.h"

using namespace engine;

// The child of a layer that it belongs to.
static const Object* windowOf(const Object& part) {
  const Object* window = &part;
  // The popup layer's parent holds the layers, so the climb ends where the grandparent is that
  // canvas. A part outside it ends at its own root.
  const Object* const canvas = Main::gI().panelPopup->parent();
  while (window->parent() && window->parent()->parent() != canvas) window = window->parent();
  return window;
}

static bool isSeen(const Object& part, const Area& area) {
  // Only the centre is tested: a part whose middle lies under another window counts as hidden,
  // even if its rim shows.
  const Object* const top = topmostAt(area.center());
  return !top || top->get<TouchPad>() || windowOf(*top) == windowOf(part);
}

static Area wholeScreen() { return {{0, 0}, screenSize()}; }

static std::vector<Area> allThatIsSeen(const Object& notice, const Area& within) {
  constexpr float kBackground = 0.2f;  // of the screen: a larger button only catches taps
  const Area screen = wholeScreen();
  const float most = kBackground * screen.width() * screen.height();
  std::vector<Area> all;
  const auto add = [&](Object& each) {
    const auto* const label = each.get<Label>();
    const bool isRead = label && !label->text().empty();
    if (!each.active() || each.isBelow(notice) || (!isRead && !each.get<PressTarget>())) return;
    // Cut to the screen first, so that the size limit below applies to the visible piece. On 1000
    // by 500 pixels, anything of 100000 or more is left out.
    const Area area = each.rect()->onScreen().shared(screen);
    if (area.shared(within).empty() || area.width() * area.height() >= most) return;
    if (isSeen(each, area)) all.push_back(area);
  };
  const Main& main = Main::gI();
  for (const auto* layer : {&main.panelWorld, &main.panelOut, &main.panelGeneral, &main.panelMoney,
                            &main.panelDialog, &main.panelPopup})
    if (*layer) (*layer)->visit(add);
  return all;
}

std::vector<Area> cardsIn(std::initializer_list<const Ref<Object>*> layers, const Object* except) {
  std::vector<Area> all;
  for (const auto* layer : layers)
    if (*layer)
      for (const auto& window : (*layer)->children())
        if (window->active())
          window->visit([&](Object& each) {
            const auto* const picture = each.get<Picture>();
            if (!picture || picture->style() != "panel" || !each.active()) return;
            if (!except || !each.isBelow(*except)) all.push_back(each.rect()->onScreen());
          });
  return all;
}

namespace {

// What is open in a frame, looked for once in it.
struct Open {
  int64_t frame = -1;
  std::vector<Area> all;
  // The first call in a frame notes its number and returns true, so the caller must refill the
  // list at once; later calls return false. Without a Main it is false as well, and callers return
  // the list they have before they reach Main::gI().
  bool isOld() { return Main::main() && std::exchange(frame, loop().frames()) != loop().frames(); }
};
// Two types, so that each list has its own frame number. With a shared one, refilling the first
// would make the second look fresh.
struct Cards : Open {};
struct SideButtons : Open {};

}  // namespace

const std::vector<Area>& openCards() {
  Cards& cards = single<Cards>();
  if (!cards.isOld()) return cards.all;
  const Main& main = Main::gI();
  cards.all = cardsIn({&main.panelOut, &main.panelGeneral, &main.panelDialog, &main.panelPopup});
  return cards.all;
}

// The round ones below each other at the left and at the right.
static const std::vector<Area>& buttonsAtSides() {
  SideButtons& buttons = single<SideButtons>();
  if (!buttons.isOld()) return buttons.all;
  buttons.all.clear();
  const float reach = 130 * pixelsPerUnit();
  const Main& main = Main::gI();
  for (const auto* layer : {&main.panelOut, &main.panelGeneral}) {
    if (!*layer) continue;
    for (const Button* const each : (*layer)->getBelow<Button>(false)) {
      const Area area = each->rect().onScreen();
      // Counts only if it lies wholly within 130 units of one side.
      if (area.max.x < reach || area.min.x > screenSize().x - reach) buttons.all.push_back(area);
    }
  }
  return buttons.all;
}

// Where a line at this height may lie beside them. It glides past their ends.
static std::pair<float, float> besideButtons(const Area& line) {
  constexpr float kGlides = 60;
  float left = 0, right = screenSize().x;
  for (const Area& each : buttonsAtSides()) {
    // The gap in height, 0 where both overlap. At one pixel per unit, a gap of 30 gives a part of
    // 0.5, so a button that ends at x = 100 pushes the left limit to 50; from 60 on it has no
    // effect.
    const float away = std::max({each.min.y - line.max.y, line.min.y - each.max.y, 0.f});
    const float part = 1 - std::min(away / (kGlides * pixelsPerUnit()), 1.f);
    if (each.center().x < screenSize().x / 2)
      left = std::max(left, each.max.x * part);
    else
      right = std::min(right, screenSize().x - (screenSize().x - each.min.x) * part);
  }
  return {left, right};
}

std::optional<float> middleBesideCards(const Area& overHead) {
  constexpr float kEdge = 8;
  const float head = overHead.center().x, half = overHead.width() / 2 + kEdge;
  float left = 0, right = screenSize().x;
  if (head <= left || head >= right) return {};
  for (const Area& card : openCards()) {
    if (card.max.y < overHead.min.y || card.min.y > overHead.max.y) continue;
    // The card's centre decides its side. If it reaches past the head from there, the limit passes
    // the head too, and the check below returns none.
    if (card.center().x < head)
      left = std::max(left, card.max.x);
    else
      right = std::min(right, card.min.x);
  }
  if (head < left || head > right || right - left < 2 * half) return {};
  const auto [first, last] = besideButtons(overHead);
  const float from = std::max(left, first) + half, to = std::min(right, last) - half;
  // Cards are binding, buttons are not: if both leave no room, the buttons are ignored. The check
  // above guarantees that the second clamp has its limits in order. With half = 50 and cards
  // leaving 200 to 400, a head at 210 gives 250.
  return from < to ? std::clamp(head, from, to) : std::clamp(head, left + half, right - half);
}

static float sharedWith(const std::vector<Area>& others, const Area& area) {
  float sum = 0;
  // Others that overlap each other count once each, so stacked parts weigh more.
  for (const Area& each : others)
    if (const Area both = area.shared(each); !both.empty()) sum += both.width() * both.height();
  return sum;
}

static float acrossEdgesOf(const std::vector<Area>& panels, const Area& area) {
  const float whole = area.width() * area.height();
  float sum = 0;
  for (const Area& each : panels) {
    const float within = sharedWith({each}, area);
    // Nothing for a notice wholly inside or wholly outside a panel, most when the edge halves it.
    // Of an area of 100, 30 within gives 30, and 80 within gives 20.
    sum += std::min(within, whole - within);
  }
  return sum;
}

// Where no window lies, people stand in the middle.
static bool showsFaces() {
  const Object* const middle = topmostAt(screenSize() / 2.f);
  return !middle || middle->get<TouchPad>();
}

// Serves as an identity: the address is compared with the one from the last placing and never
// followed.
static const void* windowInFront() {
  const Canvas& canvas = Canvas::gI();
  if (canvas.currentPopup) return canvas.currentPopup;
  if (canvas.currentDialog) return canvas.currentDialog;
  return canvas.currentScreen();
}

// What a window shows later may come below it.
bool FreeSpot::coversMore(const Rect& notice) {
  constexpr int kEvery = 10;  // frames
  constexpr float kMuch = 0.05f;
  // Once it has given way, the count stands still and nothing is measured until keep places it for
  // another reason.
  if (hasGivenWay_ || ++frames_ % kEvery) return false;
  const Area area = notice.onScreen();
  return sharedWith(allThatIsSeen(notice.object(), area), area) >
         covered_ + kMuch * area.width() * area.height();
}

void FreeSpot::keep(Rect& notice, float lowest) {
  constexpr float kStep = 16, kEdge = 24, kHigh = 1080, kToEachSide = 12;
  constexpr float kToFaces = 0.04f, kHigher = 0.002f;  // it rather covers so much than rise by its height
  constexpr float kEdges = 0.03f;                      // or than lie across the edge of a window
  const void* const window = windowInFront();
  const bool isKept = window == window_ && lowest == lowest_ && screenSize() == screen_;
  if (isKept && !coversMore(notice)) return;
  // True only when the search runs again in an unchanged situation, which uses up the one move
  // allowed; a new window, limit or screen size grants it anew.
  hasGivenWay_ = isKept;
  window_ = window;
  screen_ = screenSize();
  lowest_ = lowest;

  const Main& main = Main::gI();
  const std::vector<Area> seen = allThatIsSeen(notice.object(), wholeScreen()),
                          panels = cardsIn(
                              {&main.panelOut, &main.panelGeneral, &main.panelDialog, &main.panelPopup},
                              &notice.object());
  const Vec2 begin(0, lowest + notice.height() / 2);
  notice.setAnchored(begin);
  const Area area = notice.onScreen();
  const float unit = pixelsPerUnit(), wide = screenSize().x / unit;
  // Units between two tries sideways. A notice 600 wide on a screen of 1920 gets (660 - 24) / 12 =
  // 53; one that fills the width gets 0 and can only rise.
  const float aside = std::max((wide - notice.width()) / 2 - kEdge, 0.f) / kToEachSide;
  // Cost in square pixels for each unit of height, comparable with covered area. At one pixel per
  // unit, a notice 600 wide that rises by 96 pays 115.2, or 2304 where faces show.
  const float low = area.width() * unit * (showsFaces() ? kToFaces : kHigher);
  Vec2 best = begin;
  float least = std::numeric_limits<float>::max();
  for (float up = 0; begin.y + up + notice.height() / 2 < kHigh - kEdge; up += kStep) {
    const float risen = low * up;
    // The cost of height alone already reaches the best total, so nothing further in this row can
    // win. A low place that covers nothing thus ends the search early.
    for (float i = 0; i <= kToEachSide && risen < least; ++i)
      for (const float x : {i * aside, -i * aside}) {
        const Area there = area.moved(Vec2(x, up) * unit);
        const float covered = risen + sharedWith(seen, there) + kEdges * acrossEdgesOf(panels, there);
        // Strictly less, so among equals the first tried stays: the lower one, then the one nearer
        // the middle.
        if (covered < least) least = covered, best = begin + Vec2(x, up);
      }
  }
  notice.setAnchored(best);
  // Pure overlap, without the costs of height and edges, because coversMore compares it with the
  // same measure.
  covered_ = sharedWith(seen, notice.onScreen());
}
