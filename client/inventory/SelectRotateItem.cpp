/*
 * Lists the prizes that the wheel can give in the store grid, where the player tries them on and
 * picks the one to ask for. A message from the server is read into `Prizes`; its `apply` settles
 * what is shown for each prize and hands the list to `StartSelectItem`. From then on the store
 * asks by row number, and each row is an index into `prizes_`. The command of the grid leads to
 * `select`, which passes the question and the id on to the wheel's screen.
 */
#include "client/inventory/SelectRotateItem.h"

#include <cstdlib>

#include "client/base/myReader.h"
#include "client/characters/ActionManager.h"
#include "client/characters/WornPart.h"
#include "client/data/GameData.h"
#include "client/data/pictures.h"
#include "client/data/tables/PartTable.h"
#include "client/luck/RotateItemScr.h"
#include "client/luck/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shop/StoreScreen.h"
#include "client/texts/captions.h"
#include "client/texts/gifts.h"
#include "client/texts/times.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/world/Figure.h"
#include "engine/text/letters.h"

using namespace engine;

SelectRotateItem::SelectRotateItem() { IDscreen = 10; }

void SelectRotateItem::StartSelectItem(std::vector<Prize> prizes) {
  if (!showOnSpot(this)) return;
  // The list is stored before the store opens, since `openTab`, `look` and `id` answer from it.
  prizes_ = std::move(prizes);
  StoreScreen& store = StoreScreen::gI();
  store.open(*this, MyTT::QuaySoMayMan, {{}}, 0, "/StoreItem");
  store.showCommand(MyTT::selectt, [this] { select(); });
}

// --- The prizes

// The server writes prices in words.
static void showPrice(StoreLook& look, const std::string& words) {
  // The words stay as they came unless a currency's own text for the leading number equals them,
  // whatever the case of the letters. Words without a leading number count as 0.
  look.text = words;
  for (const Money money : {Money::Coins, Money::Gems}) {
    const Price price{money, std::atoi(words.c_str())};
    if (toUpper(price.text()) == toUpper(words)) look.cost(price);
  }
}

size_t SelectRotateItem::id(int row) const { return size_t(prizes_.at(size_t(row)).idPart); }

StoreLook SelectRotateItem::look(int row) const {
  const Prize& prize = prizes_.at(size_t(row));
  StoreLook look;
  look.picture = pictureOfPart(prize.idPartLoad);
  showPrice(look, prize.utfPrice);
  look.hasDetails = true;
  return look;
}

bool SelectRotateItem::use(int row) {
  // What is tried on is the part shown in place of the prize, while `showDetails` describes the
  // prize itself.
  const auto part = GameData::gI().parts->getPart(prizes_.at(size_t(row)).idPartLoad);
  if (!part || !figure_ || !figure_->isShown()) return false;
  figure_->tryOn(*part);
  figure_->admire(*part);
  return true;
}

// Not what is shown as something else.
void SelectRotateItem::select() {
  const int row = StoreScreen::gI().indexItem();
  // A negative row must stop here, as `at` would throw for it.
  if (row < 0) return;
  const Prize& prize = prizes_.at(size_t(row));
  if (prize.idPart == prize.idPartLoad)
    RotateItemScr::gI().startSesectItemRotate(prize.utfQuestion, prize.idPart);
}

void SelectRotateItem::showDetails(int row) {
  const Prize& prize = prizes_.at(size_t(row));
  const auto part = GameData::gI().parts->getPart(prize.idPart);
  if (!part) return;
  InfoItemPopup& details = InfoItemPopup::gI();
  const PictureOf picture = pictureOfPart(part->ID);
  const std::string& time = prize.utfLeftTime;
  // Without a time the prize is for ever, and the simpler popup then needs the label in front of
  // the word.
  if (!part->infoMore.empty())
    details.startBoxItemInfoPet(part->name, time.empty() ? MyTT::vinhvien : time, picture, 0, part->infoMore);
  else
    details.startItemRotateInfo(part->name, time.empty() ? MyTT::thoihan + ": " + MyTT::vinhvien : time,
                                picture);
}

namespace {

struct Prizes {
  explicit Prizes(myReader& in) {
    // The count is a signed byte, so 127 prizes at most; zero or less leaves the list empty.
    for (int left = in.ReadSByte(); left > 0; --left) {
      SelectRotateItem::Prize& prize = prizes.emplace_back();
      prize.idPart = WornPart::read(in).id;  // it is tried on without its effects
      prize.utfQuestion = in.ReadUTF();
      prize.utfPrice = in.ReadUTF();
      prize.utfLeftTime = in.ReadUTF();
    }
  }
  void apply() {
    // An id that comes back unchanged is what lets `select` accept the prize.
    for (auto& each : prizes) each.idPartLoad = ActionManager::gI().checkHideClothes(each.idPart);
    SelectRotateItem::gI().StartSelectItem(std::move(prizes));
  }
  std::vector<SelectRotateItem::Prize> prizes;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::GET_INFO_ROTATE_GIFT, wheelKinds::Prizes, reads<Prizes>}};

const Showcase showcase("SelectRotateItem", [] {
  std::vector<SelectRotateItem::Prize> prizes;
  // Both ids are equal so that each can be selected, and the price is written by `Price` itself,
  // the form that `showPrice` compares with.
  for (const int16_t part : {421, 433, 502, 505, 515, 518, 504, 514, 519})
    prizes.push_back({part, part, "Try for it?", Price{Money::Gems, 10}.text(), "7 days"});
  SelectRotateItem::gI().StartSelectItem(std::move(prizes));
});

}  // namespace
