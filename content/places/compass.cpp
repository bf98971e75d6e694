// The compass of the quests in the real city, and the presents that one finds there.
#include <cmath>
#include <tuple>

#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/tables/modelIds.h"
#include "content/tables/pictureIds.h"
#include "content/xml.h"
#include "engine/resources/Pictures.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// The steps, the sweep and the shading at the edge follow this radius. The 522 in rose and the 530
// to 566 of the rim in board are plain numbers and have to be changed along with it.
constexpr float kRim = 500;
const Color kAccent{0.42f, 0.36f, 0.82f, 1}, kPlate{0.97f, 0.98f, 0.94f, 1};

// A flat band with the radius in its middle: 500 and a width of 6 cover 497 to 503.
void ring(Sculptor& it, float radius, float width, float height) {
  it.lathe({{radius - width / 2, height}, {radius + width / 2, height}}, 96);
}

// From one colour to another, between two radii.
void fade(Sculptor& it, float from, float to, float height, Color first, Color last) {
  constexpr int kRings = 12;
  for (int i = 0; i < kRings; ++i) {
    const float part = float(i) / kRings;
    it.paint(glm::mix(first, last, glm::smoothstep(0.f, 1.f, part)));
    // Half a part more puts each band in the middle of its share: from 532 to 500, the first
    // covers 532 to 529.3. A fade may run inwards, so abs keeps the width positive and the inner
    // point first.
    ring(it, glm::mix(from, to, part + 0.5f / kRings), std::abs(to - from) / kRings, height);
  }
}

// As over every place: deep above, pale below. The board's shadow lies on it.
MeshPtr sky() {
  constexpr int kColumns = 48, kRows = 40;
  constexpr float kLow = -440, kHalf = 2700, kFrom = -900, kTo = 2000;
  const Vec3 deep{0.4f, 0.68f, 0.96f}, pale{0.8f, 0.93f, 1}, shade{0.5f, 0.68f, 0.9f};
  Mesh mesh;
  for (int row = 0; row <= kRows; ++row)
    for (int column = 0; column <= kColumns; ++column) {
      const Vec3 at{kHalf * (2 * float(column) / kColumns - 1), kLow,
                    glm::mix(kFrom, kTo, float(row) / kRows)};
      // The shadow's middle lies 40 towards -z from the board's. It is full up to 380 and gone
      // from 860 on.
      const float away = glm::length(at - Vec3(0, kLow, -40));
      const Vec3 clear = glm::mix(pale, deep, glm::smoothstep(-500.f, 1500.f, at.z));
      mesh.positions.push_back(at);
      mesh.normals.push_back(kUp);
      mesh.colors.emplace_back(glm::mix(shade, clear, glm::smoothstep(380.f, 860.f, away)), 1);
    }
  constexpr uint32_t kLine = kColumns + 1;
  for (uint32_t row = 0; row < kRows; ++row)
    for (uint32_t column = 0; column < kColumns; ++column) {
      // A row has 49 points, so b is the next row's point in the same column: row 1, column 2
      // gives a = 51 and b = 100. By the right-hand rule these triangles face up, like the
      // normals.
      const uint32_t a = row * kLine + column, b = a + kLine;
      mesh.indices.insert(mesh.indices.end(), {a, b, a + 1, a + 1, b, b + 1});
    }
  return finished(std::move(mesh));
}

// Nothing lights the compass, so its shades are painted: blue at its lower side.
MeshPtr cloud(int number) {
  Sculptor it;
  it.paint(kWhite);
  const float puffs[][3]{{-92, 0, 40}, {-40, 14, 62}, {24, 22, 74}, {84, 4, 48}, {124, -4, 28}};
  // Even numbers mirror the cloud, so that neighbours differ. A puff farther towards +z also lies
  // higher.
  for (const auto& [x, up, radius] : puffs)
    it.ball({number % 2 ? x : -x, up * 0.6f, up}, Vec3(radius, radius * 0.6f, radius * 0.7f), 20);
  const MeshPtr mesh = it.finish();
  const Vec3 sun = glm::normalize(Vec3(-0.25f, 0.6f, 0.8f)), shade{0.74f, 0.85f, 0.97f};
  // The colours come from the finished normals, so this has to follow finish(). A dot product of
  // 0.125, midway between the limits, gives an even mix of shade and white.
  for (size_t i = 0; i < mesh->colors.size(); ++i)
    mesh->colors[i] =
        Color(glm::mix(shade, Vec3(1), glm::smoothstep(-0.35f, 0.6f, glm::dot(mesh->normals[i], sun))), 1);
  return mesh;
}

