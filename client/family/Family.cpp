/*
 * Places the spouse and the babies around the character of the open profile and keeps the camera
 * far enough away to see them. Requests mostly set flags; update() then carries them out step by
 * step, because models may take several steps to load. Babies are made on first need, keyed by
 * their id, and are kept while hidden. The first use registers clear(), which drops all figures
 * when the profile gives back what it borrowed. The main baby can also be shown without the
 * couple, for dressing it.
 */
#include "client/family/Family.h"

#include <algorithm>
#include <cmath>

#include "client/cars/CarObj.h"
#include "client/characters/Mirel.h"
#include "client/characters/whenBack.h"
#include "client/data/tables/PetTable.h"
#include "client/net/ParkService.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/social/ProfileScr.h"
#include "client/social/onSite.h"
#include "client/texts/pets.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "client/world/Figure.h"
#include "client/world/Load.h"
#include "engine/render/Camera.h"
#include "engine/ui/Rect.h"

using namespace engine;

static const At step(Moment::ScreenStep, [] {
  // Asks for an existing object only, so the steps don't create a family before something needs
  // one.
  if (auto* const family = singleIfMade<Family>()) family->update();
});

// Defined here, where Figure and Pet are complete: the header only declares them, and the
// unique_ptr members need the full types to delete them.
Family::Family() = default;
Family::~Family() = default;

static std::optional<Profile::Marriage>& marriage() { return ProfileScr::gI().profile.marriage; }
static Figure* player() { return ProfileScr::gI().figure.get(); }
// Turns an offset on the ground by the angle at which figures face the camera, so that a place
// keeps its side on the screen whichever way the camera looks.
static Vec3 asSeen(float right, float forward) {
  return fromEuler({0, float(towardsCamera()), 0}) * Vec3(right, 0, forward);
}

// The result points into listChild, so it must not be kept across changes to that list. It is null
// unless the own profile is open with its figure and a marriage, and the main baby is in the list.
static Profile::Child* mainBaby() {
  if (!ProfileScr::isOwn() || !player() || !marriage() || Mirel::own()->IDmainBaby == 0) return nullptr;
  auto& all = marriage()->listChild;
  const auto found = std::ranges::find(all, Mirel::own()->IDmainBaby, &Profile::Child::IDpet);
  return found == all.end() ? nullptr : &*found;
}

// --- The couple

void Family::showHideModelMarry(bool isShow) {
  // Asking twice for the same state does nothing, so the pose isn't started again and the figures
  // aren't reset twice.
  if (!player() || isShow == isShown_) return;
  isShown_ = isShow;
  if (isShow) {
    if (!marriage()) return;
    begin();
    // The spouse is made once and only deactivated on hiding, so showing the couple again reuses
    // the figure. A profile that is alone gets none, but its babies are still placed.
    if (!spouse_ && !ProfileScr::gI().profile.isAlone())
      spouse_ =
          std::make_unique<Figure>(makePerson(marriage()->idMarriedPlayer, marriage()->nameMarriedPlayer,
                                              marriage()->sexMarriedPlayer, marriage()->parts),
                                   player()->place(), towardsCamera());
    if (spouse_) {
      spouse_->mirel().gameObj->setActive(spouse_->isShown());
      pose();
    }
    if (player()->mirel().car) player()->mirel().car->hideCar();  // it would stand among them
    isLoadBaby_ = true;
    return;
  }
  for (Figure* each : {spouse_.get(), player()}) {
    if (!each) continue;
    each->isActing = false;
    each->mirel().SetNextAction(each->mirel().standAction, towardsCamera());
    each->mirel().playAction(each->mirel().standAction);
    each->mirel().setAngle(towardsCamera());
    each->mirel().setPosition(each->place());  // where the camera is to look
  }
  if (spouse_) spouse_->mirel().gameObj->setActive(false);
  for (const auto& [id, baby] : babies_) baby->showModel(false);
  // updateLoadBaby() may have hidden the pet to make room.
  if (PetManager::gI().petInfo) PetManager::gI().petInfo->showModel(true);
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->setCamera(CameraPlayer::Type_Profile);
}

