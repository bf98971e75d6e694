// What one sees where people stop.
#include <set>

#include "client/base/layers.h"
#include "client/base/maps.h"
#include "client/world/ChairObj.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "content/places/driveway.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Drawing.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Quality.h"
#include "engine/render/gl.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

struct Views : Play {
  Views() { create("Lan"); }

  struct Stop {
    std::string name;
    Vec3 place;
  };

  // Seats, people of the place, things to use, where ways in lead to, and the road, on which cars wait.
  static std::vector<Stop> stops(int room) {
    std::vector<Stop> all;
    for (const auto& [id, chair] : Load::gI().listChairs)
      all.push_back({"seat " + std::to_string(id), chair->getPosSit(0)});
    for (const Mirel* const each : Load::gI().everybody()) all.push_back({each->name, each->GetPosition()});
    for (auto& top : scene().top())
      top->visit([&](Object& each) {
        if (each.active() && (each.name == "posJoin" || each.name == "posJ"))
          all.push_back({"before " + each.parent()->name, each.position()});
      });
    constexpr int kEvery = 16;
    for (int x = -288; room == maps::kStreet && x < 304; x += kEvery)
      for (int z = 0; z < 160; z += kEvery)
        if (content::isDriveway({x, z})) all.push_back({"the road", middle(room) + Vec3(x, 0, z)});
    return all;
  }
  static Vec3 middle(int room) { return {maps::of(room).at.x, 0, maps::of(room).at.y}; }

  // All that is seen of the place stops rays, as it is drawn; or only what never turns see-through.
  static constexpr int kSeen = 27;
  static void makeSolid(bool isTallToo = true) {
    std::vector<MeshRenderer*> all;
    Load::gI().mapObject->visit([&](Object& each) {
      auto* const look = each.get<MeshRenderer>();
      const bool isLight = each.name == "far_view",  // one sees people through its beams
          isTall = each.parent() && (each.parent()->name == "cay" || each.parent()->layer == layers::Thing);
      if (look && look->mesh() && look->enabled() && each.active() && !isLight && (isTallToo || !isTall))
        all.push_back(look);
    });
    for (MeshRenderer* const each : all)
      Object::make(each->object().name, &each->object(), kSeen).add<MeshCollider>(each->mesh());
  }

  // What the camera sees there first of somebody's face and body, or in place of them.
  static std::string hidden(int room, Vec3 place) {
    constexpr float kHead = 25, kBefore = 16, kWide = 12;  // what is nearer to him belongs to his seat
    const Vec3 eye = place + kUp * kHead + maps::of(room).view;
    for (const float high : {13.f, 22.f})
      for (const float side : {-kWide, 0.f, kWide}) {
        const Vec3 way = place + Vec3(side, high, 0) - eye;
        if (const auto hit = rayCast({eye, normalized(way)}, glm::length(way) - kBefore, 1u << kSeen))
          return hit->object->name;
      }
    return "";
  }

  // Wherever one can walk to from there.
  static std::vector<Vec3> walks(Vec3 from) {
    constexpr float kStep = 12;
    std::set<std::pair<int, int>> seen{{0, 0}};
    std::vector<Vec3> all{from};
    for (size_t i = 0; i < all.size(); ++i)
      for (const auto& [x, z] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}}) {
        const Vec3 to = all[i] + kStep * Vec3(x, 0, z);
        const Vec3 cell = glm::round((to - from) / kStep);
        if (MapPath::gI().GetType(to) <= MapPath::DO_BOI && seen.emplace(cell.x, cell.z).second)
          all.push_back(to);
      }
    return all;
  }

  // Nothing of his face and chest is seen there.
  static bool isLost(int room, Vec3 place) {
    constexpr float kHead = 25, kBefore = 8, kHalf = 4;
    const Vec3 eye = place + kUp * kHead + maps::of(room).view;
    for (const float high : {13.f, 22.f})
      for (const float side : {-kHalf, kHalf}) {
        const Vec3 way = place + Vec3(side, high, 0) - eye;
        if (!rayCast({eye, normalized(way)}, glm::length(way) - kBefore, 1u << kSeen)) return false;
      }
    return true;
  }

  // What somebody taps who stands before the other one, from his head down to his knees.
  static std::string tapped(int room, const Mirel& who) {
    constexpr float kFar = 1000, kHead = 25;
    constexpr Vec3 kBefore{0, 0, 34};
    const Vec3 eye = who.GetPosition() + kBefore + kUp * kHead + maps::of(room).view;
    std::string other;
    for (const float high : {20.f, 14.f, 8.f}) {
      const Ray ray{eye, normalized(who.GetPosition() + kUp * high - eye)};
      const auto hit = rayCast(ray, kFar, layerMask(layers::Thing, layers::Ground));
      if (hit && hit->object->isBelow(*who.gameObj)) return who.name;
      other = hit ? hit->object->name : "";
    }
    return other;
  }
};

