/*
 * Starts the phone's store with the products on sale, and lets one purchase run at a time. What
 * was bought goes on to InAppManager, whose product list must be filled before Intialize().
 */
#include "client/money/InAppPurchase.h"

#include "client/money/InAppManager.h"
#include "client/texts/money.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/core/log.h"

using engine::Store;

void InAppPurchase::Intialize() {
  // The flag is set and its old value tested in one step, so later calls do nothing unless the
  // start has failed.
  if (std::exchange(isStarted_, true)) return;
  InfoPopup::gI().startWaiting();
  const auto bought = [this](const Store::Purchase& purchase) {
    m_PurchaseInProgress = false;
    InAppManager::gI().onPurchaseInfo(purchase);
  };
  const auto failed = [this](const std::string& product, const std::string& why) {
    m_PurchaseInProgress = false;
    engine::log("not bought: " + product + ", " + why);
  };
  engine::store().start(InAppManager::gI().listProductID,
                        {.ready = [] { InfoPopup::gI().end(); },
                         .notReady = [this](Store::Trouble trouble) { OnInitializeFailed(trouble); },
                         .bought = bought,
                         .failed = failed});
}

void InAppPurchase::OnInitializeFailed(Store::Trouble trouble) {
  // Lets the next list of packs try the start again.
  isStarted_ = false;
  InfoPopup& info = InfoPopup::gI();
  info.end();
  if (trouble == Store::Trouble::Unavailable) info.startOK(MyTT::storeNotReady);
  if (trouble == Store::Trouble::NoProducts) info.startOK(MyTT::notInStore);
  if (trouble == Store::Trouble::UnknownApp) info.startOK(MyTT::appNotInStore);
}

void InAppPurchase::PurchaseButtonClick(const std::string& productID) {
  // A second tap during a purchase is dropped, and so is a product the store doesn't sell. Both
  // callbacks of the store clear the flag.
  if (m_PurchaseInProgress || !engine::store().sells(productID)) return;
  m_PurchaseInProgress = true;
  engine::store().buy(productID);
}
