#pragma once
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Singles.h"
#include "engine/device/Store.h"

namespace engine {
class HttpRequest;
}

// Reports what was bought in the phone's store to the game's billing address, which credits it. One purchase
// after the other; the store keeps each until that address has said yes or no, and brings it again after the
// next start.
class InAppManager {
 public:
  static InAppManager& gI() { return engine::single<InAppManager>(); }
  InAppManager();
  ~InAppManager();

  void setListProductID(std::vector<std::string> listProduct);
  void purchaseProduct(const std::string& productID);
  void onPurchaseInfo(const engine::Store::Purchase& purchase);
  void update();  // each frame

  // The billing address: the stored setting of that name, or a page on this machine.
  std::string linkServerCheck() const;
  int billingPort = 19166;

  std::vector<std::string> listProductID;
  std::unique_ptr<engine::HttpRequest> sendWWW;  // in flight
  float timeUpdateWWW = 0;                       // seconds since it was sent

 private:
  void post();
  void finish(const std::string& fault);         // empty: it was credited
  std::deque<engine::Store::Purchase> waiting_;  // the first one is in flight
};
