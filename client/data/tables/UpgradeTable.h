/*
 * Reads and keeps what upgrades need: materials, formulas for rocks and items, effects, and the
 * slots in which rocks have effects. A part's position among the slots picks the entry in a rock's
 * idParticle, and that entry names a record in listParticleUpdate. The slots and every idParticle
 * must therefore stay in the same order. The file gives the slots first, because their number
 * decides how many effect ids follow a rock.
 */
#pragma once
#include "client/data/ParticalInfo.h"
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

// A rock, which can be inlaid in what is worn, or another material. A price of -1 means: not for that money.
struct materialUpdateInfo {
  static constexpr int8_t MATERIAL = 1, MATERIAL_SP = 2;  // these are rocks
  static constexpr int8_t CLOTHING = 6;                   // stands for the part whose number `idImg` is

  int16_t ID = 0, idImg = 0;
  std::string name, info;
  int32_t priceXu = 0, priceGem = 0;
  int8_t type = 0;
  // Read for rocks only, and only if the file has slots; otherwise both stay 0.
  int32_t priceXuGhep = 0, priceGemGhep = 0;  // of inlaying it
  std::vector<int16_t> idParticle;            // the effect it gives in each slot; -1: none

  // The file's layout depends on this: columns reads more fields where it is true, so another type
  // here changes how the rest is read.
  bool isRock() const { return type == MATERIAL || type == MATERIAL_SP; }
  bool isExtra() const { return type >= 10; }  // helps an upgrade
};

struct FormulaMaterial {
  int16_t idMaterial = 0, number = 0;
  static void columns(auto& file, auto& material) { file(material.idMaterial, material.number); }
};

struct FormulaUpdateRockInfo {
  int16_t idRock = 0;
  int32_t priceXu = 0, priceGem = 0, perSuccess = 0;
  std::vector<FormulaMaterial> materials;
  static void columns(auto& file, auto& formula) {
    file(formula.idRock, formula.priceXu, formula.priceGem, formula.perSuccess,
         counted<int8_t>(formula.materials));
  }
};

struct FormulaUpdateItemInfo {
  // Formulas are indexed by idItemEf, not by idItemUse. Of several with the same one, the first is
  // found.
  int16_t idItemEf = 0, idItemUse = 0;
  int32_t priceXu = 0, priceGem = 0, perSuccess = 0;
  std::vector<FormulaMaterial> materials;
  static void columns(auto& file, auto& formula) {
    file(formula.idItemEf, formula.idItemUse, formula.priceXu, formula.priceGem, formula.perSuccess,
         counted<int8_t>(formula.materials));
  }
};

class UpgradeTable {
 public:
  // Ids are narrowed to 16 bits in this and the next three look-ups, which give null for an
  // unknown id.
  std::shared_ptr<materialUpdateInfo> getMaterialUpdateInfo(int32_t id) const {
    return listDataUpdate.find(int16_t(id));
  }
  std::shared_ptr<FormulaUpdateRockInfo> getUpdateRockInfo(int32_t id) const {
    return listFormulaUpdataRock.find(int16_t(id));
  }
  std::shared_ptr<FormulaUpdateItemInfo> getUpdateItemInfo(int32_t id) const {
    return listFormulaUpdateItem.find(int16_t(id));
  }
  std::shared_ptr<ParticalInfo> getUpdateParticleInfo(int32_t id) const {
    return listParticleUpdate.find(int16_t(id));
  }
  // The effect of a rock in a part of that slot.
  std::shared_ptr<ParticalInfo> getUpdateParticleIBuyRock(int32_t idRock, int32_t typePart) const;

  // Wider than the file's int8_t. The search narrows the wanted part to int8_t as well, so that
  // both sides compare alike.
  std::vector<int16_t> listTypePartUpdate;  // the slots in which rocks have effects
  Records<&materialUpdateInfo::ID> listDataUpdate;
  Records<&FormulaUpdateRockInfo::idRock> listFormulaUpdataRock;
  Records<&FormulaUpdateItemInfo::idItemEf> listFormulaUpdateItem;
  // Separate from the list in ParticleTable; the ids in idParticle are looked up here.
  Records<&ParticalInfo::ID> listParticleUpdate;

  struct File {
    std::vector<int8_t> slots;
    std::vector<materialUpdateInfo> materials;
    std::vector<FormulaUpdateRockInfo> rockFormulas;
    std::vector<FormulaUpdateItemInfo> itemFormulas;
    std::vector<ParticalInfo> effects;

    static void columns(auto& file, auto& table) {
      // This needs a call of its own. The function below captures the number of slots while the
      // arguments of the next call are being built, so they must have been read by then.
      file(counted<int8_t>(table.slots));
      file(counted<int16_t>(table.materials,
                            [slots = table.slots.size()](auto& file, auto& material) {
                              file(material.ID, material.name, material.info, material.idImg,
                                   material.priceXu, material.priceGem, material.type);
                              // The type decides what follows, so it has to be read first. With 3
                              // slots a rock goes on with two prices and 3 effect ids, while
                              // another material ends here.
                              if (material.isRock() && slots)
                                file(material.priceXuGhep, material.priceGemGhep,
                                     exactly(slots, material.idParticle));
                            }),
           table.rockFormulas, table.itemFormulas,
           counted<int16_t>(table.effects, [](auto& file, auto& effect) {
             file(effect.ID, effect.typePar);
             // Effects of another type have just the two columns above, and their other fields
             // keep the defaults.
             if (effect.typePar == 0)
               file(effect.IDImg, effect.style, effect.color, effect.rotation, effect.size, effect.count);
           }));
    }
    // Moves everything but the slots out of the file, so it can be published only once.
    void publish();
  };
};
