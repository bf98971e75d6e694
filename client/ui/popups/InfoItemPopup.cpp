/*
 * Describes one thing on a card: its picture, its name, lines of text and named facts. Each start
 * method gathers what it is given in an About and passes that to open(), which fills the template
 * and fits the card's height to it. update() keeps asking for a picture that wasn't there yet and
 * renews the text set by follow(). As open() clears that text, follow() has to be called after the
 * start method.
 */
#include "client/ui/popups/InfoItemPopup.h"

#include "client/base/amounts.h"
#include "client/base/timeTexts.h"
#include "client/data/GameData.h"
#include "client/data/SetTextureUI.h"
#include "client/data/pictures.h"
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

static const Window<InfoItemPopup> window(
    "/Popups/InfoItemPopup",
    {part("Bg", &InfoItemPopup::rtBg), part("Bg/Icon", &InfoItemPopup::rimgIcon),
     part("Bg/NameItem", &InfoItemPopup::txtName), part("Bg/Bot", &InfoItemPopup::objBot),
     part("Bg/Bot/Info", &InfoItemPopup::txtInfo), part("Bg/Bot/Facts", &InfoItemPopup::objFacts)});

void InfoItemPopup::SetNewUI() {
  if (!build(window)) return;
  objPopup->need<Button>().setOnClick([this] { End(); });
}

void InfoItemPopup::End() { OutsidePanelClick(objPopup, Beside::Popup); }

// --- What is told of each kind of thing

InfoItemPopup::About& InfoItemPopup::About::line(const std::string& line) {
  // The break goes between lines only, and an empty line adds none: "a", "" and "b" become two
  // lines.
  if (!line.empty()) text += (text.empty() ? "" : "\n") + line;
  return *this;
}

InfoItemPopup::About& InfoItemPopup::About::fact(const std::string& name, const std::string& value) {
  if (value.empty()) return *this;
  // Set once a fact arrives while there is no text yet, and it stays set when text follows. The
  // order of the calls thus decides whether open() puts the facts above the text.
  beginsWithFacts |= text.empty();
  facts.emplace_back(name, value);
  return *this;
}

InfoItemPopup::About& InfoItemPopup::About::fact(const std::string& name, int value) {
  return fact(name, amountInFull(value));
}

