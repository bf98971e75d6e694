/*
 * Writes the requests for tables and assets, and passes the replies of the data and music
 * connections to one shared table of rows. On those two, a request is noted in open_ as it is sent
 * and struck off when its answer comes. What stays open is sent again after a break; when the
 * server keeps silent, watch() loses the line or passOver() answers in the server's place. A lost
 * line is tried again after a pause, by onDisconnected() through Connect().
 */
#include "client/data/DataDownloader.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "client/data/AssetVersions.h"
#include "client/data/GameData.h"
#include "client/data/LoginDownloads.h"
#include "client/data/kinds.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"
#include "engine/core/log.h"

namespace {

// The game one is not hooked up, so its requests are not noted. The destructor unhooks the other
// two while they still exist, because the sessions hold pointers to them.
struct Downloaders {
  DataDownloader game{Session::Game()}, data{Session::Data()}, music{Session::Music()};
  Downloaders() {
    for (DataDownloader* const each : {&data, &music}) each->readAnswers();
  }
  ~Downloaders() {
    for (DataDownloader* const each : {&data, &music}) {
      each->session.setMessageHandler(nullptr);
      each->session.whenAsked = {};
    }
  }
};

constexpr double kLongestSilence = 20;

bool isLoggedIn() { return GameData::gI().currentStepLogin >= GameData::STEP_LOGIN; }

// Else nothing comes for as long as the network is away, and all of it once that is back.
bool isNetworkThere() {
  constexpr float kAway = 5;
  const Session& game = Session::Game();
  return game.connected == 2 && game.unanswered <= kAway;
}

const At step(Moment::StepCatalogue, [] {
  for (DataDownloader* const each : {&DataDownloader::data(), &DataDownloader::music()}) each->watch();
});

engine::Task connectAfter(DataDownloader& downloader, float pause) {
  co_await engine::seconds(pause);
  downloader.Connect();
}

}  // namespace

DataDownloader& DataDownloader::game() { return engine::single<Downloaders>().game; }
DataDownloader& DataDownloader::data() { return engine::single<Downloaders>().data; }
DataDownloader& DataDownloader::music() { return engine::single<Downloaders>().music; }

MessageRows& DataDownloader::table() {
  // Made on first use, so that Rows objects built during static initialisation find it ready,
  // whatever the order.
  static MessageRows rows;
  return rows;
}

// --- The connection

void DataDownloader::readAnswers() {
  session.setMessageHandler(this);
  session.whenAsked = [this](const Message& request) { open_.add(request); };
}

void DataDownloader::Connect() {
  if (session.isConnected()) return;
  askAgain();  // after a restart
  const Canvas& canvas = Canvas::gI();
  canvas.isSVTest ? session.connect(canvas.IPTEST[0], canvas.PORTTEST[0])
                  : session.connect(canvas.IP[0], canvas.PORT[0]);
}

// What was on its way when the line went down. Before the login, the tables begin anew.
void DataDownloader::askAgain() {
  // Works once for a line that was up: the exchange leaves 0 until the next onConnectOK, so the
  // call in Connect() finds nothing to do after the one in onDisconnected().
  if (std::exchange(upSince_, 0) == 0) return;
  GameData& catalogue = GameData::gI();
  const int32_t step = catalogue.currentStepLogin;
  const bool startsOver = this == &data() && step < GameData::STEP_LOGIN;
  // startOver() below has the tables asked for from the beginning, so their old requests would
  // double them; those for files stay.
  if (startsOver) open_.forget([](const OpenRequests::Each& each) { return !each.isFile(); });
  for (const OpenRequests::Each& each : open_.all()) session.sendMessage(Message(each.message));
  if (startsOver && step >= GameData::STEP_CONNECT) catalogue.loginDownloads->startOver();
}

void DataDownloader::onConnectOK() {
  upSince_ = engine::loop().seconds();
  setDiviceType(Canvas::gI().TYPE_DIVICE, Canvas::gI().version);
}

void DataDownloader::onDisconnected() {
  // At once after a line that held, else ever more slowly.
  static constexpr double kHeld = 5;
  static constexpr float kLongestPause = 15;
  const bool held = upSince_ && engine::loop().seconds() - upSince_ >= kHeld;
  // A line that fails at once makes the pauses 1, 2, 4, 8 and then 15 seconds; one that held for 5
  // seconds sets the pause back to 0.
  pause_ = held ? 0 : std::clamp(pause_ * 2, 1.f, kLongestPause);
  // Has to come before askAgain(), which clears upSince_ and sends again what is still open.
  if (upSince_ && isLoggedIn() && isNetworkThere()) passOver(isSilent());
  askAgain();
  engine::run(connectAfter(*this, pause_));
  if (!Session::Game().isConnected()) GlobalMessageHandler::gI().onDisconnected();
}

