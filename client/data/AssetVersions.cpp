/*
 * Pairs the version the server announced for an asset with the one on the device, and mirrors the
 * latter in RMS under the same key. SetNewVersion creates the entry; CheckVersion fills in the
 * device's version from RMS when it is first needed and compares the two. UpdateVersion and
 * dropVersion change memory and store together, so that both tell the same.
 */
#include "client/data/AssetVersions.h"

#include <charconv>

#include "client/base/RMS.h"
#include "client/data/DataDownloader.h"
#include "client/data/assetIds.h"

static constexpr int8_t kTownKind = 3;
static constexpr int16_t kNone = -1;  // all others are versions: the server's counter comes round

std::string AssetVersions::key(int8_t kind, std::string_view id) {
  return std::to_string(kind).append(",").append(id);
}

void AssetVersions::SetNewVersion(int8_t kind, std::string_view id, int16_t value) {
  dataVersions_[key(kind, id)].newVer = value;
}

void AssetVersions::UpdateVersion(int8_t kind, std::string_view id) {
  const auto found = dataVersions_.find(key(kind, id));
  if (found == dataVersions_.end()) return;
  found->second.curVer = found->second.newVer;
  RMS::Set(found->first, found->second.curVer);
}

void AssetVersions::dropVersion(int8_t kind, std::string_view id) {
  const auto found = dataVersions_.find(key(kind, id));
  if (found != dataVersions_.end()) found->second.curVer = kNone;
  // Has to go from the store as well: CheckVersion takes kNone for not looked up and would read
  // the old number back.
  RMS::deleteKey(key(kind, id));
}

int16_t AssetVersions::GetVersion(int8_t kind, std::string_view id) const {
  const auto found = dataVersions_.find(key(kind, id));
  return found == dataVersions_.end() ? 1 : found->second.curVer;
}

// The id must be a number to its last character: "120" and "250" pass, "120a" and "151" do not.
static bool isDanceFloor(int8_t kind, std::string_view id) {
  int number = 0;
  const auto [end, error] = std::from_chars(id.begin(), id.end(), number);
  return kind == 3 && error == std::errc() && end == id.end() &&
         ((number >= 100 && number <= 150) || (number >= 200 && number <= 250));
}

// The town is large: nobody waits for it, it comes by itself.
void AssetVersions::fetchTown(VerInfo& town) {
  // Kept beforehand, since UpdateVersion sets curVer of this same entry to newVer, after which the
  // comparison below would find nothing to fetch.
  const bool isNew = town.curVer == kNone;
  if (isNew) {
    town.newVer = assetIds::kOverviewVersion;
    UpdateVersion(kTownKind, assetIds::kOverview);
  }
  if (isNew || town.curVer != town.newVer) DataDownloader::music().Download(kTownKind, assetIds::kOverview);
}

bool AssetVersions::CheckVersion(int8_t kind, std::string_view id, bool isExists) {
  if (kind < 0) return true;
  const auto found = dataVersions_.find(key(kind, id));
  if (found == dataVersions_.end()) return false;
  VerInfo& asset = found->second;
  if (asset.curVer == kNone) asset.curVer = RMS::Get(found->first);
  if (isExists && isDanceFloor(kind, id)) return true;
  if (kind == kTownKind && id == assetIds::kOverview) return fetchTown(asset), true;
  return asset.curVer != kNone && asset.curVer == asset.newVer;
}
