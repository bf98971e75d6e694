// The stages of the matches: two in town, one at the beach. One sees them from +z, with the dancers between
// there and 90 behind the middle.
#include <cmath>

#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/photo.h"
#include "content/places/Grounds.h"
#include "content/places/beyond.h"
#include "content/places/details.h"
#include "content/races/scenery.h"
#include "content/xml.h"
#include "engine/resources/images.h"
#include "engine/text/Painting.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

struct Stage {
  int id;
  Color floor, ring, frame, outside;
  const char *beam, *screen;  // colours
  bool isOpen = false;        // the sea lies behind it
  bool isPlain = false;       // tiles of one shade: in a small picture, more are restless
};

constexpr float kRadius = 118;
constexpr Vec2 kMiddle{0, -40};

// Tiles in rings: two shades, and some in the colour of the lines between the rings.
void tiles(Grounds& ground, const Stage& stage, float from, float to, int count, float height) {
  const Color shades[]{stage.floor, glm::mix(stage.floor, Color(1), 0.09f),
                       glm::mix(stage.floor, stage.ring, 0.45f)};
  constexpr int kEvery = 7;
  const auto shade = [&](int i) { return stage.isPlain ? 0 : i % kEvery == 3 ? 2 : i % 2; };
  for (int i = 0; i < count; ++i)
    ground.paint.paint(shades[shade(i)]).surface(2, 1, [=](float u, float v) {
      // v runs from the outer edge to the inner one, which turns the faces of the tiles up;
      // swapping to and from would turn them down.
      const float a = (float(i) + u) / float(count) * kTurn, radius = glm::mix(to, from, v);
      return Vec3(kMiddle.x + std::sin(a) * radius, height, kMiddle.y + std::cos(a) * radius);
    });
}

void floorOf(Grounds& ground, const Stage& stage) {
  constexpr float kLine = 1.6f, kRing = 26;
  // The layers lie a few hundredths above one another, so that the upper one shows without
  // flickering.
  ground.disc(kMiddle, kRadius + 10, stage.frame, 0);
  ground.disc(kMiddle, kRadius, stage.ring, 0.03f);
  // The tiles leave gaps of 1.6 through which the disc in the colour of the ring shows as lines.
  // Ring 0 reaches from 91.6 to 116 with 44 tiles, ring 3 from 13.6 to 38 with 14; fewer tiles
  // further in keep them from becoming slivers.
  for (int ring = 0; ring < 4; ++ring) {
    const float to = kRadius - 2 - kRing * float(ring);
    tiles(ground, stage, to - kRing + kLine, to, 44 - 10 * ring, 0.06f);
  }
  ground.disc(kMiddle, 9, stage.ring, 0.08f);
}

// On those who look on, and on the walls.
Vec3 glowOf(const Stage& stage) { return Vec3(stage.floor) * 1.75f; }

// Behind the stage and beside it.
void crowd(Grounds& ground, const Stage& stage) {
  // Five blocks of seats, at -72 to 72 degrees, stand 196 from the middle of the floor; each is
  // turned by its own angle and so faces the middle.
  constexpr float kFar = 196, kScale = 0.72f, kApart = 36;        // degrees
  const Vec3 light = glm::mix(glowOf(stage), Vec3(0.7f), 0.35f);  // skin keeps its colour
  for (int i = -2; i <= 2; ++i) {
    const float yaw = kApart * float(i), a = glm::radians(yaw);
    ground.shape.at({kMiddle.x - std::sin(a) * kFar, 0, kMiddle.y - std::cos(a) * kFar}, {0, yaw, 0},
                    Vec3(kScale));
    ground.shape.paint({light, 1}).add(*scenery::tiers(8, stage.ring, 3));
  }
  ground.shape.at();
}

// Where the two walls of lamps hang: at the beach one sees the water between them.
struct Screen {
  // middle.x is the distance from the centre line, to be negated for the other wall; size is the
  // full width and height, where box wants halves.
  Vec2 middle, size;
};
Screen screenOf(const Stage& stage) {
  // At the beach the walls begin 46 from the centre line (70 - 24), which leaves 92 for the view;
  // elsewhere they begin at 2 and almost touch.
  return stage.isOpen ? Screen{{70, 44}, {48, 36}} : Screen{{46, 56}, {88, 66}};
}

