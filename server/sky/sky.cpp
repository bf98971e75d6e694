// The time of day is the same for all: each client's clock is set anew with every full minute.
#include "client/net/Cmd_Message.h"
#include "client/sky/kinds.h"
#include "server/Feature.h"
#include "server/World.h"

namespace server {

namespace {

class Sky {
 public:
  explicit Sky(World& world) : world_(world) { waitForMinute(); }

  void tell(Player& player) const {
    player.send(Reply(Cmd::CUSTOM_FUNCTION).b(functionKinds::Sky).b(kind_).i(value_));
  }

  void set(int kind, int32_t value) {
    if (kind == skyKinds::DayLength || kind == skyKinds::Fixed) kind_ = kind, value_ = value;
    for (Player* each : world_.connected())
      each->send(Reply(Cmd::CUSTOM_FUNCTION).b(functionKinds::Sky).b(kind).i(value));
  }

 private:
  void waitForMinute() {
    const int second = world_.network.clock.utcTime().tm_sec;
    world_.network.after((60 - second) * 1000, [this] {
      if (kind_ == skyKinds::DayLength)  // it would end a fixed one
        for (Player* each : world_.connected())
          if (each->place != Place()) tell(*each);
      waitForMinute();
    });
  }

  World& world_;
  int kind_ = skyKinds::DayLength;
  int32_t value_ = 60;  // a day of 24 minutes
};

const Feature sky([](World& world) {
  const auto sky = std::make_shared<Sky>(world);
  // What came right after the login came before there was a sky.
  world.whenJoining.push_back([sky](Player& player) { sky->tell(player); });
  world.on(Cmd::CUSTOM_FUNCTION, [sky](Player& player, Request& in) {
    if (in.b("kind") == functionKinds::Sky) sky->tell(player);
  });
  world.console("sky",
                "0 LENGTH (of the day, 1 to 60: 24 minutes) or 1 POSITION (it stays so; 0 day, 2 night)",
                [sky](engine::Arguments& in) {
                  const int kind = int(in.number());
                  sky->set(kind, int32_t(in.number()));
                  return "from now on";
                });
});

}  // namespace

}  // namespace server
