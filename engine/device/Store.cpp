/*
 * Plays a shop whose behaviour is set by a mode. start must come first, since it stores the
 * callbacks and products that buy relies on; its answer in a later frame sets ready_, without
 * which nothing sells. Purchases left unfinished are handed over right after ready.
 */
#include "engine/device/Store.h"

#include <algorithm>
#include <random>

namespace engine {

void Store::start(const std::vector<std::string>& products, Events events) {
  std::string all = "start";
  for (auto& each : products) all += " " + each;
  note(all);
  events_ = std::move(events);
  products_ = products;
  later([this] {
    // Relies on the order of Mode: those before Unavailable concern purchases only and let the
    // shop open.
    ready_ = mode_ < Mode::Unavailable;
    if (ready_) {
      events_.ready();
      // The list is emptied before the callbacks run, so each purchase is handed over once.
      for (const Purchase& each : std::exchange(unfinished_, {})) events_.bought(each);
      return;
    }
    events_.notReady(mode_ == Mode::Unavailable ? Trouble::Unavailable
                     : mode_ == Mode::Empty     ? Trouble::NoProducts
                                                : Trouble::UnknownApp);
  });
}

bool Store::sells(const std::string& product) const {
  return ready_ && std::ranges::find(products_, product) != products_.end();
}

// No two runs give the same, whatever their clock and chance are.
static std::string newNumber() {
  // Two draws of 32 bits make one number of 64.
  std::random_device chance;
  return std::to_string(uint64_t(chance()) << 32 | chance());
}

void Store::buy(const std::string& product) {
  note("buy " + product);
  if (mode_ == Mode::Silent) return;
  later([this, product] {
    // The mode is read again a frame later. A product that is not on the list fails in the same
    // way as a cancelled one.
    if (mode_ != Mode::Works || !sells(product)) return events_.failed(product, "cancelled by the user");
    const std::string number = newNumber();
    events_.bought({product, "order-" + number, "token-" + number});
  });
}

void Store::consume(const std::string& product) { note("consume " + product); }

void Store::prepare(const std::string& answer) {
  if (const auto [word, rest] = splitWord(answer); word == "unfinished") {
    const auto [product, more] = splitWord(rest);
    // The token comes last and takes all that remains. If it is empty, at least one of the three
    // parts was missing.
    const auto [order, token] = splitWord(more);
    if (token.empty()) throw std::invalid_argument("unfinished PRODUCT ORDER TOKEN");
    unfinished_.push_back({product, order, token});
    return;
  }
  mode_ = choose<Mode>(answer, {{"works", Mode::Works},
                                {"cancels", Mode::Cancels},
                                {"silent", Mode::Silent},
                                {"unavailable", Mode::Unavailable},
                                {"empty", Mode::Empty},
                                {"stranger", Mode::Stranger}});
}

}  // namespace engine
