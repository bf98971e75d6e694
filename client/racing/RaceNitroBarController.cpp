#include "engine/core/Object.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Picture.h"

using namespace engine;

// A light that runs along a bar, where its filling ends. It draws a flat roof: highest in the middle.
class RaceNitroBarController : public Behaviour {
 public:
  Ref<Object> flashPoint;

  void started() override {
    fillBarImage_ = object().need<Picture>();
    nitroBarWidth_ = object().rect()->width() - 4;
    nitroBarHeight_ = (object().rect()->height() - 12) / 2;
  }
  void frame() override {
    const float percent = fillBarImage_->fill();
    const float y = percent <= 0.5f ? 2 * nitroBarHeight_ * percent - nitroBarHeight_
                                    : -2 * nitroBarHeight_ * (percent - 0.5f);
    flashPoint->setLocalPosition({nitroBarWidth_ * (percent - 0.5f), y, 0});
  }

 private:
  Ref<Picture> fillBarImage_;
  float nitroBarWidth_ = 0, nitroBarHeight_ = 0;
};

static const Registered<RaceNitroBarController> registered(
    "RaceNitroBarController", {field("flashPoint", &RaceNitroBarController::flashPoint)}, {"Picture"});
