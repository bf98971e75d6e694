/*
 * Finds words by their place in the list, empty if outside it, or by the time of the song.
 */
#include "client/match/lyricItem.h"

std::string lyricItem::getDisplayInfo(int index) const {
  return index >= 0 && size_t(index) < lyricList.size() ? lyricList[size_t(index)].text : "";
}

std::string lyricItem::getDisplayInfo(float time) const {
  std::string sung;
  // Both ends count, so where one line ends as the next starts, both are shown.
  for (const Line& each : lyricList)
    if (each.timeStart <= time && time <= each.timeEnd) sung += (sung.empty() ? "" : " | ") + each.text;
  return sung;
}
