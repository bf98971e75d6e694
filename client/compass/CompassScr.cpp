/*
 * Runs a location quest as a compass: messages from the server open it, change its things or end
 * it, and each frame turns its rings and markers after the device. Open has to build the view
 * before it adds things, because their markers hang below it and face its camera. Drawing, touch
 * and the server's changes share the list of things, the chosen id and the smoothed heading. Open
 * starts the location service and close stops it; in between, the position is reported every few
 * seconds.
 */
#include "client/compass/CompassScr.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "client/base/layers.h"
#include "client/base/myReader.h"
#include "client/compass/LocationSV.h"
#include "client/compass/LookAtCamera.h"
#include "client/compass/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/texts/places.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "engine/core/Loop.h"
#include "engine/device/Location.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/WorldText.h"
#include "engine/resources/Pictures.h"

using namespace engine;

static const Window<CompassScr> window("/Scrs/CompassScr",
                                       {part("BtnBack", &CompassScr::btnBack),
                                        part("BtnChangeType", &CompassScr::btnChangeType)});

// Asks for the compass only if it was made, so that a restart doesn't create one just to close it.
static const At restart(Moment::RestartCompass, [] {
  if (auto* const compass = singleIfMade<CompassScr>(); compass && compass->IsCurrent()) compass->close();
});

static const Showcase showcase("CompassScr", [] {
  CompassScr::gI().Open(
      {.paintArrow = true, .Radius = 300},
      {{.IDitem = 1, .typeItem = 1, .IDimg = 960, .nameItem = "Music box", .place = {10.778f, 106.7001f}},
       {.IDitem = 2, .typeItem = 1, .IDimg = 961, .nameItem = "Snow globe", .place = {10.776f, 106.702f}}});
});

// Both travel as the kind of a location request, through LocationSV::sendQuest.
enum : int { kPosition = 10, kChangeType };  // what the server is told

static bool isRunning() { return location().status() == Location::Status::Running; }

// The window comes before the buttons get their sprites and actions, since making it binds them to
// the template.
CompassScr::CompassScr() {
  IDscreen = 14;
  isMeeting = true;
  objScreen = window.make(*this, Main::gI().panelOut.get());
  btnChangeType.SetSprite(loadSprite("Compass/btn1_0"), loadSprite("Compass/btn1_1"));
  btnBack.SetActionOnClick([this] { clearAndClose(); });
  btnChangeType.SetActionOnClick(
      [this] { LocationSV::gI().sendQuest(kChangeType, quest_.IDQuest, quest_.stepQuest); });
}

// --- Coming and going

void CompassScr::Open(const Quest& quest, const std::vector<LocationItem::Info>& items) {
  // The quest is stored first, because makeView chooses the last marker by its paintArrow. A
  // compass that already shows can be opened again: it takes the new quest and things and returns
  // before the steps that bring up a screen.
  quest_ = quest;
  listLocationItem_.clear();
  makeView();
  for (const LocationItem::Info& each : items) add(each);
  if (!items.empty()) curLocationItem_ = items.front().IDitem;
  location().turnOnHeading(true);
  LocationSV::gI().isQuest = true;
  // Does nothing if the service was started before and not stopped since.
  LocationSV::gI().startLocation();
  curCompassHeading_ = 0;
  angleSearchRadar_ = 0;
  if (IsCurrent()) return;
  interruptLast();
  show();
}

// The camera, the ring of letters and the sweep are built once for a view, but the last marker is
// replaced at each opening, as its template depends on the quest.
void CompassScr::makeView() {
  if (!view_) {
    view_ = Object::make("Compass");
    if (const Object* const eye = instantiate("Compass/ObjCamComPass", view_.get()))
      cameraCompass_ = eye->getFirstBelow<Camera>();
    objArrow0_ = instantiate("Compass/Rada0", view_.get());
    objArrow1_ = instantiate("Compass/Rada1", view_.get());
    const std::string* wind = MyTT::winds;  // from the north, as the sun goes
    if (objArrow0_)
      for (WorldText* const letter : objArrow0_->getBelow<WorldText>()) {
        // The letters take the texts in the order in which they are found, so the template must
        // hold them from north clockwise, and no more of them than there are texts.
        letter->setText(*wind++);
        letter->object().parent()->add<LookAtCamera>().myCamera = cameraCompass_;
      }
  }
  if (objArrow2_) objArrow2_->destroy();
  objArrow2_ = instantiate(quest_.paintArrow ? "Compass/Rada2" : "Compass/Rada3", view_.get());
}

