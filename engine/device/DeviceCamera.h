#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/device/Service.h"
#include "engine/resources/Texture.h"

namespace engine {

class Task;

// The live picture of one lens.
class CameraFeed : public std::enable_shared_from_this<CameraFeed> {
 public:
  CameraFeed(bool front, int width, int height);

  const TexturePtr& texture() const { return texture_; }
  void play();
  void pause() { ++turn_, playing_ = false; }
  void stop() { pause(); }
  bool playing() const { return playing_; }
  int rotation() const;  // how far the picture is turned: 0, 90, 180 or 270

 private:
  static Task film(std::weak_ptr<CameraFeed> feed, int turn);

  TexturePtr texture_;
  bool front_, playing_ = false;
  int turn_ = 0;
};

// The phone's lenses. Here they show two photographs of a park, in which petals fly.
class DeviceCamera : public Service {
 public:
  struct Lens {
    std::string name;
    bool front;
  };
  const std::vector<Lens>& lenses() const { return lenses_; }
  std::shared_ptr<CameraFeed> open(const Lens& lens, int width, int height);
  int rotation() const { return rotation_; }

  void prepare(const std::string& answer) override;  // "back", "front", "both", "none", or "rotation 180"

 private:
  std::vector<Lens> lenses_{{"Back", false}, {"Front", true}};
  int rotation_ = 0;
};

inline DeviceCamera& deviceCamera() { return single<DeviceCamera>(); }

}  // namespace engine
