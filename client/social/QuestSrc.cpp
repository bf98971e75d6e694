/*
 * Shows the missions in groups, with a tab for each group, a list of its missions and the details
 * of the chosen one. The structs at the end read the server's messages and pass them to
 * OpenQuestScr, onDetail or onResult. The first list brings just names and states; choosing a row
 * asks for the rest, and until `icons` is filled no button is offered. The chosen mission is kept
 * as an index and looked up through quest(), which may be null. After a change of state the
 * details are requested again.
 */
#include "client/social/QuestSrc.h"

#include <algorithm>

#include "client/base/myReader.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/SetTextureUI.h"
#include "client/data/tables/ItemTable.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/social/kinds.h"
#include "client/texts/answers.h"
#include "client/texts/gifts.h"
#include "client/texts/missions.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/ui/display/Hud.h"
#include "client/ui/parts/whenResized.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/resources/Pictures.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

// These have to stand before `window`: static objects of one source file are made in the order in
// which they are written, and `window` builds its paths from them.
static const std::string kLeft = "PanelSafe/QuestTask/Left/",
                         kInfo = "PanelSafe/QuestTask/Right/ScrollViewInfo";
static const Window<QuestSrc> window(
    "/Scrs/QuestScr",
    {part("Top/BtnBack", &QuestSrc::btnBack), part("Top/ScrollView/Content", &QuestSrc::contentTab),
     part(kLeft + "ScrollView", &QuestSrc::list), part(kLeft + "BtnReset", &QuestSrc::btnReset),
     part(kInfo, &QuestSrc::info), part(kInfo + "/Content/Duty", &QuestSrc::duty),
     part(kInfo + "/Content/Content", &QuestSrc::content),
     part(kInfo + "/Content/Reward", &QuestSrc::rewardTitle),
     part(kInfo + "/Content/Rewards", &QuestSrc::rewards), part(kInfo + "/Content/Space", &QuestSrc::space),
     part(kInfo + "/Content/BtnNhanNV", &QuestSrc::btnNhanNV),
     part(kInfo + "/Content/BtnHuyNV", &QuestSrc::btnHuyNV),
     part(kInfo + "/Content/BtnNhanThuong", &QuestSrc::btnNhanThuong),
     part(kInfo + "/Content/ObjDaHoanThanh", &QuestSrc::done),
     part(kInfo + "/Content/ObjDaHoanThanh/Text", &QuestSrc::doneText)});

// What the requests ask for, and the answers tell.
static const Hud::Buttons button{
    {MyScreen::BT_QUEST, [] { GlobalService::gI().getQuest(questKinds::All, 0, 0); }}};

QuestSrc::QuestSrc() {
  IDscreen = 11;
  objScreen = window.make(*this, Main::gI().panelOut.get());
  if (!objScreen) return;
  // The filler below the text depends on the height of the visible area, so it is worked out anew
  // when that changes.
  whenResized(info->object(), [this] { fillPage(); });
  btnBack.SetActionOnClick([this] { BtnBack_Click(); });
  btnReset.SetActionOnClick([this] { HandleBtnReset(); });
  // One handler serves the three buttons, since the mission's state tells which of them was
  // visible.
  for (MyButton* each : {&btnNhanNV, &btnHuyNV, &btnNhanThuong})
    each->SetActionOnClick([this] { HandleBtnInQuest(); });
}

// --- Coming and going

void QuestSrc::OpenQuestScr(std::vector<MainQuest> all) {
  // If this is refused, the list stays as it was, and so do the pointers and indices into it.
  if (!rememberLast()) return;
  listQuest = std::move(all);
  showNoResetMirel();
  InitUI();
}

void QuestSrc::InitUI() {
  if (!objScreen) return;
  btnReset.SetText("Reset");
  btnNhanNV.SetText(MyTT::nhannv);
  btnHuyNV.SetText(MyTT::huynv);
  btnNhanThuong.SetText(MyTT::nhanqua);
  rewardTitle->setText(MyTT::reward);
  doneText->setText(MyTT::daHoanThanh);
  std::vector<TabRow::Tab> captions;
  // The captions are in the order of `listQuest`, so the index of a tab is the index of its group.
  for (const MainQuest& each : listQuest) captions.push_back({each.name, {}, {}});
  tabs_.show(*contentTab, captions, [this](size_t index) {
    if (!Canvas::gI().currentPopup) SetTabSelect(index);
  });
  SetTabSelect(0);
}

bool QuestSrc::goBack() {
  BtnBack_Click();
  return true;
}

