#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "client/characters/Place.h"
#include "client/things/CollectJob.h"
#include "client/world/DynamicRecord.h"

class ChairObj;
class MyAsset;
class Mirel;

namespace engine {
class Animation;
class SoundSource;
}  // namespace engine

// A thing that the server has put on the map: to look at, to catch by walking into it, to fetch, to ride on
// together, or to be picked from for a while. It is there before its model is.
class DynamicObject : public SeatObject::Carrier {
 public:
  // From here on it has a menu or a job, like people of the place.
  static constexpr int32_t kFirstToUse = 1'000'000'000;

  explicit DynamicObject(DynamicRecord record);
  ~DynamicObject() override;
  static engine::Object& hold();  // all of them hang there, and what else was put on a map

  const DynamicRecord info;
  engine::Ref<engine::Object> gameObj;
  int16_t idChair = -1;     // of its seats
  bool isCatching = false;  // the server was told; it stands still until the answer
  bool isReady() const;     // it has its model, or gets none
  ChairObj* chair() const;  // none before its model has come
  CollectJob job;

  void loadModel();
  void update();  // each physics step
  void playAnim() override;
  void stopAnim();  // everybody gets off
  void move(engine::Vec3 pos);
  void setCollectItem() override;  // it flies away
  void revive();                   // and is there again
  void destroy();                  // the model: it comes anew with the next step

  // The own character, which sits on it, invites somebody beside it.
  void askInviteInteract(const Mirel& guest) const;

 private:
  void setUp();
  void place();
  void addChair();
  void addParts(engine::Object& parts);
  void prepareRide();
  void getOff(bool all);

  void updateMove();
  void setOut(engine::Vec3 to);
  void updateRide();
  void updateCollected();
  void checkHitMainChar();

  std::shared_ptr<MyAsset> modelAsset_;
  bool isError_ = false;
  std::vector<engine::Ref<engine::Animation>> listAnim_;
  engine::Ref<engine::SoundSource> au_;

  bool isMove_ = false, isMoveFromSV_ = false;
  bool isTouched_ = false;  // by the own character
  engine::Vec3 newPos_{0};
  size_t curPos_ = 0;   // in its list of points
  float timeMove_ = 0;  // seconds that it has waited
  int countUpdateY_ = 0;

  float timeAnimRun_ = 0, timePlayAnim_ = 0;  // seconds
  bool isLoopAnim_ = false;
  bool isCollectItem_ = false;
  std::optional<engine::Vec3> flyTo_;
};
