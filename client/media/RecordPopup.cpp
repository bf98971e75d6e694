/*
 * Takes a voice message from the permission to the sending. startRecord() asks for the microphone
 * and notes whom the message is for, open() checks the kind and the price and shows the popup, and
 * update() keeps music, texts and buttons in step with VoiceRecordManager, which does the
 * recording. Closing and sending do not clean up themselves: a task begun in InitUI() calls
 * stopRecord() once the popup is no longer current.
 */
#include "client/media/RecordPopup.h"

#include "client/base/Price.h"
#include "client/characters/Mirel.h"
#include "client/media/AndroidPermissionsManager.h"
#include "client/media/VoiceRecordManager.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/texts/chat.h"
#include "client/texts/money.h"
#include "client/texts/refusals.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Showcase.h"
#include "client/ui/display/Hud.h"
#include "client/ui/longest.h"
#include "client/ui/parts/ScrollTextManager.h"
#include "client/ui/parts/onSwitch.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/borrow.h"
#include "engine/core/Task.h"
#include "engine/ui/Label.h"

using namespace engine;

static const Window<RecordPopup> window(
    "/Popups/MenuRecord",
    {part("BtnClose", &RecordPopup::btnClose), part("Panel", &RecordPopup::panel),
     part("Panel/Top/TextName", &RecordPopup::textName), part("Panel/Top/TextTime", &RecordPopup::textTime),
     part("Panel/Bot/Info", &RecordPopup::info), part("Panel/Bot/BtnRepeat", &RecordPopup::btnRepeat),
     part("Panel/Bot/BtnRecord", &RecordPopup::btnRecord),
     part("Panel/Bot/BtnPaused", &RecordPopup::btnPaused), part("Panel/Bot/BtnSend", &RecordPopup::btnSend)});

static void recordForAll() {
  // While there is no own character, the button does nothing.
  if (const Mirel* const own = Mirel::own())
    RecordPopup::gI().startRecord(RecordPopup::TYPE_AREA, own->ID, own->name);
}
static const Hud::Buttons button{
    {MyScreen::BT_RECORD, recordForAll, [] { return VoiceRecordManager::gI().serverChatVoice; }}};

// --- Opening

void RecordPopup::startRecord(int8_t type, int32_t IDuser, const std::string& nameUser) {
  if (!VoiceRecordManager::gI().serverChatVoice)
    return InfoPopup::gI().startOK(MyTT::chucnangdangduocxaydung);
  // The fields are set only when the microphone is allowed, so a refused request leaves the
  // earlier receiver as it was. The arguments are copied, since the user's answer may come later.
  AndroidPermissionsManager::withPermission(AndroidPermissionsManager::MICROPHONE_PERMISSION, [=, this] {
    typeRecord_ = type;
    sendIDuser_ = IDuser;
    sendNameUser_ = nameUser;
    open();
  });
}

void RecordPopup::open() {
  const auto& infos = VoiceRecordManager::gI().listChatVoiceInfo;
  // A negative type becomes a huge number here, so the one comparison with the size refuses it as
  // well as a type beyond the list.
  const size_t kind = size_t(typeRecord_);
  if (kind >= infos.size() || infos[kind].moneyType == -1)
    return InfoPopup::gI().startOK(MyTT::chucnangdangduocxaydung);
  // This only checks that the purse suffices; nothing is taken from it here.
  if (!Price::fromOne(infos[kind].moneyType, infos[kind].money).canPay(Canvas::gI().purse))
    return InfoPopup::gI().startOK(MyTT::bankodutien);
  // A message for the clan is as long as one for all around.
  VoiceRecordManager::gI().clearRecord(infos[typeRecord_ == TYPE_CLAN ? TYPE_AREA : TYPE_PERSION]);
  show();
}

void RecordPopup::endForClan() {
  // A message for somebody else goes on, and so does another dialog that is open now.
  if (typeRecord_ == TYPE_CLAN && Canvas::gI().currentDialog == this) done();
}

// Whatever else opens or shows ends it.
static Task stopWithRecorder(void (*stop)()) {
  // Watching from outside also catches a dialog that takes this one's place without a call of
  // done().
  co_await until([] { return !RecordPopup::gI().isCurrent(); });
  stop();
}

