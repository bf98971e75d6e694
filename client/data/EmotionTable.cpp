/*
 * Turns the tabs read from the table's file into the two lists for lookup, and replaces the former
 * lists once both are complete.
 */
#include "client/data/EmotionTable.h"

#include <algorithm>

#include "client/data/GameData.h"
#include "engine/text/letters.h"

void EmotionTable::File::publish() {
  std::vector<EmotionInfo> all;
  Records<&EmotionTab::tabID> freshTabs;
  for (Tab& tab : tabs) {
    if (tab.emoticons.empty()) continue;
    for (EmotionInfo& emoticon : tab.emoticons) {
      emoticon.type = tab.info.type;
      emoticon.tabID = tab.info.tabID;
      emoticon.DeviceKey = engine::toLower(emoticon.DeviceKey);
      emoticon.keyPass = engine::toLower(emoticon.keyPass);
      tab.info.listEmotionID.push_back(emoticon.ID);
      all.push_back(std::move(emoticon));
    }
    freshTabs.add(std::move(tab.info));
  }
  // Ascending order puts ":)" before ":))"; reversed, the longer key comes first. Among equal keys
  // the one read last leads.
  std::ranges::stable_sort(all, {}, &EmotionInfo::DeviceKey);
  std::ranges::reverse(all);

  EmotionTable& table = *GameData::gI().emotions;
  table.listEmotionTab = std::move(freshTabs);
  table.listEmotionInfo = Records<&EmotionInfo::ID>(std::move(all));
}
