#include "client/farm/animalFood.h"

#include "client/data/tables/HouseItemTable.h"
#include "client/home/FarmService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/texts/buying.h"
#include "client/ui/popups/InfoPopup.h"

void askForFood(const HouseItemInfo& food) {
  InfoPopup::gI().askHowMany(MyTT::bancomuonmua + food.name, InfoPopup::kMostItems, [food](int32_t count) {
    if (!InfoPopup::gI().canPay(Price::fromZero(food.moneyType, food.price), count)) return;
    const TouchCheck touch;
    FarmService::gI().Stable_BuyFood(food.IDInfo, count);
  });
}
