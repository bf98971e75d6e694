#pragma once
#include <cstdint>

// Assets that the client asks for by itself. `content/` makes them.
namespace assetIds {

// Of the kind HouseModel
constexpr int16_t kBus = 2090, kPaintBucket = 9998, kPlot = 9999, kThirst = 10'000, kFed = 10'001,
                  kSiteForSale = 15'000;

// Of the kind Song
constexpr int16_t kDanceCameras = 8888;

// A part: the car that every new player owns, and that everybody can drive
constexpr int16_t kFirstCar = 3898;

// Of the kind Scene: the map of all places. It comes with the client, in this version.
constexpr const char* kOverview = "1001";
constexpr int16_t kOverviewVersion = 22'682;

}  // namespace assetIds
