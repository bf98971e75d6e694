/*
 * Shows the players who can be asked into the room and sends the IDs of those ticked. The ticks
 * live in players_ alone: handlers change it, and showPlayers then redraws the rows and the invite
 * button from it. Opening starts with an empty list, which MakeListInvite fills once the players
 * are known, so it has to run after show. Accepting sends one request for all the chosen and
 * closes the popup.
 */
#include "client/dance/InviteFriendScr.h"

#include <algorithm>

#include "client/base/genders.h"
#include "client/dance/DanceService.h"
#include "client/social/MirelPicture.h"
#include "client/social/ProfileImageManager.h"
#include "client/texts/captions.h"
#include "client/texts/clans.h"
#include "client/texts/dance.h"
#include "client/texts/login.h"
#include "client/ui/Showcase.h"
#include "client/ui/longest.h"
#include "client/ui/parts/onSwitch.h"
#include "client/ui/parts/showList.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Window<InviteFriendScr> window("/Vok/InvitefriendScr",
                                            {part("Bg/NameUI", &InviteFriendScr::NameUI),
                                             part("Bg/LevelUI", &InviteFriendScr::LevelUI),
                                             part("Bg/GioiTinhUI", &InviteFriendScr::GioiTinhUI),
                                             part("Bg/ticker", &InviteFriendScr::ticker),
                                             part("Bg/ScrollViewListInvite", &InviteFriendScr::Content),
                                             part("Bg/BgBot/AcceptInviteBtn", &InviteFriendScr::btnInvite)});

static Sprite tick(bool isOn) {
  return loadSprite(isOn ? "NewUI/VX2/image/Setting/Select_ON" : "NewUI/VX2/image/Setting/Select_OFF");
}

void InviteFriendScr::SetNewUI() {
  if (!build(window)) return;
  btnInvite.SetActionOnClick([this] { AcceptInvite_Click(); });
  onSwitch(ticker, [this] { CheckAll(); });
}

void InviteFriendScr::InitUI() {
  setTitle(MyTT::inviteFriends);
  NameUI->setText(MyTT::tennhanvat);
  LevelUI->setText(MyTT::lvClan);
  GioiTinhUI->setText(MyTT::gioitinh);
  btnInvite.SetText(MyTT::invite);
  // Drops the players and ticks of an earlier opening, so that nobody is invited from an outdated
  // list.
  MakeListInvite({});
}

void InviteFriendScr::MakeListInvite(std::vector<PlayerRequest> players) {
  players_ = std::move(players);
  isAllChecked_ = false;
  // Without objPopup there is nothing to draw on yet, so the players are only stored.
  if (!objPopup) return;
  showPlayers();
  // Done for a new list only. showPlayers leaves the position alone, or each tick would throw the
  // player back to the top.
  Content->scrollToRow(0);
}

void InviteFriendScr::showPlayers() {
  showList(
      *Content, players_, &PlayerRequest::ID,
      [this](Object& row, const PlayerRequest& player) { fill(row, player); }, MyTT::emptyInvitations);
  ticker.SetSprite(tick(isAllChecked_));
  // any_of is false for an empty list, so the button is not ready then either.
  btnInvite.SetReady(std::ranges::any_of(players_, &PlayerRequest::isSelected));
}

void InviteFriendScr::fill(Object& row, const PlayerRequest& player) {
  row.find("Name")->need<Label>().setText(oneLine(player.name));
  row.find("Level")->need<Label>().setText(std::to_string(player.lv));
  // Noted before the picture is set, so that the gender is already there should the picture need
  // it.
  ProfileImageManager::gI().genders[player.ID] = player.gender;
  row.find("Picture")->need<MirelPicture>().SetMirel(player.ID);
  row.find("Gender")->need<Label>().setText(player.gender == genders::Girl ? MyTT::girl : MyTT::boy);
  row.find("Chosen")->setActive(player.isSelected);
  row.find("Tick")->need<Picture>().setSprite(tick(player.isSelected));
  // Keeps the ID, not the reference to the player: players_ may be replaced before the click, and
  // the reference would then dangle.
  onSwitch(row.need<Button>(), [this, id = player.ID] {
    // Flips the tick where the ID matches, as x ^ true is the opposite of x, and leaves the
    // others, as x ^ false is x.
    for (PlayerRequest& each : players_) each.isSelected ^= each.ID == id;
    showPlayers();
  });
}

void InviteFriendScr::CheckAll() {
  // Turns each tick around and does not set them all alike: on, off, off becomes off, on, on.
  for (PlayerRequest& each : players_) each.isSelected = !each.isSelected;
  isAllChecked_ = !isAllChecked_;
  showPlayers();
}

void InviteFriendScr::AcceptInvite_Click() {
  std::vector<int32_t> chosen;
  for (const PlayerRequest& each : players_)
    if (each.isSelected) chosen.push_back(each.ID);
  // With nobody chosen nothing is sent and the popup stays open; the message tells an empty list
  // from a missing choice.
  if (chosen.empty()) return addQuickMsgNow(players_.empty() ? MyTT::emptyInvitations : MyTT::chooseSomebody);
  DanceService::gI().requestPlayerToBoard(chosen);
  close();
}

static const Showcase showcase("InviteFriendScr", [] {
  InviteFriendScr& popup = InviteFriendScr::gI();
  popup.show();
  // Comes after show, whose InitUI would empty the list again. The second player has the longest
  // name, to see how it fits, and starts ticked, so the invite button is ready at once.
  popup.MakeListInvite({{1, "Lan", 12, 2}, {2, longestName(), 3, 1, true}, {3, "Nam", 40, 1}});
});