TEST_F(Views, noTreeLampOrSignStandsBeforeThoseWhoStop) {
  for (const int room : {maps::kPark, maps::kStreet, maps::kSquare, maps::kBeach, maps::kWeddingGarden,
                         maps::kTownHouses, maps::kPetArena, maps::kCafe}) {
    goTo(room);
    expect("step 100");
    makeSolid();
    const std::vector<Stop> all = stops(room);
    EXPECT_GT(all.size(), 3u);
    for (const Stop& each : all) {
      const Vec3 at = each.place - middle(room);
      EXPECT_EQ(hidden(room, each.place), "")
          << "map " << room << ", " << each.name << ", " << at.x << ' ' << at.z;
    }
    for (const Mirel* const each : Load::gI().everybody())
      if (each != Mirel::own()) {
        EXPECT_EQ(tapped(room, *each), each->name) << "map " << room;
      }
  }
}

// Whoever turns the view sees hills, woods or the sea there: no edge in the sky, and no lawn up to it.
TEST_F(Views, theWorldGoesOnBehindThoseWhoTurn) {
  struct Place {
    int room;
    float high, down;  // from where one looks, and how many degrees
  };
  for (const auto& [room, high, down] : {Place{maps::kBeach, 60, 2},
                                         {maps::kDollsGame, 60, 2},
                                         {maps::kTownHouses, 30, 0},
                                         {maps::kWeddingGarden, 30, 0}}) {
    goTo(room);
    makeSolid();
    for (int yaw = 0; yaw < 360; yaw += 10) {
      const Vec3 way = fromEuler({down, float(yaw), 0}) * kForward;
      EXPECT_TRUE(rayCast({middle(room) + kUp * high, way}, 4000, 1u << kSeen))
          << "map " << room << ", towards " << yaw;
    }
  }
}

TEST_F(Views, nothingHidesWhoWalksBy) {
  for (const int room : {maps::kPark, maps::kStreet, maps::kSquare, maps::kBeach, maps::kWeddingGarden,
                         maps::kTownHouses, maps::kPetArena, maps::kCafe}) {
    goTo(room);
    expect("step 100");
    makeSolid(false);
    const std::vector<Vec3> all = walks(Mirel::own()->GetPosition());
    EXPECT_GT(all.size(), 300u);
    std::string where;
    int lost = 0;
    for (const Vec3& each : all)
      if (isLost(room, each)) {
        const Vec3 at = each - middle(room);
        where += std::to_string(int(at.x)) + ' ' + std::to_string(int(at.z)) + ", ";
        ++lost;
      }
    EXPECT_EQ(lost, 0) << "map " << room << ": " << where;
  }
}

// Where the processor draws, windows leave out what is hidden.
TEST_F(Views, aWindowShowsAllThatOneSeesOnAWalk) {
  goTo(maps::kPark);
  window().resize(960, 540);
  window().useContext();
  quality().setLevel(1);  // without shadows, which come later there
  const auto draw = [](bool isWhole) {
    RenderTarget target(window().width(), window().height());
    target.use();
    drawing().draw(isWhole);
    return target.read().rgba;
  };
  Mirel& own = *Mirel::own();
  own.setPosition({686, 0, 100});
  expect("step 100");
  own.PrepairMove({698, 0, -80});  // behind trees, which let one shine through
  int frames = 0;
  for (expect("frame 10"); own.isWaitMove || own.isSettingOut(); expect("frame 10"), ++frames) {
    const auto whole = draw(true), seen = draw(false);
    int others = 0;
    for (size_t i = 0; i < whole.size(); ++i) others += std::abs(whole[i] - seen[i]) > 12;
    EXPECT_LT(others, 100) << own.GetPosition().z;
  }
  EXPECT_GT(frames, 20);
}

}  // namespace
