/*
 * Keeps the farm's products in the order of the file and finds them by id.
 */
#pragma once
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

// What the farm yields.
struct ProductInfo {
  int16_t IDProduct = 0;
  std::string name;
  int32_t price = 0;  // coins for one
  int16_t IDIcon = 0;
  // Neither Tab nor isNew is a column, so a row just read has 0 and true.
  int8_t Tab = 0;  // in the warehouse: 0 crops, 1 what animals give
  bool isNew = true;

  static void columns(auto& file, auto& product) {
    file(product.IDProduct, trimmed(product.name), product.price, product.IDIcon);
  }
};

class ProductTable {
 public:
  // Ids must fit 16 bits: 65543 would be looked up as 7.
  std::shared_ptr<ProductInfo> getProductInfo(int32_t idProduct) const {
    return productList.find(int16_t(idProduct));
  }

  Records<&ProductInfo::IDProduct> productList;

  struct File {
    std::vector<ProductInfo> products;
    static void columns(auto& file, auto& table) { file(table.products); }
    void publish();
  };
};
