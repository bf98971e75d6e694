#pragma once
#include <memory>
#include <span>
#include <vector>

#include "client/shop/CastStore.h"
#include "client/ui/MyScreen.h"

class Figure;
struct ItemPart;

// The shops of clothes, with a room of their own: one tries things on in front of it, and comes out dressed
// in what was bought.
class ShopScr : public MyScreen, private CastStore {
 public:
  static ShopScr& gI() { return engine::single<ShopScr>(); }
  ShopScr();
  ~ShopScr() override;

  int TypeShop = 1;         // whose goods are sold, see ItemPart::shop
  void setTypeShop(int n);  // as doors and the server say it

  void show() override;
  bool isJoinShop = false;  // it opens when the server has named the reader
  void doBack();            // asks to leave
  void exit();              // the server agrees

  struct Bought {
    int32_t coins = 0, gems = 0;
    std::vector<int16_t> parts, worn;  // `worn` is all that the player wears now
  };
  void onBuyPart(const Bought& bought);

  std::unique_ptr<Figure> defaultMirel;  // tries things on
  void clearData();

  void update() override;
  void updateKey() override;
  bool goBack() override;

 private:
  void showStore();
  void createDefaultChar();
  bool isOffered(const ItemPart& part) const;

  void adjust(const CastType& entry, StoreLook& look) const override;
  bool tryOn(const CastType& entry) override;
  void confirm(const CastType& entry) override;
  void closeStore() override;

  int lastMap_;
  bool isBoy_ = true;  // whom the goods are for
};
