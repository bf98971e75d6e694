/*
 * Holds one map of a home, from the join that fills it to the leaving that clears it. onJoin ends
 * what was there, takes over the lists, sets up the grid and puts the footprints of plots and
 * furniture on it, then shows the screen. After that each step goes through updateHome, which
 * paints the rooms, makes the furniture's models one at a time and then lets the other objects of
 * the map load. Two flags carry work over to the next step: isCovered_ for the coverings and
 * isScanned_ for the ways around the furniture. Code that changes either has to reset its flag.
 */
#include "client/home/HouseScr.h"

#include <algorithm>
#include <cmath>

#include "client/base/layers.h"
#include "client/characters/DelayedActions.h"
#include "client/characters/Mirel.h"
#include "client/farm/StableManager.h"
#include "client/home/FarmService.h"
#include "client/home/HouseShopScr.h"
#include "client/home/StorageScr.h"
#include "client/media/ARManager.h"
#include "client/net/ReconnectInfo.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/texts/home.h"
#include "client/texts/inventory.h"
#include "client/texts/shop.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/MenuMain.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/display/Hud.h"
#include "client/ui/parts/OutsidePanelClick.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/templates.h"
#include "client/world/Arrival.h"
#include "client/world/CameraPlayer.h"
#include "client/world/ChairObj.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "client/world/MapPath.h"
#include "client/world/MiniMapScr.h"
#include "client/world/Taps.h"
#include "client/world/houseLooks.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Window.h"
#include "engine/ui/Button.h"

using namespace engine;

static const Binding<HouseScr> display({"NewUI/Prefabs/VX2/Scrs/MainScr"},
                                       {part("BtnBack", &HouseScr::btnBack)});
static const Binding<HouseScr> editing({"NewUI/Prefabs/VX2/Popups/EditHousePopup"},
                                       {part("Bg/BtnHouseShop", &HouseScr::BtnHouseShop),
                                        part("Bg/BtnEditHouse", &HouseScr::BtnEditHouse),
                                        part("Bg/BtnFarmShop", &HouseScr::BtnFarmShop)});

// Asks only for a screen that has been made already, so that a restart or a change of map does not
// build one just to clear it.
static void leaveHome() {
  if (HouseScr* const home = singleIfMade<HouseScr>()) home->leave();
}
static const At restart(Moment::RestartHouse, leaveHome);
static const At left(Moment::MapLeft, leaveHome);
// Only the flag falls here; the home and its things stay as they are.
static const At refused(Moment::ViewEndsNow, [] {
  if (HouseScr* const home = singleIfMade<HouseScr>()) home->isJoinChangeHouse = false;
});

HouseScr::HouseScr() {
  kind = Kind::Home;
  IDscreen = 1;
  objScreen = Hud::gI().objMainScr;
  isEnableMenuLeft = isEnableMenuRight = isPaintMoney = isEnableChatTab = true;
  showsBubbles = isOnOwnMap = isMeeting = true;
  if (objScreen) display.bind(*this, *objScreen);
  btnBack.SetActionOnClick([this] { BtnBack_Click(); });

  ObjEditHousePopup = instantiate(newUI("/Popups/EditHousePopup"), Main::gI().panelPopup.get());
  // Without the popup its three buttons stay unbound, which is why leave, goBack and openChoice
  // test it for null.
  if (!ObjEditHousePopup) return;
  editing.bind(*this, *ObjEditHousePopup);
  ObjEditHousePopup->need<Button>().setOnClick(
      [this] { OutsidePanelClick(ObjEditHousePopup, Beside::Popup); });
  BtnHouseShop.SetActionOnClick([this] {
    ObjEditHousePopup->setActive(false);
    HouseShopScr::gI().startHouse();
  });
  BtnEditHouse.SetActionOnClick([this] { startEdit(); });
  BtnFarmShop.SetActionOnClick([this] { openStorage(); });
  ObjEditHousePopup->setActive(false);
}

// False as long as there is no own character: until then one counts as a visitor and gets no
// storage data.
bool HouseScr::isOwner() const { return Mirel::own() && Mirel::own()->ID == HouseOnwer; }

// --- Coming in

static const AreaInfo* areaOf(const HouseScr::Join& join) {
  // Null stands for three cases: an unknown type of house, an area that this house does not have,
  // and an area whose data is empty.
  const HouseInfo* const house = HouseInfo::getHouseInfo(join.houseType);
  const AreaInfo* const area = house ? house->getAreaInfo(join.area) : nullptr;
  return area && !area->DataInfo.empty() ? area : nullptr;
}

