// The pictures of players: whoever wants one gets it, in one size for both uses.
#include "server/media/pictures.h"

#include <sodium.h>

#include "client/net/Cmd_Message.h"
#include "client/social/kinds.h"
#include "engine/core/log.h"
#include "engine/resources/images.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/people/inhabitants.h"
#include "server/texts/media.h"

namespace server {

// The picture that a player has chosen. It lies among the stored files.
struct Portrait {
  int version = 0;
  std::string jpeg;  // where it was kept once, in base64
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Portrait, version, jpeg)
static const Kept<Portrait> portraits("portrait");
static const std::string kPicture = "picture";

void setPicture(World& world, Player& player, Bytes jpeg) {
  int& version = portraits(player).version;
  version = version % 30'000 + 1;
  world.storeFile(player, kPicture, std::move(jpeg));
}

// All were read at each start.
static void storeEarlierOnes(World& world) {
  for (const auto& [id, each] : world.players()) {
    const std::string& text = portraits(each).jpeg;
    if (text.empty()) continue;
    Bytes jpeg(text.size());
    size_t size = 0;
    sodium_base642bin(jpeg.data(), jpeg.size(), text.data(), text.size(), nullptr, &size, nullptr,
                      sodium_base64_VARIANT_ORIGINAL);
    jpeg.resize(size);
    world.storeFile(each, kPicture, std::move(jpeg));
    portraits(*world.find(id)).jpeg = {};
  }
}

// Those of the town are drawn for the first who wants to see them: all at once would hold up each start.
static Bytes pictureOf(World& world, Player& shown) {
  if (isInhabitant(shown) && portraits(std::as_const(shown)).version == 0)
    setPicture(world, shown, drawInhabitant(shown));
  return world.storedFile(shown, kPicture);
}

static void send(World& world, Player& player, Request& in) {
  const int size = in.b("size");
  Player* const shown = world.find(in.i("player"));
  in.s("version");
  const Bytes jpeg = shown ? pictureOf(world, *shown) : Bytes();
  if (jpeg.empty()) return;
  Reply reply(Cmd::MIREL_PROFILE);
  reply.b(pictureKinds::Picture)
      .b(size)
      .i(shown->id)
      .s(portraits(*shown).version)
      .i(int32_t(jpeg.size()))
      .bytes(jpeg);
  player.send(reply);
}

// Phones send no others. One that comes in hundreds of passes keeps everybody waiting.
static bool isInOnePass(BytesView jpeg) {
  constexpr uint8_t kMark = 0xFF, kFirstFrame = 0xC0, kLastFrame = 0xCF, kTables = 0xC4;
  for (size_t at = 2; at + 4 <= jpeg.size() && jpeg[at] == kMark;) {
    const uint8_t kind = jpeg[at + 1];
    if (kind >= kFirstFrame && kind <= kLastFrame && kind != kTables) return kind == kFirstFrame;
    at += kind == kMark ? 1 : 2 + (size_t(jpeg[at + 2]) << 8 | jpeg[at + 3]);
  }
  return false;
}

// It goes to other people's phones.
static bool isFine(const Bytes& jpeg) {
  constexpr size_t kMostBytes = 400'000;
  constexpr int kMost = 1024;  // pixels each way
  if (jpeg.size() > kMostBytes || !isInOnePass(jpeg)) return false;
  engine::Image image;
  engine::guarded("a picture of a player", [&] { image = engine::decodeImage(jpeg, kMost * kMost); });
  return !image.empty() && image.width <= kMost && image.height <= kMost;
}

static void take(World& world, Player& player, Request& in) {
  Bytes jpeg = in.block("picture");
  const bool fine = isFine(jpeg);
  if (fine) setPicture(world, player, std::move(jpeg));
  player.send(Reply(Cmd::MIREL_PROFILE)
                  .b(pictureKinds::Taken)
                  .b(fine ? 0 : 1)
                  .t(fine ? words::newPictureIsSeen : words::pictureCannotBeUsed));
}

static const Feature pictures([](World& world) {
  storeEarlierOnes(world);
  world.on(Cmd::MIREL_PROFILE, {pictureKinds::Picture}, send);
  world.reachesOthers(Cmd::MIREL_PROFILE, {pictureKinds::Taken});
  world.on(Cmd::MIREL_PROFILE, {pictureKinds::Taken}, take);
  world.on(Cmd::MIREL_PROFILE, {pictureKinds::Reported}, [](Player& player, Request& in) {
    in.i("player"), in.u("reason", Most::Line);
    player.send(Reply(Cmd::MIREL_PROFILE).b(pictureKinds::Reported).t(words::pictureWillBeChecked));
  });
});

}  // namespace server
