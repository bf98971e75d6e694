/*
 * Reports a purchase's product, token and status to the game server, under the LIMIT_TIME command.
 */
#include "client/login/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

void GlobalService::sendCheckInApp(std::string_view productID, std::string_view token, int status) {
  initSub(Cmd::LIMIT_TIME, limitKinds::Purchase).writeUTF(productID).writeUTF(token).writeByte(status).send();
}
