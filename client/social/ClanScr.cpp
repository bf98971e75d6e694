/*
 * Shows three views in one window: the player's own clan, the ranking and the details of one clan,
 * with type telling which is open. Buttons send requests, and the answers come in through
 * updateSetInfoClan() and updateClanDetailInfo(), which change ranking or clanFocus and redraw.
 * asked_ holds the clan whose details are awaited, so that a late answer doesn't replace what the
 * player has since turned to. openScreen() fills in the texts and begins with the own clan;
 * setOwnClan() and onGiven() keep the view in step with changes to it.
 */
#include "client/social/ClanScr.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/chat/ChatScreen.h"
#include "client/chat/ChatTextField.h"
#include "client/chat/isBlank.h"
#include "client/data/GameData.h"
#include "client/data/LatePicture.h"
#include "client/data/ResGame.h"
#include "client/data/tables/EmotionTable.h"
#include "client/data/tables/IconTables.h"
#include "client/media/RecordPopup.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/social/MoneyClanPopup.h"
#include "client/social/kinds.h"
#include "client/social/questions.h"
#include "client/social/rankLook.h"
#include "client/texts/clans.h"
#include "client/texts/typing.h"
#include "client/ui/Window.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Window<ClanScr> window(
    "/Scrs/ClanScr", {part("Top/BackBtn", &ClanScr::btnBack),
                      part("Top/BtnMyClan", &ClanScr::btnMyClan),
                      part("Top/BtnRank", &ClanScr::btnRank),
                      part("Top/ObjSearch", &ClanScr::objSearch),
                      part("Top/ObjSearch/InputSearch", &ClanScr::inputSearch),
                      part("Top/ObjSearch/BtnSearch", &ClanScr::btnSearch),
                      part("PanelSafe/MyClanScr", &ClanScr::objMyClan),
                      part("PanelSafe/MyClanScr/PanelDefault/DefaultNotice/Text", &ClanScr::txtNotice),
                      part("PanelSafe/MyClanScr/PanelDefault/Emblem_{}", &ClanScr::emblems),
                      part("PanelSafe/MyClanScr/PanelDefault/BtnCreate", &ClanScr::btnCreate),
                      part("PanelSafe/MyClanScr/PanelDefault/BtnSearch", &ClanScr::btnFind),
                      part("PanelSafe/RankScr", &ClanScr::objRank),
                      part("PanelSafe/RankScr/Bg/ScrollViewClan", &ClanScr::listRank),
                      part("PanelSafe/RankScr/RankInfo/Tab_{}", &ClanScr::btnSorts),
                      part("PanelSafe/RankScr/Bg/TopTitle/ChuFam", &ClanScr::capChuFam),
                      part("PanelSafe/RankScr/Bg/TopTitle/ThanhVien", &ClanScr::capThanhVien),
                      part("PanelSafe/RankScr/Bg/TopTitle/DongGop", &ClanScr::capDongGop),
                      part("PanelSafe/PanelInfoClan", &ClanScr::objInfo),
                      part("PanelSafe/PanelInfoClan/ScrollView", &ClanScr::listMember),
                      part("PanelSafe/PanelInfoClan/Info/TopTitle/DongGop", &ClanScr::capGiven),
                      part("PanelSafe/PanelInfoClan/Info/TopTitle/OfLevels/Levels", &ClanScr::capLevels),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/Info/NameFamTxt", &ClanScr::txtName),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/Info/OwnerNameTxt", &ClanScr::txtOwner),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/Info/MemberNoTxt", &ClanScr::txtMembers),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/Info/NameFam", &ClanScr::capName),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/Info/OwnerFam", &ClanScr::capOwner),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/Info/NoMember", &ClanScr::capMembers),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/RankStar/Text", &ClanScr::txtLevel),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/Money/Coin/Text", &ClanScr::txtCoin),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/Money/Gem/Text", &ClanScr::txtGem),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/Money/Cup/Text", &ClanScr::txtCup),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/NoticeBox/Text", &ClanScr::txtMessage),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/NoticeBox", &ClanScr::boxMessage),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/TitleNotice", &ClanScr::capNotice),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/IconClan", &ClanScr::iconClan),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/BtnManage", &ClanScr::btnManage),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/BtnDonate", &ClanScr::btnDonate),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/BtnDelete", &ClanScr::btnDelete),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/BtnTask", &ClanScr::btnTask),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/BtnLeave", &ClanScr::btnLeave),
                      part("PanelSafe/PanelInfoClan/Info/BgInfo/BtnJoin", &ClanScr::btnJoin)});

