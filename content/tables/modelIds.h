#pragma once

namespace content {

// Models that `places/` makes, and that the server puts on maps.
enum ModelIds {
  kGlints = 730,          // on a pet whose coat shines
  kPresentsToFind = 960,  // three; the compass leads there
  kBouquet = 963,         // that an idol is given
  kShowTimeStars = 971,   // beside the dancers

  // At weddings
  kWeddingRig = 3970,  // of its cameras
  kWeddingMusic,
  kWeddingPetals,
  kWeddingPiano,
  kWeddingRings,

  // On the street of players' houses
  kTownHouses = 15001,  // kTownHouseKinds
  kFlowerBoxes = 15011,
  kAwnings = 15021,

  // In the park
  kCarousel = 15101,
  kSwing,
  kButterflies,  // three
  kAppleTree = 15106,
  kBalloonToFetch,
  kSignOfRide,

  // At parties; `tables/shops.xml` sells them
  kPartyMusic = 15121,
  kPartyLights,
  kPartyBalloons,
  kPartyCake,
  kConfetti,
  kPhotoWall,
  kFirework,
  kLemonade,
  kBubbles,

  kPedestals = 15201,  // of the three best dancers
  kDoll = 15210,

  // New ones go on from 15301.
};

// On the street of players' houses
inline constexpr int kTownSites = 8, kTownHouseKinds = 4;

}  // namespace content
