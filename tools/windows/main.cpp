// Every window of the client as it opens, in four shapes of the screen: pictures to look at.
#include <algorithm>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <string>
#include <vector>

#include "client/ui/Showcase.h"
#include "engine/core/Object.h"
#include "engine/files/files.h"
#include "engine/render/Window.h"
#include "engine/resources/images.h"
#include "engine/ui/Label.h"
#include "tools/blinking.h"
#include "tools/windows/Sites.h"

using namespace engine;

namespace {

constexpr const char* kUsage =
    "windows FOLDER [LANGUAGE [NAME ...]]\n"
    "Opens every window, or only those with a NAME in theirs, and takes a picture of it in four shapes of\n"
    "the screen. Says which texts are cut there.\n";

struct Shape {
  int width, height;
};
// From a little higher than wide to more than twice as wide as high.
constexpr Shape kShapes[]{{1280, 720}, {950, 1040}, {2340, 1080}, {1280, 576}};

// A label is named once for each of its lines that ends in dots, indented below its window's name.
void nameCutTexts() {
  for (Label* label : scene().find("/Canvas")->getBelow<Label>(false))
    for (auto& line : label->placed().lines())
      if (line.dots) std::printf("  %s: %s\n", label->object().path().c_str(), label->text().c_str());
}

void lookAround(const std::filesystem::path& folder, const std::string& language,
                const std::vector<std::string>& wanted) {
  // One for all windows, so that neighbours with the same way needn't travel again.
  Sites sites(folder / ("data " + language), language);
  for (const Showcase& each : Showcase::all()) {
    const auto isNamed = [&](const std::string& name) { return each.name.find(name) != std::string::npos; };
    if (!wanted.empty() && std::ranges::none_of(wanted, isNamed)) continue;
    std::puts(each.name.c_str());
    // Should a window end the program, its name is already out.
    std::fflush(stdout);
    for (const Shape& shape : kShapes) {
      // Comes before the window opens, so that it opens in this shape.
      window().resize(shape.width, shape.height);
      sites.goFor(each.name);
      each.open();
      sites.run(150);  // pictures come, it has faded in, and a selfie's arm is stretched
      // Passes frames through sites, so that a race is still driven meanwhile.
      waitForOpenEyes([&] { sites.run(1); });
      sites.waitForClearRace();
      // No frame runs between this and the shot, so both tell of the same moment.
      nameCutTexts();
      const std::string name = each.name + ' ' + language + ' ' + std::to_string(shape.width) + 'x' +
                               std::to_string(shape.height) + ".png";
      replaceFile(folder / name, encodePng(window().shot()));
      sites.backFromWindow();
      sites.run(30);
    }
  }
}

}  // namespace

int main(int count, char** words) {
  if (count < 2 || words[1][0] == '-') return std::puts(kUsage), 2;
  int result = 0;
  try {
    // With only a folder given, both ends of the list are words + 2: it is empty, and every window
    // is taken.
    lookAround(words[1], count > 2 ? words[2] : "en", {words + std::min(count, 3), words + count});
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    result = 1;
  }
  // Reached after a failure too, and by then the Sites of lookAround() are gone.
  endSingles();
  return result;
}