bool HouseScr::isKnown(const Join& join) { return areaOf(join) != nullptr; }

// Where nobody has said where, it is beside the gate.
static void comeIntoYard() {
  constexpr Vec3 kBesideGate{33, 0, -282};
  // A position of exactly zero is the mark for "not said", the same value that onJoin hands to
  // begin.
  if (Arrival::gI().JOIN_POS_CUR == Vec3(0)) Arrival::gI().stand(kBesideGate);
}

// The caller must have asked isKnown before, because the result of areaOf is dereferenced below
// without a test. The join comes by value, so its lists can be moved out of it.
void HouseScr::onJoin(Join join) {
  // This has to come first: it ends the arranging, which puts a selected thing down and reports
  // it, and that needs the old lists, the old grid and the old Area.
  clearAllData();
  Arrival::gI().begin(join.players, Vec3(0));
  ReconnectInfo& last = ReconnectInfo::gI();
  last.JoinHandler = Canvas::HOUSE_TYPE;
  HouseOnwer = last.JoinParkRoom = join.owner;
  nameOwer = last.JoinParkPass = join.name;
  Area = join.area;
  if (isInside()) MiniMapScr::gI().isFromMiniMap = false;
  // Area must be set by now, since initMap asks isInside. The grid gets its data in there, so the
  // footprints can only be entered after it.
  initMap(*areaOf(join));  // the old map goes, with what stood there

  listItem = std::move(join.items);
  listRoom = std::move(join.rooms);
  listTree = std::move(join.plots);
  // A join without rooms has nothing to paint and counts as covered. Otherwise updateHome tries
  // until setDataMapHouse reports success.
  isCovered_ = listRoom.empty();
  isScanned_ = false;
  for (const auto& plot : listTree) grid.setPosItemToMap(*plot);
  for (const auto& item : listItem) grid.setPosItemToMap(*item);
  addPlayers(join.players);
  if (Mirel::own()) {
    Mirel::own()->resetAction();
    Mirel::own()->tag.destroyCircleDance();
    Mirel::own()->tag.destroyCircleWaitRoom();
  }
  show();
  // Needs the new HouseOnwer and Area, which decide whether anything is requested and for which
  // side.
  getDataStore();
  if (!isInside()) comeIntoYard();
  DelayedActions::gI().startActionDelay();
}

// An area without a map of its own has nothing to wait for.
void HouseScr::initMap(const AreaInfo& area) {
  GameScr::gI().roomID = 0;  // a home is none
  grid.setData(area, isInside());
  // An id of 0 or below means no map to load: the waiting message ends at once, and the grid set
  // above is all that the area gets.
  if (area.getLoadMapIDNow() <= 0) return MsgPopup::gI().end();
  if (!MsgPopup::gI().isOpen) MsgPopup::gI().startWaiting();  // a message has ended it
  MapLoader::gI().loadMapHouse(area.getLoadMapIDNow(), area.getOutMapIDNow());
}

// Whoever flies in from nowhere stands where one arrives.
void HouseScr::addPlayers(const std::vector<PlayerJoin>& players) {
  // A height, not a distance: at y = 100 a player keeps his position, at y = 101 he gets
  // JOIN_POS_CUR.
  constexpr float kNowhere = 100;
  // Each player is copied, so the corrected position does not change the caller's list.
  for (PlayerJoin player : players) {
    if (player.record.position.y > kNowhere) player.record.position = Arrival::gI().JOIN_POS_CUR;
    GameScr::gI().onAnyJoin(player);
  }
}

void HouseScr::getDataStore() {
  if (!isOwner()) return;
  // Rooms need one request, the yard two: its products are kept apart from its things.
  FarmService& service = FarmService::gI();
  if (isInside()) return service.getStoreItemInSide();
  service.getStoreProduct();
  service.getStoreItemOutSide();
}

void HouseScr::leave() {
  if (ObjEditHousePopup) ObjEditHousePopup->setActive(false);
  clearAllData();
}

// Only the models go. The entries, their cells and their IDs stay, so updateItem can build them
// again.
void HouseScr::clearAllModelItem() {
  for (const auto& item : listItem) item->destroy();
  for (const auto& plot : listTree) plot->destroy();
}