// Tells the server nothing, so it also serves when the server itself ends the quest. Stopping the
// service resets its started mark, without which the next Open could not start it.
void CompassScr::close() {
  location().turnOnHeading(false);
  LocationSV::gI().isQuest = false;
  listLocationItem_.clear();
  if (view_) view_->destroy();
  if (IsCurrent()) backToLast();
  lastScr = nullptr;
  LocationSV::gI().stopLocation();
}

// The way out for the player, by button or by going back: the server is told, then all is closed
// as usual.
void CompassScr::clearAndClose() {
  GlobalService::gI().sendEndLocationQuest(quest_.IDQuest, quest_.stepQuest);
  close();
}

bool CompassScr::goBack() {
  clearAndClose();
  return true;
}

// While another screen covers it, the quest goes on without being seen.
void CompassScr::OnShow() {
  if (view_) view_->setActive(true);
  const auto& world = Main::gI().camera;
  if (!world) return;
  // The world's camera rests while the compass shows. The action handed to camera_ turns it on
  // again, and asks once more whether it still exists, as it may have gone in the meantime.
  world->setEnabled(false);
  camera_.onReturn([world] {
    if (world) world->setEnabled(true);
  });
}

void CompassScr::FadeOut() {
  MyScreen::FadeOut();
  if (view_) view_->setActive(false);
}

// --- Each frame

void CompassScr::updateFunction() {
  constexpr float kEvery = 3;
  // The order matters: things are placed by the heading and position of this frame, and
  // turnMarkers reads the angle that the chosen thing's update has just worked out.
  turnHeading();
  LocationSV::gI().updateCurrentLocation();
  for (const auto& each : listLocationItem_)
    each->update({curCompassHeading_, quest_.Radius, quest_.minRadius});
  // After the chosen thing was removed, the first of the rest takes its place.
  if (curLocationItem_ == 0 && !listLocationItem_.empty())
    curLocationItem_ = listLocationItem_.front()->info.IDitem;
  turnMarkers();
  timeUpdate_ += loop().frameSeconds();
  if (timeUpdate_ <= kEvery) return;
  // Reset even when nothing can be sent, so a service that isn't running is asked again only after
  // the next full wait.
  timeUpdate_ = 0;
  if (isRunning()) LocationSV::gI().sendQuest(kPosition, quest_.IDQuest, quest_.stepQuest);
}

// Goes a fiftieth of the shortest way each frame. From 350 to 10 the remainder is 20, not -340, so
// the heading moves to 350.4. It may leave 0 to 360, which does no harm to an angle that only
// turns things.
void CompassScr::turnHeading() {
  constexpr float kPart = 0.02f;
  if (!location().hasHeading()) return;
  curCompassHeading_ += std::remainder(location().trueHeading() - curCompassHeading_, 360.f) * kPart;
}

// What lies in the world turns against the heading: facing 30, a thing at 90 shows at 60, to the
// right. Without a running service the ring and the way stand at 0, while the sweep goes on.
void CompassScr::turnMarkers() {
  const auto turn = [](const Ref<Object>& marker, float yaw) {
    if (marker) marker->setEuler({0, yaw, 0});
  };
  const LocationItem* const chosen = find(curLocationItem_);
  const float way = chosen ? chosen->myAngle : 0;
  turn(objArrow0_, isRunning() ? -curCompassHeading_ : 0);
  turn(objArrow1_, float(angleSearchRadar_));
  if (quest_.paintArrow) turn(objArrow2_, isRunning() ? way - curCompassHeading_ : 0);
  // Two degrees a frame: 358 goes to 360, and 360 to 2, which carries on without a jump since 360
  // and 0 look the same.
  angleSearchRadar_ += angleSearchRadar_ + 2 < 361 ? 2 : -358;
}

// --- Fingers

void CompassScr::updateKey() {
  Canvas& canvas = Canvas::gI();
  // Taking the flag clears it, so one click is handled once.
  if (std::exchange(canvas.isPointerClick, false)) touch(canvas.mousePosition);
  // Without a sensor one turns it by hand.
  if (!location().hasHeading() && std::exchange(canvas.isPointerMove, false))
    curCompassHeading_ = std::fmod(curCompassHeading_ + 1, 360.f);
}

