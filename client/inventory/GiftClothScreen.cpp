#include "client/inventory/GiftClothScreen.h"

#include <algorithm>

#include "client/base/amounts.h"
#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/chat/ChatScreen.h"
#include "client/dance/WaitingRoom.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/shop/SelectedTypeMoneyBuy.h"
#include "client/shop/ShopGoods.h"
#include "client/shop/StoreScreen.h"
#include "client/social/ProfileScr.h"
#include "client/texts/buying.h"
#include "client/texts/captions.h"
#include "client/texts/gifts.h"
#include "client/texts/shop.h"
#include "client/texts/times.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Figure.h"

using namespace engine;

static const ProfileScr::Actions button{
    {ProfileScr::GIFT, [] { GiftClothScreen::gI().show(); }, ProfileScr::isOther}};

static Figure* figure() { return ProfileScr::gI().figure.get(); }

GiftClothScreen::GiftClothScreen() {
  IDscreen = 12;
  isOver = true;
}

// --- What can be given

// The newest first.
static CastStore::Lists clothesFor(int gender) {
  CastStore::Lists lists;
  const auto& all = GameData::gI().parts->listPart;
  std::vector<std::shared_ptr<ItemPart>> parts(all.begin(), all.end());
  std::ranges::reverse(parts);
  for (const auto& part : parts) {
    const bool isSold =
        part->shop > 0 && std::ranges::any_of(part->price, [](int32_t price) { return price > 0; });
    const CastStore::Tab tab = ShopGoods::tabOf(part->zOrder);
    if (isSold && tab <= CastStore::DOBO && (part->gender == 0 || part->gender == gender))
      lists[tab].push_back(CastType(part->ID, CastType::CLOTH));
  }
  return lists;
}

void GiftClothScreen::show() {
  const Mirel* const target = ProfileScr::gI().mirelTarget();
  if (!target || !rememberLast()) return;
  WaitingRoom::tellThatHeIsBusy();
  showNoResetMirel();
  borrowed.onReturn([this] {
    if (figure()) figure()->undress();
    StoreScreen::closeOf(*this);
  });
  title_ = MyTT::presentFor + ProfileScr::gI().profile.name;
  start(clothesFor(target->gender == Base::BOY ? Base::BOY : Base::GIRL));
}

bool GiftClothScreen::goBack() {
  ProfileScr::gI().show();
  ProfileScr::gI().playActionMirel(Base::STAND);
  return true;
}

void GiftClothScreen::update() {
  MyScreen::update();
  if (figure()) figure()->update();
}

void GiftClothScreen::updateKey() {
  if (figure()) figure()->updateKey();
}

// --- Giving

void GiftClothScreen::adjust(const CastType&, StoreLook& look) const { look.buy = MyTT::gift; }

bool GiftClothScreen::tryOn(const CastType& entry) {
  GlobalService::gI().noteShop(1, 0, entry.idItem);
  const auto part = GameData::gI().parts->getPart(entry.idItem);
  if (!part || !figure() || !figure()->isShown()) return false;
  figure()->tryOn(*part);
  figure()->admire(*part);
  return true;
}

void GiftClothScreen::confirm(const CastType& entry) {
  const auto part = GameData::gI().parts->getPart(entry.idItem);
  if (!part) return;
  SelectedTypeMoneyBuy::Offer offer = SelectedTypeMoneyBuy::offerOf(*part);
  SelectedTypeMoneyBuy::gI().start(offer, [offer, part](Rent chosen, int16_t) {
    const auto price = std::ranges::find(offer.prices, chosen, &RentPrice::rent);
    const Profile& to = ProfileScr::gI().profile;
    constexpr int8_t kGems = 1;  // of the kinds behind it, only the server knows which gems pay
    startRequestGiftInfo(to.id, to.name,
                         {part->ID, part->name, int(chosen), titleOf(chosen),
                          Price{offer.money, price->price}, part->moneytype > kGems});
  });
}

void GiftClothScreen::startRequestGiftInfo(int32_t idGiftPlayer, const std::string& nameGiftPlayer,
                                           const Present& present) {
  const std::string question = MyTT::BanMuonTangQua + present.name + " " + present.ngay + " " + MyTT::cho +
                               " " + nameGiftPlayer + MyTT::voigia + present.price.text() + "?";
  InfoPopup::gI().ask(question, [=] {
    if (!InfoPopup::gI().canPay(present.price, 1, present.withLocked)) return;
    const ParkService::GiftPart gift{present.id, present.typeDay};
    ParkService::gI().requestGiftCloth(idGiftPlayer, {&gift, 1});
  });
}

// --- What is told to both

namespace {

struct Given {
  explicit Given(myReader& in) : from(in.ReadInt()), nameFrom(in.ReadUTF()), to(in.ReadInt()) {
    nameTo = in.ReadUTF();
    coins = in.ReadInt();
    gems = in.ReadInt();
    for (int left = in.ReadSByte(); left > 0; --left) {
      parts.push_back(in.ReadShort());
      days.push_back(in.ReadShort());
    }
  }

  void apply() const {
    const Mirel* const own = Mirel::own();
    if (!own || parts.empty()) return;
    if (own->ID == from)
      pay();
    else if (own->ID == to)
      receive();
  }

  void pay() const {
    addWithin(Canvas::gI().purse.money1, -int64_t(coins));
    addWithin(Canvas::gI().purse.money2, -int64_t(gems));
    InfoPopup::gI().startOK(MyTT::tangquacho + nameTo + " " + MyTT::thanhcong + ".");
  }

  void receive() const {
    const auto part = GameData::gI().parts->getPart(parts[0]);
    if (!part) return;
    const std::string time = days[0] == -1   ? MyTT::vinhvien
                             : days[0] == 30 ? MyTT::thang1
                             : days[0] == 7  ? MyTT::tuan1
                                             : "";
    const std::string text =
        nameFrom + " " + MyTT::tangchoban + " " + part->name + ". " + MyTT::thoihan + ": " + time;
    ChatScreen::gI().addPlayer(ChatScreen::ID_ADMIN, "admin", text, false, 0);
    InfoPopup::gI().tellOfOther(text);
  }

  int32_t from;
  std::string nameFrom;
  int32_t to;
  std::string nameTo;
  int32_t coins, gems;
  std::vector<int16_t> parts, days;
};

const ParkMessageHandler::Rows rows{{Cmd_Message::GIFT_CLOTH, reads<Given>}};

}  // namespace
