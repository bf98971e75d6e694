#include "client/social/questions.h"

#include "client/luck/RotateItemScr.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/shell/StoredSettings.h"
#include "client/social/ClanScr.h"
#include "client/social/FriendList.h"
#include "client/social/kinds.h"
#include "client/texts/social.h"
#include "client/ui/popups/InfoPopup.h"

void startRequestAddFriend(int32_t id, const std::string& name) {
  constexpr size_t kNoFriendRequests = 3;
  if (StoredSettings::gI().indexPriv[kNoFriendRequests]) return;
  const auto answer = [id](bool agrees) {
    ParkService::gI().confirmAddFriend(id, agrees);
    if (agrees) ParkService::gI().requestFriendList();
  };
  const auto isFriend = [id] { return FriendList::gI().checkFriend(id); };
  const auto isAwayFromWheel = [] {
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

void confirmDestroyClan(const std::string& question) {
  InfoPopup::gI().ask(question, [] {
    GlobalService::gI().requestClan(clanKinds::Dissolve, kAgree, 0, 0);
    ClanScr::gI().clearData();
    GlobalService::gI().requestClan(clanKinds::Ranking, 0, 0, 0);
  });
}
