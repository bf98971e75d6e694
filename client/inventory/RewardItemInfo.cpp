/*
 * Gives a reward its name and picture and lays out a row of reward cards. The type decides where
 * both come from: money and experience have fixed texts and shared pictures, while parts, items
 * and rocks are looked up by id. showRewards fills any holder with cards, and the popup at the end
 * provides such a holder for the showcase.
 */
#include "client/inventory/RewardItemInfo.h"

#include "client/data/GameData.h"
#include "client/data/LatePicture.h"
#include "client/data/ResGame.h"
#include "client/data/pictures.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/texts/missions.h"
#include "client/texts/money.h"
#include "client/ui/Popup.h"
#include "client/ui/Showcase.h"
#include "client/ui/parts/MyButton.h"
#include "engine/text/letters.h"
#include "engine/ui/Label.h"

using namespace engine;

// Takes whatever pointer the tables return; an id that the catalogue lacks gives an empty name
// instead of a crash.
static std::string nameOf(const auto& record) { return record ? record->name : ""; }

std::string RewardItemInfo::name() const {
  switch (type) {
    case Coins:
      return MyTT::xu;
    case Gems:
      return MyTT::luong;
    case LockedGems:
      return MyTT::LuongKhoa;
    case Experience:
      return "EXP";
    case Part:
      return nameOf(GameData::gI().parts->getPart(id));
    case Item:
      return nameOf(GameData::gI().items->getItemInventoryInfo(id));
    case Rock:
      return nameOf(GameData::gI().upgrades->getMaterialUpdateInfo(id));
    default:
      return "";
  }
}

PictureOf RewardItemInfo::iconItem() const {
  const ResGame& shared = ResGame::gI();
  // Wraps a picture that is already loaded in a function, so it has the same form as those looked
  // up by id. The image is captured by value and does not depend on this call's variables.
  const auto ready = [](const ImagePtr& image) { return [image] { return image; }; };
  switch (type) {
    case Coins:
      return ready(shared.imgCoinS);
    case Gems:
      return ready(shared.imgDiamondS);
    case LockedGems:
      return ready(shared.imgBlockDiamondS);
    case Experience:
      return ready(shared.imgExp);
    case Part:
      return pictureOfPart(id);
    case Item:
      return pictureOfItem(id);
    case Rock:
      return pictureOfMaterial(id);
    default:
      return nullptr;
  }
}

// --- The cards

void showRewards(Object& holder, const std::vector<RewardItemInfo>& rewards) {
  // Old cards go first, so the same holder can be filled again and again.
  holder.destroyChildren();
  for (const RewardItemInfo& each : rewards) {
    Object* const card = instantiate("NewUI/Prefabs/RaceReward", &holder);
    // All cards come from the same prefab, so if one cannot be made, the rest are not tried.
    if (!card) return;
    card->find("ItemName")->need<Label>().setText(each.name());
    card->find("ItemIcon")->need<LatePicture>().SetImage(each.iconItem());
    Label& amount = card->find("RewardAmount")->need<Label>();
    // An amount of -1 stands for a reward without a number: its label is hidden, while 0 would
    // still be shown.
    amount.object().setActive(each.numReward != -1);
    amount.setText(ResGame::convertMoneyToString(each.numReward));
  }
}

namespace {

class RewardsPopup : public Popup {
 public:
  void SetNewUI() override {
    // The window's description is static, so it is made once and shared by later calls.
    static const Window<RewardsPopup> window(
        "/Popups/RewardsPopup", {part("Bg/Title", &RewardsPopup::title), part("Bg/List", &RewardsPopup::list),
                                 part("Bg/BtnOK", &RewardsPopup::btnOK)});
    // Title and button are set up only when build reports success, as they are bound to the
    // window's objects through the paths above.
    if (!build(window)) return;
    title->setText(toUpper(MyTT::reward));
    btnOK.SetActionOnClick([this] { close(); });
  }
  Ref<Label> title;
  Ref<Object> list;
  MyButton btnOK;
};

const Showcase showcase("RewardItemInfo", [] {
  constexpr int16_t kJacket = 421, kClover = 3, kStarStone = 2;
  RewardsPopup& popup = single<RewardsPopup>();
  // The popup has to be shown before its list is used, because list is bound only when the window
  // is built.
  popup.show();
  showRewards(*popup.list, {{.type = RewardItemInfo::Coins, .numReward = 250},
                            {.type = RewardItemInfo::Experience, .numReward = 40},
                            {.type = RewardItemInfo::Part, .numReward = 1, .id = kJacket},
                            {.type = RewardItemInfo::Item, .numReward = 2, .id = kClover},
                            {.type = RewardItemInfo::Rock, .numReward = 3, .id = kStarStone}});
});

}  // namespace
