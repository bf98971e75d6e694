// The screen itself: its tabs, and what is typed on it.
#include "client/chat/ChatScreen.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/chat/ChatInput.h"
#include "client/chat/ChatTextField.h"
#include "client/chat/EmotionPopup.h"
#include "client/chat/OwnLines.h"
#include "client/chat/TabInboxCs.h"
#include "client/chat/isBlank.h"
#include "client/media/RecordPopup.h"
#include "client/net/GlobalService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/texts/chat.h"
#include "client/texts/clans.h"
#include "client/texts/money.h"
#include "client/texts/typing.h"
#include "client/ui/Showcase.h"
#include "client/ui/display/Hud.h"
#include "client/ui/longest.h"
#include "client/ui/parts/ipKeyboard.h"
#include "client/ui/templates.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

static const Binding<ChatScreen> parts(
    {"NewUI/Prefabs/VX2/Scrs/ChatScr"},
    {part("Top/BtnBack", &ChatScreen::btnBack), part("Top/ScrollView", &ChatScreen::scrollTab),
     part("Top/ScrollView/Content", &ChatScreen::contentTab), part("PanelSafe/Inbox", &ChatScreen::inbox),
     part("PanelSafe/Empty", &ChatScreen::txtEmpty), part("PanelSafe/ScrollView", &ChatScreen::scrollList),
     part("PanelSafe/ScrollView/Content", &ChatScreen::contentList), part("Bot", &ChatScreen::objBot),
     part("Bot/InputField", &ChatScreen::inputChat), part("Bot/BtnChat", &ChatScreen::btnChat),
     part("Bot/BtnIcon", &ChatScreen::btnIcon), part("Bot/BtnRecord", &ChatScreen::btnRecord)});

static const At restart(Moment::RestartScreens, [] { ChatScreen::gI().clearData(); });
static const Hud::Buttons button{{MyScreen::BT_MSG, [] { ChatScreen::gI().start(); }}};

ChatScreen::ChatScreen() {
  IDscreen = 6;
  isOver = hasLinesAbove = true;
  coveredBelow = 124;
  objScreen = instantiate(newUI("/Scrs/ChatScr"), Main::gI().panelOut.get());
  if (!objScreen) return;
  objScreen->setActive(false);
  parts.bind(*this, *objScreen);
  btnBack.SetActionOnClick([this] { BtnBack_Click(); });
  btnChat.SetActionOnClick([this] { BtnChat_Click(); });
  btnIcon.SetActionOnClick([] { EmotionPopup::gI().startSelectEmotion(); });
  btnRecord.SetActionOnClick([this] { BtnRecord_Click(); });
  // The text of the field keeps one character for each emoticon; the sprites are made only for
  // showing it.
  inputChat->setShown(shownInput);
  inputChat->setOnEnd([this](bool submitted) {
    if (submitted) BtnChat_Click();
  });
}

void ChatScreen::start() {
  if (!rememberLast()) return;
  Canvas::gI().currentDialog = nullptr;  // it would lie above
  missedLines_ = false;                  // all show anew
  showNoResetMirel();
  inputChat->setPlaceholder(MyTT::chat);
  if (chatPlayer) read(*chatPlayer);
  // These three go in this order: the tabs are drawn from listPlayer, and SetTabSelect needs both
  // the list and the drawn tabs.
  createDefaultTab();
  InitTabMenu();
  SetTabSelect(0);
}

void ChatScreen::openChatScreenWithPlayer(int32_t idPlayer, const std::string& name) {
  if (!IsCurrent()) start();
  // The blank text only makes sure that the conversation exists; without it the next call would
  // find nothing to open.
  addPlayer(idPlayer, name, "", false, 0);
  openDetailTabByIDPlayer(idPlayer);
}

// What has come meanwhile.
void ChatScreen::OnShow() {
  if (listPlayer.empty()) return;  // it opens for the first time
  onClanChanged();
  // Lines that came while another screen was in front only set the flag, so the list is built once
  // here, however many they were.
  if (std::exchange(missedLines_, false)) showLines();
}

// --- Leaving

bool ChatScreen::goBack() {
  BtnBack_Click();
  return true;
}

void ChatScreen::BtnBack_Click() {
  // From any other tab the first step back leads to the inbox, and only the next one leaves the
  // screen.
  if (indexTab != 0)
    SetTabSelect(0);
  else
    leave();
}

