// The pictures of players: whoever wants one gets it, in one size for both uses.
#include "server/media/pictures.h"

#include <sodium.h>

#include "client/net/Cmd_Message.h"
#include "client/social/kinds.h"
#include "engine/core/log.h"
#include "engine/resources/images.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/texts/media.h"

namespace server {

const Kept<Portrait> portraits("portrait");

static constexpr int kText = sodium_base64_VARIANT_ORIGINAL;

void setPicture(Player& player, BytesView jpeg) {
  std::string text(sodium_base64_encoded_len(jpeg.size(), kText), '\0');
  sodium_bin2base64(text.data(), text.size(), jpeg.data(), jpeg.size(), kText);
  text.pop_back();  // its end mark
  Portrait& portrait = portraits(player);
  portrait.version = portrait.version % 30'000 + 1;
  portrait.jpeg = std::move(text);
}

static Bytes bytesOf(const Portrait& portrait) {
  if (portrait.jpeg.empty()) return {};
  Bytes bytes(portrait.jpeg.size());
  size_t size = 0;
  if (sodium_base642bin(bytes.data(), bytes.size(), portrait.jpeg.data(), portrait.jpeg.size(), nullptr,
                        &size, nullptr, kText) != 0)
    size = 0;
  bytes.resize(size);
  return bytes;
}

static void send(World& world, Player& player, Request& in) {
  const int size = in.b("size");
  const Player* const shown = world.find(in.i("player"));
  in.s("version");
  const Bytes jpeg = shown ? bytesOf(portraits(*shown)) : Bytes();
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

// It goes to other people's phones.
static bool isFine(const Bytes& jpeg) {
  constexpr size_t kMostBytes = 400'000;
  constexpr int kMost = 1024;  // pixels each way
  if (jpeg.size() < 2 || jpeg.size() > kMostBytes || jpeg[0] != 0xFF || jpeg[1] != 0xD8) return false;
  engine::Image image;
  engine::guarded("a picture of a player", [&] { image = engine::decodeImage(jpeg, kMost * kMost); });
  return !image.empty() && image.width <= kMost && image.height <= kMost;
}

static void take(Player& player, Request& in) {
  const Bytes jpeg = in.block("picture");
  const bool fine = isFine(jpeg);
  if (fine) setPicture(player, jpeg);
  player.send(Reply(Cmd::MIREL_PROFILE)
                  .b(pictureKinds::Taken)
                  .b(fine ? 0 : 1)
                  .t(fine ? words::newPictureIsSeen : words::pictureCannotBeUsed));
}

static const Feature pictures([](World& world) {
  world.on(Cmd::MIREL_PROFILE, {pictureKinds::Picture}, send);
  world.reachesOthers(Cmd::MIREL_PROFILE, {pictureKinds::Taken});
  world.on(Cmd::MIREL_PROFILE, {pictureKinds::Taken}, take);
  world.on(Cmd::MIREL_PROFILE, {pictureKinds::Reported}, [](Player& player, Request& in) {
    in.i("player"), in.u("reason", Most::Line);
    player.send(Reply(Cmd::MIREL_PROFILE).b(pictureKinds::Reported).t(words::pictureWillBeChecked));
  });
});

}  // namespace server