MeshPtr board() {
  Sculptor it;
  // The rim stands up round the plate: light falls on its inner and upper edge.
  it.paint({0.3f, 0.24f, 0.64f, 1}).lathe({{566, -12}, {566, -30}, {548, -56}}, 96);
  it.paint({0.46f, 0.4f, 0.87f, 1}).lathe({{548, 14}, {560, 8}, {566, -12}}, 96);
  it.paint({0.66f, 0.6f, 1, 1}).lathe({{538, 12}, {548, 14}}, 96);
  // This wall begins below the plate and crosses height 0 at radius 532, just where the plate
  // ends, so no gap shows.
  it.paint({0.36f, 0.3f, 0.72f, 1}).lathe({{530, -4}, {538, 12}}, 96);
  it.paint(kPlate).lathe({{0, 0}, {532, 0}}, 96);
  fade(it, 532, 500, 0.5f, kPlate * Color(0.8f, 0.8f, 0.88f, 1), kPlate);
  // Two steps up to the player, each with its shadow on the one below.
  const Color lower{0.78f, 0.91f, 0.8f, 1}, upper{0.66f, 0.86f, 0.72f, 1};
  // Small differences in height decide what covers what from above: shading at 1, lower step at 2,
  // its white edge at 3, then 3, 4 and 5 for the upper step.
  for (const auto& [radius, height, color, below] :
       {std::tuple(kRim * 2 / 3, 2.f, lower, kPlate), {kRim / 3, 4.f, upper, lower}}) {
    fade(it, radius, radius + 26, height - 1, below * Color(0.84f, 0.87f, 0.88f, 1), below);
    it.paint(color).lathe({{0, height}, {radius, height}}, 96);
    it.paint(kWhite);
    ring(it, radius, 6, height + 1);
  }
  it.paint(Color(1)).add(*sky());
  for (int i = 0; i < 26; ++i) {  // it floats above them
    // 2.4 radians is close to the golden angle, so the clouds spread in a spiral instead of lining
    // up in rays. They begin at 800, outside the rim's 566.
    const float a = 3.2f + float(i) * 2.4f, out = 800 + 66 * float(i);
    it.at({std::sin(a) * out, -360, std::cos(a) * out}, Vec3(0),
          Vec3(0.8f + 0.3f * std::sin(float(i) * 1.7f)));
    it.add(*cloud(i));
  }
  it.at();
  return it.finish();
}

// A star of eight rays in the outer ring, each in light and shade.
void star(Sculptor& it) {
  // Just outside the white edge of the lower step, which ends at 333.3 + 3.
  constexpr float kFrom = 337, kHigh = 3;
  const Color light{0.86f, 0.84f, 0.97f, 1}, shade{0.74f, 0.7f, 0.93f, 1};
  for (int i = 0; i < 8; ++i) {
    // Rays along the axes are short and broad, the ones between them long and slim.
    const float yaw = float(i) * 45, to = i % 2 ? 420.f : 396.f, half = i % 2 ? 20.f : 30.f;
    it.at({0, kHigh, 0}, {0, yaw, 0});
    for (const float left : {0.f, -half})
      it.paint(left < 0 ? light : shade).surface(1, 1, [=](float u, float v) {
        // At v = 0 the width is nothing, which makes the sheet a triangle with its tip at `to` and
        // its base at kFrom.
        return Vec3((left + u * half) * v, 0, glm::mix(to, kFrom, v));
      });
  }
  it.at();
}

MeshPtr rose() {
  Sculptor it;
  star(it);
  for (int i = 0; i < 72; ++i) {
    // 72 marks stand 5 degrees apart, and every sixth is longer and thicker. Taking half off the
    // middle keeps the outer ends of all at 522.
    const float half = i % 6 ? 5.f : 11.f;
    it.paint(i == 0 ? kCoral : kAccent)
        .at({0, 4, 0}, {0, float(i) * 5, 0})
        .box({0, 0, 522 - half}, {i % 6 ? 1.6f : 3.f, 1.4f, half}, 1);
  }
  return it.finish();
}

// Light that goes round and fades away behind. Its front is soft too: only the needle points somewhere.
MeshPtr sweep() {
  // 220 parts of 1.5 degrees make 330, which leaves 30 degrees empty between the tail and the
  // front.
  constexpr int kParts = 220;
  constexpr float kWide = 1.5f, kFront = 36;  // degrees
  Sculptor it;
  for (int i = 0; i < kParts; ++i) {
    const float from = kWide * float(i);
    // Each part has one colour, so only many narrow ones look like a smooth fade. Part 0 is
    // invisible, part 12 has an alpha of about 0.18 and part 24, where the soft front ends, about
    // 0.32.
    it.paint({0.3f, 0.75f, 0.55f,
              0.4f * glm::smoothstep(0.f, kFront, from) * std::pow(1 - float(i) / kParts, 1.8f)});
    it.surface(1, 1, [=](float u, float v) {
      // The minus lays the tail on the -x side of the front, which points to +z.
      const float a = -glm::radians(from + kWide * (1 - u)), out = kRim * (1 - v);
      return Vec3(std::sin(a) * out, 7, std::cos(a) * out);
    });
  }
  return it.finish();
}

void addPlayer(Sculptor& it) {
  it.paint(kWhite).lathe({{0, 10}, {24, 9}, {28, 4}}, 32);
  it.paint({0.2f, 0.66f, 1, 1}).lathe({{0, 16}, {14, 14}, {19, 9}}, 32);
}

