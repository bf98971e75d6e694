// A road through a valley in autumn: over a bridge, below it, and through a hill.
#include <cmath>

#include "content/home/Furniture.h"
#include "content/races/Track.h"
#include "content/races/scenery.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// Builds one course with its scenery and registers it. makeHills() lays out the line first,
// because the bridge, the tunnel and everything beside the road are placed by their way along it.
// addCourse() gets the function itself and calls it anew for the scene and for the picture, so it
// has to give the same track each time.
const Color kMeadow{0.74f, 0.8f, 0.44f, 1},
    kAutumn[] = {
        {0.95f, 0.56f, 0.3f, 1}, {0.98f, 0.76f, 0.34f, 1}, {0.86f, 0.4f, 0.32f, 1}, {0.62f, 0.72f, 0.36f, 1}};

MeshPtr windmill() {
  Sculptor it;
  it.paint(kWhite).lathe({{38, 170}, {58, 0}}, 9);
  it.paint(kCoral).lathe({{0, 226}, {46, 168}}, 9);
  for (int i = 0; i < 4; ++i) {  // the sails
    const float angle = 20 + 90 * float(i), a = glm::radians(angle);
    // A sail at angle 0 points straight up. The boxes are turned by -angle about z, which matches
    // the direction that sine and cosine give here; both have to change together.
    const Vec3 hub{0, 176, 50}, out{std::sin(a), std::cos(a), 0}, beside{out.y, -out.x, 0};
    it.at(hub + out * 80.f, {0, 0, -angle}, {5, 150, 4}).paint(kWood).add(*boxMesh());
    it.at(hub + out * 92.f + beside * 13.f, {0, 0, -angle}, {22, 116, 2}).paint(kCream).add(*boxMesh());
  }
  return it.at().finish();
}

MeshPtr hay() {
  Sculptor it;
  // A drum of radius 24 laid on its side with its axis 22 high, so it sinks 2 into the ground.
  it.at({0, 22, 0}, {0, 0, 90})
      .paint({0.95f, 0.8f, 0.45f, 1})
      .lathe({{0, 24}, {24, 24}, {24, 24}, {24, -24}, {24, -24}, {0, -24}}, 9);
  return it.at().finish();
}

Track makeHills() {
  // The two long diagonals cross at the middle, which makes a figure of eight. The last corner
  // lies on the straight from {1050, -1280} to {-1050, 1280}, as 100 * 1280 / 1050 is about 122,
  // so it adds no bend.
  const std::vector<Line::Corner> corners{{{-1050, 1280}, 900},  {{-2650, 1280}, 800}, {{-2650, -1280}, 800},
                                          {{-1050, -1280}, 900}, {{1050, 1280}, 900},  {{2650, 1280}, 800},
                                          {{2650, -1280}, 800},  {{1050, -1280}, 900}, {{-100, 122}, 900}};
  // Measured along this very line: whoever moves a corner has to find it again, and the ends of
  // the tunnel too. The rise goes from 5265 to 9465, and the bridge takes the 920 around its
  // middle.
  constexpr float kCrossing = 7365;  // where the road is above itself
  const Line line(corners, {{kCrossing - 2100, kCrossing + 2100, 156}});
  Track track(line, {.ground = kMeadow,
                     .road = {0.56f, 0.53f, 0.58f, 1},
                     .border = {0.95f, 0.62f, 0.3f, 1},
                     .kerb = kAutumn[0],
                     .around = kMeadow});
  track.sky(0.5f, 0.8f, "#ffead6");
  track.bridge({kCrossing - 460, kCrossing + 460});
  const MeshPtr fir = scenery::pine({0.4f, 0.58f, 0.36f, 1});
  scenery::addTunnel(track, {10950, 12050}, {0.7f, 0.72f, 0.4f, 1}, *fir);
  std::vector<MeshPtr> woods{fir, scenery::bush(kAutumn[1]), scenery::rock(kStone)};
  for (const Color& each : kAutumn) woods.push_back(scenery::tree(each));
  const float all = line.length();
  // A share of the length, so the windmills move along when the line gets longer or shorter.
  track.putBeside(*windmill(), 0.2f * all, 700, 1.5f);
  track.putBeside(*windmill(), 0.62f * all, 640, 1.5f);
  track.putBeside(*scenery::stand(22, kAutumn[0]), 60, -420);
  track.putBeside(*scenery::stand(22, kAutumn[1]), 60, 420);
  track.scatter(woods, 0, all, 190, {330, 620});
  track.scatter(woods, 0, all, 190, {-330, -620});
  track.scatter(woods, 0, all, 260, {700, 1300}, 1.6f);
  track.scatter({hay()}, 0, all, 700, {-320, -420});
  for (int i = 0; i < 9; ++i) {
    // 0.698 is 40 degrees, so nine mountains close the ring. Their colours skip the first of
    // kAutumn, since i % 3 + 1 is 1 to 3.
    const float a = float(i) * 0.698f;
    track.put(*scenery::mountain(kAutumn[i % 3 + 1], {0.93f, 0.9f, 0.86f, 1}),
              {std::sin(a) * 5200, -20, std::cos(a) * 4300}, float(i * 50), 1 + 0.2f * float(i % 3));
  }
  track.put(*scenery::airBalloon(kCoral, kCream), {-2000, 560, 2200}, 0, 1.6f);
  track.put(*scenery::airBalloon(kSun, kSky), {1700, 700, 0}, 0, 1.6f);
  return track;
}

const Adds hills([](Workshop& shop) { addCourse(shop, {1, 2, 812}, makeHills); });

}  // namespace
}  // namespace content
