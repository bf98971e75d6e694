#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Object.h"

class myReader;
namespace engine {
class Camera;
class WorldText;
}  // namespace engine

// Something of a quest that lies at a place of the real world, and its marker on the compass.
class LocationItem {
 public:
  // Below the first picture it shows a model. What can't be touched only shows the way.
  static constexpr int8_t kRemoved = -1, kModelToSee = 0, kFirstPicture = 10;
  struct Info {
    static Info read(myReader& in);
    int32_t IDitem = 0;
    int8_t typeItem = kModelToSee;
    int16_t IDimg = 0;
    std::string nameItem;
    engine::Vec2 place{0};  // latitude and longitude in degrees
  };

  // `compass`: what its marker belongs to, seen by the camera.
  LocationItem(Info info, engine::Object& compass, engine::Camera* camera);
  LocationItem(const LocationItem&) = delete;
  LocationItem& operator=(const LocationItem&) = delete;
  ~LocationItem();  // with its marker

  Info info;
  float myAngle = 0;  // from north, clockwise, -180 to 180
  float myDistance = 0;

  void loadItem();  // the marker, as far as what it shows is there
  struct View {
    float heading = 0, radius = 0, minRadius = 0;  // metres at the rim, and at the least
  };
  void update(const View& view);  // each frame

 private:
  bool isPicture() const { return info.typeItem >= kFirstPicture; }
  bool showPicture();  // whether it is there
  bool showModel();

  engine::Ref<engine::Object> itemObj_, rootObj_, model_;
  engine::Ref<engine::WorldText> textDistance_;
  bool isComplete_ = false;
};