MeshPtr player() {
  Sculptor it;
  addPlayer(it);
  return it.finish();
}

// Light lies on its left half. A white edge and a shadow lift it off the board.
MeshPtr needle() {
  Sculptor it;
  const auto layer = [&it](float high, float grow, Vec3 at, Color left, Color right) {
    // Sharp corners must move farther than straight sides for an edge of even width: growing by 6
    // moves the tip by 13.2, the barbs by 11.4 and the shaft by 6.
    const float tip = 172 + 2.2f * grow, wide = 36 + 1.9f * grow, narrow = 12 + grow, neck = 108, barb = 16;
    for (const bool isLeft : {true, false}) {
      it.paint(isLeft ? left : right);
      const float from = isLeft ? -1.f : 0.f;
      it.surface(1, 1, [=](float u, float v) {
        const float x = (from + u) * v;
        // The back of the head slants: without growth it lies at 108 in the middle and at 92 at
        // the barbs.
        return at + Vec3(x * wide, high, glm::mix(tip, neck - grow - barb * std::abs(x), v));
      });
      it.surface(1, 1, [=](float u, float v) {
        // The shaft reaches 1 into the head, so that no slit opens between them.
        return at + Vec3((from + u) * narrow, high, glm::mix(neck + 1, 12.f, v));
      });
    }
  };
  const Color shadow{0.47f, 0.68f, 0.56f, 1};
  layer(8, 7, {5, 0, -9}, shadow, shadow);
  layer(10, 6, {}, kWhite, kWhite);
  layer(12, 0, {}, {1, 0.5f, 0.46f, 1}, {0.88f, 0.3f, 0.32f, 1});
  // Lifted by 4, the player's disc is at least 13 high up to radius 24 and so covers the blunt end
  // of the shaft, whose top layer lies at 12.
  it.at({0, 4, 0});
  addPlayer(it);
  return it.finish();
}

// The tip is the origin, so the model's position is the very point it shows.
MeshPtr arrow() {  // points down to the place
  Sculptor it;
  return it.paint(kCoral).lathe({{0, 5}, {1, 5}, {1, 2.4f}, {2.4f, 2.4f}, {0, 0}}, 16).finish();
}

void addPresent(AssetPack& pack, Color paper, Color ribbon) {
  Sculptor it;
  it.paint(paper).box({0, 1.6f, 0}, {2.2f, 1.6f, 2.2f}, 0.2f).box({0, 3.2f, 0}, {2.5f, 0.5f, 2.5f}, 0.2f);
  // The ribbons reach 0.1 beyond the lid at the sides and 0.2 above it, otherwise the paper would
  // hide them.
  it.paint(ribbon).box({0, 1.9f, 0}, {0.5f, 2, 2.6f}, 0.1f).box({0, 1.9f, 0}, {2.6f, 2, 0.5f}, 0.1f);
  for (const float side : {-1.f, 1.f})
    it.at({side * 0.9f, 4.3f, 0}, {0, 0, side * -28}).ball(Vec3(0), {1, 0.5f, 0.6f}, 10);
  pack.add(modelOf(it.at().finish()), "present");
  // The template finds the mesh by the name given to pack.add, so both must change together.
  pack.setTemplate(xml(
      R"(<Object name="{}" layer="Compass"><Model file="present" name="present" scale="1.35 1.1 1.35"/></Object>)",
      pack.id()));
}

const Adds compass([](Workshop& shop) {
  struct Piece {
    const char* name;
    MeshPtr (*make)();
    // For pieces with an alpha below 1, which need blending.
    bool isClear = false;
  };
  // Static because the lambdas keep references into it, which must hold even if a piece is made
  // after this function has returned.
  static constexpr Piece kPieces[]{{"board", board},   {"rose", rose},     {"sweep", sweep, true},
                                   {"needle", needle}, {"player", player}, {"arrow", arrow}};
  for (const Piece& each : kPieces)
    shop.addBuiltIn("Data/Compass/" + std::string(each.name) + ".glb", [&each] {
      return writeGlb(
          modelOf(each.make(), "mesh", {.name = each.name, .blended = each.isClear, .unlit = true}));
    });
  // Static for the same reason: `look` takes only a pointer to a row, not a copy of its two
  // colours.
  static const Color colors[][2]{{kCoral, kSun}, {kSky, kWhite}, {kLilac, kMint}};
  // Takes three ids in a row, from kPresentsToFind on.
  for (int i = 0; i < 3; ++i)
    shop.addPack(AssetKind::Scene, kPresentsToFind + i,
                 [look = colors[i]](AssetPack& pack) { addPresent(pack, look[0], look[1]); });
  PictureRow bear;
  bear.width = bear.height = 128;
  bear.look = {{"emoji", "🧸"}};
  shop.addPicture(AssetKind::Picture, kTeddyToFind, bear);
});

}  // namespace
}  // namespace content
