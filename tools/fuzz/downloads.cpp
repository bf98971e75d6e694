// What comes on the data connection: lists, tables, files.
#include "client/data/DataDownloader.h"
#include "client/data/LoginDownloads.h"
#include "content/Built.h"
#include "tools/fuzz/Playing.h"

// Asks a real server for one thing after another, and the listener keeps each answer as a seed.
void addSeeds(const Seeds& seeds) {
  const Outside<Device> device;
  server::Server server;
  Listener listener(seeds);
  Session session("seeds");
  // Set before connecting, so that no answer comes without a listener.
  session.setMessageHandler(&listener);
  session.connect("127.0.0.1", server.dataPort());
  DataDownloader asks(session);
  asks.setDiviceType(1, "3.0.0");
  asks.doGetHandler(Canvas::GLOBAL_TYPE);
  asks.getVersionData();
  for (const TableInfo& table : tableInfos()) asks.getTable(table);
  asks.getDataDownBegin();
  asks.getDownloadSize({DownloadObject{.type = 3, .ID = "7"}});
  asks.GetMusicData(Cmd_Message::DATA_TYPE_LIST_MUSIC_INFO, std::array<int16_t, 2>{1, 2});
  // The smallest file of each kind.
  const content::Built built;
  for (AssetKind kind :
       {AssetKind::Part, AssetKind::Song, AssetKind::Scene, AssetKind::PartIcon, AssetKind::HouseModel,
        AssetKind::Clip, AssetKind::Face, AssetKind::Picture, AssetKind::BeatMap, AssetKind::ClanIcon}) {
    const auto size = [](const auto& each) { return each.second.size; };
    const auto& all = built.assets().of(kind);
    // Small seeds are quicker to change and to try. A kind without files is passed over.
    if (const auto least = std::ranges::min_element(all, {}, size); least != all.end())
      asks.Download(int8_t(kind), least->first);
  }
  asks.Download(3, "12345");  // which there is not
  // The ping is sent after all requests, so its answer shows that theirs have come as well.
  listen(session);
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  // Made at the first input and kept for all that follow. It is never deleted, so nothing is torn
  // down at exit.
  static auto& playing = *new Playing([](size_t, Play&) {});
  playing.hear([]() -> IMessageHandler& { return DataDownloader::data(); }, {data, size});
  return 0;
}
