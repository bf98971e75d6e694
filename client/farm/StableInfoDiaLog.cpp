/*
 * Shows the animals of one stable as rows, each with its state, health, time to live and a button
 * for what it needs now. showStableInfo() keeps the stable and its table entry, InitUI() builds
 * the rows, and update() then renews their texts or builds them anew when they no longer match the
 * animals. Rows keep the ID of an animal and not a pointer, and look it up at each use, since it
 * can be deleted in between. needOf() decides both which picture the button has and what a press
 * requests.
 */
#include "client/farm/StableInfoDiaLog.h"

#include "client/base/amounts.h"
#include "client/base/timeTexts.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/LatePicture.h"
#include "client/data/ResGame.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/data/tables/IconTables.h"
#include "client/farm/StableManager.h"
#include "client/home/FarmService.h"
#include "client/home/HouseScr.h"
#include "client/net/TouchCheck.h"
#include "client/texts/buying.h"
#include "client/texts/home.h"
#include "client/ui/Showcase.h"
#include "client/ui/parts/onSwitch.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Window<StableInfoDiaLog> window("/Popups/StableInfoDiaLog",
                                             {part("Bg/TextTitle", &StableInfoDiaLog::txtTitle),
                                              part("Bg/ScrollView/Content", &StableInfoDiaLog::content)});

void StableInfoDiaLog::SetNewUI() { build(window); }

void StableInfoDiaLog::showStableInfo(HouseItem& stable) {
  stable_ = stable;
  info_ = GameData::gI().houseItems->listStableInfo.find(stable.IDInfo);
  // A stable without table entry doesn't open the dialog, as the size, names and prices come from
  // there.
  if (info_) show();
}

static void setText(Object& row, const char* path, const std::string& text) {
  row.find(path)->need<Label>().setText(text);
}

void StableInfoDiaLog::InitUI() {
  const auto pets = StableManager::gI().getListPet(stable_->ID);
  txtTitle->setText(toUpper(stable_->name) + " (" + std::to_string(pets.size()) + "/" +
                    std::to_string(info_->maxSize) + ")");
  content->destroyChildren();
  // Goes together with the destroyed objects, because isComplete() takes rows_ for what is on the
  // screen.
  rows_.clear();
  for (StablePet* each : pets) addPet(*each);
  // With 5 animals of 5 there is no offer. The offer isn't put into rows_, so it doesn't disturb
  // the comparison in isComplete().
  if (HouseScr::gI().isOwner() && int(pets.size()) < info_->maxSize) addOffer();
}

// A server may have one for each kind only.
static ImagePtr iconOfYoung(int kind) {
  // The picture of the young one is tried first; when that asset reports an error, the picture of
  // the kind itself takes its place.
  const AssetPtr icon = AssetManager::gI().GetAsset(AssetKind::HouseIcon, kind + StableInfo::kYoung, true);
  return icon->error ? IconTables::getTextureIconHouse(kind) : icon->GetImage();
}

static void showIcon(Object& row, const StableInfo& info, bool isGrownUp) {
  // Kind and age are copied, so that the function doesn't depend on the row or the dialog when it
  // is called later.
  row.find("Icon")->add<LatePicture>().SetImage([kind = info.IDimagePet, isGrownUp] {
    return isGrownUp ? IconTables::getTextureIconHouse(kind) : iconOfYoung(kind);
  });
}

void StableInfoDiaLog::addPet(StablePet& pet) {
  Object* const row = instantiate(newUI("/StableItem"), content.get());
  if (!row) return;
  row->name = "Stable: " + std::to_string(rows_.size());
  showIcon(*row, *info_, pet.life.isGrownUp());
  setText(*row, "Info/TimeTitle", MyTT::ThoiGianSong + ":");
  // Measured only after the text is set, as the width depends on the language; the time then
  // stands 12 to the right of it.
  const float title = row->find("Info/TimeTitle")->need<Label>().preferredWidth();
  row->find("Info/Time")->rect()->setAnchoredX(title + 12);
  // The handler keeps the ID, so a press after the animal's death finds nothing instead of a
  // dangling pointer.
  onSwitch(MyButton(row->find("Btn")), [this, id = pet.ID] { doHealorBuff(id); });
  // The age is noted as the icon shows it. The icon is set only here, so growing up has to lead to
  // a new row.
  refresh(rows_.emplace_back(pet.ID, pet.life.isGrownUp(), row));
}

