#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "server/Receipts.h"
#include "server/Reply.h"

struct Frame;

namespace server {

class Network;
struct Player;

// One client's connection.
class Peer {
 public:
  Peer(Network& network, int file, bool game);
  ~Peer();

  void send(const Reply& reply);
  void sendBytes(Bytes bytes);            // that need not be whole frames: for faults
  void end() { ending_ = true, wake(); }  // once what was sent has gone out
  void drop() { gone_ = true, wake(); }
  bool plays() const;  // with a character
  bool open() const { return greeted_ && !ending_ && !gone_; }
  bool isFetching() const { return outSent_ < out_.size(); }
  bool isSilent() const { return isSilent_; }  // for half a minute: clients say something every 3 s
  int64_t silence() const;                     // milliseconds since something came
  void beSilentFor(int milliseconds);          // a fault: as if it had been

  const bool game;       // else data or music, which share a port
  const int64_t number;  // no other connection ever has it
  const uint32_t address;
  Player* player = nullptr;
  bool isBusy = false;                    // an answer takes longer: what comes behind that request waits
  Language language = Language::English;  // until it has told its own
  Language tablesIn = Language::English;  // that it was sent last, on a line for data
  std::string installation;               // of which device, as it names itself
  Receipts receipts;                      // of what its player was told

 private:
  friend class Network;
  void wake();
  bool rests(int64_t now) const;
  void listen(int64_t now);
  void receive();
  void hear(Frame&& frame);
  void takeLate();
  int64_t nextLate() const;  // when the next request is here that is still on its way
  void greet(const Frame& hello);
  void flush();
  void showLife();
  void watch(int64_t now);
  // Whoever says too much, or doesn't fetch what he asked for, waits: his next requests stay with him.
  bool isHeard(int64_t now) const;
  bool isLost(int64_t now) const;
  size_t held() const;  // bytes of memory, for what is on its way

  Network& network_;
  const int file_;
  bool greeted_ = false, asked_ = false, ending_ = false, gone_ = false, isSilent_ = false;
  bool isAwake_ = false;
  uint32_t listensFor_;  // events
  struct Frames;
  const std::unique_ptr<Frames> frames_;
  Bytes out_;
  size_t outSent_ = 0;
  int64_t heardAt_, fetchedAt_;  // milliseconds
  int64_t saysSince_ = 0;        // within the second that began then
  int said_ = 0;
  int movesInARow_ = 0;
};

}  // namespace server
