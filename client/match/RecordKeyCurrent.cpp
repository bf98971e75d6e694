#include "client/match/RecordKeyCurrent.h"

#include <algorithm>

#include "client/shell/ScaleGUI.h"

static int8_t percent(int pixels, float whole) { return int8_t(int(float(pixels) * 100 / whole)); }

RecordKeyCurrent::RecordKeyInfo RecordKeyCurrent::make(int32_t curAnim, int32_t time, int state, int result,
                                                       int x, int y, int dir, int fingerID, int pos) {
  const ScaleGUI& gui = ScaleGUI::gI();
  return {.curAnim = curAnim,
          .time = time,
          .state = int8_t(state),
          .pos = int8_t(pos),
          .result = int8_t(result),
          .x = percent(x, gui.WIDTH),
          .y = percent(y, gui.HEIGHT),
          .dir = int8_t(dir),
          .fingerID = int8_t(fingerID)};
}

RecordKeyCurrent::List RecordKeyCurrent::getListRecord(int32_t anim) const {
  List found;
  std::ranges::copy_if(listRecord, std::back_inserter(found),
                       [anim](const RecordKeyInfo& each) { return each.curAnim == anim; });
  return found;
}

void RecordKeyCurrent::clearRecord(int32_t anim) {
  std::erase_if(listRecord, [anim](const RecordKeyInfo& each) { return each.curAnim <= anim; });
}

int8_t RecordKeyCurrent::getCapchaInfoDir(int32_t anim) const {
  const auto found = std::ranges::find(listCapcha, anim, &RecordKeyInfo::curAnim);
  return found == listCapcha.end() ? -1 : found->dir;
}

void RecordKeyCurrent::clearAllRecord() {
  listRecord.clear();
  listCapcha.clear();
}
