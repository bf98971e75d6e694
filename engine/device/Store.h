#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/device/Service.h"

namespace engine {

// Sells things for real money. Here nobody pays.
class Store : public Service {
 public:
  enum class Trouble { Unavailable, NoProducts, UnknownApp, Other };
  struct Purchase {
    std::string product, order, token;
  };
  // Who is told. `failed` says why, for the log.
  struct Events {
    std::function<void()> ready;
    std::function<void(Trouble)> notReady;
    std::function<void(const Purchase&)> bought;
    std::function<void(const std::string& product, const std::string& why)> failed;
  };

  void start(const std::vector<std::string>& products, Events events);
  bool ready() const { return ready_; }
  bool sells(const std::string& product) const;
  void buy(const std::string& product);
  void consume(const std::string& product);  // it may then be bought again

  // "works", "cancels" or "silent" (no answer ever comes) for purchases; "unavailable", "empty" or "stranger"
  // for the next start. "unfinished PRODUCT ORDER TOKEN" was bought in an earlier run and is handed over
  // then.
  void prepare(const std::string& answer) override;

 private:
  enum class Mode { Works, Cancels, Silent, Unavailable, Empty, Stranger };
  Mode mode_ = Mode::Works;
  Events events_;
  std::vector<std::string> products_;
  std::vector<Purchase> unfinished_;
  bool ready_ = false;
};

inline Store& store() { return single<Store>(); }

}  // namespace engine
