// The owner arranges the home: selects things, drags them over the cells, turns them.
#include "client/home/HouseScr.h"

#include "client/characters/Mirel.h"
#include "client/home/EditGoodsPopup.h"
#include "client/home/FarmService.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/Hud.h"
#include "client/world/CameraPlayer.h"
#include "client/world/ChairObj.h"
#include "client/world/Load.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

using namespace engine;

static void setCameraType(CameraPlayer::Type type) {
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->currentType = type;
}

// --- Beginning and end

void HouseScr::startEdit() {
  isEditMode = true;
  for (const auto& item : listItem) item->setTag(true);
  ObjEditHousePopup->setActive(false);
  Hud::gI().SetActiveMainUI(false);
  btnBack.SetActive(true);
}

void HouseScr::BtnBack_Click() {
  if (!isEditMode) return;
  Canvas::gI().isPointerRelease = false;
  {
    const TouchCheck touch;
    putDown();
  }
  isEditMode = false;
  for (const auto& item : listItem) item->setTag(false);
  EditGoodsPopup::gI().end();
  setCameraType(CameraPlayer::Type_Map);
  btnBack.SetActive(false);
  Hud::gI().SetActiveMainUI(true);
}

bool HouseScr::goBack() {
  const bool isOpen = ObjEditHousePopup && ObjEditHousePopup->activeSelf();
  if (isOpen) ObjEditHousePopup->setActive(false);
  if (isOpen || !isEditMode) return isOpen || MyScreen::goBack();
  BtnBack_Click();
  return true;
}

// --- Fingers

// The selected thing itself is not in the way.
static std::optional<RayHit> underPointer(const Object* selected) {
  constexpr float kFar = 1000, kBeyond = 0.01f;
  Ray ray = Main::gI().camera->ray(Canvas::gI().mousePosition);
  auto hit = rayCast(ray, kFar);
  while (hit && selected && hit->object->isBelow(*selected)) {
    ray.origin = hit->point + ray.direction * kBeyond;
    hit = rayCast(ray, kFar);
  }
  return hit;
}

void HouseScr::updateKeyEditMode() {
  const Canvas& canvas = Canvas::gI();
  if (canvas.isPointerDown) press();
  if (canvas.isPointerMove && currentHouseItem && isclickItem_) drag();
  if (canvas.isPointerRelease) release();
}

void HouseScr::press() {
  Canvas::gI().isPointerDown = false;
  const auto hit = underPointer(nullptr);
  if (!hit) return;
  const Object* touched = hit->object.get();
  for (const auto& item : listItem) {
    if (!item->obj || !touched->isBelow(*item->obj)) continue;
    const TouchCheck touch;
    select(item.get());
    isclickItem_ = true;
    setCameraType(CameraPlayer::Type_EditHouse);
    return;
  }
}

void HouseScr::drag() {
  constexpr float kStill = 4;  // pixels
  const Vec2 pointer = Canvas::gI().mousePosition;
  if (currentHouseItem->kind == Footprint::Hangs) showPlane(true);
  if (glm::distance(pointer, lastMousePos_) < kStill) return;
  const auto hit = underPointer(currentHouseItem->obj.get());
  if (!hit) return;
  lastMousePos_ = pointer;
  currentHouseItem->setTempPosition(HouseGrid::toCell(hit->point));
}

void HouseScr::release() {
  Canvas& canvas = Canvas::gI();
  showPlane(false);
  if (currentHouseItem && isclickItem_ && !canvas.isPointerMove)
    EditGoodsPopup::gI().start(*currentHouseItem);
  canvas.isPointerMove = canvas.isPointerRelease = canvas.isPointerClick = false;
  isclickItem_ = false;
  setCameraType(CameraPlayer::Type_Map);
}

// At the height of what hangs, so that it stays below the finger.
void HouseScr::showPlane(bool isShown) {
  if (!mousePlaneWall_ && isShown) {
    Object* const plane = instantiate("model/mousePlane");
    mousePlaneWall_ = plane ? plane->find("mousePlaneWall") : nullptr;
  }
  if (mousePlaneWall_) mousePlaneWall_->setActive(isShown);
}

// --- The selected thing

void HouseScr::select(HouseItem* item) {
  if (item == currentHouseItem) return;
  putDown();
  resetSitChangeItem(item->idChair);
  currentHouseItem = item;
  grid.clearPosItemOnMap(*item);
  item->setState(HouseItem::Placeable);
}

void HouseScr::putDown() {
  HouseItem* const item = std::exchange(currentHouseItem, nullptr);
  if (!item) return;
  item->setState(HouseItem::NotSelected);
  grid.setPosItemToMap(*item);
  itemsMoved();
  FarmService::gI().moveItem(item->ID, item->x, item->y, item->direction, item->KindInOut);
}

void HouseScr::rotate() {
  if (!currentHouseItem) return;
  currentHouseItem->rotate(currentHouseItem->direction + 1);
  currentHouseItem->checkStateCurrentPos();
}

void HouseScr::onMoveItem(int16_t ID, Cell cell, int dir) {
  HouseItem* const item = getHouseItem(ID);
  if (!item || item == currentHouseItem) return;  // the owner has taken it again
  resetSitChangeItem(item->idChair);
  grid.clearPosItemOnMap(*item);
  item->setPosition(cell, dir);
  grid.setPosItemToMap(*item);
  itemsMoved();
}

// Whoever sits there stands up.
void HouseScr::resetSitChangeItem(int chair) {
  if (!Load::gI().getChairObj(chair)) return;
  for (Mirel* each : Load::gI().everybody())
    if (each->IDChair == chair) {
      if (each->isOwn()) ParkService::gI().setAction(-1, -1, -1, {});
      if (each->isWaitMove) each->SetMoveTo(each->GetPosition(), each->GetLookAngle(), false);
      each->OnActionItem(-1, -1, -1);
    }
}
