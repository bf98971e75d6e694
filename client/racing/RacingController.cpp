/*
 * Turns CAR_MOVE messages into moves of the remote cars, and shows the own car's numbers in two
 * labels on each step. A slot of remoteCars stays empty until the first message for its index,
 * which fills it with a copy of the scene's remoteCar. Both halves work alone: step() needs only
 * car, and OnMessage() only remoteCar.
 */
#include "client/racing/RacingController.h"

#include <cstdio>

#include "client/net/Cmd_Message.h"
#include "client/net/Message.h"
#include "engine/core/Singles.h"
#include "engine/templates/Reader.h"
#include "engine/templates/Template.h"
#include "engine/ui/Label.h"

using namespace engine;

static const Registered<RacingController> registered("RacingController",
                                                     {field("txtSpeed", &RacingController::txtSpeed),
                                                      field("txtDis", &RacingController::txtDis)});

namespace {

struct Kept {
  Ref<RacingController> it;
};

}  // namespace

RacingController& RacingController::gI() {
  // created() puts the scene's instance here; an object is made only while there is none.
  auto& kept = single<Kept>().it;
  return kept ? *kept : Object::make("RacingController").add<RacingController>();
}

void RacingController::created() { single<Kept>().it = *this; }

void RacingController::OnMessage(Message& message) {
  constexpr float kTenths = 10, kThousandths = 1000;
  if (message.command != Cmd_Message::CAR_MOVE) return;
  // The whole message is read before the id is judged, so one that is too short throws even for
  // the own id.
  const uint8_t id = message.r.ReadByte();
  const Vec3 position = message.r.ReadInt3() / kTenths, angles = message.r.ReadShort3(),
             velocity = message.r.ReadShort3() / kThousandths;
  // Six slots take the ids 0 to 5.
  if (id == carId || id >= remoteCars.size()) return;
  Ref<RaceCarObj>& told = remoteCars[id];
  if (!told && remoteCar) {
    told = RaceCarObj::make(copy(*remoteCar), 0);
    told->isBeginRace = true;
  }
  if (told) told->SetMove(position, angles, velocity);
}

void RacingController::step() {
  constexpr float kPerHour = 3.6f;
  if (!car) return;
  const auto show = [](const Ref<Label>& label, const char* format, auto... numbers) {
    char text[64];
    std::snprintf(text, sizeof text, format, numbers...);
    if (label) label->setText(text);
  };
  // A velocity of length 10 shows as 36 km/h.
  show(txtSpeed, "Speed: %.0f km/h", double(glm::length(car->velocity) * kPerHour));
  show(txtDis, "D: %.0f m - Lap: %d - Rank: %d", double(car->raceDis / RaceCarObj::SCALE), car->lap,
       car->rank);
}
