/*
 * Finds the picture that stands for a player: one from the server if there is one, else a photo of
 * the figure, else a drawn portrait dealt to that id. getProfileImage() answers at once with what
 * there is, and may send a request and start decoding a stored file. Answers arrive in
 * onProfileImage(), which renews the record and decodes the bytes on the pool; onDecoded() then
 * puts the texture into the record. Records of friends and of the own player are also kept in an
 * index on the device, which load() reads back once the own Mirel exists.
 */
#include "client/social/ProfileImageManager.h"

#include <algorithm>
#include <utility>

#include "client/base/RMS.h"
#include "client/base/myReader.h"
#include "client/base/myWriter.h"
#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/data/portraits.h"
#include "client/data/profileImages.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/shell/Moment.h"
#include "client/social/FriendList.h"
#include "client/social/kinds.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Figure.h"
#include "client/world/Load.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"
#include "engine/core/log.h"
#include "engine/resources/images.h"
#include "engine/resources/scaling.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const At frame(Moment::FrameProfilePictures, [] { ProfileImageManager::gI().update(); });
static const At restart(Moment::RestartPictures, [] { ProfileImageManager::gI().clearData(); });

// He may write from elsewhere.
static const At gone(Moment::PlayerGone, [](int32_t id) {
  // portraitOf() uses this gender when the player can no longer be found in the Place.
  if (const Mirel* const who = Place::gI().getMirel(id)) ProfileImageManager::gI().genders[id] = who->gender;
});

static constexpr const char* nameProfileImageInfo = "W3DprofileImageInfo";

static bool isOwn(int32_t id) { return Mirel::own() && Mirel::own()->ID == id; }

static void ask(int32_t id, int8_t type, int16_t version) {
  GlobalService::gI().getMirelProfile(id, type, version);
}

// --- What there is

ProfileImageManager::ProfileImage* ProfileImageManager::find(int32_t id) {
  // The result points into the list itself, so it is good only until a record is added or erased.
  const auto found = std::ranges::find(listProfileImage_, id, &ProfileImage::ID);
  return found == listProfileImage_.end() ? nullptr : &*found;
}

bool ProfileImageManager::isRequested(int32_t id) const { return std::ranges::count(listRequestImage_, id); }

// The same one as long as the game runs, and in each list as few twins as can be.
int ProfileImageManager::deal(const std::string& kind, int count, int32_t id) {
  auto& dealt = dealt_[kind];
  if (const auto known = dealt.find(id); known != dealt.end()) return known->second;
  std::vector<int> times(size_t(count), 0);
  // Counts how often each portrait of this kind was dealt and takes the first of the rarest. With
  // three portraits, of which 0 and 1 are dealt once, the next id gets 2, and the one after it
  // gets 0 again.
  for (const auto& [other, portrait] : dealt) ++times[size_t(portrait)];
  return dealt[id] = int(std::ranges::min_element(times) - times.begin());
}

// Hundreds may be met in an evening. Nobody goes who is here: his face would be taken again at once. Friends
// go last, and are on the device.
Likeness& ProfileImageManager::likenessOf(int32_t id) {
  constexpr size_t kMost = 100;  // each takes a quarter of a megabyte
  // Room is made only for a new id. If all the hundred are here, nobody is erased and the map
  // grows beyond the limit.
  if (!likenesses_.contains(id) && likenesses_.size() >= kMost) {
    const auto isGone = [](const auto& each) { return !Place::gI().getMirel(each.first); };
    const auto isGoneStranger = [&](const auto& each) {
      return isGone(each) && !FriendList::gI().checkFriend(each.first);
    };
    auto least = std::ranges::find_if(likenesses_, isGoneStranger);
    if (least == likenesses_.end()) least = std::ranges::find_if(likenesses_, isGone);
    if (least != likenesses_.end()) likenesses_.erase(least);
  }
  // This creates an empty entry for an unknown id, which is why portraitOf() looks up strangers
  // who are not here with find() instead.
  return likenesses_[id];
}

