#include "content/Workshop.h"
#include "content/home/HouseMap.h"

namespace content {

static const Adds maps([](Workshop& shop) {
  for (int house = 0; house < int(housePlans().size()); ++house)
    for (int area = 0; area < 4; ++area) {
      const AreaPlan& plan = housePlans()[size_t(house)].areas[size_t(area)];
      shop.addPack(AssetKind::HouseModel, plan.map, [=, &plan](AssetPack& pack) {
        HouseMap map(pack, plan);
        if (area)
          makeRooms(map, house, area);
        else
          makeYard(map, house);
        map.write();
      });
    }
});

}  // namespace content
