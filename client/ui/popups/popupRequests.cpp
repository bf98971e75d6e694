/*
 * Writes the requests with which popups and custom menus answer the server or ask it for more. The
 * order and width of the fields are the format of each message, so neither can change on this side
 * alone.
 */
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/ui/kinds.h"
#include "client/ui/popups/CustomInfo.h"

void GlobalService::sendSVPopup(int ID, int step, bool isAccept) {
  initSub(Cmd::SERVER_POPUP, popupKinds::Banner)
      .writeInt(ID)
      .writeByte(step)
      .writeBoolean(isAccept)
      .opens()
      .send();
}

void GlobalService::requestTextFieldPopup(int id, int subID,
                                          const std::optional<std::vector<std::string>>& text) {
  Request request = init(Cmd::TEXTFIELD_POPUP);
  // The count also tells how the form ended: -1 for cancelled, 0 for accepted without fields,
  // otherwise the number of texts that follow.
  request.writeInt(id).writeByte(subID).writeByte(text ? int(text->size()) : -1);
  if (text)
    for (auto& each : *text) request.writeUTF(each);
  request.send();
}

// indexAnswer is -1 when the time ran out before an answer was marked.
void GlobalService::sendAnswer(int idQuestion, int idAnswer, int indexAnswer) {
  initSub(Cmd::QUESTION, questionKinds::Answer)
      .writeInt(idQuestion)
      .writeByte(idAnswer)
      .writeByte(indexAnswer)
      .send();
}

void GlobalService::requestCustomMenu(int type, int idTab, int idButtom) {
  initSub(Cmd::CUSTOM_MENNU, type).writeShort(idTab).writeByte(idButtom).opens().send();
}

// Begins like requestCustomMenu(); the index at the end is what it adds.
void GlobalService::requestCustomMenuList(int type, int idTab, int idButtom, int indexList) {
  initSub(Cmd::CUSTOM_MENNU, type).writeShort(idTab).writeByte(idButtom).writeShort(indexList).opens().send();
}

void GlobalService::sendCustomImage(int idTab, int idButton, BytesView arr) {
  Request request = initSub(Cmd::CUSTOM_MENNU, CustomInfo::IMAGE);
  request.writeShort(idTab).writeByte(idButton);
  // Without bytes the length is left out too, and the message ends after the button.
  if (!arr.empty()) request.writeInt(int(arr.size())).writeByte(arr);
  request.send();
}
