/*
 * Builds and sends two chat requests, a public line in two forms and a bare call for emotions.
 */
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

void GlobalService::doChatPublic(std::string_view text, std::string_view convertText) {
  init(Cmd::CHAT_PARK).writeUTF(text).writeUTF(convertText).writeTouch().eachCounts().send();
}

void GlobalService::getListEmotion() { init(Cmd::EMOTION_TAB).send(); }
