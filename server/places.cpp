// Entering a room, and what those who are there see.
#include <algorithm>

#include "server/World.h"
#include "server/features.h"
#include "server/records.h"

namespace server {

static constexpr int kBoards = 5, kMostOnBoard = 100;
static constexpr int kStreet = 11, kPark = 13, kOverview = 15, kBeach = 21;
static constexpr int kRooms[] = {kStreet, kPark, kOverview, kBeach};
static constexpr size_t kJoinWithoutPassword = 11;  // bytes behind room and board

static bool exists(int room) { return std::ranges::count(kRooms, room) > 0; }

static int countAt(World& world, int room, int board) { return int(world.at({room, board}).size()); }

static int freeBoard(World& world, int room) {
  int board = 0;
  while (board < kBoards && countAt(world, room, board) >= kMostOnBoard) ++board;
  return board;
}

static void join(World& world, Player& player, int room, int board, engine::Vec3 position) {
  if (board == -1) board = freeBoard(world, room);
  const Place place{room, board};
  const bool full = player.place != place && countAt(world, room, board) >= kMostOnBoard;
  if (!exists(room) || board < 0 || board >= kBoards || full) {
    player.send(
        Reply(Cmd::ME_JOIN_PARK).s(room).s(-1).u(full ? "This place is full." : "There is no way in."));
    return;
  }
  world.move(player, place);
  player.position = position;

  Reply reply(Cmd::ME_JOIN_PARK);
  reply.s(room).s(board).s3(position);
  writeOthers(reply.s(int(world.at(place).size()) - 1), world, player);
  player.send(reply.b(0));  // objects
  tellOfJoin(world, player);
}

void addPlaces(World& world) {
  world.on(Cmd::GET_HANDLER, [&](Player& player, Request& in) {
    const int kind = in.b("kind");
    in.secret("device"), in.u("installation"), in.u("text"), in.touch();
    if (kind == 0) world.move(player, {});  // it looks at the map of all places
    player.send(Reply(Cmd::GET_HANDLER).b(kind));
  });
  world.on(Cmd::ME_JOIN_PARK, [&](Player& player, Request& in) {
    const int room = in.s("room"), board = in.s("board");
    if (in.left() > kJoinWithoutPassword) in.secret("password");
    const engine::Vec3 position = in.s3("position");
    in.touch();
    join(world, player, room, board, position);
  });
  world.on(Cmd::CHANGE_AREA, [&](Player& player, Request& in) {
    const int room = in.i("room");
    in.touch();
    Reply reply(Cmd::CHANGE_AREA);
    reply.b(kBoards);
    for (int board = 0; board < kBoards; ++board) {  // 2 good, 1 medium, 0 full
      const int count = countAt(world, room, board);
      reply.b(count >= kMostOnBoard ? 0 : count >= kMostOnBoard / 2 ? 1 : 2);
    }
    player.send(reply);
  });
}

}  // namespace server
