/*
 * Runs the picking from a thing of the map, from the walk there until the server hears that it is
 * done. begin() notes the place; update() waits until the own character is within reach, reports 0
 * to the server and starts the clock. From then on work() moves the bar each step and reports 1
 * when the time is over. Walking off or taking up another action ends it without a report.
 */
#include "client/things/CollectJob.h"

#include "client/characters/Mirel.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/texts/jobs.h"
#include "client/things/DynamicObject.h"
#include "client/world/GameScr.h"
#include "engine/animation/Animation.h"
#include "engine/core/Clock.h"
#include "engine/templates/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

using namespace engine;

static constexpr int64_t kSecond = 1000;

// Trees don't all look the same way, nor move together.
void CollectJob::prepare(const DynamicObject& thing) {
  const int own = thing.info.angle != -1 ? thing.info.angle : 0;
  thing.gameObj->turnInWorld(kUp, float(gameClock().random(0, 360) + own));
  // Up to a second of delay, held in playsAt_ until update() starts the clips.
  playsAt_ = gameClock().milliseconds() + gameClock().random(1, kSecond);
  if (auto* const clips = thing.gameObj->get<Animation>()) clips->stop();
}

void CollectJob::begin(Vec3 place) {
  isBegin_ = true;
  place_ = place;
}

bool CollectJob::isThere() const {
  constexpr float kReach = 2;
  const Mirel* const own = Mirel::own();
  return own && own->gameObj && glm::distance(place_, own->GetPosition()) <= kReach;
}

void CollectJob::update(const DynamicObject& thing) {
  const int64_t now = gameClock().milliseconds();
  if (playsAt_ != 0 && now >= playsAt_) {
    playsAt_ = 0;
    if (auto* const clips = thing.gameObj->get<Animation>()) clips->play();
  }
  if (isBegin_ && isThere()) {
    isBegin_ = false;
    isCollecting_ = true;
    since_ = now;
    ParkService::gI().catchDynamicObj(thing.ID, 0);
  }
  if (isCollecting_) work(thing);
}

void CollectJob::work(const DynamicObject& thing) {
  Mirel* const own = Mirel::own();
  const int16_t action = thing.info.actionInteract;
  // An action that is only queued counts as well, or the job would end before it began. since_
  // already runs meanwhile.
  if (!own || !isThere() || (own->action != action && own->nextAction != action)) return end();
  if (own->action != action) return;  // about to begin
  const int64_t done = gameClock().milliseconds() - since_, length = thing.info.time * kSecond;
  if (done < length) return showBar(done, length);
  end();
  own->CancelAction();
  ParkService::gI().catchDynamicObj(thing.ID, 1);
}

void CollectJob::showBar(int64_t done, int64_t length) {
  if (!slider_)
    slider_ = instantiate("NewUI/Prefabs/" + std::string(Canvas::pathVX) + "/SliderCollectJob",
                          Main::gI().panelPopup.get());
  if (!slider_) return;
  const Canvas& canvas = Canvas::gI();
  // Only hidden behind other screens and dialogs; the time goes on.
  slider_->setActive(GameScr::gI().IsCurrent() && !canvas.currentDialog && !canvas.currentPopup);
  slider_->need<Slider>().setValue(float(done) / float(length));
  const int64_t left = (length - done) / kSecond;
  // The dots change with the seconds left: 6 gives one, 5 three, 4 two.
  const char* const dots = left % 3 == 0 ? "." : left % 2 == 0 ? ".." : "...";
  if (const Object* const time = slider_->find("Time")) time->need<Label>().setText(MyTT::collecting + dots);
}

void CollectJob::end() {
  isBegin_ = isCollecting_ = false;
  if (slider_) slider_->destroy();
}