void StableInfoDiaLog::addOffer() {
  Object* const row = instantiate(newUI("/StableItemBuy"), content.get());
  if (!row) return;
  row->name = "Item buy";
  showIcon(*row, *info_, true);
  setText(*row, "Name", info_->namePet);
  setText(*row, "TimeLife", MyTT::ThoiGianSong + ": " + getTimeFromSecondWithInfo(info_->timeExp) + ".");
  // One test of the currency picks both the icon and the colour of the price.
  const bool isCoins = info_->cost().money == Money::Coins;
  const ResGame& shared = ResGame::gI();
  row->find("Money/Icon")->need<Picture>().setTexture(isCoins ? shared.texCoin : shared.texGem);
  setText(*row, "Money/Text", amountInFull(info_->money));
  row->find("Money/Text")->need<Label>().setColor(isCoins ? ResGame::COINS_COLOR : ResGame::GEM_COLOR);
  MyButton(row->find("Btn")).SetActionOnClick([this] { askToBuy(); });
}

// --- While it shows

bool StableInfoDiaLog::isComplete() const {
  const auto pets = StableManager::gI().getListPet(stable_->ID);
  // Compares length, order, ID and age. A birth, a death or growing up makes it false: rows 1, 2
  // against animals 1, 2, 3 don't match.
  return std::ranges::equal(pets, rows_, [](const StablePet* pet, const Row& row) {
    return pet->ID == row.pet && pet->life.isGrownUp() == row.isGrownUp;
  });
}

void StableInfoDiaLog::update() {
  // Comes first, as the lines below read the stable's ID.
  if (!stable_) return done();
  if (!isComplete()) return InitUI();
  for (const Row& row : rows_) refresh(row);
}

static std::string statusOf(const PetLife& life) {
  if (life.state == PetLife::Hungry) return MyTT::DangDoi;
  if (life.state == PetLife::Ready) return MyTT::CoTheThuHoach;
  // The same countdown means the harvest for a grown animal and the next feeding for a young one.
  // Parts of a second are cut off: 61.9 counts as 61.
  return (life.isGrownUp() ? MyTT::ThuHoach : MyTT::ChoAn) + getTimeFromSecond(int64_t(life.curTimeHarvest));
}

static std::string healthOf(const PetLife& life, const StableInfo& info) {
  // Boost and illness go before growth, so a young animal that is ill shows its illness and not
  // its meals, which otherwise read like "(1/4)".
  if (life.statusHeal == PetLife::Boosted) return MyTT::DuocBoiBo;
  if (life.statusHeal == PetLife::Ill) return MyTT::BiBenh;
  if (life.isGrownUp()) return MyTT::KhoeManh;
  return MyTT::DangPhatTrien + " (" + std::to_string(life.step) + "/" + std::to_string(info.timeEatGrow) +
         ")";
}

// --- What it needs. Who eats can be cured and strengthened by visitors, and by the owner where the tables
// say so

enum Need { None = -1, Buy, Buff, Food, Harvest, Heal };

