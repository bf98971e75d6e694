#pragma once
#include <list>
#include <memory>
#include <string_view>
#include <unordered_map>

#include "client/data/AssetKind.h"
#include "client/data/MyAsset.h"
#include "engine/core/Singles.h"
#include "engine/core/Task.h"

using AssetPtr = std::shared_ptr<MyAsset>;

// All files of the server that somebody uses: models, pictures, clips, songs. Each is asked for when it is
// first needed; one that nobody has used for three minutes is dropped, though not for those who hold it.
class AssetManager {
 public:
  static AssetManager& gI() { return engine::single<AssetManager>(); }

  // Never none. One that is not on the device is downloaded, or without `download` has failed.
  AssetPtr GetAsset(AssetKind kind, std::string_view id, bool download);
  AssetPtr GetAsset(AssetKind kind, int id, bool download) {
    return GetAsset(kind, std::to_string(id), download);
  }
  // The same on the data connection in place of the music connection.
  AssetPtr GetAssetAsync(AssetKind kind, std::string_view id, bool download);
  AssetPtr GetAssetAsync(AssetKind kind, int id, bool download) {
    return GetAssetAsync(kind, std::to_string(id), download);
  }
  // The model at once, when its file is there.
  engine::TemplatePtr LoadAsset(AssetKind kind, std::string_view id, bool download);

  AssetPtr GetAssetBundle(std::string_view key) const;  // "3,1001"; none when nobody uses it
  void RemoveAssetBundle(std::string_view key);
  void RemoveAssetBundle(AssetKind kind, std::string_view id);  // it is unusable: the file goes too

  // --- What the server answers
  engine::Task OnPartData(int8_t kind, std::string id, Bytes bytes);
  AssetPtr arrived(int8_t kind, std::string_view id);  // its file is there; none when nobody waits for it
  void notAvailable(int8_t kind, std::string_view id);

  // Neither the file nor its version are kept.
  static void deleteFile(int8_t kind, std::string_view id);

  void checkTimeAssetManager();  // each physics step

  // Whether something of this size may still go to the display in this frame.
  bool mayShow(size_t bytes);

 private:
  AssetPtr get(int8_t kind, std::string_view id, DataDownloader* connection);

  struct Entry {
    std::string key;
    AssetPtr asset;
  };
  std::list<Entry> bundles_;  // in the order in which they were first asked for
  std::unordered_map<std::string_view, std::list<Entry>::iterator> places_;
  int64_t nextEviction_ = 0;  // seconds; nothing can be old enough before
  int64_t frame_ = -1;
  size_t shownInFrame_ = 0;
};
