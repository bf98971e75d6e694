// Quests, clans, friends, voice messages, the server's own popups, jobs and ads.
#include "client/net/GlobalService.h"

#include "client/net/Cmd_Message.h"

// The payload grows with the type, which also decides how Orders treats it: 0 opens something, 2
// is an order, the others are plain questions. Type 2 with tab 1 and quest 300 writes the bytes 2
// and 1 and the short 300; type 4 with the same arguments writes only 4 and 1.
void GlobalService::getQuest(int type, int tabQ, int idQ) {
  Request request = initSub(Cmd::GET_QUEST, type);
  if (type == 1 || type == 2 || type == 4 || type == 10) request.writeByte(tabQ);
  if (type == 1 || type == 2) request.writeShort(idQ);
  if (type == 11) request.writeUTF("NULL").writeUTF("NULL").writeUTF("NULL");
  request.opens(type == 0).costs(type == 2).send();
}

void GlobalService::confirmQuest(int id, int lvl, int numChoice) {
  init(Cmd::QUEST_CAFE).writeInt(id).writeByte(lvl).writeByte(numChoice).send();
}

// --- Clans

void GlobalService::requestClan(int subCmd, int step, int clanID, int beginIndex) {
  // At most one field follows the sub command, and arguments it has no use for are dropped here: 5
  // sends clanID, 2 sends beginIndex, 6 sends step.
  Request request = initSub(Cmd::REQUEST_CLAN, subCmd);
  if (subCmd == 0 || subCmd == 6 || subCmd == 9) request.writeByte(step);
  if (subCmd == 1 || subCmd == 5) request.writeShort(clanID);
  if (subCmd == 2) request.writeShort(beginIndex);
  // With step 0 these three open something. Sub command 0 with another step is an order, while 6
  // and 9 with another step stay questions.
  const bool asks = subCmd == 0 || subCmd == 6 || subCmd == 9;
  request.opens(asks && step == 0).costs(subCmd == 0 && step != 0).send();
}

// The amounts belong to what Orders compares: 100 coins tapped twice while the first is under way
// are one order, but 100 and then 200 are two, and the second waits for the first.
void GlobalService::addMoneyToClan(int subCmd, int coin, int gem) {
  Request request = init(Cmd::REQUEST_CLAN);
  if (subCmd == 4) request.writeByte(4).writeInt(coin).writeInt(gem);
  request.costs().send();
}

// Goes past Orders, so that the same line written twice is also sent twice.
void GlobalService::ChatClanGroup(int subCmd, std::string_view ss, int typeChat) {
  Request request = init(Cmd::REQUEST_CLAN);
  if (subCmd == 7) request.writeByte(7).writeUTF(ss).writeByte(typeChat).writeTouch();
  request.eachCounts().send();
}

// --- Friends, pictures, top lists

void GlobalService::searchFriend(std::string_view utf) { init(Cmd::SEARCH_FRIEND).writeUTF(utf).send(); }

void GlobalService::getMirelProfile(int ID, int type, int verImg) {
  // On the wire the type stands before the ID, unlike in the parameters.
  initSub(Cmd::MIREL_PROFILE, 0).writeByte(type).writeInt(ID).writeShort(verImg).send();
}

void GlobalService::uploadMirelProfile(BytesView dataImg) {
  // An empty picture sends nothing. The length has to be written by hand, as writeByte adds none
  // to a run of bytes.
  if (!dataImg.empty())
    initSub(Cmd::MIREL_PROFILE, 1).writeInt(int(dataImg.size())).writeByte(dataImg).send();
}

void GlobalService::reportMirelProfile(int IDuser, std::string_view info) {
  initSub(Cmd::MIREL_PROFILE, 2).writeInt(IDuser).writeUTF(info).send();
}

void GlobalService::getListTop(int type) { initSub(Cmd::REQUEST_TOP_INFO, type).send(); }

