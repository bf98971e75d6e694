#pragma once
#include <string>

#include "engine/core/Singles.h"
#include "engine/device/Store.h"

// The connection to the phone's store, and what the store tells.
class InAppPurchase {
 public:
  static InAppPurchase& gI() { return engine::single<InAppPurchase>(); }

  void Intialize();  // with the products of the first list of packs; later ones are not added
  void PurchaseButtonClick(const std::string& productID);

  bool m_PurchaseInProgress = false;  // the store has not answered yet

 private:
  void OnInitializeFailed(engine::Store::Trouble trouble);
  bool isStarted_ = false;
};
