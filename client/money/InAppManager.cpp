/*
 * Reports store purchases one by one to the billing address, and tells the player and the game
 * server how each report ended. onPurchaseInfo() queues a purchase and post() sends the first of
 * the queue; update() looks for the answer each frame, and finish() closes the report and posts
 * the next. A set sendWWW means that a request is in flight. The purchase stays at the front of
 * the queue until finish(), since update() still needs its product.
 */
#include "client/money/InAppManager.h"

#include "client/base/RMS.h"
#include "client/characters/Mirel.h"
#include "client/money/InAppPurchase.h"
#include "client/money/SendCheckInAPP.h"
#include "client/net/GlobalService.h"
#include "client/shell/Moment.h"
#include "client/texts/money.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/core/Loop.h"
#include "engine/net/HttpRequest.h"

using engine::HttpRequest;

static const At frame(Moment::FramePurchases, [] { InAppManager::gI().update(); });

InAppManager::InAppManager() = default;
InAppManager::~InAppManager() = default;

void InAppManager::setListProductID(std::vector<std::string> listProduct) {
  // Stored first, because Intialize() starts the store with this list.
  listProductID = std::move(listProduct);
  InAppPurchase::gI().Intialize();
}

void InAppManager::purchaseProduct(const std::string& productID) {
  InAppPurchase::gI().PurchaseButtonClick(productID);
}

// --- The billing address

// What tells of a payment crosses a network only encrypted.
std::string InAppManager::linkServerCheck() const {
  const std::string here = "http://127.0.0.1", plain = "http://";
  const std::string stored = RMS::loadRMSString("linkServerCheck");
  if (stored.empty()) return here + ":" + std::to_string(billingPort) + "/";
  // The colon or slash must follow the host, or a longer name that merely begins alike would pass
  // for this machine.
  const bool isLocal = stored.starts_with(here + ":") || stored.starts_with(here + "/") ||
                       stored.starts_with("http://localhost:") || stored.starts_with("http://localhost/");
  if (isLocal || !stored.starts_with(plain)) return stored;
  return "https://" + stored.substr(plain.size());
}

void InAppManager::onPurchaseInfo(const engine::Store::Purchase& purchase) {
  waiting_.push_back(purchase);
  // With a request in flight the purchase just waits; finish() comes to it.
  if (!sendWWW) post();
}

void InAppManager::post() {
  constexpr size_t kLongestAnswer = 1000;
  const Mirel* const own = Mirel::own();
  if (!own) return waiting_.clear();  // the store brings them again
  const auto& [product, order, token] = waiting_.front();
  HttpRequest::Form form{{"username", own->name}};
  if (!order.empty()) form.emplace_back("orderid", order);
  if (!product.empty()) form.emplace_back("product", product);
  form.emplace_back("token", token);
  // Empty texts stand for the last ones, so without this a purchase lacking one would be reported
  // with that of the purchase before.
  SendCheckInAPP::gI().clear();
  SendCheckInAPP::gI().sendCheckInApp(SendCheckInAPP::Posted, product, order);
  sendWWW = std::make_unique<HttpRequest>(linkServerCheck(), form, kLongestAnswer);
  timeUpdateWWW = 0;
}

void InAppManager::update() {
  constexpr float kPatience = 10;
  if (!sendWWW) return;
  if (!sendWWW->finished()) {
    timeUpdateWWW += engine::loop().frameSeconds();
    // After ten seconds the request is given up; the purchase isn't consumed, so the store still
    // keeps it.
    if (timeUpdateWWW > kPatience) finish("E5");
    return;
  }
  if (!sendWWW->error().empty()) return finish("E4");
  const std::string answer(sendWWW->text());
  // Both answers settle the purchase, though only "1" credits it. This must come before finish(),
  // which takes the purchase off the queue.
  if (answer == "1" || answer == "2") engine::store().consume(waiting_.front().product);
  finish(answer == "1" ? "" : answer == "2" ? "E2" : "E3");
}

void InAppManager::finish(const std::string& fault) {
  InfoPopup::gI().end();
  InfoPopup::gI().startOK(fault.empty() ? MyTT::MuaHangThanhCong
                                        : MyTT::MuaHangThatBai + " (CODE: " + fault + ")");
  SendCheckInAPP::gI().sendCheckInApp(fault.empty() ? SendCheckInAPP::Credited : SendCheckInAPP::Failed);
  // Let go before the next post(), which may return without a request when there is no own
  // character.
  sendWWW.reset();
  waiting_.pop_front();
  if (!waiting_.empty()) post();
}

// --- What the game server hears of it

void SendCheckInAPP::sendCheckInApp(Status status, const std::string& IDProduct,
                                    const std::string& TokenCheck) {
  if (!IDProduct.empty()) productID = IDProduct;
  if (!TokenCheck.empty()) token = TokenCheck;
  GlobalService::gI().sendCheckInApp(productID, token, status);
}

void SendCheckInAPP::clear() {
  productID.clear();
  token.clear();
}
