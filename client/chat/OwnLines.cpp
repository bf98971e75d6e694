/*
 * Holds on to private lines and voice messages until the session's mark behind them is reached, so
 * that they can go out again when the connection breaks. write stores a line and send puts it out
 * under a fresh number, by which the mark later erases it. lineLost sets the numbers to 0, and
 * sendAgain sends the entries with 0 after a login.
 */
#include "client/chat/OwnLines.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/chat/ChatScreen.h"
#include "client/media/RecordPopup.h"
#include "client/media/VoiceRecordManager.h"
#include "client/net/ParkService.h"
#include "client/net/Session.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Moment.h"

static const At restart(Moment::RestartScreens, [] { OwnLines::gI().lineLost(); });

void OwnLines::write(const Line& line) {
  const Mirel* const own = Mirel::own();
  send(all_.emplace_back(Sent{line, own ? own->ID : 0, 0}));
}

void OwnLines::send(Sent& line) {
  const TouchCheck touched;
  if (line.voice) {
    // In a conversation that begins with it, it would seem to be the other one's.
    if (line.voice->type == RecordPopup::TYPE_PERSION)
      ChatScreen::gI().addPlayer(line.to, line.name, "", true, 0);
    line.voiceId = VoiceRecordManager::gI().send(*line.voice, {line.to, line.name});
  } else {
    ChatScreen::gI().addOwnLine(line.to, line.name, line.converted);
    ParkService::gI().requestChatToPlayer(line.to, line.typed, line.converted, line.kind);
  }
  line.number = ++last_;
  // The mark holds the number, not the entry: a line sent as 3, lost and sent again as 5 isn't
  // erased by a late mark for 3.
  Session::Game().mark([this, number = last_] {
    std::erase_if(all_, [=](const Sent& each) { return each.number == number; });
  });
}

void OwnLines::cameBack(const std::string& typed, const std::string& converted) {
  // If the same words are on their way twice, the older line is taken.
  const auto line = std::ranges::find_if(all_, [&](const Sent& each) {
    return each.number != 0 && !each.voice && each.typed == typed && each.converted == converted;
  });
  if (line == all_.end()) return;
  ChatScreen::gI().takeBack(line->to, typed, converted);
  all_.erase(line);
}

void OwnLines::voiceCameBack() {
  const auto line =
      std::ranges::find_if(all_, [](const Sent& each) { return each.number != 0 && each.voice; });
  if (line == all_.end()) return;
  ChatScreen::gI().takeBackVoice(line->voiceId);
  VoiceRecordManager::gI().DeleteVoiceRecord(line->voiceId);
  all_.erase(line);
}

// What was said to all around is over.
void OwnLines::lineLost() {
  std::erase_if(all_,
                [](const Sent& each) { return each.voice && each.voice->type == RecordPopup::TYPE_AREA; });
  for (Sent& each : all_) each.number = 0;
}

// Another character may have logged in.
void OwnLines::sendAgain() {
  const Mirel* const own = Mirel::own();
  if (!own || all_.empty()) return;
  // Lines of another character must not go out under this one's name.
  std::erase_if(all_, [own](const Sent& each) { return each.from != own->ID; });
  for (Sent& each : all_)
    if (each.number == 0) send(each);
}
