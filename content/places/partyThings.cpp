// What stands around whoever gives a party, and a firework.
#include <cmath>

#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/festive.h"
#include "content/tables/modelIds.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// Finishes a party thing: one mesh, one box, and whatever nodes the caller adds as text. The size
// is the full one, and the box is lifted by half its height to stand on the ground: 26 high gives
// a center at 13. The shape therefore has to be built upwards from y 0.
void write(AssetPack& pack, Sculptor& shape, const std::string& more, Vec3 size) {
  pack.add(modelOf(shape.finish()), "shape");
  const auto text = [](Vec3 at) {
    return std::to_string(at.x) + ' ' + std::to_string(at.y) + ' ' + std::to_string(at.z);
  };
  pack.setTemplate(xml(
      R"(<Object name="{}"><BoxCollider center="{}" size="{}"/><Model file="shape" name="shape"/>{}</Object>)",
      pack.id(), text({0, size.y / 2, 0}), text(size), more));
}

void loudspeaker(Sculptor& it, float x) {
  // The last at() takes back the shift and the scale of 0.65; without it, makeLights would draw
  // its poles and lamps shrunk and moved. White is set first because the second loudspeaker there
  // follows a wooden pole.
  it.at({x, 0, 0}, Vec3(0), Vec3(0.65f)).paint(Color(1)).add(*details::loudspeaker(kLilac)).at();
}

// Shared by the music and the lights. Unlike the sound of the carousel it starts by itself, since
// no clip or ride is there to set it off.
const std::string kSong =
    R"(<SoundSource sound="Sound/weddingJoy" loop="true" playAtStart="true" isEffect="false"/><WorldSound isTune="true"/>)";

void makeMusic(AssetPack& pack) {
  Sculptor it;
  loudspeaker(it, 0);
  write(pack, it, kSong, {14, 26, 12});
}

void makeLights(AssetPack& pack) {
  Sculptor it;
  for (const float side : {-1.f, 1.f}) {
    loudspeaker(it, side * 22);
    it.paint(kWood).limb({{side * 34, 0, 0, 1}, {side * 34, 46, 0, 0.9f}}, 1, 8);
  }
  constexpr int kLamps = 11;
  const Color colors[]{kCoral, kSun, kMint, kSky, kLilac};
  for (int i = 0; i < kLamps; ++i) {
    // The chain hangs as a parabola: sag is 0 at the poles and 1 in the middle. Lamp 0 is at x -34
    // and 44 high, lamp 5 at x 0 and 36 high.
    const float x = -34 + 68 * float(i) / (kLamps - 1), sag = 1 - x * x / (34 * 34);
    it.paint(colors[i % 5]).ball({x, 44 - 8 * sag, 0}, {1.9f, 2.4f, 1.9f}, 12);
    // A wire leads back to the lamp before, and the first has none: 11 lamps, 10 wires.
    if (i == 0) continue;
    // The same formula for the lamp before, 6.8 further left. The wire runs 2 above the middles of
    // the lamps, so at both ends it meets the tops of the poles at 46. Change the sag in both
    // places, or wire and lamps part.
    const float before = x - 68.f / (kLamps - 1), sagged = 1 - before * before / (34 * 34);
    it.paint(kDark).limb({{before, 46 - 8 * sagged, 0, 0.3f}, {x, 46 - 8 * sag, 0, 0.3f}}, 1, 5);
  }
  // The box is only 30 high, so it ends below the lowest lamp, although the poles reach 46.
  write(pack, it, kSong + R"(
    <Particles name="sparks" position="0 40 0" rate="9" lifetime="2 3" speed="2 6" size="0.8 1.6" angle="60" extent="30"
               color="#ffe27a" otherColor="#ff9ae0" gravity="1" colors="#ffffff00, #ffffff, #ffffff00"/>)",
        {74, 30, 12});
}

void makeBalloons(AssetPack& pack) {
  Sculptor it;
  const Color colors[]{kCoral, kSun, kSky};
  it.paint(kStone).ball({0, 0.8f, 0}, {2, 1, 2}, 8);
  for (int i = 0; i < 3; ++i) {
    // 2.1 radians are about a third of a turn, so the three spread evenly; each is also 4 higher
    // than the one before, which keeps them from hiding each other.
    const float a = float(i) * 2.1f;
    const Vec3 top{std::sin(a) * 6, 27 + float(i) * 4, std::cos(a) * 6};
    it.paint(kStone).limb({{0, 0, 0, 0.2f}, Vec4(top, 0.2f)}, 1, 5);
    details::balloon(it, top, 5.6f, colors[i], {0.4f, 0.5f, 0.8f}, top);
  }
  write(pack, it, "", {14, 40, 14});
}

