// What the server tells about people.
#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkMessageHandler.h"
#include "client/shell/Canvas.h"
#include "client/shell/ScreenManager.h"
#include "client/social/ProfileScr.h"
#include "client/social/kinds.h"

namespace {

// Somebody's profile. The player's own also refreshes the purse and levels, whether or not the
// profile is then shown.
struct Shown {
  explicit Shown(myReader& in) : profile(in) {}
  void apply() {
    // This must come first, because the profile is moved away below.
    if (profile.isOwn()) takeOwn();
    const MyScreen* const below = ScreenManager::gI().GetCurrent();
    // The profile is handed over only while the current screen has isMeeting set; otherwise a late
    // reply shows nothing.
    if (below && below->isMeeting) ProfileScr::gI().GetProfileMirel(std::move(profile));
  }
  void takeOwn() const {
    Canvas::gI().purse = {profile.money1, profile.money2, profile.money3};
    Mirel& own = *Mirel::own();
    own.myDanceLevel = profile.danceLevel, own.myDancePercentLevel = profile.dancePercent;
    own.myFarmLevel = profile.farmLevel, own.myFarmPercentLevel = profile.farmPercent;
  }
  Profile profile;
};

// It has been shown since it was sent.
struct Edited {
  explicit Edited(myReader& in) : intro(in.ReadUTF()), title(in.ReadSByte()), status(in.ReadShort()) {}
  void apply() const {
    // Another person's profile may be on the screen by now, and must not get these values.
    if (!ProfileScr::isOwn()) return;
    Profile& own = ProfileScr::gI().profile;
    own.sIntro = intro;
    own.appellation = title;
    own.idStatus = status;
  }
  std::string intro;
  int8_t title;
  int16_t status;
};

struct Health {
  explicit Health(myReader& in) {
    health.sTitle = in.ReadUTF();
    // The count is signed: zero or less reads no bars.
    for (int left = in.ReadSByte(); left > 0; --left) {
      HealthInfo& bar = health.listHealth.emplace_back();
      bar.type = in.ReadSByte();
      bar.sInfo = in.ReadUTF();
      // A LEVEL bar ends with its text. Reading more for it would shift everything that follows in
      // the message.
      if (bar.type != HealthInfo::LEVEL) bar.readBar(in);
    }
    for (int left = in.ReadSByte(); left > 0; --left) health.listAffect.emplace_back().sInfo = in.ReadUTF();
  }
  void apply() { ProfileScr::gI().setHealth(std::move(health)); }
  Profile::Health health;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::GET_PROFILE_MIREL, reads<Shown>},
                                      {Cmd_Message::HEALTH_PROFILE, moodKinds::Bars, reads<Health>}};
// The reply to an edit comes through the park's handler, unlike the two above, so it needs a table
// of its own.
const ParkMessageHandler::Rows ofPlace{{Cmd_Message::EDIT_INTRO_PROFILE, reads<Edited>}};

}  // namespace
