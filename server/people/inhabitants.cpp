// Who has always lived in the town, and is never online: so there are clans to join and somebody to look up
// to from the first day on.
#include "server/people/inhabitants.h"

#include "client/base/genders.h"
#include "engine/resources/images.h"
#include "engine/text/drawPicture.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/social/clans.h"
#include "server/social/profiles.h"
#include "server/texts/inhabitants.h"

namespace server {

// Fills the world with twelve fixed people and the three clans they belong to, and answers for
// their texts and pictures. An id is the row's place in the table plus this number, so 101 is the
// first row and 112 the last. At the start each row whose id is still unknown becomes a player;
// after that, texts and pictures are still read from the table by id, while the rest lives in the
// player.
static constexpr int32_t kFirst = 101;
static constexpr int kSunflowers = 1, kNightOwls = 2, kHarbour = 3;

// Rows are filled by position, without field names. A field added or moved here shifts the values
// in each row, and between two numbers the compiler won't notice.
struct Inhabitant {
  const char* name;
  int gender;
  std::vector<int16_t> parts;
  int day, month, year;
  Text intro;
  int title, status;
  int danceLevel, homeLevel, trophies;
  int32_t coins;
  // A clan of -1 means none. The position decides who founds the clan, so each clan needs one row
  // with the owner's position.
  int clan, position;
  const char *face, *color;  // of the picture
};

// Add new rows at the end only. One put in between would move the later ids: players already
// stored would keep their names but get the intro and picture of a neighbour.
static const Inhabitant kAll[] = {
    {"Thảo Vy",
     genders::Girl,
     {31, 411, 431, 452, 472, 503},
     14,
     2,
     1998,
     words::introOfThaoVy,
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
    {"Chú Bảy",
     genders::Boy,
     {22, 341, 184, 462, 503},
     3,
     9,
     1961,
     words::introOfBay,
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
     genders::Girl,
     {32, 413, 433, 218, 220},
     21,
     6,
     2001,
     words::introOfBaoChau,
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
     genders::Boy,
     {23, 403, 353, 442, 354},
     2,
     9,
     1999,
     words::introOfQuocKhanh,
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
    {"Bà Mận",
     genders::Girl,
     {10, 261, 214, 174, 219, 512},
     28,
     12,
     1950,
     words::introOfMan,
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
     genders::Girl,
     {31, 412, 491, 471, 505},
     9,
     11,
     2000,
     words::introOfDiemQuynh,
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
     genders::Boy,
     {21, 402, 422, 441, 461, 501},
     17,
     7,
     1997,
     words::introOfDjPhong,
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
     genders::Girl,
     {32, 260, 432, 217, 108},
     30,
     3,
     2003,
     words::introOfHaLan,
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
     genders::Boy,
     {22, 401, 481, 461},
     5,
     5,
     1996,
     words::introOfTuanKiet,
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
    {"Hải Đăng",
     genders::Boy,
     {1, 2, 423, 6, 8, 502},
     11,
     1,
     1970,
     words::introOfHai,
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
     genders::Girl,
     {10, 411, 142, 219, 512},
     19,
     8,
     1995,
     words::introOfNgocTrai,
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
    {"Ngọc Quý",
     genders::Boy,
     {21, 351, 4, 343, 344},
     24,
     10,
     1988,
     words::introOfQuy,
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

// Any id but the first two gives the third clan, so callers have to make sure first that there is
// a clan at all.
static Clan clanFor(int id) {
  switch (id) {
    case kSunflowers:
      return {id, "Sunflowers", "", 3, 86'000, 240, 35};
    case kNightOwls:
      return {id, "Night Owls", "", 5, 52'500, 410, 95};
    default:
      return {id, "Harbour Crew", "", 10, 18'000, 60, 24};
  }
}

// One comparison checks both ends. Id 101 gives 0 and 112 gives 11, which are in the table; 113
// gives 12 and is out, and 100 gives -1, which turns into a huge number as size_t and is out too.
bool isInhabitant(const Player& player) { return size_t(player.id - kFirst) < std::size(kAll); }

// Table texts exist in several languages, while a player's own words are passed on as written.
Text introOf(const Player& player) {
  return isInhabitant(player) ? kAll[size_t(player.id - kFirst)].intro : Text::plain(player.intro);
}

// The three fixed clans are known by id, so a notice stored in one of them is not shown.
Text noticeOf(const Clan& clan) {
  return clan.id == kSunflowers  ? words::sunflowersNotice
         : clan.id == kNightOwls ? words::nightOwlsNotice
         : clan.id == kHarbour   ? words::harbourCrewNotice
                                 : Text::plain(clan.notice);
}

// Call it only when isInhabitant is true: the index is used unchecked. The picture is drawn and
// encoded anew at each call.
Bytes drawInhabitant(const Player& player) {
  const Inhabitant& who = kAll[size_t(player.id - kFirst)];
  engine::PictureRow look;
  look.width = look.height = 256;
  look.look = {{"shape", "box"},     {"round", "0"},      {"flat", "1"},
               {"color", who.color}, {"emoji", who.face}, {"scale", "64"}};
  return engine::encodeJpeg(engine::drawPicture(look));
}

// Copies a row into a fresh player. Intro, face and colour stay behind, because introOf and
// drawInhabitant look them up in the table.
static void settle(Player& player, const Inhabitant& who) {
  player.name = who.name;
  player.gender = who.gender;
  player.parts = who.parts;
  player.title = who.title;
  player.status = who.status;
  player.danceLevel = who.danceLevel;
  player.homeLevel = who.homeLevel;
  player.coins = who.coins;
  about(player) = {who.day, who.month, who.year, who.trophies, {who.title}};
  // Only the owner's row creates the clan. The other members merely refer to it by id and take the
  // badge from the same description, so the two can't differ.
  if (who.position == Membership::kOwner) founded(player) = clanFor(who.clan);
  if (who.clan > 0)
    memberships(player) = {who.clan, clanFor(who.clan).badge, who.position, who.coins / 20, 5};
}

static const Feature inhabitants([](World& world) {
  for (int32_t id = kFirst; const Inhabitant& each : kAll) {
    // Somebody already there is left alone, so a restart doesn't undo what has changed since. The
    // id counts on all the same, or the following rows would get the wrong one.
    if (!world.find(id)) settle(world.add(id), each);
    ++id;
  }
});

}  // namespace server
