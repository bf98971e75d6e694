/*
 * Runs everything on one thread: a round waits for news, lets clients and web clients be heard,
 * runs posted work, due timers and late requests, then writes answers and removes who is gone.
 * Game and data clients report through epoll, web clients are polled directly. `awake_` holds raw
 * pointers to the peers that a round deals with; `wait` takes out those that rest, and `wake` puts
 * them back. Dropping a peer only marks it, and `remove` is what destroys it. Other threads get in
 * through `post`, whose queue has a lock and whose eventfd ends the wait.
 */
#include "server/Network.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/epoll.h>
#include <sys/eventfd.h>
#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <system_error>
#include <tuple>

#include "client/net/frames.h"
#include "engine/core/log.h"
#include "server/Player.h"
#include "server/WebPeer.h"
#include "server/processorTime.h"

namespace server {

static void check(bool fine, const std::string& what) {
  if (!fine) throw std::system_error(errno, std::generic_category(), what);
}

// As many files as the system allows a program, within reason. One address gets half of them at most: a whole
// school may come, and there is still room for others.
static size_t linesOfOne() {
  constexpr rlim_t kEnough = 16'384;
  rlimit files{};
  ::getrlimit(RLIMIT_NOFILE, &files);
  // Raises the soft limit but never lowers it: a soft 1024 under a hard 4096 becomes 4096, which
  // leaves 2048 lines for one address.
  files.rlim_cur = std::max(files.rlim_cur, std::min(files.rlim_max, kEnough));
  ::setrlimit(RLIMIT_NOFILE, &files);
  return size_t(files.rlim_cur / 2);
}

Network::Network(int gamePort, int dataPort, int webPort, bool isWebPublic)
    : mostLines_(linesOfOne()),
      wake_(::eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)),
      events_(::epoll_create1(EPOLL_CLOEXEC)) {
  check(wake_ >= 0, "eventfd");
  check(events_ >= 0, "epoll");
  // The places count: 0 is the game, 1 data, 2 the web page, in `ports_` as well as in `receive`.
  listeners_[0] = listen(gamePort, ports_[0]);
  listeners_[1] = listen(dataPort, ports_[1]);
  listeners_[2] = listen(webPort, ports_[2], isWebPublic);
}

Network::~Network() {
  peers_.clear();
  webPeers_.clear();
  for (int file : {listeners_[0], listeners_[1], listeners_[2], wake_, events_}) ::close(file);
  while (!timers_.empty()) timers_.extract(timers_.begin());  // one may hold what calls off another
}

