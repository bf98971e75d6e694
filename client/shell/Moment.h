#pragma once
#include <cstdint>

// The places in the client's fixed orders at which features do their own part. A feature says so in its own
// source file:
//
//   static const At petsRestart(Moment::RestartPets, [] { PetManager::gI().deleteAllPet(true); });
//
// Main, Canvas, MyScreen and the world reach the moments in the order in which they stand here, and know no
// feature. In which order the features have their turn within one moment is open.
enum class Moment {
  // Once, at the start
  StartObjects,  // what of the interface is always there
  StartImages,   // shared interface images; the texts are there
  StartBubbles,

  NoLanguage,  // at the start or a restart: none is chosen yet, and the loading view is up

  // Each frame, after input and the screen's own work
  FramePurchases,
  FrameProfilePictures,
  FrameScreenshots,
  FrameSound,  // the own song, and whether effects are heard

  // Each physics step
  StepStables,
  StepCatalogue,
  StepMap,
  StepAds,
  StepEmoticons,
  StepMoney,
  StepAssets,

  // The life of a map
  LetIn,         // the server has opened a place to the player. Maps of lists load without that
  PlaceLeft,     // another map or another board comes
  BoardChanges,  // it is the same map, with other people
  MapLeft,       // it is another one: what stood on the old one goes
  MapStands,     // its model is there, with seats and a place to arrive; it may come late
  PlayerGone,    // somebody left the map: with the id, also of one whose body was still to be built

  // Each physics step of the world. The own character and the others move between the second and the third
  WorldThings,  // also behind the loading view
  WorldPets,
  WorldRides,

  // While a screen is current
  ScreenFrame,  // each frame without a popup
  ScreenStep,   // each physics step
  NextSong,     // the background music wants another one

  // Another screen was shown
  ScreenJoystick,
  ScreenCharacter,
  ScreenCharacterKept,  // shown without a reset

  // The loading view: the own character stands in front of it
  ViewWaits,  // before it opens for a wait
  ViewOpens,
  ViewEnds,        // the character stays where the new place has put it
  ViewEndsNow,     // the character returns to where it was
  DownloadBegins,  // the total size is known

  // The client begins again (Main::doRestartApp). Those marked * also come when only the login begins again
  // (Main::doLogIn): take one of them for what must not be left over then, else one without. Which of them it
  // is makes no difference, whatever its name
  RestartWedding,      // *
  RestartCompass,      // *
  RestartWorldScreen,  // it becomes the current one
  RestartHud,
  RestartPetRace,  // *
  RestartCamera,
  RestartPlayers,  // *
  RestartStables,  // * only there
  RestartPets,     // *
  RestartVideo,    // *
  RestartMap,      // *
  RestartHouse,    // *
  RestartShop,     // *
  RestartScreens,
  RestartPictures,
  RestartClan,
  RestartInfo,  // * the information popup
  RestartExit,
  RestartAnnouncements,
  RestartMiniGames,
  AccountChanged,  // after the restart for it

  LogIn,  // with the saved account or the device's identity
  Count
};

struct At {
  At(Moment moment, void (*work)());
  At(Moment moment, void (*work)(int32_t id));
};

// Runs what the features registered; a failure in one does not keep the next from its turn.
void reach(Moment moment);
void reach(Moment moment, int32_t id);
