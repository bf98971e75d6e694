#include "client/data/ItemPart.h"

int16_t ItemPart::modelOf(int16_t ID, int16_t idData) {
  switch (idData) {
    case 1:
      return 9997;
    case 10:
      return 9998;
    case 9999:
      return ID;
    default:
      return idData;
  }
}
