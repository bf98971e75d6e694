// The park: a fountain where one meets, a pond, flowers, a playground, and gates to the city and the beach.
#include <algorithm>
#include <cmath>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"
#include "content/places/beyond.h"
#include "content/places/details.h"
#include "content/places/streetThings.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// Builds the park's map as bytes: makePark() adds the common models, then calls one function for
// each part, and sets gates, arrivals, bus stop and seats last. Those functions share the
// constants below, the table of ducks and the map's one shape, whose placement has to be reset
// after use because others paint in map coordinates. Ground is a stack of flat discs and paths
// told apart by height. What is put by a model's name relies on makePark() or the function itself
// having added a model of that name.
const Color kSand{0.96f, 0.88f, 0.72f, 1}, kSandEdge{0.86f, 0.75f, 0.58f, 1}, kGrass{0.56f, 0.8f, 0.45f, 1};

// All gates lie in one row, with the road behind them: whoever comes from there looks back at it.
constexpr float kGates = -318, kCross = -262, kArrivals = -250;
// All share kGates as their z, so moving the row means changing that one number; the crossway and
// the arrivals have their own constants and must follow it.
constexpr Vec2 kWedding{-175, kGates}, kCity{0, kGates}, kArena{175, kGates}, kBeach{350, kGates};
// What their gates lead to: no sign hangs before a door.
constexpr Vec2 kChapel{-257, -575}, kFarArena{215, -530}, kArenaDoor{243, -456};
// pond() repeats this position as plain numbers in its XML and gives the lotus leaves in map
// coordinates, so those have to move along with it.
constexpr Vec2 kPond{-190, -150};
// The loops over this list give each gate its way, its crossing and a pool of light. The openings
// in hedges() and the gates themselves in makePark() are written out one by one, so a new gate
// needs those, too.
constexpr Vec2 kAllGates[]{kWedding, kCity, kArena, kBeach};

