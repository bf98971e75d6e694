/*
 * Keeps the houses of the street and puts their models on its map as these arrive. Messages from
 * the server are read into NhaPho records, from which TownStreet makes a Site each, with one Part
 * for the house and one for each piece outside it. Any change clears isLoadVitri_, and update()
 * then tries all sites in each step until none has anything left to wait for. Taps go the other
 * way, from an object on the map back to the house or the number of the site.
 */
#include "client/town/TownStreet.h"

#include <algorithm>

#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/data/assetIds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/shop/ShopToolKit.h"
#include "client/texts/town.h"
#include "client/town/kinds.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/Taps.h"
#include "client/world/freePlace.h"
#include "engine/render/WorldText.h"

using namespace engine;

static const At step(Moment::ScreenStep, [] {
  if (GameScr::gI().roomID == maps::kTownHouses && GameScr::gI().IsCurrent()) TownStreet::gI().update();
});
// The flag outlives the map, so it is cleared on leaving; otherwise update() would take the next
// map of the street for finished.
static const At left(Moment::PlaceLeft, [] { TownStreet::gI().rebuild(); });

// --- Building

TownStreet::Site::Site(NhaPho what)
    : house(std::move(what)),
      nha(house.userid == NhaPho::kForSale ? Part(assetIds::kSiteForSale, "MuaNhaPoint")
                                           : Part(house.idmodel, "Model " + std::to_string(house.idmodel))) {
  // This reads `house`, since `what` has been moved from. `house` is also declared before `nha`,
  // whose choice of model needs it filled.
  for (const NhaPho::NgoaiThat& each : house.listNgoaiThat)
    ngoaiThat.emplace_back(each.iditem, "Model ngoai that " + std::to_string(each.iditem));
}

// Can be called in every step: what is built stays, and what is missing is tried again.
bool TownStreet::Part::build(Object& parent, bool isAlone) {
  if (object) return true;
  // The model is asked for once; later calls find the asset kept here and only look whether its
  // template has come.
  if (!asset) asset = AssetManager::gI().GetAsset(AssetKind::HouseModel, model, true);
  const TemplatePtr made = asset->GetAsset();
  // Without a template an error means that none will come, which counts as finished; without an
  // error the answer is false and the next step tries again.
  if (!made) return asset->error;
  // Only the house clears its parent, the site. The pieces outside share the house as their parent
  // and would remove its own parts and each other.
  if (isAlone) parent.destroyChildren();
  object = instantiate(*made, &parent);
  object->name = name;
  return true;
}

// An owned house stands at its slot, one for sale at its place in the list: with index 2, a house
// of slot 5 goes to "vitrinha/5", but a site for sale to "vitrinha/2".
bool TownStreet::Site::build(const Object& map, size_t index) {
  const bool isOwned = house.userid != NhaPho::kForSale;
  Object* const site = map.find("vitrinha/" + std::to_string(isOwned ? house.slot : index));
  // A site that the map lacks counts as finished, or update() would go on trying in every step.
  if (!site) return true;
  // Noted before the house is built, so that the plate is written once, in the step in which the
  // house appears.
  const bool isNew = !nha.object;
  if (!nha.build(*site, true)) return false;
  if (!nha.object) return true;  // it stays as it was
  Object* const plate = nha.object->find("bangten");
  if (auto* const text = isNew && plate ? plate->get<WorldText>() : nullptr) text->setText(house.bangten);
  bool isDone = true;
  // `&=` calls build() for every piece, even after one that still waits; `&&` would hold up the
  // later ones.
  for (Part& each : ngoaiThat) isDone &= each.build(*nha.object, false);
  return isDone;
}

void TownStreet::update() {
  const auto& map = Load::gI().mapObject;
  // Without a map the flag stays false, and the next step looks again.
  if (isLoadVitri_ || !map) return;
  // Starts from true, and any site that still waits turns it false; an empty list is finished at
  // once.
  isLoadVitri_ = true;
  for (size_t i = 0; i < listNhaPho_.size(); ++i) isLoadVitri_ &= listNhaPho_[i].build(*map, i);
}

// --- What the server tells

void TownStreet::setList(std::vector<NhaPho> houses) {
  listNhaPho_.clear();
  for (NhaPho& each : houses) listNhaPho_.emplace_back(std::move(each));
  rebuild();
}

