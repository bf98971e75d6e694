/*
 * Shows the player's achievements as a list of cells and lets a waiting reward be taken. The Hud
 * button merely asks the server; Progress reads the answer, joins the numbers in it with the texts
 * of the local achievement table and hands the result to openThanhTuu, which fills the screen. A
 * ThanhTuuCs cell keeps a copy of its item, sets its parts by status and tries its pictures again
 * on later frames until they are there. Taking a reward is again just a request: the cell stays as
 * it is until a new list fills it.
 */
#include "client/social/ThanhTuuScr.h"

#include <algorithm>

#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/SetTextureUI.h"
#include "client/data/tables/ItemTable.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/shell/Main.h"
#include "client/social/kinds.h"
#include "client/texts/menu.h"
#include "client/texts/missions.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/ui/display/Hud.h"
#include "engine/core/Loop.h"
#include "engine/templates/Reader.h"
#include "engine/text/letters.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Theme.h"

using namespace engine;

static const Window<ThanhTuuScr> window("/Scrs/ThanhTuuScr",
                                        {part("BgStore/BtnBack", &ThanhTuuScr::btnBack),
                                         part("BgStore/TextTitle", &ThanhTuuScr::txtTitle),
                                         part("BgStore/ScrollView", &ThanhTuuScr::tabContent)});

static const Hud::Buttons button{{MyScreen::BT_THANHTUU, [] { ParkService::gI().openThanhTuu(0); }}};

ThanhTuuScr::ThanhTuuScr() {
  objScreen = window.make(*this, Main::gI().panelOut.get());
  // window.make binds btnBack, so the button can take its action only once the template has been
  // made.
  if (objScreen) btnBack.SetActionOnClick([this] { BtnBack_Click(); });
}

// Serves both the first opening and a new list while the screen is up; in the second case
// IsCurrent holds and the cells are simply filled again. The list must be stored before InitUI,
// which reads it. If rememberLast refuses, the old list stays.
void ThanhTuuScr::openThanhTuu(std::vector<ItemThanhTuu> list) {
  if (!rememberLast()) return;
  listThanhTuu_ = std::move(list);
  if (!IsCurrent()) showNoResetMirel();
  InitUI();
}

void ThanhTuuScr::InitUI() {
  if (!objScreen) return;
  txtTitle->setText(toUpper(MyTT::nameMenuLeft[5]));
  tabContent->show(listThanhTuu_, &ItemThanhTuu::ID,
                   [](Object& cell, const ItemThanhTuu& item) { cell.need<ThanhTuuCs>().SetInfo(item); });
}

bool ThanhTuuScr::goBack() {
  BtnBack_Click();
  return true;
}

void ThanhTuuScr::BtnBack_Click() {
  Main::gI().UnloadUnusedAssets();
  backToLast();
}

// --- One of them

static const Registered<ThanhTuuCs> registered("ThanhTuuCs",
                                               {operation("Aura_Click", &ThanhTuuCs::Aura_Click)}, {"Rect"});
// The paths start at the cell's own object. created() binds them, so it has to run before SetInfo
// or frame, which use the parts without a check.
static const Binding<ThanhTuuCs> parts(
    {part("Star", &ThanhTuuCs::star), part("Reward", &ThanhTuuCs::reward),
     part("Reward/Icon", &ThanhTuuCs::icon), part("Reward/Txt", &ThanhTuuCs::txtReward),
     part("Reward/Aura", &ThanhTuuCs::aura), part("Reward/Take", &ThanhTuuCs::take),
     part("Done", &ThanhTuuCs::done), part("TxtName", &ThanhTuuCs::txtName),
     part("TxtInfo", &ThanhTuuCs::txtInfo), part("TxtComplete", &ThanhTuuCs::txtComplete),
     part("Slider", &ThanhTuuCs::slider), part("Slider/TxtPercent", &ThanhTuuCs::txtPercent)});

// Compared with the status byte from the server, so the order of these names is part of the
// protocol.
enum Status { UnderWay, RewardWaits, Finished };
enum Reward { Clothes = 4, Item = 5, ForBoys = 11, ForGirls = 12 };

void ThanhTuuCs::created() { parts.bind(*this, object()); }

// Looks at the first two rewards at most. A boy gets the first if it is marked ForBoys, otherwise
// the second; anyone else gets the second if it is marked ForGirls, otherwise the first. With
// types {12, 11} a boy gets the second and a girl the first, so the order sent does not matter. An
// empty list gives a default reward.
QuaThanhTuu ThanhTuuCs::rewardFor(const ItemThanhTuu& item, int8_t gender) {
  const auto& all = item.listQ;
  if (all.size() < 2) return all.empty() ? QuaThanhTuu() : all[0];
  if (gender == Base::BOY) return all[0].typeQ == ForBoys ? all[0] : all[1];
  return all[1].typeQ == ForGirls ? all[1] : all[0];
}

