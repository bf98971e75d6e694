/*
 * Builds a character hidden, keeps it at its place on each update and shows it once its full model
 * is ready or the wait is over. The clothes it came in are noted as ids, to which undress returns
 * after anything tried on. Living figures stand in one shared list, where a player's id leads to
 * the one showing it.
 */
#include "client/world/Figure.h"

#include <algorithm>

#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/data/ItemPart.h"
#include "client/ui/Borrowed.h"
#include "client/world/MapLoader.h"
#include "client/world/borrow.h"
#include "engine/core/Loop.h"

using namespace engine;

namespace {
struct Figures {
  std::vector<Mirel*> all;
};
}  // namespace

Mirel* Figure::of(int32_t id) {
  const auto& all = single<Figures>().all;
  const auto found = std::ranges::find(all, id, &Mirel::ID);
  return found == all.end() ? nullptr : *found;
}

// The parts are made anew, so dressing the copy leaves the clothes of the other as they were; the
// same ID is what lets Figure::of find it.
std::unique_ptr<Mirel> Figure::copyOf(const Mirel& who) {
  auto copy = std::make_unique<Mirel>(who.ID, who.name);
  copy->gender = who.gender;
  for (const auto& part : who.clothes.listPart) {
    auto same = std::make_shared<SeriPart>(part->idPart, part->zOrder, part->sub_Cmd);
    same->particalUpgrade = part->particalUpgrade;
    copy->clothes.addSeriPlus(std::move(same));
  }
  copy->SetInfoCar(who.carInfo());
  return copy;
}

Figure::Figure(std::unique_ptr<Mirel> who, Vec3 place, int angle) : mirel_(std::move(who)), place_(place) {
  single<Figures>().all.push_back(mirel_.get());
  mirel_->position = place;
  mirel_->lookAngle = angle;
  mirel_->body.createBody(false);
  mirel_->body.hideModel();
  begun_ = loop().seconds();
  stepOut();
  mirel_->tag.showName(false);
  for (const auto& part : mirel_->clothes.listPart) own_.push_back(part->idPart);
  if (Mirel* const own = Mirel::own(); own && own->ID == mirel_->ID) own->tag.figure = *mirel_;
}

Figure::~Figure() {
  // The list holds bare pointers, so this one has to go before mirel_ is destroyed.
  if (auto* const figures = singleIfMade<Figures>()) std::erase(figures->all, mirel_.get());
  mirel_->removePlayer();
}

// The people of the world may be hidden.
void Figure::stepOut() {
  // Checked again on each update, so a model put under playerHold later is taken out as well.
  Object* const model = mirel_->gameObj.get();
  if (model && model->parent() == &Mirel::playerHold()) model->setParent(nullptr);
}

void Figure::update() {
  mirel_->update();
  stepOut();
  if (!isActing && mirel_->gameObj && mirel_->GetPosition() != place_) mirel_->setPosition(place_);
  constexpr double kLongest = 2;
  // Begun at second 10, it is shown by the first update after 12 even with the low model.
  const bool isReady = !mirel_->body.isShowLowModel() || loop().seconds() - begun_ > kLongest;
  if (isReady && !isShown()) mirel_->body.showModel();
}

bool Figure::isShown() const { return mirel_->isShowModel; }

void Figure::updateKey() { mirel_->updateRotateMirel(); }

void Figure::tryOn(const ItemPart& part) {
  // To put it on again would take it off.
  if (!mirel_->clothes.getSeriByID(part.ID)) mirel_->clothes.addNewSeriPart(part);
}

void Figure::admire(const ItemPart& part) {
  mirel_->playAction(Base::STAND);
  // A part just taken off is no longer worn, and the look for its zOrder is played instead of its
  // action.
  if (part.actionPart != 0 && mirel_->clothes.getSeriByID(part.ID))
    mirel_->playAction(part.actionPart);
  else
    mirel_->playActionLookClothes(part.zOrder);
}

void Figure::undress() { mirel_->clothes.SetListPart(own_); }

void Figure::dress(std::vector<int16_t> parts) {
  own_ = std::move(parts);
  undress();
}

// --- The stage

void borrowStage(Borrowed& by, CameraPlayer::Type type) {
  MapLoader::gI().loadMap(maps::kShops);
  borrowCamera(by, type);
  // GameScr::OnShow takes this lock off again.
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->lockCamera = true;
  turnSun(by, 190);
}
