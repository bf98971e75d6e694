/*
 * Checks song search and filtering on three fixed songs, then the stepwise scrolling of a texture.
 * The fixture adds the songs in a fixed order and names() joins a result into one string of
 * unaccented titles, so one comparison covers both which songs were kept and in what order. The
 * same list goes through two screens with different rules: the first keeps a song that matches
 * either word, the second wants both. The last test uses no songs and drives the frame loop
 * instead.
 */
#include "client/dance/FilterMusicPopup.h"
#include "client/dance/SeetingRoomScr.h"
#include "engine/core/Loop.h"
#include "engine/render/MeshRenderer.h"
#include "engine/templates/Template.h"
#include "tests/client/Device.h"
#include "tests/engine/Files.h"

namespace {

struct SongSearch : Device {
  SongTable::List all;
  SongSearch() {
    add("Mưa Phố", "Mua Pho", "Minh", 100, {1, 11});
    add("Neon", "Neon", "Vệ Nữ", 140, {3});
    add("Carousel", "Carousel", "Minh", 141, {});
    // The search for " ve nu " is typed without accents, like this form; the other two singers get
    // none.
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

TEST_F(SongSearch, narrowsTheListByEachGroupAndByBothWords) {
  const std::vector<TypeMusic> groups{
      {1, -1, "Country", {{0, -1, "All"}, {1, -1, "Việt Nam"}, {3, -1, "Kpop"}}},
      {2, -1, "Mood", {{0, -1, "All"}, {11, -1, "Calm"}}}};
  // The map leads from a group's id to a position in its options, not to an option's id: {1, 2}
  // takes the third entry of group 1, which is Kpop with id 3, and only Neon carries 3. Carousel
  // has no ids and drops out here, though the country filter above keeps it.
  const auto filter = [&](std::map<int8_t, size_t> chosen) {
    return names(FilterMusicPopup::filter(all, groups, chosen));
  };
  EXPECT_EQ(filter({}), "Mua Pho Neon Carousel ");
  EXPECT_EQ(filter({{1, 2}}), "Neon ");
  EXPECT_EQ(filter({{1, 1}, {2, 1}}), "Mua Pho ");
  EXPECT_EQ(filter({{1, 2}, {2, 1}}), "");
  EXPECT_EQ(filter({{1, 9}}), "Mua Pho Neon Carousel ") << "the groups have changed since";
  EXPECT_EQ(names(FilterMusicPopup::search(all, "minh", "carousel")), "Carousel ");
}

// --- What moves to the music

TEST_F(SongSearch, picturesRunThroughThingsInEightSteps) {
  using namespace engine;
  const auto offsetAfter = [](const std::string& script, int steps) {
    // At sixty frames a second, eight rounds are 104 frames or 1.73 s, still short of a ninth step
    // at 1.8 s.
    constexpr int kFrames = 13;  // a fifth of a second has passed
    Files files;
    files.all["speaker.xml"] =
        "<MeshRenderer name=\"speaker\" mesh=\"box\"><material shader=\"Transparent/Diffuse\"/><" + script +
        "/></MeshRenderer>";
    Object& speaker = instantiate(*files.load<Template>("speaker"));
    for (int i = 0; i < steps * kFrames; ++i) loop().runFrame(false);
    const float offset = speaker.need<MeshRenderer>().material()->offset().y;
    speaker.destroy();
    return offset;
  };
  EXPECT_EQ(offsetAfter("MusicScriptIn", 1), -0.125f);
  EXPECT_EQ(offsetAfter("MusicScriptOut", 7), 0.875f);
  // Eight steps of 0.125 make a whole turn, so the offset is back at 0 and not at 1.
  EXPECT_EQ(offsetAfter("MusicScriptOut", 8), 0);
}

}  // namespace
