#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "engine/core/Object.h"
#include "engine/core/Singles.h"

// The signs over the heads of those who have a stall. A tap opens it.
class ShopTradePopup {
 public:
  static ShopTradePopup& gI() { return engine::single<ShopTradePopup>(); }

  // The seller takes the pose of one; who is still on the way gets the sign on arrival.
  void setShopTradeOther(const std::string& callSell, int32_t userID);
  void deleteShopTradeOther(int32_t userId);  // and stands up
  bool isOpen(int32_t userId) const { return listShopTradeOther_.contains(userId); }
  void clearShopTradeOther();
  void turnOnShopTradeOther(bool turnOn);
  bool isClick = true;  // not while one has a stall oneself

 private:
  std::map<int32_t, engine::Ref<engine::Object>> listShopTradeOther_;
  bool turnOn_ = true;
};