// Towers at both sides, and a bow above from which the lights hang.
void frameOf(Grounds& ground, const Stage& stage) {
  Sculptor& it = ground.shape;
  constexpr int kParts = 16;
  constexpr float kWide = 112, kHigh = 104, kBack = -140;
  std::vector<Vec4> bow{{-kWide, 0, kBack, 3.6f}};
  for (int i = 0; i <= kParts; ++i) {
    const float a = glm::pi<float>() * float(i) / kParts;
    // The bow runs from one side to the other, starting 12 above the first foot and reaching 116
    // in the middle. lightsOf repeats this curve for the heads, so the two must change together.
    bow.emplace_back(-std::cos(a) * kWide, 12 + std::sin(a) * kHigh, kBack, 3.6f);
  }
  bow.emplace_back(kWide, 0, kBack, 3.6f);
  it.paint(stage.frame).limb(bow, 1, 12);
  const auto [screen, size] = screenOf(stage);
  for (const float side : {-1.f, 1.f}) {
    // The frame ends at z -147.4, the panel on it at -146.6, and lightsOf puts the lamps at -146,
    // so each lies in front of the one before.
    const Vec3 behind{side * screen.x, screen.y, -149};
    it.paint(stage.frame).box(behind, Vec3(size / 2.f + 2.f, 1.6f), 1, 1);
    it.paint(stage.isOpen ? kDark : stage.outside)
        .box(behind + Vec3(0, 0, 1), Vec3(size / 2.f, 1.4f), 0.4f, 1);
    if (stage.isOpen)
      it.paint(stage.frame).limb({{side * screen.x, 0, -150, 2}, {side * screen.x, 28, -150, 2}}, 1, 7);
  }
}

// speakersOf and photoOf both use these, so the picture shows the loudspeakers where the scene has
// them; the other one is got by changing the sign of x and of the yaw.
constexpr Vec3 kSpeaker{134, 0, -104};  // the right one
constexpr float kSpeakerYaw = -12, kSpeakerSize = 1.3f;

// They hop with the music, and throw sparks.
void speakersOf(Grounds& ground, const Stage& stage) {
  ground.addModel("speaker", details::loudspeaker(stage.frame));
  for (const float side : {-1.f, 1.f})
    ground.add(xml(
        R"(<Model file="speaker" node="mesh" material="look" name="speaker" position="{} 0 {}" rotation="0 {} 0" scale="{}"><SoundScript/>
    <Particles name="sparks" position="0 36 4" rate="0" rateOverDistance="10" limit="2" shape="box" extent="8 2 4"
               lifetime="0.5 0.9" speed="14 26" size="4 6.5" gravity="2" color="#ffe9a8"
               colors="#ffffff, #ffffff, #ffffff00"/></Model>)"
        "\n",
        side * kSpeaker.x, kSpeaker.z, side * kSpeakerYaw, kSpeakerSize));
}

// x also serves as the palm's turn in degrees, both in the scene and in its picture.
constexpr Vec2 kPalms[]{{-190, -150}, {-235, -110}, {205, -150}};
constexpr float kPalmSize = 0.75f, kShore = -200;

void seaOf(Grounds& ground) {
  constexpr float kFar = 2400, kPicture = 90;
  ground.path({{-1500, kShore}, {1500, kShore}}, 9, kWhite, 0.03f);
  Mesh water;
  addQuad(water, {{-kFar, 0, kShore - kFar}, {-kFar, 0, kShore}, {kFar, 0, kShore}, {kFar, 0, kShore - kFar}},
          Color(1));
  for (const Vec3& each : water.positions) water.uvs.push_back(Vec2(each.x, each.z) / kPicture);
  ground.addModel("sea", finished(std::move(water)));
  ground.add(
      R"(<Model file="sea" node="mesh" name="sea" shadows="false"><material shader="Sea" texture="Data/water/sea"/><UVWaterSea t="0.008"/></Model>)");
  ground.addModel("boat", beyond::sailingBoat());
  ground.put("boat", {92, -560}, 0, 20, 2);
  ground.put("boat", {-74, -440}, 0, -30, 1.3f);
  ground.addModel("palm", scenery::palm());
  for (const Vec2& at : kPalms) ground.put("palm", at, 0, at.x, kPalmSize);
}

