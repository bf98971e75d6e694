/*
 * Shows emoticons, stickers and buzzes in a grid with tabs and passes on the one that is clicked.
 * The two start methods gather the tabs and set chosen_, then open() builds the tab buttons and
 * SelectTab fills the grid. A cell knows just its index, which Emotion_Click looks up in
 * tabs_[tab_], so these two must match what is shown. The id goes to chosen_ if that is set,
 * otherwise the pick goes to ChatScreen. Which tabs the player owns comes from the server through
 * OwnTabs.
 */
#include "client/chat/EmotionPopup.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/chat/ChatScreen.h"
#include "client/chat/ChatTextField.h"
#include "client/chat/ObjEmotionCs.h"
#include "client/data/GameData.h"
#include "client/data/tables/EmotionTable.h"
#include "client/data/tables/IconTables.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

static const Window<EmotionPopup> window("/Popups/EmotionPopup",
                                         {part("Bg", &EmotionPopup::bg), part("Bg/Line", &EmotionPopup::line),
                                          part("Bg/ScrollViewEmotion", &EmotionPopup::scrollEmotion),
                                          part("Bg/ScrollViewEmotion/Content", &EmotionPopup::contentEmotion),
                                          part("Bg/ScrollViewTab", &EmotionPopup::scrollTab),
                                          part("Bg/ScrollViewTab/Content", &EmotionPopup::contentTab)});

void EmotionPopup::SetNewUI() {
  if (!build(window)) return;
}

// --- What there is to pick

// The first of each buzz, all on one tab at the end.
void EmotionPopup::startSelectEmotion() {
  const auto& own = Canvas::gI().mirel;
  // Nothing opens until the own tabs have arrived.
  if (!own || own->idTabEmotion.empty()) return;
  std::vector<TabEmotion> tabs;
  TabEmotion buzzes{EmotionTab::BUZZ, 0, {}};
  for (int16_t id : own->idTabEmotion) {
    const auto tab = GameData::gI().emotions->getEmotionTab(id);
    if (!tab) continue;
    if (tab->type != EmotionTab::BUZZ) {
      tabs.push_back({tab->type, tab->idImgTab, tab->listEmotionID});
      continue;
    }
    buzzes.listEmo.push_back(tab->listEmotionID.front());
    // Overwritten by each buzz tab, so the shared tab shows the picture of the last one.
    buzzes.idImgTab = tab->idImgTab;
  }
  if (!buzzes.listEmo.empty()) tabs.push_back(std::move(buzzes));
  // Without this, a callback left from startSelectEmoProfile would get the pick instead of the
  // chat.
  chosen_ = nullptr;
  open(std::move(tabs));
}

void EmotionPopup::startSelectEmoProfile(std::function<void(int16_t)> chosen) {
  constexpr int16_t kMoods = 1;
  const auto tab = GameData::gI().emotions->getEmotionTab(kMoods);
  if (!tab) return;
  chosen_ = std::move(chosen);
  open({{tab->type, tab->idImgTab, tab->listEmotionID}});
}

void EmotionPopup::open(std::vector<TabEmotion> tabs) {
  if (!objPopup || tabs.empty()) return;
  tabs_ = std::move(tabs);
  addTabs();
  show();
  // tab_ outlives the popup's closing, so the last tab is chosen again. The new list may be
  // shorter: after tab 3, a list with a single tab falls back to 0.
  SelectTab(tab_ < tabs_.size() ? tab_ : 0);
}

// --- Tabs

void EmotionPopup::addTabs() {
  constexpr float kHeight = 96, kLeft = 60, kBelow = 30;
  contentTab->destroyChildren();
  buttons_.clear();
  for (size_t i = 0; i < tabs_.size(); ++i) {
    Object* const made = instantiate(newUI("/BtnTab"), contentTab.get());
    if (!made) return;
    made->name = "BtnTab_" + std::to_string(i);
    made->rect()->setAnchored({kLeft, -kHeight * float(i)});
    buttons_.emplace_back(made).SetActionOnClick([this, i] { SelectTab(i); });
  }
  // Four tabs give 96 * 4 + 30 = 414.
  contentTab->rect()->setHeight(kHeight * float(tabs_.size()) + kBelow);
  scrollTab->scrollTo(Vec2(0));
  hasPictures_ = showTabPictures();
  showColumn(tabs_.size() > 1);
}

// One kind needs no tabs.
void EmotionPopup::showColumn(bool isShown) {
  // Without the column, the width drops to 632 and the left margin to 32. Both lose the same 128,
  // so the grid keeps its width.
  constexpr float kWidth = 760, kColumn = 128, kBeside = 160;
  scrollTab->object().setActive(isShown);
  line->setActive(isShown);
  bg->setWidth(isShown ? kWidth : kWidth - kColumn);
  Vec4 margins = scrollEmotion->rect().offsets();
  margins.x = isShown ? kBeside : kBeside - kColumn;
  scrollEmotion->rect().setOffsets(margins);
}