// Clips for two are made for a girl who leads, and turn two boys round.
void Family::pose() {
  const int8_t own = player()->mirel().gender, other = spouse_->mirel().gender;
  Figure *leader = player(), *partner = spouse_.get();
  int angle = towardsCamera();
  // A girl as spouse leads, otherwise the player does. Two of the same gender are turned by half a
  // circle: with 30 towards the camera the leader gets -150 and the partner 30.
  if (other == Base::GIRL) {
    std::swap(leader, partner);
    if (own == Base::GIRL) angle -= 180;
  } else if (own == Base::BOY && other == Base::BOY) {
    angle -= 180;
  }
  // Asked before the action starts: a spouse who isn't shown yet gets the model hidden again after
  // it.
  const bool isDressed = spouse_->isShown();
  for (Figure* each : {leader, partner}) {
    each->isActing = true;
    each->mirel().forceMove = true;  // nobody sees them walk there
  }
  // The leader takes the player's place, even when that is the spouse; the player then stands at
  // the spot in front.
  const Vec3 at = player()->place();
  // Straight before each other, whoever of the world stands there: those are hidden.
  const Vec3 before = at + fromEuler({0, float(angle), 0}) * Vec3(0, 0, Mirel::disInteract);
  leader->mirel().SetActionWith(marriage()->coupleAction, partner->mirel(), at, angle, before, angle + 180);
  if (!isDressed) spouse_->mirel().body.hideModel();
}

// Counts the same children that updateLoadBaby() gives a place, so the camera makes room for just
// those.
static auto countBabies(const Profile::Marriage& marriage) {
  return std::ranges::count_if(marriage.listChild, [](const auto& each) { return each.typeStatus > 0; });
}

// So far that all of them fit beside the panel.
float Family::distanceTo(const Profile& profile) {
  constexpr float kCouple = 30, kWithBabies = 42, kWithMany = 62, kPanelAndTabs = 1016, kHalfScreen = 540,
                  kHigh = 58;
  const Object* const layer = Main::gI().panelGeneral.get();
  if (!profile.marriage || !layer || !Main::gI().camera) return CameraPlayer::kFromFigure;
  const float free = layer->rect()->size().x - kPanelAndTabs;
  // World units per unit of screen height at distance 1. Dividing the wanted units per screen unit
  // by it gives the distance.
  const float unitsHigh = std::tan(glm::radians(Main::gI().camera->fieldOfView / 2)) / kHalfScreen;
  const auto babies = countBabies(*profile.marriage);
  const float wide = babies == 0 ? kCouple : babies <= 2 ? kWithBabies : kWithMany;
  // The stricter of width and height decides. On a layer 1920 wide, 904 are free: three babies
  // need 62 / 904 = 0.069, more than the 58 / 1080 = 0.054 for the height, so at a field of view
  // of 60 degrees the distance is about 64. Without babies 30 / 904 = 0.033 is less, and the
  // height gives about 50.
  return std::max(wide / free, kHigh / (2 * kHalfScreen)) / unitsHigh;
}

void Family::frameThem() const {
  constexpr float kMiddle = 16, kDown = 18;
  CameraPlayer* const camera = CameraPlayer::gI();
  if (!camera || !marriage()) return;
  camera->standBack(player()->place() + kUp * kMiddle, distanceTo(ProfileScr::gI().profile),
                    countBabies(*marriage()) == 0 ? 0 : kDown);
}

