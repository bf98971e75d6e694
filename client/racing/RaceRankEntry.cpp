/*
 * Shows one racer as a row and lets it glide after its slot. SetInfo has to come first: it binds
 * the parts, fills in the look for oneself or for others, and keeps the slot. RaceHud then
 * reorders the slots, and frame brings the row to where its slot now stands.
 */
#include "client/racing/RaceRankEntry.h"

#include <algorithm>
#include <cmath>

#include "client/racing/teams.h"
#include "client/social/MirelPicture.h"
#include "engine/core/Loop.h"
#include "engine/templates/Binding.h"
#include "engine/templates/Reader.h"
#include "engine/text/letters.h"
#include "engine/ui/Group.h"
#include "engine/ui/Label.h"

using namespace engine;

static const Registered<RaceRankEntry> registered("RaceRankEntry", {}, {"Rect"});
static const Binding<RaceRankEntry> parts({"NewUI/Prefabs/VX1/RacePlayer"},
                                          {part("Other", &RaceRankEntry::Other),
                                           part("Me", &RaceRankEntry::Me),
                                           part("Team", &RaceRankEntry::Team)});

void RaceRankEntry::SetInfo(const RacePlayer& player, Object& slot) {
  parts.bind(*this, object());
  playerInfo = player;
  posRank = slot;
  Me->setActive(player.isMe);
  Other->setActive(!player.isMe);
  const Object& look = player.isMe ? *Me : *Other;
  look.find("Txt_Name")->need<Label>().setText(oneLine(player.namePlayer));
  look.find("Mask/Mirel")->need<MirelPicture>().SetMirel(player.idPlayer);
  showTeam(*Team, player.team);
  object().setLocalPosition(slot.localPosition());
}

// Where rows pass each other, one reads the own one alone.
void RaceRankEntry::frame() {
  constexpr float kThere = 2, kPace = 10, kFaintest = 0.35f;
  // Before SetInfo, or once the slot is gone, there is no place to go to.
  if (!posRank) return;
  const Vec3 place = posRank->localPosition(), way = place - object().localPosition();
  const float rows = std::abs(way.y) / object().rect()->height();
  // Other rows fade with their distance in row heights: up to 0.25 they are fully visible, at 0.5
  // the opacity is 0.6, and from about 0.66 on it stays at 0.35.
  object().need<GroupOpacity>().setOpacity(playerInfo.isMe ? 1
                                                           : std::clamp(1.4f - 1.6f * rows, kFaintest, 1.f));
  // The share of the way that remains: a frame of 0.02 seconds leaves 0.8 of it. From 0.1 seconds
  // on it is 0, so a slow frame lands on the slot instead of passing it.
  const float left = std::max(1 - loop().frameSeconds() * kPace, 0.f);
  // Shrinking by a share would not quite arrive, so the last 2 units are taken in one step.
  object().setLocalPosition(glm::length(way) > kThere ? place - way * left : place);
}