// Of an owner who had none, it stands where a site was for sale.
void TownStreet::change(NhaPho house) {
  auto old = std::ranges::find(listNhaPho_, house.userid, [](const Site& each) { return each.house.userid; });
  // The slot comes from the message and is checked against the list first: in a list of 4 sites,
  // slot 4 finds nothing.
  if (old == listNhaPho_.end() && house.slot < listNhaPho_.size() &&
      listNhaPho_[house.slot].house.userid == NhaPho::kForSale)
    old = listNhaPho_.begin() + house.slot;
  // A house that fits neither an owner nor a site for sale is dropped.
  if (old == listNhaPho_.end()) return;
  *old = Site(std::move(house));
  rebuild();
}

// A tap may hit any object below the house, so the search goes by descent; sites whose house is
// not built yet are passed over. The pointer leads into the list and holds only until setList() or
// change() replaces the entry.
const NhaPho* TownStreet::houseWith(const Object& part) const {
  const auto found = std::ranges::find_if(
      listNhaPho_, [&](const Site& each) { return each.nha.object && part.isBelow(*each.nha.object); });
  return found == listNhaPho_.end() ? nullptr : &found->house;
}

namespace {

NhaPho readHouse(myReader& in) {
  NhaPho house;
  house.userid = in.ReadInt();
  // For a site for sale the message holds nothing but this number; reading on would take bytes of
  // the next house.
  if (house.userid == NhaPho::kForSale) return house;
  house.slot = in.ReadByte();
  house.bangten = in.ReadUTF();
  house.idmodel = in.ReadShort();
  house.listNgoaiThat.resize(in.ReadByte());
  for (NhaPho::NgoaiThat& each : house.listNgoaiThat) {
    each.vitri = in.ReadByte();
    each.iditem = in.ReadShort();
  }
  return house;
}

struct Street {
  explicit Street(myReader& in) {
    for (int left = in.ReadByte(); left > 0; --left) houses.push_back(readHouse(in));
    // One more byte follows the houses; it is read and not used.
    in.ReadByte();
  }
  void apply() { TownStreet::gI().setList(std::move(houses)); }
  std::vector<NhaPho> houses;
};

struct OneHouse {
  // The comma takes one unused byte off the message before the house is read.
  explicit OneHouse(myReader& in) : house((in.ReadByte(), readHouse(in))) {}
  void apply() {
    const bool isBought = Canvas::gI().mirel && house.userid == Canvas::gI().mirel->ID;
    // The shop is left first when the house is the own player's, then the street takes the new
    // house.
    if (isBought && ShopToolKit::gI().IsCurrent()) ShopToolKit::gI().goBack();
    TownStreet::gI().change(std::move(house));
  }
  NhaPho house;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::NHAPHO, townHouseKinds::All, reads<Street>},
                                      {Cmd_Message::NHAPHO, townHouseKinds::Changed, reads<OneHouse>}};

// --- What one taps

// Nobody goes into them.
void lookAt(const Taps::Tapped& front) {
  Mirel& own = *Mirel::own();
  const NhaPho* const house = TownStreet::gI().houseWith(front.object);
  const Object* const before = front.object.find("posJoin");
  if (!house || !before) return;
  const Vec3 goal = freePlace(before->position(), own);
  own.PrepairMove(goal);
  Load::gI().ShowBlueIcon(goal);
  const std::string whose = house->userid == own.ID ? MyTT::yourTownHouse : MyTT::houseOf + house->bangten;
  addQuickMsg(whose + MyTT::seenFromTheStreet);
}
const Taps::ByTag fronts{{"nhaPho", lookAt}};

// For sale: the sign hangs at its site.

const Taps::ByTag signs{{"muaNhaPho", [](const Taps::Tapped& sign) {
                           const Object* const site = sign.object.parent();
                           if (!site) return;
                           // The name of a site is its number, the same that Site::build() looks
                           // up below "vitrinha": "3" gives slot 3. The shop keeps it, and the
                           // server is asked with it.
                           const int slot = ShopToolKit::gI().slot = std::atoi(site->name.c_str());
                           ParkService::gI().muaNhaPho(townHouseKinds::Visit, slot, false);
                         }}};

}  // namespace
