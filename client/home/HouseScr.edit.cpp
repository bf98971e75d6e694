// The owner arranges the home: selects things, drags them over the cells, turns them.
#include "client/home/HouseScr.h"

#include "client/characters/Mirel.h"
#include "client/characters/whenBack.h"
#include "client/home/EditGoodsPopup.h"
#include "client/home/FarmService.h"
#include "client/home/homeGoods.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/texts/home.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"

using namespace engine;

// --- Beginning and end

void HouseScr::startEdit() {
  isEditMode = true;
  // Reaches the items that are in the list now; updateItem tags the models that come later.
  for (const auto& item : listItem) item->setTag(true);
  ObjEditHousePopup->setActive(false);
  Hud::gI().SetActiveMainUI(false);
  btnBack.SetActive(true);
  addQuickMsgNow(MyTT::keoDoVat);
  // The way out for every case: the back button and clearAllData both give arranging_ back, and
  // that runs stopEdit.
  arranging_.onReturn([this] { stopEdit(); });
}

void HouseScr::BtnBack_Click() {
  if (!isEditMode) return;
  // The release that pressed the button is used up here, so that it does not also count for what
  // lies behind it.
  Canvas::gI().isPointerRelease = false;
  arranging_.giveBack();
}

void HouseScr::stopEdit() {
  {
    const TouchCheck touch;
    // Comes before the rest, so the selected thing has its final place and is reported before the
    // mode and its tags end.
    putDown();
  }
  isEditMode = false;
  for (const auto& item : listItem) item->setTag(false);
  EditGoodsPopup::gI().end();
  drag_.release();
  drag_.leave();
  btnBack.SetActive(false);
  Hud::gI().SetActiveMainUI(true);
}

bool HouseScr::goBack() {
  const bool isOpen = ObjEditHousePopup && ObjEditHousePopup->activeSelf();
  if (isOpen) ObjEditHousePopup->setActive(false);
  // One step back at a time: an open popup is only closed, and outside the arranging the base
  // class and then the game decide. While arranging, the step ends that mode.
  if (isOpen || !isEditMode) return isOpen || MyScreen::goBack() || GameScr::gI().turnBack();
  BtnBack_Click();
  return true;
}

void HouseScr::updateKeyEditMode() {
  const Canvas& canvas = Canvas::gI();
  if (canvas.isPointerDown) {
    // Collected anew at each press, because things may have come or gone since the last one.
    std::vector<HouseItem*> things;
    for (const auto& item : listItem) things.push_back(item.get());
    for (const auto& plot : listTree) things.push_back(plot.get());
    const TouchCheck touch;
    if (HouseItem* const taken = drag_.press(things)) select(taken);
  }
  if (currentHouseItem) drag_.move(*currentHouseItem);
  if (!canvas.isPointerRelease) return;
  // Asked before release, which ends the hold.
  const bool isOnIt = drag_.isHeld() && currentHouseItem;
  const bool isTap = drag_.release();
  if (isOnIt) isTap ? openMenu(*currentHouseItem) : drag_.follow(*currentHouseItem);
}

static void sell(const HouseItem& item) {
  // The ID and side are copied, because the item may be gone by the time the question is answered.
  askToSell(item, item.ID,
            [id = item.ID, side = item.KindInOut] { FarmService::gI().SellItem(id, side, false); });
}

void HouseScr::openMenu(HouseItem& item) {
  constexpr float kWall = 35;
  if (!item.obj) return;
  // The menu can outlive the item, which may be removed from outside meanwhile. The reference is
  // then empty, and the entries that use it do nothing.
  const Ref<HouseItem> chosen = item;
  std::vector<EditGoodsPopup::HouseAction> actions{
      {"hd/ResImg/Home/icn_Menu7", [] {}},  // the finger moves it
      {"hd/ResImg/Home/icn_Menu2", [this] { rotate(); }, true},
      {"hd/ResImg/Home/icn_Menu5", [this, chosen] {
         if (chosen) putToStore(*chosen);
       }}};
  // A plot gets no entry for selling, so its menu has three entries instead of four.
  if (!item.isPlot())
    actions.push_back({"hd/ResImg/Home/icn_Menu4", [this, chosen] {
                         if (chosen) sell(*chosen);
                       }});
  EditGoodsPopup::gI().start(*item.obj, std::move(actions), item.kind == Footprint::Hangs ? kWall : 0);
}

void HouseScr::putToStore(const HouseItem& item) {
  FarmService& service = FarmService::gI();
  if (isInside()) return service.putItemToStoreInSide(item.ID);
  // In the yard the ID alone does not say enough, since plots and things are kept in two lists;
  // the kind goes along.
  service.putItemToStoreOutSide(item.isPlot() ? FarmService::PLOT : FarmService::ITEM, item.ID);
}

// --- The selected thing

void HouseScr::select(HouseItem* item) {
  // A second press on the selected thing changes nothing. The pointer must not be null, as it is
  // used below without a test.
  if (item == currentHouseItem) return;
  // The previous thing returns to the grid first, so its cells are taken again before the new one
  // looks for a place.
  putDown();
  resetSitChangeItem(item->idChair);
  currentHouseItem = item;
  // Its own cells are freed, so that it does not stand in its own way while it is dragged or
  // turned.
  grid.clearPosItemOnMap(*item);
  item->setState(HouseItem::Placeable);
}

void HouseScr::putDown() {
  // Emptied before anything else, so a second call finds nothing and reports nothing.
  HouseItem* const item = std::exchange(currentHouseItem, nullptr);
  if (!item) return;
  // Ends the selection before the grid and the message read the position, so both get the place
  // where the thing finally stands.
  item->setState(HouseItem::NotSelected);
  grid.setPosItemToMap(*item);
  itemsMoved();
  // Everything is copied into the message, which may be sent again after the item has gone.
  tellUntilHeard([isPlot = item->isPlot(), id = item->ID, to = item->cell(), direction = item->direction,
                  side = item->KindInOut] {
    FarmService& service = FarmService::gI();
    isPlot ? service.moveTree(id, to.x, to.y, direction) : service.moveItem(id, to.x, to.y, direction, side);
  });
}

void HouseScr::rotate() {
  if (!currentHouseItem) return;
  currentHouseItem->rotate(currentHouseItem->direction + 1);
  // A turned footprint can cover other cells, so whether it fits is checked again at once.
  currentHouseItem->checkStateCurrentPos();
}

// An unknown ID gives null here and in onMoveTree, and moveTo ignores it.
void HouseScr::onMoveItem(int16_t ID, Cell cell, int dir) { moveTo(getHouseItem(ID), cell, dir); }
void HouseScr::onMoveTree(int ID, Cell cell, int dir) { moveTo(getTree(ID), cell, dir); }

void HouseScr::moveTo(HouseItem* item, Cell cell, int dir) {
  if (!item || item == currentHouseItem) return;  // the owner has taken it again
  resetSitChangeItem(item->idChair);
  // The old cells must be freed before setPosition, because afterwards the item knows only its new
  // ones.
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
      // Only the own character's standing up is told to the server; for the others it is just
      // shown.
      if (each->isOwn()) ParkService::gI().setAction(-1, -1, -1, {});
      if (each->isWaitMove) {
        // Someone still on the way to the seat gets his present place as his goal, and so stops
        // there.
        each->SetMoveTo(each->GetPosition(), each->GetLookAngle(), false);
        each->tellsPlace = each->isOwn();  // others see him stop elsewhere
      }
      each->OnActionItem(-1, -1, -1);
    }
}
