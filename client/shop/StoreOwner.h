#pragma once
#include <cstddef>
#include <string>

#include "client/shop/StoreLook.h"

// Who shows goods in the store's grid, and hears what the player does with them. Rows are those of the open
// tab.
class StoreOwner {
 public:
  virtual ~StoreOwner() = default;
  virtual int openTab(size_t tab) = 0;   // how many goods it has
  virtual size_t id(int row) const = 0;  // of the thing that stands there now
  virtual StoreLook look(int row) const = 0;
  virtual const std::string& ifEmpty() const;  // what an empty tab says
  virtual bool use(int row) = 0;               // it was tapped, and is chosen if the answer is yes
  virtual void buy(int /*row*/) {}             // by the button of the chosen one
  virtual void showDetails(int /*row*/) {}
  virtual void closeStore() = 0;                 // the way back was tapped
  virtual bool hasChosen() const;                // something for the command below the goods
  virtual float freeFrom() const { return 0; }   // pixels at the left that it covers by itself
  virtual bool letsGo() const { return false; }  // a tap on the chosen one chooses nothing again
};
