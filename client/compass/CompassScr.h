#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "client/compass/LocationItem.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class Camera;
}

// A quest in the real city: where its things lie, seen from where the player stands and looks. The server
// brings, moves and takes them.
class CompassScr : public MyScreen {
 public:
  static CompassScr& gI() { return engine::single<CompassScr>(); }
  CompassScr();

  struct Quest {
    int16_t IDQuest = 0;
    int8_t stepQuest = 0;
    bool paintArrow = false;  // it shows the way to the chosen thing
    float Radius = 0, minRadius = 0;
  };
  void Open(const Quest& quest, const std::vector<LocationItem::Info>& items);
  void onItems(const std::vector<LocationItem::Info>& items);
  void close();
  void clearAndClose();  // the player gives up

  void updateFunction() override;
  void updateKey() override;
  bool goBack() override;
  void InitUI() override {}  // the display of the world is hidden
  void OnShow() override;
  void FadeOut() override;

 private:
  LocationItem* find(int32_t id);
  void add(const LocationItem::Info& info);
  void makeView();
  void turnHeading();
  void turnMarkers();
  void touch(engine::Vec2 pixel);

  Quest quest_;
  std::vector<std::unique_ptr<LocationItem>> listLocationItem_;
  int32_t curLocationItem_ = 0;  // the chosen one; 0: none
  float curCompassHeading_ = 0;  // degrees, following the device softly
  int angleSearchRadar_ = 0;
  float timeUpdate_ = 0;  // seconds since the last report
  Borrowed camera_;       // anew whenever this shows

  engine::Ref<engine::Object> view_;                               // all that it shows
  engine::Ref<engine::Object> objArrow0_, objArrow1_, objArrow2_;  // north, the sweep, the way
  engine::Ref<engine::Camera> cameraCompass_;

 public:  // bound from the template
  MyButton btnBack, btnChangeType;
};
