/*
 * Sends the player's wishes about rocks, clothes and inlays: each method begins a message of the
 * one upgrade command with its kind, appends the fields it has in a fixed order and sends it.
 */
#include <algorithm>
#include <iterator>

#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/upgrades/kinds.h"

void GlobalService::doBuyRock(int type, int idRock, int count, int typeMoney) {
  initSub(Cmd::UPGRADE_ITEM, type).writeShort(idRock).writeShort(count).writeByte(typeMoney).costs().send();
}

void GlobalService::doUpdateRock(int type, int id, int typeMoney, std::span<const int16_t> listSubMat) {
  std::vector<int16_t> filled;
  // Empty places hold -1 and are left out: 5, -1, 9 goes out as 5, 9.
  std::ranges::copy_if(listSubMat, std::back_inserter(filled), [](int16_t each) { return each != -1; });
  initSub(Cmd::UPGRADE_ITEM, type).writeShort(id).writeByte(typeMoney).writeShorts(filled).costs().send();
}

void GlobalService::doRefreshGhepDa() { initSub(Cmd::UPGRADE_ITEM, upgradeKinds::Inlays).send(); }

void GlobalService::doGhepDa(int id, int idRock, int typeMoney) {
  initSub(Cmd::UPGRADE_ITEM, upgradeKinds::Inlay)
      .writeShort(id)
      .writeShort(idRock)
      .writeByte(typeMoney)
      .costs()
      .send();
}
