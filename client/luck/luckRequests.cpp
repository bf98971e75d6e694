/*
 * Writes the client's requests for the two wheels, each function filling one message and sending
 * it at once.
 */
#include "client/luck/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

// Only Opening and Prizes add anything to the message, and Prizes also the number of the gift.
void GlobalService::requestRotateRandomGift(int step, int idGiftSelect) {
  Request request = init(Cmd::GET_INFO_ROTATE_GIFT);
  if (step == wheelKinds::Opening) request.writeByte(step);
  if (step == wheelKinds::Prizes) request.writeByte(step).writeShort(idGiftSelect);
  request.send();
}

// The count goes first, then a byte and a short for each entry, with fractions cut off.
void GlobalService::requestRotateRandomGiftNew(std::span<const engine::Vec2> listItem) {
  Request request = initSub(Cmd::GET_INFO_ROTATE_GIFT, wheelKinds::Turn);
  request.writeByte(int(listItem.size()));
  for (auto& each : listItem) request.writeByte(int(each.x)).writeShort(int(each.y));
  request.costs().send();
}

void GlobalService::sendRoulet() {
  initSub(Cmd::ROULET, rouletteKinds::Ask).writeByte(rouletteKinds::Turn).costs().send();
}
