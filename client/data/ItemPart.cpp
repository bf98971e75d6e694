/*
 * Maps a part's model number to the one to load; with 9999, part 500 uses model 500.
 */
#include "client/data/ItemPart.h"

#include "client/data/assetIds.h"

int16_t ItemPart::modelOf(int16_t ID, int16_t idData) {
  switch (idData) {
    case 1:
      return 9997;
    case 10:
      return assetIds::kPaintBucket;
    case 9999:
      return ID;
    default:
      return idData;
  }
}