void HouseScr::clearAllData() {
  // Before the lists are emptied: stopEdit puts the selected thing down, and currentHouseItem
  // would otherwise point to an item that is gone.
  arranging_.giveBack();
  clearAllModelItem();
  listItem.clear();
  listTree.clear();
  StableManager::gI().deleteAll();
  drag_.release();
}

void HouseScr::show() {
  IDmap = Area;
  BackgroundMusic::gI().isEnableMusic = true;
  if (CameraPlayer* const camera = CameraPlayer::gI()) {
    camera->setCamera(CameraPlayer::Type_Map);
    camera->canRotateCamera = true;
    camera->lockCamera = false;
  }
  MyScreen::show();
  setTopButton();
  BackgroundMusic::gI().randomMusic();
}

void HouseScr::InitUI() {
  MyScreen::InitUI();
  // The button belongs to the arranging alone, so its visibility follows the mode whenever the
  // interface is set up.
  btnBack.SetActive(isEditMode);
}

// --- What stands there

HouseItem* HouseScr::getHouseItem(int ID) const {
  // The ID is narrowed to the 16 bits that items have, so the caller must pass one that fits. If
  // two items shared an ID, the first would count.
  const auto found = std::ranges::find(listItem, int16_t(ID), [](const auto& each) { return each->ID; });
  return found == listItem.end() ? nullptr : found->get();
}

bool HouseScr::isSeatComing(int chair) const {
  // Seats of furniture are numbered from kSeatsOfFurniture upwards: the seat kSeatsOfFurniture +
  // 12 belongs to the item with ID 12.
  const HouseItem* const item = getHouseItem(chair - Load::kSeatsOfFurniture);
  // An item whose model has failed for good has its box and is no longer loading, so nobody goes
  // on waiting for its seat.
  return item && (!item->obj || item->isLoading());
}

CellFarm* HouseScr::getTree(int ID) const {
  const auto found = std::ranges::find(listTree, int16_t(ID), [](const auto& each) { return each->ID; });
  return found == listTree.end() ? nullptr : found->get();
}

void HouseScr::selectTree(CellFarm* tree) {
  // The old text goes first, also when the same plot is chosen again; it then gets a new one.
  if (currentTreeSelect) currentTreeSelect->RemoveTextTime();
  currentTreeSelect = tree;
  if (tree) tree->AddTextTime();
}

Vec2 HouseScr::getInfoWallRoom(int room) const {
  return room >= 0 && size_t(room) < listRoom.size() ? listRoom[size_t(room)] : Vec2(0);
}

// Seen from the camera, something else stands before it.
static bool isBehindThing(const HouseItem& item, Cell anchor) {
  constexpr float kMiddle = 8, kAround = 16;
  const Vec3 camera = Main::gI().camera->object().position();
  // The last cell of the footprint, counted from the anchor: with anchor (10, 4), 3 wide and 2
  // high, it is (12, 5). Halfway between the two lies the middle of the thing.
  const Cell last{anchor.x + item.dirW() - 1, anchor.y + item.dirH() - 1};
  const Vec3 at = (HouseGrid::toWorld(anchor) + HouseGrid::toWorld(last)) / 2.f + kUp * kMiddle;
  // The ray ends 16 before the middle, so that what stands close around the place does not count
  // as hiding it.
  return rayCast({camera, glm::normalize(at - camera)}, glm::distance(camera, at) - kAround,
                 layerMask(layers::Thing) | layerMask(layers::UsedThing))
      .has_value();
}

// Beside the own character, who would hide it: to his right or left as the camera sees him.
static std::optional<HouseGrid::Spot> placeBeside(const HouseGrid& grid, const HouseItem& item, Vec3 person) {
  constexpr float kBody = 0.09f;  // of the picture's height, to either side
  const Camera& camera = *Main::gI().camera;
  // The camera's right without its height, so that the steps to the side stay level however
  // steeply the camera looks down.
  const Vec3 side = normalized(camera.object().right() * Vec3(1, 0, 1));
  // Both coordinates are divided by the height, so they share one unit: y runs from 0 to 1, and x
  // to 1.78 in a window of 1920 by 1080. There kBody is about 97 pixels.
  const auto inPicture = [&](Vec3 at) { return Vec2(camera.toScreen(at)) / float(window().height()); };
  const float width = float(window().width()) / float(window().height());
  std::optional<HouseGrid::Spot> hidden;  // if nothing better is free
  // Near places come before far ones, and right before left; the first that is in view and not
  // hidden wins.
  for (const float away : {40.f, -40.f, 70.f, -70.f}) {
    const Cell wanted = HouseGrid::toCell(person + side * away);
    // The wanted cell should be the middle, so the anchor moves back by half the size, rounded
    // down: a thing 3 wide starts one cell before it.
    const Cell anchor{wanted.x - item.dirW() / 2, wanted.y - item.dirH() / 2};
    const auto spot = grid.findNearFreePos(item, anchor, false);
    if (!spot) continue;
    const Vec2 seen = inPicture(HouseGrid::toWorld(spot->cell));
    const bool isHidden = std::abs(seen.x - inPicture(person).x) < kBody;
    if (isHidden || seen.x < 0 || seen.x > width || seen.y < 0 || seen.y > 1) continue;
    if (!isBehindThing(item, spot->cell)) return spot;
    // Only the first covered place is kept, which is the one nearest to the person.
    if (!hidden) hidden = spot;
  }
  return hidden;
}