// The music in columns of small lamps. It goes on at its other side.
Bytes lampWall() {
  constexpr int kColumns = 20, kRows = 15, kLamp = 12;
  Image image(kColumns * kLamp, kRows * kLamp);
  for (int y = 0; y < image.height; ++y)
    for (int x = 0; x < image.width; ++x) {
      const int column = x / kLamp, row = kRows - 1 - y / kLamp;
      const float a = float(column) / kColumns * kTurn;
      // Both sines run through whole turns over the width, so the last column leads on to the
      // first. The height stays between 1.4 and 12.6 of 15 rows; column 0 has about 9.2, so its
      // rows 0 to 9 are lit.
      const float high = 7 + 3 * std::sin(a * 2) + 2.6f * std::sin(a * 5 + 1);
      const Vec2 out = (Vec2(x % kLamp, y % kLamp) + 0.5f) / float(kLamp) - 0.5f;
      const float round = 1 - glm::smoothstep(0.34f, 0.46f, glm::length(out));
      const float light = float(row) < high ? 1 : 0.16f, up = float(row) / kRows;
      // The light goes into the alpha; an unlit lamp keeps 0.16 of it and so can still be seen.
      const Color color{1, 1 - 0.35f * up, 0.8f + 0.2f * up, light * round};
      for (int part = 0; part < 4; ++part)
        image.rgba[size_t(y * image.width + x) * 4 + size_t(part)] = uint8_t(color[part] * 255);
    }
  return encodePng(image);
}

// A dome, dark above and in the light of the stage below, with strings of lamps.
MeshPtr hallOf(const Stage& stage) {
  constexpr float kWide = 460, kHigh = 400, kGlow = 170;
  Sculptor it;
  // The angle grows with u while v goes down from the top, which turns the faces inwards, to those
  // inside. The rim is 2 below 0, so no gap shows above the ground.
  it.surface(40, 16, [](float u, float v) {
    const float a = u * kTurn, up = (1 - v) * glm::pi<float>() / 2;
    return Vec3(std::sin(a) * std::cos(up) * kWide, std::sin(up) * kHigh - 2,
                std::cos(a) * std::cos(up) * kWide);
  });
  const MeshPtr dome = it.finish();
  for (size_t i = 0; i < dome->colors.size(); ++i) {
    // Falls from 1 at the ground to about 0.1 at the top, 398 up. Without the max, the rim below 0
    // would get more than 1.
    const float light = std::exp(-std::max(dome->positions[i].y, 0.f) / kGlow);
    dome->colors[i] =
        glm::mix(stage.outside * Color(0.8f, 0.8f, 0.9f, 1), Color(glowOf(stage), 1), 0.85f * light);
  }
  Sculptor all;
  all.paint(Color(1)).add(*dome);
  // Nine strings spread from one point high above the stage. Their ends, 444 out and 100 up, lie
  // just at the dome, which at that height is about 445 from its axis.
  for (int i = -4; i <= 4; ++i) {
    const float a = glm::radians(22.f * float(i));
    details::lampString(all, {0, 250, -120}, {-std::sin(a) * 444, 100, -std::cos(a) * 444}, 26, 18, 2.6f,
                        {stage.ring, kSun, stage.frame});
  }
  return all.finish();
}

// hallOf has already worked the light into the colours, so a shader without light shows them as
// they are.
void addHall(Grounds& ground, const Stage& stage) {
  ground.addModel("hall", hallOf(stage));
  ground.add(
      R"(<Model file="hall" node="mesh" name="hall" shadows="false"><material shader="Mirel/DefaultNoLight"/></Model>)"
      "\n");
}