// Heights decide what covers what: lawn at 0, the pavement at about 0.1, the ways to the doors at
// 0.12, the fountain's rings from 0.16 to 0.28, and the crossings on top at 0.42.
void paths(Grounds& park) {
  constexpr float kFront = 340;  // beyond the bushes, and out of the picture
  park.disc({0, 0}, 1400, kGrass, 0, Cover::Lawn);
  park.daisies({370, 310});
  park.daisies({430, 80}, {40, 390});  // before it
  // Ways that meet share a point, such as (-230, 10), where the path along the west leaves the
  // loop; move such a point in every list that has it.
  std::vector<std::vector<Vec2>> ways{
      {{0, kFront}, {0, 180}, {0, 60}},
      {{0, -60}, {20, -160}, {0, kCross}},
      {{60, 0}, {180, 20}, {290, -20}, {340, -120}, {350, kCross}},
      {{-60, 0}, {-140, 30}, {-230, 10}, {-290, 90}, {-210, 190}, {-80, 200}, {0, 170}},
      {{-230, 10}, {-300, -60}, {-310, -180}, {-330, -290}},
      {{120, 10}, {170, 90}, {210, 150}},
      {{130, 10}, {170, -70}, {215, -120}},
      {{0, kCross}, {90, kCross - 10}, {175, kCross}, {260, kCross + 10}, {350, kCross}},
      {{0, kCross}, {-90, kCross - 10}, {-175, kCross}, {-250, kCross - 6}, {-330, -294}}};
  // Each goes from the crossway through its gate to z -342, 2 past kVerge, so that it overlaps the
  // piece that leads on to the kerb.
  for (const Vec2 gate : kAllGates) ways.push_back({{gate.x, kCross}, {gate.x, kGates - 24}});
  park.ways(ways, 44, kSand, {2.5f, kSandEdge}, Cover::Gravel);
  // 49 is the way's 44 with an edge of 2.5 on either side, the same as the ways above have.
  park.path({{0, kFront}, {0, 900}}, 49, kSandEdge, 0.1f);
  park.path({{0, kFront}, {0, 900}}, 44, kSand, 0.15f, Cover::Gravel);
  const Color pavement{0.93f, 0.89f, 0.84f, 1};
  // 4 longer at both ends and 8 wider than the slabs, so that a rim of 4 shows all around them.
  park.path({{-132, -474}, {102, -474}}, 104, kSandEdge, 0.08f);  // its kerb
  park.path({{-128, -474}, {98, -474}}, 96, pavement, 0.1f, Cover::Slabs);
  constexpr float kKerb = -372, kFarKerb = -418, kVerge = -340;  // of the road, and the lawn before it
  for (const Vec2 gate : kAllGates) {
    for (const auto& [width, color, height, cover] :
         {std::tuple(49.f, kSandEdge, 0.38f, Cover::Plain), {44.f, kSand, 0.42f, Cover::Gravel}})
      park.path({{gate.x, kVerge}, {gate.x, kKerb}}, width, color, height, cover);
    // Five stripes at -18, -9, 0, 9 and 18, each 5 wide, together 41 and so within the 44 of the
    // way. They stop 5 short of the near kerb and 3 short of the far one.
    for (float x = -18; x <= 18; x += 9)
      park.path({{gate.x + x, kKerb - 5}, {gate.x + x, kFarKerb + 3}}, 5, kWhite, 0.42f);
    // A way to a door starts at -395, the middle between both kerbs. For the city and the beach it
    // runs straight on; the other two replace it with a bent one but keep this first point.
    std::vector<Vec2> on{{gate.x, -395}, {gate.x, gate == kBeach ? -545.f : -516.f}};
    if (gate == kWedding)
      on = {on.front(), {gate.x, -434}, {-215, -452}, {-246, -486}, kChapel + Vec2(0, 36)};
    // The list is complete before it is assigned, so reading on.front() inside it is still the old
    // start.
    if (gate == kArena) on = {on.front(), {gate.x, -436}, {kArenaDoor.x, -440}, kArenaDoor};
    park.path(on, 34, gate == kCity ? pavement : kSand, 0.12f);
  }
  // Four discs, each smaller and 0.04 higher than the last, leave a rim of 3 and, further in, a
  // coloured ring 4 wide.
  park.disc({0, 0}, 86, kSandEdge, 0.16f);
  park.disc({0, 0}, 83, kSand, 0.2f, Cover::Gravel);
  park.disc({0, 0}, 58, {0.99f, 0.8f, 0.66f, 1}, 0.24f);
  park.disc({0, 0}, 54, kSand, 0.28f, Cover::Gravel);
}

void fountain(Grounds& park) {
  Sculptor it;
  // The profile starts at the inner edge of the rim, radius 22 at height 6.4, and goes down
  // outside to just below the ground. The inner wall ends at that same point, so the basin closes
  // without a gap.
  it.paint(kWhite).lathe({{22, 6.4f}, {24, 6.4f}, {24.6f, 5}, {24, 0}, {24, -1}}, 32);
  it.lathe({{21.8f, 0.5f}, {22, 6.4f}}, 32);
  it.paint(kCream).lathe(
      {{0, 21.6f}, {2, 21}, {2.4f, 15}, {9, 16.4f}, {10, 17.4f}, {9.6f, 15.6f}, {3, 12}, {3, 4}, {5, 2}}, 20);
  park.block({0, 0}, 26);
  // The water's width of 44 is twice the basin's inner radius of 22; change both together.
  park.put(
      it.finish(), {},
      R"(<MeshRenderer name="water" mesh="sphere" position="0 3.6 0" scale="44 3 44"><material shader="Water" color="#6fd0eee0"/></MeshRenderer>
    <MeshRenderer name="curtain" mesh="sphere" position="0 8.5 0" scale="21 17 21" shadows="false"><material shader="Water" texture="Data/water/streaks" color="#c4efffb0" tiling="4 2"/><UVSea isFountain="true"/></MeshRenderer>
    <Particles name="jet" position="0 21 0" rate="50" lifetime="1.4" speed="22 28" size="1.6 3" angle="16" extent="0.5"
               gravity="4" color="#d9f4ff" colors="#ffffff, #ffffff, #ffffff00"/>)");
  for (int i = 0; i < 4; ++i) {
    // The seats stand on the diagonals, at 45, 135, 225 and 315 degrees, and are turned by 180 so
    // that they look inwards.
    const float yaw = 45 + 90 * float(i), a = glm::radians(yaw);
    park.seatForTwo(68.f * Vec2(std::sin(a), std::cos(a)), yaw + 180);
  }
}

