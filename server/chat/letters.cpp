// What is written to somebody waits for him, also when it has come: his phone may lie on a table. Nobody
// hears whether he has read it. So it comes again at each start, for a day or until he has answered.
#include "server/chat/letters.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <utility>

#include "client/media/kinds.h"
#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/chat/comesAgain.h"
#include "server/people/inhabitants.h"
#include "server/people/residents.h"
#include "server/popups.h"
#include "server/social/privacy.h"
#include "server/texts/social.h"

namespace server {

struct Letter {
  int32_t from = 0;
  std::string name = {}, text = {}, converted = {};
  int kind = 0;
  std::vector<std::string> news = {};  // in place of the text, in each language: the server has written it
  int64_t cameAt = 0;                  // seconds; 0: it may not have come yet
  // --- Not kept
  int64_t line = 0;         // on which it was brought last
  bool tellsWriter = true;  // that it waits

  bool isNews() const { return !news.empty(); }
  bool isUnread() const { return cameAt == 0; }
  size_t length() const { return text.size() + converted.size(); }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Letter, from, name, text, converted, kind, news, cameAt)
static const Kept<std::vector<Letter>> letters("letters");

// Stickers and buzzes once had numbers that pictures within a text have now. Letters keep them.
static std::string withNumbersOfToday(const std::string& sticker) {
  constexpr int kFirst = 100, kSince = 60;
  int number = 0;
  const bool isEarlier = std::sscanf(sticker.c_str(), "[e%d]", &number) == 1 && number < kFirst;
  return isEarlier ? "[e" + std::to_string(number + kSince) + "]" : sticker;
}

static void bring(const Player& receiver, const Letter& letter) {
  constexpr int kText = 0, kSticker = 1;
  const bool isSticker = letter.kind != kText;
  // A buzz is announced once. After that it only stands among the other lines.
  const int kind = isSticker && letter.cameAt != 0 ? kSticker : letter.kind;
  const std::string& text = letter.isNews() ? letter.news.at(size_t(receiver.peer->language)) : letter.text;
  Reply reply(Cmd::CHAT_TO_PLAYER);
  receiver.send(reply.i(letter.from)
                    .u(letter.name)
                    .u(text)
                    .u(isSticker ? withNumbersOfToday(letter.converted) : letter.converted)
                    .b(kind));
}

// So many, and so many bytes. Each change of somebody's letters writes all of them.
struct Pile {
  size_t count = 0, bytes = 0;
  void add(const Letter& letter) { ++count, bytes += letter.length(); }
  void take(const Letter& letter) { --count, bytes -= letter.length(); }
  bool hasRoom(const Pile& most) const { return count < most.count && bytes < most.bytes; }
};
static constexpr Pile kMostWritten{200, 100'000}, kMostNews{100, std::string::npos};

// By one writer, to whomever. What the server tells in his name doesn't count.
static Pile unreadOf(const World& world, int32_t writer) {
  Pile unread;
  for (const auto& [id, player] : world.players())
    for (const Letter& each : letters(player))
      if (each.from == writer && each.isUnread() && !each.isNews()) unread.add(each);
  return unread;
}

static Text whyNotKept(const World& world, const Player& receiver, const Letter& letter) {
  constexpr size_t kMostOfOne = 20;
  constexpr Pile kMostUnread{100, 50'000};
  if (letter.isNews()) return {};
  Pile unread, ofWriter;
  for (const Letter& each : letters(receiver)) {
    if (!each.isUnread() || each.isNews()) continue;
    unread.add(each);
    if (each.from == letter.from) ofWriter.add(each);
  }
  const bool areFriends = std::ranges::count(receiver.friends, letter.from) > 0;
  if (ofWriter.count >= kMostOfOne || (!areFriends && !unread.hasRoom(kMostWritten)))
    return words::hasTooManyLetters(receiver.name);
  return unreadOf(world, letter.from).hasRoom(kMostUnread) ? Text() : words::tooManyUnread;
}

// For a written one goes what has been read, for news whatever is there: the oldest one of whoever has most.
static void makeRoom(std::vector<Letter>& all, bool isForNews) {
  const auto mayGo = [=](const Letter& each) {
    return each.isNews() == isForNews && (isForNews || !each.isUnread());
  };
  constexpr size_t kShare = kMostWritten.bytes / kMostWritten.count;  // what a short one takes up, too
  Pile there;
  std::map<int32_t, size_t> sizes;
  for (const Letter& each : all) {
    if (each.isNews() == isForNews) there.add(each);
    if (mayGo(each)) sizes[each.from] += kShare + each.length();
  }
  while (!there.hasRoom(isForNews ? kMostNews : kMostWritten)) {
    const auto most = std::ranges::max_element(sizes, {}, [](const auto& each) { return each.second; });
    if (most == sizes.end() || most->second == 0) return;
    const auto oldest = std::ranges::find_if(
        all, [&](const Letter& each) { return mayGo(each) && each.from == most->first; });
    there.take(*oldest);
    most->second -= kShare + oldest->length();
    all.erase(oldest);
  }
}

static void keep(World& world, Player& receiver, const Letter& letter) {
  const bool isFirst = std::ranges::none_of(letters(std::as_const(receiver)), [&](const Letter& each) {
    return each.from == letter.from && each.isUnread();
  });
  const Text why = whyNotKept(world, receiver, letter);
  if (why.empty()) {
    makeRoom(letters(receiver), letter.isNews());
    letters(receiver).push_back(letter);
  }
  const Player* const writer = world.find(letter.from);
  if (!writer) return;
  if (letter.tellsWriter && (isFirst || !why.empty()))
    tellAside(*writer, why.empty() ? words::readsItLater(receiver.name) : why);
  if (!why.empty()) giveBack(*writer, {letter.text, letter.converted, letter.kind});
}

static void keepAsCome(const World& world, Player& reader, Letter letter) {
  letter.line = reader.peer->number;
  letter.cameAt = world.time.now();
  makeRoom(letters(reader), letter.isNews());
  letters(reader).push_back(std::move(letter));
}

static void keepOnceCertain(World& world, Player& receiver, const Letter& letter) {
  world.whenCertain(receiver, [&world, letter](Player& reader, bool hasCome) {
    hasCome ? keepAsCome(world, reader, letter) : keep(world, reader, letter);
  });
}

// --- Those that wait

static void bringLetters(World& world, Player& player) {
  constexpr int64_t kDay = 24 * 3600;
  const int64_t line = player.peer->number;
  const auto isBrought = [line](const Letter& each) { return each.line == line; };
  if (std::ranges::all_of(letters(std::as_const(player)), isBrought)) return;
  auto& all = letters(player);
  const auto now = [&world] { return world.time.now(); };
  std::erase_if(all, [&](const Letter& each) {
    const Player* const writer = world.find(each.from);
    const bool isUnwanted = writer && refusesToHear(player, *writer);
    return each.cameAt != 0 && (now() - each.cameAt > kDay || isUnwanted);
  });
  for (Letter& each : all) {
    if (isBrought(each)) continue;
    each.line = line;
    bring(player, each);
  }
  world.whenCertain(player, [=](Player& reader, bool hasCome) {
    if (!hasCome) return;
    for (Letter& each : letters(reader))
      if (isBrought(each) && each.cameAt == 0) each.cameAt = now();
  });
}

// All that has come until then. What was meant for the last line answers only what came there.
void answer(World& world, Player& player, const Player& writer) {
  const auto forget = [from = writer.id](Player& reader, bool) {
    const auto isAnswered = [from](const Letter& each) { return each.from == from && !each.isUnread(); };
    if (std::ranges::any_of(letters(std::as_const(reader)), isAnswered))
      std::erase_if(letters(reader), isAnswered);
  };
  player.hasArrived ? world.whenCertain(player, forget) : forget(player, true);
}

// --- Writing

Line readLine(Request& in) {
  Line line;
  line.text = in.u("text", Most::Line);
  line.converted = in.u("converted", Most::Line);
  line.kind = in.b("kind");
  in.touch();
  return line;
}

void giveBack(const Player& writer, const Line& line) {
  Reply reply(Cmd::CHAT_TO_PLAYER);
  writer.send(reply.i(writer.id).u(writer.name).u(line.text).u(line.converted).b(line.kind));
}

void giveVoiceBack(const Player& speaker) {
  speaker.send(Reply(Cmd::CHAT_VOICE).b(voiceKinds::Gone).i(voiceKinds::kOwn));
}

Player* hearerOf(World& world, const Player& speaker, int32_t id) {
  Player* const hearer = world.find(id);
  if (!hearer) {
    tellWhoIsGone(world, speaker, id);
    return nullptr;
  }
  if (!refusesToHear(*hearer, speaker)) return hearer;
  refuse(speaker, words::noMessagesFromStrangers(hearer->name));
  return nullptr;
}

bool thanksForWords(const Player& hearer, const Player& speaker) {
  if (!isInhabitant(hearer)) return false;
  Reply reply(Cmd::CHAT_TO_PLAYER);
  speaker.send(reply.i(hearer.id).u(hearer.name).t(words::thanksForLetter).u().b(0));
  return true;
}

void write(World& world, Player& writer, Player& receiver, const Line& line) {
  if (comesAgain(world, writer, std::to_string(receiver.id) + ' ' + line.text + '\n' + line.converted))
    return;
  const Letter letter{writer.id, writer.name, line.text, line.converted, line.kind};
  answer(world, writer, receiver);
  if (receiver.online()) bring(receiver, letter);
  keepOnceCertain(world, receiver, letter);
}

static Letter letterOf(const Player& writer, const Text& news) {
  Letter letter{writer.id, writer.name};
  for (size_t language = 0; language < content::kLanguages; ++language)
    letter.news.push_back(news.in(Language(language)));
  return letter;
}

void writeUnlessTold(World& world, const Player& writer, Player& receiver, const Text& news,
                     bool tellsWriter) {
  Letter letter = letterOf(writer, news);
  letter.tellsWriter = tellsWriter;
  world.whenCertain(receiver, [&world, letter](Player& reader, bool hasCome) {
    if (!hasCome) keep(world, reader, letter);
  });
}

void writeOfPresent(World& world, const Player& giver, Player& receiver, const Text& what) {
  keepOnceCertain(world, receiver, letterOf(giver, words::presentWhileAway(what)));
}

static const Feature feature([](World& world) {
  for (auto* when : {&world.whenJoining, &world.whenBack})
    when->push_back([&](Player& player) { bringLetters(world, player); });
});

}  // namespace server
