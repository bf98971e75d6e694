#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Object.h"
#include "engine/core/Singles.h"

class MyAsset;
class WorldSound;
struct MusicInfo;

namespace engine {
class SoundSource;
}

// The song that plays while the player is in the world, at home, in rooms and in most shops. Which song comes
// next is known to whoever registers for Moment::NextSong: it sets `idMusic` and calls `doActionMusic(LOAD)`.
class BackgroundMusic {
 public:
  static BackgroundMusic& gI() { return engine::single<BackgroundMusic>(); }

  bool isEnableMusic = false;  // each screen that has music sets it when it is shown
  bool isPlayMusic = true;     // the player wants it
  int interruptions = 0;       // by clips, ceremonies and recordings, see pauseMusic
  // Something else shall be heard alone.
  bool isInterrupted() const { return interruptions > 0 || timeReplayMusic_ > 0; }
  bool isOn() const { return isPlayMusic && !isInterrupted(); }
  int volume = 80;  // percent
  int16_t idMusic = 0;
  std::string nameMusic;

  enum Action { BACKMUSIC, PLAYMUSIC, NEXTMUSIC, TAKEPICTURE, SELFIE, LOAD = 10 };
  void doActionMusic(int action);
  void randomMusic();         // a screen with music is shown: something shall play
  void deleteCurrentMusic();  // and no song is chosen
  // A voice message begins, of so many seconds, or has ended. Music that it interrupts goes on by itself.
  void playPauseMusic(bool isPlay, float time = 0);

  // A tune of the world plays in this frame, so near (0..1). Only the nearest is heard, and the own song
  // rests beside it.
  struct Tune {
    const WorldSound* from = nullptr;
    float near = 0;
  };
  void giveWay(Tune tune) {
    if (tune.near > coming_.near) coming_ = tune;
  }
  Tune nearestTune;  // of the last frame

  void update();  // each frame
  bool isLoading() const { return mu_ && !music_; }

 private:
  void updateMusic();
  void load();
  void skipSong();
  void forget();
  void choose();
  void playOrPause();
  engine::SoundSource* source() const;

  std::shared_ptr<MusicInfo> mu_;
  std::shared_ptr<MyAsset> asset_;
  engine::Ref<engine::Object> music_;
  float timeDelay_ = 0;        // before a chosen song is loaded: it may be passed over
  float timeReplayMusic_ = 0;  // seconds that a voice message still takes
  Tune coming_;
  float part_ = 1;  // of its volume: it fades out and in beside a tune
};
