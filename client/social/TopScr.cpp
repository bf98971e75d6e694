/*
 * Shows rankings of players, a tab for each ranking, with the chosen player's figure standing
 * before the camera. The server first sends the rankings without players; onListTop stores them
 * and asks for the players of each, which onPlayers adds as they come. Choosing a tab leads
 * through SetTabSelect and showPlayers to SetIndexMirel, which builds the one figure. The borrowed
 * site tells whether the screen holds its place: messages that come while it does not change the
 * stored records but leave the view alone.
 */
#include "client/social/TopScr.h"

#include <algorithm>

#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/data/LatePicture.h"
#include "client/data/ResGame.h"
#include "client/media/GGAnalyticsManager.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/social/ProfileImageManager.h"
#include "client/social/kinds.h"
#include "client/social/onSite.h"
#include "client/social/rankLook.h"
#include "client/texts/login.h"
#include "client/texts/match.h"
#include "client/texts/social.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/ui/display/Hud.h"
#include "client/ui/longest.h"
#include "client/world/Figure.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/Theme.h"

using namespace engine;

static const Window<TopScr> window(
    "/Scrs/TopScr",
    {part("BtnBack", &TopScr::btnBack), part("Panel/BgTop/TextTitle", &TopScr::title),
     part("Panel/BgTop/Hang", &TopScr::capRank), part("Panel/BgTop/Ten", &TopScr::capName),
     part("Panel/BgTop/Donvi", &TopScr::capUnit), part("Panel/BgTop/ScrollViewTab", &TopScr::list),
     part("Panel/MenuTop/ListBtnTab/Content", &TopScr::listBtnTab)});

static const Hud::Buttons button{{MyScreen::BT_TOPSV, [] { TopScr::gI().show(); }}};

TopScr::TopScr() {
  IDscreen = 19;
  objScreen = window.make(*this, Main::gI().panelGeneral.get());
  if (objScreen) btnBack.SetActionOnClick([this] { BtnBack_Click(); });
}

TopScr::~TopScr() = default;

// --- Coming and going

void TopScr::show() {
  GGAnalyticsManager::LogScreen("TOP SCREEN");
  ParkService::gI().requestFriendList();
  // Without players in the first ranking there is nobody to put before the camera, so the screen
  // stays shut. The friend list has been asked for by then all the same.
  if (!objScreen || listTopPlayer.empty() || listTopPlayer[0].listPlayerTop.empty()) return;
  if (!rememberLast()) return;
  showNoResetMirel();
  title->setText(toUpper(MyTT::bangXepHang));
  capRank->setText(MyTT::hang);
  capName->setText(MyTT::ten);
  // The site may still be held from an earlier show(); taking it twice would also overwrite the
  // position noted there.
  if (!borrowed.isAny()) takePlace();
  addTabs();
  SetTabSelect(0);
}

void TopScr::takePlace() {
  // Figures are later stood at this position, so it is noted once, on taking the site, and falls
  // back to zero without an own character.
  posMirelOpenScr_ = Mirel::own() ? Mirel::own()->GetPosition() : Vec3(0);
  // Giving the site back drops the figure and forgets the chosen row, so neither outlasts the
  // place it stood in.
  borrowed.onReturn([this] {
    mirelTarget.reset();
    indexMirel_ = -1;
  });
  borrowSite(borrowed);
}

// A new list of rankings may have come meanwhile.
void TopScr::takeAgain() {
  // Read before addTabs builds the row anew. The tab is kept if it still exists: with tab 4 marked
  // and 3 rankings left, tab 0 is chosen. The row chosen within it is not kept.
  const size_t tab = tabs_.marked();
  takePlace();
  addTabs();
  SetTabSelect(tab < listTopPlayer.size() ? tab : 0);
}

void TopScr::BtnBack_Click() {
  if (Canvas::gI().currentPopup) return;
  backToLast();
  Main::gI().UnloadUnusedAssets();
}

bool TopScr::goBack() {
  BtnBack_Click();
  return true;
}

void TopScr::update() {
  MyScreen::update();
  // There is no figure before a row has been chosen, nor while an empty ranking is shown.
  if (mirelTarget) mirelTarget->update();
}

void TopScr::updateKey() {
  MyScreen::updateKey();
  if (mirelTarget) mirelTarget->updateKey();
}

