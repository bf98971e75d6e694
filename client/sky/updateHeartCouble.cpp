/*
 * Makes a heart beat, sway and show heartScore. Each frame changes size and angle from what the
 * object has now, so just the two directions are remembered, in scale_ and rotate_.
 */
#include "client/sky/updateHeartCouble.h"

#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<updateHeartCouble> registered("UpdateHeartCouble",
                                                      {field("heartScore", &updateHeartCouble::heartScore)});

void updateHeartCouble::started() {
  if (auto* const heart = object().get<Renderer>()) heart->setColor({1, 0, 0.75f, 1});
}

void updateHeartCouble::frame() {
  const Vec3 size = object().localScale();
  const float grown = size.x + size.x * scale_;
  object().setLocalScale(size + size * scale_);
  // It grows by 5% a frame until above 2, then shrinks until below 1; x alone decides.
  if (grown > 2) scale_ = -0.05f;
  if (grown < 1) scale_ = 0.05f;

  Vec3 angles = toEuler(object().localRotation());
  angles.z += rotate_;
  if (angles.z > 30 && angles.z < 45) rotate_ = -1;
  if (angles.z > 315 && angles.z < 330) rotate_ = 1;
  object().setLocalRotation(fromEuler(angles));

  if (!txt_) txt_ = object().getFirstBelow<WorldText>();
  if (const std::string score = std::to_string(heartScore); txt_ && txt_->text() != score)
    txt_->setText(score);
}