void ChatScreen::leave() {
  inputChat->leave();
  ipKeyboard::close();
  backToLast();
  Main::gI().UnloadUnusedAssets();
}

void ChatScreen::quitScreenIfFinishDance() {
  if (IsCurrent()) leave();
}

void ChatScreen::updateFunction() {
  MyScreen::updateFunction();
  updateLoadSound();
}

// Also below a popup.
void ChatScreen::update() {
  MyScreen::update();
  fitTabs();
  txtEmpty->object().setActive(indexTab == 0 ? listChildPlayer.empty() : contentList->children().empty());
}

// --- Tabs

void ChatScreen::createDefaultTab() {
  const auto add = [this](int32_t id, const std::string& name, int32_t kind) {
    // Can be called again at any time: a tab that is there stays, and a new one goes before the
    // first of a higher kind, which keeps listPlayer in order.
    if (std::ranges::find(listPlayer, id, &ElementPlayer::IDPlayer) != listPlayer.end()) return;
    const auto next = std::ranges::find_if(listPlayer, [&](auto& each) { return each->focusTab > kind; });
    listPlayer.insert(next, std::make_shared<ElementPlayer>(id, name, kind));
  };
  add(ID_TIN_DEN, MyTT::tinden, TIN_DEN);
  add(ID_CHUNG, MyTT::chung, CHUNG);
  add(ID_ADMIN, MyTT::admin, ADMIN);
  const auto& own = Canvas::gI().mirel;
  if (own && own->idClan != -1)
    add(ID_CLAN, MyTT::fam, CLAN);
  else
    forgetClan();
}

// Whoever has left it hears and says nothing there any more.
void ChatScreen::forgetClan() {
  // Takes its unread lines off the total while the conversation can still be found.
  if (const Conversation known = getPlayerChild(ID_CLAN)) read(*known);
  for (auto* list : {&listPlayer, &listChildPlayer})
    std::erase_if(*list, [](auto& each) { return each->focusTab == CLAN; });
}

void ChatScreen::onClanChanged() {
  const Mirel* const own = Mirel::own();
  if (!IsCurrent() || !own) return;
  const bool hasTab = std::ranges::find(listPlayer, ID_CLAN, &ElementPlayer::IDPlayer) != listPlayer.end();
  // Goes on only if the tab and the membership disagree, so a call without a change doesn't
  // disturb what is being typed.
  if (hasTab == (own->idClan != -1)) return;
  // Kept by ID, because adding or removing the clan's tab shifts the indices after it.
  const int32_t seen = listPlayer[indexTab]->IDPlayer;
  // SetTabSelect empties the field, so the text is saved here and put back if the same tab is
  // still there.
  const std::string typed = inputChat->text();
  createDefaultTab();
  InitTabMenu();
  const auto tab = std::ranges::find(listPlayer, seen, &ElementPlayer::IDPlayer);
  SetTabSelect(tab == listPlayer.end() ? 0 : size_t(tab - listPlayer.begin()));
  if (tab != listPlayer.end()) return inputChat->setText(typed);
  auto* const emoticons = engine::singleIfMade<EmotionPopup>();
  if (emoticons && emoticons->isCurrent()) emoticons->close();  // they were for the clan
}

// The first one stands at the right.
void ChatScreen::InitTabMenu() {
  std::vector<TabRow::Tab> tabs;
  // Each is put in front, which turns the order round. Of 4 tabs the one drawn at place 0 is index
  // 3 of listPlayer, so places and indices are converted by size - 1 - place, here and in
  // SetTabSelect.
  for (auto& each : listPlayer)
    tabs.insert(tabs.begin(), {.caption = each->name, .picture = {}, .chosen = {}});
  tabs_.show(*contentTab, tabs, [this](size_t place) {
    if (!Canvas::gI().currentPopup) SetTabSelect(listPlayer.size() - 1 - place);
  });
  fitTabs();
}

// All are in sight, in a narrow window too.
void ChatScreen::fitTabs() {
  constexpr float kBetween = 16;
  const float bar = scrollTab->window().width(), count = float(listPlayer.size());
  // The gaps are shared out as well: a bar of 704 with 4 tabs gives (704 + 16) / 4 - 16 = 164 for
  // each, and 4 * 164 + 3 * 16 is 704 again.
  for (size_t i = 0; i < listPlayer.size(); ++i)
    if (Object* const tab = tabs_.objectOf(i)) tab->rect()->setWidth((bar + kBetween) / count - kBetween);
  contentTab->rect()->setWidth(bar);
}

