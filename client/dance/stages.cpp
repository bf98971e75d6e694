/*
 * Counts the waiting rooms and stages of the current map and shows the picture of one. Beach and
 * town have their own numbers and pictures, so the same index can mean another picture after a
 * change of map. Stages follow ParticleTable when it lists any, and the built-in sprites
 * otherwise.
 */
#include "client/dance/stages.h"

#include <algorithm>

#include "client/data/LatePicture.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/ParticleTable.h"
#include "client/world/Load.h"
#include "engine/resources/Pictures.h"
#include "engine/ui/Picture.h"

int countOfWaitingRooms() { return Load::gI().isBeachMap ? 4 : 5; }

void showWaitingRoom(engine::Picture& picture, int type) {
  const std::string pictures = Load::gI().isBeachMap ? "Data/phongchobien" : "Data/phongcho";
  picture.setSprite(
      engine::loadSprite(pictures + std::to_string(std::clamp(type, 0, countOfWaitingRooms() - 1))));
}

static int countOfAssets() {
  return Load::gI().isBeachMap ? ParticleTable::getNumberFloorDanceBeach()
                               : ParticleTable::getNumberFloorDance();
}

int countOfStages() {
  const int assets = countOfAssets(), builtIn = Load::gI().isBeachMap ? 1 : 4;
  return assets > 0 ? assets : builtIn;
}

void showStage(engine::Picture& picture, int stage) {
  constexpr int kTown = 100, kBeach = 200;
  // An index out of range shows the nearest stage: with four of them, 9 becomes 3.
  stage = std::clamp(stage, 0, countOfStages() - 1);
  auto& late = picture.object().need<LatePicture>();
  if (countOfAssets() > 0) {
    // Stage 2 has the id 102 in town and 202 at the beach.
    const int id = (Load::gI().isBeachMap ? kBeach : kTown) + stage;
    return late.SetImage([id] { return IconTables::getTexturePar(id); });
  }
  // Takes away the source set for an earlier stage before the built-in sprite is put in.
  late.SetImage(nullptr);
  picture.setSprite(engine::loadSprite("hd/stage/img_StageView_" + std::to_string(stage)));
  picture.setOpacity(1);
}