// Read twice: pondWater() draws rings around these places and stories() sets the ducks there, so a
// change here moves both.
struct Duck {
  Vec2 at;  // from the pond's middle
  float size;
};
constexpr Duck kDucks[]{{{14, -54}, 1.2f}, {{-6, -58}, 0.6f}, {{-16, -50}, 0.6f}, {{-25, -56}, 0.6f}};

// Bright at its bank, and deep in the middle, with rings around the ducks and light on small waves.
MeshPtr pondWater() {
  constexpr float kRadius = 80;
  auto mesh = std::make_shared<Mesh>();
  // Appends a flat band between two ellipses with the same centre, fading from one colour to the
  // other. An inner radius of zero fills it: all inner points then coincide, and one of the two
  // triangles in each step has no area.
  const auto ring = [&](Vec3 middle, Vec2 outer, Vec2 inner, Color outside, Color inside, int around) {
    const auto first = uint32_t(mesh->positions.size()), end = first + 2 * uint32_t(around);
    for (uint32_t i = first; i < end; i += 2) {
      // The index goes up by 2 for each step around, so pi is enough for a full turn: with 48
      // steps the last has 94 / 48 * pi, just short of 2 pi.
      const float a = float(i - first) / float(around) * glm::pi<float>();
      for (const auto& [radii, color] : {std::pair(outer, outside), {inner, inside}}) {
        mesh->positions.push_back(middle + Vec3(std::sin(a) * radii.x, 0, std::cos(a) * radii.y));
        mesh->colors.push_back(color);
      }
      // The last step joins up with the ring's first pair instead of adding it again. Outer points
      // have the even places within a ring and inner ones the odd, so the first ring starts with
      // 1, 0, 2 and 1, 2, 3. This order makes the triangles face upwards.
      const uint32_t next = i + 2 < end ? i + 2 : first;
      mesh->indices.insert(mesh->indices.end(), {i + 1, i, next, i + 1, next, next + 1});
    }
  };
  const Color bank{0.74f, 0.94f, 0.95f, 1}, shallow{0.46f, 0.84f, 0.93f, 1}, deep{0.25f, 0.64f, 0.86f, 1},
      light{0.8f, 0.96f, 1, 1};
  // The bands share their radii, 80, 77, 44 and 0, so they fit together without gaps or overlap.
  ring({}, Vec2(kRadius), Vec2(kRadius - 3), bank, bank, 48);
  ring({}, Vec2(kRadius - 3), Vec2(kRadius * 0.55f), shallow, deep, 48);
  ring({}, Vec2(kRadius * 0.55f), Vec2(0), deep, deep, 48);
  // Two rings for each duck, flattened to 0.8 in z and scaled with its size: a duck of 0.6 has its
  // inner ring 4.2 by 3.36 outside and 3.72 by 2.88 inside. They lie 0.2 above the water, or they
  // would flicker with it.
  for (const Duck& duck : kDucks)
    for (const float out : {7.f, 10.f})
      ring({duck.at.x, 0.2f, duck.at.y}, duck.size * Vec2(out, out * 0.8f),
           duck.size * Vec2(out - 0.8f, out * 0.8f - 0.8f), light, light, 28);
  for (const auto& [x, z, half] : {std::tuple(42.f, -28.f, 9.f),
                                   {34.f, -24.f, 6.f},
                                   {-38.f, -22.f, 10.f},
                                   {-30.f, -18.f, 5.f},
                                   {-46.f, 18.f, 8.f},
                                   {22.f, 2.f, 6.f},
                                   {44.f, 22.f, 10.f},
                                   {36.f, 26.f, 5.f},
                                   {-10.f, 52.f, 9.f},
                                   {-19.f, 56.f, 5.f}})
    ring({x, 0.2f, z}, {half, 0.7f}, Vec2(0), light, light, 8);
  // Has to come after the last ring, since normals, uvs and the one part are sized by what has
  // been collected.
  mesh->normals.assign(mesh->positions.size(), kUp);
  mesh->uvs.assign(mesh->positions.size(), Vec2(0));
  mesh->parts = {{0, uint32_t(mesh->indices.size())}};
  return mesh;
}

