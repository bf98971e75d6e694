#pragma once
#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace server {

class Network;

// Passwords are kept as hashes, which take long and much memory on purpose. They are reckoned beside the
// server's thread, two at a time; `then` runs on it again. Whoever has an account doesn't wait for those who
// want one, nor for accounts that were used more often lately.
class Passwords {
 public:
  explicit Passwords(Network& network);
  ~Passwords();
  void hash(std::string password, std::function<void(const std::string& hash)> then);
  void compare(std::string password, std::string hash, double used, std::function<void(bool fits)> then);
  static bool isWeak(const std::string& hash);  // made when less was usual

 private:
  void run(double turn, std::function<void()> job);
  void serve();

  Network& network_;
  std::mutex lock_;
  std::condition_variable wake_;
  std::multimap<double, std::function<void()>> jobs_;  // in turn
  bool ending_ = false;
  std::vector<std::thread> workers_;
};

}  // namespace server
