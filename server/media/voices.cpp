// Voice messages: to one player, to all around, to the clan. They lie in memory, and only for a while.
#include <algorithm>
#include <map>
#include <set>

#include "client/media/kinds.h"
#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/chat/comesAgain.h"
#include "server/chat/letters.h"
#include "server/popups.h"
#include "server/social/clans.h"
#include "server/social/privacy.h"
#include "server/texts/media.h"
#include "server/texts/social.h"

namespace server {

namespace {

// Takes in recorded sounds, keeps them in clips_ under rising numbers and sends the hearers only a
// notice; the sound goes out when one of them asks for it by its number. take() checks, stores and
// announces, and sendSound() answers the requests. A clip ends when its time is up or when
// makeRoom() needs the space, both through forget(). The client sends the Kind as a number that
// picks the entry in kRules, so both must keep the same order.
enum Kind { ToOne, ToAll, ToClan };

struct Rule {
  int seconds, keep;  // the longest one, and how long it is there
  Text note;
};
constexpr int kRate = 11'025, kHighestRate = 44'100;
const Rule kRules[]{
    {10, 600, words::voiceToFriend}, {10, 120, words::voiceToAll}, {10, 600, words::voiceToClan}};

class Voices {
 public:
  explicit Voices(World& world) : world_(world) {}
  bool take(Player& player, Request& in);  // false: it isn't passed on
  void sendSound(const Player& player, Request& in);
  std::string allow(bool on);
  void tellSettings(const Player& player) const;

 private:
  struct Clip {
    int32_t from;
    int rate;
    Bytes sound;
    // Who may fetch the sound. It is settled when the message is sent: whoever comes to the place
    // or the clan later isn't among them.
    std::set<int32_t> hearers;
  };
  std::vector<Player*> receivers(const Player& from, int kind, int32_t to);
  void forget(int32_t id);
  void makeRoom(int32_t from);

