#pragma once
#include <cstdint>
#include <vector>

#include "client/match/Flowers.h"
#include "engine/core/Object.h"

class DanceMatch;
class Replay;
struct RecordCouple;
struct RecordKey;

// The pairs of a match on the stage: boys invite with the buttons over the girls, flowers in their hands, and
// then each pair dances in its place, its heart above it. Who belongs together is in Couples.
class CouplesView {
 public:
  // A replay finds the pairs that it has kept.
  CouplesView(engine::Object& InviteButtonHolder, DanceMatch& match, Replay* replay)
      : goInvite_(InviteButtonHolder), match_(match), replay_(replay) {}
  ~CouplesView();
  CouplesView(const CouplesView&) = delete;

  void begin();  // after the intro
  void step();
  void showMissTogether(Mirel& dancer, int measure);  // of a measure for both

  // --- What the server tells
  void onInviteDance(int32_t IDfrom, int32_t IDto);
  void onChangeCouple(std::vector<int32_t> newCouble, std::vector<int32_t> heartScore);

 private:
  void setPosInviteDance();
  void updatePosInviteDance();
  void setPosCoupleDance();
  void updatePosCoubleDance();
  void approachPlaces();
  void faceEachOther();
  void showInviteButtons();
  void removeInviteButtons();
  void showHearts(bool isShown);

  engine::Ref<engine::Object> goInvite_;
  DanceMatch& match_;
  Replay* const replay_;                        // none: it is danced now
  const RecordCouple* chosenBefore_ = nullptr;  // of the replay: the pairs that are just found again
  int chosenIn_ = -1;                           // the measure in which partners were chosen last
  bool areChosen_ = false;                      // also by the others, before he is there
  Flowers flowers_;
  std::vector<engine::Ref<engine::Object>> hearts_;
};
