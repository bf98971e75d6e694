/*
 * Hashes and checks passwords with libsodium on threads of its own. `hash` and `compare` pack the
 * work and an answer for failure into a job, `run` queues it by its turn, and `serve` takes the
 * lowest turn first. `lock_` guards the queue and `ending_`; answers go back through
 * `network_.post`.
 */
#include "server/login/Passwords.h"

#include <sodium.h>

#include <cerrno>
#include <new>
#include <stdexcept>

#include "engine/core/log.h"
#include "server/Network.h"

namespace server {

static constexpr auto kTime = crypto_pwhash_OPSLIMIT_INTERACTIVE;
static constexpr auto kMemory = crypto_pwhash_MEMLIMIT_INTERACTIVE;

Passwords::Passwords(Network& network) : network_(network) {
  // Has to come before the workers, which use the library. Only a negative result is a failure: 1
  // means it was ready already.
  if (sodium_init() < 0) throw std::runtime_error("no source of chance for passwords");
  for (int i = 0; i < 2; ++i) workers_.emplace_back([this] { serve(); });
}

Passwords::~Passwords() {
  {
    std::lock_guard guard(lock_);
    // Set under the lock, so a worker about to sleep can't miss it. Jobs still queued are dropped
    // unanswered.
    ending_ = true;
  }
  wake_.notify_all();
  for (auto& worker : workers_) worker.join();
}

void Passwords::hash(std::string password, std::function<void(std::optional<std::string>)> then) {
  // A comparison with 3 recent logins goes before this, one with 12 after it. Equal turns keep
  // their order of arrival.
  constexpr double kSeldom = 10;
  const auto work = [this, password = std::move(password), then] {
    char hash[crypto_pwhash_STRBYTES];
    if (crypto_pwhash_str(hash, password.data(), password.size(), kTime, kMemory) != 0)
      throw std::bad_alloc();
    network_.post([then, hash = std::string(hash)] { then(hash); });
  };
  run(kSeldom, {work, [then = std::move(then)] { then({}); }});
}

void Passwords::compare(std::string password, std::string hash, double used,
                        std::function<void(std::optional<bool>)> then) {
  const auto work = [this, password = std::move(password), hash = std::move(hash), then] {
    // The check fails alike for a wrong password and for missing memory; only `errno` tells them
    // apart, so an old value must not linger.
    errno = 0;
    const bool fits = crypto_pwhash_str_verify(hash.c_str(), password.data(), password.size()) == 0;
    if (!fits && errno == ENOMEM) throw std::bad_alloc();  // which says nothing about the password
    network_.post([then, fits] { then(fits); });
  };
  run(used, {work, [then = std::move(then)] { then({}); }});
}

bool Passwords::isWeak(const std::string& hash) {
  return crypto_pwhash_str_needs_rehash(hash.c_str(), kTime, kMemory) == 1;
}

void Passwords::run(double turn, Job job) {
  {
    std::lock_guard guard(lock_);
    jobs_.emplace(turn, std::move(job));
  }
  wake_.notify_one();
}

void Passwords::serve() {
  std::unique_lock guard(lock_);
  while (true) {
    wake_.wait(guard, [this] { return ending_ || !jobs_.empty(); });
    if (ending_) return;
    const Job job = std::move(jobs_.extract(jobs_.begin()).mapped());
    // Unlocked while it works, else nobody could queue a job meanwhile.
    guard.unlock();
    if (!engine::guarded("a password", job.work)) network_.post(job.failed);
    guard.lock();
  }
}

}  // namespace server
