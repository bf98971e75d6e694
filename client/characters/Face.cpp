/*
 * Moves shape weights a little in each physics step, so that one expression rises while another
 * fades. changeFace sets the face at rest and playFaceAni lays another over it for a time; both go
 * through show, which hands a former expression to fadeOut. updateFace drives this and ends an
 * expression when its time is up. Talking has a weight of its own and runs beside the expressions.
 */
#include "client/characters/Face.h"

#include <algorithm>

#include "client/characters/closeHand.h"
#include "client/data/GameData.h"
#include "client/data/MyImage.h"
#include "client/data/tables/IconTables.h"
#include "client/media/SeftfieScr.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/render/SkinnedRenderer.h"

using namespace engine;

// Weights change so much in a physics step.
static constexpr float kFade = 20, kMouth = 15, kFull = 100;
// Seconds.
static constexpr float kBlink = 0.3f, kExpression = 7, kOnPicture = 15, kRestFrom = 5, kRestTo = 10;

// Starts afresh on the new mesh. A resting face beyond its shapes falls back to the default, as it
// does without a mesh, where the count is 0.
void Face::wear(Object& head) {
  face_ = head.getFirstBelow<SkinnedRenderer>();
  if (mainFace_ >= blendshapeCount()) mainFace_ = Type_faceDefault;
  currentTypeFace_ = mainFace_;
  stopBlendShapeType_ = -1;
  curWeight_ = curWeightChat_ = 0;
  isPlayFaceAni_ = false;
}

// Counts the shapes before kGrip, so that neither it nor what follows passes as a face. With kGrip
// at index 12, types 0 to 11 are valid; without it all shapes count.
int Face::blendshapeCount() const {
  if (!face_ || !face_->mesh()) return 0;
  const auto& shapes = face_->mesh()->shapes;
  return int(std::ranges::find(shapes, kGrip, &Mesh::Shape::name) - shapes.begin());
}

float Face::weight(int type) const { return face_ ? face_->shapeWeight(type) : 0; }

void Face::changeBlendShapeFace(int type, float weight) {
  if (face_) face_->setShapeWeight(type, weight);
}

void Face::changeFace(int16_t type, int16_t IDtexture) {
  if (!face_) {
    early_ = {type, IDtexture};
    return;
  }
  if (IDtexture > 0) texture_ = IDtexture;
  paint();
  if (type < 0 || type >= blendshapeCount() || type == mainFace_) return;
  mainFace_ = type;
  show(type);
}

void Face::paint() {
  if (texture_ <= 0 || !face_) return;
  const auto info = GameData::gI().icons->getTextureFaceInfo(texture_);
  const ImagePtr image = info ? info->image() : nullptr;
  // texture_ stays set, so updateFace tries again in the next step. A texture without an entry
  // falls through and is given up.
  if (info && !image) return;  // on its way
  if (image && face_->material()) face_->material()->set("_MainTex", image->texture);
  texture_ = 0;
}

void Face::playFaceAni(int type) {
  if (type >= 0 && type < blendshapeCount() && type != mainFace_) show(type);
}

// There is room for one fading shape, so an older one still fading is cut to 0 at once. The
// resting face is not handed over here: updateFace lowers it while another is shown.
void Face::show(int type) {
  if (stopBlendShapeType_ != currentTypeFace_) changeBlendShapeFace(stopBlendShapeType_, 0);
  if (currentTypeFace_ != mainFace_) stopBlendShapeType_ = currentTypeFace_;
  // Otherwise fadeOut would pull down the very shape that fadeIn raises.
  if (stopBlendShapeType_ == type) stopBlendShapeType_ = -1;
  curWeight_ = 0;
  changeBlendShapeFace(type, 0);
  currentTypeFace_ = type;
  isPlayFaceAni_ = true;
  timePlayAniFace_ = 0;
}

void Face::stopFaceAni() {
  isPlayFaceAni_ = false;
  timePlayAniFace_ = 0;
  // The resting face has just risen itself; with the flag off, rest takes over from here.
  if (currentTypeFace_ == mainFace_) return;
  if (stopBlendShapeType_ != currentTypeFace_) changeBlendShapeFace(stopBlendShapeType_, 0);
  stopBlendShapeType_ = currentTypeFace_;
  curWeight_ = 0;
  changeBlendShapeFace(mainFace_, 0);
  currentTypeFace_ = mainFace_;
}

void Face::updateFace() {
  if (!face_) return;
  if (const auto told = std::exchange(early_, {})) changeFace(told->type, told->texture);
  paint();
  talk();
  timePlayAniFace_ += kStepSeconds;
  if (currentTypeFace_ != mainFace_)
    changeBlendShapeFace(mainFace_, std::max(weight(mainFace_) - kFade, 0.f));
  else if (!isPlayFaceAni_)
    rest();
  fadeOut();
  fadeIn();
  const float length = currentTypeFace_ == Type_faceCloseEye ? kBlink
                       : SeftfieScr::isSeftfie()             ? kOnPicture
                                                             : kExpression;
  if (isPlayFaceAni_ && timePlayAniFace_ >= length) stopFaceAni();
}

void Face::talk() {
  if (chat > 0) {
    chat -= kStepSeconds;
    curWeightChat_ += isMouthClosing_ ? -kMouth : kMouth;
    // The weight swings in steps of 15: from 90 it reaches 105, is put back to 90 and falls from
    // then on.
    if (curWeightChat_ > kFull) {
      isMouthClosing_ = true;
      curWeightChat_ -= kMouth;
    } else if (curWeightChat_ < 0) {
      isMouthClosing_ = false;
    }
  } else if (curWeightChat_ > 0) {
    curWeightChat_ -= kMouth;
  } else {
    return;
  }
  changeBlendShapeFace(Type_faceTalk, curWeightChat_);
}

void Face::rest() {
  curWeight_ = std::min(curWeight_ + kFade, kFull);
  changeBlendShapeFace(mainFace_, curWeight_);
  if (timeRandCloseEyes_ == 0) timeRandCloseEyes_ = gameClock().random(kRestFrom, kRestTo);
  // timePlayAniFace_ counts the pause here. stopFaceAni sets it to 0 after the blink, so the next
  // 5 to 10 seconds begin with open eyes.
  if (timePlayAniFace_ < timeRandCloseEyes_) return;
  timePlayAniFace_ = 0;
  timeRandCloseEyes_ = gameClock().random(kRestFrom, kRestTo);
  playFaceAni(Type_faceCloseEye);
}

void Face::fadeOut() {
  if (stopBlendShapeType_ == -1) return;
  const float left = weight(stopBlendShapeType_) - kFade;
  changeBlendShapeFace(stopBlendShapeType_, std::max(left, 0.f));
  if (left <= 0) stopBlendShapeType_ = -1;
}

void Face::fadeIn() {
  if (!isPlayFaceAni_ || curWeight_ >= kFull) return;
  curWeight_ = std::min(curWeight_ + kFade, kFull);
  changeBlendShapeFace(currentTypeFace_, curWeight_);
}
