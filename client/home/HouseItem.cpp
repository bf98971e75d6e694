/*
 * Gives an object of a home its model, seats and place, and lets it be moved while it is selected.
 * update loads the model, with a box in its place until it has come; rotate and place put either
 * on the cells of HouseGrid. Selecting saves place and direction, setTempPosition tries cells, and
 * checkStateCurrentPos turns the grid's answer into Placeable or NotPlaceable; deselecting keeps
 * the last cell or goes back. A covering also shows itself in the room of the tried cell. This
 * code asks the grid but sets no marks in it.
 */
#include "client/home/HouseItem.h"

#include <algorithm>
#include <array>
#include <string_view>

#include "client/base/layers.h"
#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/assetIds.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/home/HouseScr.h"
#include "client/texts/home.h"
#include "client/world/ChairObj.h"
#include "client/world/Load.h"
#include "client/world/giveWay.h"
#include "client/world/houseLooks.h"
#include "engine/animation/Animation.h"
#include "engine/render/Renderer.h"

using namespace engine;

static constexpr int kWallHung = HouseItem::TYPE_WALL;
static constexpr std::string_view kLamplit = "DayNight";

HouseItem::HouseItem(int16_t ID, int16_t IDInfo, int8_t KindInOut)
    : ID(ID), IDInfo(IDInfo), KindInOut(KindInOut) {
  readInfo();
}
HouseItem::~HouseItem() = default;

void HouseItem::readInfo() {
  if (isPlot()) {
    name = MyTT::odat;
    IDIcon = IDModel = assetIds::kPlot;
    return;
  }
  const auto info = GameData::gI().houseItems->getHouseItemInfo(IDInfo, KindInOut);
  if (!info) return;
  name = info->name;
  IDIcon = info->IDIcon;
  IDModel = info->IDModel;
  // Copied one by one, as cell and direction are this object's own and footprintOf knows neither.
  const Footprint like = footprintOf(*info);
  w = like.w;
  h = like.h;
  kind = like.kind;
  type = info->type;
  tab = info->tab;
  actionInteract = info->action;
}

// --- Its model

// Plots have numbers of their own.
static Object& holdOf(bool isPlot) {
  struct Hold {
    Ref<Object> items, plots;
  };
  Hold& hold = single<Hold>();
  Ref<Object>& all = isPlot ? hold.plots : hold.items;
  if (!all) all = Object::make(isPlot ? "CellFarmItems" : "HouseItems");
  return *all;
}

Object& HouseItem::plotHold() { return holdOf(true); }

void HouseItem::update() {
  if (tab == HouseItemInfo::STABLE_FOOD) return;
  if (!obj || isLoading()) loadObj();
  if (kind == Covers && temp_) previewCovering(*temp_);  // until its picture has come
  updateSelectShadow();
}

void HouseItem::loadObj() {
  if (!asset_) {
    // A covering stands there as a bucket; its IDModel is what cover gets for the room.
    const int model = kind == Covers ? assetIds::kPaintBucket : IDModel;
    asset_ = AssetManager::gI().GetAsset(AssetKind::HouseModel, model, true);
  }
  if (const TemplatePtr model = asset_->HasData() ? asset_->GetAsset() : nullptr) return makeModel(model);
  if (!obj) showBox();
  error = asset_->error;
  if (error && obj) addChair();
}

void HouseItem::showBox() {
  isLoadBasicModel = true;
  obj = instantiate("model/itemHouseBasic", &holdOf(isPlot()));
  if (!obj) return;
  obj->name = "box_" + std::to_string(ID);
  if (isPlot()) setTag(false);
  // These are the sizes at direction 0, not the turned ones, as rotate turns the box afterwards.
  obj->setLocalScale({float(w), 1, float(h)});
  rotate(direction);
  place({x, y});
}

void HouseItem::makeModel(const TemplatePtr& model) {
  if (obj) obj->destroy();
  // The order matters: addChair below gives no seats while this flag is set, and it passes on the
  // tag that setTag has chosen.
  isLoadBasicModel = false;
  obj = instantiate(*model, &holdOf(isPlot()));
  // Has to come before the highlight, which replaces the "Diffuse" shader that is looked for.
  takeLamplight(*obj);
  obj->name = std::to_string(ID);
  setTag(false);
  if (Object* const food = tab == HouseItemInfo::STABLE ? obj->find("food") : nullptr) food->setActive(false);
  addChair();
  obj->layer = type == TYPE_ACTION || type == TYPE_INTERTRACT ? layers::UsedThing : layers::Thing;
  rotate(direction);
  place(cell());
  if (kind == Hangs) hangUp();
  // It may have been selected while it was still a box; the new model then has to take over the
  // highlight.
  state_ == NotSelected ? letItGiveWay() : highlight(true, true);
}

// It goes with its wall, also while it is selected. Walls let the sun in: its shadow would lie far away on
// the floor, and go with it.
void HouseItem::hangUp() {
  giveWayWithWall(*obj, HouseGrid::wCell / 2.f);
  for (Renderer* each : obj->getBelow<Renderer>()) each->shadows = false;
}

