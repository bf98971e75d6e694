/*
 * Listens on a port that the system chooses and talks in frames with the client that connects.
 * accept or shakeHands has to come before any read or write, as there is no socket until then.
 */
#pragma once
#include <memory>

#include "client/net/frames.h"
#include "engine/net/TcpSocket.h"

// The other end of a client's connection, played by a test or a benchmark.
class Line {
 public:
  static constexpr int8_t kKey = -27;

  int port() const { return listener_->port(); }
  // A new reader and key, so that nothing of an earlier connection is left.
  void accept() { socket_ = listener_->accept(), reader_ = FrameReader(1 << 20), key_ = {}; }
  // Takes the next connection and agrees on a key with it.
  void shakeHands(Bytes key = {0x0A, 0x0B, 0x0C}) {
    accept();
    const Frame hello = read();
    if (hello.command != kKey || !hello.payload.empty()) throw std::runtime_error("a wrong greeting");
    greet(key);
  }
  void greet(const Bytes& key) {
    Bytes payload{uint8_t(key.size())};
    payload.insert(payload.end(), key.begin(), key.end());
    // Goes out before the key is set, as the client can't decode it yet. An empty key leaves both
    // directions plain.
    write(kKey, payload);
    if (key.empty()) return;
    key_ = KeyStream(key);
    // A stream of its own, since reading and writing advance separately.
    reader_.useKey(KeyStream(key));
  }

  Frame read() {
    while (true) {
      const size_t count = socket_->read(reader_.wanted());
      if (count == 0) throw std::runtime_error("the client has closed");
      if (auto frame = reader_.received(count)) return std::move(*frame);
    }
  }
  void write(int8_t command, BytesView payload) {
    Bytes frame;
    appendFrame(frame, command, payload);
    writeBytes(frame);
  }
  void writeBytes(Bytes bytes) {
    key_.apply(bytes);
    socket_->write(bytes);
  }
  void close() { socket_.reset(); }

 private:
  std::unique_ptr<engine::TcpListener> listener_ = std::make_unique<engine::TcpListener>(0);
  std::unique_ptr<engine::TcpSocket> socket_;
  FrameReader reader_{1 << 20};
  KeyStream key_;
};
