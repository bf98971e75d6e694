#include "client/social/Likeness.h"

#include <algorithm>
#include <array>
#include <string>

#include "client/base/Res.h"
#include "client/base/layers.h"
#include "client/characters/Mirel.h"
#include "client/social/FriendList.h"
#include "engine/core/Pool.h"
#include "engine/core/log.h"
#include "engine/render/Camera.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/resources/images.h"

using namespace engine;

bool blinks(const Object& model) {
  constexpr float kSeen = 15;
  return std::ranges::any_of(model.getBelow<SkinnedRenderer>(false), [](const auto* each) {
    return each->shapeWeight(Face::Type_faceCloseEye) > kSeen;
  });
}

// What is in the way of the view fades or is gone, with whoever drives or rides it.
static bool isFaded(const Object& model) {
  return std::ranges::any_of(model.getBelow<SkinnedRenderer>(false), [](const auto* each) {
    const MaterialPtr look = each->sharedMaterial();
    return !each->enabled() || (look && look->number("_Faded") > 0);
  });
}

static bool isSeen(const Mirel& who) {
  return who.headObj && who.headObj->active() && who.isShowModel && who.body.mainPartsAreOn() &&
         !isFaded(*who.gameObj);
}

static std::string fileOf(int32_t id) { return "Face" + std::to_string(id); }

// It hangs in the skeleton, and so looks at the face however somebody stands or sits. It waits for a picture
// of the screen that finds the face there, with open eyes.
class Photographer : public Behaviour {
 public:
  bool isComing = false;  // with the next picture of the screen

  void begin(Mirel& who, std::shared_ptr<Likeness::Photo> photo) {
    constexpr Vec3 kMiddle{0, 3.9f, 0}, kBefore{12, 3, 50};
    constexpr float kWide = 19, kDeep = 14;
    constexpr std::array kBehind{rgb(0x9fd8ff), rgb(0xffe08a), rgb(0xd9c8ff), rgb(0xb5ecd0), rgb(0xffd3e2)};
    who_ = who;
    photo_ = std::move(photo);
    const int side = who.isOwn() ? 512 : 256;  // the own one is shown largest
    const TexturePtr picture = newTarget(side, side);
    picture->mipmaps = true;  // and all of them small, in lists
    photo_->face = MyImage::createImage(picture);
    for (const auto& part : who.clothes.listPart) photo_->clothes.push_back(part->idPart);
    object().setLocalPosition(kMiddle + kBefore);
    object().lookAt(who.headObj->position() + who.headObj->directionToWorld(kMiddle));
    camera_ = object().add<Camera>();
    camera_->setEnabled(false);
    camera_->target = picture;
    camera_->fieldOfView = kWide;
    camera_->only = *who.gameObj;  // a partner stands in the way
    camera_->near = glm::length(kBefore) - kDeep;
    camera_->far = glm::length(kBefore) + kDeep;  // nobody else
    camera_->clear = Camera::Clear::Color;
    camera_->background = kBehind[uint32_t(who.ID) % kBehind.size()];
    camera_->layers = 1u << layers::Worn;
    camera_->ownLight = true;
    camera_->shadows = false;
    late();
  }
  bool looksAt(const Mirel& who) const { return who_.get() == &who; }
  void late() override {
    afterRender();  // pictures are also taken between two frames
    if (!who_ || photo_->isTaken) return;
    isComing = isSeen(*who_) && !blinks(*who_->gameObj);
    camera_->drawOnce(isComing);
  }
  // Hidden before it was taken, it would show nobody.
  void becameDisabled() override {
    isComing = false;
    if (camera_) camera_->drawOnce(false);
  }
  void afterRender() override {
    if (photo_->isTaken || !isComing || camera_->isToDrawOnce()) return;
    photo_->isTaken = true;
    if (who_ && FriendList::gI().checkFriend(who_->ID)) keep(who_->ID);
    object().destroy();
  }

 private:
  void keep(int32_t id) {
    photo_->isKept = true;
    pool().run([id, image = readTarget(*camera_->target)] {
      guarded("keeping a friend's face", [&] { Res::WriteFile(fileOf(id), encodeJpeg(image)); });
    });
  }
  Ref<Mirel> who_;
  std::shared_ptr<Likeness::Photo> photo_;
  Ref<Camera> camera_;
};

ImagePtr Likeness::last() {
  if (next_ && next_->isTaken) last_ = std::move(next_);
  return last_ ? last_->face : nullptr;
}

void Likeness::remember(int32_t id) {
  if (last_) return;
  last_ = std::make_shared<Photo>();
  const auto face = std::make_shared<TexturePtr>();
  pool().run(
      [id, face] {
        guarded("reading a friend's face", [&] {
          if (const auto file = Res::ReadFile(fileOf(id)))
            *face = std::make_shared<Texture>(decodeImage(*file)), (*face)->mipmaps = true;
        });
      },
      [face, photo = last_] {
        if (*face) photo->face = MyImage::createImage(*face);
      });
}

void Likeness::forget(int32_t id) {
  if (last()) last_->isKept = false;
  Res::DeleteFile(fileOf(id));
}

ImagePtr Likeness::of(Mirel& who) {
  const ImagePtr known = last();
  // It may still wait for himself, who is hidden while a figure of him shows.
  const bool isInVain = eye_ && !eye_->isComing && !eye_->looksAt(who) && isSeen(who);
  if (isInVain) {
    eye_->object().destroy();
    eye_ = {};
  }
  const auto isWorn = [](const auto& part, int16_t worn) { return part->idPart == worn; };
  const bool isAlike = known && std::ranges::equal(who.clothes.listPart, last_->clothes, isWorn) &&
                       (last_->isKept || !FriendList::gI().checkFriend(who.ID));
  if (!eye_ && !isAlike && isSeen(who)) {
    next_ = std::make_shared<Photo>();
    eye_ = Object::make("Eye", who.headObj.get()).add<Photographer>();
    eye_->begin(who, next_);
  }
  return eye_ && eye_->isComing ? next_->face : known;
}
