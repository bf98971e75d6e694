/*
 * Fills one row of the results of a race from a ScorePlayer and its position in the list. created
 * binds the parts of the template, which SetInfo needs, and SetInfo ends with checkCover, which
 * marks the row of the player himself.
 */
#include "client/racing/RaceRecordTeam.h"

#include <algorithm>

#include "client/base/amounts.h"
#include "client/base/mSystem.h"
#include "client/characters/Mirel.h"
#include "client/match/ScorePlayer.h"
#include "client/racing/teams.h"
#include "client/social/MirelPicture.h"
#include "engine/resources/Pictures.h"
#include "engine/templates/Reader.h"
#include "engine/text/letters.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Registered<RaceRecordTeam> registered("RaceRecordTeam", {}, {"Picture"});
static const Binding<RaceRecordTeam> parts(
    {"NewUI/Prefabs/RaceRecordTeam"},
    {part("Rank", &RaceRecordTeam::rank), part("Team", &RaceRecordTeam::team),
     part("Picture", &RaceRecordTeam::picture), part("Name/Solo", &RaceRecordTeam::nameSolo),
     part("Score/Solo", &RaceRecordTeam::scoreSolo), part("Time", &RaceRecordTeam::time),
     part("MVP", &RaceRecordTeam::mvp), part("Cong", &RaceRecordTeam::cong),
     part("Thu", &RaceRecordTeam::thu)});

void RaceRecordTeam::created() { parts.bind(*this, object()); }

void RaceRecordTeam::SetInfo(const ScorePlayer& pl1, int i) {
  constexpr int kLastRank = 6, kMedals = 3;
  // i counts from 0: the first row takes Rank_1, the sixth and those after it share Rank_6.
  rank->setSprite(loadSprite("NewUI/VX2/image/Score/Rank_" + std::to_string(std::min(i + 1, kLastRank))));
  // Without a time, the rows for i = 0 to 2 hide their picture, while from i = 3 on it stays.
  rank->object().setActive(pl1.timeRace > 0 || i >= kMedals);  // no medal without a finish
  showTeam(*team, pl1.team);
  picture->SetMirel(pl1.id);
  nameSolo->setText(oneLine(pl1.name));
  scoreSolo->setText(amountInFull(pl1.lastScores));
  mvp->setText(amountInFull(pl1.lastScores));
  cong->setText(amountInFull(pl1.cong));
  thu->setText(amountInFull(pl1.thu));
  time->setText(pl1.timeRace > 0 ? mSystem::convertTimeToString(pl1.timeRace, "hh':'mm':'ss")
                                 : "—");  // nobody drives on
  // The own character is checked for null first; without one, no row is marked.
  checkCover(Mirel::own() && Mirel::own()->ID == pl1.id);
}

void RaceRecordTeam::checkCover(bool isOwn) {
  // The plain style is set too, so that a row filled again for someone else loses its mark.
  object().need<Picture>().setStyle(isOwn ? "cell.selected" : "cell");
}
