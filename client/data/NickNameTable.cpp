/*
 * Moves the titles just read into the game's table, replacing the earlier ones.
 */
#include "client/data/NickNameTable.h"

#include "client/data/GameData.h"

void NickNameTable::File::publish() {
  GameData::gI().nickNames->listNickNameInfo = Records<&NickNameInfo::ID>(std::move(titles));
}
