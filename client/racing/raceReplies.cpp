// What the server tells during a race.
#include "client/inventory/RewardItemInfo.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkMessageHandler.h"
#include "client/racing/RaceScr.h"
#include "client/racing/RaceWaitingRoomScr.h"
#include "client/racing/kinds.h"

using namespace engine;

namespace {

// Passes news on through the waiting room. The race is looked up when the wrapped call runs, not
// when the message arrives, and is used without a check, so one must be running by then. The news
// is held by value to outlast the reply.
void tell(std::function<void(RaceScr&)> news) {
  RaceWaitingRoomScr::gI().tell([news = std::move(news)] { news(*RaceScr::running()); });
}

struct Loaded {
  explicit Loaded(myReader& in) : player(in.ReadInt()) {}
  void apply() const {
    tell([player = player](RaceScr& race) { race.onLoaded(player); });
  }
  int32_t player;
};

// One entry for each player, after a byte with their count. The lambda copies the list, as it may
// run after this object is gone.
struct Standings {
  explicit Standings(myReader& in) : detail(in.ReadByte()) {
    for (auto& each : detail) {
      each.userID = in.ReadInt();
      each.finished = in.ReadBool();
      each.timeComplete = in.ReadLong();
      each.driftScore = in.ReadInt();
      each.boostScore = in.ReadInt();
      each.hitScore = in.ReadInt();
    }
  }
  void apply() const {
    tell([detail = detail](RaceScr& race) { race.onFinishInfo(detail); });
  }
  std::vector<RaceScr::DetailRaceInfo> detail;
};

// --- Where somebody is, and that he has finished

RewardItemInfo readReward(myReader& in) {
  RewardItemInfo reward;
  // Signed on purpose of the range check: a byte of 200 becomes -56 and is turned away below.
  reward.type = int8_t(in.ReadByte());
  // For a type out of range nothing more is read, so the next read starts right after this byte.
  if (reward.type < 0 || reward.type > RewardItemInfo::Rock) return reward;
  // Which fields follow depends on the type: those below Part have a number only, Part has an id
  // and a time, Item has all three, and the others from Part up have an id and a number.
  if (reward.type >= RewardItemInfo::Part) reward.id = in.ReadShort();
  if (reward.type != RewardItemInfo::Part) reward.numReward = in.ReadInt();
  if (reward.type == RewardItemInfo::Part || reward.type == RewardItemInfo::Item) reward.time = in.ReadInt();
  return reward;
}

// Where a player is, and his place and rewards once he has finished. Numbers come as scaled
// integers: a coordinate of 1234 is 123.4, and a distance of 1234 is 12.34.
struct State {
  explicit State(myReader& in) : player(in.ReadInt()), checkPoint(in.ReadByte()), lap(in.ReadByte()) {
    position = in.ReadInt3() / 10.f;
    angles = in.ReadInt3();
    velocity = in.ReadInt3() / 1000.f;
    distance = float(in.ReadInt()) / 100;
    if (in.available() > 0) skipUnused(in);
    // The tail is optional: a message that ends here, or says false, leaves place at 0.
    if (in.available() == 0 || !in.ReadBool()) return;
    place = in.ReadByte();
    // Zero already means that he is still driving, so a finish with it would be lost in apply().
    if (place == 0) throw std::runtime_error("a finish without a place");
    for (int left = in.ReadByte(); left > 0; --left) rewards.push_back(readReward(in));
  }
  // The entries have to be read though nothing keeps them, since the finish flag comes after. Each
  // is an int and a flag, with a long only if the flag is set.
  static void skipUnused(myReader& in) {
    for (int left = in.ReadByte(); left > 0; --left) {
      in.ReadInt();
      if (in.ReadBool()) in.ReadLong();
    }
  }
  void apply() const {
    RaceScr* const race = RaceScr::running();
    // Without a race here, the waiting room shows that this player is racing.
    if (!race) return RaceWaitingRoomScr::gI().showRacing(player);
    const Ref<RaceCarObj> car = race->heard(player);
    if (!car) return;
    // The own car is not moved by what the server says of it, but its finish below still counts.
    if (!car->isMe) {
      car->checkPoint = checkPoint;
      car->lap = lap;
      car->raceDis = distance;
      car->SetMove(position, angles, velocity);
    }
    if (place > 0) race->setRewardRace(player, place, rewards);
  }
  int32_t player;
  uint8_t checkPoint, lap;
  Vec3 position{0}, angles{0}, velocity{0};
  float distance;
  int place = 0;  // 0: still on his way
  std::vector<RewardItemInfo> rewards;
};

// --- 86

struct CountDown {
  explicit CountDown(myReader& in) : seconds(in.ReadByte()) {}
  void apply() const {
    tell([seconds = seconds](RaceScr& race) { race.SetTimeWait(float(seconds)); });
  }
  int seconds;
};

struct Ended {
  // The text is read and dropped.
  explicit Ended(myReader& in) { in.ReadUTF(); }
  void apply() const { tell(&RaceScr::End); }
};

// Looks the room up without making it; the rows below are taken only while the player is in it.
bool isInRaceRoom() {
  const auto* const room = singleIfMade<RaceWaitingRoomScr>();
  return room && room->isThere();
}

using Cmd = Cmd_Message;
const ParkMessageHandler::Rows rows{{Cmd::LOADED_DANCE, reads<Loaded>, isInRaceRoom},
                                    {Cmd::STATE_DANCE, reads<State>, isInRaceRoom},
                                    {Cmd::FINISH_INFO, reads<Standings>, isInRaceRoom}};
// These rows have no such condition of their own. Kind 1 is also named Ready, but what arrives
// with it is read as the countdown.
const GlobalMessageHandler::Rows others{// A car is ready: all are, as soon as they stand there.
                                        {Cmd::RACE_SCR, raceKinds::Standing, [](Message&) {}},
                                        {Cmd::RACE_SCR, raceKinds::CountDown, reads<CountDown>},
                                        {Cmd::RACE_SCR, raceKinds::Left, reads<Ended>}};

}  // namespace
