#include "client/dance/SeetingRoomScr.h"
#include "tests/client/Device.h"

namespace {

struct SongSearch : Device {
  SongTable::List all;
  SongSearch() {
    add("Mưa Phố", "Mua Pho", "Minh", 100, {1, 11});
    add("Neon", "Neon", "Vệ Nữ", 140, {3});
    add("Carousel", "Carousel", "Minh", 141, {});
    all[1]->nameSingerConvert = "Ve Nu";
  }
  void add(const char* name, const char* plain, const char* singer, int16_t tempo,
           std::vector<int8_t> filter) {
    auto& song = all.emplace_back(std::make_shared<MusicInfo>());
    song->name = name;
    song->nameSongConvert = plain;
    song->nameSinger = singer;
    song->bmp = tempo;
    song->idFilter = std::move(filter);
  }
  static std::string names(const SongTable::List& songs) {
    std::string names;
    for (const auto& each : songs) names += each->nameSongConvert + ' ';
    return names;
  }
};

TEST_F(SongSearch, findsBySingerOrTitleWithAccentsOrWithout) {
  const auto search = [this](const char* singer, const char* title) {
    return names(SeetingRoomScr::search(all, singer, title));
  };
  EXPECT_EQ(search(" ve nu ", ""), "Neon ");
  EXPECT_EQ(search("", "MƯA"), "Mua Pho ");
  EXPECT_EQ(search("", "mua pho"), "Mua Pho ");
  EXPECT_EQ(search("minh", "neon"), "Mua Pho Neon Carousel ") << "either is enough";
  EXPECT_EQ(search("", "neon "), "") << "blanks count in a title";
  EXPECT_EQ(search(" ", " "), "");
}

TEST_F(SongSearch, filtersByCountryAndTempo) {
  const auto filter = [this](int country, int tempo) {
    return names(SeetingRoomScr::filter(all, country, tempo));
  };
  EXPECT_EQ(filter(0, 0), "Mua Pho Neon Carousel ");
  EXPECT_EQ(filter(3, 0), "Neon Carousel ") << "nothing is known about the last one";
  EXPECT_EQ(filter(0, 1), "Mua Pho Carousel ");
  EXPECT_EQ(filter(0, 2), "Mua Pho Neon Carousel ");
  EXPECT_EQ(filter(0, 3), "Neon Carousel ");
}

}  // namespace