void QuestSrc::BtnBack_Click() {
  Main::gI().UnloadUnusedAssets();
  backToLast();
}

// --- Choosing

DetailQuest* QuestSrc::quest() {
  MainQuest* const all = group();
  // A group without missions has index 0 and size 0 and gives null here, as does a missing group.
  // Callers have to check.
  return all && indexDetailQuest_ < all->listQuestDetail.size() ? &all->listQuestDetail[indexDetailQuest_]
                                                                : nullptr;
}

// Looks by the server's ids, not by position. An answer may concern a group or mission that isn't
// in the present list, which gives null. The pointer holds until `listQuest` is replaced.
DetailQuest* QuestSrc::find(int8_t group, int16_t quest) {
  const auto all = std::ranges::find(listQuest, group, &MainQuest::idMainQuest);
  if (all == listQuest.end()) return nullptr;
  const auto found = std::ranges::find(all->listQuestDetail, quest, &DetailQuest::id);
  return found == all->listQuestDetail.end() ? nullptr : &*found;
}

void QuestSrc::SetTabSelect(size_t index) {
  tabs_.mark(index);
  curTabQuest_ = index;
  // Set back together with the tab: a row number from a longer list could lie beyond the end of
  // this one.
  indexDetailQuest_ = 0;
  const bool isRepeated = group() && group()->typeQ == 1;
  constexpr float kBesideReset = 145, kAlone = 20;
  btnReset.SetActive(isRepeated);
  Rect& area = *list->object().rect();
  Vec4 margins = area.offsets();
  // Where there is a reset button the list leaves 145 for it, otherwise it takes the room down to
  // 20.
  margins.y = isRepeated ? kBesideReset : kAlone;
  area.setOffsets(margins);
  showRows();
  // The list may still be scrolled to where the last group was left, so it goes back to the top
  // before the first mission is chosen.
  list->scrollToRow(0);
  SetCurTabQuest(0);
}

void QuestSrc::showRows() {
  list->show(group() ? group()->listQuestDetail : std::vector<DetailQuest>(), &DetailQuest::id,
             [this](Object& cell, const DetailQuest& each, int row) { fillRow(cell, each, size_t(row)); });
}

void QuestSrc::fillRow(Object& cell, const DetailQuest& each, size_t row) {
  cell.need<Picture>().setStyle(row == indexDetailQuest_ ? "cell.selected" : "cell");
  cell.find("Title")->need<Label>().setText(each.name);
  static constexpr const char* kLabels[]{"Open", "Received", "Reward", "Complete"};
  Object& status = *cell.find("Status");
  // A state outside 0 to 3 has no label, so the picture is hidden and `kLabels` isn't read. State
  // 2, for example, shows "Label_Reward".
  status.setActive(each.process >= 0 && size_t(each.process) < std::size(kLabels));
  if (status.activeSelf())
    status.need<Picture>().setSprite(
        loadSprite("NewUI/VX2/image/Mission - Chat/Label_" + std::string(kLabels[each.process])));
  // The chosen row is left out, as a second click would just scroll its text up and request the
  // same details again.
  cell.need<Button>().setOnClick([this, row] {
    if (!Canvas::gI().currentPopup && row != indexDetailQuest_) SetCurTabQuest(row);
  });
}

void QuestSrc::SetCurTabQuest(size_t index) {
  // Comes first, since the rows and the details below both read it. The request goes last: what is
  // known is shown at once, and onDetail redraws when the answer is there.
  indexDetailQuest_ = index;
  list->refresh();
  setInfoDetailQuest();
  info->scrollTo(Vec2(0));
  requestInfoDetailQuest();
}

void QuestSrc::requestInfoDetailQuest() {
  if (quest()) GlobalService::gI().getQuest(questKinds::Detail, group()->idMainQuest, quest()->id);
}

// --- The details

void QuestSrc::setInfoDetailQuest() {
  // Also handles the case that nothing is chosen: the texts become empty, the state is -1, and an
  // empty mission is passed on so that old rewards are cleared.
  const DetailQuest* const shown = quest();
  const int state = shown && shown->icons ? shown->process : -1;  // nobody accepts what he hasn't read
  std::string what = shown ? shown->detailDuty : "";
  if (what.ends_with('\n')) what.pop_back();
  duty->setText(what);
  content->setText(shown ? shown->content : "");
  btnNhanNV.SetActive(state == DetailQuest::Open);
  btnHuyNV.SetActive(state == DetailQuest::Accepted);
  btnNhanThuong.SetActive(state == DetailQuest::Done);
  done->setActive(state == DetailQuest::Rewarded);
  showRewards(shown ? *shown : DetailQuest());
  // Has to follow the texts, the buttons and the rewards, as their heights make up the content
  // that it measures.
  fillPage();
}

