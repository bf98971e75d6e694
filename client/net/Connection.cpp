/*
 * Runs one connect of a session on two threads: the first connects, agrees on the key and reads
 * frames, the second sends the session's queue in batches. The connect, messages, answered pings
 * and the loss become events in the session's list, each stamped with this connection's number.
 * Queue, locks and counters belong to the session, which must therefore outlive the connection.
 * Setting `over_` stops both threads.
 */
#include "client/net/Connection.h"

#include "client/net/Cmd_Message.h"
#include "client/net/IMessageHandler.h"
#include "engine/core/Clock.h"
#include "engine/core/log.h"

using namespace std::chrono_literals;
using std::chrono::steady_clock;

// Given to the connect and then again to the wait for the key, so the two together may take 40 s.
static constexpr auto kConnectLimit = 20s;
static constexpr size_t kLargestFrame = 64 << 20;
// The size of the send buffer is also the limit for one batch in `write`.
static constexpr int kReceiveBuffer = 128'000, kSendBuffer = 256'000;
static constexpr int8_t kKey = -27;
// A plain int, so connections must not be constructed on two threads at once.
static int lastNumber = 0;

Connection::Connection(Session& session, std::string host, int port, bool tellStatus)
    : number(++lastNumber),
      session_(session),
      host_(std::move(host)),
      port_(port),
      tellStatus_(tellStatus),
      reader_(kLargestFrame),
      thread_([this] { run(); }) {}

Connection::~Connection() {
  // Must come before the join, which would otherwise wait for as long as the line lasts.
  close();
  thread_.join();
}

void Connection::close() {
  {
    // Holding all three locks lets every other place check `over_` under the one it already has.
    // It also waits for a running onDownloadCount to return, so the handler is not called from
    // here afterwards.
    std::scoped_lock guard(session_.sendLock_, session_.receiveLock_, session_.handlerLock_);
    over_ = true;
  }
  // The writer sleeps on this condition and the reader in the socket, so each needs its own
  // wake-up, after `over_` is set.
  session_.wakeWriter_.notify_all();
  socket_.shutDown();
}

void Connection::run() {
  std::thread writer;
  try {
    socket_.connect(host_, uint16_t(port_), kConnectLimit);
    socket_.setBuffers(kReceiveBuffer, kSendBuffer);
    shakeHands();
    add({Session::Event::Connected});
    writer = std::thread([this] { write(); });
    read();
  } catch (const std::exception& e) {
    // Goes before `close`, since `add` drops everything once `over_` is set. For the same reason a
    // close from outside reports no loss: the error it causes in the reader ends here unheard.
    add({Session::Event::Lost, e.what()});
  }
  close();
  // There is no writer if the connect or the handshake failed, and joining an empty thread would
  // throw.
  if (writer.joinable()) writer.join();
  finished_ = true;
}

// Sends an empty key frame and expects one back whose payload is a length byte and then the key.
// Both pass before any key is set. Reading and writing then get a KeyStream each, since the two
// directions advance independently.
void Connection::shakeHands() {
  Bytes hello;
  appendFrame(hello, kKey, {});
  socket_.write(hello);

  const Frame answer = readFrame(steady_clock::now() + kConnectLimit);
  if (answer.command != kKey) throw std::runtime_error("Khong nhan duoc key");
  myReader in{BytesView(answer.payload)};
  const Bytes key = in.ReadBytes(in.ReadByte());
  reader_.useKey(KeyStream(key));
  writeKey_ = KeyStream(key);
}

Frame Connection::readFrame(std::optional<steady_clock::time_point> until) {
  while (true) {
    // Asked before `received`, which may finish the frame and change the state. `tellPiece` also
    // runs before it, and therefore adds `size` to what the reader has counted.
    const bool inPayload = reader_.inPayload();
    const size_t size = socket_.read(reader_.wanted(), until);
    if (size == 0) throw std::runtime_error("closed by the server");
    session_.isHeard_ = true;
    if (inPayload) tellPiece(size);
    if (auto frame = reader_.received(size)) return std::move(*frame);
  }
}

void Connection::read() {
  while (true) {
    Frame frame = readFrame();
    ++session_.nReceived;
    if (frame.command == Cmd_Message::SEND_PING)
      pingAnswered();
    else
      add({Session::Event::Received, {}, Message(frame.command, std::move(frame.payload))});
  }
}

