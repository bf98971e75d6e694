#pragma once
#include <array>
#include <cstdint>
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "client/base/Bytes.h"
#include "client/data/MyImage.h"
#include "client/social/Likeness.h"
#include "engine/core/Singles.h"

// The pictures that players have of themselves, in two sizes. They are asked for when a screen needs them;
// those of the player and of friends stay on the device, and are looked up anew after the next start.
class ProfileImageManager {
 public:
  static ProfileImageManager& gI() { return engine::single<ProfileImageManager>(); }
  static constexpr int8_t kSmall = 0, kBig = 1;

  // The one to show now: a portrait of somebody alike until it is there. Whoever shows it asks again, see
  // MirelPicture.
  ImagePtr getProfileImage(int32_t id, int8_t type);
  bool checkProfileImage(int32_t id, int8_t type);  // whether there is one

  void requestProfileImage(int32_t id, int8_t type, int16_t version);
  void onProfileImage(int32_t id, int8_t type, int16_t version, Bytes picture);
  std::map<int32_t, int8_t> genders;                 // of those about whom the server has told it
  void uploadProfileImage(const ImagePtr& picture);  // as the player's own
  ImagePtr myProfileImage;                           // chosen last, until the server has it

  void forget(int32_t id);  // no friend any more: nothing of him stays on the device

  void update();         // each frame
  void clearTempData();  // a screen that shows large ones has closed
  void clearData();

 private:
  struct ProfileImage {
    int32_t ID = 0;
    std::array<int16_t, 2> version{-1, -1};  // of the small and the big one; -1: none
    std::array<ImagePtr, 2> img;             // none until loaded, without a texture when it is broken
    std::array<int, 2> loads{};              // the newest counts
    bool isFriend = false;                   // or the player: it stays on the device
  };
  void load();
  void readIndex(BytesView record);
  void requestOwn();
  void saveProfileImageInfo() const;
  ProfileImage* find(int32_t id);
  Likeness& likenessOf(int32_t id);
  ImagePtr portraitOf(int32_t id);
  int deal(const std::string& kind, int count, int32_t id);
  void decode(ProfileImage& record, int8_t type, Bytes picture, bool isNew);
  void onDecoded(int32_t id, int8_t type, int load, engine::TexturePtr picture);
  bool isRequested(int32_t id) const;
  void lookAtPeople();

  std::map<int32_t, Likeness> likenesses_;
  std::map<std::string, ImagePtr> portraits_;
  std::map<std::string, std::map<int32_t, int>> dealt_;  // of each kind, who has which
  bool isLoaded_ = false;
  std::vector<ProfileImage> listProfileImage_;  // the latest last
  std::vector<int32_t> listRequestImage_;       // whose pictures are on their way
  std::deque<int32_t> listRequestProfile_;      // stored ones that are still to be looked up
  float timeRequestProfile_ = 0;
  int loads_ = 0;
  size_t nextPerson_ = 0;
};
