#include "client/characters/Clips.h"

#include "client/characters/Base.h"
#include "engine/animation/Animation.h"
#include "engine/core/Clock.h"

using namespace engine;

static std::string variant(const std::string& aname, int number) {
  return aname + "_" + std::to_string(number);
}

Animation* Clips::GetAnimation() const {
  if (!who_.gameObj) return nullptr;
  Animation* const animation = who_.gameObj->get<Animation>();
  if (animation) animation->autoPlay = false;
  return animation;
}

bool Clips::ReadyAnim(const std::string& aname, int nAnim) {
  Animation* const animation = GetAnimation();
  if (!animation) return false;
  const auto have = [&](const std::string& name) { return animation->clip(name) || who_.fetchClip(name); };
  bool ready = have(aname);
  for (int k = 1; k <= nAnim; ++k) ready = have(variant(aname, k)) && ready;
  return ready;
}

void Clips::PlayAnim(const std::string& aname, int nAnim) {
  Animation* const animation = GetAnimation();
  if (!animation) return;
  // The plain clip comes a little more often than all variants together.
  const int chosen = nAnim >= 1 && !who_.isSculpture ? gameClock().random(-nAnim, nAnim + 1) : 0;
  if (!animation->crossFade(chosen >= 1 ? variant(aname, chosen) : aname, timeFadeAnim))
    ReadyAnim(aname, nAnim);
}

void Clips::PlayAnimPart(const std::string& aname) {
  std::erase_if(animParts, [](const Ref<Object>& prop) { return !prop; });
  for (const Ref<Object>& prop : animParts) {
    Animation* const animation = prop->get<Animation>();
    const bool moves = animation && animation->clip(aname);
    prop->setActive(moves);
    if (!moves) continue;
    if (who_.parent) {
      prop->setPosition(who_.parent->GetPosition());
      if (who_.parent->gameObj) prop->setRotation(who_.parent->gameObj->rotation());
    } else {
      prop->setLocalPosition(Vec3(0));
      prop->setLocalEuler(Vec3(0));
    }
    animation->rewind(aname);
    animation->crossFade(aname, timeFadeAnim);
  }
}
