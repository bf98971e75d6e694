// Entering a room, and what those who are there see.
#include "server/places.h"

#include <algorithm>

#include "client/base/maps.h"
#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/Things.h"
#include "server/World.h"
#include "server/chat/floods.h"
#include "server/records.h"
#include "server/stalls/stalls.h"
#include "server/texts/rooms.h"
#include "server/texts/social.h"

namespace server {

// Lets players into rooms and tells them how full the boards are. A request to join goes through
// join(), which picks a board if none is named, looks for a reason to refuse, and only then moves
// the player and answers with the others on that board. Who is where is kept by World, so a board
// is counted anew each time.
static constexpr size_t kJoinWithoutPassword = 11;  // bytes behind room and board

static int countAt(World& world, int room, int board) { return int(world.at({room, board}).size()); }

// Its last places aren't for an address that has many there: a program could fill all boards with its
// characters. A school finds room on the next one.
static bool isFullFor(World& world, const Player& player, const PlaceRow& row, int board) {
  // With most = 100, many is 20. Up to 79 players anybody gets in, from 80 to 99 only who finds
  // fewer than 20 from his own address there, and at 100 nobody.
  const auto there = world.at({row.room, board});
  const int count = int(there.size()), many = row.most / 5;
  if (count < row.most - many) return false;
  const auto isNeighbour = [&](const Player* each) { return each->peer->address == player.peer->address; };
  return count >= row.most || std::ranges::count_if(there, isNeighbour) >= many;
}

// Tries the board the row prefers, then all from 0. When none has room the result is row.boards,
// one past the last, and refusal() turns that into "full".
static int freeBoard(World& world, const Player& player, const PlaceRow& row) {
  int board = row.firstFor ? row.firstFor(player) : 0;
  if (!isFullFor(world, player, row, board)) return board;
  board = 0;
  while (board < row.boards && isFullFor(world, player, row, board)) ++board;
  return board;
}

static Text refusal(World& world, const Player& player, const PlaceRow* row, int board,
                    const std::string& password) {
  // A board equal to row->boards passes this line, as it is what freeBoard() gives when it found
  // none.
  if (!row || board < 0 || board > row->boards) return words::cannotGoThere;
  // Who is there already may join again on a full board, since he takes up no further place.
  const bool isThere = player.place == Place{row->room, board};
  if (board == row->boards || (!isThere && isFullFor(world, player, *row, board))) return words::placeIsFull;
  return row->gate ? row->gate(player, board, password) : Text();
}

static engine::Vec3 arrivalOn(const PlaceRow& row, int from) {
  const auto way = row.arrivalFrom.find(from);
  return way == row.arrivalFrom.end() ? row.arrival : way->second;
}

bool join(World& world, Player& player, int room, int board, engine::Vec3 position,
          const std::string& password) {
  const PlaceRow* const row = world.place(room);
  if (row && board == -1) board = freeBoard(world, player, *row);
  Text why = refusal(world, player, row, board, password);
  // Asked last, and only about a join that nothing else forbids.
  if (why.empty() && comesTooOften(world, player)) why = words::notSoFast;
  if (!why.empty()) {
    player.send(Reply(Cmd::ME_JOIN_PARK).s(room).s(-1).t(why));
    return false;
  }
  const bool isOfServer = room >= maps::kFirstOfServer;
  // Has to come before the move: player.place is still the room he leaves, and that decides where
  // he arrives. The row can't be null here, as refusal() has an answer for that.
  if (isOfServer) position = arrivalOn(*row, player.place.room);
  world.move(player, {room, board});
  player.position = isOfServer ? engine::Vec3(0) : position;  // until its client says where it found room

  Reply reply(Cmd::ME_JOIN_PARK);
  reply.s(room).s(board).s3(position);
  // Taken after the move, so these are the players of the new board.
  const auto others = world.others(player);
  writeOthers(reply.s(int(others.size())), others);
  world.things->write(reply, player.place);
  if (const auto& map = row->map; isOfServer)
    reply.b(map.type).z(map.isBeach).z(maps::of(room).hasBus).z(maps::of(room).canTurn).s(map.night);
  writeStalls(world, reply, player.place);
  player.send(reply);
  world.tellOfJoin(player);
  return true;
}

static constexpr int kMostListed = 127;

static void tellOfBoards(World& world, Player& player, Request& in) {
  const PlaceRow* const row = world.place(in.i("room"));
  in.touch();
  Reply reply(Cmd::CHANGE_AREA);
  // A room that no feature has added is answered with no boards. Of a room with 200, the first 127
  // are listed.
  const int boards = row ? std::min(row->boards, kMostListed) : 0;
  reply.b(boards);
  for (int board = 0; board < boards; ++board) {  // 2 good, 1 medium, 0 full
    // With most = 100 this gives 2 up to 49 players, 1 from 50 to 99, and 0 from 100.
    const int count = countAt(world, row->room, board);
    reply.b(count >= row->most ? 0 : count >= row->most / 2 ? 1 : 2);
  }
  player.send(reply);
}

static const Feature places([](World& world) {
  // These rooms use the defaults of PlaceRow: five boards of 100 players, no gate, and the first
  // board with room.
  for (int room : {maps::kStreet, maps::kPark, maps::kOverview, maps::kSquare, maps::kBeach})
    world.add(PlaceRow{.room = room});
  world.on(Cmd::GET_HANDLER, [&](Player& player, Request& in) {
    const int kind = in.b("kind");
    in.secret("device", Most::Id), in.u("installation", Most::Id), in.u("text", Most::Line), in.touch();
    if (kind == 0) world.move(player, {});  // it looks at the map of all places
    player.send(Reply(Cmd::GET_HANDLER).b(kind));
  });
  world.on(Cmd::ME_JOIN_PARK, [&](Player& player, Request& in) {
    const int room = in.s("room"), board = in.s("board");
    // The password is optional and stands before the position, so only the number of bytes left
    // tells whether there is one.
    const std::string password = in.left() > kJoinWithoutPassword ? in.secret("password", Most::Name) : "";
    const engine::Vec3 position = in.s3("position");
    in.touch();
    join(world, player, room, board, position, password);
  });
  world.on(Cmd::CHANGE_AREA, tellOfBoards);
});

}  // namespace server
