// What people throw at each other.
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

void addSnowball(AssetPack& pack) {
  Sculptor ball;
  ball.paint(kWhite).ball(Vec3(0), Vec3(2.2f), 14);
  // The name must match the file that the template's Model asks for.
  pack.add(modelOf(ball.finish()), "ball");
  // xml() throws unless the number of {} equals the number of values, so another gap in this text
  // needs another argument after the id.
  pack.setTemplate(xml(R"(<Object name="{}">
    <FlyObjControl yStart="26" yMiddle="46" yEnd="20" vFly="36" vRotate="9 0 0" actionEndTo="183" timeDestroy="1.5"/>
    <Object name="objS"><Model file="ball" name="ball"/>
      <Particles name="trail" rate="40" lifetime="0.3 0.6" speed="1 3" size="0.5 1.1" angle="180" color="#ffffff" colors="#ffffff, #ffffff00"/></Object>
    <Object name="objM"/>
    <Object name="objE"><Particles name="burst" rate="0" loop="false" lifetime="0.5 0.9" speed="14 34" size="0.7 1.8" angle="180" gravity="4"
      colors="#ffffff, #ffffff, #ffffff00"><bursts time="0" min="30" max="40"/></Particles></Object></Object>)",
                       pack.id()));
}

void addBoomerang(AssetPack& pack) {
  Sculptor it;
  it.paint(kSun).limb({{0, 0, 0, 1.5f}, {5, 0, 3.4f, 1.2f}, {8.4f, 0, 7.6f, 0.7f}}, 0.35f, 9);
  // The second arm repeats the first with x negated. Both start at the origin with the same 1.5,
  // which joins them at the bend.
  it.limb({{0, 0, 0, 1.5f}, {-5, 0, 3.4f, 1.2f}, {-8.4f, 0, 7.6f, 0.7f}}, 0.35f, 9);
  // The coral patches sit on the outer stretch of each arm: at x = 6.4 its middle line has z = 3.4
  // + 4.2 * 1.4 / 3.4, about 5.1.
  it.paint(kCoral).ball({6.4f, 0.1f, 5}, {1.3f, 0.5f, 1.3f}, 9).ball({-6.4f, 0.1f, 5}, {1.3f, 0.5f, 1.3f}, 9);
  pack.add(modelOf(it.finish()), "boomerang");
  // Unlike the snowball it has settings for both ends of the flight, actionEndTo and
  // actionEndFrom, and no burst.
  pack.setTemplate(xml(R"(<Object name="{}">
    <FlyObjControl yStart="24" yMiddle="34" yEnd="24" vFly="22" IsBumeran="true" vRotate="0 21 0" actionEndTo="184" actionEndFrom="185"/>
    <Object name="objS"><Model file="boomerang" name="boomerang"/></Object></Object>)",
                       pack.id()));
}

const Adds things([](Workshop& shop) {
  shop.addPack(AssetKind::Scene, 981, addSnowball);
  shop.addPack(AssetKind::Scene, 982, addBoomerang);
});

}  // namespace
}  // namespace content
