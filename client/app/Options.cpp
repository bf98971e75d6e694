/*
 * Turns the words of the command line into an Options. Words that stand alone set a flag, and the
 * others are looked up in a table that says what to do with the word after them. Whatever can't be
 * understood throws std::invalid_argument, so parse returns nothing half read.
 */
#include "client/app/Options.h"

#include <charconv>
#include <functional>
#include <map>
#include <stdexcept>

// The whole text has to be a number that fits N. For uint16_t, 70000 is refused as too large, -1
// for its sign, and 80x because reading stops before the end; an empty text is refused too.
template <class N>
static N number(std::string_view text) {
  N value{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size())
    throw std::invalid_argument("not a number: " + std::string(text));
  return value;
}

// Written by hand: a new option needs a line here besides its place in parse.
const char* Options::usage() {
  return "client [options]\n"
         "  --headless          without a window\n"
         "  --drive             reads one command a line from standard input\n"
         "  --server HOST       the game server (this machine)\n"
         "  --game-port N       its port for the game\n"
         "  --data-port N       its port for data and music\n"
         "  --billing-port N    and for reports of purchases, on this machine\n"
         "  --data DIR          settings and downloads; a new folder is a new device\n"
         "  --size WxH          of the window\n"
         "  --seed N            repeats a run\n"
         "  --language CODE     vi, en, id, or for this run pt, es\n"
         "  --scene NAME        a developer's scene instead of the game\n";
}

Options Options::parse(int count, char** words) {
  Options options;
  // The entries write to options by reference, and live no longer than this call. An option given
  // twice keeps the later value.
  const std::map<std::string, std::function<void(std::string)>> withValue{
      {"--server", [&](std::string value) { options.server = value; }},
      {"--data", [&](std::string value) { options.data = value; }},
      {"--language", [&](std::string value) { options.language = value; }},
      {"--scene", [&](std::string value) { options.scene = value; }},
      {"--game-port", [&](std::string value) { options.gamePort = number<uint16_t>(value); }},
      {"--data-port", [&](std::string value) { options.dataPort = number<uint16_t>(value); }},
      {"--billing-port", [&](std::string value) { options.billingPort = number<uint16_t>(value); }},
      {"--seed", [&](std::string value) { options.seed = number<uint64_t>(value); }},
      {"--size",
       [&](std::string value) {
         // Splits at the first x: 1280x720 gives 1280 and 720. In 1280x720x2 the second part is
         // 720x2, which number refuses.
         size_t cross = value.find('x');
         if (cross == value.npos) throw std::invalid_argument("a size is written as 1920x1080");
         options.width = number<uint16_t>(value.substr(0, cross));
         options.height = number<uint16_t>(value.substr(cross + 1));
         // Refuses 0 as well, so a size of 0 means that none was given.
         if (options.width < 64 || options.height < 64) throw std::invalid_argument("the size is too small");
       }},
  };
  // Word 0 is the name of the program.
  for (int i = 1; i < count; ++i) {
    std::string word = words[i];
    if (word == "--headless") {
      options.headless = true;
    } else if (word == "--drive") {
      options.drive = true;
    } else if (word == "--help") {
      // Reading goes on, so a wrong word after it still throws.
      options.help = true;
    } else if (auto found = withValue.find(word); found != withValue.end()) {
      // Moves on to the value, so that the loop doesn't take it for an option. In --data
      // --headless the folder is thus named --headless.
      if (++i == count) throw std::invalid_argument(word + " needs a value");
      found->second(words[i]);
    } else {
      throw std::invalid_argument("unknown option: " + word);
    }
  }
  return options;
}
