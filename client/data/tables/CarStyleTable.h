#pragma once
#include "client/data/ItemPart.h"
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

// How a car can be painted. A newer table changes and adds, and takes nothing away.
class CarStyleTable {
 public:
  // The slot says which of the two lists is meant.
  std::shared_ptr<ItemPart> getPart_Car(int16_t id, int16_t type) const;

  Records<&ItemPart::ID> listItemDecalCar, listItemColorCar;

  struct File {
    std::vector<ItemPart> decals, colors;  // a colour's id is its place in the list

    static void columns(auto& file, auto& table) {
      file(counted<int16_t>(table.decals,
                            [](auto& file, auto& decal) {
                              file(decal.ID, trimmed(decal.name), decal.idIcon, decal.idImgDecalCar,
                                   decal.moneytype, decal.price[0]);
                            }),
           counted<int16_t>(table.colors, [](auto& file, auto& color) {
             file(color.idColorCar, color.moneytype, color.price[0], color.idIcon);
           }));
    }
    void publish();
  };
};
