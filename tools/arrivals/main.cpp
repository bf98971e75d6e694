// The first picture of every place, by each way that leads there, by day and by night: one sheet to look at.
#include <cstdio>
#include <filesystem>
#include <functional>

#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/shell/Canvas.h"
#include "client/ui/MyScreen.h"
#include "client/world/Bus.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/loadingView.h"
#include "engine/driver/Driver.h"
#include "engine/files/files.h"
#include "engine/render/Quality.h"
#include "engine/render/Window.h"
#include "tools/Sheet.h"
#include "tools/Traveller.h"
#include "tools/blinking.h"
#include "tools/hour.h"

using namespace engine;

namespace {

constexpr const char* kUsage =
    "arrivals FOLDER [NAME]\n"
    "Arrives everywhere, or only where the way's name has NAME in it, and two seconds later takes pictures\n"
    "in three windows and at coarser settings of the graphics, by day and by night. FOLDER gets them all,\n"
    "and sheet.png.\n";

// From a place by one of its ways: a portal, or what one taps on the map of all places.
struct Way {
  // Is printed, searched for NAME and made part of the file names, so it has to differ from way to
  // way and be fit for a file name.
  const char* name;
  int from;
  // From the overview this is what gets tapped on the map, from elsewhere the portal that doJoin
  // is given.
  const char* by;
  bool isReturn = false;  // what lies there is left again at once
};
constexpr Way kWays[]{{"park by bus", maps::kOverview, "fark"},
                      {"park from the street", maps::kStreet, "pathPark"},
                      {"park from the beach", maps::kBeach, "pathPark"},
                      {"park from the arena", maps::kPetArena, "mapsv13"},
                      {"park from the wedding garden", maps::kWeddingGarden, "pathPark"},
                      {"street by bus", maps::kOverview, "mainStreet"},
                      {"street from the park", maps::kPark, "mapsv11"},
                      {"street from the cafe", maps::kCafe, "mapsv11"},
                      {"street from the hall", maps::kHall, "mapsv11"},
                      {"street from the square", maps::kSquare, "mapsv11"},
                      {"street from the beach", maps::kBeach, "mapsv11"},
                      {"street from the town houses", maps::kTownHouses, "mapsv11"},
                      {"beach by bus", maps::kOverview, "mapsv21"},
                      {"beach from the park", maps::kPark, "beach"},
                      {"beach from the street", maps::kStreet, "beach"},
                      {"square by bus", maps::kOverview, "cafe"},
                      {"square from the street", maps::kStreet, "giaiTri"},
                      {"square from the dances", maps::kSquare, "dance", true},
                      {"beach from the dances", maps::kBeach, "dance", true},
                      {"street from a shop", maps::kStreet, "shop", true},
                      {"cafe", maps::kStreet, "cafe"},
                      {"hall", maps::kStreet, "mapHall"},
                      {"arena", maps::kPark, "petArena"},
                      {"wedding garden", maps::kPark, "wedding1"},
                      {"town houses by bus", maps::kOverview, "mapsv505"},
                      {"town houses from the street", maps::kStreet, "mapsv505"},
                      {"doll's island", maps::kOverview, "mapsv506"},
                      {"home", maps::kOverview, "house"}};

struct Shape {
  int width, height, quality = Quality::kBest;
};
constexpr Shape kShapes[]{{1280, 720}, {1024, 768}, {2340, 1080}, {1280, 720, 2}, {1280, 720, 0}};

class Journey : public Traveller {
 public:
  using Traveller::Traveller;

  // Sky and hour are set before he sets out, so that he already arrives by that light.
  void arrive(const Way& way, bool isNight) {
    std::printf("%s%s\n", way.name, isNight ? ", at night" : "");
    std::fflush(stdout);
    server.command(isNight ? "sky 1 2" : "sky 1 0");
    setHour(isNight ? 21 : 12);
    leave(way);
    constexpr int kTwoSeconds = 120;
    // The two seconds count from when he has left the bus and may move. Without this wait the
    // pictures could still show the ride.
    driver().runUntil(20, [] { return !Bus::gI().isAboard() && !Mirel::own()->isWaitMove; });
    driver().runFrames(kTwoSeconds);
  }

