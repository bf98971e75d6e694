// All that people wear, near and far, at each setting of the graphics: sheets to look at.
#include <unistd.h>

#include <cstdio>
#include <filesystem>

#include "engine/files/files.h"
#include "engine/render/Quality.h"
#include "tools/Fitting.h"
#include "tools/Sheet.h"

using namespace engine;

namespace {

constexpr const char* kUsage =
    "clothes FOLDER [NAME]\n"
    "Dresses people in everything, or only in what has NAME in its name. They stand, turn away, walk and\n"
    "sit: each near by, and 5, 15 and 40 steps away from whom one plays. FOLDER gets a sheet for each\n"
    "setting of the graphics, from 0 to 4.\n";

struct Pose {
  int16_t action;
  int angle;
};
constexpr Pose kPoses[]{{Mirel::STAND, 200}, {Mirel::STAND, 20}, {Mirel::MOVE, 140}, {Mirel::SIT, 205}};
// From the eye. The three far ones count their steps from the player himself, so the way from the
// eye to him is added.
constexpr float kDistances[]{90, Fitting::kToOwn + 5 * Fitting::kStep, Fitting::kToOwn + 15 * Fitting::kStep,
                             Fitting::kToOwn + 40 * Fitting::kStep};

// Cuts out the middle, at most as large as the picture itself. The halves are limited first, so
// that no row is read from outside of it.
Image part(const Image& all, int halfWide, int halfHigh) {
  halfWide = std::min(halfWide, all.width / 2);
  halfHigh = std::min(halfHigh, all.height / 2);
  Image middle(2 * halfWide, 2 * halfHigh);
  for (int y = 0; y < middle.height; ++y)
    std::copy_n(&all.rgba[size_t((all.height / 2 - halfHigh + y) * all.width + all.width / 2 - halfWide) * 4],
                middle.width * 4, &middle.rgba[size_t(y * middle.width) * 4]);
  return middle;
}

// Cuts out the same piece of the world at each distance, so that people fill their field of the
// sheet alike, near or far.
Image shot(Fitting& fitting, float distance) {
  constexpr float kHalfHigh = 19, kHalfWide = 12;
  fitting.stepBack(distance);
  // Pixels for one unit of length at that distance. With a picture of 900 pixels and a field of
  // view of 90 degrees, a distance of 90 would give 450 / 1 / 90 = 5, and so a piece of 120 by
  // 190.
  const float pixels =
      Fitting::kPicture / 2 / std::tan(glm::radians(fitting.eye().fieldOfView / 2)) / distance;
  return part(window().shot(), int(kHalfWide * pixels), int(kHalfHigh * pixels));
}

// In the order of the slots, which becomes the order of the rows. An empty name takes everything.
std::vector<std::shared_ptr<ItemPart>> wardrobe(const std::string& wanted) {
  std::vector<std::shared_ptr<ItemPart>> all;
  for (int8_t slot : {ItemPart::QUAN, ItemPart::AO, ItemPart::DOBO, ItemPart::TOC, ItemPart::GIAY})
    for (const auto& part : GameData::gI().parts->getPartList(slot, -1))
      if (part->name.find(wanted) != part->name.npos) all.push_back(part);
  return all;
}

void fit(const std::filesystem::path& folder, const std::string& wanted) {
  constexpr int kWide = 150, kHigh = 240;
  Fitting fitting;
  const auto clothes = wardrobe(wanted);
  if (clothes.empty()) throw std::invalid_argument("nothing is called " + wanted);
  // One sheet for each level, from 0 to the best, with a row for each piece of clothing. Four
  // poses at four distances make 16 pictures, so 2400 pixels in width.
  std::vector<Sheet> sheets(
      Quality::kBest + 1,
      Sheet(clothes.size(), kWide * int(std::size(kPoses) * std::size(kDistances)), kHigh));
  for (const auto& each : clothes) {
    fitting.dress(*each);
    for (Sheet& sheet : sheets) sheet.begin(each->name);
    for (const Pose& pose : kPoses) {
      fitting.take(pose.action, pose.angle);
      for (float distance : kDistances)
        for (int level = 0; level <= Quality::kBest; ++level) {
          quality().setLevel(level);
          sheets[size_t(level)].add(shot(fitting, distance));
        }
    }
  }
  for (size_t i = 0; i < sheets.size(); ++i)
    replaceFile(folder / ("graphic " + std::to_string(i) + ".png"), sheets[i].png());
}

}  // namespace

int main(int count, char** words) {
  if (count < 2 || words[1][0] == '-') return std::puts(kUsage), 2;
  // The number of the process keeps two runs at the same time apart.
  const auto data = std::filesystem::temp_directory_path() / ("clothes-" + std::to_string(getpid()));
  int result = 0;
  try {
    keepAllIn(data);
    fit(words[1], count > 2 ? words[2] : "");
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    result = 1;
  }
  endSingles();
  // Only after endSingles(), when what was kept in the folder is no longer in use.
  std::filesystem::remove_all(data);
  return result;
}
