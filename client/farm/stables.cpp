// What is done with stables, and what the server says of their animals.
#include "client/base/myReader.h"
#include "client/data/GameData.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/farm/StableInfoDiaLog.h"
#include "client/farm/StableManager.h"
#include "client/farm/Warehouse.h"
#include "client/farm/kinds.h"
#include "client/home/EditGoodsPopup.h"
#include "client/home/FarmService.h"
#include "client/home/HouseScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/TouchCheck.h"
#include "client/texts/buying.h"
#include "client/texts/captions.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Taps.h"

namespace {

// --- Taps

void openMenuStable(const Taps::Tapped& tapped) {
  // Visitors, and owners of a stable without animals, go straight to the info dialog. Only an
  // owner with animals gets the menu, whose food and harvest buttons are meant for all animals of
  // the stable at once.
  const HouseScr& home = HouseScr::gI();
  const engine::Ref<HouseItem> stable = home.getHouseItem(tapped.number(tapped.parts.size() - 1));
  if (!stable || !stable->obj) return;
  const int id = stable->ID;
  // Also serves as a button of the menu, so the stable may have gone by the time it runs and is
  // tested again.
  const auto showInfo = [stable] {
    if (stable) StableInfoDiaLog::gI().showStableInfo(*stable);
  };
  if (!home.isOwner() || StableManager::gI().getListPet(id).empty()) return showInfo();
  // The menu is placed at this child if the model has one, otherwise at the stable itself.
  engine::Object* const middle = stable->obj->find("posJ");
  EditGoodsPopup::gI().start(
      middle ? *middle : *stable->obj,
      {{"hd/ResImg/Home/icn_Food_", [id] { FarmService::gI().Stable_Addfood(id, StableManager::kAll); }},
       {"hd/ResImg/Home/icn_Harvest_", [id] { FarmService::gI().Stable_Harvest(id, StableManager::kAll); }},
       {"hd/menuIcon/ic_40", showInfo}});
}

const Taps::ByTag taps{{"stableItem", openMenuStable}};

// --- Replies. Those about stables and animals that aren't there change nothing

struct Animal {
  // One record of an animal, used alone for a purchase and repeated in the full list. A change to
  // the order of these reads therefore affects both replies.
  explicit Animal(myReader& in) : stable(in.ReadShort()), pet(in.ReadShort()) {
    life.step = in.ReadSByte();
    life.state = in.ReadSByte();
    life.statusHeal = in.ReadSByte();
    life.curTimeHarvest = in.ReadInt();
    life.timeExpiration = in.ReadInt();
  }
  void apply() const { StableManager::gI().set(stable, pet, life); }
  int16_t stable, pet;
  PetLife life;
};

struct AllAnimals {
  explicit AllAnimals(myReader& in) {
    for (int left = in.ReadShort(); left > 0; --left) all.emplace_back(in);
  }
  void apply() const {
    // Clearing first makes the list complete: an animal that the reply doesn't name is gone
    // afterwards.
    StableManager::gI().deleteAll();
    for (const Animal& each : all) each.apply();
  }
  std::vector<Animal> all;
};

// Reads the stable once and then the animals that were fed. The state Hungry goes along to meant,
// which picks the animals to feed; with no IDs in the reply, nothing happens.
struct Fed {
  explicit Fed(myReader& in) : stable(in.ReadShort()) {
    for (int left = in.ReadSByte(); left > 0; --left) pets.push_back(in.ReadShort());
  }
  void apply() const {
    for (const int16_t id : pets)
      for (StablePet* const pet : StableManager::gI().meant(stable, id, PetLife::Hungry)) pet->addFood();
  }
  int16_t stable;
  std::vector<int16_t> pets;
};

struct Harvested {
  explicit Harvested(myReader& in) : stable(in.ReadShort()) {
    for (int left = in.ReadSByte(); left > 0; --left) {
      // The ID gets its own statement so that it is surely read before the count, as the order of
      // arguments in a call isn't fixed.
      const int16_t pet = in.ReadShort();
      given.emplace_back(pet, in.ReadShort());
    }
  }
  void apply() const {
    for (const auto& [id, count] : given)
      for (StablePet* const pet : StableManager::gI().meant(stable, id, PetLife::Ready)) {
        pet->harvest();
        // The count is for each animal found, not for all together: if an entry with a count of 3
        // finds two animals, 6 are added. Without info on the stable the product is unknown, so
        // the animal is harvested but nothing is stored.
        if (pet->info() && HouseScr::gI().isOwner())
          Warehouse::gI().addProduct(pet->info()->IDproduct, count);
      }
  }
  int16_t stable;
  std::vector<std::pair<int16_t, int16_t>> given;
};

// Done, or to be agreed to first.
struct Healed {
  // The four fixed values come in both cases, and the question follows only if there is one to
  // ask.
  explicit Healed(myReader& in)
      : asks(in.ReadBool()), stable(in.ReadShort()), pet(in.ReadShort()), heal(in.ReadSByte()) {
    if (asks) question = in.ReadUTF();
  }
  void apply() const {
    // A question leaves the animals as they are. The IDs are copied into the answer, which may run
    // when this reply no longer exists, and the 1 says that the player has agreed.
    if (asks)
      return InfoPopup::gI().ask(question, [stable = stable, pet = pet] {
        const TouchCheck touch;
        FarmService::gI().Stable_Heal(1, stable, pet);
      });
    // Here no state is passed to meant, unlike for feeding and harvesting.
    for (StablePet* const each : StableManager::gI().meant(stable, pet)) each->life.statusHeal = heal;
  }
  bool asks;
  int16_t stable, pet;
  int8_t heal;
  std::string question;
};

struct Gone {
  explicit Gone(myReader& in) : stable(in.ReadShort()), pet(in.ReadShort()) {}
  void apply() const { StableManager::gI().deletePet(stable, pet); }
  int16_t stable, pet;
};

// Only tells the player that the purchase worked, and stays silent on food that the tables don't
// know. The number is shown from 2 on; for a single one the name alone is enough.
struct FoodBought {
  explicit FoodBought(myReader& in) : food(in.ReadShort()), count(in.ReadShort()) {}
  void apply() const {
    const auto info = GameData::gI().houseItems->listStableFoodInfo.find(food);
    if (info)
      InfoPopup::gI().startOK(MyTT::bandamua + (count > 1 ? std::to_string(count) + " " : "") + info->name +
                              " " + MyTT::thanhcong);
  }
  int16_t food, count;
};

constexpr int8_t kStables = Cmd_Message::STABLE;
// The second byte of each pair tells the replies apart, and it picks the type whose constructor
// must read exactly what the server wrote for it.
const GlobalMessageHandler::Rows rows{
    {Cmd_Message::SUB_FARM, {kStables, stableKinds::All}, reads<AllAnimals>},
    {Cmd_Message::SUB_FARM, {kStables, stableKinds::Buy}, reads<Animal>},
    {Cmd_Message::SUB_FARM, {kStables, stableKinds::Feed}, reads<Fed>},
    {Cmd_Message::SUB_FARM, {kStables, stableKinds::Harvest}, reads<Harvested>},
    {Cmd_Message::SUB_FARM, {kStables, stableKinds::Heal}, reads<Healed>},
    {Cmd_Message::SUB_FARM, {kStables, stableKinds::Gone}, reads<Gone>},
    {Cmd_Message::SUB_FARM, {kStables, stableKinds::BuyFood}, reads<FoodBought>}};

}  // namespace
