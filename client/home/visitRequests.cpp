#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

void GlobalService::getInfoAdminHouse(int type) { initSub(Cmd::ADMIN_HOUSE, type).send(); }
