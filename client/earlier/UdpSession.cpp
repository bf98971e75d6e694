/*
 * Carries messages as datagrams, the command in the first byte and the data behind it. A thread of
 * its own opens the socket, publishes it in udp_ and queues what arrives; step empties the queue
 * into racingController. lock_ guards both udp_ and the queue, which the two sides share.
 */
#include "client/earlier/UdpSession.h"

#include "client/racing/RacingController.h"
#include "engine/core/log.h"
#include "engine/net/UdpSocket.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<UdpSession> registered("UdpSession", {field("host", &UdpSession::host),
                                                              field("port", &UdpSession::port)});

UdpSession::UdpSession() = default;
UdpSession::~UdpSession() = default;

void UdpSession::started() {
  reader_ = std::jthread(
      [this](const std::stop_token& ended) { guarded("the line for datagrams", [&] { receive(ended); }); });
}

void UdpSession::receive(const std::stop_token& ended) {
  const auto udp = std::make_shared<UdpSocket>(host, port);
  // A stop request alone doesn't end a receive that is waiting, so the socket is shut down with
  // it. The callback holds its own share of the socket.
  const std::stop_callback stop(ended, [udp] { udp->shutDown(); });
  {
    std::scoped_lock guard(lock_);
    udp_ = udp;
  }
  while (auto datagram = udp->receive()) {
    // Without a first byte there is no command to read.
    if (datagram->empty()) continue;
    const auto command = int8_t(datagram->front());
    datagram->erase(datagram->begin());
    // Taken only to queue, not while waiting for a datagram, or Send and step would be held up.
    std::scoped_lock guard(lock_);
    receiveMsg_.emplace_back(command, std::move(*datagram));
  }
}

// Assigning an empty jthread requests the stop and joins, so the thread no longer uses this object
// once the line is done.
void UdpSession::destroyed() { reader_ = {}; }

bool UdpSession::isOpen() {
  std::scoped_lock guard(lock_);
  return bool(udp_);
}

void UdpSession::Send(const Message& message) {
  Bytes datagram{uint8_t(message.command)};
  datagram.insert(datagram.end(), message.getData().begin(), message.getData().end());
  std::scoped_lock guard(lock_);
  // Before the socket is open, a message is dropped without notice.
  if (udp_) udp_->send(datagram);
}

void UdpSession::step() {
  std::deque<Message> news;
  {
    std::scoped_lock guard(lock_);
    // The swap lets the lock go before OnMessage runs, so the thread can keep queueing and a
    // handler may call Send. Without a racingController the news is discarded.
    news.swap(receiveMsg_);
  }
  for (Message& each : news)
    if (racingController) guarded("a datagram", [&] { racingController->OnMessage(each); });
}