ImagePtr ProfileImageManager::portraitOf(int32_t id) {
  Mirel* const who = Place::gI().getMirel(id);
  // While a figure of somebody shows, he himself is hidden or elsewhere, and may still wear what was before.
  for (Mirel* const seen : {Figure::of(id), who})
    if (const ImagePtr face = seen ? likenessOf(id).of(*seen) : nullptr) return face;
  // remember() returns at once if a photo is known or already being read, so it may be called each
  // time. Until the file is read last() gives null, and the portrait below is used.
  if (FriendList::gI().checkFriend(id)) likenessOf(id).remember(id);
  if (const auto known = likenesses_.find(id); known != likenesses_.end())
    if (const ImagePtr face = known->second.last()) return face;
  const auto told = genders.find(id);
  const int8_t gender = who ? who->gender : told != genders.end() ? told->second : int8_t(0);
  // Any gender but GIRL and BOY draws from the hoods. Each kind deals its own numbers, so a player
  // whose gender becomes known later may change to another portrait.
  const char* const kind = gender == Base::GIRL ? "girl" : gender == Base::BOY ? "boy" : "hood";
  const int count = gender == Base::GIRL || gender == Base::BOY ? kPortraits : kHoods;
  const std::string path = portraitPath(kind, deal(kind, count, id));
  ImagePtr& portrait = portraits_[path];
  if (!portrait) portrait = MyImage::createImagePNG(path);
  return portrait;
}

ImagePtr ProfileImageManager::getProfileImage(int32_t id, int8_t type) {
  load();
  const auto size = size_t(type);
  ProfileImage* const known = find(id);
  // An image without a texture is the mark that onDecoded() leaves when there was nothing to show.
  // The portrait takes its place and no new request goes out.
  if (known && known->img[size]) return known->img[size]->texture ? known->img[size] : portraitOf(id);
  if (!known && isOwn(id) && myProfileImage) return myProfileImage;
  const bool isDecoded = known && known->loads[size] != 0;  // right now
  // The own pictures are asked for in requestOwn(), so an own id without a record sends nothing
  // from here.
  if (isRequested(id) || isDecoded || (!known && isOwn(id))) return portraitOf(id);
  auto stored = known ? getProfileImageData(id, type) : std::nullopt;
  // The known version is sent only if the file could really be read. Otherwise -1 goes out,
  // because an answer without bytes would leave nothing to show.
  requestProfileImage(id, type, stored ? known->version[size] : int16_t(-1));
  // There are stored bytes only if there is a record, so known is not null here. They came from
  // the device and need not be written again.
  if (stored) decode(*known, type, std::move(*stored), false);
  return portraitOf(id);
}

bool ProfileImageManager::checkProfileImage(int32_t id, int8_t type) {
  // Called for what it sets going, the loading and the request. Its result can't be used, as it
  // may be a portrait, and find() has to come after it because load() may add the record.
  getProfileImage(id, type);
  const ProfileImage* const known = find(id);
  const ImagePtr image = known ? known->img[size_t(type)] : nullptr;
  return image && image->texture;
}

void ProfileImageManager::requestProfileImage(int32_t id, int8_t type, int16_t version) {
  // The mark is for the id and not for the size. The own id may stand here twice, and each answer
  // takes away one mark.
  listRequestImage_.push_back(id);
  ask(id, type, version);
}

// --- What comes

void ProfileImageManager::onProfileImage(int32_t id, int8_t type, int16_t version, Bytes picture) {
  load();
  const auto request = std::ranges::find(listRequestImage_, id);
  if (request != listRequestImage_.end()) listRequestImage_.erase(request);
  ProfileImage record;
  if (ProfileImage* const known = find(id)) {
    if (picture.empty() && version != -1 && version == known->version[size_t(type)]) return;  // unchanged
    // The record is taken out and appended again below, so that the other size and its version
    // survive. The address still gives the index to erase, but known must not be used after that.
    record = std::move(*known);
    listProfileImage_.erase(listProfileImage_.begin() + (known - listProfileImage_.data()));
  }
  record.ID = id;
  const bool own = isOwn(id), small = type == kSmall;
  // For others only the version of the small picture is noted, and a big one leaves the record's
  // version as it was.
  if (own || small) record.version[size_t(type)] = version;
  const bool stays = own || (small && FriendList::gI().checkFriend(id));
  // A big picture of a friend does not stay itself, but it must not take the mark from a record
  // that does.
  record.isFriend |= stays;
  listProfileImage_.push_back(std::move(record));
  decode(listProfileImage_.back(), type, std::move(picture), stays);
  if (stays) saveProfileImageInfo();
}

static TexturePtr decoded(std::shared_ptr<const Bytes> bytes, bool isBig) {
  TexturePtr picture;
  guarded("the picture of a player", [&] {
    const auto draw = [bytes, isBig] {
      constexpr int kBigSide = 512;
      Image whole = decodeImage(*bytes);
      return isBig ? scaled(whole, kBigSide, kBigSide) : whole;
    };
    // The texture gets the drawn image and also draw itself, which shares ownership of the bytes
    // and so can still run after this function has returned. If decoding fails, picture stays
    // null.
    picture = std::make_shared<Texture>(draw(), draw);
  });
  return picture;
}

