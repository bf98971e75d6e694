#include "client/ui/popups/InfoItemPopup.h"

#include "client/base/amounts.h"
#include "client/base/timeTexts.h"
#include "client/data/GameData.h"
#include "client/data/SetTextureUI.h"
#include "client/data/tables/GiftTable.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/PetTable.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/texts/buying.h"
#include "client/texts/home.h"
#include "client/texts/social.h"
#include "client/texts/times.h"
#include "client/ui/Showcase.h"
#include "client/ui/parts/OutsidePanelClick.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Window<InfoItemPopup> window("/Popups/InfoItemPopup",
                                          {part("Bg", &InfoItemPopup::rtBg),
                                           part("Bg/Icon", &InfoItemPopup::rimgIcon),
                                           part("Bg/NameItem", &InfoItemPopup::txtName),
                                           part("Bg/Bot", &InfoItemPopup::objBot),
                                           part("Bg/Bot/Info", &InfoItemPopup::txtInfo)});

void InfoItemPopup::SetNewUI() {
  if (!build(window)) return;
  objPopup->need<Button>().setOnClick([this] { End(); });
}

void InfoItemPopup::End() { OutsidePanelClick(objPopup, Beside::Popup); }

// --- What is told of each kind of thing

namespace {

// Lines with a label before them; those without anything to tell are left out.
struct Text {
  std::string all;
  Text& line(const std::string& text) {
    if (!text.empty()) all += text + "\n";
    return *this;
  }
  Text& line(const std::string& label, const std::string& value) {
    return value.empty() ? *this : always(label, value);
  }
  Text& always(const std::string& label, const std::string& value) {
    all += label + ":  " + value + "\n";
    return *this;
  }
  Text& always(const std::string& label, int value) { return always(label, std::to_string(value)); }
};

InfoItemPopup::Icon pictureOf(int16_t id) {
  return [id] { return IconTables::getTexturePar(id); };
}

std::string joined(const std::vector<std::string>& lines) {
  Text text;
  for (const std::string& each : lines) text.line(each);
  return text.all;
}

std::string timeOf(float seconds) {
  const int all = int(seconds);
  std::string text;
  for (const auto& [count, unit] : {std::pair(all / 86400, &MyTT::ngay),
                                    {all / 3600 % 24, &MyTT::gio},
                                    {all / 60 % 60, &MyTT::phut},
                                    {all % 60, &MyTT::giay}})
    if (count > 0) text += (text.empty() ? "" : " ") + std::to_string(count) + " " + *unit;
  return text;
}

}  // namespace

void InfoItemPopup::startClothInfo(const std::string& name, const std::string& time, const std::string& des,
                                   Icon icon) {
  open(name, std::move(icon), Text().line(des).line(MyTT::ngayhethan, time).all);
}

void InfoItemPopup::startHouseInfo(const std::string& name, Icon icon) { open(name, std::move(icon), ""); }

void InfoItemPopup::startBoxItemInfo(const std::string& name, const std::string& time, Icon icon, int count,
                                     const std::string& info) {
  Text text;
  text.line(MyTT::ngayhethan, time);
  if (count != -1) text.always(MyTT::soluong, count);
  open(name, std::move(icon), text.line(info).all);
}

void InfoItemPopup::startItemRotateInfo(const std::string& name, const std::string& time, Icon icon) {
  open(name, std::move(icon), time);
}

void InfoItemPopup::startSuportItemInfo(const std::string& name, const std::string& time, Icon icon, int val,
                                        int valSale) {
  Text text;
  text.line(MyTT::ngayhethan, time).line(std::to_string(val));
  if (valSale > 0) text.line(std::to_string(valSale));
  open(name, std::move(icon), text.all);
}

void InfoItemPopup::startUpdateItemInfo(int id, const std::string& des, const std::string& expire) {
  const auto item = GameData::gI().upgrades->getMaterialUpdateInfo(id);
  if (!item) return;
  open(item->name, pictureOf(item->idImg),
       Text().line(des.empty() ? item->info : des).line(MyTT::ngayhethan, expire).all);
}

void InfoItemPopup::startGiftItemInfo(int id, const std::string& des, const std::string& expire) {
  const auto gift = GameData::gI().gifts->getDataGiftInfo(id);
  if (!gift) return;
  open(gift->name, pictureOf(gift->idIcon), "\n" + Text().line(des).line(MyTT::ngayhethan, expire).all);
}

void InfoItemPopup::startBoxItemInfoPet(const std::string& name, const std::string& time, Icon icon,
                                        int count, const std::string& info) {
  Text text;
  text.line(MyTT::ngayhethan, time);
  if (count >= 1) text.always(MyTT::soluong, count);
  open(name, std::move(icon), text.line(info).all);
}

void InfoItemPopup::startBoxItemInfoPet(const std::string& name, const PetInfo& pet,
                                        const std::vector<std::string>& info) {
  open(name, pictureOf(pet.IDIcon), joined(info));
}

void InfoItemPopup::startBoxInfoList(const std::string& name, const std::vector<std::string>& info) {
  open(name, nullptr, joined(info));
}

void InfoItemPopup::StartTreeStableInfo(const std::string& name, Icon icon, const Growing& growing) {
  Text text;
  text.always(MyTT::thoigiantrong, timeOf(growing.time));
  if (growing.timeLife > 0) text.always(MyTT::ThoiGianSong, getTimeFromSecondWithInfo(growing.timeLife));
  text.all += MyTT::capdomokhoa + " " + std::to_string(growing.level) + "\n";
  text.always(MyTT::kinhnghiem1, growing.exp).always(MyTT::giatri_donvi, amountInFull(growing.sellPrice));
  open(name, std::move(icon), text.all);
}

// --- Showing it

void InfoItemPopup::open(const std::string& name, Icon icon, std::string text) {
  constexpr float kWide = 700, kAround = 360, kBelow = 45;
  if (text.ends_with('\n')) text.pop_back();
  show();
  if (!objPopup) return;
  icon_ = std::move(icon);
  rimgIcon->object().setActive(icon_ != nullptr);
  isIconReady_ = !icon_ || SetTextureUI(*rimgIcon, icon_(), 1.5f);
  txtName->setText(oneLine(name));
  txtInfo->setText(text);
  const float high = text.empty() ? 0 : txtInfo->preferredHeight();
  objBot->setActive(!text.empty());
  objBot->need<Picture>().rect().setHeight(high + kBelow);
  rtBg->rect().setSize({kWide, high + kAround});
  objPopup->setActive(true);
}

void InfoItemPopup::update() {
  if (!isIconReady_) isIconReady_ = SetTextureUI(*rimgIcon, icon_(), 1.5f);
}

static const Showcase showcase("InfoItemPopup", [] {
  InfoItemPopup::gI().StartTreeStableInfo(
      "Strawberries", [] { return IconTables::getTextureIconHouse(1); },
      {.time = 90'061, .timeLife = 172'800, .level = 12, .exp = 40, .sellPrice = 1'250});
});
