/*
 * Sends the job requests.
 */
#include "client/jobs/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

void GlobalService::sendJob(int type, int typeJob) {
  Request request = initSub(Cmd::JOB, type);
  // Written one higher, as the reader of Recipes subtracts one; -1 writes no byte at all.
  if (typeJob != -1) request.writeByte(typeJob + 1);
  request.opens().send();
}

void GlobalService::createItemJob(int IdItem, std::span<const int16_t> idSub) {
  initSub(Cmd::JOB, jobKinds::Make).writeShort(IdItem).writeShorts(idSub).costs().send();
}
