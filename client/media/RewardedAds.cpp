/*
 * Shows advertisements when the server asks for them and reports the steps back to it. The rows at
 * the end turn its messages into calls. A video wanted before the network is initialised asks the
 * server for the ids and waits in isShowVideo, until init() has been called with them and update()
 * finds the network initialised. From load() on the network's callbacks lead on: onLoaded() shows
 * the ad and onEnded() reports how it went.
 */
#include "client/media/RewardedAds.h"

#include "client/data/tables/columns.h"
#include "client/media/VideoPopup.h"
#include "client/media/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/shell/Moment.h"
#include "client/texts/money.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/render/Window.h"
#include "engine/resources/Library.h"

using engine::ads;
using engine::Ads;

static const At step(Moment::StepAds, [] { RewardedAds::gI().update(); });

void RewardedAds::report(Step step) const { GlobalService::gI().sendAdmodInfo(curTypeAds, step); }

// --- The network

void RewardedAds::playClip(std::function<void(bool)> ended) {
  VideoPopup::gI().play(engine::resources().load<Bytes>("Videos/ad"), std::move(ended));
}

void RewardedAds::init(const std::string& gameID, const std::string& videoPlacementId,
                       const std::string& bannerPlacementId) {
  if (!ads().supported()) {
    InfoPopup::gI().startOK(MyTT::adsNotSupported);
    return report(Failed);
  }
  // The same game a second time changes nothing. gameID_ keeps the text untrimmed, as it came, so
  // that a repeated message compares equal.
  if (gameID == gameID_) return;
  // Without a window there is nothing to play a clip in, so no player is set.
  if (!engine::window().headless()) ads().player = playClip;
  constexpr bool kIsTest = false;
  ads().initialise(trim(gameID), kIsTest,
                   {.loaded = [this](const std::string& placement) { onLoaded(placement); },
                    .notLoaded = [this](const std::string&, Ads::Trouble trouble) { onNotLoaded(trouble); },
                    .began = [this](const std::string&) { report(Started); },
                    .ended = [this](const std::string&, Ads::End end) { onEnded(end); },
                    .notShown = [](const std::string&) { InfoPopup::gI().startOK(MyTT::adDidNotStart); }});
  gameID_ = gameID;
  videoPlacementId_ = videoPlacementId;
  bannerPlacementId_ = bannerPlacementId;
}

void RewardedAds::onLoaded(const std::string& placement) const {
  // Only the video's and the banner's placements are reported, but whichever was loaded is shown.
  if (placement == videoPlacementId_ || placement == bannerPlacementId_) report(Loaded);
  ads().show(placement);
  // Takes away the notice that showRewardVideo() puts up while the ads are being prepared.
  InfoPopup::gI().close();
}

void RewardedAds::onNotLoaded(Ads::Trouble trouble) const {
  // Stays for whatever trouble the lines below do not name.
  std::string info = MyTT::adNotAvailable + " (C2)";
  if (trouble == Ads::Trouble::NotInitialised) info = MyTT::adNotAvailable;
  if (trouble == Ads::Trouble::Internal) info = MyTT::adsAreOff;
  if (trouble == Ads::Trouble::NoFill) info = MyTT::noMoreAdsToday;
  InfoPopup::gI().startOK(info);
  report(Failed);
}

void RewardedAds::onEnded(Ads::End end) const {
  // An end that is neither watched nor skipped counts as Failed.
  report(end == Ads::End::Watched ? Watched : end == Ads::End::Skipped ? Skipped : Failed);
}

// --- What the server asks for

void RewardedAds::load() {
  // Without this, update() would load the video again at each step.
  isShowVideo = false;
  ads().load(videoPlacementId_);
}

void RewardedAds::showRewardVideo() {
  // report() sends this kind along with the step, so it is set before loading can lead to a
  // report.
  curTypeAds = adKinds::Video;
  if (ads().initialised()) return load();
  isShowVideo = true;
  GlobalService::gI().getAdmodInfo(adKinds::Ids);
  InfoPopup::gI().startOK(MyTT::adsPreparing);
}

void RewardedAds::update() {
  if (isShowVideo && ads().initialised()) load();
}

// None is ever seen.
void RewardedAds::showBanner() {
  curTypeAds = adKinds::Banner;
  // Only asks for the ids when the network is not initialised; no banner is loaded.
  if (!ads().initialised()) GlobalService::gI().getAdmodInfo(adKinds::Ids);
}

void RewardedAds::closeAds(const std::string& info) { InfoPopup::gI().startOK(info); }

namespace {

struct Ids {
  // Members are filled in the order of their declaration, whatever the order in this list. Game,
  // video and banner therefore have to be declared below in the order in which the message holds
  // them.
  explicit Ids(myReader& in) : game(in.ReadUTF()), video(in.ReadUTF()), banner(in.ReadUTF()) {}
  void apply() const { RewardedAds::gI().init(game, video, banner); }
  std::string game, video, banner;
};
struct AsksForVideo {
  explicit AsksForVideo(myReader&) {}
  void apply() const { RewardedAds::gI().showRewardVideo(); }
};
struct AsksForBanner {
  explicit AsksForBanner(myReader&) {}
  void apply() const { RewardedAds::gI().showBanner(); }
};
struct Closing {
  explicit Closing(myReader& in) : info(in.ReadUTF()) {}
  void apply() const { RewardedAds::gI().closeAds(info); }
  std::string info;
};

// The four share one command, and the kind beside it picks the type that reads the rest of the
// message and then acts on it.
const GlobalMessageHandler::Rows rows{{Cmd_Message::GOOGLE_ADMOD, adKinds::Ids, reads<Ids>},
                                      {Cmd_Message::GOOGLE_ADMOD, adKinds::Video, reads<AsksForVideo>},
                                      {Cmd_Message::GOOGLE_ADMOD, adKinds::Banner, reads<AsksForBanner>},
                                      {Cmd_Message::GOOGLE_ADMOD, adKinds::Close, reads<Closing>}};

}  // namespace