// The button stands at its lower end.
void QuestSrc::fillPage() {
  // The filler is set to zero before measuring, or its own height would count as content. With 600
  // visible and 450 filled it becomes 150; longer content gives 0 and is scrolled.
  space->setHeight(0);
  space->setHeight(std::max(0.f, info->rect().height() - info->content().height()));
}

void QuestSrc::showRewards(const DetailQuest& quest) {
  // Rewards that haven't been told yet and a mission without rewards look the same here: title and
  // row are hidden.
  const bool isAny = quest.icons && !quest.icons->empty();
  // Starts as true on each call and turns false with the first picture that isn't there, which
  // makes update() try again. With no rewards it stays true, and the retries end.
  isFullIconReward_ = true;
  rewardTitle->object().setActive(isAny);
  rewards->setActive(isAny);
  rewards->destroyChildren();
  if (!isAny) return;
  for (const auto& each : *quest.icons) {
    Object* const cell = instantiate(newUI("/RewardItem"), rewards.get());
    if (!cell) return;
    auto& icon = cell->find("Icon")->need<Picture>();
    icon.object().setActive(each.id != -1);
    // An id of -1 has no picture, so it mustn't count as one that is still missing. The `&=` still
    // runs for the icons after a missing one, so those that are there appear at once.
    if (each.id != -1)
      isFullIconReward_ &=
          SetTextureUI(icon, AssetManager::gI().GetAsset(each.kind, each.id, true)->GetImage(), 1);
    cell->find("Text")->need<Label>().setText(each.caption);
  }
}

// Pictures may come late.
void QuestSrc::update() {
  MyScreen::update();
  // Builds the row of rewards anew on each update until its pictures are there.
  if (!isFullIconReward_ && quest()) showRewards(*quest());
}

void QuestSrc::HandleBtnInQuest() {
  const DetailQuest* const shown = quest();
  if (!shown || shown->process == DetailQuest::Rewarded) return;
  // Takes the ids by value. The question below may be answered much later, when another mission is
  // chosen or the list has been replaced.
  const auto change = [group = group()->idMainQuest, id = shown->id] {
    GlobalService::gI().getQuest(questKinds::Change, group, id);
  };
  // Accepting and collecting a reward go out directly. Only giving up a mission is asked about
  // first.
  if (shown->process != DetailQuest::Accepted) return change();
  // "Cancel" would say both that the mission ends and that it goes on.
  const auto yes = [change] {
    InfoPopup::gI().end();
    change();
  };
  InfoPopup::gI().startYesNo(MyTT::bancomuonhuynv + " " + shown->name,
                             std::make_shared<Command>(MyTT::yes, yes));
}

void QuestSrc::HandleBtnReset() {
  // Concerns the whole group, so the place of the mission holds 0.
  if (group()) GlobalService::gI().getQuest(questKinds::Reset, group()->idMainQuest, 0);
}

// --- From the server

void QuestSrc::onDetail(int8_t group, DetailQuest told) {
  // The mission is overwritten where it stands, so its address stays the same, and changed() can
  // compare it with the chosen one.
  DetailQuest* const known = find(group, told.id);
  if (!known) return;
  *known = std::move(told);
  changed(*known);
}

// Also while another screen covers this one.
void QuestSrc::changed(const DetailQuest& known) {
  // The details are redrawn only for the mission on view. The rows are filled in either case, as a
  // label may have changed.
  if (&known == quest()) setInfoDetailQuest();
  showRows();
}

void QuestSrc::onResult(int8_t group, int16_t id, int8_t result) {
  // The results count from 1. Another value leaves the state alone, but the rows are still redrawn
  // and the details requested.
  enum { kAccepted = 1, kRewarded, kCancelled, kNothing };
  DetailQuest* const known = find(group, id);
  if (!known) return;
  if (result == kAccepted) {
    InfoPopup::gI().startOK(MyTT::bandanhannv + " " + known->name + ".");
    known->process = DetailQuest::Accepted;
  }
  if (result == kRewarded) known->process = DetailQuest::Rewarded;
  if (result == kCancelled) known->process = DetailQuest::Open;
  if (result == kNothing) known->process = kNothing;
  changed(*known);
  // The result carries no texts or rewards, so they are asked for again. The answer goes through
  // onDetail and replaces what was set here, including the state.
  GlobalService::gI().getQuest(questKinds::Detail, group, id);
}

