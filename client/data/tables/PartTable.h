/*
 * Holds the wearable parts, with the lists of clothes and faces beside them, and describes the
 * table that updates them. File first gathers the sections as plain rows, and publish then works
 * them into the lists. The sections are linked by part ID alone, so a second model, an action or
 * an info means something only together with its part.
 */
#pragma once
#include <span>

#include "client/data/ItemPart.h"
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

// All that can be worn. A newer table changes and adds parts, and takes none away.
class PartTable {
 public:
  std::shared_ptr<ItemPart> getPart(int16_t id) const { return listPart.find(id); }
  // Of a slot and a gender (-1: any), without those that are to be ignored.
  std::vector<std::shared_ptr<ItemPart>> getPartList(int16_t zOrder, int8_t gender,
                                                     std::span<const int32_t> listIgnore = {}) const;
  std::shared_ptr<ClothesPart> GetFaceInfoPart(int32_t IDpart) const {
    return listFaceInfoPart.find(int16_t(IDpart));
  }

  Records<&ItemPart::ID> listPart;
  Records<&ClothesPart::IDpart> listClothesPart, listFaceInfoPart;

  // Rows as they stand in the table, kept apart from ItemPart because publish merges them into
  // parts that may already exist.
  struct File {
    struct Part {
      int16_t ID = 0;
      std::string name;
      int8_t zOrder = 0, gender = 0, shop = 0, moneytype = 0;
      std::array<int32_t, 8> price{};
      int16_t idData = 0, version = 0;  // the model and its version
      int8_t typeInfo = 0;
      std::vector<ParticalInfo> partical;

      static void columns(auto& file, auto& part) {
        file(part.ID, trimmed(part.name), part.zOrder, part.gender, part.shop, part.moneytype, part.price,
             part.idData, part.version, part.typeInfo,
             counted<int8_t>(part.partical, [](auto& file, auto& effect) {
               file(as<int8_t>(effect.ID));
               // An effect whose ID is 0 or less consists of that one byte. Reading the other
               // columns for it would take bytes of the next effect and shift all that follows.
               if (effect.ID > 0)
                 file(as<int8_t>(effect.IDImg), effect.style, effect.color, effect.rotation, effect.size,
                      effect.count);
             }));
      }
    };
    struct SecondModel {
      int16_t ID = 0, idPart2 = 0, version = 0;
      static void columns(auto& file, auto& model) { file(model.ID, model.idPart2, model.version); }
    };
    struct Action {
      int16_t ID = 0, actionPart = 0;
      static void columns(auto& file, auto& action) { file(action.ID, action.actionPart); }
    };
    struct Info {
      int16_t ID = 0;
      std::string infoMore;
      static void columns(auto& file, auto& info) { file(info.ID, info.infoMore); }
    };

    std::vector<Part> parts;
    std::vector<SecondModel> secondModels;
    std::vector<ClothesPart> types, faces;
    std::vector<Action> actions;
    std::vector<Info> infos;

    // The sections have no marks, only their order, and a table may end after any of them. One
    // that ends after the types leaves faces, actions and infos empty. A new section can therefore
    // only go at the end, behind its own check.
    static void columns(auto& file, auto& table) {
      file(table.parts);
      if (file.hasMore()) file(table.secondModels);
      if (file.hasMore())
        file(counted<int16_t>(table.types, [](auto& file, auto& clothes) {
          file(clothes.IDpart, counted<int8_t>(clothes.listType));
        }));
      if (file.hasMore())
        file(counted<int16_t>(table.faces, [](auto& file, auto& clothes) {
          file(clothes.IDpart, clothes.IDface, clothes.IDtextureFace);
        }));
      if (file.hasMore()) file(table.actions);
      if (file.hasMore()) file(table.infos);
    }
    void publish();
  };
};