// Where the player is out of sight, the middle of the view counts, and where that leaves the home, he does.
std::optional<HouseGrid::Spot> HouseScr::getPosPutItem(const HouseItem& item) const {
  constexpr float kFar = 1000, kHangs = 22;
  const Vec2 middle{float(window().width()) / 2, float(window().height()) / 2};
  // Where no wall is found, a hanging thing goes through the same search as the others.
  if (item.kind == Footprint::Hangs)
    if (const auto wall = nearestWall(grid, item, Vec3(0, kHangs, 0), middle)) return wall;
  const Mirel* const own = Mirel::own();
  if (own)
    if (const auto beside = placeBeside(grid, item, own->GetPosition())) return beside;
  const auto hit = rayCast(Main::gI().camera->ray(middle), kFar);
  // With neither a hit nor an own character there is no point to search from, and the result is
  // empty.
  if (!hit && !own) return {};
  const Cell cell = HouseGrid::toCell(hit ? hit->point : own->GetPosition());
  const auto near = grid.findNearFreePos(item, cell, false);
  return near ? near : grid.findNearFreePos(item, cell, true);
}

void HouseScr::addItem(std::unique_ptr<HouseItem> item, Cell cell, int dir) {
  // The position comes before the grid, which enters the cells that the item has at that moment.
  item->setPosition(cell, dir);
  grid.setPosItemToMap(*item);
  listItem.push_back(std::move(item));
  itemsMoved();
}

void HouseScr::addTree(std::unique_ptr<CellFarm> tree, Cell cell, int dir) {
  // There is no itemsMoved here: scanItems makes the ways from listItem alone, and a new plot does
  // not change them.
  tree->setPosition(cell, dir);
  grid.setPosItemToMap(*tree);
  listTree.push_back(std::move(tree));
}

void HouseScr::take(HouseItem& item) {
  const int16_t chair = item.idChair;
  // Whoever sits there must stand up while the seat is still registered, because
  // resetSitChangeItem does nothing for a chair that it cannot find.
  resetSitChangeItem(chair);
  Load::gI().listChairs.erase(chair);
  // A selected thing left the grid when it was selected, so only its pointer is dropped. The
  // others still have cells to give back.
  if (&item == currentHouseItem)
    currentHouseItem = nullptr;
  else
    grid.clearPosItemOnMap(item);
  item.destroy();
  itemsMoved();
}

void HouseScr::removeItem(int ID) {
  HouseItem* const item = getHouseItem(ID);
  if (!item) return;
  // take needs the living item; the erasing after it frees it.
  take(*item);
  std::erase_if(listItem, [item](const auto& each) { return each.get() == item; });
}

void HouseScr::removeTree(int ID) {
  CellFarm* const tree = getTree(ID);
  if (!tree) return;
  take(*tree);
  std::erase_if(listTree, [tree](const auto& each) { return each.get() == tree; });
}

void HouseScr::onCover(int room, bool isFloor, int covering) {
  // An unknown room is ignored. Otherwise only the number is stored here, and the next updateHome
  // paints.
  if (room < 0 || size_t(room) >= listRoom.size()) return;
  (isFloor ? listRoom[size_t(room)].y : listRoom[size_t(room)].x) = float(covering);
  isCovered_ = false;
}

