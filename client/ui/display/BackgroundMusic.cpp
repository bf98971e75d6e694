/*
 * Runs the background song from choice to end, one step each frame. A choice sets mu_, a short
 * delay follows, then the asset is polled until music_ can be made from it. From then on the
 * song's volume and pausing follow the player's wish, interruptions and tunes nearby. A song that
 * fails or ends reaches Moment::NextSong, whose handler chooses again.
 */
#include "client/ui/display/BackgroundMusic.h"

#include <algorithm>
#include <utility>

#include "client/dance/MenuMusic.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/tables/SongTable.h"
#include "client/media/ScreenshotManager.h"
#include "client/media/SeftfieScr.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/world/WorldSound.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Loop.h"
#include "engine/core/log.h"

using namespace engine;

static const At frame(Moment::FrameSound, [] { BackgroundMusic::gI().update(); });

void BackgroundMusic::update() {
  // Takes what giveWay gathered since the last update and starts the next round from nothing.
  nearestTune = std::exchange(coming_, {});
  timeReplayMusic_ = std::max(timeReplayMusic_ - loop().frameSeconds(), 0.f);
  if (isEnableMusic)
    updateMusic();
  else if (music_)
    deleteCurrentMusic();
}

// --- Choosing

void BackgroundMusic::doActionMusic(int action) {
  volume = 80;
  if (action == BACKMUSIC && Canvas::gI().currentMenu != &MenuMusic::gI()) MenuMusic::gI().show();
  if (action == PLAYMUSIC) playOrPause();
  if (action == NEXTMUSIC) reach(Moment::NextSong);
  if (action == TAKEPICTURE) ScreenshotManager::gI().captureScreenshot();
  if (action == SELFIE) SeftfieScr::startSeftfie();
  if (action == LOAD) choose();
}

void BackgroundMusic::choose() {
  constexpr float kPause = 2;
  const auto song = GameData::gI().songs->getMusicInfo(idMusic);
  // An unknown id leaves the present song alone.
  if (!song) return;
  forget();
  mu_ = song;
  nameMusic = song->name;
  // Each new choice starts the delay again, so songs skipped within two seconds are never
  // requested.
  timeDelay_ = kPause;
}

void BackgroundMusic::playOrPause() {
  constexpr int kLastOwn = 4999;  // those above are not for listening
  if (mu_ || music_) {
    isPlayMusic = !isPlayMusic;
    return;
  }
  const auto& songs = GameData::gI().songs->listMusicInfo;
  const auto second = songs.size() > 1 ? songs[1] : nullptr;
  // With nothing chosen yet, play starts the second song of the list, and only if it is
  // downloaded. Otherwise the wish to play is switched off.
  isPlayMusic = second && second->ID <= kLastOwn && second->isDownload();
  if (!isPlayMusic) return;
  idMusic = second->ID;
  choose();
}

void BackgroundMusic::randomMusic() {
  const SoundSource* playing = source();
  if (!isPlayMusic || (playing && playing->sound())) return;
  if (music_) deleteCurrentMusic();
  // A song that is chosen but still loading is kept.
  if (!mu_) reach(Moment::NextSong);
}

void BackgroundMusic::forget() {
  if (music_) music_->destroy();
  mu_ = nullptr;
  asset_ = nullptr;
}

void BackgroundMusic::deleteCurrentMusic() {
  forget();
  Main::gI().UnloadUnusedAssets();
}

// --- Playing

SoundSource* BackgroundMusic::source() const { return music_ ? music_->get<SoundSource>() : nullptr; }

void BackgroundMusic::load() {
  // Asked for once and kept, as this runs each frame until the asset is there or has failed.
  if (!asset_) asset_ = AssetManager::gI().GetAsset(AssetKind::Song, mu_->ID, true);
  if (asset_->error) return skipSong();
  const TemplatePtr song = asset_->GetAsset();
  if (!song) return;
  music_ = instantiate(*song);
  music_->name = "Nhac Nen";
  if (source()) source()->isEffect = false;
  if (source() && source()->sound()) return;
  // The template held no sound, so its bundle is dropped. This needs mu_, which skipSong clears.
  AssetManager::gI().RemoveAssetBundle(AssetKind::Song, std::to_string(mu_->ID));
  skipSong();
}

void BackgroundMusic::skipSong() {
  forget();
  reach(Moment::NextSong);
}

void BackgroundMusic::updateMusic() {
  constexpr double kEnd = 0.1;   // seconds before it
  constexpr float kLoud = 0.4f;  // as near, a tune is heard alone
  if (timeDelay_ > 0)
    timeDelay_ -= loop().frameSeconds();
  else if (isLoading())
    load();
  WorldSound::fade(part_, nearestTune.near < kLoud);
  // Read only after load(), which may have made the object or destroyed it.
  SoundSource* song = source();
  // Beside a near tune the song pauses only once it has faded out completely; an interruption
  // pauses it at once.
  if (!isOn() || part_ == 0) {
    if (song) song->pause();
    return;
  }
  if (!song) return;
  // Volume 80 with part_ at 0.5 gives 0.4.
  song->setVolume(float(volume) / 100 * part_);
  if (!song->playing()) song->play();
  // A song of 180 seconds is left after 179.9. This stays the last step, since choosing another
  // destroys the object behind `song`.
  if (song->sound() && song->seconds() > song->sound()->seconds() - kEnd) reach(Moment::NextSong);
}

void BackgroundMusic::playPauseMusic(bool isPlay, float time) {
  // A message of 5 seconds holds the music for 6, unless more is still left from an earlier one.
  timeReplayMusic_ = isPlay ? 0 : std::max(timeReplayMusic_, time > 0 ? time + 1 : time);
}
