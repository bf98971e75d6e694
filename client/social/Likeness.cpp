#include "client/social/Likeness.h"

#include <algorithm>
#include <array>

#include "client/base/layers.h"
#include "client/characters/Mirel.h"
#include "engine/render/Camera.h"
#include "engine/render/SkinnedRenderer.h"

using namespace engine;

// It hangs in the skeleton, and so looks at the face however somebody stands or sits.
static void photograph(Object& head, const TexturePtr& picture, int32_t id) {
  constexpr Vec3 kMiddle{0, 3.9f, 0}, kBefore{12, 3, 50};
  constexpr float kWide = 19, kDeep = 14;
  constexpr std::array kBehind{rgb(0x9fd8ff), rgb(0xffe08a), rgb(0xd9c8ff), rgb(0xb5ecd0), rgb(0xffd3e2)};
  if (Object* const earlier = head.find("Eye")) earlier->destroy();
  Object& eye = Object::make("Eye", &head);
  eye.setLocalPosition(kMiddle + kBefore);
  eye.lookAt(head.position() + head.directionToWorld(kMiddle));
  auto& camera = eye.add<Camera>();
  camera.setEnabled(false);
  camera.target = picture;
  camera.fieldOfView = kWide;
  camera.near = glm::length(kBefore) - kDeep;
  camera.far = glm::length(kBefore) + kDeep;  // nobody else
  camera.clear = Camera::Clear::Color;
  camera.background = kBehind[uint32_t(id) % kBehind.size()];
  camera.layers = 1u << layers::Worn;
  camera.ownLight = true;
  camera.shadows = false;
  camera.drawOnce();
}

bool blinks(const Object& model) {
  constexpr float kSeen = 15;
  return std::ranges::any_of(model.getBelow<SkinnedRenderer>(false), [](const auto* each) {
    return each->shapeWeight(Face::Type_faceCloseEye) > kSeen;
  });
}

const ImagePtr& Likeness::of(const Mirel& who) {
  constexpr int kSide = 256;
  if (!who.headObj || !who.headObj->active() || !who.isShowModel || !who.body.mainPartsAreOn())
    return picture_;
  std::vector<int16_t> clothes;
  for (const auto& part : who.clothes.listPart) clothes.push_back(part->idPart);
  if (picture_ && clothes == clothes_) return picture_;
  if (blinks(*who.gameObj)) return picture_;
  clothes_ = std::move(clothes);
  const TexturePtr face = newTarget(kSide, kSide);
  photograph(*who.headObj, face, who.ID);
  return picture_ = MyImage::createImage(face);
}
