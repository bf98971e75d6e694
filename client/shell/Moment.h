#pragma once

// The places in the client's fixed orders at which features do their own part. A feature says so in its own
// source file:
//
//   static const At petsRestart(Moment::RestartPets, [] { PetManager::gI().deleteAllPet(true); });
//
// Main, Canvas and MyScreen reach the moments in the order in which they stand here, and know no feature.
enum class Moment {
  // Once, at the start
  StartImages,  // shared interface images
  StartTexts,   // the stored language, or the popup that asks for it
  StartImagesOfLanguage,
  StartServices,

  // Each frame, after input and the screen's own work
  FramePurchases,
  FrameProfilePictures,
  FrameScreenshots,

  // Each physics step
  StepStables,
  StepCatalogue,
  StepMap,
  StepTutorial,
  StepAds,
  StepEmoticons,
  StepMoney,
  StepAssets,

  // Another screen was shown
  ScreenJoystick,
  ScreenCharacter,
  ScreenCharacterKept,  // shown without a reset
  ScreenSelfie,

  // The restart of the client and the way back to the login; those marked * are part of both
  RestartWedding,    // *
  RestartCompass,    // *
  RestartWorldScreen,
  RestartHud,
  RestartMoney,
  RestartPetRace,
  RestartTexts,
  RestartTutorial,
  RestartCamera,
  RestartPlayers,  // *
  RestartStables,  // only on the way to the login
  RestartPets,     // *
  RestartVideo,    // *
  RestartMap,      // *
  RestartHouse,    // *
  RestartSelfie,
  RestartShop,  // *
  RestartScreens,
  RestartPictures,
  RestartClan,
  RestartExit,
  RestartMiniGames,

  LogIn,  // with the saved account or the device's identity
  Count
};

struct At {
  At(Moment moment, void (*work)());
};

// Runs what the features registered; a failure in one does not keep the next from its turn.
void reach(Moment moment);
