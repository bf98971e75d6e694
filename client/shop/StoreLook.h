#pragma once
#include <string>
#include <vector>

#include "client/base/Price.h"
#include "client/data/pictures.h"

namespace engine {
class Object;
}

// What a cell of a shop tells of a thing.
struct StoreLook {
  PictureOf picture;             // asked for until it has come
  std::vector<PictureOf> rocks;  // inlaid in it
  std::string text;              // a price or a count; empty: nothing stands there
  Money money = Money::None;     // whose sign stands beside the text
  std::string count;             // of several that are sold together
  std::string old;               // the price before a sale, struck through
  int8_t label = 0;              // ItemPart::NEW, HOT or SALE_OFF
  bool isLocked = false;
  std::string level;        // that opens the lock
  bool isSelected = false;  // among several
  bool hasDetails = false;  // a button leads to them
  std::string buy;          // what the button of the chosen one says; empty: it has none
  std::string use;          // what the button says that it has in any case; empty: it has none
  enum class InUse : int8_t { No, Yes, Unmarked } inUse = InUse::Unmarked;  // of what is put on and off

  StoreLook& cost(Price price);  // as its text
};

// Prices in the cells of shops: 999.999, then 1.000K.
std::string convertMoneyShop(int64_t money);

// A text with the sign of its money, in its colour. The object holds a "Text" and a "RawImage".
void showPrice(engine::Object& price, const std::string& text, Money money);

// What the player has, at the foot of a shop: "Coin", "Gem" and "GemLock", each with a "Text".
void showBalances(engine::Object& bar);
