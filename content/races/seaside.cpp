// A road by the sea, with a fishing village.
#include "content/Workshop.h"
#include "content/home/Furniture.h"
#include "content/races/Track.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

void makeSeaside(AssetPack& pack) {
  const Line line({{{-2300, 1500}, 900},
                   {{-2900, -300}, 900},
                   {{-1500, -1900}, 900},
                   {{600, -1400}, 800},
                   {{2400, -2100}, 900},
                   {{3000, 300}, 1000},
                   {{2100, 1800}, 900}});
  Track track(line, {{0.62f, 0.83f, 0.5f, 1}, {0.5f, 0.52f, 0.6f, 1}, kCoral, kCoral});
  track.write(pack);
}

const Adds seaside([](Workshop& shop) { shop.addPack(AssetKind::Scene, 811, makeSeaside); });

}  // namespace
}  // namespace content
