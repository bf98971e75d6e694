/*
 * Reads what the server tells of a player and builds the character from it. The constructor takes
 * the common part, and the two static readers add ride and motion in the order of their message.
 * make() then creates the character, and takeSeat puts it into a vehicle as a separate step.
 */
#include "client/world/PlayerJoin.h"

#include <algorithm>

#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/shell/Canvas.h"

// Newer clients are told how somebody walks.
static bool knowsMotion() {
  constexpr int kLastWithout = 212;
  // The digits are joined into one number: "2.1.3" gives 213, which is above 212. A version
  // without digits would make stoi throw.
  std::string digits = Canvas::gI().version;
  std::erase(digits, '.');
  return std::stoi(digits) > kLastWithout;
}

PlayerJoin::PlayerJoin(myReader& in) : ID(in.ReadInt()), name(in.ReadUTF()), parts_(WornPart::readList(in)) {
  car_ = CarInfo::read(in);
  record.position = in.ReadShort3();
  standAction = in.ReadShort();
  lookAngle = in.ReadShort();
  gender_ = in.ReadSByte();
  for (int16_t* each :
       {&record.idClan, &record.idImgClan, &record.idImgRank, &record.idImgRing, &record.idImgVip})
    *each = in.ReadShort();
  // The two colours may be missing at the end of the data; the record then keeps its defaults.
  if (in.available() == 0) return;
  record.nameColor = in.ReadInt();
  record.chatColor = in.ReadInt();
}

void PlayerJoin::readMotion(myReader& in) {
  motion_.isOwn = in.ReadSByte() != 0;
  if (!motion_.isOwn) return;
  motion_.move = in.ReadShort();
  motion_.stand = in.ReadShort();
  motion_.speed = in.ReadShort();
}

void PlayerJoin::readRide(myReader& in) {
  if (in.ReadSByte() != 1) return;
  ride_.owner = in.ReadInt();
  ride_.seat = in.ReadByte();
  ride_.action = in.ReadShort();
}

// Here the ride comes before the motion, in readJoining after it; swapping them would misread the
// bytes.
PlayerJoin PlayerJoin::readInRoom(myReader& in) {
  PlayerJoin player(in);
  player.readRide(in);
  if (knowsMotion()) player.readMotion(in);
  return player;
}

PlayerJoin PlayerJoin::readJoining(myReader& in) {
  PlayerJoin player(in);
  if (in.available() > 0 && knowsMotion()) player.readMotion(in);
  if (in.available() > 0) player.readRide(in);
  return player;
}

std::unique_ptr<Mirel> PlayerJoin::make() const {
  auto mirel = std::make_unique<Mirel>(ID, name);
  // Assigns just the record part of the character; the rest is set one by one below.
  static_cast<PlayerRecord&>(*mirel) = record;
  mirel->gender = gender_;
  for (const WornPart& each : parts_)
    if (auto part = each.make()) mirel->clothes.addSeri(std::move(part));
  mirel->SetInfoCar(car_);
  mirel->setMoveStandAction(standAction);
  mirel->action = mirel->standAction;
  mirel->lookAngle = lookAngle;
  if (motion_.isOwn) mirel->SetDefaultAction(motion_.stand, motion_.move, motion_.speed);
  return mirel;
}

void PlayerJoin::takeSeat(Mirel& mirel) const {
  if (ride_.owner == -1) return;
  mirel.forceMove = true;  // it sits there already
  mirel.SetInfoIncar({false, ride_.owner, ride_.seat, ride_.action, record.position, lookAngle}, true);
}
