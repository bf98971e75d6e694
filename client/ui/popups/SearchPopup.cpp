/*
 * Lets the player narrow an inventory on two pages, one with a text field and hashtags, one with a
 * list of rocks. start() keeps the caller's Inventory, whose callbacks do the narrowing, and
 * InitUI() fills both pages from it. A tap on a tag or a rock only prepares the choice; the search
 * button of the page closes the popup and then hands the choice to the callback. The chosen rock
 * stays in matFilter_ after closing, so it is marked again when the list is next built.
 */
#include "client/ui/popups/SearchPopup.h"

#include <algorithm>

#include "client/data/GameData.h"
#include "client/data/MyImage.h"
#include "client/data/tables/HashtagTable.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/texts/waiting.h"
#include "client/ui/Showcase.h"
#include "client/ui/parts/CardHead.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/templates.h"
#include "engine/core/Task.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Window<SearchPopup> window(
    "/Popups/SearchPopup",
    {part("BgSearchKey", &SearchPopup::objSearchKey), part("BgFilter", &SearchPopup::objFilter),
     part("BgSearchKey/Text", &SearchPopup::title), part("BgSearchKey/SearchKey", &SearchPopup::textSearch),
     part("BgSearchKey/BtnSearch", &SearchPopup::btnSearch),
     part("BgSearchKey/BtnFilterBox", &SearchPopup::btnFilterBox),
     part("BgSearchKey/ListTag", &SearchPopup::listTag),
     part("BgSearchKey/ListTag/Viewport/Content", &SearchPopup::contentTag),
     part("BgFilter/BtnSearchKey", &SearchPopup::btnSearchKey),
     part("BgFilter/BtnFilter", &SearchPopup::btnFilter),
     part("BgFilter/ListFilter/Viewport/Content", &SearchPopup::contentFilter)});

void SearchPopup::SetNewUI() {
  if (!build(window)) return;
  btnSearch.SetActionOnClick([this] { BtnSearch_Click(); });
  btnFilter.SetActionOnClick([this] { BtnFilter_Click(); });
  btnFilterBox.SetActionOnClick([this] { openPage(true); });
  btnSearchKey.SetActionOnClick([this] { openPage(false); });
}

void SearchPopup::start(Inventory inventory) {
  // Must be stored before the popup is shown, since the pages are built from its rocks.
  inventory_ = std::move(inventory);
  show();
}

void SearchPopup::InitUI() {
  if (!objPopup) return;
  title->setText(toUpper(MyTT::Search));
  setCardTitle(objFilter.get(), MyTT::Search);
  btnSearch.SetText(MyTT::Searching);
  btnFilter.SetText(MyTT::Searching);
  // Without rocks the second page would be empty, so the button that leads there is hidden.
  btnFilterBox.SetActive(!inventory_.rocks.empty());
  textSearch->setText("");
  textSearch->setPlaceholder(MyTT::Searching);
  addTags();
  addMaterials();
  openPage(false);
}

void SearchPopup::openPage(bool filter) {
  objSearchKey->setActive(!filter);
  objFilter->setActive(filter);
}

// --- By a word

void SearchPopup::addTags() {
  // The chips flow like words in a text. `place` is the top left corner of the next chip, and its
  // y goes into the negative with each row.
  constexpr float kWidest = 200, kAround = 40, kGap = 16;
  const auto& tags = GameData::gI().hashtags->listHashtag;
  listTag->setActive(!tags.empty());
  contentTag->destroyChildren();
  Vec2 place(0);
  for (auto& tag : tags) {
    Object* made = instantiate(newUI("/TagItem"), contentTag.get());
    if (!made) return;
    const std::string text = "#" + tag->Hashtag;
    const MyButton button(made);
    made->need<Button>().setOnClick([this, text] { setTextSearch(text); });
    auto& label = made->find("Text")->need<Label>();
    label.setText(text);
    Rect& chip = *made->rect();
    // A label 90 wide makes a chip of 130; from 160 on the chip stays at 200.
    chip.setWidth(std::min(kWidest, label.preferredWidth() + kAround));
    // A chip that would stick out on the right begins a new row. With chips 50 high the rows stand
    // at 0, -66 and -132.
    if (place.x + chip.width() > contentTag->rect()->width()) place = {0, place.y - chip.height() - kGap};
    chip.anchorTo("left top");
    chip.setAnchored(place);
    place.x += chip.width() + kGap;
    // Grows with the rows so that the list can scroll to the last one: in the second row, with
    // chips 50 high, it is 50 + 66 = 116.
    contentTag->rect()->setHeight(chip.height() - place.y);
  }
  constexpr float kWithTags = 465, kWithout = 262;
  // Without tags the panel shrinks by the room that their list would take.
  objSearchKey->rect()->setHeight(tags.empty() ? kWithout : kWithTags);
}