// The nearest place where nothing stands; none when that is there.
std::optional<Vec3> HouseScr::besideThings(Vec3 at) const {
  const Cell cell = HouseGrid::toCell(at);
  const auto free = grid.isTaken(cell) ? grid.findNearFreePos(Footprint(), cell, true) : std::nullopt;
  // The height of the given point is added to that of the cell, so whoever stands raised stays so.
  return free ? std::optional(HouseGrid::toWorld(free->cell) + Vec3(0, at.y, 0)) : std::nullopt;
}

// Where something has been put, nobody goes on standing in it.
void HouseScr::stepAside() const {
  Mirel* const own = Mirel::own();
  // Only someone who stands idle is moved. Who walks, sits or has no body yet is left alone.
  if (!own || !own->gameObj || own->action != Base::STAND || own->IDChair != -1) return;
  if (const auto free = besideThings(own->GetPosition())) own->PrepairMove(*free);
}

// One model after the other: the order of their seats is the same for everybody.
bool HouseScr::updateItem() {
  if (ARManager::gI().isLoadAR) return false;
  for (const auto& item : listItem) {
    // Has to be asked before update, which may bring the real model. startEdit could tag only what
    // was there then, so a model that comes during the arranging gets its tag here.
    const bool isNew = !item->obj || item->isLoading();
    item->update();
    if (isNew && isEditMode) item->setTag(true);
    // Ends the step at the first item still loading, so those behind it have to wait. An item with
    // an error does not hold them up.
    if (item->isLoading()) return false;
  }
  // Plots get their turn only when all furniture is through, and they do not affect the result.
  for (const auto& plot : listTree) plot->update();
  return true;
}

// What hangs at a wall is above those who pass.
void HouseScr::scanItems() {
  // The flag is set before the work, so a change reported during it leads to another scan in the
  // next step.
  if (std::exchange(isScanned_, true)) return;
  MapPath& ways = MapPath::gI();
  // The ways are built anew from the whole list, so items that have moved or gone leave nothing
  // behind.
  ways.clearItems();
  for (const auto& item : listItem)
    if (item->kind == Footprint::Stands) ways.SetItem(item->x, item->y, item->dirW(), item->dirH());
  stepAside();
}

void HouseScr::update() {
  // Nothing is painted, built or scanned until the map is there.
  if (MapLoader::gI().isWaiting()) return;
  MyScreen::update();
  updateHome();
  // Actions held back since onJoin run only when the other objects are loaded as well, and
  // updateHome takes that back as long as furniture is missing.
  if (Load::gI().isLoadAllDynamicObj) DelayedActions::gI().updateActionDelay();
}

void HouseScr::updateHome() {
  if (!isCovered_) isCovered_ = setDataMapHouse(listRoom);
  const bool isFurnished = updateItem();
  // Set in each step, so the loading of the other objects pauses again when new furniture arrives.
  DynamicObjects::gI().beginLoadDynamicObj = isFurnished;
  if (!isFurnished) Load::gI().isLoadAllDynamicObj = false;
  scanItems();
}

void HouseScr::updateKey() {
  MyScreen::updateKey();
  updateKeyListButton();
  updateKeyChatButton();
  // While arranging, a touch belongs to the furniture and does not reach Taps.
  if (isEditMode) return updateKeyEditMode();
  if (Canvas::gI().isPointerClick) selectTree(nullptr);  // unless that is what is tapped
  Taps::updateKey();
}

// --- Buttons

static const Hud::Buttons edit{{MyScreen::BT_EDIT_HOUSE, [] { HouseScr::gI().openChoice(); },
                                [] {
                                  // Asked without making the screen, since the button is also
                                  // judged where no home has been entered.
                                  const auto* const home = singleIfMade<HouseScr>();
                                  return home && home->IsCurrent();
                                }}};

// Visitors can only give something.
void HouseScr::openChoice() {
  if (!ObjEditHousePopup) return;
  BtnEditHouse.SetActive(isOwner());
  BtnFarmShop.SetActive(isOwner());
  BtnHouseShop.SetText(MyTT::cuahang);
  BtnEditHouse.SetText(MyTT::sapXep);
  BtnFarmShop.SetText(MyTT::khoDo);
  MenuMain::end();
  ObjEditHousePopup->setActive(true);
}

void HouseScr::openStorage() {
  // Asks for the current stock before the storage is looked at; for visitors this does nothing.
  getDataStore();
  if (ObjEditHousePopup) ObjEditHousePopup->setActive(false);
  StorageScr& storage = StorageScr::gI();
  if (storage.isEmpty()) return InfoPopup::gI().startOK(MyTT::kocodotrongruong);
  storage.startInventory();
}
