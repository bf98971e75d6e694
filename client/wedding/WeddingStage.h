#pragma once
#include <memory>
#include <vector>

#include "client/wedding/WeddingInfo.h"

class MyAsset;
class Mirel;

namespace engine {
class SoundSource;
}

// What a ceremony brings into the hall: the rig with its cameras, the music, and things that appear. All of
// it may come late or never, and the ceremony goes on without. In the end nothing of it is left, and the
// world's camera hangs on nothing.
class WeddingStage {
 public:
  explicit WeddingStage(const WeddingScript& script);
  ~WeddingStage();

  bool loadCamWedding();        // false: it has to be asked again
  float timeCameraEnd() const;  // seconds of the rig's clip; 0: there is none
  void update(const Mirel* groom);

  void showCameras(const WeddingInfo& step);
  void takeCamera(int16_t id);
  void playMusic(int16_t id);

  void showItems(const WeddingInfo& step);
  void playItem(const WeddingInfo& step, size_t index);
  void clearItems();
  bool hasItemNear(engine::Vec3 place, float near) const;

 private:
  using AssetPtr = std::shared_ptr<MyAsset>;
  engine::Object* make(const WeddingItemMap& item) const;

  AssetPtr camera_, music_;
  std::vector<AssetPtr> models_;  // on their way before their time comes
  engine::Ref<engine::Object> cameraWeddingObj_, musicWeddingObj_;
  bool isOnGroom_ = false;
  int16_t angle_ = 0;  // of the rig
  engine::Ref<engine::SoundSource> curAudioSource_;
  int16_t curMusicWedding_ = 0;
  std::vector<engine::Ref<engine::Object>> items_;  // in the order of the step
  std::vector<int32_t> moving_;                     // things of the map that play
};
