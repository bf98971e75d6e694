// Who has always lived in the town, and is never online: so there are clans to join and somebody to look up
// to from the first day on.
#include "engine/resources/images.h"
#include "engine/text/drawPicture.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/media/pictures.h"
#include "server/social/clans.h"
#include "server/social/profiles.h"

namespace server {

static constexpr int kBoy = 1, kGirl = 2;
static constexpr int kSunflowers = 1, kNightOwls = 2, kHarbour = 3;

struct Inhabitant {
  const char* name;
  int gender;
  std::vector<int16_t> parts;
  int day, month, year;
  const char* intro;
  int title, status;
  int danceLevel, homeLevel, trophies;
  int32_t coins;
  int clan, position;
  const char *face, *color;  // of the picture
};

static const Inhabitant kAll[] = {
    {"Thảo Vy",
     kGirl,
     {31, 411, 431, 452, 472, 503},
     14,
     2,
     1998,
     "I sell flowers by the bridge. =flower Come and say hello!",
     6,
     0,
     24,
     31,
     12,
     182'000,
     kSunflowers,
     9,
     "🌻",
     "gold"},
    {"Uncle Bảy",
     kBoy,
     {22, 341, 184, 462, 503},
     3,
     9,
     1961,
     "Forty years of gardening, and the snails still win.",
     6,
     1,
     5,
     44,
     9,
     96'500,
     kSunflowers,
     8,
     "🥕",
     "green"},
    {"Bảo Châu",
     kGirl,
     {32, 413, 433, 218, 220},
     21,
     6,
     2001,
     "Tea, cats, and rain on the window.",
     7,
     5,
     11,
     26,
     4,
     54'200,
     kSunflowers,
     0,
     "🐱",
     "pink"},
    {"Quốc Khánh",
     kBoy,
     {23, 403, 353, 442, 354},
     2,
     9,
     1999,
     "I count birds. 212 so far.",
     7,
     9,
     8,
     22,
     3,
     41'000,
     kSunflowers,
     0,
     "🦉",
     "brown"},
    {"Granny Mận",
     kGirl,
     {10, 261, 214, 174, 219, 512},
     28,
     12,
     1950,
     "Nobody gets the recipe of my plum cake. =cake",
     10,
     0,
     3,
     52,
     7,
     210'400,
     kSunflowers,
     0,
     "🍰",
     "purple"},
    {"Diễm Quỳnh",
     kGirl,
     {31, 412, 491, 471, 505},
     9,
     11,
     2000,
     "First to arrive, last to leave the dance floor. =music",
     5,
     9,
     63,
     12,
     31,
     77'700,
     kNightOwls,
     9,
     "💃",
     "red"},
    {"DJ Phong",
     kBoy,
     {21, 402, 422, 441, 461, 501},
     17,
     7,
     1997,
     "Tell me your song and I'll play it twice.",
     4,
     9,
     58,
     9,
     27,
     68'300,
     kNightOwls,
     8,
     "🎧",
     "blue"},
    {"Hạ Lan",
     kGirl,
     {32, 260, 432, 217, 108},
     30,
     3,
     2003,
     "Awake when you sleep. =moon",
     11,
     12,
     42,
     14,
     15,
     33'900,
     kNightOwls,
     0,
     "🌙",
     "dark"},
    {"Tuấn Kiệt",
     kBoy,
     {22, 401, 481, 461},
     5,
     5,
     1996,
     "Once round the town before breakfast.",
     8,
     3,
     37,
     11,
     22,
     29'600,
     kNightOwls,
     0,
     "👟",
     "orange"},
    {"Captain Hải",
     kBoy,
     {1, 2, 423, 6, 8, 502},
     11,
     1,
     1970,
     "The sea is calm today. Probably.",
     3,
     9,
     15,
     18,
     18,
     340'000,
     kHarbour,
     9,
     "⚓",
     "teal"},
    {"Ngọc Trai",
     kGirl,
     {10, 411, 142, 219, 512},
     19,
     8,
     1995,
     "I found a pearl once. Then I gave it away.",
     9,
     7,
     19,
     20,
     6,
     128'800,
     kHarbour,
     0,
     "🐚",
     "accent"},
    {"Chef Quý",
     kBoy,
     {21, 351, 4, 343, 344},
     24,
     10,
     1988,
     "Soup is ready at six. Bring a bowl.",
     10,
     1,
     9,
     35,
     10,
     88'100,
     -1,
     0,
     "🍜",
     "gray"},
};

static Clan clanFor(int id) {
  switch (id) {
    case kSunflowers:
      return {id, "Sunflowers", "We water the park on Sundays. Everybody is welcome.", 3, 86'000, 240, 35};
    case kNightOwls:
      return {id, "Night Owls", "Practice at nine, party at ten.", 5, 52'500, 410, 95};
    default:
      return {id, "Harbour Crew", "Small boat, big heart.", 10, 18'000, 60, 24};
  }
}

static void draw(Player& player, const Inhabitant& who) {
  engine::PictureRow look;
  look.width = look.height = 256;
  look.look = {{"shape", "box"},     {"round", "0"},      {"flat", "1"},
               {"color", who.color}, {"emoji", who.face}, {"scale", "64"}};
  setPicture(player, engine::encodeJpeg(engine::drawPicture(look)));
}

static void settle(Player& player, const Inhabitant& who) {
  player.name = who.name;
  player.gender = who.gender;
  player.parts = who.parts;
  player.intro = who.intro;
  player.title = who.title;
  player.status = who.status;
  player.danceLevel = who.danceLevel;
  player.homeLevel = who.homeLevel;
  player.coins = who.coins;
  about(player) = {who.day, who.month, who.year, who.trophies, {who.title}};
  if (who.position == Membership::kOwner) founded(player) = clanFor(who.clan);
  if (who.clan > 0)
    memberships(player) = {who.clan, clanFor(who.clan).badge, who.position, who.coins / 20, 5};
  draw(player, who);
}

static const Feature inhabitants([](World& world) {
  int32_t id = 100;
  for (const Inhabitant& each : kAll)
    if (!world.find(++id)) settle(world.add(id), each);
});

}  // namespace server