void makeCake(AssetPack& pack) {
  Sculptor it;
  // Stand and tiers are stacked by hand: the stand ends at 10, the lower tier at 16, the upper at
  // 21, the candle at 25, where the sparkler starts. Whoever changes one height has to shift
  // everything above it.
  it.paint(kLightWood).lathe({{0, 10}, {10, 10}, {10, 9}, {1.4f, 8.6f}, {1.4f, 1}, {6, 0}, {0, 0}}, 24);
  it.paint(kCream).lathe({{0, 16}, {7.4f, 16}, {8, 15.4f}, {8, 10}, {0, 10}}, 24);
  it.paint(kCoral).lathe({{0, 21}, {4.6f, 21}, {5, 20.4f}, {5, 16}, {0, 16}}, 24);
  for (int i = 0; i < 8; ++i) {
    // Dots of cream on the lower tier, 7 from the middle with a radius of 1: they fill the step
    // between the upper tier's 5 and the edge at 8.
    const float a = float(i) * glm::pi<float>() / 4;
    it.paint(kWhite).ball({std::sin(a) * 7, 16.4f, std::cos(a) * 7}, Vec3(1), 8);
  }
  it.paint(kSun).limb({{0, 21, 0, 0.4f}, {0, 25, 0, 0.4f}}, 1, 6);
  write(
      pack, it,
      R"(<Particles name="sparkler" position="0 25 0" rate="40" lifetime="0.3 0.6" speed="6 12" size="0.4 0.9"
    angle="80" extent="0.2" gravity="6" color="#ffe27a" colors="#ffffff, #ffffff00"/>)",
      {20, 24, 20});
}

void makeConfetti(AssetPack& pack) {
  Sculptor it;
  it.paint(kDark).ball({0, 3, 0}, {4, 3, 4}, 12);
  // The barrel leans towards +z, by 6 for 12 of height. The confetti starts just above its mouth
  // and is tilted the same way, so a barrel pointing elsewhere needs a new position and rotation
  // below.
  it.paint(kLilac).limb({{0, 3, 0, 2.4f}, {0, 15, 6, 4.4f}}, 1, 16);
  it.paint(kSun).ball({0, 15.6f, 6.4f}, {3.6f, 1.6f, 3.6f}, 14);
  write(
      pack, it,
      R"(<Particles name="confetti" position="0 17 7" rotation="20 0 0" rate="26" lifetime="2.4 3.6" speed="22 34"
    size="0.8 1.5" angle="16" extent="2" gravity="14" spin="-300 300" color="#ff8fb4" otherColor="#7ad0ff"
    colors="#ffffff, #ffffff, #ffffff00"/>)",
      {10, 18, 16});
}

void makePhotoWall(AssetPack& pack) {
  Sculptor it;
  const Color stripes[]{kCoral, kCream, kSun, kCream, kMint, kCream, kSky, kCream, kLilac};
  // Nine stripes, 6 apart and 3 to either side of their middle, join without gaps from -27 to 27,
  // just between the poles.
  for (int i = 0; i < 9; ++i) it.paint(stripes[i]).box({-24 + 6.f * float(i), 22, -2}, {3, 20, 0.8f}, 0.2f);
  for (const float side : {-1.f, 1.f})
    it.paint(kWood).limb({{side * 28, 0, -2, 1.4f}, {side * 28, 45, -2, 1.3f}}, 1, 8);
  it.limb({{-28, 44, -2, 1.3f}, {28, 44, -2, 1.3f}}, 1, 8);
  // Doubling the index skips the cream stripes, so the first five balls get the five bright
  // colors. The remainder keeps it inside the array: ball 5 would ask for 10 and gets 1, which is
  // cream, as is the last.
  for (int i = 0; i < 7; ++i)
    it.paint(stripes[i * 2 % 9]).ball({-24 + 8.f * float(i), 45, 0}, Vec3(i % 2 ? 2.4f : 3.2f), 12);
  write(pack, it, "", {58, 46, 6});
}

void makeLemonade(AssetPack& pack) {
  Sculptor it;
  it.paint(kLightWood).box({0, 7, 0}, {14, 7, 6}, 0.6f);
  // The counter's top is at 15.4. Jug, lemons and cups below all begin at that height, so they
  // have to move with it.
  it.paint(kWood).box({0, 14.6f, 0}, {15.4f, 0.8f, 7.4f}, 0.4f);
  for (const float side : {-1.f, 1.f}) it.rod({side * 14, 0, 5}, {side * 14, 34.4f, 5}, 0.7f, 8);
  constexpr int kStripes = 7;
  // The stripes of the awning are built at the origin, then moved and tilted together by 22
  // degrees, the front edge down. The two rods end at 34.4, where its underside passes over them;
  // another tilt needs another length.
  for (int i = 0; i < kStripes; ++i)
    it.paint(i % 2 ? kWhite : kSun)
        .at({-13.8f + 4.6f * float(i), 36, 2}, {22, 0, 0})
        .box({0, 0, 0}, {2.3f, 0.5f, 8}, 0.3f);
  // Back to untilted coordinates first, or the jug would be drawn within the last stripe's place.
  it.at().paint(kSun).lathe({{0, 24}, {2.6f, 24}, {3.4f, 16}, {0, 15.4f}}, 20);
  it.paint(kWhite).lathe({{2.6f, 24.8f}, {2.9f, 24.4f}, {2.6f, 24}}, 20);
  for (int i = 0; i < 3; ++i)
    it.paint(kSun).ball({6 + 2.4f * float(i), 16.6f, float(i % 2)}, {1.6f, 1.2f, 1.2f}, 12);
  for (const float x : {-5.6f, -9.f})
    it.at({x, 0, 1}).paint(kCoral).lathe({{0, 18.6f}, {1.2f, 18.6f}, {0.9f, 15.4f}, {0, 15.4f}}, 12);
  it.at();
  write(pack, it, "", {32, 38, 16});
}