// Two walls of lamps, heads that turn, and beams on the floor.
std::string lightsOf(const Stage& stage) {
  // By day, what adds to the light is white.
  const char* const blend = stage.isOpen ? "Alpha Blended" : "Additive";
  const auto quad = [](const std::string& name, const std::string& place, const std::string& look,
                       const std::string& more) {
    return xml(R"(<MeshRenderer name="{}" mesh="quad" {} shadows="false">{}{}</MeshRenderer>)", name, place,
               look, more);
  };
  const std::string lamps =
      xml(R"(<material shader="Legacy Shaders/Particles/{}" texture="Data/stage/lamps" tint="{}"/>)", blend,
          stage.screen);
  const Screen screen = screenOf(stage);
  const auto wall = [&](const char* name, float side) {
    return quad(name,
                xml(R"(position="{} {} -146" rotation="0 180 0" scale="{} 1")", side * screen.middle.x,
                    screen.middle.y, screen.size),
                lamps, "<ChangeColoST/>");
  };
  std::string all =
      xml("<Object name=\"leds\"><LedLight/>\n{}{}</Object>\n", wall("led_01", -1), wall("led_02", 1));
  constexpr int kLamps = 14;
  // In a circle of 111, just inside the floor's edge at 118, flat and a little above the tiles.
  // std::to_string gives plain decimals also for the sine of half a turn, which in floats is a
  // tiny number and not 0.
  for (int i = 0; i < kLamps; ++i) {
    const float a = kTurn * float(i) / kLamps;
    all += quad(
        "lamp",
        xml(R"(position="{} 0.4 {}" rotation="90 0 0" scale="9 9 1")", std::to_string(std::sin(a) * 111),
            std::to_string(kMiddle.y + std::cos(a) * 111)),
        R"(<material shader="Legacy Shaders/Particles/Alpha Blended" texture="hd/stage/spot" tint="#ffffff"/>)",
        "<LedDanceMap/>");
  }
  for (int i = 0; i < 6; ++i) {
    // The same bow as in frameOf: 12544 is 112 squared. At x = 80 this gives about 84.8, and z
    // -136 puts the heads just in front of the tube. The max keeps an x beyond 112 from asking for
    // the root of a negative number.
    const float x = -80 + 32 * float(i), y = 12 + std::sqrt(std::max(0.f, 1 - x * x / 12544)) * 104;
    const std::string look = xml(R"(<material shader="Legacy Shaders/Particles/{}" tint="{}" color="{}"/>)",
                                 blend, stage.beam, stage.beam);
    const char* const script =
        i % 2 == 0 ? "<RotateLightEditLaze/>" : R"(<RotateLightEdit x1="-40" x2="10" y1="-30" y2="30"/>)";
    all += xml(
        R"(<Object name="head{}" position="{} {} -136">{}<Object name="arm"><MeshRenderer name="beam" mesh="beam" shadows="false">{}</MeshRenderer></Object></Object>)",
        i, x, y, script, look);
  }
  return all;
}

Grounds groundsOf(const Stage& stage) {
  Grounds ground(0, {512, 512});
  floorOf(ground, stage);
  frameOf(ground, stage);
  return ground;
}

const Color kNight{0.13f, 0.1f, 0.27f, 1};
const Stage kStages[] = {{100,
                          {0.24f, 0.18f, 0.46f, 1},
                          {0.95f, 0.4f, 0.72f, 1},
                          {0.62f, 0.46f, 0.95f, 1},
                          kNight,
                          "#7fb4ff30",
                          "#ff5fc050"},
                         {101,
                          {0.1f, 0.24f, 0.36f, 1},
                          {0.35f, 0.9f, 0.85f, 1},
                          {0.98f, 0.75f, 0.35f, 1},
                          {0.08f, 0.13f, 0.24f, 1},
                          "#ffd27f30",
                          "#4fc8ff50"},
                         {200,
                          {0.93f, 0.78f, 0.56f, 1},
                          {1, 0.97f, 0.88f, 1},
                          {0.95f, 0.5f, 0.42f, 1},
                          {0.98f, 0.88f, 0.66f, 1},
                          "#fff0b028",
                          "#ffdc8ff0",
                          true}};

// From the front, where what is far away is smaller.
MeshPtr seen(const Mesh& all) {
  constexpr Vec3 kEye{0, 76, 236};
  constexpr float kNearest = 40;
  const float down = glm::radians(12.f);
  const Vec3 ahead{0, -std::sin(down), -std::cos(down)}, up{0, std::cos(down), -std::sin(down)};
  Mesh flat = all;
  for (Vec3& each : flat.positions) {
    const Vec3 way = each - kEye;
    // What is level with the eye or behind it would divide by 0 or be mirrored; with 1 it gets a z
    // of 1, far over 1 / 40, and is omitted below.
    const float away = std::max(glm::dot(way, ahead), 1.f);
    // Dividing by the distance ahead shrinks what is far: 50 to the side gives 0.5 at 100 away and
    // 0.25 at 200. The z of 1 / away grows towards the eye, so depth keeps its order, and flat
    // faces stay flat.
    each = Vec3(way.x, glm::dot(way, up), 1) / away;
  }
  Sculptor it;
  it.add(flat).omit([](Vec3 place) { return place.z > 1 / kNearest; });
  return it.finish();
}

