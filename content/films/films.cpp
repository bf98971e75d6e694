// Two short clips: a ball that sings when it lands, and an advertisement for lemonade.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "content/Workshop.h"
#include "content/films/Film.h"
#include "content/models.h"
#include "content/photo.h"
#include "engine/modelling/Sculptor.h"
#include "engine/resources/Pictures.h"

using namespace engine;

namespace content {
namespace {

constexpr int kBall = 7901, kLemonade = 7902;

Image sky(int width, int height, Color top, Color bottom, Color ground) {
  Image image(width, height);
  uint8_t* pixel = image.rgba.data();
  for (int y = 0; y < height; ++y) {
    const float down = float(y) / float(height);
    // The fade takes the upper 80 percent and the ground the rest, which in 720 rows begins at row
    // 577. Colours must be within 0 and 1, as they are not clamped.
    const Color color = down > 0.8f ? ground : glm::mix(top, bottom, down / 0.8f);
    for (int x = 0; x < width; ++x, pixel += 4) {
      for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(color[i] * 255);
      pixel[3] = 255;
    }
  }
  return image;
}

// With its middle there.
void put(Image& on, const Image& what, int x, int y) {
  x -= what.width / 2, y -= what.height / 2;
  // Leaves out what lies beyond the edges. A picture 200 wide with its middle at x = 50 starts at
  // -50, so its first 50 columns are skipped.
  for (int row = std::max(0, -y); row < std::min(what.height, on.height - y); ++row)
    for (int column = std::max(0, -x); column < std::min(what.width, on.width - x); ++column) {
      const uint8_t* const from = &what.rgba[size_t(row * what.width + column) * 4];
      uint8_t* const to = &on.rgba[size_t((y + row) * on.width + x + column) * 4];
      for (int i = 0; i < 3; ++i) to[i] = uint8_t((from[i] * from[3] + to[i] * (255 - from[3])) / 255);
    }
}

Image drawn(int width, int height, std::map<std::string, std::string, std::less<>> look) {
  PictureRow row;
  row.width = width;
  row.height = height;
  row.look = std::move(look);
  return draw(row);
}

// A soft bell that has rung for so many seconds.
float bell(double tone, double since) {
  const double phase = 2 * std::numbers::pi * tone * since;
  // It begins at 0, so there is no click, and stays below 0.4 * 1.3 = 0.52, well within -1..1.
  // After a second 0.25 percent of its strength is left, so the next tone can cut it off unheard.
  return float(0.4 * std::exp(-6 * since) * (std::sin(phase) + 0.3 * std::sin(2 * phase)));
}

// It lands once a second. The ground is white for as long as the bell is loud.
Bytes makeBall() {
  constexpr int kWide = 1280, kHigh = 720;
  const Image ball = drawn(200, 200, {{"emoji", "⚽"}});
  // Both skies are made once and copied for each picture. They differ in the ground alone.
  const Image day = sky(kWide, kHigh, {0.3f, 0.6f, 1, 1}, {0.8f, 0.95f, 1, 1}, {0.3f, 0.7f, 0.35f, 1});
  const Image flash = sky(kWide, kHigh, {0.3f, 0.6f, 1, 1}, {0.8f, 0.95f, 1, 1}, {1, 1, 1, 1});
  const auto picture = [=](double time) {
    const double part = std::fmod(time, 1);
    Image image = part < 0.12 ? flash : day;
    // A parabola that is 0 at each full second and 1 halfway. The ball's middle is then at 500 and
    // at 160, and its lower edge touches down at 600, on the ground.
    const double high = 4 * part * (1 - part);
    // From right to left in four seconds, then back: x is 1080 at 0 s, 200 at 4 s and 640 at the
    // end.
    put(image, ball, int(200 + 880 * std::fabs(std::fmod(time / 4, 2) - 1)), int(500 - 340 * high));
    return image;
  };
  const auto sound = [](double time) {
    constexpr double kTones[] = {523.25, 587.33, 659.26, 783.99};
    // The time since the last full second, which is when the ball lands, so bell and landing fall
    // together.
    return bell(kTones[int(time) % 4], std::fmod(time, 1));
  };
  return encodeMp4({kWide, kHigh, 6, picture, sound});
}

// --- The advertisement

const Color kRind = rgb(0xffd21f), kPith = rgb(0xfff8d8), kFlesh = rgb(0xffe45a), kLeaf = rgb(0x4fb34a),
            kInk = rgb(0x4a3028);

// Its flat side looks at the viewer.
MeshPtr slice() {
  Sculptor it;
  // The pith reaches to 1.2 and so comes out before the rind at 0.9. The wedges lie at 1.3, before
  // both.
  it.paint(kRind).ball({0, 0, 0}, {5, 5, 0.9f}, 40);
  it.paint(kPith).ball({0, 0, 0.5f}, {4.4f, 4.4f, 0.7f}, 40);
  constexpr int kParts = 8;
  constexpr float kFrom = 0.55f, kTo = 4, kRound = 0.7f, kSkin = 0.16f;
  for (int i = 0; i < kParts; ++i) {  // wedges with round corners, and a skin between them
    it.at({0, 0, 1.3f}, {0, 0, float(i) * 360 / kParts}).paint(kFlesh);
    it.surface(12, 40, [](float u, float v) {
      // corner stays 0 up to a radius of 3.3 and grows to 1 at 4, which is where the wedge gets
      // round.
      const float out = glm::mix(kFrom, kTo, v), corner = std::max((out - kTo) / kRound + 1, 0.f);
      // Taking off a length and not an angle keeps the skin equally wide all along. At 3.3 half
      // the wedge is 1.1 wide, at 4 it is 0.69. kFrom must stay above 0.42, where the width would
      // reach 0.
      const float half = (out * std::sin(std::numbers::pi_v<float> / kParts) - kSkin) *
                         (1 - 0.5f * (1 - std::sqrt(1 - corner * corner)));
      const float angle = std::asin(half / out) * (2 * u - 1);
      return Vec3(std::sin(angle), std::cos(angle), 0) * out;
    });
  }
  return it.finish();
}

void face(Sculptor& it, float height, float front) {
  for (const float side : {-1.f, 1.f}) {
    it.paint(kInk).ball({side * 2, height, front}, {0.6f, 0.9f, 0.4f}, 20);
    it.paint(rgb(0xffffff)).ball({side * 2 - 0.2f, height + 0.35f, front + 0.35f}, {0.2f, 0.25f, 0.1f}, 10);
    // Further back than the eyes, since the fruit and the glass curve away to the sides.
    it.paint(rgb(0xff9a6b)).ball({side * 3.3f, height - 1.3f, front - 0.55f}, {0.75f, 0.5f, 0.3f}, 16);
  }
  it.paint(kInk).limb({{-0.8f, height - 1, front, 0.22f},
                       {0, height - 1.5f, front + 0.1f, 0.25f},
                       {0.8f, height - 1, front, 0.22f}},
                      1, 8);
}

MeshPtr lemon() {
  Sculptor it;
  it.paint(kRind).ball({0, 0, 0}, {5.2f, 4.2f, 4.2f}, 40);
  for (const float side : {-1.f, 1.f}) it.ball({side * 5, 0, 0}, {1.3f, 1.1f, 1.1f}, 20);
  it.paint(rgb(0x8a6a35)).limb({{0, 4, 0, 0.3f}, {0.3f, 5.2f, 0, 0.3f}}, 1, 8);
  it.at({2, 5, 0}, {0, 0, 20}).paint(kLeaf).ball({0, 0, 0}, {2, 0.4f, 1}, 20);
  it.at();
  face(it, 0.8f, 3.9f);
  return it.finish();
}

void straw(Sculptor& it) {
  constexpr int kStripes = 14;
  const Vec3 foot{0.5f, 13, -1}, bend{-1.6f, 20, -1.5f};
  for (int i = 0; i < kStripes; ++i) {
    // Neighbours share their end points, so no gaps open between the stripes. The straw starts at
    // 13, below the lemonade's surface at 15, and its last stripe is white, so the red end past
    // the bend stands out.
    const auto at = [&](int stripe) { return glm::mix(foot, bend, float(stripe) / kStripes); };
    it.paint(i % 2 ? rgb(0xffffff) : rgb(0xf2405c)).rod(at(i), at(i + 1), 0.6f, 20);
  }
  it.paint(rgb(0xf2405c)).limb({{bend, 0.6f}, {-4.8f, 21, -1.5f, 0.6f}}, 1, 20);
}

// Lighter towards the top, with ice and a slice on its rim.
MeshPtr glass() {
  Sculptor it;
  constexpr int kRings = 70;  // so many that one sees no steps
  // The outer radius at a height: 4.6 at the foot, 6.25 at 15. All that touches the glass uses it,
  // so that the parts meet.
  const auto wide = [](float height) { return 4.6f + height * 0.11f; };
  for (int i = 0; i < kRings; ++i) {
    const float low = 1 + 14 * float(i) / kRings, high = low + 14.f / kRings;
    it.paint(glm::mix(rgb(0xffb91f), rgb(0xffec86), float(i) / kRings))
        .lathe({{wide(high), high}, {wide(low), low}}, 64, 1);
  }
  it.paint(rgb(0xe6f8ff)).lathe({{wide(1), 1}, {wide(0), 0.4f}, {4.2f, 0}, {0, 0}}, 64, 1);
  it.paint(rgb(0xfff3ae)).ball({0, 15, 0}, {wide(15), 0.2f, wide(15)}, 48);
  it.paint(rgb(0xf4fcff));
  it.lathe({{wide(15) - 0.3f, 15}, {wide(15), 15.5f}, {wide(15) + 0.3f, 15}, {wide(15), 14.7f}}, 64, 3);
  for (const Vec3 at : {Vec3(-2.6f, 15, 1.6f), Vec3(1.8f, 15.2f, 2.6f), Vec3(-1.2f, 15.4f, -2.6f)})
    it.at(at, {20, 30 * at.x, 15}).paint(rgb(0xdff4ff)).box({0, 0, 0}, {1.5f, 1.3f, 1.5f}, 0.45f);
  it.at({5.2f, 16.2f, 1.5f}, {}, Vec3(0.72f)).paint(Color(1)).add(*slice()).at();
  // A gleam that follows the glass: its upper end is 5.91 from the axis, where the glass is 5.92
  // wide.
  it.paint(rgb(0xfff9dc)).limb({{4, 12, 4.35f, 0.3f}, {3.75f, 7.5f, 4.15f, 0.3f}}, 1, 12);
  straw(it);
  face(it, 7.2f, 5.2f);
  return it.finish();
}

Image picture(const MeshPtr& shape, int size, float yaw, float pitch) {
  constexpr float kBright = 1.18f;
  return photograph(modelOf(shape, "mesh", {.name = {}, .color = Color(Vec3(kBright), 1)}),
                    {.yaw = yaw, .pitch = pitch, .size = size});
}

// A soft one on the table, so wide.
void shadow(Image& on, int x, int y, int wide) {
  constexpr float kFlat = 0.16f, kDark = 0.35f;
  // Needs a wide of at least 7, or this becomes 0 and is divided by below. Unlike put, this does
  // not clip, so the whole oval must lie within the image.
  const int high = int(float(wide) * kFlat);
  for (int row = -high; row <= high; ++row)
    for (int column = -wide; column <= wide; ++column) {
      const float far = std::hypot(float(column) / float(wide), float(row) / float(high));
      uint8_t* const pixel = &on.rgba[size_t((y + row) * on.width + x + column) * 4];
      // smoothstep runs backwards here: 0 at the rim, 1 from 0.4 inwards, where a pixel keeps 65
      // percent of its light.
      for (int i = 0; i < 3; ++i)
        pixel[i] = uint8_t(float(pixel[i]) * (1 - kDark * glm::smoothstep(1.f, 0.4f, far)));
    }
}

// A bright day whose rays turn slowly, behind a table.
Image sunny(int width, int height, double time) {
  constexpr int kRays = 18, kTable = 505, kEdge = 520;
  constexpr float kFar = 700;
  static const Color kSky = rgb(0xffe268), kRay = rgb(0xffd23e), kLight = rgb(0xfff7cf);
  Image image(width, height);
  uint8_t* pixel = image.rgba.data();
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x, pixel += 4) {
      const float right = float(x - width / 2), down = float(y - 360);
      // Counted in rays, 18 to a full circle. Adding the time moves them on by one ray, or 20
      // degrees, each second.
      const float turn = std::atan2(down, right) / (2 * std::numbers::pi_v<float>)*kRays + float(time);
      const float far = std::min(std::hypot(right, down) / kFar, 1.f);
      // So soft as a pixel there is wide.
      const float edge = std::hypot(right, down) * 2 * std::numbers::pi_v<float> / kRays;
      // Half of each step is ray, half is sky. The distance to the border is turned from parts of
      // a ray into pixels, so the blend is one pixel wide near the middle as well as far out.
      const float ray =
          std::clamp((0.25f - std::abs(turn - std::floor(turn) - 0.5f)) * edge + 0.5f, 0.f, 1.f);
      Color color = glm::mix(kLight, glm::mix(kSky, kRay, ray), 0.25f + 0.75f * far);
      if (y >= kTable) color = y < kEdge ? rgb(0xffb678) : rgb(0xf4945a);
      for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(color[i] * 255);
      pixel[3] = 255;
    }
  return image;
}

// All stays clear of the window's edges and of its bar.
Image lemonadeAt(double time) {
  // Made at the first call and kept, as a film asks for 25 pictures a second and these do not
  // change.
  static const Image cup = picture(glass(), 390, 0, 16), fruit = picture(lemon(), 150, -12, 10),
                     disc = picture(slice(), 104, 0, 0);
  static const Image words =
      drawn(660, 110, {{"text", "LEMONADE!"}, {"ink", "#ffffff"}, {"outline", "#2a7a3a"}});
  constexpr int kMiddle = 640, kFloor = 560;
  Image image = sunny(1280, 720, time);
  const auto hop = [time](double later) { return std::fabs(std::sin(time * 4 + later)); };
  const auto stand = [&](const Image& what, int x, int floor, double high, int foot = 0) {
    shadow(image, x + foot, floor, what.width / 3);
    // The picture's lower edge ends up 4 below the floor, less the hop. The shadow stays on the
    // floor and is drawn first, so that the thing covers it.
    put(image, what, x, int(floor - what.height / 2 + 4 - high));
  };
  // Drawn from back to front: on each side the disc, the fruit that stands 25 higher, then the
  // nearer one. The glass comes after them, the words last. Different offsets keep the fruits from
  // hopping together.
  for (const int side : {-1, 1}) {
    put(image, disc, kMiddle + side * 330, int(290 + 16 * std::sin(time * 2 + side)));
    stand(fruit, kMiddle + side * 250, kFloor - 25, 46 * hop(side));
    stand(fruit, kMiddle + side * 380, kFloor, 46 * hop(side + 1.5));
  }
  // The shadow is moved back by 20, to the middle: the slice widens the glass's picture on one
  // side, so its foot is not under the picture's middle.
  stand(cup, kMiddle - 20, kFloor, 10 * hop(0), 20);
  put(image, words, kMiddle, 128);
  return image;
}

Bytes makeLemonade() {
  const auto sound = [](double time) {
    constexpr double kTones[] = {392, 493.88, 587.33, 783.99, 587.33, 493.88};
    // Four tones a second, each begun anew. The six repeat after 1.5 seconds.
    return bell(kTones[int(time * 4) % 6], std::fmod(time, 0.25));
  };
  return encodeWebm({1280, 720, 5, lemonadeAt, sound});
}

const Adds films([](Workshop& shop) {
  shop.addFile(AssetKind::Scene, kBall, makeBall);
  shop.addFile(AssetKind::Scene, kLemonade, makeLemonade);
  // The same clip under a second name. The things photographed for it are kept by lemonadeAt, so
  // making it again in one run skips that part.
  shop.addBuiltIn("Videos/ad.bytes", makeLemonade);
});

}  // namespace
}  // namespace content