static const At restart(Moment::RestartClan, [] { ClanScr::gI().clearData(); });
static const Hud::Buttons button{{MyScreen::BT_FAM, [] { ClanScr::gI().openScreen(); }}};

static void send(int kind, int clan = 0) { GlobalService::gI().requestClan(kind, 0, clan, 0); }
// -1 stands for no clan as well as for no character.
static int16_t ownClan() { return Mirel::own() ? Mirel::own()->idClan : int16_t(-1); }

// Hands over a function that looks the picture up when called, holding the number alone and no
// reference to the caller. A badge without an icon falls back to emotion 0, and to no picture if
// that is missing too.
static void showBadge(LatePicture& picture, int16_t badge) {
  picture.SetImage([badge]() -> ImagePtr {
    constexpr int32_t kFirst = 0;
    if (const auto icon = GameData::gI().icons->getIconClanInfo(badge)) return icon->image();
    const auto instead = GameData::gI().emotions->getEmotionInfo(kFirst);
    return instead ? instead->GetImgPaint() : nullptr;
  });
}

ClanScr::ClanScr() {
  IDscreen = 13;
  objScreen = window.make(*this, Main::gI().panelOut.get());
  if (!objScreen) return;
  btnBack.SetActionOnClick([this] { BtnBack_Click(); });
  // A tab does nothing while a popup is open or while it is the one shown, except over INFO_CLAN,
  // where the ranking tab leads back to the list. The index is captured by value, since the click
  // comes after this lambda's call has ended.
  const auto open = [this](int index) {
    return [this, index] {
      if (!Canvas::gI().currentPopup && (index != indexTabFocus_ || type == INFO_CLAN)) SetTab(index);
    };
  };
  btnMyClan.SetActionOnClick(open(0));
  btnRank.SetActionOnClick(open(1));
  // Searching happens in the ranking, as the search box is shown there alone.
  btnFind.SetActionOnClick(open(1));
  btnSearch.SetActionOnClick([this] { sortKeyWord(inputSearch->text()); });
  for (size_t i = 0; i < btnSorts.size(); ++i)
    btnSorts[i].SetActionOnClick([this, i] { sortListClan(int(i)); });
  btnCreate.SetActionOnClick([] { send(clanKinds::Found); });
  btnManage.SetActionOnClick([] { send(clanKinds::Manage); });
  btnDonate.SetActionOnClick([] { MoneyClanPopup::gI().startMoneyPopup(0); });
  btnLeave.SetActionOnClick([] { send(clanKinds::Leave); });
  btnJoin.SetActionOnClick([this] { askToJoinClan(clanFocus.idClan); });
  btnTask.SetActionOnClick([] { GlobalService::gI().getQuest(questKinds::All, 0, 0); });
  btnDelete.SetActionOnClick([] {
    // Asked again at the click, as the player's position may have changed since showButtons() put
    // the button there.
    if (Mirel::own() && Mirel::own()->permissionClan == 1) send(clanKinds::Dissolve);
  });
}

// --- Coming and going

void ClanScr::openScreen() {
  if (!objScreen) return;
  if (!rememberLast()) return;
  showNoResetMirel();
  indexFilter_ = 0;
  inputSearch->setText("");
  inputSearch->setPlaceholder(MyTT::searchClan);
  const std::pair<MyButton*, const std::string*> captions[]{
      {&btnMyClan, &MyTT::myClan},   {&btnRank, &MyTT::rankClan}, {&btnCreate, &MyTT::createClan},
      {&btnFind, &MyTT::searchClan}, {&btnManage, &MyTT::quanly}, {&btnDonate, &MyTT::donggop},
      {&btnDelete, &MyTT::huyclan},  {&btnTask, &MyTT::nhiemvu},  {&btnLeave, &MyTT::roiclan},
      {&btnJoin, &MyTT::joinClan}};
  for (auto& [button, text] : captions) button->SetText(*text);
  txtNotice->setText(MyTT::chuataoclan);
  // Badges count down: with three emblems they show 3, 2 and 1.
  for (size_t i = 0; i < emblems.size(); ++i) showBadge(*emblems[i], int16_t(emblems.size() - i));
  capChuFam->setText(toUpper(MyTT::chuClan));
  capThanhVien->setText(toUpper(MyTT::thanhvien));
  capDongGop->setText(toUpper(MyTT::donggop));
  capGiven->setText(toUpper(MyTT::donggop));
  capLevels->setText(toUpper(MyTT::lvClan));
  capName->setText(MyTT::clanName);
  capOwner->setText(MyTT::chuClan);
  capMembers->setText(MyTT::thanhvien);
  capNotice->setText(MyTT::thongbaoclan);
  SetTab(0);
}

