#include "server/login/Passwords.h"

#include <sodium.h>

#include <limits>
#include <stdexcept>

#include "engine/core/log.h"
#include "server/Network.h"

namespace server {

static constexpr auto kTime = crypto_pwhash_OPSLIMIT_INTERACTIVE;
static constexpr auto kMemory = crypto_pwhash_MEMLIMIT_INTERACTIVE;

Passwords::Passwords(Network& network) : network_(network) {
  if (sodium_init() < 0) throw std::runtime_error("no source of chance for passwords");
  for (int i = 0; i < 2; ++i) workers_.emplace_back([this] { serve(); });
}

Passwords::~Passwords() {
  {
    std::lock_guard guard(lock_);
    ending_ = true;
  }
  wake_.notify_all();
  for (auto& worker : workers_) worker.join();
}

void Passwords::hash(std::string password, std::function<void(const std::string&)> then) {
  constexpr double kLast = std::numeric_limits<double>::max();
  run(kLast, [this, password = std::move(password), then = std::move(then)] {
    char hash[crypto_pwhash_STRBYTES];
    if (crypto_pwhash_str(hash, password.data(), password.size(), kTime, kMemory) != 0)
      throw std::runtime_error("no memory for a password");
    network_.post([then, hash = std::string(hash)] { then(hash); });
  });
}

void Passwords::compare(std::string password, std::string hash, double used, std::function<void(bool)> then) {
  run(used, [this, password = std::move(password), hash = std::move(hash), then = std::move(then)] {
    const bool fits = crypto_pwhash_str_verify(hash.c_str(), password.data(), password.size()) == 0;
    network_.post([then, fits] { then(fits); });
  });
}

bool Passwords::isWeak(const std::string& hash) {
  return crypto_pwhash_str_needs_rehash(hash.c_str(), kTime, kMemory) == 1;
}

void Passwords::run(double turn, std::function<void()> job) {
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
    const auto job = std::move(jobs_.extract(jobs_.begin()).mapped());
    guard.unlock();
    engine::guarded("a password", job);
    guard.lock();
  }
}

}  // namespace server