  // Changes the window and the quality for good: the next shot sets both again. The world runs on
  // between the shots of one arrival, by two frames and as many as it takes until nobody blinks.
  Image shot(const Shape& shape) {
    window().resize(shape.width, shape.height);
    quality().setLevel(shape.quality);
    driver().runFrames(2);
    waitForOpenEyes([] { driver().runFrames(1); });
    return window().shot();
  }

 private:
  // Whoever comes back from there stands here again.
  static void standBefore(const std::string& way) {
    // A way without such a point leaves him where he is.
    if (const Object* const place = Load::gI().mapObject->find(way + "/posJoin")) placeOwn(place->position());
  }

  // Brings him to the start of the way first, whatever place the last one ended in, and then sends
  // him through it. For a return it also waits for the screen that opens there and goes back from
  // it, so that each way ends with an arrival.
  void leave(const Way& way) {
    way.from == maps::kOverview ? goToOverview() : goTo(way.from);
    driver().runFrames(30);
    if (way.from == maps::kOverview)
      tell("tap3d /Map 15/small/" + std::string(way.by));
    else
      standBefore(way.by), GameScr::gI().doJoin(way.by);
    // A popup needs some frames to open. If the wait began at once, it could succeed before there
    // is one.
    driver().runFrames(10);
    tell("wait 60 popup=none");
    if (!way.isReturn) return;
    // goBack() below is meant for the screen that the way leads to, so GameScr must have given way
    // to it first.
    driver().runUntil(20, [] { return !GameScr::gI().IsCurrent(); });
    tell("wait 60 popup=none");
    driver().runFrames(30);
    Canvas::gI().currentScreen()->goBack();
    waitFor("screen=GameScr");
  }

  void goToOverview() {
    rest();
    GameScr::gI().exit();
    waitFor("screen=MiniMapScr");
  }
};

void travel(const std::filesystem::path& folder, const std::string& wanted) {
  std::vector<Way> ways;
  // An empty NAME is found in each name, so all ways are taken then.
  for (const Way& each : kWays)
    if (std::string(each.name).find(wanted) != std::string::npos) ways.push_back(each);
  // One player makes all the journeys, one after the other, and his data stays in the folder
  // beside the pictures.
  Journey journey(folder / "data");
  // A row has five pictures by day and five by night. At a height of 300, 1280x720 becomes 533
  // wide and comes three times, 1024x768 becomes 400 and 2340x1080 becomes 650: 2649 in all, and
  // 5298 for both. Whoever changes kShapes has to change this sum, as the sheet cuts off what goes
  // beyond its width.
  Sheet sheet(ways.size(), 2 * (3 * 533 + 400 + 650), 300);
  for (const Way& way : ways) {
    sheet.begin(way.name);
    for (const bool isNight : {false, true}) {
      journey.arrive(way, isNight);
      for (const Shape& shape : kShapes) {
        const Image picture = journey.shot(shape);
        sheet.add(picture);
        // Gives "cafe day 1280.png" or "cafe night 1280 coarse 2.png". The height is not in the
        // name, so two shapes of the same width and quality would overwrite each other.
        replaceFile(
            folder / (std::string(way.name) + (isNight ? " night " : " day ") + std::to_string(shape.width) +
                      (shape.quality == Quality::kBest ? "" : " coarse " + std::to_string(shape.quality)) +
                      ".png"),
            encodePng(picture));
      }
    }
    // Written again after each way, so that the rows done so far are there even if a later way
    // fails.
    replaceFile(folder / "sheet.png", sheet.png());
  }
}

}  // namespace

int main(int count, char** words) {
  if (count < 2 || words[1][0] == '-') return std::puts(kUsage), 2;
  int result = 0;
  try {
    travel(words[1], count > 2 ? words[2] : "");
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    result = 1;
  }
  // Comes after the try block, so it also runs after a failure. By then the journey and its server
  // are gone, as they live inside travel().
  endSingles();
  return result;
}
