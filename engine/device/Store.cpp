#include "engine/device/Store.h"

#include <algorithm>

namespace engine {

void Store::start(const std::vector<std::string>& products, Events events) {
  std::string all = "start";
  for (auto& each : products) all += " " + each;
  note(all);
  events_ = std::move(events);
  products_ = products;
  later([this] {
    ready_ = mode_ < Mode::Unavailable;
    if (ready_) return events_.ready();
    events_.notReady(mode_ == Mode::Unavailable ? Trouble::Unavailable
                     : mode_ == Mode::Empty     ? Trouble::NoProducts
                                                : Trouble::UnknownApp);
  });
}

bool Store::sells(const std::string& product) const {
  return ready_ && std::ranges::find(products_, product) != products_.end();
}

void Store::buy(const std::string& product) {
  note("buy " + product);
  if (mode_ == Mode::Silent) return;
  later([this, product] {
    if (mode_ != Mode::Works || !sells(product)) return events_.failed(product, "cancelled by the user");
    std::string number = std::to_string(++orders_);
    events_.bought({product, "order-" + number, "token-" + number});
  });
}

void Store::consume(const std::string& product) { note("consume " + product); }

void Store::prepare(const std::string& answer) {
  mode_ = choose<Mode>(answer, {{"works", Mode::Works},
                                {"cancels", Mode::Cancels},
                                {"silent", Mode::Silent},
                                {"unavailable", Mode::Unavailable},
                                {"empty", Mode::Empty},
                                {"stranger", Mode::Stranger}});
}

}  // namespace engine
