#pragma once
#include <memory>
#include <vector>

#include "client/characters/Mirel.h"
#include "client/match/DanceStart.h"
#include "client/match/RecordDance.h"

// A kept match that is danced again: those who danced it, in what they wore, and what is still to come of it.
// With it the player's own clothes return.
class Replay {
 public:
  explicit Replay(const RecordDance& record);
  ~Replay();
  Replay(const Replay&) = delete;

  static DanceStart startOf(const RecordDance& record);  // throws when it cannot be read
  std::vector<engine::Ref<Mirel>> dancers;
  engine::Vec2 screen() const;  // on which it was danced

  // --- What comes next, each once. Times are samples of the song.
  const RecordKeyMain* takeKey(int32_t time);
  const RecordAction* takeAction(int32_t time);
  std::vector<RecordKey> takeResults(int measure);  // of it and of those before
  const RecordCouple* takeCouple();                 // as boys choose

  const FinishDetail& finishDetail() const { return record_.finishDetail; }
  const std::string& infoFinish() const { return record_.infoFinish; }

 private:
  const RecordDance record_;
  std::vector<std::unique_ptr<Mirel>> people_;
  std::vector<int16_t> ownClothes_;
  size_t curKeyMainReplay_ = 0, curActionReplay_ = 0, curCoupleReplay_ = 0;
  std::vector<size_t> curResutReplay_;  // of each dancer
};
