#include "client/media/Thumbnails.h"

#include "engine/core/log.h"
#include "engine/device/photos.h"

using namespace engine;

ImagePtr Thumbnails::get(const std::filesystem::path& photo) {
  constexpr size_t kAtOnce = 2;  // what the game itself loads has its turn, too
  if (const auto found = ready_.find(photo); found != ready_.end()) return found->second;
  if (reading_.size() < kAtOnce && reading_.insert(photo).second) run(read(photo));
  return nullptr;
}

Task Thumbnails::read(std::filesystem::path photo) {
  constexpr size_t kKept = 200;
  const auto job = [photo] {
    constexpr int kLongest = 360;
    TexturePtr small;
    guarded("reading a photo", [&] { small = std::make_shared<Texture>(readPhoto(photo, kLongest)); });
    return small;
  };
  const TexturePtr small = co_await inBackground(job);
  if (ready_.size() == kKept) forget();         // what is in sight holds its own
  ready_[photo] = MyImage::createImage(small);  // none where it can't be read
  reading_.erase(photo);
}