void ThanhTuuCs::SetInfo(const ItemThanhTuu& item) {
  // A copy, because frame() and Aura_Click need the item long after this call, when the screen's
  // list may have been replaced.
  item_ = item;
  qua_ = rewardFor(item, Mirel::own() ? Mirel::own()->gender : 0);
  txtName->setText(item.name);
  txtInfo->setText(item.info);
  txtReward->setText(qua_.infoQ);
  txtPercent->setText(item.progress);
  txtComplete->setText(item.progress);
  // The value can pass 1, as with 12 of 10, which gives 1.2.
  slider->setValue(std::clamp(item.value, 0.f, 1.f));
  // From here each part is switched both on and off, so a cell filled a second time keeps nothing
  // of its former item.
  const bool isFinished = item.status == Finished;
  reward->setActive(!isFinished);
  slider->object().setActive(!isFinished);
  txtComplete->object().setActive(isFinished);
  done->setActive(isFinished);
  const bool isWaiting = item.status == RewardWaits;
  aura->setActive(isWaiting);
  take->setActive(isWaiting);
  txtReward->setOwnColor(isWaiting ? std::optional(theme::kPaper) : std::nullopt);
  showPictures();
}

void ThanhTuuCs::showPictures() {
  const auto show = [](Picture& picture, AssetKind kind, int id, float scale) {
    return SetTextureUI(picture, AssetManager::gI().GetAsset(kind, id, true)->GetImage(), scale);
  };
  // False as long as a picture is missing; frame() then calls this again.
  hasPictures_ = show(*star, AssetKind::HouseIcon, item_.img, 1);
  int id = qua_.imgQ;
  if (qua_.typeQ == Item) {
    // An item's reward holds the item's id, not a picture's. An id the table does not know becomes
    // -1, which hides the icon below.
    const auto thing = GameData::gI().items->getItemInventoryInfo(id);
    id = thing ? thing->IDIcon : -1;
  }
  const bool isPart = qua_.typeQ == Clothes || qua_.typeQ == ForBoys || qua_.typeQ == ForGirls;
  const bool isShown = id > 0 && (isPart || qua_.typeQ <= Item);
  icon->object().setActive(isShown);
  constexpr float kSmaller = 0.7f;  // it stands above a text
  // Both pictures have to be there before the retries end, hence &= and not a plain assignment. A
  // hidden icon leaves the star alone to decide.
  if (isShown) hasPictures_ &= show(*icon, isPart ? AssetKind::PartIcon : AssetKind::HouseIcon, id, kSmaller);
}

void ThanhTuuCs::frame() {
  constexpr float kTurn = 100;  // degrees a second
  if (!hasPictures_) showPictures();
  // Scaled by the frame's length, so the speed does not hang on the frame rate: a frame of 0.02 s
  // turns it by 2 degrees.
  if (aura->activeSelf()) aura->setLocalEuler(aura->localEuler() + Vec3(0, 0, kTurn * loop().frameSeconds()));
}

void ThanhTuuCs::Aura_Click() { ParkService::gI().openThanhTuu(1, item_.ID); }

// --- From the server

namespace {

struct Progress {
  explicit Progress(myReader& in) {
    for (int left = in.ReadByte(); left > 0; --left) readOne(in);
  }
  // Reads the whole record before looking up its id, so that an unknown achievement is dropped
  // without shifting the records after it.
  void readOne(myReader& in) {
    const int16_t id = in.ReadShort();
    const std::string progress = in.ReadUTF();
    const int32_t now = in.ReadInt(), target = in.ReadInt();
    const int8_t status = in.ReadSByte();
    // The star's picture is sent for a finished one alone; reading it for another status would eat
    // into the next record.
    const int16_t star = status == Finished ? in.ReadShort() : int16_t(0);
    const auto& known = GameData::gI().achievements->listItemThanhTuu;
    const auto found = std::ranges::find(known, id, &ItemThanhTuu::ID);
    if (found == known.end()) return;
    ItemThanhTuu item = *found;
    item.progress = progress;
    item.status = status;
    // 3 of 10 gives 0.3. Without a target there is nothing to divide by, so it is 1 if there is
    // some progress and 0 if not.
    item.value = target > 0 ? float(now) / float(target) : now > 0;
    if (status == Finished) item.img = star;
    // Complete ones go to the front, the rest to the back. If A, B, C, D come and B and D are
    // complete, the list is D, B, A, C.
    all.insert(item.value >= 1 ? all.begin() : all.end(), std::move(item));
  }
  void apply() { ThanhTuuScr::gI().openThanhTuu(std::move(all)); }
  std::vector<ItemThanhTuu> all;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::THANH_TUU, achievementKinds::All, reads<Progress>}};

const Showcase showcase("ThanhTuuScr", [] {
  std::vector<ItemThanhTuu> all = GameData::gI().achievements->listItemThanhTuu;
  for (size_t i = 0; i < all.size(); ++i) {
    // Gives a sample of each status: the first has a reward waiting, the fourth is finished and
    // the others are under way, the third for example with "20 / 100" and 0.2.
    all[i].status = i == 0 ? RewardWaits : i == 3 ? Finished : UnderWay;
    all[i].progress = i == 0   ? "1 / 1"
                      : i == 3 ? MyTT::daHoanThanh
                      : i == 1 ? "1 / 10"
                               : std::to_string(10 * i) + " / 100";
    all[i].value = i == 0 ? 1 : float(i) / 10;
  }
  ThanhTuuScr::gI().openThanhTuu(std::move(all));
});

}  // namespace
