#pragma once
#include <initializer_list>

#include "client/base/CastType.h"
#include "client/shop/StoreLook.h"

// What stands in the grid, by the kinds of CastType: how a shop shows it, and what its details say. Features
// add rows in their own source files:
//
//   static const StoreKinds pets{{CastType::PET, lookOfPet, showPet}};
struct StoreKinds {
  struct Row {
    int8_t kind;
    StoreLook (*look)(const CastType& entry);
    void (*showDetails)(const CastType& entry);
  };
  StoreKinds(std::initializer_list<Row> rows);

  static StoreLook lookOf(const CastType& entry);  // of an unknown kind: empty
  static void showDetails(const CastType& entry);
};
