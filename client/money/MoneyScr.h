#pragma once
#include <functional>
#include <string>
#include <vector>

#include "client/money/MoneyItem.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class InputField;
class ScrollView;
}  // namespace engine
class Dialog;

// Where packs of gems and coins are bought: with a card, by text message, or in the phone's store. It opens
// when the server has told what is for sale.
class MoneyScr : public MyScreen {
 public:
  static MoneyScr& gI() { return engine::single<MoneyScr>(); }
  MoneyScr();

  using Packs = std::vector<MoneyItem>;
  void setListMoney(Packs listMCard, Packs listMSMS, Packs listMStore);
  void show() override;

  enum Command { OK, Cancel };
  void commandAction(int index) override;
  bool goBack() override;
  void updateKey() override;
  void clearData();  // the client starts over

  Packs listMoneyCard, listMoneySMS, listMoneyStore;
  enum View { PAINT_SELECT, PAINT_CARD, PAINT_SMS, PAINT_STORE } curPaint = PAINT_SELECT;
  int curStep = 0;  // with cards: 0 choosing a pack, 1 typing
  MoneyItem curMoneyItem;

 private:
  struct Cell {
    std::string picture;
    const MoneyItem* pack;  // none: it stands for a whole kind
    std::function<void()> choose;
    std::string way = {};  // its name
  };
  const Packs& packsOf(View view) const;
  void open(View view);
  std::vector<Cell> cellsOf(View kind);
  void layStrip(const std::vector<Cell>& cells);
  void fillBox();
  void typeCard(const MoneyItem& pack);
  void doAddMoney1();
  void doActionBuy(const MoneyItem& pack);

  Dialog* lastDialog_ = nullptr;  // a store that was open below

 public:  // bound from the template
  engine::Ref<engine::Label> txtTitle;
  engine::Ref<engine::Object> objBack, boxGem, objStrip, objCard;
  engine::Ref<engine::ScrollView> strip;
  engine::Ref<engine::InputField> CardSeri, CardPass;
  MyButton btnOK, btnCancel, btnBack;
};