// Beside the main thread, as is writing the file.
void ProfileImageManager::decode(ProfileImage& record, int8_t type, Bytes picture, bool isToStay) {
  const int32_t id = record.ID;
  // Each decoding gets a number of its own. If a stored file starts as 4 and the server's picture
  // as 5, the result of 4 is dropped in onDecoded(), even when it is ready last.
  const int load = record.loads[size_t(type)] = ++loads_;
  const auto result = std::make_shared<TexturePtr>();
  pool().run(
      [=, picture = std::make_shared<const Bytes>(std::move(picture))] {
        *result = decoded(picture, type == kBig);
        if (isToStay)
          guarded("keeping the picture of a player", [&] { saveProfileImageData(id, type, *picture); });
      },
      [=] { gI().onDecoded(id, type, load, std::move(*result)); });
}

void ProfileImageManager::onDecoded(int32_t id, int8_t type, int load, TexturePtr picture) {
  ProfileImage* const record = find(id);
  if (!record || record->loads[size_t(type)] != load) return;
  auto& image = record->img[size_t(type)];
  // A failed decoding leaves an earlier picture in place. Where there was none, an image without a
  // texture is put in.
  if (picture)
    image = MyImage::createImage(std::move(picture));
  else if (!image || !image->texture)
    image = std::make_shared<MyImage>(), image->destroy();
}

// --- From the last run

void ProfileImageManager::load() {
  // Without the own Mirel nobody could tell which record is the own one, so nothing is marked as
  // loaded and the next call tries again.
  if (isLoaded_ || !Mirel::own()) return;
  isLoaded_ = true;
  const auto record = RMS::loadRMS(nameProfileImageInfo);
  // An index that breaks off in the middle is thrown away together with the records already read
  // from it. requestOwn() then starts with unknown versions.
  if (record && !guarded("the stored pictures", [&] { readIndex(*record); })) {
    RMS::deleteKey(nameProfileImageInfo);
    listProfileImage_.clear();
    listRequestProfile_.clear();
  }
  requestOwn();
}

void ProfileImageManager::readIndex(BytesView record) {
  myReader in(record);
  // The layout must match saveProfileImageInfo(): a short with the count, then for each record an
  // int for the id and a short for each size.
  for (int left = in.ReadShort(); left > 0; --left) {
    ProfileImage& each = listProfileImage_.emplace_back();
    // The flag means that the record is kept on the device, so the own one has it too.
    each.isFriend = true;
    each.ID = in.ReadInt();
    for (int16_t& version : each.version) version = in.ReadShort();
    if (!isOwn(each.ID)) listRequestProfile_.push_back(each.ID);
  }
}

// A version that is known needs no mark: what is on the device shows until the answer comes.
void ProfileImageManager::requestOwn() {
  const int32_t id = Mirel::own()->ID;
  const ProfileImage* const known = find(id);
  for (int8_t type : {kSmall, kBig}) {
    const int16_t version = known ? known->version[size_t(type)] : int16_t(-1);
    version == -1 ? requestProfileImage(id, type, version) : ask(id, type, version);
  }
}

void ProfileImageManager::saveProfileImageInfo() const {
  myWriter out;
  // The count must use the same condition as the loop below, or readIndex() would read past the
  // end or stop too early.
  out.writeShort(int(std::ranges::count(listProfileImage_, true, &ProfileImage::isFriend)));
  for (const ProfileImage& each : listProfileImage_) {
    if (!each.isFriend) continue;
    out.writeInt(each.ID);
    for (int16_t version : each.version) out.writeShort(version);
  }
  RMS::saveRMS(nameProfileImageInfo, out.getData());
}

// One after the other of those who are here: a window that shows their faces hides them, and whoever becomes
// a friend may be gone by then.
void ProfileImageManager::lookAtPeople() {
  constexpr int kEvery = 15;  // frames
  if (loop().frames() % kEvery) return;
  const auto& all = Load::gI().listPlayer;
  // Each is tried once at most, so a crowd of NPCs ends the search and an empty list never reaches
  // the division. The counter runs on between calls: with three people and nextPerson_ at 4, the
  // next are 5 % 3 = 2 and 6 % 3 = 0.
  for (size_t left = all.size(); left > 0; --left) {
    Mirel& who = *all[++nextPerson_ % all.size()];
    if (!who.isNPC()) return void(likenessOf(who.ID).of(who));
  }
}