void pond(Grounds& park) {
  const Vec2 middle = kPond;
  // The sand reaches 4 beyond the water's radius of 80, and the blocked circle of 82 ends between
  // the two.
  park.disc(middle, 84, kSandEdge, 0.2f);
  park.block(middle, 82);
  park.addModel("pond", pondWater());
  park.add(
      R"(<Model file="pond" node="mesh" name="pond" position="-190 0.3 -150" layer="Water" shadows="false"><material shader="Sea"/></Model>)");
  for (const Vec2 leaf : {Vec2(-232, -112), Vec2(-160, -100), Vec2(-136, -170), Vec2(-206, -150)}) {
    park.shape.at({leaf.x, 1.2f, leaf.y}).paint(kLeaf).ball({}, {6, 0.4f, 6}, 12);
    // Seven flattened petals, tilted by 38 degrees and turned by 51.4 each, come to a full circle.
    for (int i = 0; i < 7; ++i)  // a lotus, and a light in it
      park.shape.at({leaf.x, 1.4f, leaf.y}, {38, 51.4f * float(i), 0}, {1, 1, 0.5f})
          .paint(i % 2 ? kCoral : Color{1, 0.72f, 0.76f, 1})
          .lathe({{0, 4.6f}, {1.5f, 2.4f}, {0.5f, 0}}, 4);
    // The light goes into the flower's middle; the last at() then resets the shape for the next
    // leaf and the stones.
    park.shape.at({leaf.x, 1.2f, leaf.y})
        .paint(shining({1, 0.93f, 0.7f, 1}))
        .ball({0, 1.8f, 0}, Vec3(1), 7)
        .at();
    park.light(leaf, 44, {1, 0.74f, 0.4f, 1});
  }
  // Sixteen stones at 83 from the middle hide the seam between water and sand. The sine of five
  // times the angle varies their width between 4 and 8.
  for (int i = 0; i < 16; ++i) {
    const float a = float(i) * 0.393f;
    park.shape.paint(details::glowing(kStone))
        .ball({middle.x + std::sin(a) * 83, 0.8f, middle.y + std::cos(a) * 83},
              {6 + 2 * std::sin(a * 5), 2.6f, 5}, 8);
  }
}

void playground(Grounds& park) {
  const Vec2 at{262, -150};
  // Both edges lie at 0.16, below both sands at 0.2, so where the circles overlap no edge is drawn
  // across the sand.
  for (const auto& [middle, radius] : {std::pair(at, 59.f), {{228, -202}, 26}}) {  // with a bay for castles
    park.disc(middle, radius + 3, kSandEdge, 0.16f);
    park.disc(middle, radius, {0.99f, 0.93f, 0.74f, 1}, 0.2f, Cover::Sand);
  }
  // The slide is modelled around the tower's foot with the chute towards +z, and only turned when
  // it is put into the park.
  Sculptor it;
  constexpr float kYaw = 20;
  const Vec2 tower = at + Vec2(-12, -18);  // beside the swing
  for (float x : {-7.f, 7.f})
    for (float z : {-7.f, 7.f}) it.paint(kSun).limb({{x, 0, z, 1}, {x, 44, z, 1}}, 1, 7);
  it.paint(kSky).box({0, 24, 0}, {8.5f, 1, 8.5f}, 0.9f);
  it.paint(kCoral).lathe({{0, 57}, {1.5f, 55}, {13, 44}, {12, 43}, {0, 45}}, 4 * 4);
  it.paint(kCoral).limb(
      {{0, 25, 9, 5.4f}, {0, 20, 18, 5.4f}, {0, 8, 32, 5.4f}, {0, 3.4f, 42, 5.4f}, {0, 3, 50, 5.2f}}, 0.32f,
      12);
  // Four rungs, at 4, 9, 14 and 19. The lower ones stand further out, at z -15 against -11.25 for
  // the highest, so the ladder leans on the tower.
  for (float y = 4; y < 24; y += 5)
    it.paint(kWhite).limb({{-5, y, -10 - (24 - y) * 0.25f, 0.7f}, {5, y, -10 - (24 - y) * 0.25f, 0.7f}}, 1,
                          6);
  park.addModel("slide", it.finish());
  park.put("slide", tower, 0, kYaw);
  // The model's +z after a turn by kYaw, here about (0.34, 0.94); the blocked circles follow the
  // chute only as long as both use the same yaw.
  const Vec2 down{std::sin(glm::radians(kYaw)), std::cos(glm::radians(kYaw))};
  // The circles are 12 apart and at least 8 in radius, so they overlap and nobody slips between
  // them. The wide one of 16 is for the tower.
  for (const float way : {0.f, 12.f, 24.f, 36.f, 48.f})
    park.block(tower + down * way, way > 0 ? 8 : 16);  // slide
}