static Need needOf(const PetLife& life) {
  const HouseItemTable& table = *GameData::gI().houseItems;
  const bool isOwner = HouseScr::gI().isOwner();
  // During a meal a grown animal can be healed when ill or strengthened when healthy; a boosted
  // one needs nothing more. A young one needs nothing until it is hungry.
  if (life.state == PetLife::Eating) {
    if (!life.isGrownUp()) return None;
    if (life.statusHeal == PetLife::Ill) return !isOwner || table.ownerCanHeal ? Heal : None;
    return life.statusHeal == PetLife::Healthy && (!isOwner || table.ownerCanBuff) ? Buff : None;
  }
  // Feeding and harvesting are for the owner. Illness doesn't count here: a hungry animal that is
  // ill is offered food, and healing once it eats.
  if (!isOwner) return None;
  return life.state == PetLife::Ready ? Harvest : Food;
}

void StableInfoDiaLog::refresh(const Row& row) {
  const StablePet* const pet = StableManager::gI().getPet(stable_->ID, row.pet);
  // An animal that is gone leaves its row as it was; update() rebuilds the rows.
  if (!pet || !row.object) return;
  static const Color kOrange = rgb(0xc65a00), kRed = rgb(0xd92b48), kInk = rgb(0x2c2752);
  setText(*row.object, "Status", statusOf(pet->life));
  setText(*row.object, "Info/Health", healthOf(pet->life, *info_));
  row.object->find("Status")->need<Label>().setColor(pet->life.state == PetLife::Hungry ? kOrange : kInk);
  row.object->find("Info/Health")->need<Label>().setColor(pet->life.statusHeal == PetLife::Ill ? kRed : kInk);
  setText(*row.object, "Info/Time", getTimeFromSecond(int64_t(pet->life.timeExpiration)));
  Object& button = *row.object->find("Btn");
  const Need need = needOf(pet->life);
  button.setActive(need != None);
  // The number of the need is part of the picture's name: Food is 2 and loads "Bt_Tab_2". The
  // order of the enum therefore has to fit the pictures.
  if (need != None)
    button.need<Picture>().setSprite(loadSprite("NewUI/VX2/image/Stable/Bt_Tab_" + std::to_string(need)));
}

void StableInfoDiaLog::doHealorBuff(int ID) {
  const StablePet* const pet = stable_ ? StableManager::gI().getPet(stable_->ID, ID) : nullptr;
  if (!pet) return;
  const TouchCheck touch;
  FarmService& service = FarmService::gI();
  // Worked out anew at the press, so that it fits the animal's present state even if the picture
  // is older. It is read once, before the requests, so a press sends at most one.
  const Need need = needOf(pet->life);
  if (need == Harvest) service.Stable_Harvest(pet->IDparent, ID);
  if (need == Food) service.Stable_Addfood(pet->IDparent, ID);
  // Healing and strengthening share one request.
  if (need == Heal || need == Buff) service.Stable_Heal(0, pet->IDparent, ID);
}

void StableInfoDiaLog::askToBuy() {
  InfoPopup::gI().ask(MyTT::bancomuonmua + info_->namePet + MyTT::voigia + info_->cost().text() + "?",
                      [id = stable_->ID] {
                        // The stable's ID was copied when the question was asked, so the answer
                        // holds for that stable even if the dialog shows another one by then.
                        const TouchCheck touch;
                        FarmService::gI().Stable_BuyStablePet(id);
                      });
}

namespace {
struct Example {
  // Lives in a single, because the dialog goes on referring to the stable after the showcase
  // function has returned.
  HouseItem coop{1, 1101, HouseItemInfo::KIND_OUTSIDE};
};
}  // namespace

static const Showcase showcase("StableInfoDiaLog", [] {
  StableManager& animals = StableManager::gI();
  animals.deleteAll();
  // A young one in its first meal with 700 seconds left, then a grown one that is hungry, as its
  // state is left at the default.
  animals.set(1, 1, {.step = 1, .state = PetLife::Eating, .curTimeHarvest = 700, .timeExpiration = 1e6});
  animals.set(1, 2, {.step = PetLife::kGrownUp, .timeExpiration = 9e5});
  StableInfoDiaLog::gI().showStableInfo(single<Example>().coop);
});
