// The grid that tells where one can walk on a map, and ways on it.
#include "client/base/Res.h"
#include "client/world/MapPath.h"
#include "content/Built.h"
#include "engine/core/log.h"
#include "engine/resources/Pack.h"
#include "tools/fuzz/Seeds.h"

using engine::Vec3;

// Takes the decoded grids of the house models as seeds, and lets MapPath read each input as such a
// grid. Decoding is done here, so the fuzzer changes the grid itself and not its encoded form.
void addSeeds(const Seeds& seeds) {
  const content::Built built;
  for (auto& [id, about] : built.assets().of(AssetKind::HouseModel))
    if (auto grid = engine::readEntry(*built.file(AssetKind::HouseModel, id), "map" + id)) {
      Res::decodeData(*grid);
      seeds.add(*grid);
    }
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  // Each is a start and an end, which makes nine pairs, three of them from a place to itself.
  const Vec3 places[] = {{0, 0, 0}, {-300, 0, 200}, {5000, 0, -5000}};
  engine::guarded("a grid", [&] {
    MapPath grid;
    grid.Init(Bytes(data, data + size));
    for (const Vec3 from : places)
      for (const Vec3 to : places) {
        grid.FindIEnum(from, to);
        grid.CheckClear(from, to);
        grid.GetType(to);
      }
    grid.SetItem(2, 3, 4, 5);
    grid.clearItems();
  });
  return 0;
}
