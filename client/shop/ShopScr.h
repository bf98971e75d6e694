#pragma once
#include <memory>
#include <vector>

#include "client/shop/CastStore.h"
#include "client/shop/ShopGoods.h"
#include "client/shop/WayBack.h"
#include "client/ui/Coverable.h"
#include "client/ui/MyScreen.h"

class Figure;
class Mirel;
struct ItemPart;

// The shops of clothes, pets and what babies need, with a room of their own. One sees on a figure what one
// could buy, and comes out dressed in what one has bought.
class ShopScr : public MyScreen, public Coverable, private CastStore {
 public:
  static ShopScr& gI() { return engine::single<ShopScr>(); }
  ShopScr();
  ~ShopScr() override;

  int TypeShop = ShopGoods::Clothes;  // whose goods are sold, see ItemPart::shop
  void setTypeShop(int n);            // as doors and the server say it
  bool isNewCarShop = false;  // the store of the races shows the goods, and leads to the map of all places

  void show() override;
  void takeAgain() override { show(); }
  void doBack();        // asks to leave
  bool isOpen() const;  // with its goods
  bool isLeaving() const { return IsCurrent() && wayBack_.isAsked(); }
  void exit();  // the server agrees

  struct Bought {
    int32_t coins = 0, gems = 0;
    std::vector<int16_t> parts, worn;  // `worn` is all that the player wears now
  };
  void onBuyPart(const Bought& bought);

  std::unique_ptr<Figure> defaultMirel;  // tries things on; none where babies do
  void clearData();

  void update() override;
  void updateKey() override;
  bool goBack() override;

 private:
  bool openStore(Lists lists, int tab = ALL);
  void showButtons();
  void switchGender(bool isBoy);
  void refeshClothPlayer();

  void createDefaultChar();
  void loadBaby();
  void showOwnPet();
  void showPet(int16_t kind);
  bool sellsCars() const;
  bool isMainChar() const;  // the goods are for the player's own gender
  bool canBuy() const;      // others' can only be tried on
  void tryOnBaby(const ItemPart& part);

  StoreScreen& store() const override;
  void adjust(const CastType& entry, StoreLook& look) const override;
  bool tryOn(const CastType& entry) override;
  void confirm(const CastType& entry) override;
  void buyPart(const ItemPart& part);
  void closeStore() override;

  ShopGoods goods_;
  WayBack wayBack_;
  bool isBoy_ = true;  // whom the goods are for
  int inventory_ = 0;  // the changes of it that the goods show
};
