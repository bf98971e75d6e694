#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "client/base/MyVector.h"
#include "engine/core/Object.h"

class MyAsset;
struct ItemPart;
class ParticalObj;
struct ParticalInfo;

// One part as somebody wears it. The model is made by the Body, and taken away with all that it brought
// along.
struct SeriPart {
  explicit SeriPart(int16_t idPart = -1, int8_t zOrder = 0, int8_t sub_Cmd = 0)
      : idPart(idPart), zOrder(zOrder), sub_Cmd(sub_Cmd) {}

  int16_t idPart;
  int16_t idPartLoad = -2;  // what is drawn in its place; -1: nothing, -2: not decided
  int8_t zOrder;            // its slot
  int8_t sub_Cmd;           // 1: worn
  int32_t idOwner = 0;      // of a baby's clothes

  engine::Ref<engine::Object> obj;                 // its model
  std::vector<engine::Ref<engine::Object>> moved;  // what of it hangs in the skeleton
  std::shared_ptr<MyAsset> asset;
  bool isGet = false;  // the model is there, or on its way
  bool error = false;  // it cannot be had

  std::vector<std::shared_ptr<const ParticalInfo>> particalUpgrade;
  MyVector<int16_t> listRock;

  // --- The effects of these upgrades
  bool isAddParticle = false;  // since they were last changed
  std::vector<std::shared_ptr<ParticalObj>> listPartical;
  void addParticleUpdgrade(engine::Object& playerObj);
  void LoadPartical();  // each physics step: what is still missing, and those that follow their bone
  void deleteParticle();
  void showParticle(bool isShown);

  void destroyModel();  // with all that it brought along
};
using SeriPartPtr = std::shared_ptr<SeriPart>;
