/*
 * Fetches a model's clips on demand, builds combined ones out of two, and fades between them.
 * Playing a clip that is not there yet asks for it and shows nothing new, so the caller has to
 * play it again later. Character and props fade over the same time, which keeps them together.
 */
#include "client/characters/Clips.h"

#include <algorithm>
#include <functional>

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

// "sit+wave": whoever sits waves with what is above the hips, and the rest sits on.
static bool mix(Clips& clips, const std::string& name) {
  const size_t plus = name.find('+');
  // "sit+wave_2" splits into "sit" and "wave_2", so a variant's number belongs to the upper half.
  const std::string seated = name.substr(0, plus), aname = name.substr(plus + 1);
  // Both are asked for before either answer is tested, so that one missing clip does not put off
  // fetching the other. Success also means that there is an Animation, which the next line relies
  // on.
  if (const bool a = clips.ReadyAnim(seated), b = clips.ReadyAnim(aname); !a || !b) return false;
  Animation& animation = *clips.GetAnimation();
  const auto isAbove = [](const Clip::Track& track) { return track.path.starts_with("root/hip/spine"); };
  // A copy, because the tracks are changed and the plain clip must stay whole.
  auto mixed = std::make_shared<Clip>(*animation.clip(aname)->clip);
  std::erase_if(mixed->tracks, std::not_fn(isAbove));
  std::ranges::copy_if(animation.clip(seated)->clip->tracks, std::back_inserter(mixed->tracks),
                       std::not_fn(isAbove));
  // Kept under the combined name, so the next request finds it without mixing again.
  animation.add(std::move(mixed), name);
  return true;
}

bool Clips::ReadyAnim(const std::string& aname, int nAnim) {
  Animation* const animation = GetAnimation();
  if (!animation) return false;
  const auto have = [&](const std::string& name) {
    return animation->clip(name) || (name.find('+') != name.npos ? mix(*this, name) : who_.fetchClip(name));
  };
  bool ready = have(aname);
  // have() stands before `ready` so that a missing clip does not keep the later variants from
  // being requested.
  for (int k = 1; k <= nAnim; ++k) ready = have(variant(aname, k)) && ready;
  return ready;
}

// With nAnim = 2 the draw runs from -2 to 2: -2, -1 and 0 mean the plain clip, 1 and 2 a variant.
// Sculptures keep to the plain one.
void Clips::PlayAnim(const std::string& aname, int nAnim) {
  Animation* const animation = GetAnimation();
  if (!animation) return;
  // The plain clip comes a little more often than all variants together.
  const int chosen = nAnim >= 1 && !who_.isSculpture ? gameClock().random(-nAnim, nAnim + 1) : 0;
  if (!animation->crossFade(chosen >= 1 ? variant(aname, chosen) : aname, timeFadeAnim))
    ReadyAnim(aname, nAnim);
}

void Clips::PlayAnimPart(const std::string& aname) {
  // Props that are gone must leave the list first, since the loop uses each one unchecked.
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
    // Without this, a prop whose clip is already under way would not start over with the
    // character.
    animation->rewind(aname);
    animation->crossFade(aname, timeFadeAnim);
  }
}
