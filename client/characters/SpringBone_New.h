#pragma once
#include "engine/core/Object.h"

// Lets a bone of hair or cloth swing after what it hangs on.
class SpringBone_New : public engine::Behaviour {
 public:
  // --- Set in the template
  engine::Vec3 springEnd{-1, 0, 0};  // its tip at rest, as the bone sees it
  bool useSpecifiedRotation = false;
  engine::Vec3 customRotation{0};  // degrees that it returns to
  float stiffness = 1, bounciness = 40, dampness = 0.1f;

  void created() override;
  void frame() override { updated_ = false; }
  void late() override { UpdateSpring(); }

 private:
  void UpdateSpring();  // once a frame, those above it first
  void swing(float seconds);

  bool updated_ = false;
  engine::Vec3 currentTipPos_{0}, velocity_{0};  // of the tip, in the world
  engine::Ref<SpringBone_New> parBone_;
};
