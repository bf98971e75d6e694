/*
 * Gives the shop what belongs to the songs: for each one a pack with its recording, its lyrics and
 * its beat map, and for all together a table and an answer that list them. Sizes and versions
 * depend on the finished assets, so the lists are written in lambdas that receive the AssetList.
 */
#include <algorithm>

#include "client/data/tables/SongTable.h"
#include "client/data/tables/files.h"
#include "content/AssetList.h"
#include "content/Workshop.h"
#include "content/folders.h"
#include "content/music/perform.h"
#include "content/versions.h"
#include "content/xml.h"

namespace content {
namespace {

// The dances, by the clips of their actions.
const std::vector<int16_t> kDances{111, 117, 112, 113, 118, 114, 115, 116};

void addAssets(Workshop& shop, const Song& song, int id) {
  // The id ties the pack to the recording that makeMusic wrote: song 3 takes music/3.ogg.
  shop.addPack(
      AssetKind::Song, id, [audio = shop.file("music/" + std::to_string(id) + ".ogg")](AssetPack& pack) {
        pack.addEntry("song.ogg", audio);
        pack.setTemplate(xml(R"(<Object name="{}"><SoundSource sound="song"/></Object>)", pack.id()));
      });
  // Shares the score, so it is still there after the list of songs has gone.
  shop.addFile(AssetKind::Lyrics, id, [score = song.score] { return lyricsOf(*score); });
  shop.addFile(AssetKind::BeatMap, id, [score = song.score, name = song.row.get<std::string>("name")] {
    return beatMapOf(*score, name, kDances);
  });
}

const Adds songs([](Workshop& shop) {
  std::vector<SongTable::Answer> about;
  for (auto& each : readSongs(shop.rows(kSongs))) {
    SongTable::Answer& song = about.emplace_back();
    song.ID = each.row.get<int16_t>("id");
    song.name = each.row.get<std::string>("name");
    song.nameSinger = each.row.get<std::string>("singer");
    song.bmp = int16_t(each.score->beatsPerMinute);
    // Fractions are cut off: 66.5 s becomes 66.
    song.time = int16_t(each.score->seconds());
    shop.define("song", song.ID, each.row);
    addAssets(shop, each, song.ID);
  }
  // Must come before withSizes, which takes its own copy of the list as it is then.
  std::ranges::sort(about, {}, &SongTable::Answer::ID);  // as the client expects them

  // Fills a fresh copy on each call. Every song's pack has to be in the assets already, as the
  // result of find is used at once.
  const auto withSizes = [about](const AssetList& assets) {
    auto all = about;
    for (auto& song : all) song.sizeData = assets.find(AssetKind::Song, std::to_string(song.ID))->size;
    return all;
  };
  shop.addTable(TableId::Songs, [withSizes](const AssetList& assets) {
    SongTable::File file;
    for (auto& song : withSizes(assets)) {
      const int16_t version = assets.find(AssetKind::Song, std::to_string(song.ID))->version;
      // Made from the entry's own bytes, with its size filled in, so a new size counts as a change
      // of the entry.
      file.songs.push_back({song.ID, version, versionOf(writeTable(song))});
      file.basic.push_back(song.ID);
    }
    return writeTable(file);
  });
  shop.addAnswer(kSongAnswers,
                 [withSizes](const AssetList& assets) { return writeTable(withSizes(assets)); });
});

}  // namespace
}  // namespace content
