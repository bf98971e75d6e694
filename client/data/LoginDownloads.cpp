/*
 * Brings tables and assets up to date between connecting and logging in. The version answer starts
 * the tables and asks for the asset list; once the tables are ready, update() has findMissing()
 * reduce that list to what the device lacks, and begin() starts fetching, one asset at a time on
 * the music connection. received(), checkListDownload() and missed() report on an asset and start
 * the next, and an empty list lets update() log in. Meanwhile watch() measures silence and decides
 * what to ask again or do without.
 */
#include "client/data/LoginDownloads.h"

#include <algorithm>

#include "client/base/MyTT.h"
#include "client/base/Res.h"
#include "client/data/AssetManager.h"
#include "client/data/AssetVersions.h"
#include "client/data/DataDownloader.h"
#include "client/data/GameData.h"
#include "client/data/TableStore.h"
#include "client/net/Session.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/Loop.h"
#include "engine/core/log.h"

static constexpr const char* kSilent = "the server is silent";
static constexpr int kMostMisses = 3;

// Stands still while the client does: whoever was stopped has not waited.
static int64_t now() { return int64_t(engine::loop().seconds() * 1000); }

static int64_t arrived() { return DataDownloader::data().received() + DataDownloader::music().received(); }

static const At start(Moment::DownloadBegins, [] { GameData::gI().loginDownloads->begin(); });
static const At step(Moment::StepCatalogue, [] { GameData::gI().loginDownloads->update(); });

void LoginDownloads::startOver() {
  listDownloadObject.clear();
  underWay_ = nullptr;
  wanted_.reset();
  isWaitCheck = isDoubted_ = false;
  timeWaitCheck = now();
  GameData::gI().isStart = true;
  GameData::gI().currentStepLogin = GameData::STEP_CONNECT;
  const TouchCheck touch;
  DataDownloader::data().doGetHandler(Canvas::GLOBAL_TYPE);
}

// --- Tables, and which assets are missing

void LoginDownloads::onCheckVersionData(std::span<const int16_t> vers) {
  GameData& data = GameData::gI();
  data.tables->LoadInfoVersion();
  data.tables->announce(vers);
  if (data.currentStepLogin >= GameData::STEP_LOGIN) return;
  // This answer was asked for by watch() as a probe, so the tables are not started a second time;
  // with nothing else due, what is missing will not come.
  if (std::exchange(isDoubted_, false)) {
    if (DataDownloader::data().due() == 0) goOnWithout();
    return;
  }
  data.tables->update();
  if (!MyTT::gI().isShowLangePopup) DataDownloader::data().getDataDownBegin();
  data.currentStepLogin = GameData::STEP_LOAD_DATA;
}

void LoginDownloads::goOnWithout() {
  timeWaitCheck = now();
  GameData::gI().tables->goOnWithout();
  // While wanted_ holds a list, update() must first run findMissing(), so nothing begins yet.
  if (!wanted_) begin();  // without the list, or without its size
}

void LoginDownloads::onAssetList(std::vector<DownloadObject> assets) { wanted_ = std::move(assets); }

// Their versions stand in the tables, which have been read by now.
void LoginDownloads::findMissing() {
  const auto isHere = [&versions = *GameData::gI().versions](const DownloadObject& asset) {
    // Both are needed: a file of an old version counts as missing, and `false` has dance floors
    // compared like the rest.
    return Res::HasData(asset.ID, asset.type) && versions.CheckVersion(asset.type, asset.ID, false);
  };
  std::erase_if(*wanted_, isHere);
  listDownloadObject.assign(wanted_->begin(), wanted_->end());
  underWay_ = nullptr;
  wanted_.reset();
  DataDownloader::data().getDownloadSize(listDownloadObject);
}

void LoginDownloads::begin() {
  isWaitCheck = true;
  startNext();
}

// --- One after another

LoginDownloads::Job LoginDownloads::find(int8_t kind, std::string_view id) {
  return std::ranges::find_if(listDownloadObject,
                              [&](const DownloadObject& job) { return job.type == kind && job.ID == id; });
}

void LoginDownloads::startNext() {
  if (underWay_ || !isWaitCheck) return;
  // A job that is here but not yet taken off the list is skipped; checkListDownload() removes it,
  // and until then the login waits.
  const auto next = std::ranges::find(listDownloadObject, false, &DownloadObject::isHere);
  if (next != listDownloadObject.end()) startDownload(*next);
}

void LoginDownloads::startDownload(DownloadObject& job) {
  underWay_ = &job;
  timeWaitCheck = now();
  // passOver() compares this byte count with the later one to see whether anything has come since.
  job.askedAt = arrived();
  DataDownloader::music().Download(job.type, job.ID);
  if (const AssetPtr asset = AssetManager::gI().GetAssetBundle(AssetVersions::key(job.type, job.ID))) {
    asset->error = false;
    asset->download = true;
  }
}

void LoginDownloads::received(int8_t kind, std::string_view id) {
  const Job job = find(kind, id);
  if (job == listDownloadObject.end()) return;
  job->isHere = true;
  if (underWay_ == &*job) underWay_ = nullptr;
  startNext();
}

void LoginDownloads::checkListDownload(int8_t kind, std::string_view id) {
  const Job job = find(kind, id);
  if (job == listDownloadObject.end()) return;
  // Before the erase, which ends the object it points to. `id` may lie in that object too, as when
  // drop() calls, so it is not read afterwards.
  if (underWay_ == &*job) underWay_ = nullptr;
  listDownloadObject.erase(job);
  startNext();
}