void behindSea(Sculptor& it) {
  constexpr float kWide = 3000, kFar = -2600, kHigh = 1500;
  constexpr int kParts = 60;
  for (int i = 0; i < kParts; ++i) {  // paler towards the horizon
    // A strip has one colour, so sixty small steps make the blend. The sky goes up from the
    // horizon, the water from the shore out to it; so the pale colour comes first in one and
    // second in the other.
    const auto strip = [&](Color one, Color other, Vec3 from, Vec3 to) {
      const float part = float(i) / kParts;
      it.paint(glm::mix(one, other, part)).surface(1, 1, [&](float u, float v) {
        return Vec3((u - 0.5f) * 2 * kWide, 0, 0) + glm::mix(from, to, part + (1 - v) / kParts);
      });
    };
    strip({0.86f, 0.96f, 1, 1}, {0.42f, 0.72f, 0.98f, 1}, {0, 0, kFar}, {0, kHigh, kFar});
    strip({0.36f, 0.76f, 0.86f, 1}, {0.5f, 0.82f, 0.94f, 1}, {0, -0.2f, kShore}, {0, -0.2f, kFar});
  }
  const MeshPtr palm = scenery::palm(2);
  for (const Vec2& at : kPalms)
    it.at({at.x, 0, at.y}, {0, at.x, 0}, Vec3(kPalmSize)).paint(Color(1)).add(*palm);
  it.at();
}

// Takes a copy, because it sets isPlain and the scene's stage must stay as it is.
Bytes photoOf(Stage stage) {
  constexpr int kWide = 380, kHigh = 238, kTop = 46;
  stage.isPlain = true;
  Grounds ground = groundsOf(stage);
  if (!stage.isOpen) crowd(ground, stage);
  Sculptor all;
  all.paint(stage.outside).surface(1, 1, [](float u, float v) {
    return Vec3((u - 0.5f) * 1200, -0.4f, glm::mix(kShore, 180.f, v));
  });
  // Marks where the floor begins, so that tint brightens it but not the ground around it; frame
  // and seats are added after the tint and keep their colours too.
  const size_t floor = all.size();
  all.paint(Color(1)).add(*ground.paint.finish());
  if (!stage.isOpen)
    all.tint(floor, [](Vec3 place) {  // lamps shine on its middle
      // The factor is 2.3 in the middle, about 1.5 at 70 from it and less than 1.1 at the rim.
      const float away = glm::distance(Vec2(place.x, place.z), kMiddle) / 70;
      return 1 + 1.3f * std::exp(-away * away);
    });
  all.add(*ground.shape.finish());
  for (const float side : {-1.f, 1.f})
    all.at(kSpeaker * Vec3(side, 1, 1), {0, side * kSpeakerYaw, 0}, Vec3(kSpeakerSize))
        .add(*details::loudspeaker(stage.frame))
        .at();
  if (stage.isOpen)
    behindSea(all);
  else
    all.add(*hallOf(stage));
  const auto [screen, size] = screenOf(stage);
  constexpr int kColumns = 9;  // music plays on the screens
  for (const float side : {-1.f, 1.f})
    for (int i = 0; i < kColumns; ++i) {
      const float wide = size.x / kColumns, high = size.y * (0.5f + 0.32f * std::sin(float(i) * 1.3f + side));
      const float x = side * screen.x + (float(i) + 0.5f) * wide - size.x / 2;
      // The middle sinks by half of what the column lacks, so the columns share one foot line: on
      // a wall 66 high around 56, a column of 33 has its middle at 39.5 and its foot at 23, like
      // the wall, before 2 are taken off at either end.
      all.paint(glm::mix(stage.ring, stage.frame, float(i) / kColumns))
          .box({x, screen.y - (size.y - high) / 2, -145}, {wide * 0.36f, high / 2 - 2, 0.6f}, 0.3f, 1);
    }
  const Image photo =
      photograph(modelOf(seen(*all.finish())), {.yaw = 0, .pitch = 0, .size = kWide, .fills = 1, .frame = 1});
  return encodePng(Painting(photo).part(kTop, kHigh).image());
}

const Adds stages([](Workshop& shop) {
  shop.addBuiltIn("Data/stage/lamps.png", lampWall);
  // kStages lives as long as the program, so the functions can keep references to its entries.
  for (const Stage& stage : kStages) {
    shop.addFile(AssetKind::Scene, stage.id, [&stage] {
      Grounds ground = groundsOf(stage);
      if (stage.isOpen) {
        seaOf(ground);
      } else {
        addHall(ground, stage);
        crowd(ground, stage);
      }
      // Under the floor and the sea, which lie at 0 and above, so that it shows around them and
      // not through them.
      ground.disc({0, 0}, 1600, stage.outside, -0.4f);
      ground.addModel("beam", things::beam({1.4f, 0}, {13, -150}));
      ground.add(lightsOf(stage));
      speakersOf(ground, stage);
      return ground.write(std::to_string(stage.id));
    });
    shop.addFile(AssetKind::Picture, stage.id, [&stage] { return photoOf(stage); });
  }
});

}  // namespace
}  // namespace content