// What two lines have owed counts as not given out.
void DataDownloader::passOver(bool wasSilent) {
  for (const OpenRequests::Each& each : open_.takeRefused(wasSilent)) {
    engine::log("the server does not answer " + each.subject);
    if (!each.isFile()) continue;
    // The byte for missing and then the request's own data go through the shared rows, which
    // handle them like a reply from the server.
    myWriter answer;  // as if it had said so
    answer.writeByte(assetKinds::Missing);
    answer.write(each.message.getData());
    Message missing(Cmd::GET_MUSIC_DATA, answer.takeData());
    table().read(missing);
  }
}

void DataDownloader::giveUp(int8_t kind, std::string_view id) {
  open_.forget(
      [key = AssetVersions::key(kind, id)](const OpenRequests::Each& each) { return each.subject == key; });
}

bool DataDownloader::owesAnswer() const { return session.connected == 2 && !open_.all().empty(); }
bool DataDownloader::isSilent() const { return engine::loop().seconds() - heardAt_ > kLongestSilence; }

// At rest it may be silent for hours. Before the login, LoginDownloads waits for what it has asked.
void DataDownloader::watch() {
  // Read once, because received_ is atomic and may grow between the comparison and the store.
  const int64_t received = received_;
  const bool hasCome = std::exchange(seen_, received) != received;
  // The 20 seconds thus run from the last byte, or from the moment an answer became due, not from
  // the last use of the line.
  if (hasCome || !isLoggedIn() || !owesAnswer()) heardAt_ = engine::loop().seconds();
  if (!isSilent()) return;
  if (!open_.areAllOwed() || !isNetworkThere()) return session.lose("the server is silent");
  // Starts the wait anew, else the next step would pass over again at once.
  heardAt_ = engine::loop().seconds();
  passOver(true);
}

void DataDownloader::onMessage(Message& message) {
  // Struck off before the rows run, since a row may ask for the same thing again and that request
  // has to stay open.
  open_.answered(message);
  for (const OpenRequests::Each& each : open_.takeMissed()) session.sendMessage(Message(each.message));
  table().read(message);
}

// --- Requests

void DataDownloader::Download(int8_t kind, std::string_view id) {
  constexpr int8_t kPart = 1, kClip = Cmd::DATA_TYPE_ANIM_NEW, kClipToo = -1;
  if (kind == kClip || kind == kClipToo) return initSub(Cmd::GET_MUSIC_DATA, kClip).writeUTF(id).send();
  // Apart from clips, ids travel as 16-bit numbers: "1001" is sent, while "12a" or "40000" fails
  // to parse and sends nothing.
  int16_t number = 0;
  const auto [end, error] = std::from_chars(id.begin(), id.end(), number);
  if (error != std::errc() || end != id.end()) return;
  initSub(kind == kPart ? Cmd::GET_OBJECT : Cmd::GET_MUSIC_DATA, kind).writeShort(number).send();
}

void DataDownloader::getVersionData() { init(Cmd::GET_VERSION_DATA).writeByte(0).send(); }

void DataDownloader::getTable(const TableInfo& table) {
  Request request = init(table.command);
  if (table.type != TableInfo::kNoType) request.writeByte(table.type);
  if (table.request == TableInfo::WithZero) request.writeByte(0);
  request.send();
}

void DataDownloader::getDataDownBegin() {
  initSub(Cmd::GET_VERSION_DATA_ANIM_MUSIC, tableKinds::Assets).send();
}

void DataDownloader::getDownloadSize(const std::list<DownloadObject>& listDownload) {
  constexpr int8_t kPart = 1, kClothes = Cmd::DATA_TYPE_MODEL,
                   kClip = Cmd::DATA_TYPE_ANIM_NEW;  // here, what is worn has another number
  Request request = init(Cmd::GET_SIZE_DATA);
  request.writeShort(int(listDownload.size()));
  for (const DownloadObject& each : listDownload) {
    request.writeByte(each.type == kPart ? kClothes : each.type);
    each.type == kClip ? request.writeUTF(each.ID) : request.writeShort(std::stoi(each.ID));
  }
  request.send();
}

void DataDownloader::getMusicData(int8_t kind, int id) {
  initSub(Cmd::GET_MUSIC_DATA, kind).writeShort(id).send();
}

void DataDownloader::GetMusicData(int8_t kind, std::span<const int16_t> ids) {
  Request request = initSub(Cmd::GET_MUSIC_DATA, kind);
  request.writeShort(int(ids.size()));
  for (int16_t id : ids) request.writeShort(id);
  request.send();
}