// One friend after the other, so that a long list does not flood the connection.
void ProfileImageManager::update() {
  constexpr float kBetween = 2;
  lookAtPeople();
  // The time is added up only while somebody is waiting, since the emptiness is checked first.
  if (listRequestProfile_.empty() || (timeRequestProfile_ += loop().frameSeconds()) <= kBetween) return;
  timeRequestProfile_ = 0;
  const int32_t id = listRequestProfile_.front();
  listRequestProfile_.pop_front();
  const ProfileImage* const known = find(id);
  if (!known) return;
  const auto [small, big] = known->version;
  // An unknown small picture is marked as requested, so that getProfileImage() does not ask for it
  // again meanwhile. An unknown big one is not asked for here.
  small == -1 ? requestProfileImage(id, kSmall, small) : ask(id, kSmall, small);
  if (big != -1) ask(id, kBig, big);
}

// --- A new own one

void ProfileImageManager::uploadProfileImage(const ImagePtr& picture) {
  if (!picture || !picture->texture) return;
  const auto file = std::make_shared<Bytes>();
  // The image is fetched from the texture before the job is queued, and only the encoding is left
  // to the pool. Both steps share file, as the second one sends what the first has written.
  pool().run([file, image = picture->texture->image()] { *file = encodeJpeg(image); },
             [file] { GlobalService::gI().uploadMirelProfile(*file); });
}

// --- Letting go

void ProfileImageManager::clearTempData() {
  // The version goes with the image, as -1 stands for a size that is not known. Clearing the marks
  // below means that an answer that never came no longer holds back a new request.
  for (ProfileImage& each : listProfileImage_)
    if (!isOwn(each.ID)) each.img[kBig] = nullptr, each.version[kBig] = -1;
  listRequestImage_.clear();
}

void ProfileImageManager::forget(int32_t id) {
  likenessOf(id).forget(id);
  deletaProfileImageData(id);
  // exchange() clears the flag and tells whether it was set, so the index is written only if it
  // changes. The record stays in memory until the data is cleared.
  if (ProfileImage* const known = find(id); known && std::exchange(known->isFriend, false))
    saveProfileImageInfo();
}

void ProfileImageManager::clearData() {
  // The next load() reads the index again, perhaps for another player. loads_ is not set back, so
  // a decoding that is still running has a number that no new record can match.
  isLoaded_ = false;
  likenesses_.clear();
  portraits_.clear();
  dealt_.clear();
  myProfileImage = nullptr;
  listProfileImage_.clear();
  listRequestImage_.clear();
  listRequestProfile_.clear();
}

// --- From the server

namespace {

// As the members are read in the order of their declaration, that order must stay the one of the
// message: type, player, version, then the length and the bytes.
struct Picture {
  explicit Picture(myReader& in)
      : type(in.ReadSByte()),
        player(in.ReadInt()),
        version(in.ReadShort()),
        bytes(in.ReadBytes(in.ReadInt())) {}
  void apply() {
    // The type serves as an index into the arrays of a record, so other values must not get
    // through.
    if (type == ProfileImageManager::kSmall || type == ProfileImageManager::kBig)
      ProfileImageManager::gI().onProfileImage(player, type, version, std::move(bytes));
  }
  int8_t type;
  int32_t player;
  int16_t version;
  Bytes bytes;
};

// The answer to an upload. Its text is shown and myProfileImage dropped whatever the result is,
// but only a result of 0 asks for both sizes anew, with -1 as if no version were known.
struct Taken {
  explicit Taken(myReader& in) : result(in.ReadSByte()), text(in.ReadUTF()) {}
  void apply() const {
    InfoPopup::gI().startOK(text);
    ProfileImageManager::gI().myProfileImage = nullptr;
    if (result != 0 || !Mirel::own()) return;
    for (int8_t type : {ProfileImageManager::kSmall, ProfileImageManager::kBig})
      ask(Mirel::own()->ID, type, -1);
  }
  int8_t result;
  std::string text;
};

struct Reported {
  explicit Reported(myReader& in) : text(in.ReadUTF()) {}
  void apply() const { InfoPopup::gI().startOK(text); }
  std::string text;
};

// All three come under the same command, and the second value decides which of them reads the
// message.
const GlobalMessageHandler::Rows rows{{Cmd_Message::MIREL_PROFILE, pictureKinds::Picture, reads<Picture>},
                                      {Cmd_Message::MIREL_PROFILE, pictureKinds::Taken, reads<Taken>},
                                      {Cmd_Message::MIREL_PROFILE, pictureKinds::Reported, reads<Reported>}};

}  // namespace