// Hedges close the park, but for its gates and the bus.
void hedges(Grounds& park) {
  constexpr float kOpen = 29;
  // Runs from west to east with 29 left free on both sides of each gate: the first hedge ends at
  // -204 and the next begins at -146.
  const float ends[][2]{{-352, kWedding.x - kOpen},
                        {kWedding.x + kOpen, kCity.x - kOpen},
                        {kCity.x + kOpen, kArena.x - kOpen},
                        {kArena.x + kOpen, kBeach.x - kOpen},
                        {kBeach.x + kOpen, 560}};
  for (const auto& [from, to] : ends) {
    details::hedge(park.shape, {from, kGates}, {to, kGates}, 14);
    park.shape.paint(details::kHedge);
    // A ball at either end rounds off the cut face beside the gate.
    for (const float end : {from + 2, to - 2}) park.shape.ball({end, 11, kGates}, {9, 10, 8}, 11);
  }
  constexpr float kPiece = 50;
  Sculptor it;
  details::hedge(it, {0, kPiece / 2}, {0, -kPiece / 2}, 10);
  it.paint(details::kHedge);
  for (const float end : {-kPiece / 2, kPiece / 2}) it.ball({0, 6, end}, {7, 7, 7}, 9);
  park.addModel("hedge", it.finish());
  // Six pieces of 50 centred from 155 down to -95 cover z 180 to -120, the same stretch that the
  // first box below blocks. Change the number of pieces and the box together.
  for (int i = 0; i < 6; ++i) park.put("hedge", {-351, 155 - kPiece * float(i)}, 0);  // along the bus's road
  park.blockBox({-356, -120}, {-346, 180});
  // One box for the whole row, with no openings at the gates; it ends at -313, so the arrivals at
  // kArrivals lie clear of it.
  park.blockBox({-352, -400}, {420, kGates + 5});
  park.blockBox({-420, 285}, {420, 400});  // before the bushes
}

