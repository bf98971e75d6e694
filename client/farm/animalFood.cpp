/*
 * Asks how many units of an animal food to buy and, if the purse can pay for them, sends the
 * order.
 */
#include "client/farm/animalFood.h"

#include "client/data/tables/HouseItemTable.h"
#include "client/home/FarmService.h"
#include "client/home/homeGoods.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shop/BuyManyPopup.h"
#include "client/shop/StoreLook.h"
#include "client/ui/popups/InfoPopup.h"

void askForFood(const HouseItemInfo& food) {
  // Holds its own copy of the food, as it may run after this call has returned.
  const auto buy = [food](int32_t count, Money) {
    if (!InfoPopup::gI().canPay(food.cost(), count)) return;
    const TouchCheck touch;
    FarmService::gI().Stable_BuyFood(food.IDInfo, count);
  };
  BuyManyPopup::gI().start(food.name, lookOf(food).picture, {food.cost()}, buy);
}
