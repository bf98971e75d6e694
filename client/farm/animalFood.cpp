#include "client/farm/animalFood.h"

#include "client/data/tables/HouseItemTable.h"
#include "client/home/FarmService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/texts/buying.h"
#include "client/texts/money.h"
#include "client/ui/popups/InfoPopup.h"

void askForFood(const HouseItemInfo& food) {
  InfoPopup::gI().askHowMany(MyTT::bancomuonmua + food.name, InfoPopup::kMostItems, [food](int32_t count) {
    if (!Price::fromZero(food.moneyType, food.price).canPay(Canvas::gI().purse, count))
      return InfoPopup::gI().startOK(MyTT::bankodutien);
    const TouchCheck touch;
    FarmService::gI().Stable_BuyFood(food.IDInfo, count);
  });
}
