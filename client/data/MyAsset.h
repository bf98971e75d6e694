#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "client/data/MyImage.h"
#include "engine/core/Later.h"
#include "engine/resources/Pack.h"
#include "engine/templates/Template.h"

class DataDownloader;

// One file of the server, and the model or picture that is made of it. Nothing here waits: ask again each
// frame, until it is there or `error` is set.
//
//   if (!hat) hat = AssetManager::gI().GetAsset(1, 601, true);
//   if (const TemplatePtr model = hat->GetAsset()) instantiate(*model, &head);
//
// While a newer version is on its way, the one on the device is used, by this entry for as long as it lives.
class MyAsset {
 public:
  MyAsset(int8_t kind, std::string id);

  bool error = false;     // it cannot be had
  bool download = false;  // the server was asked for it

  bool HasData() { return GetBytes() != nullptr; }
  bool HasDataCheckVer();  // in the version that the server announced
  const Bytes* GetBytes();
  std::shared_ptr<const Bytes> GetSharedBytes() { return GetBytes() ? bytes_ : nullptr; }  // for workers
  void SetBytes(Bytes data);

  // --- A model: the object in the archive that is called like the asset. Made by a worker, or at once.
  engine::TemplatePtr GetAsset();
  engine::TemplatePtr GetAssetNow();
  // Another entry of the archive: the grid of a map.
  std::optional<Bytes> GetBytes(const std::string& name);

  // --- A picture. A worker decodes it.
  engine::TexturePtr GetTexture();
  ImagePtr GetImage();

 private:
  friend class AssetManager;
  void touch();
  void arrived();
  void takeModel(const engine::PackPtr& pack);
  void takePicture(const engine::TexturePtr& picture);
  void discard();
  void askAgain();
  void askOn(DataDownloader& connection);

  std::string id_;
  const int8_t type_;
  bool done_ = false;  // what was made of the bytes stays
  std::shared_ptr<const Bytes> bytes_;
  std::optional<engine::Later<engine::PackPtr>> opening_;
  std::optional<engine::Later<engine::TexturePtr>> decoding_;
  engine::TemplatePtr asset_;
  engine::TexturePtr texture_;
  ImagePtr img_;

  int64_t timetolife_ = 0;               // seconds: when it was last used
  int64_t timeWait_ = 0, timeSend_ = 0;  // ms: last looked for the file, last asked for it again; 0: never
  int numErr_ = 0;                       // how often it was asked for again
  bool wasBad_ = false;                  // and is to be asked for again
};
