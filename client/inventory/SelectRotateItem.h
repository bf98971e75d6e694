#pragma once
#include <string>
#include <vector>

#include "client/shop/SpotScreen.h"
#include "client/shop/StoreOwner.h"

// What the wheel can give: the player tries it on and says what it should be. The server then opens the
// wheel, a screen over this one (with `isOver`), which calls its `update` and `updateKey` and leaves by its
// `goBack`.
class SelectRotateItem : public SpotScreen, private StoreOwner {
 public:
  static SelectRotateItem& gI() { return engine::single<SelectRotateItem>(); }
  SelectRotateItem();

  struct Prize {
    int16_t idPart = -1, idPartLoad = -1;  // what it is, and what is shown in its place
    std::string utfQuestion, utfPrice, utfLeftTime;
  };
  void StartSelectItem(std::vector<Prize> prizes);
  void takeAgain() override { StartSelectItem(std::move(prizes_)); }

 private:
  int openTab(size_t) override { return int(prizes_.size()); }
  size_t id(int row) const override;
  StoreLook look(int row) const override;
  bool use(int row) override;
  void select();
  void showDetails(int row) override;
  void closeStore() override { goBack(); }

  std::vector<Prize> prizes_;
};