// It may be there in a moment: the others go first.
void LoginDownloads::missed(int8_t kind, std::string_view id) {
  const Job job = find(kind, id);
  if (job == listDownloadObject.end()) return;
  // The third miss ends it; the first two send it to the back, where the splice moves the node
  // itself and keeps iterators valid.
  if (++job->misses >= kMostMisses) return drop(job);
  job->isHere = false;
  if (underWay_ == &*job) underWay_ = nullptr;
  listDownloadObject.splice(listDownloadObject.end(), listDownloadObject, job);
  startNext();
}

void LoginDownloads::drop(Job job) {
  engine::log("the server does not give out the asset " + AssetVersions::key(job->type, job->ID));
  AssetManager::gI().GetAsset(AssetKind(job->type), job->ID, false)->error = true;
  DataDownloader::music().giveUp(job->type, job->ID);
  checkListDownload(job->type, job->ID);
}

// --- Each step

void LoginDownloads::update() {
  GameData& data = GameData::gI();
  if (data.currentStepLogin < GameData::STEP_CONNECT || data.currentStepLogin > GameData::STEP_LOAD_DATA)
    return;
  watch();
  if (data.currentStepLogin != GameData::STEP_LOAD_DATA || !data.tables->isReady()) return;
  if (wanted_) findMissing();
  const MyTT::Language& texts = MyTT::gI();
  const bool isDone = texts.isShowLangePopup || (isWaitCheck && listDownloadObject.empty());
  if (isDone && texts.isStartGame) Login();
}

void LoginDownloads::Login() {
  isWaitCheck = false;
  Main::gI().doLogIn();
  GameData::gI().currentStepLogin = GameData::STEP_LOGIN;
}

bool LoginDownloads::waitsForServer() const {
  const GameData& data = GameData::gI();
  if (data.currentStepLogin != GameData::STEP_LOAD_DATA || !data.tables->isReady()) return true;
  return isWaitCheck ? !listDownloadObject.empty() : !MyTT::gI().isShowLangePopup;
}

// Whatever stays away for long is asked for again, unless the server answers all but that.
void LoginDownloads::watch() {
  constexpr int64_t kLongestForOne = 5000, kLongest = 20'000;
  constexpr int64_t kLastAndVersions = 2;  // the last answer, and the sign that it won't come
  const int64_t received = arrived();
  const bool isUp = Session::Data().connected == 2 && (!underWay_ || Session::Music().connected == 2);
  // Silence counts while the lines in use are up and something is awaited; a single byte on either
  // connection sets it back.
  if (received != received_ || !isUp || !waitsForServer()) timeWaitCheck = now();
  if (underWay_ && !isUp) underWay_->askedAt = received;  // the next line is asked again
  if (received != received_) unanswered_ = 0;
  received_ = received;

  const int64_t shown = Session::downloaded;
  if (auto* view = engine::singleIfMade<MsgPopup>()) view->checkDownloadSize(int32_t(shown - shown_));
  shown_ = shown;

  const int64_t silence = now() - timeWaitCheck;
  if (silence < kLongestForOne) return;
  if (underWay_) return passOver();
  DataDownloader& data = DataDownloader::data();
  const bool isLoading = GameData::gI().currentStepLogin == GameData::STEP_LOAD_DATA;
  const bool isTooLong = silence >= kLongest;
  // Nothing due after 5 seconds means going on without the rest. Otherwise the probe is sent once,
  // and at 20 seconds up to 2 due, one answer and the probe, still let it go on, while 3 lose the
  // line.
  if (isLoading && data.due() <= (isTooLong ? kLastAndVersions : 0)) {
    goOnWithout();
  } else if (isTooLong) {
    timeWaitCheck = now();
    Session::Data().lose(kSilent);
  } else if (isLoading && !isDoubted_) {
    isDoubted_ = true;
    data.getVersionData();  // its answer overtakes what won't come
  }
}

// The others go first. When something comes of them, this one is not given out; when nothing does, the line
// is dead.
void LoginDownloads::passOver() {
  constexpr int kMostUnanswered = 4;
  constexpr int64_t kOnAnotherLine = -1;
  // Found for certain, as underWay_ is cleared wherever its job leaves the list.
  const Job job = find(underWay_->type, underWay_->ID);
  if (job->askedAt == received_) {
    // Asked at 1000 bytes without a reply, a job notes 1000. If the others bring the count to 5000
    // and its next turn is silent too, 1000 differs from 5000 and it is dropped; if the count is
    // still 1000, it just adds to unanswered_.
    if (job->unansweredAt && *job->unansweredAt != received_) return drop(job);
    job->unansweredAt = received_;
  } else if (++job->misses >= kMostMisses) {  // a part of it has come, or something else in its place
    return drop(job);
  }
  if (++unanswered_ >= kMostUnanswered) {
    unanswered_ = 0;
    // -1 equals no byte count, so a job that was silent on the old line is dropped at its next
    // silence on the new one.
    for (DownloadObject& each : listDownloadObject)
      if (each.unansweredAt) each.unansweredAt = kOnAnotherLine;
    // underWay_ stays set: the request is still open in the music downloader, which sends it again
    // for the new line.
    return Session::Music().lose(kSilent);
  }
  underWay_ = nullptr;
  listDownloadObject.splice(listDownloadObject.end(), listDownloadObject, job);
  startNext();
}
