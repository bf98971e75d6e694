/*
 * Asks other people for something on the player's behalf, and puts questions to the player whose
 * answers become requests. The first group goes through ask, which confirms the sending with a
 * short message. The second goes through InfoPopup, and its request is sent from the callback.
 */
#include "client/social/questions.h"

#include "client/home/kinds.h"
#include "client/luck/RotateItemScr.h"
#include "client/net/Answer.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/net/Session.h"
#include "client/shell/StoredSettings.h"
#include "client/social/ClanScr.h"
#include "client/social/FriendList.h"
#include "client/social/kinds.h"
#include "client/texts/clans.h"
#include "client/texts/social.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"

// He may be away, or want to be left alone: the server would say so. A second tap asks nothing while the
// first one is under way, and says nothing of its own.
static void ask(const std::function<void()>& request, const std::string& sent) {
  using Cmd = Cmd_Message;
  // The session's nAdd shows whether the request was really added: if it is the same afterwards,
  // nothing went out and nothing may be claimed.
  const int before = Session::Game().nAdd;
  request();
  if (Session::Game().nAdd == before) return;
  // Any of these replies speaks for itself and takes the place of the message. The text is
  // captured as a copy, since the reference may be gone by the time it is shown.
  Answer::unlessTold({Cmd::SERVER_POPUP, Cmd::ADD_FRIEND, Cmd::INVITE_TO_HOME, Cmd::REQUEST_CLAN},
                     [sent] { addQuickMsg(sent); });
}

void askForFriendship(int32_t id) {
  ask([id] { ParkService::gI().requestAddFriend(id); }, MyTT::DaGuiyeuCauKetBan);
}

void inviteHome(int32_t id) {
  ask([id] { ParkService::gI().askToHome(id, visitKinds::Invite, visitKinds::Asks); },
      MyTT::DaGuiMoiDenThamNha);
}

void askToVisit(int32_t id) {
  ask([id] { ParkService::gI().askToHome(id, visitKinds::Visit, visitKinds::Asks); },
      MyTT::DaGuiXinDenThamNha);
}

void askToJoinClan(int clan) {
  ask([clan] { GlobalService::gI().requestClan(clanKinds::Join, 0, clan, 0); }, MyTT::askedToJoinClan);
}

void startRequestAddFriend(int32_t id, const std::string& name) {
  constexpr size_t kNoFriendRequests = 3;
  // With this setting on, the request is dropped unseen and no answer is sent, not even a refusal.
  if (StoredSettings::gI().indexPriv[kNoFriendRequests]) return;
  // A refusal is sent as well. Only an agreement changes the friends, so only then is the list
  // asked for again, after the answer.
  const auto answer = [id](bool agrees) {
    ParkService::gI().confirmAddFriend(id, agrees);
    if (agrees) ParkService::gI().requestFriendList();
  };
  // This and the next condition are passed as functions, so that they can be checked when needed
  // and not just now.
  const auto isFriend = [id] { return FriendList::gI().checkFriend(id); };
  const auto isAwayFromWheel = [] {
    // Looks for the wheel without making one; if there is none, the player is away from it.
    const auto* const wheel = engine::singleIfMade<RotateItemScr>();
    return !wheel || !wheel->IsCurrent();
  };
  InfoPopup::gI().askForOther(name + MyTT::muonketbanvoiban, answer, isFriend,
                              InfoPopup::Answers::AcceptOrCancel, isAwayFromWheel);
}

void startReportBadImg(const std::string& question, int32_t id) {
  InfoPopup::gI().ask(question, [id] { GlobalService::gI().reportMirelProfile(id, "mirel"); });
}

static constexpr int kAgree = 1;

void createClan(const std::string& question) {
  InfoPopup::gI().ask(question, [] { GlobalService::gI().requestClan(clanKinds::Found, kAgree, 0, 0); });
}

void confirmLeaveClan(const std::string& question) {
  InfoPopup::gI().ask(question, [] { GlobalService::gI().requestClan(clanKinds::Leave, kAgree, 0, 0); });
}

// The order matters: the request goes out, the clan data held here is cleared, and then the
// ranking is asked for from its start to fill the screen again.
void confirmDestroyClan(const std::string& question) {
  InfoPopup::gI().ask(question, [] {
    GlobalService::gI().requestClan(clanKinds::Dissolve, kAgree, 0, 0);
    ClanScr::gI().clearData();
    GlobalService::gI().requestClan(clanKinds::Ranking, 0, 0, 0);
  });
}