// The index has to be within listPlayer, which must not be empty. Everything that depends on the
// chosen tab is set here, and the lines come last because they need indexTab and chatPlayer.
void ChatScreen::SetTabSelect(size_t index) {
  tabs_.mark(listPlayer.size() - 1 - index);
  indexTab = index;
  txtEmpty->setText(index == 0 ? MyTT::emptyInbox : MyTT::chuacodulieu);
  const Conversation& tab = listPlayer[index];
  const Conversation known = getPlayerChild(tab->IDPlayer);
  // A tab may hold an empty object of its own, made before anything was said. The conversation
  // with the lines goes before it.
  chatPlayer = known ? known : tab;

  // Only kinds from CLAN on can be written to; sendSpecial has the same limit.
  const bool writes = chatPlayer->focusTab >= CLAN;
  constexpr float kBesideInput = 140, kAlone = 20;
  Rect& list = scrollList->rect();
  Vec4 margins = list.offsets();
  margins.y = writes ? kBesideInput : kAlone;
  list.setOffsets(margins);
  // What was typed for one conversation must not go to the next one.
  if (writes) inputChat->setText("");
  objBot->setActive(writes);
  if (writes) inputChat->select();
  const bool isInbox = chatPlayer->focusTab == TIN_DEN;
  inbox->object().setActive(isInbox);
  scrollList->object().setActive(!isInbox);
  showLines();
}

void ChatScreen::showLines() {
  if (indexTab == 0) return MakeListAllMess();
  // The first line may have begun the conversation after the tab was chosen, so it is looked up
  // again before it is read and shown.
  if (const Conversation known = getPlayerChild(chatPlayer->IDPlayer)) chatPlayer = known;
  read(*chatPlayer);
  chatPlayer->MakeListChatItem();
}

void ChatScreen::openDetailTabByIDPlayer(int32_t id) {
  if (const Conversation known = getPlayerChild(id)) open(known);
}

// A private one takes the place of the one before.
void ChatScreen::open(const Conversation& conversation) {
  if (conversation->focusTab == PLAYER) {
    // The one before loses only its tab; it stays in listChildPlayer and so in the inbox.
    std::erase_if(listPlayer, [](auto& each) { return each->focusTab == PLAYER; });
    listPlayer.push_back(conversation);
  } else if (std::ranges::find(listPlayer, conversation->IDPlayer, &ElementPlayer::IDPlayer) ==
             listPlayer.end()) {
    const auto next =
        std::ranges::find_if(listPlayer, [&](auto& each) { return each->focusTab > conversation->focusTab; });
    listPlayer.insert(next, conversation);
  }
  InitTabMenu();
  // Looked up after the inserting, since the tab may have landed anywhere in the order.
  const auto tab = std::ranges::find(listPlayer, conversation->IDPlayer, &ElementPlayer::IDPlayer);
  SetTabSelect(size_t(tab - listPlayer.begin()));
}

// In the open conversation only the new item is added, not the whole list. In the inbox the rows
// are shown anew, and behind another screen the line is marked as missed. A line for a
// conversation other than the open one needs nothing here, as choosing its tab builds its list.
void ChatScreen::lineAdded(const ElementPlayer& to) {
  if (!IsCurrent() || indexTab == 0) return linesChanged();
  if (GetFocusTabIdPlayer() == to.IDPlayer) to.addChatItem();
}

void ChatScreen::linesChanged() {
  missedLines_ = !IsCurrent();
  if (!missedLines_) showLines();
}

void ChatScreen::MakeListAllMess() {
  inbox->show(listChildPlayer, &ElementPlayer::IDPlayer,
              [](Object& cell, const Conversation& each) { cell.need<TabInboxCs>().SetInfo(*each); });
}

// --- Writing

static constexpr int kClanChat = 7;

// Tags become single characters first, so that an emoticon chosen from outside is erased like a
// typed one.
void ChatScreen::addText(const std::string& text) { inputChat->setText(inputChat->text() + toInput(text)); }

void ChatScreen::beginLine(const std::string& text) {
  // Where the lower bar is hidden nothing can be written, so the text is dropped.
  if (!objBot->active()) return;
  inputChat->select();
  addText(text);
}