void greenery(Grounds& park) {
  constexpr float kBestSide = 262;  // from where one sees all of a crown's balls
  // The sine of x turns each tree up to 20 degrees from the best side, so that they differ and yet
  // come out the same in every build.
  for (const auto& [model, x, z, size] : {std::tuple("tree2", 125.f, 112.f, 1.f),
                                          {"tree", -92.f, -296.f, 1.f},  // between the gates
                                          {"tree2", 92.f, -300.f, 0.86f},
                                          {"tree", 262.f, -298.f, 1.f},
                                          {"tree2", 492.f, -300.f, 1.f},
                                          {"tree2", -75.f, -125.f, 1.f},
                                          {"tree", -340.f, 210.f, 1.f},
                                          {"pine", 424.f, -60.f, 1.f},
                                          {"tree", 380.f, -40.f, 1.f},
                                          {"tree2", 384.f, 70.f, 1.f},
                                          {"tree2", 322.f, 128.f, 1.f},
                                          {"tree", 372.f, 180.f, 1.f},
                                          {"blossom", 160.f, 235.f, 1.f},
                                          {"blossom", -60.f, 265.f, 1.f},
                                          {"blossom", 275.f, 215.f, 1.f}})
    park.put(model, {x, z}, 9, kBestSide + 20 * std::sin(x), size);
  for (const auto& [x, z] : {std::pair(30.f, 178.f),
                             {-104.f, -52.f},
                             {-40.f, 235.f},
                             {-62.f, -150.f},
                             {190.f, 50.f},
                             {300.f, -64.f}})
    park.lamp({x, z});
  // Of the 24 steps only x -12 and 14.5 fall within 36 of the middle and are left out, which opens
  // a gap for the path. Sines with different factors vary place and size without random numbers.
  for (int i = 2; i < 26; ++i)  // the path runs on between them
    if (const float x = -330 + float(i) * 26.5f; std::abs(x) > 36)
      park.put("bush", {x, 312 + 5 * std::sin(float(i) * 2.3f)}, 0, float(i * 70),
               1 + 0.24f * std::sin(float(i) * 3.7f));
}

void flowers(Grounds& park) {
  const char* const colors[] = {"red", "yellow", "violet"};
  // Seven steps of 0.9 radians are 6.3, nearly a full turn, so every seventh flower lies almost in
  // line with the first. That gives the garden its kArms arms.
  const auto inSpiral = [](int i) {  // a garden inside the western loop
    const float a = float(i) * 0.9f, way = 10 + float(i) * 0.95f;
    return Vec2(-156, 112) + Vec2(std::sin(a), std::cos(a)) * way;
  };
  constexpr int kArms = 7;
  // An arm's row goes through its first flower, its fourth and its last. 54 flowers are seven
  // rounds and five more, so the first five arms have one more: arm 0 ends at flower 49, arm 6 at
  // 48.
  for (int i = 0; i < kArms; ++i)
    details::row(park, {inSpiral(i), inSpiral(i + 3 * kArms), inSpiral(i + 6 * kArms + (i < 5 ? kArms : 0))});
  // Three flowers in succession share a colour, then the next takes over.
  for (int i = 0; i < 54; ++i) park.put(colors[i / 3 % 3], inSpiral(i), 0, float(i * 50));
  park.block({-156, 112}, 52);
  for (const float x : {-33.f, 45.f}) {  // along the way from the city
    // The row starts 3 before the first flower and ends 2 after the last, so none stands at its
    // very end.
    details::row(park, {{x - 0.4f, -211}, {x + 6, -170}});
    for (int i = 0; i < 5; ++i)
      park.put(colors[(i + 2) % 3], {x + float(i) * 1.4f, -208 + 9 * float(i)}, 4, float(i * 40));
  }
  constexpr Vec2 kPaw{136, -195};  // of a pet: a ball and four toes
  details::bed(park, kPaw, {{"violet", 9}});
  for (const Vec2 toe : {Vec2(-29, -9), Vec2(-11.5f, -30), Vec2(11.5f, -30), Vec2(29, -9)})
    details::bed(park, kPaw + toe, {{"red", 2}});
  details::bed(park, {300, -210}, {{"yellow", 3}, {"red", 6}});  // before who comes from the beach
  details::bed(park, {-322, 152}, {{"red", 4}, {"yellow", 9}});
  details::bed(park, {-326, 16}, {{"yellow", 3}, {"red", 5}});
  details::bed(park, {-218, 42}, {{"yellow", 4}, {"red", 6}, {"violet", 9}});  // where one comes from the bus
}

