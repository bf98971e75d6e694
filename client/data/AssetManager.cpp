/*
 * Holds one shared asset for each kind and id, gets missing ones over a connection and lets go of
 * those idle for long. Entries sit in bundles_, and places_ finds them by key, so both must change
 * together. An answer from the server is written to storage, its version is recorded, and then the
 * waiting asset and the login downloads are told.
 */
#include "client/data/AssetManager.h"

#include "client/base/Res.h"
#include "client/base/mSystem.h"
#include "client/data/AssetVersions.h"
#include "client/data/DataDownloader.h"
#include "client/data/GameData.h"
#include "client/data/LoginDownloads.h"
#include "client/shell/Moment.h"
#include "engine/core/Loop.h"
#include "engine/core/log.h"

static const At eviction(Moment::StepAssets, [] { AssetManager::gI().checkTimeAssetManager(); });

// --- Who uses what

AssetPtr AssetManager::GetAsset(AssetKind kind, std::string_view id, bool download) {
  // Differs from GetAssetAsync only in the connection it asks on: this one uses that for music,
  // the other that for data.
  return get(int8_t(kind), id, download ? &DataDownloader::music() : nullptr);
}

AssetPtr AssetManager::GetAssetAsync(AssetKind kind, std::string_view id, bool download) {
  return get(int8_t(kind), id, download ? &DataDownloader::data() : nullptr);
}

AssetPtr AssetManager::get(int8_t kind, std::string_view id, DataDownloader* connection) {
  const std::string key = AssetVersions::key(kind, id);
  // A known asset is returned as it stands; the connection matters only when the entry is first
  // made.
  if (AssetPtr known = GetAssetBundle(key)) return known;
  const AssetPtr asset = std::make_shared<MyAsset>(kind, std::string(id));
  const auto place = bundles_.insert(bundles_.end(), {key, asset});
  places_.emplace(place->key, place);
  if (asset->HasDataCheckVer()) return asset;
  // Without a connection nothing will arrive, so the error tells the caller not to wait.
  asset->error = !connection;
  if (connection) asset->askOn(*connection);
  return asset;
}

engine::TemplatePtr AssetManager::LoadAsset(AssetKind kind, std::string_view id, bool download) {
  return GetAsset(kind, id, download)->GetAssetNow();
}

AssetPtr AssetManager::GetAssetBundle(std::string_view key) const {
  const auto found = places_.find(key);
  return found == places_.end() ? nullptr : found->second->asset;
}

void AssetManager::RemoveAssetBundle(std::string_view key) {
  const auto found = places_.find(key);
  if (found == places_.end()) return;
  const auto place = found->second;
  // The key may be a view into the entry being erased, as it is in eviction, so it is not used
  // after the lookup. The index goes before the entry it points to.
  places_.erase(found);
  bundles_.erase(place);
}

void AssetManager::RemoveAssetBundle(AssetKind kind, std::string_view id) {
  // Clears the version and the stored file as well, where the overload by key only forgets the
  // entry in memory.
  deleteFile(int8_t(kind), id);
  RemoveAssetBundle(AssetVersions::key(int8_t(kind), id));
}

void AssetManager::deleteFile(int8_t kind, std::string_view id) {
  GameData::gI().versions->dropVersion(kind, id);
  Res::DeleteData(id, kind);
}

void AssetManager::checkTimeAssetManager() {
  constexpr int64_t kIdle = 180;
  constexpr const char* kCity = "3,1001";
  const int64_t now = mSystem::currentTimeSecond();
  if (now < nextEviction_) return;
  int64_t oldest = now;
  for (auto each = bundles_.rbegin(); each != bundles_.rend(); ++each) {
    // The city is skipped before oldest is updated; otherwise its old time would keep the next
    // check due on every call.
    if (each->key == kCity) continue;
    // Removing ends the loop, as the iterator is no longer valid. The next check time is not
    // moved, so the following call looks for another idle asset.
    if (now - each->asset->timetolife_ >= kIdle) return RemoveAssetBundle(each->key);
    oldest = std::min(oldest, each->asset->timetolife_);
  }
  // Nothing can become idle before this: if the oldest use was at second 1000, the next look is at
  // 1180.
  nextEviction_ = oldest + kIdle;
}

// --- What the server answers

engine::Task AssetManager::OnPartData(int8_t kind, std::string id, Bytes bytes) {
  // An empty file means that the server has none to give.
  if (bytes.empty()) {
    notAvailable(kind, id);
    co_return;
  }
  LoginDownloads& login = *GameData::gI().loginDownloads;
  login.received(kind, id);
  // Shared, so that the background write and the fallback below use the same bytes without a copy.
  const auto file = std::make_shared<const Bytes>(std::move(bytes));
  const auto write = [kind, id, file] {
    return engine::guarded("asset " + AssetVersions::key(kind, id), [&] { Res::WriteData(id, kind, *file); });
  };
  const bool isWritten = co_await engine::inBackground(write);
  if (isWritten) {
    // The version is recorded only after the write succeeded, so that it never stands for a file
    // that was not stored.
    GameData::gI().versions->UpdateVersion(kind, id);
  } else if (const AssetPtr asset = GetAsset(AssetKind(kind), id, false); !asset->HasData()) {
    asset->SetBytes(*file);  // it can still be used in this run
  }
  arrived(kind, id);
  login.checkListDownload(kind, id);
}

AssetPtr AssetManager::arrived(int8_t kind, std::string_view id) {
  const AssetPtr asset = GetAssetBundle(AssetVersions::key(kind, id));
  if (asset) asset->arrived();
  return asset;
}

void AssetManager::notAvailable(int8_t kind, std::string_view id) {
  if (const AssetPtr asset = arrived(kind, id)) asset->error = true;
  GameData::gI().loginDownloads->missed(kind, id);
}

// Limits how many bytes are shown in one frame. The first asset passes whatever its size, or one
// above the limit would never appear. After 3 MB, another 2 MB is refused and has to ask again in
// a later frame, when the sum starts from 0.
bool AssetManager::mayShow(size_t bytes) {
  constexpr size_t kMost = 4 << 20;  // what a phone takes in 4 ms
  if (frame_ != engine::loop().frames()) shownInFrame_ = 0;
  frame_ = engine::loop().frames();
  if (shownInFrame_ && shownInFrame_ + bytes > kMost) return false;
  shownInFrame_ += bytes;
  return true;
}