int Network::listen(int port, int& chosen, bool isPublic) {
  const int file = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
  check(file >= 0, "socket");
  const int yes = 1;
  ::setsockopt(file, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(uint16_t(port));
  address.sin_addr.s_addr = htonl(isPublic ? INADDR_ANY : INADDR_LOOPBACK);
  socklen_t length = sizeof address;
  auto* any = reinterpret_cast<sockaddr*>(&address);
  check(::bind(file, any, length) == 0, "port " + std::to_string(port));
  check(::listen(file, SOMAXCONN) == 0, "port " + std::to_string(port));
  ::getsockname(file, any, &length);
  // Read back from the socket, because with port 0 it is the system that chooses.
  chosen = ntohs(address.sin_port);
  return file;
}

void Network::accept(int listener, const std::function<void(int file)>& take) {
  constexpr int kAtOnce = 32;  // or whoever only knocks would keep all others waiting
  for (int i = 0; i < kAtOnce; ++i) {
    const int file = ::accept4(listener, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
    if (file < 0 && (errno == EAGAIN || errno == ECONNABORTED)) return;
    // A knock that failed for want of files stays in the queue, so after somebody was removed the
    // next turn tries it again.
    if (file < 0 && errno == EMFILE && makeRoom()) continue;
    if (file < 0) return rest();
    const int yes = 1;
    ::setsockopt(file, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    ::setsockopt(file, SOL_SOCKET, SO_KEEPALIVE, &yes, sizeof yes);
    take(file);
  }
}

// Of those who don't play, or no longer say so, the one who has been silent the longest goes. Clients connect
// again by themselves when they need data.
bool Network::dropQuietest(const std::function<bool(const Peer&)>& isMeant) {
  auto quietest = peers_.end();
  for (auto each = peers_.begin(); each != peers_.end(); ++each) {
    const bool mayGo = isMeant(**each) && (!(*each)->plays() || (*each)->isSilent());
    if (mayGo && (quietest == peers_.end() || (*each)->heardAt_ < (*quietest)->heardAt_)) quietest = each;
  }
  if (quietest == peers_.end()) return false;
  // Destroys the peer at once, so no pointers to peers gathered earlier may be used afterwards.
  // `receive` accepts only after its speakers have had their turns.
  remove(quietest);
  return true;
}

std::pair<uint32_t, size_t> Network::greediest(const std::function<size_t(const Peer&)>& share) const {
  std::map<uint32_t, size_t> all;
  for (const auto& each : peers_) all[each->address] += share(*each);
  const auto most = std::ranges::max_element(all, {}, [](const auto& each) { return each.second; });
  if (most == all.end()) return {};
  return *most;
}

bool Network::makeRoom() {
  constexpr size_t kFair = 8;  // of all lines, such a part
  const auto [from, lines] = greediest([](const Peer&) { return 1; });
  // With 100 peers, 12 lines of one address are no crowd (96), but 13 are (104). Then one of its
  // own goes, and somebody else only if none of them may.
  const bool isCrowd = lines * kFair > peers_.size();
  const bool isFound = (isCrowd && dropQuietest([=](const Peer& each) { return each.address == from; })) ||
                       dropQuietest([](const Peer&) { return true; });
  // Removing a peer can change `errno`, which `rest` still has to log when nobody could go.
  errno = EMFILE;
  return isFound;
}

void Network::saveMemory() {
  size_t all = 0;
  for (const auto& each : peers_) all += each->held();
  // Also returns when there are no peers, so that `max_element` below has something to point at.
  if (all <= mostHeld) return;
  const uint32_t from = greediest(&Peer::held).first;
  (*std::ranges::max_element(peers_, {}, [=](const auto& each) {
    return each->address == from ? each->held() : 0;
  }))->drop();
}

void Network::remove(std::vector<std::unique_ptr<Peer>>::iterator peer) {
  // `left` gets the peer while it is still whole. Its pointer must leave `awake_` before it is
  // destroyed; closing its file takes it out of epoll.
  engine::guarded("a client leaves", [&] { left(**peer); });
  if (Player* const player = (*peer)->player) player->peer = nullptr;  // something has failed
  std::erase(awake_, peer->get());
  peers_.erase(peer);
}

// Whoever could not come in is still at the door: it would be tried again at once, and in vain.
void Network::rest() {
  constexpr int kPause = 1000;
  engine::log(std::string("nobody can come in: ") + std::strerror(errno));
  // Until then `wait` polls the listeners for no events.
  acceptsAt_ = clock.milliseconds() + kPause;
}

void Network::run() {
  while (!stopping_) {
    wait();
    runPosted();
    runDue();
    for (size_t i = 0; i < awake_.size(); ++i) awake_[i]->takeLate();  // which wakes others
    isTelling_ = mayTell();
    if (isTelling_) {
      // Gathered before anything is written, since `flush` may call `backAgain`, and whatever that
      // sends can lengthen `awake_`. Who is ending comes along even with nothing to send, for
      // `flush` also shuts down his line.
      std::vector<Peer*> waiting;
      for (Peer* const each : awake_)
        if (each->ending_ || !each->out_.empty()) waiting.push_back(each);
      inTurns(std::move(waiting), &Peer::flush);
      for (auto& peer : webPeers_) peer->flush();
    }
    endPeers();
  }
}

void Network::wait() {
  const int64_t now = clock.milliseconds();
  int64_t next = now + std::min(patience, 1000);  // also looks for peers that fell silent
  for (Peer* const each : awake_) {
    each->listen(now);
    next = std::min(next, each->nextLate());
  }
  // `isAwake_` has to agree with being in this list, or `wake` would add a peer twice or not at
  // all. Who rests has just been set by `listen` to wait for input, so epoll will report him.
  std::erase_if(awake_, [now](Peer* each) {
    each->isAwake_ = !each->rests(now);
    return !each->isAwake_;
  });
  if (!timers_.empty()) next = std::min(next, timers_.begin()->first.first);

  const short atDoor = now < acceptsAt_ ? 0 : POLLIN;
  // `receive` relies on this order: wake, epoll, three listeners, then the web clients as they lie
  // in `webPeers_`.
  std::vector<pollfd> files{{wake_, POLLIN, 0}, {events_, POLLIN, 0}};
  for (const int listener : listeners_) files.push_back({listener, atDoor, 0});
  for (auto& peer : webPeers_)
    files.push_back({peer->file(), short(POLLIN | (peer->waits() && isTelling_ ? POLLOUT : 0)), 0});
  // Only the eventfd is left, so posted work and timers go on while nobody is heard.
  if (isAsleep) files.resize(1);
  // A timer that was due 5 ms ago would give -5, and `poll` takes a negative time as forever.
  const bool isNews = ::poll(files.data(), files.size(), int(std::max(next - now, int64_t(0)))) > 0;
  if (isNews && !isAsleep) receive(files);
}

// Nobody was silent because this program stood still, as while its disk is slow.
void Network::countTurn() {
  constexpr int kLongest = 2000;
  const int64_t now = clock.milliseconds();
  // A wait lasts a second at most, so an ordinary idle round stays below the limit. After a round
  // of 5000 ms, everybody's times move on by 5000, but not past now.
  if (turnBegan_ != 0 && now - turnBegan_ > kLongest) excuse(now - turnBegan_);
  turnBegan_ = now;
}

void Network::excuse(int64_t milliseconds) {
  const int64_t now = clock.milliseconds();
  for (auto& peer : peers_)
    for (int64_t* const at : {&peer->heardAt_, &peer->fetchedAt_}) *at = std::min(*at + milliseconds, now);
}

std::vector<Peer*> Network::whoSpeaks() {
  epoll_event events[1024];  // who isn't among them comes first the next time
  const int count = ::epoll_wait(events_, events, int(std::size(events)), 0);
  std::vector<Peer*> speaking;
  for (int i = 0; i < count; ++i) {
    Peer* const peer = static_cast<Peer*>(events[i].data.ptr);
    peer->wake();
    // Input is read first even if the line has also hung up; `recv` finds the end by itself. Mere
    // room for writing only wakes the peer, and `run` flushes it later.
    if (events[i].events & EPOLLIN)
      speaking.push_back(peer);
    else if (events[i].events & ~uint32_t(EPOLLOUT))
      peer->drop();
  }
  return speaking;
}

// In the order in which `wait` asked for them.
void Network::receive(const std::vector<pollfd>& files) {
  const auto atDoor = files.begin() + 2;
  auto next = atDoor + 3;
  inTurns(whoSpeaks(), &Peer::receive);
  // Must come before the listeners, since accepting a web client changes `webPeers_` and `next`
  // would no longer fit it.
  for (auto& each : webPeers_)
    if (((next++)->revents & ~POLLOUT) && !engine::guarded("a web client", [&] { each->receive(posted); }))
      each->drop();
  const auto player = [this](bool game) {
    return [this, game](int file) {
      auto peer = std::make_unique<Peer>(*this, file, game);
      const auto isFromThere = [from = peer->address](const Peer& each) { return each.address == from; };
      const auto lines = std::ranges::count_if(peers_, [&](const auto& each) { return isFromThere(*each); });
      // The new peer isn't in `peers_` yet. If nobody from his address may go, returning destroys
      // him, which closes the file.
      if (size_t(lines) >= mostLines_ && !dropQuietest(isFromThere)) return;
      peers_.push_back(std::move(peer));
    };
  };
  if (atDoor[0].revents) accept(listeners_[0], player(true));
  if (atDoor[1].revents) accept(listeners_[1], player(false));
  if (atDoor[2].revents)
    accept(listeners_[2], [this](int file) {
      constexpr size_t kMost = 32;
      if (webPeers_.size() >= kMost) webPeers_.erase(webPeers_.begin());
      webPeers_.push_back(std::make_unique<WebPeer>(file, clock.milliseconds()));
    });
}

// Whoever has cost least comes first, among equals who plays and then who is new, and who has cost much when
// there is time left: so nobody can take it all, whatever he asks for.
void Network::inTurns(std::vector<Peer*> peers, const std::function<void(Peer&)>& work) {
  constexpr double kRound = 10;
  const int64_t now = clock.milliseconds();
  std::ranges::sort(peers, {}, [&](const Peer* each) {
    return std::tuple(spentOn_.used(each->address, now), spentOnLine_.used(each->number, now), !each->plays(),
                      -each->number);
  });
  const double begun = processorTime();
  double from = begun;
  for (Peer* const each : peers) {
    // Those left over lose nothing: unread input is reported by epoll again, unsent bytes stay in
    // `out_`, and their smaller use brings them forward next time.
    if (from - begun > kRound) return;
    if (!engine::guarded("a client", [&] { work(*each); })) each->drop();
    // Each end is the next beginning: from 100 to 103 costs 3, and `from` is then 103.
    const double to = processorTime(), cost = to - std::exchange(from, to);
    spentOn_.use(each->address, now, cost);
    spentOnLine_.use(each->number, now, cost);
  }
}

void Network::runPosted() {
  std::vector<std::function<void()>> posted;
  {
    // The counter is cleared before the queue is taken. The other way round, work posted in
    // between would lose its wake-up and lie there until the wait ended by itself.
    eventfd_t count;
    ::eventfd_read(wake_, &count);
    std::lock_guard guard(lock_);
    // Work runs without the lock, so it may post more, which waits for the next round.
    posted.swap(posted_);
  }
  for (auto& work : posted) engine::guarded("the server", work);
}

// One by one, for each may call off the next. What they begin has time until the next round.
void Network::runDue() {
  // The number keeps new timers out: if it is 500 and the last number is 7, one planned for at
  // once gets (500, 8), which is greater than (500, 7).
  const Due last(clock.milliseconds(), lastTimer_);
  while (!timers_.empty() && timers_.begin()->first <= last) {
    const auto timer = timers_.extract(timers_.begin());
    engine::guarded("the server", timer.mapped());
  }
}

void Network::pass(int64_t milliseconds) {
  const int64_t end = clock.milliseconds() + milliseconds;
  for (int64_t now = clock.milliseconds(); now < end; now = clock.milliseconds()) {
    // Goes from timer to timer, so that each finds the clock at its own time: of 10000 ms with a
    // timer at 3000, first 3000 are skipped, then 7000.
    const int64_t next = timers_.empty() ? end : std::clamp(timers_.begin()->first.first, now, end);
    clock.skip(next - now);
    excuse(next - now);
    // Or `countTurn` would take the skipped time for a standstill and excuse it a second time.
    turnBegan_ += next - now;
    runDue();
  }
  runDue();
}

void Network::lookAtAll(int64_t now) {
  saveMemory();
  for (size_t i = 0; i < peers_.size(); ++i) {
    Peer& peer = *peers_[i];
    if (isAsleep) peer.heardAt_ = now;
    engine::guarded("a silent client", [&] { peer.watch(now); });
  }
}

void Network::endPeers() {
  constexpr int kLongest = 1000, kLooks = 4;  // within that time
  // Before anybody is looked at, or a standstill would count as silence.
  countTurn();
  const int64_t now = clock.milliseconds();
  if (isAsleep || now >= looksAgainAt_) {
    lookAtAll(now);
    // With a patience of 10000 that is every 250 ms; a shorter patience makes it more often.
    looksAgainAt_ = now + std::min(patience, kLongest) / kLooks;
  }
  std::erase_if(webPeers_, [&](auto& each) { return !isAsleep && each->isGone(now, 2 * patience); });
  for (size_t i = 0; i < awake_.size();) {
    // `remove` also takes the peer out of `awake_`, so the next one moves to `i`. Looking here is
    // enough, because `drop` wakes and who is gone never rests.
    if (awake_[i]->gone_)
      remove(std::ranges::find(peers_, awake_[i], &std::unique_ptr<Peer>::get));
    else
      ++i;
  }
}

Peer* Network::find(int64_t number) {
  const auto found = std::ranges::find(peers_, number, [](const auto& peer) { return peer->number; });
  return found == peers_.end() ? nullptr : found->get();
}

void Network::stop() {
  // Set on the loop's own thread, so the flag needs no lock; the round under way is finished
  // first.
  post([this] { stopping_ = true; });
}

void Network::post(std::function<void()> work) {
  {
    std::lock_guard guard(lock_);
    posted_.push_back(std::move(work));
  }
  ::eventfd_write(wake_, 1);
}

auto Network::plan(int64_t milliseconds, std::function<void()> work) -> Due {
  // The running number keeps timers of the same millisecond apart and in the order they were
  // planned.
  return timers_.emplace(Due(clock.milliseconds() + milliseconds, ++lastTimer_), std::move(work))
      .first->first;
}

void Network::after(int64_t milliseconds, std::function<void()> work) { plan(milliseconds, std::move(work)); }

Timer Network::timer(int64_t milliseconds, std::function<void()> work) {
  // Once the work has been started its key is no longer in the map, and extracting it does
  // nothing.
  return Timer([this, due = plan(milliseconds, std::move(work))] { timers_.extract(due); });
}

}  // namespace server
