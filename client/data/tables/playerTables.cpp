// The two tables that come with every login: jobs and achievements.
#include <algorithm>

#include "client/data/GameData.h"
#include "client/data/tables/AchievementTable.h"
#include "client/data/tables/JobTable.h"

void JobTable::File::publish() {
  // The file counts typeJob from one higher than the catalogue does: 1 becomes 0. getItemJob()
  // expects the lowered number.
  for (ItemCreateJob& item : items) --item.typeJob;
  GameData::gI().jobs->listItemCreateJob = std::move(items);
}

// Returns a copy of the first match, or a default ItemCreateJob when there is none, so the caller
// can't test for null.
ItemCreateJob JobTable::getItemJob(int32_t ID, int32_t typeJob, int32_t /*typeItem*/) const {
  const auto found = std::ranges::find_if(listItemCreateJob, [&](const ItemCreateJob& item) {
    return item.ID == ID && item.typeJob == int16_t(typeJob);
  });
  return found == listItemCreateJob.end() ? ItemCreateJob() : *found;
}

void AchievementTable::File::publish() {
  GameData::gI().achievements->listItemThanhTuu = std::move(achievements);
}
