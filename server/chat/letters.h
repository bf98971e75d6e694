#pragma once
#include <cstdint>
#include <string>

namespace server {

struct Player;
class Request;
class Text;
class World;

// What one writes to another: at once, or later if he isn't there or his phone has just died.
struct Line {
  std::string text, converted;
  int kind = 0;
};
Line readLine(Request& in);
void write(World& world, Player& writer, Player& receiver, const Line& line);
void answer(World& world, Player& player, const Player& writer);  // whose letters then come no more
// It isn't passed on. A client knows it by the sender, and takes it out of the conversation.
void giveBack(const Player& writer, const Line& line);
void giveVoiceBack(const Player& speaker);  // the same for a voice message, which he has sent last

// Who hears what is said to him alone. None: the speaker has been told why not.
Player* hearerOf(World& world, const Player& speaker, int32_t id);
// Who always lives in the town has no phone, and answers in a few words. False: it is somebody else.
bool thanksForWords(const Player& hearer, const Player& speaker);

// For news that he has just been told: unless they come, he finds a letter in the other one's name.
// The writer is told that it waits, if he has sent it himself.
void writeUnlessTold(World& world, const Player& writer, Player& receiver, const Text& news,
                     bool tellsWriter = true);
// He finds one next time also if he has been told: who it was from shows only for a moment.
void writeOfPresent(World& world, const Player& giver, Player& receiver, const Text& what);

}  // namespace server