// What people and animals have left or found there.
void stories(Grounds& park) {
  park.addModel("cat", details::cat({0.6f, 0.6f, 0.7f, 1}));
  park.addModel("duck", details::duck());
  park.addModel("ball", details::ball(kSky, kWhite));
  park.addModel("suitcase", details::suitcase(kCoral));
  park.addModel("sandcastle", details::sandcastle());
  park.addModel("towel", details::towel(kSky));
  park.addModel("lantern", details::lantern());
  park.addModel("balloonCart", details::balloonCart());
  park.addModel("birdBath", details::birdBath());
  park.addModel("rowingBoat", details::rowingBoat());
  park.put("balloonCart", {66, -228}, 9, 10);
  park.put("rowingBoat", {-237, -168}, 0, 56);
  // One position for both, so that the bath stands in the middle of its flowers.
  constexpr Vec2 kBirds{-319, -60};
  details::bed(park, kBirds, {{"yellow", 9}, {"violet", 14}});
  park.put("birdBath", kBirds, 12);
  // These use the lantern model added above in place of the usual lamp.
  for (const Vec2 lit : {Vec2(-338, -20), Vec2(-214, -56), Vec2(-120, -222), Vec2(-80, -236), Vec2(246, -217),
                         Vec2(412, -252), Vec2(-246, -290), Vec2(49, -291), Vec2(226, -296), Vec2(300, -296)})
    park.lamp(lit, "lantern", 80);
  park.light({420, -290}, 110, {1, 0.74f, 0.4f, 1});
  park.light({56, -240}, 80, {1, 0.74f, 0.4f, 1});
  for (const Vec2 gate : {kCity, kBeach}) park.light({gate.x, -206}, 100, {1, 0.74f, 0.4f, 1});
  for (const Vec2 gate : kAllGates) park.pool({gate.x, -394}, {40, 26});  // where one crosses the road
  park.light({150, -196}, 90, {1, 0.74f, 0.4f, 1});
  park.put("cat", {-54, -218}, 5, 40);
  park.put("suitcase", {-318, -240}, 6, 15);
  park.put("sandcastle", {224, -212}, 10, 200);
  park.put("towel", {396, -212}, 0, 30);
  park.put("ball", {388, -236}, 4, 20);
  park.addModel("bicycle", details::bicycle(kMint));
  park.put("bicycle", {408, -298}, 9, 8, 0.85f);
  // The same offsets from kPond as in pondWater(), or the ducks would leave their rings behind.
  for (const Duck& duck : kDucks) park.put("duck", kPond + duck.at, 0, 80, duck.size);  // in a row
  park.light(kPond + kDucks[1].at, 70, {1, 0.74f, 0.4f, 1});
}

// Nobody walks there.
void beyondTheGates(Grounds& park) {
  beyond::country(park, -135, -45);     // selfies look there
  beyond::hills(park, -1120, 9, 0.6f);  // the sky shows above them
  // The places here are tied to the ways in paths(): the one to the chapel ends 36 before kChapel,
  // the one to the arena at kArenaDoor, not at kFarArena. Shift them together.
  beyond::shops(park, {-40, -553});
  beyond::arena(park, kFarArena);
  beyond::chapel(park, kChapel, 0.78f);
  for (const Vec2 bush : {Vec2(-292, -462), Vec2(-304, -466), Vec2(-330, -458),  // beside the chapel
                          Vec2(163, -466), Vec2(177, -466)})                     // before the arena
    park.put("bush", bush, 0, bush.x, 0.9f);
  beyond::sea(park, {416, -600});
  for (const float z : {-516.f, -501.f, -486.f})
    park.put("bush", {-136, z}, 0, z);  // where the pavement ends
  beyond::wood(park, {{{-680, -470}, {-460, -480}, 6},
                      {{-345, -660}, {-275, -660}, 2},
                      {{-480, -280}, {-490, 240}, 8},
                      {{450, -216}, {460, 240}, 7}});
}

