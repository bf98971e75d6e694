#pragma once
#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

namespace server {

class Network;

// Passwords are kept as hashes, which take long and much memory on purpose. They are reckoned beside the
// server's thread, two at a time; `then` runs on it again, with nothing when there is no memory left. Whoever
// has an account waits neither for accounts that were used more often lately, nor for those who want one,
// unless he has logged in more than ten times himself.
class Passwords {
 public:
  explicit Passwords(Network& network);
  ~Passwords();
  void hash(std::string password, std::function<void(std::optional<std::string> hash)> then);
  void compare(std::string password, std::string hash, double used,
               std::function<void(std::optional<bool> fits)> then);
  static bool isWeak(const std::string& hash);  // made when less was usual

 private:
  struct Job {
    std::function<void()> work, failed;
  };
  void run(double turn, Job job);
  void serve();

  Network& network_;
  std::mutex lock_;
  std::condition_variable wake_;
  std::multimap<double, Job> jobs_;  // in turn
  bool ending_ = false;
  std::vector<std::thread> workers_;
};

}  // namespace server
