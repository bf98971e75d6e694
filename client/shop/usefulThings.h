#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "client/shop/StoreLook.h"

struct ShopItemInfo;
struct SuportItem;

// What the shops of food and useful things sell. The server says which of them are open.
StoreLook lookOf(const ShopItemInfo& item);
StoreLook lookOf(const SuportItem& item);
std::vector<std::shared_ptr<ShopItemInfo>> thingsOf(int8_t tab);  // those that are known
void showDetails(const ShopItemInfo& item, const std::string& text);
void startBuySupItem(
    const std::string& question, int idItem, int typeShop, std::function<void()> accepted = [] {});
