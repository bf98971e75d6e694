#pragma once
#include <optional>

#include "client/net/frames.h"
#include "engine/net/TcpSocket.h"

// Someone who speaks the protocol only as far as it suits him.
struct Stranger {
  explicit Stranger(int port) { socket.connect("127.0.0.1", uint16_t(port)); }
  void greet() {
    socket.write(Bytes{0xE5, 0, 0, 0, 0});
    FrameReader reader(1000);
    std::optional<Frame> answer;
    while (!answer) answer = reader.received(socket.read(reader.wanted()));
    key = KeyStream(BytesView(answer->payload).subspan(1));
  }
  void write(Bytes bytes) {
    key.apply(bytes);
    socket.write(bytes);
  }
  // Whether the server ends the connection, and not only waits.
  bool thrownOut() {
    try {
      uint8_t byte;
      return socket.read({&byte, 1}, std::chrono::steady_clock::now() + std::chrono::seconds(10)) == 0;
    } catch (const std::system_error& e) {
      return e.code() == std::errc::connection_reset;
    }
  }
  engine::TcpSocket socket;
  KeyStream key;
};
