// The ceremony, step by step. The altar is the place before the arch; both face the hall with an angle of 0.
#include "server/wedding/ceremony.h"

#include <array>
#include <cmath>
#include <vector>

#include "client/net/Cmd_Message.h"
#include "client/wedding/kinds.h"
#include "content/tables/modelIds.h"
#include "server/characters/actionIds.h"
#include "server/texts/wedding.h"

using engine::Vec3;

namespace server {

namespace {

// Turns a couple and a first step into one Reply that scripts the rest of the ceremony. stepsOf()
// builds the whole list anew for each call, ceremonyOf() adapts the first step to be sent for
// whoever joins there, and write() appends the steps one after the other, with guestsOf() giving
// the places of the guests. Nothing is kept between calls: how far the ceremony has come is known
// to the caller, who passes it as firstStep.
constexpr int kAlone = -1;
constexpr int kFromAltar = 1, kNear = 2, kWide = 3;  // cameras
constexpr int kWalkingMusic = 1, kJoyfulMusic = 2;

struct Partner {
  int action = kStand, angle = 0;
  Vec3 from{0}, to{0};
  // In both walks only the groom has a target and a speed; the bride keeps 0, and .together holds
  // what joins them.
  int speed = 0;
};
struct Line {
  int32_t speaker;
  int tenths, face;
  Text text;
};
struct Item {
  int model, tenths;
  Vec3 position;
};
// stepsOf() sets these fields by name, and C++ wants them in the order of this declaration:
// whoever moves a field here has to move it there.
struct Step {
  int cut = 0, seconds = 0;
  Partner groom = {}, bride = {};
  int together = kAlone;
  std::vector<int> cameras = {};
  int music = 0;
  std::vector<Line> lines = {};
  std::vector<Item> items = {};
  std::vector<int> guests = {};  // actions
  enum class Where { AsTheyAre, Seated, AroundAltar } where = Where::AsTheyAre;
};

// Beside each other they stand 14 apart, at x -7 and 7, where begin() in weddings.cpp puts them
// too; one before the other they are 10 apart, at z -97 and -87.
constexpr Vec3 kLeft = kAltar + Vec3(-7, 0, 0), kRight = kAltar + Vec3(7, 0, 0),
               kBehind = kAltar - Vec3(0, 0, 5), kBefore = kAltar + Vec3(0, 0, 5), kDoor{-5, 0, 150};

// The place in this list is the number of the step. One put in between shifts all after it, and
// kOver in weddings.cpp has to stay beyond the last.
std::vector<Step> stepsOf(const Couple& couple) {
  constexpr int kNoCut = -1, kSlowly = 7;
  constexpr int32_t kMaster = kMasterOfCeremonies;
  // Shared by the vows and the rings, so that the couple stands the same in both and the second
  // can go on without a cut.
  const Partner takesHands{kHoldHands, 0, kBehind}, givesHands{kHoldHands, 180, kBefore};
  return {
      {.seconds = 4,
       .groom = {kStand, 180, kDoor, kAltar + Vec3(-5, 0, 8), kSlowly},
       .bride = {kStand, 180, kDoor},
       .together = kArmInArm,
       .cameras = {kFromAltar, kWide},
       .music = kWalkingMusic,
       .lines = {{kMaster, 15, kSmile, words::hereTheyCome(couple.names)}}},
      {.seconds = 3,
       .groom = {kStand, 50, kLeft},  // half to each other, half to the guests
       .bride = {kStand, 310, kRight},
       .cameras = {kNear, kWide},
       .lines = {{kMaster, 10, kSmile, words::dearGuests},
                 {kMaster, 50, 0, words::umbrellaAndRain},
                 {kMaster, 90, kSmile, words::shareBoth}}},
      {.seconds = 3,
       .groom = takesHands,
       .bride = givesHands,
       .together = kHoldHands,
       .cameras = {kNear, kWide},
       .lines = {{couple.groom, 10, kSmile, words::yesIDo},
                 {couple.bride, 40, kSmile, words::yesWithAllMyHeart}}},
      {.cut = kNoCut,
       .seconds = 6,
       .groom = takesHands,
       .bride = givesHands,
       .together = kHoldHands,
       .cameras = {kNear},
       .lines = {{kMaster, 5, kSmile, words::takeTheseRings}, {kMaster, 45, kInLove, words::youMayKiss}},
       .items = {{content::kWeddingRings, 10, kAltar + Vec3(0, 34, 0)}}},
      {.seconds = 3,  // shorter than the clip, after which they would stand one before the other
       .groom = {kKiss, 0, kBehind},
       .bride = {kKiss, 180, kBefore},
       .together = kKiss,
       .cameras = {kNear}},
      {.seconds = 6,
       .groom = {kWave, 0, kLeft},
       .bride = {kCheer, 0, kRight},
       .cameras = {kWide, kNear},
       .music = kJoyfulMusic,
       .lines = {{couple.bride, 10, kSmile, words::catchTheFlowers}},
       .items = {{content::kWeddingPetals, 0, kAltar + Vec3(0, 62, 0)}},
       .guests = {kCheer, kWave},
       .where = Step::Where::AroundAltar},
      {.seconds = 5,
       .groom = {kWave, 0, kLeft},
       .bride = {kWave, 0, kRight},
       .cameras = {kNear, kWide},
       .lines = {{kMaster, 5, kSmile, words::applauseFor(couple.names)}},
       .guests = {kClap}},
      {.seconds = 3,
       .groom = {kStand, 0, kLeft, kAltar + Vec3(-5, 0, 30), kSlowly},
       .bride = {kStand, 0, kLeft},
       .together = kArmInArm,
       .cameras = {kWide},
       .lines = {{kMaster, 5, kSmile, words::letUsDance}},
       .guests = {kClap, kCheer}},
  };
}

void writeAll(Reply& reply, const std::vector<int>& all) {
  reply.b(int(all.size()));
  for (int each : all) reply.s(each);
}

// --- Where the guests are

struct Guest {
  int32_t id;
  int action, angle;
  Vec3 at{0};  // zero: as it is
};

}  // namespace

// Those beside the aisle first.
Vec3 placeOnBench(int number) {
  constexpr int kInBench = 2, kInRow = 4 * kInBench;
  constexpr std::array kBenches{-62.f, 62.f, -96.f, 96.f};
  constexpr float kFirstRow = 43, kBetween = 34, kApart = 6.2f;
  // Seat 0 is at x -62 - 6.2 = -68.2 and z 43, seat 1 on the same bench at -55.8. Seat 8 begins
  // the next row, at z 77, and seat 23, the last of the hall, is at x 102.2 and z 111.
  const int place = number % kInRow;
  const float side = place % kInBench == 0 ? -kApart : kApart;
  return {kBenches[size_t(place / kInBench)] + side, 0, kFirstRow + kBetween * float(number / kInRow)};
}

namespace {

// To both sides, so that all see the couple.
Guest aroundAltar(int32_t id, int number) {
  constexpr int kInRing = 10, kFirst = 50, kBetween = 19;
  constexpr float kNear = 44, kRings = 15;
  // Even numbers go to one side, odd ones to the other: 0 and 1 stand at 50 and -50 degrees, 2 and
  // 3 at 69 and -69, 8 and 9 at 126 and -126. Number 10 is at 50 again, but 59 away instead of 44.
  const int angle = (number % 2 == 0 ? 1 : -1) * (kFirst + kBetween * (number % kInRing / 2));
  const float yaw = glm::radians(float(angle)), away = kNear + kRings * float(number / kInRing);
  // Half a turn on from where they stand, they look back at the altar: 50 gives 230, -50 gives
  // 130.
  return {id, kCheer, (angle + 180) % 360, kAltar + away * Vec3(std::sin(yaw), 0, std::cos(yaw))};
}

std::vector<Guest> guestsOf(const Step& step, const Couple& couple) {
  constexpr Vec3 kAtPiano{96, 0, -52};
  std::vector<Guest> all;
  // This assignment replaces the whole list, so it comes before any guest is added.
  if (!step.guests.empty())  // these two stay at their work
    all = {{kMasterOfCeremonies, kClap, kMasterLooks, kMasterStands}, {kPianist, kSit, 180, kAtPiano}};
  for (int i = 0; i < int(couple.guests.size()); ++i) {
    const int32_t id = couple.guests[size_t(i)];
    // The index is the seat number that begin() has given in weddings.cpp. Guests beyond the last
    // seat are left out here, but not around the altar, where rings are added as needed.
    if (step.where == Step::Where::Seated && i < kSeatsInHall)
      all.push_back({id, kSit, kToAltar, placeOnBench(i)});
    if (step.where == Step::Where::AroundAltar) all.push_back(aroundAltar(id, i));
  }
  return all;
}

// The calls follow the layout of the message, so their order counts, and each list has its length
// in front. The number is that in the whole list, also when the script starts later.
void write(Reply& reply, const Step& step, int number, const Couple& couple) {
  constexpr int kAsItIs = 0, kNowhere = 0, kNoCorners = 0;
  reply.s(number).b(step.cut).b(0).b(0).s(step.seconds);
  reply.s(step.groom.action).s(step.bride.action).s(step.groom.angle).s(step.bride.angle);
  reply.s3(step.groom.from).s3(step.bride.from).s3(step.groom.to).s3(step.bride.to);
  reply.s(step.groom.speed).s(step.bride.speed).s(step.together);
  writeAll(reply, step.cameras);
  reply.s(step.music).s(kAsItIs).s3(kAltar).b(int(step.lines.size()));
  for (const Line& each : step.lines) reply.i(each.speaker).s(each.tenths).s(each.face).t(each.text);
  reply.b(int(step.items.size()));
  for (const Item& each : step.items) reply.i(kNowhere).s(each.model).s(0).s3(each.position).s(each.tenths);
  reply.z(true).z(true);
  writeAll(reply, step.guests);
  const auto guests = guestsOf(step, couple);
  reply.b(kNoCorners).b(int(guests.size()));
  for (const Guest& each : guests) reply.i(each.id).s(each.action).s(each.angle).s3(each.at);
}

}  // namespace

Reply ceremonyOf(const Couple& couple, int firstStep) {
  auto steps = stepsOf(couple);
  // With the last step, 7, already playing, firstStep is 8 and nothing is left; a larger one must
  // not give a negative count. Then the reply has its head and no steps.
  const int left = std::max(int(steps.size()) - firstStep, 0);
  if (left > 0) {  // whoever comes late finds the others in their seats, and hears the same music
    Step& first = steps[size_t(firstStep)];
    // A step that has actions for guests keeps its own arrangement: whoever comes in as they stand
    // around the altar must not see them on the benches.
    if (first.guests.empty()) first.where = Step::Where::Seated;
    // Goes back to the last step that changed the music. From step 3 it passes 2 and 1, which have
    // 0, and takes kWalkingMusic from step 0; from step 6 it finds kJoyfulMusic in step 5.
    for (int i = firstStep; first.music == 0 && i > 0; --i) first.music = steps[size_t(i - 1)].music;
  }
  Reply reply(Cmd::WEDDING);
  reply.b(weddingKinds::Ceremony)
      .i(couple.groom)
      .i(couple.bride)
      .s(content::kWeddingRig)
      .s(content::kWeddingMusic)
      .i(kMasterOfCeremonies);
  reply.b(1).i(kPianist).i(kPianoOfHall).b(left);
  for (int i = firstStep; i < int(steps.size()); ++i) write(reply, steps[size_t(i)], i, couple);
  return reply;
}

}  // namespace server
