// Which songs players like, which are new, and the categories in which they find all of them.
#include "client/data/MusicInfo.h"
#include "server/Feature.h"
#include "server/World.h"

namespace server {

namespace {

struct Ranked {
  int song;
  int8_t event = MusicInfo::NORMAL;
  const char* label = "";
};
struct Top {
  const char* title;
  std::vector<Ranked> songs;
};
struct Category {
  int id;
  const char* name;
};
struct Group {
  const char* name;
  std::vector<Category> categories;  // the first one is for all
};

const std::vector<Top> kTown{
    {"Danced most", {{3, MusicInfo::HOT, "Hot"}, {1}, {2}, {4, MusicInfo::NEW, "New"}, {5}}},
    {"For quiet evenings", {{4, MusicInfo::NEW, "New"}, {2}}}};
const std::vector<Top> kBeach{
    {"By the sea", {{4, MusicInfo::NEW, "New"}, {3, MusicInfo::HOT, "Hot"}, {1}, {2}}}};
constexpr int kNewSong = 4;

// The first category of a song is its country.
const std::vector<Group> kGroups{
    {"Country", {{0, "All"}, {1, "Việt Nam"}, {2, "US"}, {3, "Kpop"}, {4, "Other"}}},
    {"Mood", {{0, "All"}, {11, "Calm"}, {12, "Lively"}}}};
const std::vector<std::pair<int, std::vector<int>>> kCategories{
    {1, {2, 12}}, {2, {1, 11}}, {3, {4, 12}}, {4, {1, 11}}, {5, {4, 12}}};

void write(Reply& reply, const std::vector<Top>& tops) {
  reply.b(int(tops.size()));
  for (const Top& top : tops) {
    reply.u(top.title).s(int(top.songs.size()));
    for (const Ranked& each : top.songs) reply.s(each.song).b(each.event).u(each.label);
  }
  reply.b(int(kGroups.size()));
  for (int id = 1; const Group& group : kGroups) {
    reply.b(id++).s(-1).u(group.name).b(int(group.categories.size()));
    for (const Category& each : group.categories) reply.b(each.id).s(-1).u(each.name);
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
    kind == 2 ? void(reply.s(1).s(kNewSong)) : write(reply, kind == 1 ? kBeach : kTown);
    player.send(reply);
  });
});

}  // namespace

}  // namespace server
