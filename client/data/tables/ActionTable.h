/*
 * Keeps the actions by ID and describes the layout of the table they come from. The columns are
 * positional, so a field moved in the list shifts the ones after it. The effects are a second
 * list, tied to the actions by ID alone.
 */
#pragma once
#include "client/data/ActionInfo.h"
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

// Everything that characters can do. The actions of pets are entered too.
class ActionTable {
 public:
  std::shared_ptr<ActionInfo> getActionInfo(int16_t id) const { return listActionInfo.find(id); }

  Records<&ActionInfo::ID> listActionInfo;

  struct File {
    struct Effect {
      int16_t ID = 0, IDParticleNew = 0;
      static void columns(auto& file, auto& effect) { file(effect.ID, as<int32_t>(effect.IDParticleNew)); }
    };
    std::vector<ActionInfo> actions;
    std::vector<Effect> effects;

    static void columns(auto& file, auto& table) {
      file(counted<int16_t>(table.actions, [](auto& file, auto& action) {
        file(trimmed(action.name), action.ID, action.type, trimmed(action.IDAnim), action.IDIcon, action.loop,
             trimmed(action.checkGender), action.IDParticle, action.IDTextureBefore, action.IDTextureAfter,
             trimmed(action.IDAnim2), action.IDAnimParticle, action.moneyType, action.price,
             action.IDTextureBefore2, action.IDTextureAfter2, action.IDActionMove,
             as<int16_t>(action.actionSpeed, 10), action.imgVersion);
      }));
      // The effects are an optional tail: a table that ends after its actions leaves the list
      // empty.
      if (file.hasMore()) file(table.effects);
    }
    void publish();
  };
};
