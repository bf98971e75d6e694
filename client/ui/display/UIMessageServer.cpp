/*
 * Runs the server's announcements one after another through a strip at the top of the screen.
 * setMessServer queues a text and wakes the object; frame() then slides the strip down and scrolls
 * the text. When the queue is empty isStart_ turns false, everything slides back and the object
 * hides itself. isStart_ alone decides which way slide() goes, so it has to be set before the
 * call.
 */
#include "client/ui/display/UIMessageServer.h"

#include <algorithm>
#include <cmath>

#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/ui/display/Hud.h"
#include "client/ui/templates.h"
#include "engine/core/Loop.h"
#include "engine/templates/Binding.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Label.h"

using namespace engine;

static const Registered<UIMessageServer> registered("UIMessageServer", {}, {"Rect"});
static const Binding<UIMessageServer> parts({part("Bg", &UIMessageServer::Bg),
                                             part("Bg/Text", &UIMessageServer::mess)});

namespace {
struct Only {
  Ref<UIMessageServer> ticker;
};
}  // namespace

Ref<UIMessageServer>& UIMessageServer::ticker() { return single<Only>().ticker; }

static const At start(Moment::StartObjects,
                      [] { instantiate(newUI("/Popups/MessSv"), Main::gI().panelDialog.get()); });
static const At restart(Moment::RestartAnnouncements, [] {
  // The ticker is empty until its template has been created.
  if (auto& ticker = UIMessageServer::ticker()) ticker->clearMess();
});

void UIMessageServer::created() {
  ticker() = this;
  parts.bind(*this, object());
}

void UIMessageServer::started() {
  if (Bg) Bg->rect()->setAnchoredY(top());
  constexpr std::array<const char*, 7> kNames{
      "PanelGeneral/MainScr/Top",         "PanelGeneral/MainScr/MenuRight", "PanelGeneral/MainScr/MenuLeft",
      "PanelGeneral/MainScr/MenuMusic",   "PanelGeneral/MainScr/BtnBack",   "PanelMoney/ResGame/ResMoney",
      "PanelMoney/ResGame/ResMoneyExtend"};
  for (size_t i = 0; i < kNames.size(); ++i) {
    Object* found = scene().find(std::string("/Canvas/") + kNames[i]);
    // The resting places are remembered once. slide() measures from them and not from the current
    // position, so repeated announcements cannot add up to a drift. Names that are not found leave
    // an empty entry.
    if (found) moveObj_[i] = {found, found->rect()->anchored()};
  }
}

void UIMessageServer::setMessServer(const std::string& text) {
  isStart_ = true;
  messSv_.push_back(text);
  // The object switches itself off when idle, so each message switches it on again.
  object().setActive(true);
}

void UIMessageServer::clearMess() {
  isStart_ = false;
  messSv_.clear();
  if (mess) mess->setText("");
  if (Bg) slide(1);  // all is back in its place at once
}

float UIMessageServer::top() const { return object().rect()->height() / 2; }

void UIMessageServer::frame() {
  if (!Bg || !mess) return;
  // The cap at 1 keeps a frame longer than a second from overshooting the target. A frame of 0.02
  // seconds covers 2 percent of the way left.
  slide(std::min(loop().frameSeconds(), 1.f));
  if (isStart_) return scroll();
  // Covering a part of the rest never quite arrives, so within one unit of the top the last bit is
  // jumped before hiding.
  if (std::abs(Bg->rect()->anchored().y - top()) >= 1) return;
  slide(1);
  object().setActive(false);
}

// Each frame covers this part of the way that is left.
void UIMessageServer::slide(float part) {
  Rect& strip = *Bg->rect();
  // A strip 60 high comes down by 60, while the other parts and the windows give way by 30. When
  // it goes back all targets are the resting places.
  const float down = isStart_ ? strip.height() : 0;
  strip.setAnchoredY(lerp(strip.anchored().y, top() - down, part));
  for (auto& [object, base] : moveObj_)
    if (object)
      object->rect()->setAnchored(
          lerp(Vec3(object->rect()->anchored(), 0), Vec3(base.x, base.y - down / 2, 0), part));
  lowered_ = lerp(lowered_, down / 2, part);
  for (const auto* layer : {&Main::gI().panelOut, &Main::gI().panelGeneral, &Main::gI().panelDialog})
    if (*layer) lowerWindows(**layer);
}

// What fills the screen has buttons where the strip comes down, and at its lower edge, which stays. The
// display moves only some of its parts.
void UIMessageServer::lowerWindows(const Object& layer) const {
  for (auto& each : layer.children()) {
    Rect* const window = each->rect();
    // Anchors from corner to corner mark a window that fills its layer. Only the last of its four
    // offsets is replaced, by the current value and not by a sum, so doing it every frame is
    // harmless.
    const bool fills = window && window->anchorMin() == Vec2(0) && window->anchorMax() == Vec2(1);
    if (!fills || each.get() == &object() || Hud::gI().objMainScr == each.get()) continue;
    const Vec4 edges = window->offsets();
    window->setOffsets({edges.x, edges.y, edges.z, lowered_});
  }
}

void UIMessageServer::scroll() {
  constexpr float kSpeed = 3;  // a frame
  Rect& text = mess->rect();
  // The text runs until its right end has passed the left edge: at a width of 200, until x is -200
  // or less. Messages that arrive meanwhile wait in the queue.
  if (!mess->text().empty() && text.anchored().x + mess->preferredWidth() > 0)
    return text.setAnchoredX(text.anchored().x - kSpeed);
  // With nothing queued this turns false, and the next frame starts to slide the strip back.
  isStart_ = !messSv_.empty();
  mess->setText(isStart_ ? messSv_.front() : "");
  if (!isStart_) return;
  messSv_.pop_front();
  // The next text starts just beyond the right edge.
  text.setAnchoredX(object().rect()->width());
}

// --- From the server

namespace {

struct Announcement {
  explicit Announcement(myReader& in) : text(in.ReadUTF()) {}  // how it shows is the ticker's affair
  void apply() const {
    if (auto& ticker = UIMessageServer::ticker()) ticker->setMessServer(text);
  }
  std::string text;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::MESSAGE_SERVER, reads<Announcement>}};

}  // namespace
