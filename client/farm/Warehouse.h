#pragma once
#include <cstdint>
#include <vector>

#include "engine/core/Singles.h"

// What the own farm has given, as the server told last and with what has happened since.
class Warehouse {
 public:
  static Warehouse& gI() { return engine::single<Warehouse>(); }

  struct ProductItem {
    int16_t IDProduct = 0;
    int32_t countProduct = 0;
  };
  std::vector<ProductItem> listStoreProduct;
  int32_t emptyCapacity = 0, subCapacity = 0;  // free, and in all
  int16_t level = 0;

  ProductItem* find(int16_t IDProduct);
  void addProduct(int16_t IDProduct, int32_t count);
  void removeProduct(int16_t IDProduct, int32_t count);  // as far as it is there
};
