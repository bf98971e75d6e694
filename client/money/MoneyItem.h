#pragma once
#include <cstdint>
#include <string>

// A pack of coins or gems that is for sale, all as it is told to the player.
struct MoneyItem {
  enum Type : int8_t { TYPE_CARD_L = 1, TYPE_CARD_X, TYPE_SMS_L, TYPE_SMS_X, TYPE_STORE_L, TYPE_STORE_X };
  int8_t type = 0;  // L: gems, X: coins
  std::string name;
  std::string productID;  // in the store; for a text message its number, "@" and what to write
  std::string numItemAdd, bonusItemAdd, price;
};