void picnic(Grounds& park) {
  auto& it = park.shape;
  // Everything up to the next at() is in the blanket's own coordinates, so basket, fruit and plate
  // turn with it. Its x serves as the yaw, too: 215 and 255 degrees.
  for (const auto& [x, z, color] : {std::tuple(215.f, 165.f, kCoral), {255.f, 195.f, kSky}}) {
    it.at({x, 0, z}, {0, x, 0}).paint(color).box({0, 0.4f, 0}, {15, 0.3f, 12}, 0.2f);
    // The stripes sit slightly higher than the cloth and reach 0.2 over its border, so they are
    // seen on top and at the sides.
    it.paint(kWhite).box({0, 0.55f, 0}, {15.2f, 0.25f, 2}, 0.2f).box({0, 0.55f, 0}, {2, 0.25f, 12.2f}, 0.2f);
    it.paint(kWood)
        .box({8, 3, -5}, {3.6f, 2.2f, 2.8f}, 1)
        .paint(kLightWood)
        .box({8, 5.4f, -5}, {3.9f, 0.5f, 3.1f}, 0.4f, 1);
    it.limb({{4.8f, 5, -5, 0.4f}, {5.4f, 8.6f, -5, 0.4f}, {10.6f, 8.6f, -5, 0.4f}, {11.2f, 5, -5, 0.4f}}, 1,
            5);
    it.paint(kCoral).ball({-7, 1.6f, 4}, Vec3(1.4f), 8).ball({-9.4f, 1.6f, 2}, Vec3(1.4f), 8);
    it.paint(kSun).lathe({{0, 1.4f}, {2.6f, 1.4f}, {2, 0.7f}}, 12);
  }
  // Without this, whatever is painted into the shared shape afterwards, such as the hedges, would
  // land on the second blanket.
  it.at();
}

Bytes makePark() {
  Grounds park(maps::kPark, {832, 784});
  park.hasDays = true;
  park.moon.y = 0.2f;  // out of sight
  park.addModel("tree", things::tree({0.42f, 0.72f, 0.4f, 1}, 62));
  park.addModel("tree2", things::tree({0.52f, 0.77f, 0.36f, 1}, 68));
  park.addModel("blossom", things::tree(details::glowing({1, 0.72f, 0.8f, 1}), 56));
  park.addModel("pine", things::pine({0.3f, 0.6f, 0.45f, 1}));
  park.addModel("bush", things::bush({0.45f, 0.72f, 0.4f, 1}, {1, 0.95f, 0.95f, 1}));
  park.addModel("bench", things::bench(kWood));
  park.addModel("lamp", things::lamp());
  // The three names are also written out in flowers() and stories(), so renaming one means
  // changing it there as well.
  park.addModel("red", details::tulips(kCoral));
  park.addModel("yellow", details::tulips({1, 0.9f, 0.55f, 1}));
  park.addModel("violet", details::tulips(kLilac));
  park.addModel("cityGate", things::gate(kSky, Emblem::Shops));
  park.addModel("beachGate", things::gate(kSun, Emblem::Parasol));
  park.addModel("arenaGate", things::gate(kMint, Emblem::Paw));
  park.addModel("weddingGate", things::gate({1, 0.72f, 0.8f, 1}, Emblem::Rings));
  paths(park);
  fountain(park);
  pond(park);
  playground(park);
  picnic(park);
  greenery(park);
  flowers(park);
  stories(park);
  details::hopscotch(park, {kBeach.x, -229}, 180);
  hedges(park);
  beyondTheGates(park);
  // Gives the gate and the place to arrive one name and one x, so that the two always match. One
  // arrives 68 before the gate, just inside the crossway.
  const auto gate = [&](const char* model, const char* name, Vec2 at) {
    park.gate(model, name, at, 0);
    park.arrival(name, {at.x, kArrivals});
  };
  gate("cityGate", "mapsv11", kCity);
  gate("beachGate", "beach", kBeach);
  gate("arenaGate", "petArena", kArena);
  gate("weddingGate", "wedding1", kWedding);
  // By no way in particular one comes to the pond: the first place of this name counts.
  park.add(R"(<Object name="posJoin" position="-254 0 110"/>)");
  park.busRoad({0, -384}, true);
  park.busStop({-366, -170}, {66, -16});
  park.zoneSign({-110, 54}, 0);
  park.seatForTwo({-108, -30}, 12);
  park.seatForTwo({-147, -18}, 0);
  return park.write();
}

// Hands makePark over by the name of the file it makes, without calling it here.
const Adds park([](Workshop& shop) { shop.addBuiltIn("Data/Android/ImgMap13.bytes", makePark); });

}  // namespace
}  // namespace content