namespace {

// Reads groups and missions in the order in which they are sent. A count of zero or less reads no
// entries.
struct AllQuests {
  explicit AllQuests(myReader& in) {
    for (int groups = in.ReadSByte(); groups > 0; --groups) {
      MainQuest& each = all.emplace_back();
      each.idMainQuest = in.ReadSByte();
      each.name = in.ReadUTF();
      for (int left = in.ReadShort(); left > 0; --left) {
        DetailQuest& quest = each.listQuestDetail.emplace_back();
        quest.id = in.ReadShort();
        quest.name = in.ReadUTF();
        quest.process = in.ReadSByte();
      }
      each.typeQ = in.ReadSByte();
      // The text has to be read even so, because the next group begins right behind it.
      if (each.typeQ > 0) in.ReadUTF();  // a caption that nothing shows
    }
  }
  void apply() { QuestSrc::gI().OpenQuestScr(std::move(all)); }
  std::vector<MainQuest> all;
};

struct Detail {
  explicit Detail(myReader& in) : group(in.ReadSByte()) {
    quest.id = in.ReadShort();
    quest.name = in.ReadUTF();
    quest.detailDuty = in.ReadUTF();
    quest.content = in.ReadUTF();
    quest.process = in.ReadSByte();
    quest.reward = in.ReadUTF();
    // Filled even if no rewards follow. An empty list means that the details are known, while none
    // at all keeps the buttons hidden in setInfoDetailQuest.
    quest.icons.emplace();
    for (int left = in.ReadSByte(); left > 0; --left) quest.icons->push_back(readIcon(in));
  }
  static DetailQuest::Icon readIcon(myReader& in) {
    constexpr int kPart = 4, kItem = 5;
    const int kind = in.ReadSByte();
    // For a kind outside 0 to 5 nothing more is read, neither an id nor a caption.
    if (kind < 0 || kind > kItem) return {};
    // The id is read before the caption: within braces the values are evaluated from left to
    // right, which a call with parentheses wouldn't promise.
    DetailQuest::Icon icon{kind == kPart ? AssetKind::PartIcon : AssetKind::HouseIcon, in.ReadShort(),
                           in.ReadUTF()};
    if (kind == kItem) {
      // For this kind the number names an item and not a picture, so it is exchanged for the
      // item's icon. An unknown item gives -1, and showRewards then shows the caption without a
      // picture.
      const auto item = GameData::gI().items->getItemInventoryInfo(icon.id);
      icon.id = item ? item->IDIcon : int16_t(-1);
    }
    return icon;
  }
  void apply() { QuestSrc::gI().onDetail(group, std::move(quest)); }
  int8_t group;
  DetailQuest quest;
};

struct Result {
  // Members are initialised in the order of their declaration below, which therefore has to match
  // the order in the message.
  explicit Result(myReader& in) : group(in.ReadSByte()), quest(in.ReadShort()), result(in.ReadSByte()) {}
  void apply() const { QuestSrc::gI().onResult(group, quest, result); }
  int8_t group;
  int16_t quest;
  int8_t result;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::GET_QUEST, questKinds::All, reads<AllQuests>},
                                      {Cmd_Message::GET_QUEST, questKinds::Detail, reads<Detail>},
                                      {Cmd_Message::GET_QUEST, questKinds::Change, reads<Result>}};

DetailQuest example(int16_t id, int8_t state, const std::string& name) {
  DetailQuest quest;
  quest.id = id;
  quest.process = state;
  quest.name = name;
  return quest;
}

const Showcase showcase("QuestSrc", [] {
  QuestSrc& quests = QuestSrc::gI();
  quests.OpenQuestScr(
      {{1,
        1,
        "Every day",
        {example(1, DetailQuest::Accepted, "Say hello"), example(2, DetailQuest::Done, "A walk in the park"),
         example(3, DetailQuest::Accepted, "A dance in the evening"), example(4, DetailQuest::Open, "A race"),
         example(5, DetailQuest::Rewarded, "Water for the tomatoes")}},
       {2, 0, "First steps", {}}});
  // A copy of the first mission, completed with texts and rewards and sent through onDetail as an
  // answer would be. The list has to be open before, as onDetail ignores missions it doesn't know.
  DetailQuest shown = quests.listQuest[0].listQuestDetail[0];
  shown.detailDuty = "Say something in the park.";
  shown.content = "People there are friendly, and some of them are looking for somebody to dance with.";
  shown.icons = {{AssetKind::HouseIcon, 7901, "200"}, {}};
  quests.onDetail(1, shown);
});

}  // namespace