void Family::update() {
  if (!player()) return;
  // Done anew each step, so the distance follows when babies are added or the layer changes its
  // width.
  if (isShown_) frameThem();
  if (isShown_ && spouse_) spouse_->update();
  if (isShown_ && isLoadBaby_) updateLoadBaby();
  // Doesn't depend on isShown_, since the main baby also comes when the couple is hidden. The flag
  // stays set until place() has finished, which repeats the attempt each step.
  if (const Profile::Child* const child = isMainBabyComing_ ? mainBaby() : nullptr)
    isMainBabyComing_ = !place(*child, player()->place() + asSeen(-10, -20), true);
  for (const auto& [id, baby] : babies_) {
    baby->clothes.updateLoadClothes();
    baby->updateAction();
  }
}

// Until the profile closes.
void Family::begin() {
  // Only the first call after a clear() registers the callback; showing, hiding and dressing may
  // all come here repeatedly.
  if (std::exchange(hasBegun_, true)) return;
  ProfileScr::gI().borrowed.onReturn([] { Family::gI().clear(); });
}

// Deletes the pets, so pointers from getBaby() are invalid afterwards.
void Family::clear() {
  hasBegun_ = false;
  isShown_ = isLoadBaby_ = isMainBabyComing_ = false;
  babies_.clear();
  spouse_.reset();
}

// --- The babies

Pet* Family::getBaby(int16_t IDpet) const {
  const auto known = babies_.find(IDpet);
  return known == babies_.end() ? nullptr : known->second.get();
}

std::string Family::infoBaby(int16_t part) const {
  if (!marriage()) return "";
  for (const Profile::Child& each : marriage()->listChild) {
    const Pet* const baby = getBaby(each.IDpet);  // may have changed by now
    // A baby that has been made is asked for its present clothes; the list from the profile counts
    // only for one that hasn't.
    const bool wears = baby ? std::ranges::count(baby->clothes.listPart, part, &SeriPart::idPart) > 0
                            : std::ranges::count(each.parts, part, &std::pair<int16_t, int32_t>::first) > 0;
    if (wears) return each.name;
  }
  return "";
}

static std::vector<SeriPartPtr> wornBy(const Profile::Child& child) {
  std::vector<SeriPartPtr> parts;
  for (const auto& [id, owner] : child.parts) {
    parts.push_back(std::make_shared<SeriPart>(id));
    parts.back()->idOwner = owner;
  }
  return parts;
}

// Also refills a pet that exists, so that evolve() changes it in place and its address stays the
// same.
static void fill(Pet& baby, const Profile::Child& child) {
  baby.deleteData();
  baby.IDinfo = child.IDinfo;
  baby.name = child.name;
  baby.size = child.size;
  if (const auto info = baby.info())
    baby.type = info->type;  // it says what fits, also before there is a model
  baby.clothes.setParts(wornBy(child));
}

// The data of the child is used only when the pet is made. A known pet keeps its present clothes,
// and news has to go through fill() or the pet itself.
Pet& Family::babyOf(const Profile::Child& child) {
  auto& baby = babies_[child.IDpet];
  if (!baby) {
    baby = std::make_unique<Pet>(child.IDPlayer, child.IDpet);
    fill(*baby, child);
  }
  return *baby;
}

// In the order in which the server tells them. A seventh stays where it appears.
void Family::updateLoadBaby() {
  // Pairs of right and forward for asSeen(), forward being towards the camera.
  static constexpr Vec2 kPlaces[]{{10, 17}, {-10, 17}, {-20, -7}, {22, -7}, {10, -14}, {-10, -14}};
  isLoadBaby_ = false;
  if (!marriage()) return;
  size_t slot = 0;
  for (const Profile::Child& each : marriage()->listChild) {
    if (each.typeStatus <= 0) continue;
    const Vec2 at = slot < std::size(kPlaces) ? kPlaces[slot] : Vec2(0);
    isLoadBaby_ = !place(each, player()->place() + asSeen(at.x, at.y), slot < std::size(kPlaces));
    // Babies come one after another: if the second is still loading, the third isn't begun, and
    // the next step starts again from the first, which is merely placed once more. The pet is
    // dealt with only after the last.
    if (isLoadBaby_) return;
    ++slot;
  }
  Pet* const pet = PetManager::gI().petInfo.get();
  // Counts the whole list, also children without a place of their own.
  const bool isBeforeThem = Main::isShortScreen() || marriage()->listChild.size() >= 2;
  if (pet && isBeforeThem) pet->showModel(false);
}

