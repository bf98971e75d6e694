/*
 * Checks which asset a map id leads to. Each case sets where one comes from, enters a place
 * through the loader, and then expects an asset bundle to be there under its name. The lambdas put
 * extra state, such as the type of shop or the beach, in place right before the call that depends
 * on it.
 */
#include "client/data/AssetManager.h"
#include "client/shell/Canvas.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "tests/client/Device.h"

namespace {

struct Maps : Device {
  Load& load = Load::gI();
  MapLoader& maps = MapLoader::gI();
};

// What an id means depends on much, but always comes down to one asset.
TEST_F(Maps, areAssetsOfSeveralKinds) {
  struct Case {
    int from;
    std::function<void()> enter;
    const char* asset;
  };
  const auto park = [this](int id) { return [=, this] { maps.loadMap(id); }; };
  const auto shop = [this](int type) {
    return [=, this] {
      maps.shopType = type;
      maps.loadMap(16);
    };
  };
  // Wraps another way in, and sets the flag only when run, because the loop clears it before each
  // case.
  const auto onBeach = [this](std::function<void()> enter) {
    return [=, this] {
      load.isBeachMap = true;
      enter();
    };
  };
  const auto wait = [this](int type) { return [=, this] { maps.loadMapWait(type); }; };
  const Case cases[] = {
      {13, park(2), "3,502"},
      {15, park(2), "3,602"},
      {15,
       [this] {
         // From 15 this id alone gives 3,602, as the case above shows; retry() leads to 3,502.
         maps.loadMap(2);
         maps.retry();
       },
       "3,502"},
      {13, park(9), "29,9"},
      {13, shop(3), "29,16"},
      {13, shop(9), "29,169"},
      {13, shop(15), "29,1610"},
      {13, park(18), "29,18"},
      {13, onBeach(park(18)), "29,18B"},
      {13, park(15), "29,15"},
      {13, wait(3), "29,WD3"},
      {13, onBeach(wait(3)), "29,WD103"},
      {15, onBeach(wait(3)), "29,WD103N"},
      {13, [this] { maps.updateLoadMapDance(5, true); }, "3,205"},
      {13, [this] { maps.updateLoadMapDance(5, false); }, "3,105"},
      {13, [this] { maps.updateLoadMapDance(305, true); }, "3,305"},
      {13, [this] { maps.loadMapHouse(7, 8); }, "10,7"},
      {13, [this] { maps.loadMapHouse(7, 8); }, "10,8"},
      {15, [this] { maps.loadMapNight(1002); }, "3,1002"},
  };
  for (auto& each : cases) {
    load.mapCurrent = each.from;
    load.isBeachMap = false;
    // Dropped first, or a bundle left by an earlier case would let this one pass: loadMapHouse(7,
    // 8) brings both 7 and 8.
    AssetManager::gI().RemoveAssetBundle(each.asset);
    each.enter();
    EXPECT_TRUE(AssetManager::gI().GetAssetBundle(each.asset)) << each.asset;
  }
}

}  // namespace
