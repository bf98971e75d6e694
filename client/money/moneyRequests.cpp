#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

void GlobalService::sendCheckInApp(std::string_view productID, std::string_view token, int status) {
  initSub(Cmd::LIMIT_TIME, 11).writeUTF(productID).writeUTF(token).writeByte(status).send();
}
