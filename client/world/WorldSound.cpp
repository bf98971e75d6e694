/*
 * Sets each frame how near the object's sound is, from the way to the own character, the settings
 * and the state of the music. Tunes also report their nearness to BackgroundMusic and read from it
 * which one is nearest, so that they give way to each other without knowing one another.
 */
#include "client/world/WorldSound.h"

#include <algorithm>
#include <cmath>

#include "client/characters/Mirel.h"
#include "client/shell/StoredSettings.h"
#include "client/ui/display/BackgroundMusic.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Loop.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<WorldSound> registered("WorldSound", {field("reach", &WorldSound::reach),
                                                              field("wide", &WorldSound::wide),
                                                              field("isTune", &WorldSound::isTune)});

void WorldSound::giveTo(SoundSource& source) {
  if (!source.object().get<WorldSound>()) source.object().add<WorldSound>();
}

void WorldSound::created() {
  source_ = object().get<SoundSource>();
  if (source_) source_->setNearness(0);  // before it stands at its place
}

float WorldSound::nearness() const {
  constexpr float kBeside = 40;
  const Mirel* const own = Mirel::own();
  if (!own) return 0;
  Vec3 way = own->GetPosition() - object().position();
  // The width is taken off sideways in world x: with a wide of 100, somebody 130 to the side
  // counts as 30 away.
  way.x = std::max(std::abs(way.x) - wide, 0.f);
  // With a reach of 300, a way of 170 gives a half, which squared is 0.25; 40 or less gives 1. The
  // reach has to be more than kBeside.
  const float part = std::clamp((reach - glm::length(way)) / (reach - kBeside), 0.f, 1.f);
  return part * part;
}

void WorldSound::fade(float& part, bool isIn) {
  constexpr float kSeconds = 0.7f;
  part = std::clamp(part + (isIn ? 1.f : -1.f) * loop().frameSeconds() / kSeconds, 0.f, 1.f);
}

void WorldSound::frame() {
  if (!source_) return;
  BackgroundMusic& music = BackgroundMusic::gI();
  const bool hasEffects = StoredSettings::gI().sfx != 0;
  const bool isQuiet = !hasEffects && !music.isPlayMusic;  // no party of strangers breaks that
  const float near = music.isInterrupted() || isQuiet ? 0 : nearness();
  const bool isHeard = source_->playing() && (!source_->isEffect || hasEffects);
  // A tune reports itself before nearestTune is read below, even with a nearness of 0.
  if (isTune && isHeard) music.giveWay({this, near});
  const WorldSound* const nearest = music.nearestTune.from;
  // Sounds that are no tunes keep their full part; a tune takes 0.7 s to fade out or back in.
  fade(part_, !isTune || !nearest || nearest == this);
  source_->setNearness(near * part_);
}
