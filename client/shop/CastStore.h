#pragma once
#include <array>
#include <optional>
#include <tuple>
#include <vector>

#include "client/base/CastType.h"
#include "client/base/MyVector.h"
#include "client/shop/StoreOwner.h"

class StoreScreen;

// An owner of the grid whose goods are entries of CastType: shops of clothes and pets, the inventory,
// upgrades.
class CastStore : public StoreOwner {
 public:
  using List = MyVector<CastType>;

  // The lists, by the numbers of their tabs.
  enum Tab {
    AO,
    QUAN,
    TOC,
    GIAY,
    PHUKIEN,
    DOBO,
    MAT,
    ITEM_PHU,
    OTHER,
    PET,
    BABY_TOC,
    BABY_DOBO,
    BABY_CHUNG,
    XE_HOI_DECAL,
    XE_HOI_COLOR,
    ROCKS = 18,
    MATERIALS,
    EXTRAS,
    TabCount,
    ALL = -1
  };
  using Lists = std::array<List, TabCount>;

 protected:
  // Opens the grid with a tab for `listAll`, if it is given, and one for each list that isn't empty; the one
  // for the list `first` is open, or the next one. False: there is nothing to show.
  bool start(Lists lists, std::optional<List> listAll = {}, int first = ALL);
  void chooseNothing();
  const CastType& entry(int row) const { return curList().at(size_t(row)); }
  int typeTab() const { return open_ < tabs_.size() ? tabs_[open_].typeTab : ALL; }

  virtual StoreScreen& store() const;  // in which it shows them
  virtual const std::string& title() const;
  virtual const char* cell() const { return "/ShopItem"; }

  // --- What an owner says about its entries
  virtual void adjust(const CastType& /*entry*/, StoreLook& /*look*/) const {}  // what is different here
  virtual bool tryOn(const CastType& entry) = 0;    // it was chosen; false: it can't be now
  virtual void confirm(const CastType& entry) = 0;  // by its button, or chosen again in another list

  int openTab(size_t tab) override;
  size_t id(int row) const override;
  StoreLook look(int row) const override;
  bool use(int row) override;
  void buy(int row) override { confirm(entry(row)); }
  void showDetails(int row) override;

 private:
  struct TabItemControl {
    int typeTab = ALL;
    List listItem;
  };
  const List& curList() const { return tabs_.at(open_).listItem; }
  std::vector<TabItemControl> tabs_;
  size_t open_ = 0;
  using Key = std::tuple<int8_t, int16_t, int16_t>;  // kind, id and place in its list
  std::optional<Key> last_;                          // what was chosen last
};