void HouseItem::letItGiveWay() {
  if (kind != Hangs) giveWay(*obj);
}

// By night a yard has one look for all that its lamps light. What stands there takes it, too.
void HouseItem::takeLamplight(const Object& model) {
  const auto has = [](const Renderer* each, std::string_view shader) {
    const MaterialPtr look = each->sharedMaterial();
    return look && look->shader() == shader && look->number("_Faded") == 0;  // some may give way just now
  };
  const auto& map = Load::gI().mapObject;
  if (!map) return;
  const std::vector<Renderer*> yard = map->getBelow<Renderer>();
  const auto lamplit = std::ranges::find_if(yard, [&](auto* each) { return has(each, kLamplit); });
  if (lamplit == yard.end()) return;
  for (Renderer* each : model.getBelow<Renderer>())
    if (has(each, "Diffuse")) each->setMaterials({(*lamplit)->sharedMaterial()});
}

// Whoever sits on something that swings stays when it is made anew.
static void getOff(const Object& seat) {
  for (Mirel* each : Load::gI().everybody())
    if (each->gameObj && each->gameObj->isBelow(seat)) each->SetParentObj(nullptr);
}

void HouseItem::destroy() {
  resetRoom();
  if (obj) getOff(*obj);
  if (obj) obj->destroy();
  isLoadBasicModel = false;
  state_ = NotSelected;
}

void HouseItem::setTag(bool isEditMode) {
  if (!obj) return;
  static constexpr std::array<const char*, 12> kTags{"houseItem", "ghe1",       "ghe2",      "ghe3",
                                                     "ghebar",    "giuong1",    "giuong2",   "wc",
                                                     "shower1",   "ActionItem", "houseItem", "Interact"};
  // While editing, neither the type nor the stable's tab counts, so whatever isn't a plot has the
  // same tag. A type beyond the table leaves the tag as it was.
  if (isPlot())
    obj->tag = "treeItem";
  else if (isEditMode || type == 0 || type == kWallHung)
    obj->tag = "houseItem";
  else if (tab == HouseItemInfo::STABLE)
    obj->tag = "stableItem";
  else if (size_t(type) < kTags.size())
    obj->tag = kTags[size_t(type)];
}

// --- Seats

void HouseItem::addChair() {
  struct Seats {
    int count;
    int16_t action;
  };
  static constexpr Seats kSeats[]{{0, 0},
                                  {1, Base::SIT},
                                  {2, Base::SIT},
                                  {3, Base::SIT},
                                  {1, Base::GHE_CAO},
                                  {1, Base::NAM_GIUONG},
                                  {2, Base::NAM_GIUONG}};
  if (ID < 0 || type == 0 || type == TYPE_WC || type == TYPE_SHOWER1 || type == kWallHung) return;
  // Type 4 has one seat with GHE_CAO, type 6 two with NAM_GIUONG; a type beyond the table gets one
  // with SIT.
  Seats seats = size_t(type) < std::size(kSeats) ? kSeats[type] : Seats{1, Base::SIT};
  if (type == TYPE_ACTION || type == TYPE_INTERTRACT || obj->find("AnimObj/posS0")) {
    if (auto* const clips = obj->get<Animation>()) clips->stop();
    if (actionInteract > 0) seats.action = actionInteract;
  }
  if (isLoadBasicModel) seats.count = 0;  // nobody can sit on the box
  idChair = int16_t(Load::kSeatsOfFurniture + ID);
  Load::gI().addChair(idChair, seats.count, obj->tag, seats.action, w, *obj).isActionItem =
      type == TYPE_ACTION;
}

// --- Where it is

void HouseItem::place(Cell anchor) {
  constexpr float kAbove = 0.1f;
  if (!obj) return;
  const Vec3 at = HouseGrid::toWorld(pivot(anchor)) + Vec3(0, kAbove, 0);
  obj->setPosition(Load::RayCastToY(at));
}

void HouseItem::setPosition(Cell cell) {
  x = cell.x;
  y = cell.y;
  place(cell);
}

void HouseItem::setPosition(Cell cell, int dir) {
  rotate(dir);
  setPosition(cell);
}

void HouseItem::rotate(int dir) {
  // A negative direction, such as the -1 of a Spot, keeps the present one.
  if (dir < 0) return;
  // Past 3 it starts again at 0, so rotate(direction + 1) goes round. Without a model the
  // direction is still kept, for when one is made.
  direction = dir <= 3 ? dir : 0;
  if (obj) obj->setLocalEuler({0, 90.f * float(direction), 0});
  place(cell());  // it turns about another cell than its first one
}

// --- While it is selected

void HouseItem::setState(State state) {
  if (!obj || state == state_) return;
  if (state_ == NotSelected) {
    save_ = {{x, y}, direction};
    temp_.reset();
    // Must be set before the check below, which returns at NotSelected. The check calls setState
    // again: asked for Placeable where the object doesn't fit, this ends in NotPlaceable and red.
    state_ = state;
    if (kind != Hangs) stayInTheWay(*obj);  // it stays as it looks then
    highlight(true, true);
    return checkStateCurrentPos();
  }
  if (state == NotSelected) checkTempPosition();
  state_ = state;
  highlight(state != NotSelected, true);
  if (state == NotSelected) letItGiveWay();
}