// True ends the waiting: the baby stands there, or its model can't be loaded at all. With isMoved
// false, the place serves only as the start for loading.
bool Family::place(const Profile::Child& child, Vec3 at, bool isMoved) {
  Pet& baby = babyOf(child);
  if (!baby.gameObj) {
    baby.position = at;
    baby.loadModel();
  }
  if (!baby.gameObj) return baby.cannotLoad();  // the others needn't wait for it
  baby.gameObj->setParent(nullptr);             // the babies of the world are hidden
  baby.showModel(true);
  if (isMoved) baby.setPosition(Load::RayCastToY(at));
  baby.setAngle(towardsCamera());
  if (Object* const tag = baby.gameObj->find("name")) tag->setActive(false);  // the panel tells it
  // Once only: 0 means that no baby is to sparkle.
  if (evolved_ == child.IDpet) baby.createParticle(), evolved_ = 0;
  return true;
}

void Family::ChangeBaby(const Profile::Child& child) {
  constexpr int16_t kGlad = 1003;
  // Has update() place the babies again while the couple shows, which also makes one that wasn't
  // there yet.
  isLoadBaby_ = true;
  Pet* const baby = getBaby(child.IDpet);
  if (!baby) return;
  baby->setOwner(child.IDPlayer);
  if (baby->isMine()) baby->playAction(kGlad);
}

void Family::evolve(const Profile::Child& child) {
  // A baby not made yet needs no refill, as babyOf() will make it from the new data.
  if (Pet* const baby = getBaby(child.IDpet)) fill(*baby, child);
  isLoadBaby_ = true;
  evolved_ = isShown_ ? child.IDpet : int16_t(0);
}

// --- The main baby

static void tellClothes(const Pet& baby, Profile::Child& child) {
  std::vector<ParkService::OwnedPart> parts;
  child.parts.clear();
  for (const auto& each : baby.clothes.listPart) {
    parts.push_back({each->idPart, each->idOwner});
    child.parts.emplace_back(each->idPart, each->idOwner);
  }
  // Holds copies of the id and the parts, so the sending doesn't depend on a pet that clear() may
  // delete. The child's own list was updated above, to agree with what is sent.
  tellUntilHeard([id = baby.IDpet, parts] { ParkService::gI().requestMarriedChangeClothesBaby(id, parts); });
}

void Family::ShowHideBabyMainChar(bool isShow) {
  Profile::Child* const child = mainBaby();
  if (!child) return;
  Pet& baby = babyOf(*child);
  const auto info = baby.info();
  begin();
  // Showing only sets the flag, and update() does the rest. A baby without info or of a type below
  // kFirstDressed is treated as if it were to be hidden.
  isMainBabyComing_ = isShow && info && info->type >= Pet::kFirstDressed;
  if (isMainBabyComing_) {
    PetManager::gI().clearPetShowInfo();  // it takes the place of the pet
    return;
  }
  baby.showModel(false);
  // Taking the flag back with the question tells each change of clothes once, however often the
  // baby is hidden.
  if (std::exchange(baby.clothes.isChangeClothesBaby, false)) tellClothes(baby, *child);
}

void Family::changeClothesBabyMainChar(int16_t idpart, int32_t idOwner) {
  Profile::Child* const child = mainBaby();
  if (!child) return addQuickMsgNow(MyTT::forBabies);
  Pet& baby = babyOf(*child);
  // Brings the baby out if it can't be seen. The part is added at once all the same, without
  // waiting for the model.
  if (!baby.gameObj || !baby.gameObj->active()) ShowHideBabyMainChar(true);
  baby.clothes.addPart(idpart, idOwner);
}
