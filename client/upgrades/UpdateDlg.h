#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/base/Price.h"
#include "client/inventory/Inventory.h"
#include "client/shop/CastStore.h"
#include "client/shop/SpotScreen.h"
#include "client/ui/parts/MyButton.h"
#include "client/upgrades/recipes.h"
#include "engine/core/Task.h"

class LatePicture;

// A rock becomes a better one, clothes become others, or a rock is set into what the player wears. He chooses
// what, and pays with materials and money; the server says whether it succeeds. One attempt is under way at a
// time. A copy of the player shows how it would look.
class UpdateDlg : public SpotScreen, private CastStore {
 public:
  static UpdateDlg& gI() { return engine::single<UpdateDlg>(); }
  UpdateDlg();

  // The server opens it; for an inlay it tells into which clothes.
  void openUpgradeItem(UpgradeType type, std::vector<Inventory::Piece> listItemCanUpdate = {});

  void take(int16_t id);  // to be worked on, or what place was tapped for

  struct Result {
    enum Status : int8_t { Failure, Success, EndsAuto };
    int8_t status = Failure;
    std::string infoFromSV;
  };
  void onUpgradeItem(Result result);

  void takeAgain() override;
  void update() override;
  bool goBack() override;

 private:
  void SetNewUI();
  void paint();
  void paintName();
  void paintMaterials();
  void paintExtras();
  void paintPrices();
  void preview();

  // --- Choosing, in the store's grid
  enum class Place { Item, Rock, Extra };
  bool isBusy() const { return isAuto_ || isSendUpdate_; }
  void choose(Place place, size_t slot = 0);
  List choicesFor(Place place) const;
  void tapMaterial(size_t slot);
  void clear();  // what was chosen
  bool tryOn(const CastType&) override { return true; }
  void confirm(const CastType& entry) override;
  void adjust(const CastType& entry, StoreLook& look) const override;
  const std::string& title() const override;
  void closeStore() override;

  // --- An attempt
  int16_t idOfRecipe() const { return type_ == UpgradeType::KHAM_DA ? idDaKham_ : idItemUpdate_; }
  Price price() const;
  const std::string* fault() const;  // why it can't be tried; none: it can
  bool mayTry();
  void setGop();
  engine::Task flyMaterials();
  void finish();
  void letGo();  // what it has brought is told when the server has
  void tell(const Result& result) const;
  void tapAuto();
  void setAuto(bool isAuto);

  UpgradeType type_ = UpgradeType::UPDATE_DA;
  int16_t idItemUpdate_ = -1, idDaKham_ = -1;
  ExtraMaterials idMaterialSub_;
  UpgradeRecipe recipe_;
  bool isXu_ = true;  // coins pay, or gems
  std::vector<Inventory::Piece> listItemCanUpdate_;
  Place place_ = Place::Item;  // which is being chosen
  size_t slot_ = 0;
  bool isAuto_ = false, isSendUpdate_ = false, hasLanded_ = false;
  int32_t numAuto_ = 0;  // successes still to come; rocks only
  std::optional<Result> result_;
  int seenInventory_ = 0;

 public:  // bound from the template
  MyButton btnBack, btnAuto, btnGhep, btnItem, btnXu, btnLuong;
  std::array<MyButton, 3> btnSubs;
  std::array<MyButton, 5> btnRocks;
  engine::Ref<engine::Object> objXu, objLuong, objComplete;
  engine::Ref<engine::Label> txtTitle, txtHint, txtBetterChance;
};
