/*
 * Declares the component behind one row of the race standings, which RaceResultDialog creates for
 * each player and fills through SetInfo with his score and his place counted from 0.
 */
#pragma once

#include "client/ui/parts/MyButton.h"
#include "engine/core/Object.h"

namespace engine {
class Picture;
}
class MirelPicture;
struct ScorePlayer;

// A racer in the standings.
class RaceRecordTeam : public engine::Behaviour {
 public:
  void created() override;
  void SetInfo(const ScorePlayer& pl1, int i);

 private:
  void checkCover(bool isOwn);

 public:  // bound from the template
  engine::Ref<engine::Picture> rank;
  engine::Ref<MirelPicture> picture;
  engine::Ref<engine::Object> team;
  engine::Ref<engine::Label> nameSolo, scoreSolo, time, mvp, cong, thu;
};