// While another screen was shown, others may have given something, or dissolved it.
void ClanScr::OnShow() {
  if (!objInfo->activeSelf() || type != MY_CLANVIEW) return;
  // The details are redrawn only while they still belong to the player's clan; otherwise the tab
  // starts afresh.
  clanFocus.idClan == ownClan() ? showDetails() : SetTab(0);
}

void ClanScr::BtnBack_Click() {
  // Cleared first, so that details still on their way don't open over the list or after leaving.
  asked_ = -1;
  if (type == INFO_CLAN) return showRanking();
  backToLast();
  Main::gI().UnloadUnusedAssets();
}

bool ClanScr::goBack() {
  BtnBack_Click();
  return true;
}

void ClanScr::markTab(int index) {
  indexTabFocus_ = index;
  btnMyClan.button->object().need<Picture>().setStyle(index == 0 ? "tab.selected" : "tab");
  btnRank.button->object().need<Picture>().setStyle(index == 1 ? "tab.selected" : "tab");
}

void ClanScr::SetTab(int index) {
  asked_ = -1;
  markTab(index);
  if (index == 1) {
    // Tells updateSetInfoClan() to empty the list at the first page. Until then the clans known so
    // far are shown, sorted by level.
    asksAnew_ = true;
    send(clanKinds::Ranking);
    return sortListClan(0);
  }
  type = MY_CLANVIEW;
  objSearch->setActive(false);
  objRank->setActive(false);
  objInfo->setActive(false);  // until the answer comes
  // Without a clan, the panel for founding and searching appears at once; with one, the space
  // stays empty until updateClanDetailInfo() fills it.
  objMyClan->setActive(ownClan() == -1);
  if (ownClan() != -1) askForDetails(ownClan());
}

// --- The ranking

void ClanScr::showRanking() {
  type = DEFAULT_VIEW;
  objSearch->setActive(true);
  objRank->setActive(true);
  objInfo->setActive(false);
  objMyClan->setActive(false);
  listRank->show(ranking.listClan, &Clan::idClan,
                 [this](Object& row, const Clan& clan, int index) { fillRank(row, clan, index); });
}

// The number is both a button's place in btnSorts and a value of ClanRanking::Filter, so the two
// must stay in the same order.
void ClanScr::sortListClan(int filter) {
  indexFilter_ = filter;
  ranking.sort(filter);
  for (size_t i = 0; i < btnSorts.size(); ++i)
    btnSorts[i].button->object().need<Picture>().setStyle(int(i) == filter ? "tab.selected" : "tab");
  showRanking();
  listRank->scrollToRow(0);
}

// Only what the player has asked for anew begins the list again, without clans that are gone.
void ClanScr::updateSetInfoClan(std::vector<Clan> page, bool isFirst) {
  // The flag is taken back only by a first page, since exchange() isn't reached otherwise. A first
  // page that comes unasked is merged into the list.
  if (isFirst && std::exchange(asksAnew_, false)) ranking = {};
  ranking.add(std::move(page));
  // Outside the ranking it just sorts, so the list is in order when showRanking() opens it from
  // the details.
  type == DEFAULT_VIEW ? sortListClan(indexFilter_) : ranking.sort(indexFilter_);
}

void ClanScr::sortKeyWord(const std::string& keyword) {
  // A blank keyword skips the search and shows the list as it is. Matches move to the top and the
  // others stay below; without a match the order is unchanged.
  if (!isBlank(keyword) && !ranking.findFirst(keyword)) InfoPopup::gI().startOK(MyTT::kotimthay + "!");
  showRanking();
  listRank->scrollToRow(0);
}

static void setText(Object& row, const char* path, const std::string& text) {
  row.find(path)->need<Label>().setText(text);
}

static std::string money(int64_t amount, int32_t convertFrom) {
  return ResGame::convertMoneyToString(amount, convertFrom);
}

static void showGifts(Object& row, int64_t coins, int64_t gems, int64_t cups) {
  setText(row, "DongGop/Coin/Text", money(coins, ResGame::BILLION));
  setText(row, "DongGop/Gem/Text", money(gems, ResGame::MILLION));
  setText(row, "DongGop/Cup/Text", money(cups, ResGame::MILLION));
}