// Only the compass's layer is hit. The id is read back from the name that LocationItem gave its
// root, so "LocationItem_12" chooses 12; both places must keep the same prefix.
void CompassScr::touch(Vec2 pixel) {
  constexpr float kFar = 10'000;
  constexpr std::string_view kItem = "LocationItem_";
  if (!cameraCompass_) return;
  const auto hit = rayCast(cameraCompass_->ray(pixel), kFar, layerMask(layers::Compass));
  if (!hit || !hit->object->name.starts_with(kItem)) return;
  curLocationItem_ = std::atoi(hit->object->name.c_str() + kItem.size());
  GlobalService::gI().sendTouchLocationItem(quest_.IDQuest, quest_.stepQuest, curLocationItem_);
}

// --- What lies there

LocationItem* CompassScr::find(int32_t id) {
  // Null if no thing has this id.
  const auto found =
      std::ranges::find(listLocationItem_, id, [](const auto& each) { return each->info.IDitem; });
  return found == listLocationItem_.end() ? nullptr : found->get();
}

// The view must exist here: Open makes it beforehand, and onItems returns without one.
void CompassScr::add(const LocationItem::Info& info) {
  listLocationItem_.push_back(std::make_unique<LocationItem>(info, *view_, cameraCompass_.get()));
}

void CompassScr::onItems(const std::vector<LocationItem::Info>& items) {
  if (!view_) return;  // there is no quest
  for (const LocationItem::Info& each : items) {
    LocationItem* const known = find(each.IDitem);
    // An unknown id removes nothing, as `known` is then null and no entry is. After the erase
    // `known` may only be compared with null, since what it pointed to is gone.
    if (each.typeItem == LocationItem::kRemoved) {
      std::erase_if(listLocationItem_, [known](const auto& item) { return item.get() == known; });
      if (known && each.IDitem == curLocationItem_) curLocationItem_ = 0;
    } else if (known) {
      // The marker is kept, and its object names stay right because the id is the same.
      known->info = each;
      known->loadItem();
    } else {
      add(each);
    }
  }
}

// --- From the server

namespace {

// The count comes first; at zero or below, the list stays empty.
std::vector<LocationItem::Info> readItems(myReader& in) {
  std::vector<LocationItem::Info> items;
  for (int left = in.ReadByte(); left > 0; --left) items.push_back(LocationItem::Info::read(in));
  return items;
}

// The fields are read in the order in which they were written, so none can be left out or moved,
// even if unused.
struct Begins {
  explicit Begins(myReader& in) {
    quest.IDQuest = in.ReadShort();
    quest.stepQuest = in.ReadSByte();
    in.ReadUTF(), in.ReadUTF();  // a title and a text, which don't show
    quest.paintArrow = in.ReadBool();
    quest.Radius = in.ReadShort();
    quest.minRadius = in.ReadShort();
    items = readItems(in);
  }
  void apply() const { CompassScr::gI().Open(quest, items); }
  CompassScr::Quest quest;
  std::vector<LocationItem::Info> items;
};

struct Changes {
  explicit Changes(myReader& in) : items(readItems(in)) {}
  void apply() const { CompassScr::gI().onItems(items); }
  std::vector<LocationItem::Info> items;
};

// Members are initialised in the order of their declaration, not of this list. `message` must
// therefore stay declared before `flag`, or the two would be read the wrong way round.
struct Ends {
  explicit Ends(myReader& in) : message(in.ReadUTF()), flag(in.ReadSByte()) {}
  void apply() const {
    // Any other value leaves the quest running and the message unshown.
    if (flag != 0) return;
    CompassScr& compass = CompassScr::gI();
    if (compass.IsCurrent()) compass.close();
    if (!message.empty()) addQuickMsg(message);
  }
  std::string message;
  int8_t flag;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::LOCATION, locationKinds::Begin, reads<Begins>},
                                      {Cmd_Message::LOCATION, locationKinds::Things, reads<Changes>},
                                      {Cmd_Message::LOCATION, locationKinds::End, reads<Ends>}};

}  // namespace
