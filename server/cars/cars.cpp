// Cars: who sits in which, where they drive, and how they are painted.
#include "server/cars/cars.h"

#include <algorithm>
#include <map>
#include <set>

#include "client/base/maps.h"
#include "client/cars/kinds.h"
#include "client/data/tables/CarStyleTable.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "content/Built.h"
#include "content/cars/seats.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/cars/parking.h"
#include "server/characters/actions.h"
#include "server/popups.h"
#include "server/records.h"
#include "server/texts/cars.h"
#include "server/texts/characters.h"
#include "server/trade.h"

namespace server {

// Gives the first of his parts that is in cars, the set of car parts collected once when the
// feature starts. Callers take 0 as "no car".
static int16_t carOf(const Player& player, const std::set<int>& cars) {  // 0: he has none with him
  const auto car = std::ranges::find_if(player.parts, [&](int16_t part) { return cars.contains(part); });
  return car == player.parts.end() ? int16_t(0) : *car;
}

// --- Looks

struct CarLook {
  // -1 stands for a half that was never painted. A car without an entry counts as CarLook(), so
  // both ways of being unpainted compare equal in paint().
  int decal = -1;
  int32_t color = -1;
  friend bool operator==(const CarLook&, const CarLook&) = default;
};
// With defaults: a field that is absent from the JSON keeps its -1 instead of making the reading
// fail.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(CarLook, decal, color)

using CarLooks = std::map<int, CarLook>;  // of those that were painted, by their parts
static const Kept<CarLooks> looks("cars");

// Writes the first part that has an entry in looks, with decal and color. Without one it writes a
// lone 0 and nothing after it, so a reader has to look at the part before it expects the other
// two. It needs no set of cars, since paint() enters looks only under the part of a car.
void writeCar(Reply& reply, const Player& player) {
  for (const int16_t part : player.parts)
    if (const auto look = looks(player).find(part); look != looks(player).end()) {
      reply.s(part).s(look->second.decal).i(look->second.color);
      return;
    }
  reply.s(0);
}

static Reply lookOf(const Player& player) {
  Reply reply(Cmd::MIREL_CAR);
  reply.b(carKinds::Decal).i(player.id);
  writeCar(reply, player);
  return reply;
}

// A null style is how the callers say that the wish matched nothing in the table. The new look is
// stored and told only inside the function handed to trade(), so without the trade nothing
// changes. That function refers to locals of paint(), and so it must run before paint() returns.
static void paint(World& world, Player& player, const ItemPart* style, const std::set<int>& cars) {
  const int16_t car = carOf(player, cars);
  if (!style || car == 0) return refuse(player, words::cannotBePainted);
  const auto known = looks(player).find(car);
  const CarLook before = known == looks(player).end() ? CarLook() : known->second;
  CarLook look = before;
  // One style changes one half and leaves the other. A car with {-1, 5} that gets the decal with
  // ID 12 ends as {12, 5}.
  if (style->idImgDecalCar > 0)
    look.decal = style->ID;
  else
    look.color = style->idColorCar;
  // Compared before the trade, so that nobody gives a price for what he already has.
  if (look == before) return refuse(player, words::looksLikeThisAlready);
  trade(world, player, {Price::fromZero(style->moneytype, style->price[0])}, [&] {
    looks(player)[car] = look;
    world.tellAll(player, lookOf(player));
    tellAside(player, words::carHasNewLook);
    return given;
  });
}

// --- In and out

static void tell(World& world, const Player& player, bool isIn, const Player::Riding& ride) {
  // The ride is handed in because getOut() has already cleared player.riding by then. For the
  // driver the place of the car is told, for a guest his own, so both must be up to date before
  // this call.
  const bool isOwner = ride.owner == player.id;
  world.tellAll(player, Reply(Cmd::MIREL_CAR)
                            .b(carKinds::InOrOut)
                            .i(player.id)
                            .b(isIn)
                            .i(ride.owner)
                            .b(ride.seat)
                            .s(kRidingPose)
                            .s3(isOwner ? player.car.position : player.position)
                            .s(isOwner ? player.car.angle : player.angle));
}

// Whoever comes later sees it where its owner has left it.
static void tellOfParked(World& world, const Player& newcomer) {
  // An owner who sits as a guest in another car still has his own one parked, hence the comparison
  // with his own id and not with -1.
  for (const Player* const owner : world.others(newcomer))
    if (owner->car.isThere() && owner->riding.owner != owner->id)
      newcomer.send(
          Reply(Cmd::MIREL_CAR).b(carKinds::Parked).i(owner->id).s3(owner->car.position).s(owner->car.angle));
}

// Does nothing for somebody who is in no car, so the hooks below may call it for whoever walks,
// sits down or leaves. When the driver gets out, the car is parked and his guests follow, each by
// a call of his own. Such a call ends before the loop over guests, as the ride isn't in the
// guest's own car.
static void getOut(World& world, Player& player) {
  if (player.riding.owner == -1) return;
  // Cleared first, so that the loop below no longer finds the player himself among those who ride
  // with him.
  const Player::Riding ride = std::exchange(player.riding, {});
  Player::Car& car = player.car;
  if (ride.owner == player.id) car.position = freeSpot(world, player, car.position, car.angle);
  tell(world, player, false, ride);
  if (ride.owner != player.id) return;
  // Off the road no car stays behind. This must come after tell(), which still reads the car's
  // position.
  if (!isOnRoad(player, car.position)) car = {};
  for (Player* const guest : world.at(player.place))  // nobody stays without a driver
    if (guest->riding.owner == player.id) {
      guest->position = player.position;
      getOut(world, *guest);
    }
}

// Friends who tap it at the same moment all ask for the same one. 0: none.
static int freeSeat(World& world, const Player& player, int32_t driver) {
  // Seat 0 is the driver's, so guests get the lowest free number from 1 on. With four seats and
  // seat 1 taken the answer is 2; with 1 to 3 taken, or when the driver isn't found, it is 0.
  const Player* const owner = world.find(driver);
  const auto others = world.others(player);
  for (int seat = 1; owner && seat < content::seatsOfCar(owner->car.part); ++seat)
    if (std::ranges::none_of(others, [&](const Player* each) {
          return each->riding.owner == driver && each->riding.seat == seat;
        }))
      return seat;
  return 0;
}

// An empty text means that he may get in. For his own car the open air and a car among his parts
// are enough; a guest also needs a driver at the wheel, has to be near, and must have got a seat
// from freeSeat().
static Text refusal(World& world, const Player& player, const Player::Riding& wanted,
                    const std::set<int>& cars) {
  const Player* const owner = wanted.owner == player.id ? &player : world.reach(player, wanted.owner);
  if (!owner || !maps::of(player.place.room).isOpenAir || carOf(*owner, cars) == 0) return words::noCar;
  if (owner == &player) return {};
  if (owner->riding.owner != owner->id) return words::nobodyDrives;
  if (!player.isNear(owner->car.position)) return words::tooFarAway(owner->name);
  return wanted.seat == 0 ? Text(words::carIsFull) : Text();
}

// Handles both getting in and getting out. Until the refusal is past nothing of the player is
// changed, so whoever is turned away stays where and how he was.
static void useCar(World& world, Player& player, Request& in, const std::set<int>& cars) {
  const bool isIn = in.b("in");
  // Braces guarantee that owner is read before seat, in the order in which they lie in the
  // request.
  Player::Riding wanted{in.i("owner"), in.B("seat")};
  // The place that the client tells counts only when it is near the one known here; otherwise the
  // known one stays.
  const engine::Vec3 told = in.s3("position"), position = player.isNear(told) ? told : player.position;
  const int angle = in.s("angle");
  if (isIn) {
    // The seat from the request is replaced. For a guest 0 now means that the car is full, which
    // refusal() turns into words.
    wanted.seat = wanted.owner == player.id ? 0 : freeSeat(world, player, wanted.owner);
    if (const Text why = refusal(world, player, wanted, cars); !why.empty())
      return player.send(Reply(Cmd::SERVER_POPUP).t(why));
    if (wanted.owner != player.riding.owner) getOut(world, player);  // of the one before, with all guests
  }
  player.position = position;
  player.angle = angle;
  // Who gets out does so from the ride that is known here, whatever owner the request names. If it
  // is his own, the car is first put where he says it stands, and getOut() then looks for a free
  // spot from there.
  const bool isOwn = (isIn ? wanted : player.riding).owner == player.id;
  if (isOwn) player.car = {carOf(player, cars), position, angle};
  if (!isIn) return getOut(world, player);
  // The driver and his car move to the free spot together, before tell() reads the car's position.
  if (isOwn) player.position = player.car.position = freeSpot(world, player, position, angle);
  endTogether(world, player);
  player.sitting = {};
  player.loop = -1;
  player.riding = wanted;
  tell(world, player, true, wanted);
}

// What follows the kind depends on it: three angles when flying, of which only y is kept,
// otherwise one angle and a key. Flying moves the player alone, while driving moves the car and
// all who ride in it.
static void drive(World& world, Player& player, Request& in) {
  const engine::Vec3 to = in.s3("to");
  const int kind = in.b("kind");
  if (kind == carMoves::Flies) {  // it would move their cars
    player.position = to;
    player.angle = int(in.s3("angles").y);
    return;
  }
  if (player.riding.owner != player.id) return;  // he has got out on the way
  player.angle = in.s("angle");
  const int key = in.b("key");
  player.car.position = player.position = to;
  player.car.angle = player.angle;
  // Guests send no moves of their own while they ride, so their places are kept up here. The
  // others hear only of the driver.
  for (Player* const guest : world.at(player.place))
    if (guest->riding.owner == player.id) guest->position = player.position;
  world.tellOthers(player,
                   Reply(Cmd::CAR_MOVE).i(player.id).s3(player.position).b(kind).s(player.angle).b(key));
}

// The set of cars and the styles are read once and copied into the answers, since these outlive
// this function.
static const Feature cars([](World& world) {
  std::set<int> cars;
  for (const auto& part : readTable<PartTable::File>(world.content.table(TableId::Parts)).parts)
    if (part.zOrder == ItemPart::XE_HOI) cars.insert(part.ID);
  constexpr int kIn = 1;
  // Only getting in has to wait until the player is free. Getting out begins with another value
  // and always counts.
  world.countsWhenFree(Cmd::MIREL_CAR, {carKinds::InOrOut, kIn});
  world.on(Cmd::MIREL_CAR, {carKinds::InOrOut},
           [cars](World& world, Player& player, Request& in) { useCar(world, player, in, cars); });
  const auto styles = readTable<CarStyleTable::File>(world.content.table(TableId::CarStyles));
  world.on(Cmd::MIREL_CAR, {carKinds::Decal},
           [cars, all = styles.decals](World& world, Player& player, Request& in) {
             // A decal is chosen by its ID, a color further down by its position in the list.
             const auto style = std::ranges::find(all, in.s("decal"), &ItemPart::ID);
             paint(world, player, style == all.end() ? nullptr : &*style, cars);
           });
  world.on(Cmd::MIREL_CAR, {carKinds::Color},
           [cars, all = styles.colors](World& world, Player& player, Request& in) {
             // A negative number becomes a huge one as size_t, so -1 fails the comparison with the
             // size like any other number past the end, and paint() refuses.
             const size_t place = size_t(in.i("color"));
             paint(world, player, place < all.size() ? &all[place] : nullptr, cars);
           });
  world.on(Cmd::CAR_MOVE, drive);
  world.whenLeaving.push_back([&world](Player& player) { getOut(world, player); });
  // Who walks away or sits down elsewhere has left the car.
  world.whenAnswered.push_back([&world](Player& player, int8_t command) {
    // This runs after walk() or sit() has done its work, so a guest is told to get out at his new
    // place.
    if (command == Cmd::MOVE_PARK || command == Cmd::SET_ACTION) getOut(world, player);
    if (std::ranges::count(player.parts, player.car.part) == 0) player.car = {};  // he has another one now
  });
  world.whenJoining.push_back([&world](Player& player) {
    player.send(lookOf(player));  // how the own car is painted
    tellOfParked(world, player);
  });
});

}  // namespace server