void makeBubbles(AssetPack& pack) {
  Sculptor it;
  it.paint(kMint).box({0, 5, 0}, {7, 5, 5}, 1.4f);
  it.paint(kWhite).ball({0, 5, 4.8f}, {3.4f, 3.4f, 0.7f}, 20);
  it.paint(kLilac).limb({{0, 9, 0, 2}, {0, 14, 1, 2.8f}}, 1, 16);
  it.paint(kDark).ball({0, 16.2f, 1.2f}, {2.1f, 0.9f, 2.1f}, 16);
  // Negative gravity lets the bubbles go on rising, where the confetti with its 14 falls. They
  // start at the mouth of the funnel.
  write(pack, it,
        R"(<Particles name="bubbles" position="0 16 1" rate="10" lifetime="3 5" speed="5 10" size="2.4 5.4"
    angle="35" extent="1.5" gravity="-0.6" color="#d8f4ffb0" otherColor="#ffe3fbb0" colors="#ffffff, #ffffff, #ffffff00"/>)",
        {14, 16, 12});
}

// It rises and bursts, again and again until the server takes it away. Higher up it would be out of the
// picture.
void makeFirework(AssetPack& pack) {
  const auto rocket = [](const char* at, const char* delay, const char* color, const char* other) {
    // Shared by the four emitters of a rocket, so that they keep the same time. A rate of 0 means
    // that nothing streams: particles come from the bursts alone.
    const std::string when = xml(R"(delay="{}" duration="2.4" rate="0" color="{}")", delay, color);
    // The tail flies at about 100 for 0.5 seconds, so it has climbed some 50 when bang, flash and
    // core burst at 0.5 seconds and 52 high. Speed, lifetime, height and burst time belong
    // together: change one alone and the rocket bursts away from its tail.
    return xml(
        R"(<Object name="rocket" position="{}"><Particles name="bang" position="0 52 0" {} otherColor="{}" shape="sphere" extent="0.4 0.4 0.4" lifetime="1.1 1.5" speed="26 33" size="2.4 3.6"
  gravity="3" trail="0.26" colors="#ffffff, #ffffff, #ffffff, #ffffff00"><bursts time="0.5" min="90" max="90"/></Particles>
  <Particles name="flash" position="0 52 0" {} lifetime="0.3" speed="0" size="34" colors="#ffffffc0, #ffffff00"><bursts time="0.5" min="1" max="1"/></Particles>
  <Particles name="core" position="0 52 0" {} shape="sphere" extent="0.4 0.4 0.4" lifetime="0.7 1" speed="8 15" size="2.6 3.8" colors="#ffffff, #ffffff, #ffffff00"><bursts time="0.5" min="34" max="34"/></Particles>
  <Particles name="tail" {} lifetime="0.5" speed="96 104" size="1.2 1.6" angle="1" extent="0.2" trail="0.2" colors="#ffe9b0, #ffe9b0, #ffffff00"><bursts time="0" min="7" max="7"/></Particles></Object>)",
        at, when, other, when, when, when);
  };
  // The delays 0, 0.8 and 1.6 split the duration of 2.4 into thirds, so the bursts follow each
  // other evenly. There is no mesh and no collider, which is why write isn't used.
  pack.setTemplate(
      xml(R"(<Object name="{}">{}{}{}</Object>)", pack.id(), rocket("0 0 0", "0", "#ffb81c", "#ff4f86"),
          rocket("-30 2 6", "0.8", "#38a3ff", "#9a62ff"), rocket("29 4 -5", "1.6", "#2fd67c", "#ffe65c")));
}

// These makers use kSong, which is built before this object because it stands higher up in the
// same file.
const Adds partyThings([](Workshop& shop) {
  shop.addPack(AssetKind::HouseModel, kPartyMusic, makeMusic);
  shop.addPack(AssetKind::HouseModel, kPartyLights, makeLights);
  shop.addPack(AssetKind::HouseModel, kPartyBalloons, makeBalloons);
  shop.addPack(AssetKind::HouseModel, kPartyCake, makeCake);
  shop.addPack(AssetKind::HouseModel, kConfetti, makeConfetti);
  shop.addPack(AssetKind::HouseModel, kPhotoWall, makePhotoWall);
  shop.addPack(AssetKind::HouseModel, kFirework, makeFirework);
  shop.addPack(AssetKind::HouseModel, kLemonade, makeLemonade);
  shop.addPack(AssetKind::HouseModel, kBubbles, makeBubbles);
});

}  // namespace
}  // namespace content
