#pragma once
#include <cstdint>

// What the numbers of a match mean. They travel in requests and stand in kept records.
namespace Dance {

enum Style : int { STYLE_4K, STYLE_BUBBLE };
enum Mode : int { MODE_NORMAL, MODE_COUPLE, MODE_GROUP };
enum Result : int { NORESULT = -1, PERFECT, GOOD, BAD, MISS };
enum Key : int { ENTER, UP, DOWN, LEFT, RIGHT, RESET };

// Clips that every match has beside the moves of its song.
inline constexpr int16_t kIdle = 1000, kStumble = 1001, kInvite = 1003, kLose = 1010, kWin = 1011;

}  // namespace Dance