void RecordPopup::SetNewUI() {
  if (!build(window)) return;
  btnClose.SetActionOnClick([this] { done(); });
  btnRepeat.SetActionOnClick([] { VoiceRecordManager::gI().playLastRecord(); });
  onSwitch(btnRecord, [this] { BtnRecord_Click(); });
  onSwitch(btnPaused, [this] { BtnRecord_Click(); });
  btnSend.SetActionOnClick([this] { BtnSend_Click(); });
}

void RecordPopup::InitUI() {
  // open() has checked that the list has this place, so it must come before.
  info->SetText(VoiceRecordManager::gI().listChatVoiceInfo[size_t(typeRecord_)].info);
  btnClose.SetActive(typeRecord_ == TYPE_AREA);
  // For all around it stands at its button of the display.
  const bool isAtButton = typeRecord_ == TYPE_AREA;
  panel->rect()->anchorTo(isAtButton ? "right bottom" : "center");
  panel->rect()->setAnchored(isAtButton ? Vec2(-20, 158) : Vec2(0));
  showState();
  // The lambda captures nothing and so fits the plain function pointer. It may call the private
  // stopRecord() because it stands in a member.
  run(stopWithRecorder([] { gI().stopRecord(); }));
}

// --- While it is open

void RecordPopup::update() {
  // This comes first, so that the music and the buttons follow the state after this step and not
  // the one before.
  VoiceRecordManager::gI().update();
  hushMusic();
  showState();
}

// The microphone would hear it. Whoever comes into another place has got it back.
void RecordPopup::hushMusic() {
  // As this runs at each update, the music is paused only while music_ holds nothing; otherwise it
  // would be paused again and again during one recording.
  if (!VoiceRecordManager::gI().isRecording())
    music_.giveBack();
  else if (!music_.isAny())
    pauseMusic(music_);
}

void RecordPopup::showState() {
  const VoiceRecordManager& voices = VoiceRecordManager::gI();
  // A message is ready only when the recording is over and has left some audio; an untouched popup
  // is neither recording nor ready.
  const bool isRecording = voices.isRecording(), isReady = !isRecording && voices.audio;
  textName->setText(isRecording ? MyTT::DangGhiAm : isReady ? MyTT::DaGhiAm : MyTT::Sansang);
  textTime->setText(std::to_string(voices.timecurRecord) + "/" + std::to_string(voices.TIME_RECORD) + "s");
  btnRecord.SetActive(!isRecording);
  btnPaused.SetActive(isRecording);
  btnRepeat.Interactable(isReady);
  // Sending can be pressed during a recording too, because BtnSend_Click() then ends the
  // recording.
  btnSend.Interactable(isReady || isRecording);
}

void RecordPopup::BtnRecord_Click() {
  VoiceRecordManager::gI().startRecord();
  // Without this the music would play on into the recording until the next update.
  hushMusic();
}

void RecordPopup::BtnSend_Click() {
  VoiceRecordManager& voices = VoiceRecordManager::gI();
  // During a recording the first press only ends it and the popup stays, so the message can be
  // heard before a second press sends it.
  if (voices.isRecording()) return voices.stopRecord();
  voices.sendRecordData(typeRecord_, sendIDuser_, sendNameUser_);
  done();
}

void RecordPopup::stopRecord() {
  VoiceRecordManager::gI().stopRecord();
  // hushMusic() hangs on update(), which a popup that is gone cannot count on, so the music is
  // given back here.
  music_.giveBack();
  Main::gI().UnloadUnusedAssets();
}

static const Showcase showcases[]{{"RecordPopup", [] {
                                     VoiceRecordManager& voices = VoiceRecordManager::gI();
                                     // open() refuses a kind that has no entry, and TYPE_AREA is
                                     // place 1, so an empty list is lengthened first.
                                     if (voices.listChatVoiceInfo.empty()) voices.listChatVoiceInfo.resize(3);
                                     voices.listChatVoiceInfo[0].info = MyTT::Chatvoice;
                                     RecordPopup::gI().startRecord(RecordPopup::TYPE_AREA, 7, longestName());
                                   }}};
