#pragma once
#include <array>

#include "engine/audio/SoundSource.h"
#include "engine/core/Object.h"

// The sounds of a match beside its song. When the player's effects are off as it begins, it stays silent.
class DanceSoundControl {
 public:
  DanceSoundControl();
  ~DanceSoundControl();
  DanceSoundControl(const DanceSoundControl&) = delete;

  enum Clip {
    perfect1,
    perfect2,
    perfect3,
    good,
    bad,
    miss,
    click1,
    click2,
    voiceFinish,
    voiceMiss,
    voiceR,
    voiceS,
    enviroWin,
    enviroLose,
    enviroCheer,
    lvlUp,
    loading,
    intro,
    result,
    TouchNormal,
    TouchPerfect,
    TouchFullStar,
    kCount
  };

  void PlayEff(Clip type) { play(Judged, type); }
  void PlayEnviroment(Clip type) { play(Around, type); }
  void PlayButton(Clip type) { play(Fingers, type); }
  void PlayTouch(Clip type) { play(Fingers, type); }
  void PlaySoundBegin(Clip type) { play(Begin, type); }
  void PlaySoundLoading(Clip type);
  bool isSilent() const;
  void StopSoundLoading() { stop(Loading); }
  void StopSoundInTro() { stop(Main); }
  enum Volume { GAME, MUSIC, SFX };  // whose setting counts
  void PlaySound(Clip type, Volume typeSound);

  // How well a measure was danced: the own one, with the run of good ones before it, or another's, of which
  // one is heard every two seconds.
  void playResult(int result, int countPerfect);
  void playSoundNPC(int result, int countPerfect);

 private:
  enum Channel { Judged, Around, Fingers, Begin, Loading, Main, kChannels };
  void play(Channel channel, Clip type);
  void play(Channel channel, Clip type, int volume);
  void stop(Channel channel);

  engine::Ref<engine::Object> obj_;
  std::array<engine::Ref<engine::SoundSource>, kChannels> channels_;
  int64_t timePlaySoundNPC_ = 0;  // seconds; 0: never
};
