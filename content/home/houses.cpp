/*
 * Registers a day and a night model for each of a house's four areas, building area 0 as a yard
 * and the others as rooms; index 5, for example, is area 2 at night.
 */
#include "content/Workshop.h"
#include "content/home/HouseMap.h"

namespace content {

static const Adds maps([](Workshop& shop) {
  for (int house = 0; house < int(housePlans().size()); ++house)
    for (int each = 0; each < 8; ++each) {
      const int area = each / 2, isNight = each % 2;
      const AreaPlan& plan = housePlans()[size_t(house)].areas[size_t(area)];
      shop.addPack(AssetKind::HouseModel, plan.map + isNight * kAtNight, [=, &plan](AssetPack& pack) {
        HouseMap map(pack, plan, isNight);
        if (area)
          makeRooms(map, house, area);
        else
          makeYard(map, house);
        map.write();
      });
    }
});

}  // namespace content
