#include "client/base/myWriter.h"
#include "client/net/Cmd_Message.h"
#include "server/Server.h"
#include "tools/Line.h"

// A player who sends the server anything: a command, then its payload.

namespace {

struct Player {
  Player() { enter(); }

  void enter() {
    socket = std::make_unique<engine::TcpSocket>();
    socket->connect("127.0.0.1", uint16_t(server.gamePort()));
    reader = FrameReader(16 << 20);
    key = {};
    write(Line::kKey, {});
    const Frame answer = read();
    key = KeyStream(BytesView(answer.payload).subspan(1));
    reader.useKey(key);
    for (const char* text : {"device", "installation", "0"}) login.writeUTF(text);
    write(Cmd_Message::LOGIN_WITH_EMEI, login.takeData());
    waitForPing();
  }
  void write(int8_t command, BytesView payload) {
    Bytes frame;
    appendFrame(frame, command, payload);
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
  void waitForPing() {
    write(Cmd_Message::SEND_PING, Bytes{0});
    while (read().command != Cmd_Message::SEND_PING) {
    }
  }

  server::Server server;
  std::unique_ptr<engine::TcpSocket> socket;
  FrameReader reader{16 << 20};
  KeyStream key;
  myWriter login;
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static auto& player = *new Player;
  if (size == 0) return 0;
  try {
    player.write(int8_t(data[0]), {data + 1, size - 1});
    player.waitForPing();
  } catch (const std::exception&) {
    player.enter();
  }
  return 0;
}
