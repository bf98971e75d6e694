// Which songs players like, which are new, and the categories in which they find all of them.
#include "client/data/MusicInfo.h"
#include "client/data/kinds.h"
#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/texts/data.h"
#include "server/texts/family.h"

namespace server {

namespace {

// Answers TOP_MUSIC from lists fixed in the code. Kind New gets a count and one song; other kinds
// get the ranked lists of the beach or the town, followed by the groups of categories and then the
// categories of each song. The lists refer to songs and categories by number alone, so a change to
// one of them has to be carried through the others.
struct Ranked {
  int song;
  int8_t event = MusicInfo::NORMAL;
  Text label = {};
};
struct Top {
  Text title;
  std::vector<Ranked> songs;
};
struct Category {
  int id;
  Text name;
};
struct Group {
  Text name;
  std::vector<Category> categories;  // the first one is for all
};

// A new room begins with the first: a slow one, which newcomers can follow.
const std::vector<Top> kTown{
    {words::dancedMost,
     {{4, MusicInfo::NEW, words::newSong}, {3, MusicInfo::HOT, words::hot}, {1}, {2}, {5}}},
    {words::forQuietEvenings, {{4, MusicInfo::NEW, words::newSong}, {2}}}};
const std::vector<Top> kBeach{
    {words::byTheSea, {{4, MusicInfo::NEW, words::newSong}, {3, MusicInfo::HOT, words::hot}, {1}, {2}}}};
// The same song that both lists above mark as NEW; they have to change together.
constexpr int kNewSong = 4;

// The first category of a song is its country.
const std::vector<Group> kGroups{{words::country,
                                  {{0, words::all},
                                   {1, Text::plain("Việt Nam")},
                                   {2, Text::plain("US")},
                                   {3, Text::plain("Kpop")},
                                   {4, words::other}}},
                                 {words::mood, {{0, words::all}, {11, words::calm}, {12, words::lively}}}};
// Categories are named without their group, so apart from 0 their numbers must differ between
// groups. Song 1 has 2 and 12: "US" and lively. Nothing lists 0, the one for all.
const std::vector<std::pair<int, std::vector<int>>> kCategories{
    {1, {2, 12}}, {2, {1, 11}}, {3, {4, 12}}, {4, {1, 11}}, {5, {4, 12}}};

void write(Reply& reply, const std::vector<Top>& tops) {
  reply.b(int(tops.size()));
  for (const Top& top : tops) {
    reply.t(top.title).s(int(top.songs.size()));
    for (const Ranked& each : top.songs) reply.s(each.song).b(each.event).t(each.label);
  }
  reply.b(int(kGroups.size()));
  // Groups are numbered from 1 by their place in kGroups.
  for (int id = 1; const Group& group : kGroups) {
    reply.b(id++).s(-1).t(group.name).b(int(group.categories.size()));
    for (const Category& each : group.categories) reply.b(each.id).s(-1).t(each.name);
  }
  reply.s(int(kCategories.size()));
  for (const auto& [song, categories] : kCategories) {
    reply.s(song).b(int(categories.size()));
    for (const int each : categories) reply.b(each);
  }
}

const Feature songs([](World& world) {
  world.on(Cmd::TOP_MUSIC, [](Player& player, Request& in) {
    const int kind = in.b("kind");
    Reply reply(Cmd::TOP_MUSIC);
    reply.b(kind);
    // Both branches must have the same type, hence the cast to void. A kind that is neither New
    // nor Beach gets the town's lists.
    kind == songKinds::New ? void(reply.s(1).s(kNewSong))
                           : write(reply, kind == songKinds::Beach ? kBeach : kTown);
    player.send(reply);
  });
});

}  // namespace

}  // namespace server