  World& world_;
  bool isOn_ = true;
  int32_t last_ = 0;
  std::map<int32_t, Clip> clips_;
};

void Voices::tellSettings(const Player& player) const {
  constexpr int kPause = 0, kFree = 0;
  Reply reply(Cmd::CHAT_VOICE);
  reply.b(voiceKinds::Settings).z(isOn_);
  if (isOn_)
    for (const Rule& each : kRules)
      reply.s(each.seconds).i(kRate).s(kPause).s(each.keep).b(kFree).s(0).t(each.note);
  player.send(reply);
}

// Switching off stops new messages only: clips that are already there can still be fetched until
// they are forgotten.
std::string Voices::allow(bool on) {
  isOn_ = on;
  for (const Player* each : world_.connected()) tellSettings(*each);
  return on ? "on" : "off";
}

// Nobody is found for an unknown player, a speaker without a place or one without a clan. Members
// who refuse messages of the clan are left out, but never the speaker himself.
std::vector<Player*> Voices::receivers(const Player& from, int kind, int32_t to) {
  std::vector<Player*> all;
  if (kind == ToOne && world_.find(to)) all = {world_.find(to)};
  if (kind == ToAll && from.place != Place()) all = world_.at(from.place);
  if (kind == ToClan && clanOf(world_, from)) all = membersOf(world_, memberships(from).clan);
  std::erase_if(all, [&](const Player* each) {
    return kind == ToClan && each != &from && refuses(*each, Refused::MessagesOfClan);
  });
  return all;
}

bool Voices::take(Player& player, Request& in) {
  constexpr int kOnRequest = 0, kSecond = 1000;
  const int kind = in.b("kind");
  const int32_t to = in.i("to"), rate = in.i("rate");
  const int seconds = in.s("seconds");
  Bytes sound = in.block("sound");
  in.touch();
  if (!isOn_ || kind < ToOne || kind > ToClan || rate < 1 || rate > kHighestRate) return false;
  const Rule& rule = kRules[kind];
  // One float for each sample is the most that fits: 10 seconds at 11,025 make 441,000 bytes. The
  // limits checked before keep the product small enough for an int.
  if (seconds < 1 || seconds > rule.seconds || sound.size() > size_t(seconds * rate) * sizeof(float))
    return false;
  if (kind == ToClan && !clanOf(world_, player)) return false;
  if (kind == ToOne) {
    const Player* const one = hearerOf(world_, player, to);
    if (!one) return false;
    // True although nothing is stored: the caller gives the voice back only on false.
    if (thanksForWords(*one, player)) return true;
    if (!one->online()) {
      tellAside(player, words::isNotOnline(one->name));
      return false;
    }
    answer(world_, player, *one);
  }
  const std::string_view bytes(reinterpret_cast<const char*>(sound.data()), sound.size());
  if (comesAgain(world_, player,
                 std::to_string(to) + ' ' + std::to_string(std::hash<std::string_view>()(bytes))))
    return true;

  const int32_t id = ++last_;
  Reply news(Cmd::CHAT_VOICE);
  news.b(voiceKinds::Message).i(id).b(kind).i(player.id).u(player.name).i(to);
  news.u(world_.find(to) ? world_.find(to)->name : "").b(kOnRequest).s(seconds).i(int32_t(sound.size()));
  const auto hearers = receivers(player, kind, to);
  // The notice has to have the size by now, as the sound is moved away here. The speaker is a
  // hearer too, so he can fetch his own message. All hearers must be entered before makeRoom(),
  // which may erase clips and leave this reference dangling.
  Clip& clip = clips_[id] = {player.id, rate, std::move(sound), {player.id}};
  for (const Player* each : hearers) clip.hearers.insert(each->id);
  makeRoom(player.id);
  for (const Player* each : hearers) each->send(news);
  // Nothing cancels this timer. It holds the number and not the clip, so it does no harm if the
  // clip had to go earlier.
  world_.network.after(rule.keep * kSecond, [this, id] { forget(id); });
  return true;
}

void Voices::sendSound(const Player& player, Request& in) {
  const int32_t id = in.i("id");
  in.i("from");
  const auto found = clips_.find(id);
  // A clip that has gone and one meant for others get the same answer.
  if (found == clips_.end() || !found->second.hearers.contains(player.id))
    return player.send(Reply(Cmd::CHAT_VOICE).b(voiceKinds::Gone).i(id));
  const Clip& clip = found->second;
  player.send(Reply(Cmd::CHAT_VOICE)
                  .b(voiceKinds::Sound)
                  .i(id)
                  .i(clip.rate)
                  .i(int32_t(clip.sound.size()))
                  .bytes(clip.sound));
}

void Voices::forget(int32_t id) {
  if (clips_.erase(id) == 0) return;
  for (const Player* each : world_.connected()) each->send(Reply(Cmd::CHAT_VOICE).b(voiceKinds::Gone).i(id));
}

// The oldest ones go: of whoever has too many, and then of whoever has most.
void Voices::makeRoom(int32_t from) {
  // Nine clips of 441,000 bytes fit into the 4,194,304 of one speaker; the tenth makes 4,410,000,
  // and his oldest goes.
  constexpr size_t kMostOfOne = 4 << 20, kMostOfAll = 64 << 20;  // bytes
  std::map<int32_t, size_t> sizes;
  size_t all = 0;
  for (const auto& [id, clip] : clips_) sizes[clip.from] += clip.sound.size(), all += clip.sound.size();
  const auto forgetOldestOf = [&](int32_t speaker) {
    // The map is sorted by number and numbers rise, so the first clip found is the speaker's
    // oldest.
    const auto& [id, clip] =
        *std::ranges::find(clips_, speaker, [](const auto& each) { return each.second.from; });
    // The size is taken off first, because forget() erases what clip refers to.
    sizes[speaker] -= clip.sound.size(), all -= clip.sound.size();
    forget(id);
  };
  while (sizes[from] > kMostOfOne) forgetOldestOf(from);
  while (all > kMostOfAll)
    forgetOldestOf(std::ranges::max_element(sizes, {}, [](const auto& each) { return each.second; })->first);
}

const Feature voices([](World& world) {
  // The handlers share this object and keep it alive, which the timers rely on with their plain
  // this.
  const auto all = std::make_shared<Voices>(world);
  world.on(Cmd::CHAT_VOICE, {voiceKinds::Settings},
           [all](Player& player, Request&) { all->tellSettings(player); });
  world.reachesOthers(Cmd::CHAT_VOICE, {voiceKinds::Message});
  world.on(Cmd::CHAT_VOICE, {voiceKinds::Message}, [all](Player& player, Request& in) {
    if (!all->take(player, in)) giveVoiceBack(player);
  });
  world.on(Cmd::CHAT_VOICE, {voiceKinds::Sound},
           [all](Player& player, Request& in) { all->sendSound(player, in); });
  world.console("voices", "on|off (voice messages)",
                [all](engine::Arguments& in) { return all->allow(in.word() != "off"); });
});

}  // namespace

}  // namespace server