void ClanScr::fillRank(Object& row, const Clan& clan, int index) const {
  // Both styles are set, so a row used before for the own clan loses its mark.
  row.need<Picture>().setStyle(clan.idClan == ownClan() ? "cell.selected" : "cell");
  showRank(*row.find("Rank"), index);
  showBadge(row.find("IconClan")->need<LatePicture>(), clan.idLogo);
  setText(row, "txtNameClan", oneLine(clan.nameClan));
  setText(row, "TxtChuFam", oneLine(clan.nameOwner));
  setText(row, "TxtNoMember", clan.members());
  setText(row, "Lv/TxtLvFam", std::to_string(clan.level));
  showGifts(row, clan.coinClan, clan.gemClan, clan.cupClan);
  // Keeps the id and not the clan itself: the list may be sorted or replaced before the click.
  row.need<Button>().setOnClick([id = clan.idClan] { gI().askForDetails(id); });
}

// --- One clan

void ClanScr::askForDetails(int16_t id) {
  asked_ = id;
  send(clanKinds::Details, id);
}

void ClanScr::updateClanDetailInfo(Clan clan) {
  Mirel* const own = Mirel::own();
  // Comes before the test below: the player's own position is taken from an answer even if nobody
  // waits for it.
  for (const MemberClan& member : clan.listMember) {
    if (!own || member.id != own->ID) continue;
    own->positionInClan = member.pos;
    own->permissionClan = member.pos == MemberClan::OWNER;
  }
  // While the screen is on view, after asking for 7 and then 9, the answer for 7 is dropped and
  // that for 9 shown. With asked_ at -1 the clan is stored in clanFocus but not drawn. asked_
  // stays set, so a further answer for 9 refreshes the view.
  const bool isAwaited = IsCurrent() && asked_ == clan.idClan;
  if (IsCurrent() && asked_ != -1 && !isAwaited) return;  // another one is on view
  clanFocus = std::move(clan);
  if (isAwaited && !clanFocus.listMember.empty()) showDetails();
}

static void fillMember(Object& row, const MemberClan& member, int index);

void ClanScr::showDetails() {
  // opens must be read before objInfo is switched on: the list goes to its top just when it
  // appears, and a refresh leaves it where the player scrolled.
  const bool isOwn = clanFocus.idClan == ownClan(), opens = !objInfo->activeSelf();
  // The own clan reached through the ranking counts as INFO_CLAN, so that going back leads to the
  // ranking.
  type = isOwn && indexTabFocus_ == 0 ? MY_CLANVIEW : INFO_CLAN;
  objSearch->setActive(false);
  objRank->setActive(false);
  objMyClan->setActive(false);
  objInfo->setActive(true);
  txtName->setText(oneLine(clanFocus.nameClan));
  txtOwner->setText(oneLine(clanFocus.nameOwner));
  txtMembers->setText(clanFocus.members());
  txtLevel->setText(std::to_string(clanFocus.level));
  txtCoin->setText(money(clanFocus.coinClan, ResGame::BILLION));
  txtGem->setText(money(clanFocus.gemClan, ResGame::MILLION));
  txtCup->setText(money(clanFocus.cupClan, ResGame::MILLION));
  const std::string notice = ChatTextField::convertForeign(clanFocus.notiClan);
  txtMessage->setText(notice.empty() ? MyTT::chuacodulieu : notice);
  showBadge(*iconClan, clanFocus.idLogo);
  showButtons();
  listMember->show(clanFocus.listMember, &MemberClan::id, fillMember);
  if (opens) listMember->scrollToRow(0);
}

// The owner gets donate, task, manage and delete; a plain member gets leave in place of the last
// two. Join is for players without a clan, and one who belongs elsewhere gets no button.
void ClanScr::showButtons() {
  const bool isOwn = clanFocus.idClan == ownClan();
  const bool isOwner = isOwn && Mirel::own()->permissionClan == 1;
  btnDonate.SetActive(isOwn);
  btnTask.SetActive(isOwn);
  btnManage.SetActive(isOwner);
  btnDelete.SetActive(isOwner);
  btnLeave.SetActive(isOwn && !isOwner);
  btnJoin.SetActive(ownClan() == -1);
  // The notice reaches down to them.
  constexpr float kEdge = 24, kAbove = 480, kTwoRows = 228, kOneRow = 132;
  // 228 leaves room for two rows of buttons, 132 for the single join button, and 24 is just the
  // margin.
  const float below = isOwn ? kTwoRows : ownClan() == -1 ? kOneRow : kEdge;
  boxMessage->setOffsets({kEdge, below, kEdge, kAbove});
}