// --- Tabs

void TopScr::addTabs() {
  constexpr size_t kBuiltIn = 6;
  std::vector<TabRow::Tab> row;
  for (size_t i = 0; i < listTopPlayer.size(); ++i) {
    // Two neighbouring pictures make a tab, the plain look and the chosen one, and after six tabs
    // they repeat. Tab 7 gives 7 % 6 = 1, so it uses pictures 2 and 3.
    const auto picture = [first = 2 * (i % kBuiltIn)](size_t look) {
      return loadSprite("NewUI/VX2/image/TOP_sv/Menu_icn_" + std::to_string(first + look));
    };
    row.push_back({"", picture(0), picture(1)});
  }
  tabs_.show(*listBtnTab, row, [this](size_t index) {
    if (!Canvas::gI().currentPopup) SetTabSelect(index);
  });
  // Runs after tabs_.show, since it needs the tabs' objects. A ranking that names its own pictures
  // gets them over the built-in ones; -1 keeps the built-in pair.
  for (size_t i = 0; i < listTopPlayer.size(); ++i) {
    const ListTopPlayerInfo& each = listTopPlayer[i];
    if (each.picture == -1 || !tabs_.objectOf(i)) continue;
    // The function handed to LatePicture takes its own copy of the id, as the loop's variables are
    // gone once the loop has moved on.
    for (const auto& [look, id] : {std::pair("Unfocus", each.picture), {"Focus", each.chosen}})
      tabs_.objectOf(i)->find(look)->add<LatePicture>().SetImage(
          [id = id] { return AssetManager::gI().GetAsset(AssetKind::HouseIcon, id, true)->GetImage(); });
  }
}

// The tab is marked first because chosen() goes by the mark. Setting the index to -1 makes
// showPlayers choose row 0 again; otherwise the same row number would carry over from the last
// tab, along with its figure.
void TopScr::SetTabSelect(size_t index) {
  tabs_.mark(index);
  indexMirel_ = -1;
  showPlayers();
  list->scrollToRow(0);
}

// Points into listTopPlayer, so the pointer must not be kept beyond a call that replaces the
// rankings. Null if the mark lies past the end.
const ListTopPlayerInfo* TopScr::chosen() const {
  return tabs_.marked() < listTopPlayer.size() ? &listTopPlayer[tabs_.marked()] : nullptr;
}

void TopScr::showPlayers() {
  const ListTopPlayerInfo shown = chosen() ? *chosen() : ListTopPlayerInfo();
  capUnit->setText(shown.name);
  list->show(shown.listPlayerTop, &TopPlayerDetail::idPlayer,
             [this](Object& row, const TopPlayerDetail& player, int index) { fill(row, player, index); });
  // SetIndexMirel(0) returns early on an empty ranking and would leave the old figure standing.
  if (shown.listPlayerTop.empty()) mirelTarget.reset();  // that of another ranking
  // Not done when a row is already chosen, so further players coming for this ranking do not move
  // the choice.
  if (indexMirel_ == -1) SetIndexMirel(0);
}

void TopScr::fill(Object& row, const TopPlayerDetail& player, int index) {
  row.need<Picture>().setStyle(index == indexMirel_ ? "cell.selected" : "cell");
  showRank(*row.find("Rank"), index);
  auto& name = row.find("TenMem")->need<Label>();
  const bool isOwn = Mirel::own() && player.idPlayer == Mirel::own()->ID;
  name.setText(oneLine(player.name));
  name.setOwnColor(isOwn ? std::optional(theme::kAccent) : std::nullopt);
  row.find("Donvi")->need<Label>().setText(player.info);
  // Bound to the row's present index, so it has to be set again whenever the row is filled with
  // another player.
  row.need<Button>().setOnClick([this, index] { SetIndexMirel(index); });
}

// Turns away the row already chosen and an index past the end; a negative one becomes a huge
// size_t and fails the same test.
void TopScr::SetIndexMirel(int index) {
  if (index == indexMirel_ || !chosen() || size_t(index) >= chosen()->listPlayerTop.size()) return;
  indexMirel_ = index;
  const TopPlayerDetail& player = chosen()->listPlayerTop[size_t(index)];
  // The old figure goes before the new one is built, so two do not stand in the same spot.
  mirelTarget.reset();
  auto who = makePerson(player.idPlayer, player.name, player.gender, player.parts);
  who->idImgVip = player.imgVip;
  mirelTarget = standBeforeCamera(std::move(who), posMirelOpenScr_, player.pet);
  // Fills the rows again, which moves the "cell.selected" style from the former row to this one.
  list->refresh();
}

