/*
 * Makes one thing's marker, fills it with a picture or a model, and places it each frame by
 * direction and distance. The outer object stays at the centre and only turns, while the root
 * inside it is moved outwards, so turning swings it round the compass. Loading may take several
 * frames: update calls loadItem until the content is there. The angle worked out here is also what
 * CompassScr turns its arrow by.
 */
#include "client/compass/LocationItem.h"

#include <cmath>

#include "client/base/myReader.h"
#include "client/compass/LocationSV.h"
#include "client/compass/LookAtCamera.h"
#include "client/data/AssetManager.h"
#include "client/data/tables/IconTables.h"
#include "engine/device/Location.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/WorldText.h"
#include "engine/templates/Reader.h"
#include "engine/templates/Template.h"

using namespace engine;

static constexpr float kRim = 500;  // of the compass, in its units

// The order is that of the message. Both coordinates come as text and are parsed.
LocationItem::Info LocationItem::Info::read(myReader& in) {
  Info item;
  item.IDitem = in.ReadInt();
  item.typeItem = in.ReadSByte();
  item.IDimg = in.ReadShort();
  item.nameItem = in.ReadUTF();
  item.place.x = parseNumber(in.ReadUTF());
  item.place.y = parseNumber(in.ReadUTF());
  return item;
}

LocationItem::~LocationItem() {
  if (itemObj_) itemObj_->destroy();
}

// --- The marker

LocationItem::LocationItem(Info what, Object& compass, Camera* camera) : info(std::move(what)) {
  const std::string id = std::to_string(info.IDitem);
  itemObj_ = instantiate("Compass/ArrowGift2", &compass);
  // Without the template both objects stay empty, and loadItem and update return at once.
  if (!itemObj_) return;
  itemObj_->name = "LocationObj_" + id;
  rootObj_ = itemObj_->find("root");
  rootObj_->name = "LocationItem_" + id;
  // On the rim until a first position tells the distance.
  rootObj_->setLocalPosition({0, 0, kRim});
  Object* const label = rootObj_->find("distance");
  textDistance_ = label ? label->get<WorldText>() : nullptr;
  for (Object* const each : {label, rootObj_->find("Quad")})
    if (each) each->add<LookAtCamera>().myCamera = camera;
  constexpr float kMiddle = 1500;  // from the eye
  // Keeps the label readable at any distance: at 750 from the eye its scale is 750 / 1500 = 0.5.
  if (label) label->need<LookAtCamera>().sizeFrom = kMiddle;
  loadItem();
}

// Called again for new info and while something is still loading, so each step must bear
// repeating.
void LocationItem::loadItem() {
  constexpr float kAbove = 9, kAbovePicture = 5;
  if (!rootObj_) return;
  // Types 0 and 10 lose their collider, so a touch passes through them; a type 5 model or a type
  // 11 picture can be chosen.
  const bool isToSee = info.typeItem == kModelToSee || info.typeItem == kFirstPicture;
  if (auto* const box = rootObj_->get<Collider>()) box->setEnabled(!isToSee);
  // Without an image id there is nothing to wait for.
  isComplete_ = info.IDimg <= 0 || (isPicture() ? showPicture() : showModel());
  if (!textDistance_) return;
  Object& label = textDistance_->object();
  label.setLocalPosition({0, isPicture() ? kAbovePicture : kAbove, 0});
  if (Object* const name = label.find("name")) name->need<WorldText>().setText(info.nameItem);
}

// The quad stays hidden until its texture is there, and its state is the answer.
bool LocationItem::showPicture() {
  rootObj_->find("arrow")->setActive(false);
  Object& quad = *rootObj_->find("Quad");
  const TexturePtr picture = IconTables::getTextureParAsset(info.IDimg)->GetTexture();
  quad.setActive(bool(picture));
  if (picture) quad.need<Renderer>().material()->set("_MainTex", picture);
  return quad.activeSelf();
}

bool LocationItem::showModel() {
  rootObj_->find("Quad")->setActive(false);
  const auto asset = AssetManager::gI().GetAssetAsync(AssetKind::Scene, info.IDimg, true);
  const TemplatePtr made = asset->GetAsset();
  // Until the new model has come, the arrow is left as it is and an earlier model stays in view.
  if (!made) return false;
  rootObj_->find("arrow")->setActive(false);
  if (model_) model_->destroy();
  model_ = instantiate(*made, rootObj_.get());
  model_->setLocalEuler({0, 180, 0});
  return true;
}

// --- Where it shows

void LocationItem::update(const View& view) {
  if (!itemObj_) return;
  if (!isComplete_) loadItem();
  const bool isKnown = location().status() == Location::Status::Running;
  if (!isKnown) {
    // Without a position the marker points north with no text; myAngle and myDistance keep their
    // last values.
    itemObj_->setEuler(Vec3(0));
    if (textDistance_) textDistance_->setText("");
    return;
  }
  const Vec2 own = LocationSV::gI().currentLocation, way = info.place - own;
  // Latitude goes in as the second argument, which puts 0 at north and 90 at east: a thing with
  // the same latitude and a greater longitude gets 90.
  myAngle = glm::degrees(std::atan2(way.y, way.x));
  myDistance = float(LocationSV::checkDistance2Location(own, info.place));
  itemObj_->setEuler({0, myAngle - view.heading, 0});
  if (textDistance_) textDistance_->setText(decimalText(myDistance) + "m");
  // A radius of 0 would divide by zero, so the marker then keeps its place.
  if (!rootObj_ || view.radius == 0) return;
  // With a radius of 300 and a least one of 60, 150 m gives 0.5 and lands at 250; 30 m counts as
  // 60 and lands at 100; 900 m stays on the rim at 500.
  const float shown = std::max(myDistance, view.minRadius) / view.radius;
  rootObj_->setLocalPosition({0, 0, std::min(shown, 1.f) * kRim});
}