static void fillMember(Object& row, const MemberClan& member, int index) {
  constexpr Color kHere{1}, kAway{10 / 255.f, 110 / 255.f, 173 / 255.f, 1};
  constexpr Color kStrong{0.49f, 0.42f, 0.86f, 1}, kPale{0.94f, 0.93f, 0.99f, 1};
  showRank(*row.find("Rank"), index);
  const std::string role = member.pos == MemberClan::OWNER    ? MyTT::chuClan
                           : member.pos == MemberClan::DEPUTY ? MyTT::phoClan
                                                              : "";
  constexpr float kAboveRole = 40, kAroundRole = 24;
  auto& name = row.find("ObjName/Name")->need<Label>();
  name.setText(oneLine(member.name));
  // With a role the name has one line of 40; without one it takes the role's space too, 80 in
  // height, and may wrap.
  name.setWrap(role.empty());
  name.rect().setHeight(role.empty() ? 2 * kAboveRole : kAboveRole);
  setText(row, "ObjName/Role", role);
  Object& tag = *row.find("ObjName/Tag");
  tag.setActive(!role.empty());
  // Measured after the role's text was set above, or the width would fit the row's former text.
  tag.rect()->setWidth(row.find("ObjName/Role")->need<Label>().preferredWidth() + kAroundRole);
  auto& status = row.find("Status")->need<Label>();
  status.setText(member.isOnline ? "Online" : oneLine(member.utfNotice));
  status.setOwnColor(member.isOnline ? kHere : kAway);
  row.find("Here")->need<Picture>().setColor(member.isOnline ? kStrong : kPale);
  setText(row, "LvDance", std::to_string(member.lvlDance));
  setText(row, "LvFam", std::to_string(member.lvlFarm));
  showGifts(row, member.addCoin, member.addGem, member.addCup);
}

// --- The own one

void ClanScr::setOwnClan(int16_t id, int16_t badge, int16_t rank) {
  Mirel* const own = Mirel::own();
  if (!own) return;
  if (id != own->idClan) {  // nobody is there to take or hear it
    auto* const gift = singleIfMade<MoneyClanPopup>();
    if (gift && gift->isCurrent()) gift->close();
    if (auto* const recorder = singleIfMade<RecordPopup>()) recorder->endForClan();
  }
  own->idClan = id;
  own->idImgClan = badge;
  own->idImgRank = rank;
  if (id == -1 && badge == -1 && rank == -1) own->positionInClan = 0;
  own->tag.loadNameImg();
  ChatScreen::gI().onClanChanged();
  // Follows the writing of the fields, because SetTab() reads the new id through ownClan(). The
  // ranking stays open.
  if (IsCurrent() && type != DEFAULT_VIEW) SetTab(0);
}

void ClanScr::onGiven(int32_t coins, int32_t gems) {
  // -1 is ruled out first, since an empty clanFocus would otherwise match a player without a clan.
  // Past this test a character exists, so its ID can be read below.
  if (clanFocus.idClan == -1 || clanFocus.idClan != ownClan()) return;
  // Adds the gift to the copy held here, both to the clan and to the player's own row, so no new
  // request is needed.
  clanFocus.coinClan += coins;
  clanFocus.gemClan += gems;
  for (MemberClan& member : clanFocus.listMember)
    if (member.id == Mirel::own()->ID) member.addCoin += coins, member.addGem += gems;
  if (IsCurrent() && objInfo->activeSelf()) showDetails();
}

// Looks in the clan loaded last; 0 means no member has exactly this name.
int32_t ClanScr::idOf(const std::string& member) const {
  const auto found = std::ranges::find(clanFocus.listMember, member, &MemberClan::name);
  return found == clanFocus.listMember.end() ? 0 : found->id;
}

void ClanScr::showSample(std::vector<Clan> clans, bool hasDetails) {
  openScreen();
  // markTab() instead of SetTab(), which would ask the server for the ranking.
  markTab(1);
  ranking = {};
  // The first is copied before add() takes the list away; clans must not be empty.
  clanFocus = clans.front();
  ranking.add(std::move(clans));
  sortListClan(0);
  if (hasDetails) showDetails();
}