// --- From the server. Players are records here: only who is looked at gets a body.

void TopScr::onListTop(std::vector<ListTopPlayerInfo> lists) {
  // The new rankings replace the old ones together with their players, so each has to be asked for
  // again. Until an answer comes, an open screen shows an empty list.
  listTopPlayer = std::move(lists);
  for (const ListTopPlayerInfo& each : listTopPlayer) GlobalService::gI().getListTop(each.ID);
  if (!borrowed.isAny()) return;
  addTabs();
  SetTabSelect(0);
}

// Adds to the players already there, so a ranking may come in several messages. The list is drawn
// again only if it is the one being looked at.
void TopScr::onPlayers(int8_t ranking, std::vector<TopPlayerDetail> players) {
  for (const TopPlayerDetail& each : players) ProfileImageManager::gI().genders[each.idPlayer] = each.gender;
  for (ListTopPlayerInfo& each : listTopPlayer)
    if (each.ID == ranking) std::ranges::move(players, std::back_inserter(each.listPlayerTop));
  if (borrowed.isAny() && chosen() && chosen()->ID == ranking) showPlayers();
}

namespace {

struct Lists {
  explicit Lists(myReader& in) {
    for (int left = in.ReadSByte(); left > 0; --left) {
      ListTopPlayerInfo& each = all.emplace_back();
      each.ID = in.ReadSByte();
      each.name = in.ReadUTF();
      each.picture = in.ReadShort();
      each.chosen = in.ReadShort();
    }
  }
  void apply() { TopScr::gI().onListTop(std::move(all)); }
  std::vector<ListTopPlayerInfo> all;
};

struct Players {
  explicit Players(myReader& in) : list(in.ReadSByte()) {
    for (int left = in.ReadShort(); left > 0; --left) {
      TopPlayerDetail& each = all.emplace_back();
      each.idPlayer = in.ReadInt();
      each.name = in.ReadUTF();
      each.gender = in.ReadSByte();
      each.info = in.ReadUTF();
      each.parts = WornPart::readList(in);
    }
    // An optional second pass after the whole list, not part of the records above: a picture and a
    // pet for each player, in the same order. A negative picture id becomes 0.
    if (in.available() > 0)
      for (TopPlayerDetail& each : all) {
        each.imgVip = std::max<int16_t>(in.ReadShort(), 0);
        each.pet = PetOnShow::read(in);
      }
  }
  void apply() { TopScr::gI().onPlayers(list, std::move(all)); }
  int8_t list;
  std::vector<TopPlayerDetail> all;
};

// One command brings both messages: the kind Lists marks the rankings, and the other row takes
// players, whose first byte is the ranking's ID.
const GlobalMessageHandler::Rows rows{{Cmd_Message::REQUEST_TOP_INFO, bestKinds::Lists, reads<Lists>},
                                      {Cmd_Message::REQUEST_TOP_INFO, reads<Players>}};

const Showcase showcase("TopScr", [] {
  std::vector<WornPart> clothes;  // there at once
  if (const Mirel* const own = Mirel::own())
    for (const auto& part : own->clothes.listPart) clothes.push_back({part->idPart, {}});
  ListTopPlayerInfo sample;
  sample.name = "Coins";
  for (int i = 1; i < 12; ++i) {
    TopPlayerDetail& each = sample.listPlayerTop.emplace_back();
    each.idPlayer = 2000 + i, each.name = sampleName(size_t(i));
    if (const Mirel* const own = Mirel::own(); own && i == 1) each.idPlayer = own->ID, each.name = own->name;
    each.gender = Mirel::own() ? Mirel::own()->gender : Base::GIRL, each.parts = clothes;
    each.info = ResGame::convertMoneyToString(986'500 / i);
  }
  // Set directly, because onListTop would ask the server for players. Two equal rankings of 11
  // players give two tabs; the amounts fall as 986500 / i, so the second player has 493250.
  TopScr::gI().listTopPlayer = {sample, sample};
  TopScr::gI().show();
});

}  // namespace