bool EmotionPopup::showTabPictures() {
  constexpr float kSize = 72;
  bool all = true;
  for (size_t i = 0; i < buttons_.size(); ++i) {
    const ImagePtr picture = IconTables::getTexturePar(tabs_[i].idImgTab);
    // &= doesn't stop at the first failure, so later buttons still get their pictures. The scale
    // brings a picture to 72 wide: one of 36 is doubled. std::max keeps a width of 0 from dividing
    // by zero.
    all &= picture && buttons_[i].SetTextures(picture->texture, picture->texture,
                                              kSize / float(std::max(picture->w, 1)));
  }
  return all;
}

void EmotionPopup::update() {
  // Pictures that weren't there when the tabs were built are tried again until all are set.
  if (!hasPictures_) hasPictures_ = showTabPictures();
}

void EmotionPopup::SelectTab(size_t index) {
  tab_ = index;
  for (size_t i = 0; i < buttons_.size(); ++i) {
    buttons_[i].SetFocus(i == index);
    buttons_[i].button->object().find("Around")->need<Picture>().setColor(rgb(0xe3dcfc, i == index ? 1 : 0));
  }

  // Stickers are larger than what stands in a text.
  const bool isFirst = index == 0;
  // Both grids are equally wide: 6 * (48 + 48) and 3 * (144 + 48) are 576. The single tab of
  // startSelectEmoProfile has index 0 too and so gets the small cells.
  const size_t perRow = isFirst ? 6 : 3;
  const float size = isFirst ? 48 : 144;
  constexpr float kBetween = 48, kAround = 24;
  contentEmotion->destroyChildren();
  const auto& list = tabs_[index].listEmo;
  for (size_t i = 0; i < list.size(); ++i) {
    Object* const made = instantiate(newUI("/ObjEmotion"), contentEmotion.get());
    if (!made) return;
    made->name = "Item: " + std::to_string(i);
    made->rect()->setSize(Vec2(size));
    // On the first tab, cell 7 is in column 1 and row 1, so it lies at 96 + 24 = 120 from the left
    // and -120 from the top.
    made->rect()->setAnchored(
        {(size + kBetween) * float(i % perRow) + kAround, -(size + kBetween) * float(i / perRow) - kAround});
    made->need<ObjEmotionCs>().SetInfo(int(i), GameData::gI().emotions->getEmotionInfo(list[i]),
                                       [this](int cell) { Emotion_Click(size_t(cell)); });
  }
  // Rounded up, so that a row that isn't full counts: 7 cells with 6 per row make 2 rows, and
  // filled is 96 * 2 + 24 = 216.
  const size_t rows = (list.size() + perRow - 1) / perRow;
  const float filled = (size + kBetween) * float(rows) + kAround;
  contentEmotion->rect()->setHeight(filled);
  constexpr float kHighest = 640, kAtEnds = 40;
  // With several tabs the height stays the same whichever is selected. A single one shrinks to its
  // content, here 216 + 40 = 256, and scrolls beyond the limit.
  bg->setHeight(tabs_.size() > 1 ? kHighest : std::min(filled + kAtEnds, kHighest));
  scrollEmotion->scrollTo(Vec2(0));
}

// --- Picking

void EmotionPopup::Emotion_Click(size_t index) {
  const TabEmotion& tab = tabs_[tab_];
  // The id and type are copied before end() and the callback, so nothing after that depends on
  // tabs_. at() throws for an index outside the list.
  const int16_t id = tab.listEmo.at(index);
  const int type = tab.type;
  end();
  if (chosen_) return chosen_(id);
  ChatScreen& chat = ChatScreen::gI();
  // An emoticon for texts joins the line being typed, as a tag. A sticker or buzz is sent at once
  // by its key, and nothing happens if the table doesn't know the id.
  if (type == EmotionTab::SMILE)
    chat.addText(ChatTextField::convert_ID_ICON(id));
  else if (const auto emotion = GameData::gI().emotions->getEmotionInfo(id))
    chat.sendSpecial(emotion->DeviceKey, type);
}

// --- From the server

namespace {

struct OwnTabs {
  // The order of reading is that of the message: a short count with shorts, then two lists with a
  // byte count and bytes. A count of zero or less gives an empty list.
  explicit OwnTabs(myReader& in) {
    for (int count = in.ReadShort(); count > 0; --count) tabs.push_back(in.ReadShort());
    for (auto* each : {&titles, &titlesOfCouples})
      for (int count = in.ReadByte(); count > 0; --count) each->push_back(in.ReadByte());
  }
  void apply() {
    const auto& own = Canvas::gI().mirel;
    // Without an own character the lists are dropped. Otherwise they replace the old ones as a
    // whole.
    if (!own) return;
    own->idTabEmotion = std::move(tabs);
    own->idTitle = std::move(titles);
    own->idTitleMarry = std::move(titlesOfCouples);
  }
  std::vector<int16_t> tabs;
  std::vector<int8_t> titles, titlesOfCouples;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::EMOTION_TAB, reads<OwnTabs>}};

}  // namespace