void SearchPopup::setTextSearch(const std::string& text) { textSearch->setText(text); }

void SearchPopup::BtnSearch_Click() {
  close();
  inventory_.searchItem(textSearch->text());
}

// --- By a rock

static Task showIcon(Picture& icon, int16_t id) {
  // The picture may not be there yet, so it is asked for again in each frame. The icon is touched
  // only when it has come.
  ImagePtr image;
  while (!(image = IconTables::getTexturePar(id))) co_await nextFrame();
  icon.setTexture(image->texture);
  icon.setColor(Color(1));
}

void SearchPopup::addMaterials() {
  contentFilter->destroyChildren();
  std::vector<int16_t> rocks;  // each once, in the order of the things
  // Rocks 7, 3, 7 become 7, 3. The search through the list keeps the order, which a set would
  // lose.
  for (int16_t each : inventory_.rocks)
    if (std::ranges::find(rocks, each) == rocks.end()) rocks.push_back(each);
  for (int16_t id : rocks) {
    // A rock that the upgrade table does not know is left out, and the others still follow.
    const auto material = GameData::gI().upgrades->getMaterialUpdateInfo(id);
    Object* item = material ? instantiate(newUI("/FilterItem"), contentFilter.get()) : nullptr;
    if (!item) continue;
    item->name = "ItemFilter";
    item->find("Unfocus")->need<Picture>().setStyle(id == matFilter_ ? "cell.selected" : "cell");
    run(*item, showIcon(item->find("Icon")->need<Picture>(), material->idImg));
    item->find("Name")->need<Label>().setText(material->name);
    item->need<Button>().setOnClick([this, id, item = Ref(item)] { choose(id, *item); });
    item->find("Info")->need<Button>().setOnClick([this, id] { run(objPopup, lookAt(id)); });
  }
}

// The details cover it. After them one goes on choosing.
Task SearchPopup::lookAt(int16_t material) {
  // Remembered before the details open, to tell afterwards whether the player is still on the same
  // screen.
  const MyScreen* const screen = Canvas::gI().currentScreen();
  InfoItemPopup::gI().startUpdateItemInfo(material, "", "");
  while (InfoItemPopup::gI().isCurrent()) co_await nextFrame();
  // If another popup has come up meanwhile, or the screen has changed, this one stays away and
  // does not push itself in front.
  if (Canvas::gI().currentPopup || Canvas::gI().currentScreen() != screen) co_return;
  becomeCurrent();
  // InitUI() is not the way back here: it would empty the typed text and turn to the page with the
  // words.
  objPopup->setActive(true);
}

void SearchPopup::choose(int16_t material, Object& item) {
  matFilter_ = material;
  // Compares the object and not the id, and sets the style of each item, so the mark of the one
  // chosen before goes away as well.
  for (auto& each : contentFilter->children())
    each->find("Unfocus")->need<Picture>().setStyle(each.get() == &item ? "cell.selected" : "cell");
}

void SearchPopup::BtnFilter_Click() {
  close();
  // matFilter_ may be -1, as nothing was chosen, or a rock from an earlier inventory that this one
  // lacks. Then the popup closes without filtering.
  if (std::ranges::count(inventory_.rocks, matFilter_)) inventory_.filterItem(matFilter_);
}

static void showSample() {
  SearchPopup::Inventory inventory;
  for (const auto& each : GameData::gI().upgrades->listDataUpdate)
    if (each->isRock()) inventory.rocks.push_back(each->ID);
  SearchPopup::gI().start(std::move(inventory));
}
static const Showcase showcase("SearchPopup", showSample);
static const Showcase stones("SearchPopup.stones", [] {
  showSample();
  // Has to come after start(), because InitUI() ends on the page with the words.
  SearchPopup::gI().openPage(true);
});