void GlobalService::getTopMusic() {
  // The requests differ in their first byte, 0 to 2, so Orders takes none of them for a repeat of
  // another.
  for (int kind = 0; kind < 3; ++kind) initSub(Cmd::TOP_MUSIC, kind).send();
}

// --- Voice messages

void GlobalService::getInfoChatVoice() { initSub(Cmd::CHAT_VOICE, 1).send(); }

void GlobalService::sendDataChatVoice(int type, int IDuser, int frequency, int time, BytesView data) {
  // The length stands right before the recording, since the touch check follows it and the end of
  // the payload doesn't mark the end of the data.
  initSub(Cmd::CHAT_VOICE, 2)
      .writeByte(type)
      .writeInt(IDuser)
      .writeInt(frequency)
      .writeShort(time)
      .writeInt(int(data.size()))
      .writeByte(data)
      .writeTouch()
      .eachCounts()
      .send();
}

void GlobalService::getDataChatVoice(int IDchatVoice, int idPlayer) {
  initSub(Cmd::CHAT_VOICE, 3).writeInt(IDchatVoice).writeInt(idPlayer).send();
}

// --- Popups and menus of the server

void GlobalService::sendSVPopup(int ID, int step, bool isAccept) {
  initSub(Cmd::SERVER_POPUP, 3).writeInt(ID).writeByte(step).writeBoolean(isAccept).opens().send();
}

void GlobalService::requestTextFieldPopup(int id, int subID,
                                          const std::optional<std::vector<std::string>>& text) {
  Request request = init(Cmd::TEXTFIELD_POPUP);
  // The count tells three cases apart: no list at all gives -1, an empty list 0, and two texts
  // give 2 with both behind it.
  request.writeInt(id).writeByte(subID).writeByte(text ? int(text->size()) : -1);
  if (text)
    for (auto& each : *text) request.writeUTF(each);
  request.send();
}

void GlobalService::sendAnswer(int idQuestion, int idAnswer, int indexAnswer) {
  initSub(Cmd::QUESTION, 1).writeInt(idQuestion).writeByte(idAnswer).writeByte(indexAnswer).send();
}

void GlobalService::requestCustomMenu(int type, int idTab, int idButtom) {
  initSub(Cmd::CUSTOM_MENNU, type).writeShort(idTab).writeByte(idButtom).opens().send();
}

void GlobalService::requestCustomMenuList(int type, int idTab, int idButtom, int indexList) {
  // Same fields as requestCustomMenu with the index behind them, so two rows of one list are
  // different requests to Orders.
  initSub(Cmd::CUSTOM_MENNU, type).writeShort(idTab).writeByte(idButtom).writeShort(indexList).opens().send();
}

void GlobalService::sendCustomImage(int idTab, int idButton, BytesView arr) {
  Request request = initSub(Cmd::CUSTOM_MENNU, 3);
  request.writeShort(idTab).writeByte(idButton);
  // Without a picture the length is left out too, not written as 0: the payload then ends after
  // the button.
  if (!arr.empty()) request.writeInt(int(arr.size())).writeByte(arr);
  request.send();
}

// --- Jobs, ads

void GlobalService::sendJob(int type, int typeJob) {
  Request request = initSub(Cmd::JOB, type);
  // -1 means no job, and the byte is left out. Others are sent one higher, so job 0 goes out as 1.
  if (typeJob != -1) request.writeByte(typeJob + 1);
  request.opens().send();
}

void GlobalService::createItemJob(int IdItem, std::span<const int16_t> idSub) {
  // Being an order, it goes out once however often it is tapped meanwhile; the ids in idSub count
  // in that comparison, and so does their sequence.
  initSub(Cmd::JOB, 3).writeShort(IdItem).writeShorts(idSub).costs().send();
}

void GlobalService::getAdmodInfo(int type) { initSub(Cmd::GOOGLE_ADMOD, type).send(); }

void GlobalService::sendAdmodInfo(int type, int step) {
  initSub(Cmd::GOOGLE_ADMOD, type).writeByte(step).send();
}
