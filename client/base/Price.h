#pragma once
#include <algorithm>
#include <cstdint>
#include <limits>
#include <string>

#include "client/base/Purse.h"

enum class Money : int8_t { Coins, Gems, None };  // None: it is free, or not sold

// What one thing costs. Several cost more than 32 bits hold.
struct Price {
  Money money = Money::None;
  int32_t amount = 0;

  // The tables count their kinds of money from 0 or from 1.
  static Price fromZero(int code, int32_t amount) { return of(code, amount); }
  static Price fromOne(int code, int32_t amount) { return of(code - 1, amount); }
  // Some of the latter know no third kind: whatever isn't coins is gems.
  static Price coinsOrGems(int code, int32_t amount) {
    return {code == 1 ? Money::Coins : Money::Gems, amount};
  }

  int64_t total(int64_t times = 1) const { return money == Money::None ? 0 : amount * times; }
  // Locked gems pay first, but never for presents.
  bool canPay(const Purse& purse, int64_t times = 1, bool withLocked = true) const {
    return total(times) <= has(purse, withLocked);
  }
  std::string text(int64_t times = 1) const;  // "500 Coins"

  // What the client charges by itself, until the server tells the true balances.
  void takeFrom(Purse& purse) const {
    const auto take = [](int32_t& from, int64_t what) {
      from = int32_t(std::clamp<int64_t>(from - what, 0, std::numeric_limits<int32_t>::max()));
    };
    if (money == Money::Coins) take(purse.money1, amount);
    if (money != Money::Gems) return;
    const int32_t locked = std::min(amount, purse.money3);
    take(purse.money3, locked);
    take(purse.money2, int64_t(amount) - locked);
  }

  friend bool operator==(const Price&, const Price&) = default;

 private:
  static Price of(int code, int32_t amount) {
    return code == 0 ? Price{Money::Coins, amount} : code == 1 ? Price{Money::Gems, amount} : Price{};
  }
  int64_t has(const Purse& purse, bool withLocked) const {
    return money == Money::Coins  ? purse.money1
           : money == Money::Gems ? int64_t(purse.money2) + (withLocked ? purse.money3 : 0)
                                  : 0;
  }
};
