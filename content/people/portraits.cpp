// The pictures of players who have none of their own: heads of boys and girls, and in hoods those of whom the
// client knows only the name.
#include "client/data/portraits.h"

#include <span>

#include "content/Workshop.h"
#include "content/models.h"
#include "content/people/Skeleton.h"
#include "content/people/looks.h"
#include "content/photo.h"
#include "engine/resources/images.h"

using namespace engine;

namespace content {
namespace {

// One row describes one picture. The names are keys of the tables of looks, and bust takes them
// with at(), which throws on an unknown one.
struct Portrait {
  const char *head, *hair, *top;  // without hair: a hood
  // Rows are filled in by position and all of these have one type, so a changed order would swap
  // colours without an error. Skin and eyes go to the head, topColor and trim to the top, and
  // `behind` to the background.
  Color skin, eyes, hairColor, topColor, trim, behind;
};

// Keep as many rows as kPortraits says: one too many does not compile, but a missing one would be
// filled up with null names.
constexpr Portrait kBoys[kPortraits] = {
    {"head.boy", "hair.short", "top.tee", rgb(0xffd9bd), rgb(0x5a3a2a), rgb(0x6a4228), rgb(0xff8a5c),
     rgb(0xffffff), rgb(0x9fd8ff)},
    {"head.boy", "hair.spiky", "top.hoodie", rgb(0xe8b088), rgb(0x4a6fa5), rgb(0x2e2430), rgb(0x4fa8e0),
     rgb(0xffffff), rgb(0xffe08a)},
    {"head.glasses", "hair.bowl", "top.striped", rgb(0xffe3cf), rgb(0x5a7a4a), rgb(0xd88a3a), rgb(0x4fc08a),
     rgb(0xffffff), rgb(0xd9c8ff)},
    {"head.boy", "hair.curly", "top.jacket", rgb(0xa86b45), rgb(0x3a2a22), rgb(0x33241f), rgb(0xffc23d),
     rgb(0xffffff), rgb(0x9fe8cf)}};
// A row's place is its number in the file name, so moving a row gives its number another face.
constexpr Portrait kGirls[kPortraits] = {
    {"head.girl", "hair.bob", "top.blouse", rgb(0xffe0cc), rgb(0x6a4a8a), rgb(0x5a3a30), rgb(0xff7fa8),
     rgb(0xffffff), rgb(0xffd3e2)},
    {"head.girl", "hair.ponytail", "top.tee", rgb(0xf5cfa8), rgb(0x3f7d5a), rgb(0xc9622f), rgb(0x62c9b0),
     rgb(0xffffff), rgb(0xfff0a8)},
    {"head.girl", "hair.buns", "top.hoodie", rgb(0xffe0cc), rgb(0x4a8a9a), rgb(0x3a2a3c), rgb(0xa88bff),
     rgb(0xffffff), rgb(0xb5e6ff)},
    {"head.girl", "hair.long", "top.tee", rgb(0xa86b45), rgb(0x3a2a22), rgb(0x3a241c), rgb(0xffb84a),
     rgb(0xffffff), rgb(0xd2f0b0)}};
// Hair is the hood here, and trim the inside of its ears.
constexpr Portrait kHooded[kHoods] = {{"head.boy", nullptr, "top.hoodie", rgb(0xffd9bd), rgb(0x5a3a2a),
                                       rgb(0xb07a4a), rgb(0xb07a4a), rgb(0xffd9a8), rgb(0xbfe8c4)},
                                      {"head.boy", nullptr, "top.hoodie", rgb(0xc98c66), rgb(0x4a3028),
                                       rgb(0xfff6f0), rgb(0xfff6f0), rgb(0xffa8c4), rgb(0xc9c0ff)},
                                      {"head.boy", nullptr, "top.hoodie", rgb(0xffe0c8), rgb(0x4a6fa5),
                                       rgb(0xffa94d), rgb(0xffa94d), rgb(0xfff0d8), rgb(0xa8dcff)},
                                      {"head.boy", nullptr, "top.hoodie", rgb(0xf2c49c), rgb(0x3a5a2a),
                                       rgb(0x7fcf6a), rgb(0x7fcf6a), rgb(0xffffff), rgb(0xffe7a0)},
                                      {"head.boy", nullptr, "top.hoodie", rgb(0xa86b45), rgb(0x3a2a22),
                                       rgb(0xf2e4d2), rgb(0xf2e4d2), rgb(0xff9fb0), rgb(0xffc9b0)},
                                      {"head.boy", nullptr, "top.hoodie", rgb(0xffe0cc), rgb(0x4a8a9a),
                                       rgb(0xff9fc4), rgb(0xff9fc4), rgb(0xfff0f5), rgb(0xd2f0b0)},
                                      {"head.boy", nullptr, "top.hoodie", rgb(0xe8b088), rgb(0x5a7a4a),
                                       rgb(0x6b6f92), rgb(0x6b6f92), rgb(0xffc4d4), rgb(0xffe08a)},
                                      {"head.boy", nullptr, "top.hoodie", rgb(0xffd9bd), rgb(0x5a3a2a),
                                       rgb(0x4fb8d8), rgb(0x4fb8d8), rgb(0xffffff), rgb(0xffd3e2)}};

// The ears of a bear, a rabbit, a cat and a frog's eyes.
void ears(Sculptor& it, const Portrait& look, int kind) {
  onBothSides([&](float side, const std::string&) {
    // Places are counted from the middle of the head, with x outwards on either side and z towards
    // the face.
    const auto at = [&](float x, float y, float z = 0) { return kHead + mirrored(Vec3(x, y, z), side); };
    // Set anew for each side, because every branch below ends with another paint.
    it.paint(look.hairColor);
    if (kind == 0) {
      it.ball(at(4.5f, 5), Vec3(2.1f, 2.1f, 1.1f), 24);
      it.paint(look.trim).ball(at(4.5f, 5, 0.7f), Vec3(1.3f, 1.3f, 0.6f), 20);
    } else if (kind == 1) {
      it.limb({Vec4(at(2.3f, 4.5f), 1.4f), Vec4(at(2.9f, 8), 1.6f), Vec4(at(3.4f, 10.6f), 0.8f)}, 0.6f, 24);
      it.paint(look.trim).limb(
          {Vec4(at(2.5f, 6, 0.7f), 0.7f), Vec4(at(2.9f, 8, 0.75f), 0.9f), Vec4(at(3.3f, 10, 0.5f), 0.4f)},
          0.5f, 20);
    } else if (kind == 2) {
      it.limb({Vec4(at(3.2f, 4), 2.4f), Vec4(at(4.9f, 8.2f), 0.3f)}, 0.55f, 24);
      it.paint(look.trim).limb({Vec4(at(3.4f, 4.8f, 0.9f), 1.2f), Vec4(at(4.6f, 7.3f, 0.5f), 0.2f)}, 0.5f,
                               20);
    } else {
      // Each ball reaches a little further forward than the one before, to 2.9, 3.0 and 3.15, so
      // that the white and the pupil both show.
      it.ball(at(2.9f, 5.4f, 1), Vec3(1.9f), 24);
      it.paint(look.trim).ball(at(2.9f, 5.6f, 2.1f), Vec3(1.2f, 1.2f, 0.9f), 20);
      it.paint(rgb(0x2c2752)).ball(at(2.9f, 5.6f, 2.75f), Vec3(0.6f, 0.7f, 0.4f), 16);
    }
  });
}

// Round the head, open where the face is.
void hood(Sculptor& it, const Portrait& look, int kind) {
  // An angle in radians, about 56 degrees.
  constexpr float kOpen = 0.98f;  // from the middle of the face
  // A point on a shell 0.75 outside the head: `away` is the angle from straight ahead, 0 at the
  // face and pi at the back of the head, and `around` turns about that line.
  const auto place = [](float around, float away) {
    return kHead + Vec3(0, 0.1f, -0.1f) +
           Vec3(std::sin(away) * std::cos(around), std::sin(away) * std::sin(around), std::cos(away)) *
               (kHeadSize + Vec3(0.75f));
  };
  // From the back of the head forward to the opening. The rim below uses the same place and the
  // same kOpen, so it sits on this edge.
  it.paint(look.hairColor).surface(48, 24, [&](float u, float v) {
    return place(u * kTurn, glm::mix(glm::pi<float>(), kOpen, v));
  });
  std::vector<Vec4> rim;
  // There are 41 points, and the last lies on the first, which closes the ring.
  for (int i = 0; i <= 40; ++i) rim.emplace_back(place(float(i) / 40 * kTurn, kOpen), 0.55f);
  it.limb(rim, 1, 12);
  it.limb({{0, 18.8f, -0.3f, 1.8f}, {0, 17.2f, -0.2f, 2.3f}}, 1, 24);  // it covers the neck
  hairLooks().at("hair.bowl")(it, {rgb(0x4a3028)});                    // a little of it shows
  // The kinds repeat after four: hood 6 has the ears of kind 2, a cat. Rows 3 and 7 are therefore
  // the frogs, and their trim is white for the eyes.
  ears(it, look, kind % 4);
}

// Builds the figure from the chest up and takes its picture. Each omit cuts what has been added so
// far, so the order of the steps matters.
Image bust(const Portrait& look, int kind) {
  constexpr float kChest = 14.2f, kNeck = 19, kCheeks = 4.5f;
  Sculptor it(skeleton());
  clothesLooks().at(look.top)(it, {look.topColor, look.trim, look.trim});
  headLooks().at(look.head)(it, {look.skin, look.eyes, rgb(0x3a3550)});
  // Under a hood the sides of the head are cut off as well, so that they don't come through it.
  // This has to happen before the hood is added, or it would lose its own sides and ears.
  it.omit([&](Vec3 p) { return p.y < kChest || (!look.hair && p.y > kNeck && std::abs(p.x) > kCheeks); });
  if (look.hair)
    hairLooks().at(look.hair)(it, {look.hairColor, look.topColor, look.topColor});
  else
    hood(it, look, kind);
  // The first cut came before the hair, so what hangs below the chest has to be cut here.
  it.omit([&](Vec3 p) { return p.y < kChest; });  // long hair
  return photograph(modelOf(it.finish()), {.yaw = 14, .pitch = 4, .size = kPortraitSide, .fills = 1});
}

// Before a plain colour that is lighter above, and so low that the shoulders go on below the edge.
Bytes portrait(const Portrait& look, int kind) {
  // The person is moved down by this many rows. If the side were 140, rows 0 to 9 would show only
  // the background, row 10 the person's row 0, and the person's last ten rows would fall off the
  // edge.
  constexpr int kLower = kPortraitSide / 14;
  const Image person = bust(look, kind);
  Image all(person.width, person.height);
  for (int y = 0; y < all.height; ++y)
    for (int x = 0; x < all.width; ++x) {
      // The first of a pixel's four bytes: red, green, blue and alpha.
      const auto at = [&](int row) { return (size_t(row) * size_t(all.width) + size_t(x)) * 4; };
      // Over a third of white at the top, fading to almost none in the last row.
      const Color behind = glm::mix(look.behind, Color(1), 0.35f * (1 - float(y) / float(all.height)));
      // Null above the person, where y - kLower would be a row before the start of the picture.
      const uint8_t* const over = y < kLower ? nullptr : &person.rgba[at(y - kLower)];
      const float part = over ? float(over[3]) / 255 : 0;
      // Mixed by the person's alpha. With alpha 51 the part is 0.2, so a background of 255 and a
      // person of 100 give 255 * 0.8 + 100 * 0.2 = 224. The result stays between its two ends, so
      // it fits into a byte.
      for (int i = 0; i < 3; ++i)
        all.rgba[at(y) + size_t(i)] =
            uint8_t(std::lround(glm::mix(behind[i] * 255, over ? float(over[i]) : 0, part)));
      // The background fills the whole square, so nothing stays transparent.
      all.rgba[at(y) + 3] = 255;
    }
  return encodePng(all);
}

// Boys, girls and hoods take the same way, and the span lets their tables differ in length. The
// path comes from portraitPath of the client's own header, so both sides agree on the names.
const Adds portraits([](Workshop& shop) {
  const auto add = [&](const char* who, std::span<const Portrait> looks) {
    for (int i = 0; i < int(looks.size()); ++i)
      shop.addBuiltIn(portraitPath(who, i) + ".png",
                      [&look = looks[size_t(i)], i] { return portrait(look, i); });
  };
  add("boy", kBoys);
  add("girl", kGirls);
  add("hood", kHooded);
});

}  // namespace
}  // namespace content
