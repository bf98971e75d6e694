// A player in a park who sends the server anything: a command, then its payload.
#include "client/home/FarmService.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "server/Server.h"
#include "tools/Line.h"
#include "tools/fuzz/Playing.h"

using engine::Vec3;

namespace {

// The requests as the client writes them.
std::vector<Bytes> written(void (*write)(Session&)) {
  const Outside<Device> device;
  Line line;
  Session session("writer");
  session.connect("127.0.0.1", line.port());
  line.shakeHands();
  write(session);
  std::vector<Bytes> all;
  // The session's own count says how many frames to read, so the loop doesn't wait for one that
  // won't come. Pings are part of that count: they are read, but not kept.
  for (int left = session.nAdd; left > 0; --left) {
    Frame each = line.read();
    if (each.command == Cmd_Message::SEND_PING) continue;
    // With the command as its first byte a request has the same shape as an input of the fuzzer,
    // and Player::write can take it apart again.
    each.payload.insert(each.payload.begin(), uint8_t(each.command));
    all.push_back(std::move(each.payload));
  }
  return all;
}

// Serves twice: as seeds, and as the entry that Player sends on each new connection, so that an
// input meets a player who has already asked to join the park.
void enterPark(Session& session) {
  GlobalService global(session);
  global.loginWithEmei();
  global.createChar("Lan", 1, 1, 1, 1990, "", "", "", "", "", 0, 0, 0, "", std::array<int16_t, 1>{10});
  global.doGetHandler(Canvas::PARK_TYPE);
  ParkService(session).doJoin(13, -1, Vec3(10));
}

void play(Session& session) {
  constexpr int32_t kOther = 1001;
  const Vec3 at{1, 0, 300};
  GlobalService global(session);
  global.doLogin("lan", "secret");
  global.doRegister("lan", "secret", "");
  global.linkAccount("lan", "secret", 0);
  global.linkAccount("lan", "secret", 1);
  global.doChatPublic("Hello", ":)");
  global.SetActionInCar(false, kOther, 2, at, 90);
  global.changeMoveOther(1);
  global.getInfoNPC(7, 1);
  global.actionWithNPC(5, 1, 2, 2, 77, 9);
  global.getListEmotion();
  global.getInfoAdminHouse(0);
  ParkService park(session);
  park.doMove(at, 0, 90);
  park.doAction(7, 90);
  park.setAction(4, 2, 90, {7, -2});
  park.setInteract(1, kOther, 3, at, 90, 5, 6, at, 80);
  park.sendInvitePlayAction(8, kOther, 3, 4);
  park.requestUpdateCurPartItemMirel(std::array<int16_t, 2>{10, 260});
  park.requestChatToPlayer(kOther, "a", "b", 1);
  park.askToHome(kOther, 0, 1);
  park.requestAddFriend(kOther);
  park.requestFriendList();
  FarmService(session).getInfoHouse(1, kOther);
}

// Keeps one server for all inputs, and a connection that is replaced when it breaks. The
// constructor can call enter() because server and entry are initialised before its body runs.
struct Player {
  Player() { enter(); }

  void enter() {
    socket = std::make_unique<engine::TcpSocket>();
    socket->connect("127.0.0.1", uint16_t(server.gamePort()));
    // A new connection starts over with an empty key. The answer to kKey brings the real one
    // behind the first byte of its payload, and the entry is written with that.
    reader = FrameReader(16 << 20);
    key = {};
    write(Bytes{uint8_t(Line::kKey)});
    const Frame answer = read();
    key = KeyStream(BytesView(answer.payload).subspan(1));
    reader.useKey(key);
    for (const Bytes& each : entry) write(each);
    waitForPing();
  }
  // Needs at least one byte: 5, 1, 2 becomes command 5 with the payload 1, 2.
  void write(BytesView request) {
    Bytes frame;
    appendFrame(frame, int8_t(request[0]), request.subspan(1));
    key.apply(frame);
    socket->write(frame);
  }
  Frame read() {
    while (true) {
      const size_t count = socket->read(reader.wanted());
      if (count == 0) throw std::runtime_error("thrown out");
      if (auto frame = reader.received(count)) return std::move(*frame);
    }
  }
  // The ping goes out behind the requests, so reading on to a ping from the server takes the
  // frames before it off the socket. A closed connection shows here too, as the exception from
  // read().
  void waitForPing() {
    write(Bytes{uint8_t(Cmd_Message::SEND_PING), 0});
    while (read().command != Cmd_Message::SEND_PING) {
    }
  }

  server::Server server;
  const std::vector<Bytes> entry = written(enterPark);
  std::unique_ptr<engine::TcpSocket> socket;
  FrameReader reader{16 << 20};
  KeyStream key;
};

}  // namespace

void addSeeds(const Seeds& seeds) {
  for (auto* write : {enterPark, play})
    for (const Bytes& each : written(write)) seeds.add(each);
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static auto& player = *new Player;
  if (size == 0) return 0;
  try {
    player.write({data, size});
    player.waitForPing();
  } catch (const std::exception&) {
    // After a failure such as being thrown out, the next input gets a new connection, but to the
    // same server.
    player.enter();
  }
  return 0;
}
