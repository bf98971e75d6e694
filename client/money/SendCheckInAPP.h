#pragma once
#include <string>

#include "engine/core/Singles.h"

// Keeps the game server informed of what becomes of the last purchase.
class SendCheckInAPP {
 public:
  static SendCheckInAPP& gI() { return engine::single<SendCheckInAPP>(); }

  enum Status { Posted, Credited, Failed };
  // Empty texts stand for those of the last report.
  void sendCheckInApp(Status status, const std::string& IDProduct = {}, const std::string& TokenCheck = {});
  void clear();

  std::string productID, token;
};
