#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Object.h"
#include "engine/ui/Area.h"

namespace engine {
class Camera;
class SpriteRenderer;
class WorldText;
}  // namespace engine
class Mirel;
class MyAsset;

// The name over a head with its badges: the clan's with the rank above it on the left, a ring on the right,
// VIP on top. It follows a bone and faces whoever looks.
class NameScript : public engine::Behaviour {
 public:
  static constexpr int8_t kPet = 3;

  void LoadImg(const Mirel& mir);  // its name and badges
  void SetName(std::string st);
  void setRoof(float high) { roof_ = high, seat_ = rootObj->parent(); }  // of what it sits in, there
  void late() override;
  float overHip() const;                                // so high it stands, above what is worn on the head
  float top() const;                                    // in the world, with some air above the letters
  static NameScript* of(const engine::Object& hip);     // none: it has no name
  engine::Area place(const engine::Camera& eye) const;  // of its letters, in pixels
  bool givesWay = false;                                // to another name, in this frame

  int8_t type = 0;                      // kPet: a pet's; else the gender
  int8_t highText = 0;                  // above the bone
  engine::Ref<engine::Object> rootObj;  // the model

  // --- Set in the template
  engine::Ref<engine::WorldText> txtName;
  float raise = 0;  // more height, for models with large heads

  std::shared_ptr<MyAsset> imgClan, imgRank, imgRing, imgVip;  // none: no such badge

 private:
  void Setup();
  void fitName();
  void arrange();
  void follow();
  void measureHats();
  void makeRoom(const engine::Camera& eye);
  float overRoof() const;

  std::string myName_ = "unname";
  float letters_ = 0;                                    // their height in a short name
  engine::Ref<engine::Object> boneTrans_, head_, last_;  // what was put on the head last
  size_t onHead_ = 0;
  float hats_ = 0;  // so far above the hip they reach
  float roof_ = 0;
  engine::Ref<engine::Object> seat_;
  engine::Ref<engine::SpriteRenderer> iconClan_, iconRank_, iconRing_, iconVip_;
  engine::Vec3 lastPos_{0};
  bool isUpdIconName_ = false;  // waits for its pictures
};
