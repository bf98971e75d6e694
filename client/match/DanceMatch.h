#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/characters/Mirel.h"
#include "client/data/AnimPlayer.h"
#include "client/data/MyAsset.h"
#include "client/match/Bubbles.h"
#include "client/match/Couples.h"
#include "client/match/DanceCamera.h"
#include "client/match/DanceSoundControl.h"
#include "client/match/DanceStart.h"
#include "client/match/KeyRow.h"
#include "client/match/LineRender.h"
#include "client/match/MoveModels.h"
#include "client/match/Places.h"
#include "client/match/RecordDance.h"
#include "client/match/Schedule.h"
#include "client/match/Scores.h"
#include "client/match/ShowTime.h"
#include "client/world/Show.h"

// All that belongs to one match, and ends with it: its stage, song, cameras and sounds, who dances, and how
// far it is. DanceScr runs it.
class DanceMatch {
 public:
  // `isREPLAY`: a kept match is shown again, with these dancers.
  DanceMatch(DanceStart start, BeatMap map, bool isREPLAY = false,
             std::vector<engine::Ref<Mirel>> dancers = {});
  ~DanceMatch();
  DanceMatch(const DanceMatch&) = delete;

  const DanceStart start;
  const BeatMap map;
  const bool isREPLAY;
  bool isBubbles() const { return start.DanceStyle == Dance::STYLE_BUBBLE; }
  bool isCouple() const { return start.DanceMode == Dance::MODE_COUPLE; }
  bool isGroup() const { return start.DanceMode == Dance::MODE_GROUP; }
  std::string nameMusic, nameSinger;
  int bpmMusic = 120;

  // --- Who dances
  std::vector<engine::Ref<Mirel>> listDancer;
  bool isPlay = false;                         // the player does, and does not only watch
  Mirel* getMirelDance(int32_t idUser) const;  // none if there is none, or the model is gone
  // Begins a clip from its first picture. One that is not there leaves the dancer as it is.
  static void PlayAnim(Mirel& dancer, int16_t clip);
  static bool isIdle(const Mirel& dancer);  // or does nothing
  void playDefaultAnimIdle() const;         // whoever does nothing stands
  void addTrails();                         // of light, to their hands
  void lightRing(Mirel& dancer) const;      // on the floor below, in the team's colour
  void hideOthers() const;                  // who only watches, and all pets: also those who have just come
  void dressForReplay() const;              // who is in no list of the world that does it
  void startMove(Mirel& dancer, const AnimateClip& measure) const;
  bool isFinishCouble() const;  // the measure before the current one was for both of a pair together

  // --- Loading: each step, until all is there or cannot be had
  static constexpr float kPatience = 50;
  float timeLoading = 0;  // seconds, also of waiting for the others
  bool load();
  bool isSongLost() const { return musicTemp_ && musicTemp_->error; }
  bool isCompleteLoadAll = false;

  // --- The song
  engine::SoundSource* song() const { return song_.get(); }
  float songTime() const;  // as it is heard just now
  float songLength() const;
  int32_t songSamples() const;
  void DetroyMusic();
  void reloadMusic();        // a newer one has come
  void UpdateReloadMusic();  // it goes on where the old one was

  // --- What runs
  Show show;
  Schedule schedule;
  KeyRow keys;
  Bubbles bubbles;
  Scores scores;
  Places places;
  Couples couples;
  DanceCamera camera;
  MoveModels models;
  DanceSoundControl sounds;
  ShowTime showTime{show};
  RecordDance myRecord;

  enum class Phase {
    Loading,
    Waiting,  // for the others
    Intro,
    Inviting,  // pairs are chosen before the song
    Playing,
    Over,   // the last measure is danced; the song fades
    Result  // the window with the results is open
  };
  Phase phase = Phase::Loading;
  bool isStart() const { return phase == Phase::Playing || phase == Phase::Over; }
  bool isGamePlaying = false;        // all others are loaded, before the player is
  bool isPlayMusicOnce = false;      // the song has begun
  bool isGetResult = false;          // the server has told the results
  int countPerfect = 0;              // in a row
  bool isSaveRecord = false;         // the player has kept it
  std::vector<ScorePlayer> results;  // those who stayed, in the order of the server
  static constexpr float kCheering = 6;
  float timeReturn = 0;  // seconds since the song has faded
  bool isPlayAnimResult = false;
  std::vector<engine::Ref<LineRender>> lineList;
  float numCombo = 0;  // of bubbles

 private:
  bool keepDancer(int32_t idUser) const;
  void takeDancers();
  void prepareDancers();
  void beginRecord();
  void listClips();
  bool loadDancers();
  bool loadFloor();
  bool loadSong();
  void takeSong(const engine::Template& asset);
  bool loadClips();

  struct DanceClip {
    int8_t gender;
    AnimPlayer clip;
  };
  std::vector<DanceClip> listAnim_;
  std::shared_ptr<MyAsset> musicTemp_, floor_;
  bool isLoadMap_ = false, isLoadAnim_ = false, needReloadMusic_ = false;
  engine::Ref<engine::Object> tavo_;
  engine::Ref<engine::SoundSource> song_;
};
