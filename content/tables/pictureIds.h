#pragma once

namespace content {

// Pictures of all things but clothes, furniture and actions share the numbers of one kind. Each table begins
// at one of these; a thing's picture follows from its own number.
enum PictureIds {
  kTownStages = 100,  // where the client looks for them
  kBeachStages = 200,
  kEmoticons = 1000,  // kFrames each
  kEmoticonTabs = 1900,
  kShopItems = 2000,
  kShopTabs = 2900,
  kSupportItems = 3000,
  kSupportTabs = 3900,
  kTitles = 4000,  // kFrames each
  kRings = 4900,
  kMaterials = 5000,
  kGifts = 5500,
  kPets = 6000,
  kPetActions = 6200,
  kPetItems = 6500,
  kDecals = 7000,
  kDecalPictures = 7300,
  kCarColors = 7600,
  kFoodOrder = 7900,
  kRaceMaps = 8000,
  kRaceTracks = 8100,
  kDanceKeys = 8200,    // arrows from 1 on
  kDanceChecks = 8210,  // by which the server sees that a person dances; for bubbles 10 higher
  kFeelings = 8300,     // energy, friends, dancing, home: how a person feels
  kTeddyToFind = 8900,
  kMetals = 8910,  // of statues: gold, silver and bronze
};
inline constexpr int kFrames = 6;

// The same for the pictures of the kind HouseIcon; furniture and houses have their own numbers.
enum HouseIconIds {
  kTrees = 3000,
  kProducts = 4000,
  kItems = 5000,
  kMainMenuButtons = 5901,  // each followed by its pressed look
  kMenuFlowers = 5921,      // what one can choose at people and furniture
  kMenuIron,
  kMenuIceCream,
  kMenuFood,
  kMenuHighFive,
  kMenuHandshake,
  kMenuNews,
  kMenuWeather,
  kMenuTools,
  kMenuParty,
  kMenuWildPet,
  kMenuStones,
  kMenuClothes,
  kMenuSetStone,
  kMenuBuyStones,
  kMenuBet = 5960,
  kPrizeCoins,
  kPrizeGems,
  kPrizeLockedGems,
  kMenuWheel,
  kMenuRoulette,
  kMenuVideo,
  kMenuMarry = 5971,
  kMenuBaby,
  kAnimals = 6000,
  kAnimalFoods = 6500,
  kStars = 7000,
  kPlot = 9999,
};

}  // namespace content
