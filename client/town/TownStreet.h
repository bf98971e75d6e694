#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Singles.h"

class MyAsset;

// What stands on one site of the street.
struct NhaPho {
  static constexpr int32_t kForSale = -1;

  int32_t userid = kForSale;  // whose house it is
  uint8_t slot = 0;           // the site
  std::string bangten;        // what the plate at the house says
  int16_t idmodel = 0;
  struct NgoaiThat {
    uint8_t vitri = 0;  // its place at the house, which its model knows by itself
    int16_t iditem = 0;
  };
  std::vector<NgoaiThat> listNgoaiThat;  // on the outside of the house
};

// The street in which players own houses. Each site of its map shows the house of its owner, or that it is
// for sale, as the models arrive.
class TownStreet {
 public:
  static TownStreet& gI() { return engine::single<TownStreet>(); }

  void setList(std::vector<NhaPho> houses);                   // in the order of the sites
  void change(NhaPho house);                                  // bought, or built anew
  const NhaPho* houseWith(const engine::Object& part) const;  // of its model; none: it belongs to no house
  void update();                                              // each physics step
  void rebuild() { isLoadVitri_ = false; }                    // as far as something is missing

 private:
  struct Part {
    Part(int model, std::string name) : model(model), name(std::move(name)) {}
    // Below `parent`, once its model is there. True: nothing more will come.
    bool build(engine::Object& parent, bool isAlone);
    int model;
    std::string name;
    std::shared_ptr<MyAsset> asset;
    engine::Ref<engine::Object> object;
  };
  struct Site {
    explicit Site(NhaPho house);
    bool build(const engine::Object& map, size_t index);
    NhaPho house;
    Part nha;
    std::vector<Part> ngoaiThat;
  };
  std::vector<Site> listNhaPho_;
  bool isLoadVitri_ = false;  // all that will come is there
};
