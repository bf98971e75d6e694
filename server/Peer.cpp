#include "server/Peer.h"

#include <netinet/in.h>
#include <sys/epoll.h>
#include <unistd.h>

#include <algorithm>
#include <climits>
#include <deque>
#include <limits>

#include "client/net/Cmd_Message.h"
#include "client/net/frames.h"
#include "server/Network.h"
#include "server/Player.h"
#include "server/processorTime.h"

namespace server {

static constexpr size_t kLargestRequest = 4 << 20;   // a long voice message, a picture
static constexpr size_t kMostWaiting = 16 << 20;     // bytes that a peer does not fetch
static constexpr size_t kEnoughWaiting = 256 << 10;  // nothing more is answered until it has
static constexpr int kMostRequests = 60;             // of one player in a second
static constexpr int kMostDownloads = 1000;          // on a line for data, where long requests count more
static constexpr int8_t kKey = -27;
static constexpr int64_t kSecond = 1000;

struct Peer::Frames {
  FrameReader reader{0};  // of a greeting
  KeyStream key;
  std::deque<std::pair<int64_t, Frame>> late;  // what is still on its way, and when it is here
};

static uint32_t addressOf(int file) {
  sockaddr_in address{};
  socklen_t length = sizeof address;
  ::getpeername(file, reinterpret_cast<sockaddr*>(&address), &length);
  return address.sin_addr.s_addr;
}

Peer::Peer(Network& network, int file, bool game)
    : game(game),
      number(++network.lastNumber_),
      address(addressOf(file)),
      network_(network),
      file_(file),
      listensFor_(EPOLLIN),
      frames_(std::make_unique<Frames>()),
      heardAt_(network.clock.milliseconds()),
      fetchedAt_(heardAt_) {
  epoll_event event{.events = listensFor_, .data = {.ptr = this}};
  ::epoll_ctl(network.events_, EPOLL_CTL_ADD, file, &event);
}

Peer::~Peer() { ::close(file_); }

void Peer::wake() {
  if (!std::exchange(isAwake_, true)) network_.awake_.push_back(this);
}

bool Peer::rests(int64_t now) const {
  return out_.empty() && frames_->late.empty() && !isBusy && !ending_ && !gone_ && isHeard(now);
}

void Peer::listen(int64_t now) {
  const bool waits = !out_.empty() && network_.isTelling_;
  const uint32_t wanted = (isHeard(now) ? uint32_t(EPOLLIN) : 0) | (waits ? uint32_t(EPOLLOUT) : 0);
  if (std::exchange(listensFor_, wanted) == wanted) return;
  epoll_event event{.events = wanted, .data = {.ptr = this}};
  ::epoll_ctl(network_.events_, EPOLL_CTL_MOD, file_, &event);
}

void Peer::send(const Reply& reply) {
  Bytes frame;
  appendFrame(frame, reply.command, reply.payload(language));
  sendBytes(std::move(frame));
}

void Peer::sendBytes(Bytes bytes) {
  if (!open()) return;
  wake();
  frames_->key.apply(bytes);
  if (out_.empty()) fetchedAt_ = network_.clock.milliseconds();
  // Or a line on which there is always something to fetch would keep all that it was ever sent.
  if (outSent_ > out_.size() / 2) {
    out_.erase(out_.begin(), out_.begin() + ptrdiff_t(outSent_));
    outSent_ = 0;
  }
  if (out_.empty())
    out_ = std::move(bytes);
  else
    out_.insert(out_.end(), bytes.begin(), bytes.end());
  if (out_.size() - outSent_ > kMostWaiting) drop();
}

void Peer::greet(const Frame& hello) {
  if (hello.command != kKey || !hello.payload.empty()) throw BadRecord("a wrong greeting");
  Bytes answer(1 + size_t(network_.clock.random(1, 32)));
  answer[0] = uint8_t(answer.size() - 1);
  for (size_t i = 1; i < answer.size(); ++i) answer[i] = uint8_t(network_.clock.random(0, 256));
  appendFrame(out_, std::exchange(network_.nextGreetingIsWrong, false) ? 0 : kKey, answer);
  frames_->key = KeyStream(BytesView(answer).subspan(1));
  frames_->reader.useKey(frames_->key);
  frames_->reader.setLimit(kLargestRequest);
  greeted_ = true;
}

bool Peer::isHeard(int64_t now) const {
  const int most = game ? kMostRequests : kMostDownloads;
  const bool saysTooMuch = said_ / network_.haste >= most && now < saysSince_ + kSecond;
  return ending_ || (!isBusy && !saysTooMuch && out_.size() - outSent_ < kEnoughWaiting);
}

void Peer::hear(Frame&& frame) {
  const int64_t now = network_.clock.milliseconds();
  if (now >= saysSince_ + kSecond) saysSince_ = now, said_ = 0;
  constexpr size_t kLong = 128;
  if (!game) said_ += int(frame.payload.size() / kLong);
  said_ += frame.command != Cmd::SEND_PING;
  if (network_.roundTrip)
    frames_->late.emplace_back(now + network_.roundTrip, std::move(frame));
  else
    network_.received(*this, std::move(frame));
}

void Peer::receive() {
  // After a line has hung, some seconds of a walk come at once. Of more moves in a row only the last counts.
  constexpr int kWalk = 30;
  std::optional<Frame> move;
  const auto hearMove = [&] {
    if (move) hear(*std::exchange(move, {}));
  };
  // In turns, so that a flood from one does not keep the others waiting.
  constexpr double kLongest = 5;
  const double begun = processorTime();
  const auto isItsTurn = [&] {
    return processorTime() - begun < kLongest && isHeard(network_.clock.milliseconds());
  };
  for (int turn = 0; turn < 64 && !gone_ && isItsTurn(); ++turn) {
    // A close with unread bytes would break off what is still on its way to the client.
    uint8_t ignored[4096];
    const std::span<uint8_t> wanted = ending_ ? std::span(ignored) : frames_->reader.wanted();
    const ssize_t count = ::recv(file_, wanted.data(), wanted.size(), 0);
    if (count < 0 && (errno == EAGAIN || errno == EINTR)) break;
    if (count <= 0) {
      drop();
      break;
    }
    if (ending_) continue;
    showLife();
    auto frame = frames_->reader.received(size_t(count));
    if (!frame) continue;
    if (!greeted_) {
      greet(*frame);
      continue;
    }
    asked_ |= frame->command != Cmd::SEND_PING;
    movesInARow_ = frame->command == Cmd::MOVE_PARK ? movesInARow_ + 1 : 0;
    if (movesInARow_ > kWalk) {
      move = std::move(frame);
      continue;
    }
    hearMove();
    hear(std::move(*frame));
  }
  hearMove();
}

void Peer::takeLate() {
  while (!frames_->late.empty() && !gone_ && !isBusy &&
         frames_->late.front().first <= network_.clock.milliseconds()) {
    Frame frame = std::move(frames_->late.front().second);
    frames_->late.pop_front();
    network_.received(*this, std::move(frame));
  }
}

int64_t Peer::nextLate() const {
  return frames_->late.empty() ? std::numeric_limits<int64_t>::max() : frames_->late.front().first;
}

bool Peer::plays() const { return player && !player->name.empty(); }

size_t Peer::held() const { return out_.capacity() + frames_->reader.partial().payload.capacity(); }

int64_t Peer::silence() const { return network_.clock.milliseconds() - heardAt_; }

void Peer::beSilentFor(int milliseconds) {
  heardAt_ -= milliseconds;
  network_.looksAgainAt_ = 0;
}

void Peer::showLife() {
  heardAt_ = network_.clock.milliseconds();
  if (std::exchange(isSilent_, false)) network_.backAgain(*this);
}

void Peer::watch(int64_t now) {
  constexpr int kPatience = 3;
  if (isLost(now)) return drop();
  if (isSilent_ || isBusy || now - heardAt_ <= kPatience * network_.patience) return;
  isSilent_ = true;
  network_.silent(*this);
}

bool Peer::isLost(int64_t now) const {
  constexpr int kSleep = 30;  // of the phone of somebody who plays: five minutes
  const int patience = network_.patience;
  if (outSent_ < out_.size() && now - fetchedAt_ > (plays() ? kSleep : 12) * patience) return true;
  if (!isHeard(now)) return false;
  // A line for data may be quiet for hours. All others send pings.
  const bool isExpected = !greeted_ || ending_ || frames_->reader.begun(), mayRest = !game && asked_;
  const int longest = mayRest ? INT_MAX : (plays() ? kSleep : 6) * patience;
  return now - heardAt_ > (isExpected ? patience : longest);
}

void Peer::flush() {
  // What is sent is no sign of life: the system takes it for a dead phone too, until much is on its way. Then
  // nobody listens to him, and that it goes on is the only sign.
  const bool isSign = ending_ || out_.size() - outSent_ >= kEnoughWaiting;
  while (outSent_ < out_.size()) {
    const ssize_t count = ::send(file_, out_.data() + outSent_, out_.size() - outSent_, MSG_NOSIGNAL);
    if (count < 0 && (errno == EAGAIN || errno == EINTR)) return;
    if (count < 0) return drop();
    outSent_ += size_t(count);
    fetchedAt_ = network_.clock.milliseconds();
    if (isSign) showLife();
  }
  out_ = {};  // a line may rest for hours, and a song is long
  outSent_ = 0;
  if (ending_) ::shutdown(file_, SHUT_WR);
}

}  // namespace server
