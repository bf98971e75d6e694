/*
 * Picks the closing move of a dancer from lists sent by the server, or a built-in one if none
 * fits. The message is read whole into its own `WinLose` and only then replaces the shared one.
 */
#include "client/match/WinLose.h"

#include <algorithm>

#include "client/base/myReader.h"
#include "client/match/Dance.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"

static int16_t choose(const WinLose::List& list, int16_t otherwise, int32_t scoreHeart, int measures) {
  // A single entry is taken whatever its threshold.
  if (list.size() == 1) return list.front().IDAnim;
  // Three hearts in four measures make 75. The product is taken in 64 bits so it cannot overflow,
  // and no measures count as one to avoid dividing by zero.
  const auto percent = int16_t(int64_t(scoreHeart) * 100 / std::max(measures, 1));
  // The first entry strictly below the percentage wins, so order matters: with 80 before 50, 75
  // picks the second, but with 50 first, 90 would never reach 80.
  const auto found = std::ranges::find_if(list, [&](auto& each) { return each.perCentPlay < percent; });
  return found == list.end() ? otherwise : found->IDAnim;
}

int16_t WinLose::getWinAnim(bool isCouple, int32_t scoreHeart, int countAnimHaveKey) const {
  return choose(wins(isCouple), Dance::kWin, scoreHeart, countAnimHaveKey);
}

int16_t WinLose::getLoseAnim(bool isCouple, int32_t scoreHeart, int countAnimHaveKey) const {
  return choose(loses(isCouple), Dance::kLose, scoreHeart, countAnimHaveKey);
}

int16_t WinLose::modelOf(int16_t IDAnim) const {
  const auto found = std::ranges::find(listModelAnim, IDAnim, &InfoAnimWinLose::IDAnim);
  // In this list `perCentPlay` holds the model's id.
  return found == listModelAnim.end() ? int16_t(0) : found->perCentPlay;
}

namespace {

struct FinishAnims {
  explicit FinishAnims(myReader& in) {
    // The order of the lists is that of the message. The list of models may be absent, and its
    // count is a short instead of a byte.
    for (WinLose::List* each : {&told.listAnimWinNormal, &told.listAnimLoseNormal, &told.listAnimWinCouple,
                                &told.listAnimLoseCouple})
      read(in, *each, in.ReadSByte());
    if (in.available() > 0) read(in, told.listModelAnim, in.ReadShort());
  }
  static void read(myReader& in, WinLose::List& list, int count) {
    for (; count > 0; --count) {
      const int16_t clip = in.ReadShort(), value = in.ReadShort();
      list.push_back({clip, value});
    }
  }
  // Replaces all five lists, so one that came empty also clears what was there.
  void apply() const { WinLose::gI() = told; }
  WinLose told;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::FINISH_ANIM, reads<FinishAnims>}};

}  // namespace