void ChatScreen::BtnChat_Click() {
  const std::string typed = fromInput(inputChat->text());
  const std::string converted = ChatTextField::revertIconString(ChatTextField::convertIconString(typed));
  inputChat->setText("");
  inputChat->select();  // for the next one
  // Blank input ends here too, with the field already emptied.
  if (isBlank(converted) || !chatPlayer) return;
  const TouchCheck touched;
  if (chatPlayer->focusTab == CLAN) {
    GlobalService::gI().ChatClanGroup(kClanChat, converted, 0);  // the server sends it back
  } else if (chatPlayer->focusTab == PLAYER) {
    // Both forms go along: the converted one finds the line again in takeBack, and the typed one
    // can return to the field.
    OwnLines::gI().write({chatPlayer->IDPlayer, chatPlayer->name, typed, converted});
  }
}

void ChatScreen::addOwnLine(int32_t to, const std::string& name, const std::string& converted) {
  // Begins a private conversation without a line, so that the pointer below is not null.
  if (!getPlayerChild(to)) addPlayer(to, name, "", false, 0);
  getPlayerChild(to)->addText(ChatTextField::convertForeign(converted), true);
}

void ChatScreen::takeBack(int32_t to, const std::string& typed, const std::string& converted) {
  const Conversation conversation = getPlayerChild(to);
  // Needs the same conversion as in addOwnLine, or the text would not match the line that was
  // added.
  if (!conversation || !conversation->takeBack(ChatTextField::convertForeign(converted))) return;
  linesChanged();
  // The text returns to the field only if the same conversation is open and nothing new has been
  // typed, which it would overwrite.
  if (IsCurrent() && chatPlayer == conversation && inputChat->text().empty())
    inputChat->setText(toInput(typed));
}

void ChatScreen::takeBackVoice(int32_t IDvoice) {
  // Only the recording is known, not where it was added, so every conversation is asked.
  for (const Conversation& each : listChildPlayer)
    if (each->takeBackVoice(IDvoice)) linesChanged();
}

void ChatScreen::BtnRecord_Click() {
  const Mirel* const own = Mirel::own();
  if (!chatPlayer || !own) return;
  // A recording for the clan is started under the own ID and name, a private one under those of
  // the other player.
  if (chatPlayer->focusTab == CLAN)
    RecordPopup::gI().startRecord(RecordPopup::TYPE_CLAN, own->ID, own->name);
  else
    RecordPopup::gI().startRecord(RecordPopup::TYPE_PERSION, chatPlayer->IDPlayer, chatPlayer->name);
}

void ChatScreen::sendSpecial(const std::string& key, int typeMess) {
  if (!chatPlayer || chatPlayer->focusTab < CLAN) return;
  const std::string code = ElementPlayer::exportText(key);
  const TouchCheck touched;
  if (chatPlayer->focusTab == CLAN) return GlobalService::gI().ChatClanGroup(kClanChat, code, typeMess);
  // The typed text is empty, as this didn't come from the field; if it is taken back there is
  // nothing to return.
  OwnLines::gI().write({chatPlayer->IDPlayer, chatPlayer->name, "", code, typeMess});
}

// --- Looks

static void fillShowcase() {
  ChatScreen& chat = ChatScreen::gI();
  chat.clearData();
  chat.addPlayer(ChatScreen::ID_CHUNG, "", "Thảo Vy: Ai đi biển không? :)", false, 0);
  chat.addPlayer(ChatScreen::ID_ADMIN, "", MyTT::bankodutien, false, 0);
  chat.addPlayer(7, longestName(), "Chào bạn! =hi", false, 0);
  // A second line by the same speaker, longer than the first, shows a bubble without a repeated
  // picture.
  chat.addPlayer(7, longestName(),
                 "See you at the beach at eight. Bring your board, the waves are high! =sun", false, 0);
  chat.addPlayer(8, "Rosa", "[e100]", false, 1);
}

static void openConversation() {
  fillShowcase();
  ChatScreen& chat = ChatScreen::gI();
  chat.start();
  chat.openChatScreenWithPlayer(7, longestName());
  // The conversation was opened just above, so chatPlayer is set and these lines land in it.
  chat.chatPlayer->addText("Tuyệt! :)", true);
  chat.chatPlayer->addText("[e100]", true);
}

static const Showcase showcases[]{{"ChatScreen",
                                   [] {
                                     fillShowcase();
                                     ChatScreen::gI().start();
                                   }},
                                  {"ChatScreen.player", openConversation},
                                  {"EmotionPopup", [] {
                                     openConversation();
                                     EmotionPopup::gI().startSelectEmotion();
                                   }}};
