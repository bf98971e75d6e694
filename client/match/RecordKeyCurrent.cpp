/*
 * Holds the player's keys and answers by measure until they are cleared, and makes such entries
 * from pixels.
 */
#include "client/match/RecordKeyCurrent.h"

#include <algorithm>

#include "client/match/RecordDance.h"
#include "client/shell/ScaleGUI.h"

// Cut, not rounded: 333 of 1000 pixels give 33.
static int8_t percent(int pixels, float whole) { return int8_t(int(float(pixels) * 100 / whole)); }

RecordKeyCurrent::RecordKeyInfo RecordKeyCurrent::make(const RecordKeyMain& key) {
  const ScaleGUI& gui = ScaleGUI::gI();
  return {.curAnim = key.curAnim,
          .time = key.timeKey,
          .state = key.keyState,
          .pos = key.posKey,
          .result = int8_t(key.result),
          .x = percent(key.x, gui.WIDTH),
          .y = percent(key.y, gui.HEIGHT),
          .dir = key.dir,
          .fingerID = int8_t(key.fingerId)};
}

// A copy, so it outlasts a clearRecord that follows.
RecordKeyCurrent::List RecordKeyCurrent::getListRecord(int32_t anim) const {
  List found;
  std::ranges::copy_if(listRecord, std::back_inserter(found),
                       [anim](const RecordKeyInfo& each) { return each.curAnim == anim; });
  return found;
}

void RecordKeyCurrent::clearRecord(int32_t anim) {
  // Earlier measures go too, so whatever is still wanted of them has to be fetched before. The
  // answers in listCapcha stay.
  std::erase_if(listRecord, [anim](const RecordKeyInfo& each) { return each.curAnim <= anim; });
}

int8_t RecordKeyCurrent::getCapchaInfoDir(int32_t anim) const {
  // The first answer for the measure counts; -1 means there is none.
  const auto found = std::ranges::find(listCapcha, anim, &RecordKeyInfo::curAnim);
  return found == listCapcha.end() ? -1 : found->dir;
}

void RecordKeyCurrent::clearAllRecord() {
  listRecord.clear();
  listCapcha.clear();
}