namespace {

using About = InfoItemPopup::About;

InfoItemPopup::Icon pictureOf(int16_t id) {
  // Looks the picture up anew at every call, as update() may have to ask several times before it
  // is loaded.
  return [id] { return IconTables::getTexturePar(id); };
}

About joined(const std::vector<std::string>& lines) {
  About about;
  for (const std::string& each : lines) about.line(each);
  return about;
}

std::string timeOf(float seconds) {
  const int all = int(seconds);
  std::string text;
  // Splits the seconds into days, hours, minutes and seconds and leaves out each unit that is
  // zero: 93784 gives 1, 2, 3 and 4. Less than a second gives an empty text, which fact() then
  // leaves out.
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
  // The description is added first, so it stands above the date. An empty one is skipped, and only
  // the date is left.
  open(name, std::move(icon), About().line(des).fact(MyTT::ngayhethan, time));
}

void InfoItemPopup::startHouseInfo(const std::string& name, Icon icon) { open(name, std::move(icon), {}); }

void InfoItemPopup::startBoxItemInfo(const std::string& name, const std::string& time, Icon icon, int count,
                                     const std::string& info) {
  About about;
  about.fact(MyTT::ngayhethan, time);
  // Only -1 hides the count here, so 0 is shown. The variant for pets below hides 0 as well.
  if (count != -1) about.fact(MyTT::soluong, count);
  open(name, std::move(icon), about.line(info));
}

void InfoItemPopup::startItemRotateInfo(const std::string& name, const std::string& time, Icon icon) {
  open(name, std::move(icon), About().line(time));
}

void InfoItemPopup::startSuportItemInfo(const std::string& name, const std::string& time, Icon icon, int val,
                                        int valSale) {
  About about;
  // The date comes first and so stands above the amounts. The second amount is told only when it
  // is more than zero.
  about.fact(MyTT::ngayhethan, time).line(amountInFull(val));
  if (valSale > 0) about.line(amountInFull(valSale));
  open(name, std::move(icon), about);
}

void InfoItemPopup::startUpdateItemInfo(int id, const std::string& des, const std::string& expire) {
  const auto item = GameData::gI().upgrades->getMaterialUpdateInfo(id);
  // With an unknown id nothing opens, and a card that is already on show stays as it is.
  if (!item) return;
  // A description from the caller takes the place of the one in the table.
  open(item->name, pictureOf(item->idImg),
       About().line(des.empty() ? item->info : des).fact(MyTT::ngayhethan, expire));
}

void InfoItemPopup::startGiftItemInfo(int id, const std::string& des, const std::string& expire) {
  const auto gift = GameData::gI().gifts->getDataGiftInfo(id);
  if (!gift) return;
  open(gift->name, pictureOf(gift->idIcon), About().line(des).fact(MyTT::ngayhethan, expire));
}

void InfoItemPopup::startBoxItemInfoPet(const std::string& name, const std::string& time, Icon icon,
                                        int count, const std::string& info) {
  About about;
  about.fact(MyTT::ngayhethan, time);
  if (count >= 1) about.fact(MyTT::soluong, count);
  open(name, std::move(icon), about.line(info));
}

void InfoItemPopup::startBoxItemInfoPet(const std::string& name, const PetInfo& pet,
                                        const std::vector<std::string>& info) {
  open(name, pictureOf(pet.IDIcon), joined(info));
}

void InfoItemPopup::startBoxInfoList(const std::string& name, const std::vector<std::string>& info) {
  // Without an icon function, open() hides the picture.
  open(name, nullptr, joined(info));
}

void InfoItemPopup::StartTreeStableInfo(const std::string& name, Icon icon, const Growing& growing) {
  About about;
  about.fact(MyTT::thoigiantrong, timeOf(growing.time));
  // A life time of zero means that there is none to tell, so the fact is left out rather than
  // shown as zero.
  if (growing.timeLife > 0) about.fact(MyTT::ThoiGianSong, getTimeFromSecondWithInfo(growing.timeLife));
  about.fact(MyTT::capdomokhoa, growing.level);
  about.fact(MyTT::kinhnghiem1, growing.exp).fact(MyTT::giatri_donvi, growing.sellPrice);
  open(name, std::move(icon), about);
}

// --- Showing it

void InfoItemPopup::open(const std::string& name, Icon icon, const About& about) {
  constexpr float kWide = 700, kAround = 360, kFact = 50;
  show();
  if (!objPopup) return;
  icon_ = std::move(icon);
  // A text followed for the last thing would otherwise overwrite this one at the next update().
  text_ = {};
  rimgIcon->object().setActive(icon_ != nullptr);
  // No icon counts as ready. update() would otherwise call an empty std::function, which throws.
  isIconReady_ = !icon_ || SetTextureUI(*rimgIcon, icon_(), 1.5f);
  txtName->setText(oneLine(name));
  txtInfo->setText(about.text);
  objFacts->destroyChildren();
  for (const auto& [what, value] : about.facts) {
    const Object& line = *instantiate(newUI("/FactRow"), objFacts.get());
    line.find("Name")->need<Label>().setText(what);
    line.find("Value")->need<Label>().setText(value);
    // The price is recognised by its caption. Its row shows a coin, and the value moves 44 to the
    // left to make room for it.
    if (what != MyTT::giatri_donvi) continue;
    constexpr float kCoin = 44;
    line.find("Coin")->setActive(true);
    line.find("Value")->rect()->setAnchoredX(line.find("Value")->rect()->anchored().x - kCoin);
  }
  // An empty label takes no height. Text 80 high and two facts of 50 make 180, and the card
  // becomes 540 high with what stands around them.
  const float text = about.text.empty() ? 0 : txtInfo->preferredHeight();
  const float high = text + float(about.facts.size()) * kFact;
  txtInfo->rect().setHeight(text);
  (about.beginsWithFacts ? *objFacts : txtInfo->object()).setFirst();
  // A thing with neither text nor facts, such as furniture, shows just its picture and its name.
  objBot->setActive(high > 0);
  rtBg->rect().setSize({kWide, high + kAround});
  objPopup->setActive(true);
}

void InfoItemPopup::follow(std::function<std::string()> text) { text_ = std::move(text); }

void InfoItemPopup::update() {
  // Only the text is renewed; the card keeps the height that open() measured for the first one.
  if (text_) txtInfo->setText(text_());
  if (!isIconReady_) isIconReady_ = SetTextureUI(*rimgIcon, icon_(), 1.5f);
}

static const Showcase showcase("InfoItemPopup", [] {
  constexpr int16_t kStrawberries = 109;
  InfoItemPopup::gI().StartTreeStableInfo(
      "Strawberries", pictureOfItem(kStrawberries),
      {.time = 2'400, .timeLife = 172'800, .level = 2, .exp = 4, .sellPrice = 1'250});
});
