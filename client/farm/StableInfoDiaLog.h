#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/ui/Dialog.h"

class HouseItem;
class StablePet;
struct StableInfo;
namespace engine {
class Label;
}

// The animals of a stable, with what each of them needs just now; at the end the owner can buy another one.
class StableInfoDiaLog : public Dialog {
 public:
  static StableInfoDiaLog& gI() { return engine::single<StableInfoDiaLog>(); }

  void showStableInfo(HouseItem& stable);
  void update() override;
  void SetNewUI() override;
  void InitUI() override;

 private:
  struct Row {
    int16_t pet;
    bool isGrownUp;
    engine::Ref<engine::Object> object;
  };
  void addPet(StablePet& pet);
  void addOffer();
  void refresh(const Row& row);
  void doHealorBuff(int pet);
  void askToBuy();
  bool isComplete() const;  // it shows all that there are

  engine::Ref<HouseItem> stable_;
  std::shared_ptr<const StableInfo> info_;
  std::vector<Row> rows_;

 public:  // bound from the template
  engine::Ref<engine::Label> txtTitle;
  engine::Ref<engine::Object> content;
};