// The next one may go out as soon as its event is in the list, and not before.
void Connection::pingAnswered() {
  Session::Event event{.kind = Session::Event::Answered};
  {
    std::lock_guard guard(session_.sendLock_);
    // The exchange empties the slot, so a second answer to the same ping is dropped.
    if (over_ || !answered_) return;
    event.answered = std::move(*std::exchange(answered_, {}));
  }
  // Here and not on the main thread, whose frames would count as the way to the server.
  session_.ping = int(engine::gameClock().milliseconds() - session_.pingTime);
  // Comes after the ping time is worked out, because `add` sets pingTime back to 0.
  add(std::move(event));
}

void Connection::tellPiece(size_t size) {
  const int8_t command = reader_.partial().command;
  if (command == Cmd_Message::SEND_PING) return;
  if (command == Cmd_Message::GET_MUSIC_DATA || command == Cmd_Message::GET_OBJECT)
    Session::downloaded += int64_t(size);
  {
    std::lock_guard guard(session_.handlerLock_);
    if (!over_ && session_.messageHandler_) session_.messageHandler_->onDownloadCount(int(size));
  }
  if (!tellStatus_) return;
  const size_t all = reader_.payloadLength(), now = reader_.payloadReceived() + size;
  std::string status;
  // The last piece leaves the status empty, which clears the line. Before that, 3000 of 10000
  // bytes show as "2/9 kB".
  if (now < all)
    status = session_.name + ' ' + std::to_string(command) + ": " + std::to_string(now / 1024) + '/' +
             std::to_string(all / 1024) + " kB";
  std::lock_guard guard(session_.receiveLock_);
  session_.status_ = std::move(status);
}

void Connection::add(Session::Event event) {
  event.connection = number;
  event.cameAt = engine::gameClock().milliseconds();
  std::lock_guard guard(session_.receiveLock_);
  if (over_) return;
  if (event.kind == Session::Event::Answered) session_.pingTime = 0;
  session_.receiveMsg_.push_back(std::move(event));
}

// Called by `write` with sendLock_ held. A pingTime of 0 means that no ping is under way; the
// exchange claims it in one step, so that a second ping cannot start beside the first.
void Connection::keepAwake() {
  int64_t none = 0;
  if (!session_.pingsAfter ||
      !session_.pingTime.compare_exchange_strong(none, engine::gameClock().milliseconds()))
    return;
  Message ping(Cmd_Message::SEND_PING);
  ping.w.writeByte(0);
  session_.sendingMessage_.push_back({std::move(ping), {}});
}

void Connection::write() {
  auto& queue = session_.sendingMessage_;
  while (true) {
    std::vector<Message> taken;
    {
      std::unique_lock lock(session_.sendLock_);
      session_.isWriting_ = false;
      session_.wakeWriter_.notify_all();  // who waits in `flush`
      const auto isDue = [&] { return over_ || !queue.empty(); };
      // Read once for each batch, so a change counts from the next one. At 0 the wait merely
      // repeats every hour, and keepAwake does nothing.
      const int after = session_.pingsAfter;
      while (!session_.wakeWriter_.wait_for(lock, after ? after * 1ms : 1h, isDue)) keepAwake();
      if (over_) return;
      session_.isWriting_ = true;
      size_t size = 0;
      while (!queue.empty()) {
        auto& [message, answered] = queue.front();
        const size_t next = message.getData().size();
        // With 200,000 bytes taken, a message of 60,000 waits for the next batch, but CHAT_VOICE
        // joins whatever its size.
        const bool fits = size + next < kSendBuffer || message.command == Cmd_Message::CHAT_VOICE;
        if (!fits && !taken.empty()) break;  // one that never fits goes alone
        size += kFrameHeader + next;
        if (message.command == Cmd_Message::SEND_PING) answered_ = std::move(answered);
        taken.push_back(std::move(message));
        queue.pop_front();
      }
    }
    Bytes batch;
    for (auto& message : taken) appendFrame(batch, message.command, message.getData());
    // The key runs over the whole batch, headers included, in the order in which it is sent. Only
    // this thread writes after the handshake, so no lock is needed.
    writeKey_.apply(batch);
    session_.nSent += int(taken.size());
    ++session_.nSentPacket;
    try {
      socket_.write(batch);
    } catch (const std::exception&) {
      return;  // the loss is told by the thread that reads, after what came before it
    }
  }
}