void HouseItem::setTempPosition(Cell cell) {
  if (temp_ == cell) return;
  temp_ = cell;
  if (kind == Covers) previewCovering(cell);
  checkStateCurrentPos();
  // Comes after the check, which may have turned the object and so moved its pivot. x and y stay
  // as they are until it is deselected.
  place(cell);
}

// What hangs turns to a wall that is there.
void HouseItem::checkStateCurrentPos() {
  if (!obj || state_ == NotSelected) return;
  const HouseGrid& grid = HouseScr::gI().grid;
  const Cell cell = this->cell();
  bool fits = grid.checkCanPutItem(*this, cell);
  // Four turns end where they began, so what fits in no direction keeps its own: from 2 to 3, 0, 1
  // and 2 again.
  for (int turn = 0; turn < 4 && !fits && kind != Stands; ++turn) {
    rotate(direction + 1);
    fits = grid.checkCanPutItem(*this, cell);
  }
  setState(fits ? Placeable : NotPlaceable);
}

void HouseItem::checkTempPosition() {
  const Cell cell = this->cell();
  // If the tried cell will do, it becomes x and y, with the direction that the object has by now;
  // otherwise both saved values come back.
  if (HouseScr::gI().grid.checkCanPutItem(*this, cell))
    setPosition(cell);
  else if (save_)
    setPosition(save_->cell, save_->direction);
  temp_.reset();
  save_.reset();
}

// --- How that looks

// Its own materials change the shader and keep their pictures. The blinking touches only the first one.
void HouseItem::highlight(bool isOn, bool isWhole) {
  static constexpr std::array<std::string_view, 4> kLooks{"Mirel/DefaultNoLight", "Mirel/MirelTreeNoLight",
                                                          "Diffuse", kLamplit};
  constexpr const char *kHighlight = "Mirel/EffectLight", *kBefore = "_Before";
  const Color chosen{0.5f, 0.5f, 0.5f, 0.8f}, wrong{1, 0, 0, 0.8f};
  for (Renderer* each : obj->getBelow<Renderer>()) {
    const size_t count = isWhole ? each->sharedMaterials().size() : 1;
    for (size_t i = 0; i < count; ++i) {
      Material* const material = each->material(i);
      if (!material) continue;
      const std::string& shader = material->shader();
      const auto look = std::ranges::find(kLooks, shader);
      // Other shaders are left alone, as they have no index to bring them back by.
      if (look == kLooks.end() && shader != kHighlight) continue;
      if (isOn) {
        // What is lit already has kHighlight and skips this, so the index isn't lost: "Diffuse" is
        // stored as 2 and comes back as kLooks.at(2).
        if (look != kLooks.end()) material->set(kBefore, float(look - kLooks.begin()));
        material->setShader(kHighlight);
        material->set("_Color", state_ == NotPlaceable ? wrong : chosen);
      } else if (shader == kHighlight) {
        material->setShader(kLooks.at(size_t(material->number(kBefore))));
        material->set("_Color", Color(1));
      }
    }
  }
}

// One that is selected and can stay blinks: 20 steps on, 21 off.
void HouseItem::updateSelectShadow() {
  constexpr int kOff = 19, kOn = 40;
  if (state_ != Placeable || !obj) {
    timeChangeShadow_ = -1;
    return;
  }
  // It starts at -1, which lights the object. Reading 19 turns the light off after 20 steps;
  // reading 40 lights it again and sets 0, so that this call is the first of the next 20.
  const int before = timeChangeShadow_++;
  if (before == kOff) highlight(false, false);
  if (before == -1 || before >= kOn) highlight(true, false);
  if (before >= kOn) timeChangeShadow_ = 0;
}

// --- Coverings

void HouseItem::previewCovering(Cell cell) {
  const HouseScr& home = HouseScr::gI();
  const int room = home.grid.checkCurrentRoomSelect(cell);
  if (room == curRoomSelect_) return;
  resetRoom();
  if (room < 0) return;
  // Remembered once cover succeeds. Until then the next update gets past the comparison above and
  // tries the same room again.
  if (cover(room, IDModel)) curRoomSelect_ = room;
}

bool HouseItem::cover(int room, int covering) const {
  return tab == HouseItemInfo::TUONG ? coverWalls(room, covering) : coverFloor(room, covering);
}

void HouseItem::resetRoom() {
  if (curRoomSelect_ < 0) return;
  const Vec2 own = HouseScr::gI().getInfoWallRoom(curRoomSelect_);
  // The room is forgotten in the same step, so a second reset does nothing. own.x belongs to the
  // walls, own.y to the floor.
  cover(std::exchange(curRoomSelect_, -1), int(tab == HouseItemInfo::TUONG ? own.x : own.y));
}
