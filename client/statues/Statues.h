#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/characters/Mirel.h"
#include "engine/core/Singles.h"

// A champion, and where the statue of him stands.
struct oneSTinfo {
  int16_t IDmap = 0, IDmodel = 0;  // IDmodel: the pedestal
  std::string info;                // what is written on it
  int16_t angle = 0, action = 0;   // action 0: he stands
  int8_t type = 0;                 // 0: he goes on with his action; else he holds its end
  int16_t IDTexture = 0;           // what he is made of; 0: of his clothes
  engine::Vec3 position{0};
  int8_t gender = 0;
  std::vector<int16_t> listPart;
};

// The champions of the town, each on his pedestal on one of the maps.
class Statues {
 public:
  static Statues& gI() { return engine::single<Statues>(); }

  void setList1STinfo(std::vector<oneSTinfo> list);
  void updateLoad1ST();      // each physics step
  void clearModelList1ST();  // they are built anew

 private:
  struct Statue {
    explicit Statue(oneSTinfo info) : info(std::move(info)) {}
    ~Statue() { remove(); }
    void update();
    void remove();

    oneSTinfo info;

   private:
    bool buildModel();
    void buildBody();
    bool dress();
    bool pose();
    void giveWay();
    void fade(float part);
    engine::Ref<engine::Object> modelObj_;
    std::unique_ptr<Mirel> mirel_;
    bool isDressed_ = false;
    float faded_ = 0;
    double hid_ = 0;  // when somebody was behind it
  };
  std::vector<std::unique_ptr<Statue>> list1STinfo_;
};
