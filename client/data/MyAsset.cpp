/*
 * Turns the bytes of one asset into a model or a picture, a step further with each call. A getter
 * first needs the bytes of the file, then hands them to a worker, and in a later call takes over
 * what the worker made. From then on done_ is set and the result stays. Bytes that cannot be used
 * are dropped together with their file: a model is then asked for again through wasBad_, while a
 * picture sets error at once. arrived() clears error and the pause, so that the getters try again
 * with the new file.
 */
#include "client/data/MyAsset.h"

#include "client/base/Res.h"
#include "client/base/mSystem.h"
#include "client/data/AssetManager.h"
#include "client/data/AssetVersions.h"
#include "client/data/DataDownloader.h"
#include "client/data/GameData.h"
#include "client/shell/Canvas.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/log.h"
#include "engine/resources/images.h"

using namespace engine;

static constexpr int8_t kStageMap = 29;  // built in, without versions

MyAsset::MyAsset(int8_t kind, std::string id) : id_(std::move(id)), type_(kind) { touch(); }

void MyAsset::touch() { timetolife_ = mSystem::currentTimeSecond(); }

// --- The file

const Bytes* MyAsset::GetBytes() {
  constexpr int64_t kPause = 1000;
  touch();
  if (bytes_) return bytes_.get();
  if (wasBad_) askAgain();
  const int64_t now = mSystem::currentTimeMillis();
  // While the file is missing, it is looked for once a second at most, though the getters are
  // called each frame.
  if (timeWait_ && now - timeWait_ <= kPause) return nullptr;
  timeWait_ = now;
  if (auto file = Res::ReadData(id_, type_)) bytes_ = std::make_shared<const Bytes>(std::move(*file));
  return bytes_.get();
}

void MyAsset::SetBytes(Bytes data) {
  touch();
  bytes_ = std::make_shared<const Bytes>(std::move(data));
  // A pack that a worker is still opening belongs to the earlier bytes and must not be taken for
  // these.
  opening_.reset();
}

bool MyAsset::HasDataCheckVer() {
  if (type_ == kStageMap) return HasData();
  // The order saves work: the bytes are read into memory only if the file exists and its version
  // fits.
  return Res::HasData(id_, type_) && GameData::gI().versions->CheckVersion(type_, id_, false) && HasData();
}

void MyAsset::arrived() {
  timeWait_ = 0;  // it is looked for at once
  error = false;
}

// --- A model

TemplatePtr MyAsset::GetAsset() {
  touch();
  if (done_ || error || !GetBytes()) return asset_;
  if (!opening_) {
    opening_.emplace([bytes = bytes_] { return openPack(*bytes); });
  } else if (opening_->done()) {
    const PackPtr pack = *opening_->result();
    // If mayShow refuses, the opened pack stays in opening_ and is offered again at the next call.
    // A broken pack skips the question, as it only has to be thrown away.
    if (!pack || AssetManager::gI().mayShow(pack->size())) takeModel(pack);
  }
  return asset_;
}

TemplatePtr MyAsset::GetAssetNow() {
  touch();
  if (done_ || error || !GetBytes()) return asset_;
  // A pack that the worker has finished is used; otherwise it is opened here, and the caller
  // waits. mayShow isn't asked.
  takeModel(opening_ && opening_->done() ? *opening_->result() : openPack(*bytes_));
  return asset_;
}

void MyAsset::takeModel(const PackPtr& pack) {
  for (size_t mark; (mark = id_.find("WD")) != id_.npos;) id_.erase(mark, 2);
  if (pack) asset_ = pack->load<Template>(id_);
  opening_.reset();
  done_ = asset_ != nullptr;
  if (done_) return;
  discard();
  wasBad_ = true;
  askAgain();
}

std::optional<Bytes> MyAsset::GetBytes(const std::string& name) {
  std::optional<Bytes> entry;
  if (GetBytes()) guarded("the asset " + id_, [&] { entry = readEntry(*bytes_, name); });
  if (entry && name != "map15") Res::decodeData(*entry);
  return entry;
}

// --- A picture

TexturePtr MyAsset::GetTexture() {
  touch();
  if (done_ || error || !GetBytes()) return texture_;
  if (!decoding_) {
    decoding_.emplace(
        [bytes = bytes_, name = AssetVersions::key(type_, id_)] { return decodeTexture(bytes, name); });
  } else if (decoding_->done()) {
    // A worker without a result counts like a null picture: both end in takePicture() as unusable.
    const TexturePtr picture = decoding_->result() ? *decoding_->result() : nullptr;
    if (!picture || AssetManager::gI().mayShow(picture->image().rgba.size())) takePicture(picture);
  }
  return texture_;
}

void MyAsset::takePicture(const TexturePtr& picture) {
  texture_ = picture;
  decoding_.reset();
  done_ = texture_ != nullptr;
  if (done_) return;
  discard();
  error = true;
}

ImagePtr MyAsset::GetImage() {
  if (const TexturePtr texture = GetTexture(); texture && !img_) img_ = MyImage::createImage(texture);
  return img_;
}

// --- What cannot be used is fetched again, three times at the most.

void MyAsset::discard() {
  log("the asset " + AssetVersions::key(type_, id_) + " cannot be used");
  bytes_.reset();
  AssetManager::deleteFile(type_, id_);
}

void MyAsset::askAgain() {
  constexpr int kMost = 3;
  constexpr int64_t kPause = 5000;
  const int64_t now = mSystem::currentTimeMillis();
  // Three requests raise numErr_ from 0 to 3; if the file is bad once more after that, it is given
  // up here.
  if (numErr_ == kMost) {
    error = true;
    wasBad_ = false;
    if (Canvas::gI().isShowError && Canvas::gI().currentPopup != singleIfMade<MsgPopup>())
      InfoPopup::gI().startOK("Error: Something when wrong. Error code: #9" + std::to_string(type_) + "6" +
                              id_);
    return;
  }
  // wasBad_ stays set during the pause, so a later GetBytes() comes back here and sends the
  // request then.
  if (timeSend_ && now - timeSend_ < kPause) return;
  wasBad_ = false;
  ++numErr_;
  timeSend_ = now;
  askOn(DataDownloader::data());
}

void MyAsset::askOn(DataDownloader& connection) {
  download = true;
  connection.Download(type_, id_);
}
