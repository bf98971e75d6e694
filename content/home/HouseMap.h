#pragma once
#include <map>
#include <string>
#include <vector>

#include "content/AssetPack.h"
#include "content/home/HousePlan.h"
#include "engine/modelling/Sculptor.h"
#include "engine/resources/Model.h"

namespace content {

// One map of a house in the making, after its plan.
class HouseMap {
 public:
  HouseMap(AssetPack& pack, const AreaPlan& plan, bool isNight) : plan(plan), isNight(isNight), pack_(pack) {}

  const AreaPlan& plan;
  const bool isNight;

  // Where something stands, seen from the middle of its own front, which looks along its +z.
  struct Place {
    engine::Vec3 at{0};
    float yaw = 0;
  };
  // Along a side of the plan or between two rooms, as seen by somebody in the room.
  struct Wall {
    int room;
    Place place;
    float wide;
    bool isOuter;
  };
  std::vector<Wall> walls() const;

  // Neighbouring cells of the same letter. Those at an edge of the plan stand at that wall.
  struct Group {
    char letter;
    Place place;  // the middle of its foot, at the wall if there is one
    engine::Vec2 size;
  };
  std::vector<Group> groups(std::string_view letters) const;

  // The object below the map, and the one below that, where all goes that is added from here on.
  HouseMap& in(const std::string& group = {}, const std::string& part = {}) {
    return target_ = &groups_[group][part], *this;
  }
  void add(const std::string& xml) { *target_ += xml + '\n'; }

  struct Look {
    std::string shader = "Mirel/DefaultNoLight", texture = {};
    bool hides = false;     // when it stands between the viewer and the own character
    bool givesWay = false;  // there it lets him shine through
    bool shadows = false;
    bool isOutdoors = false;  // darker at night
  };
  // From here on the night darkens what takes light, also what comes there later.
  void addNightAir();
  void addLamp(engine::Vec3 at) { lamps_.push_back(at); }  // at night, on what is added after it
  void block(engine::Vec3 at) { blocked_.push_back(at); }  // nobody walks through what stands there
  void add(const std::string& name, engine::MeshPtr mesh, const Place& place, const Look& look);
  void add(const std::string& name, engine::MeshPtr mesh, const Place& place) { add(name, mesh, place, {}); }
  void addPicture(const std::string& name, const engine::Image& picture) { pack_.add(picture, name); }

  // A way to another map, and how far before it one arrives. What one sees of it is put up with it, and leads
  // there when it is tapped. `more` lies below it, at its place.
  void addWay(const Group& way, const std::string& name, float arrival, engine::MeshPtr thing,
              const Look& look, const std::string& more = {});
  // `where` it stands in the template: it may lie in another object, which is at its place.
  std::string seen(const std::string& name, engine::MeshPtr mesh, const Place& place, const Look& look,
                   const std::string& where);
  static constexpr const char* kNotTapped = R"( layer="0")";

  void write();

  static std::string words(const Place& place);

 private:
  void addLamplight();
  void lightByLamps(engine::Mesh& mesh, const Place& place) const;

  AssetPack& pack_;
  engine::Model model_;
  std::map<std::string, std::map<std::string, std::string>> groups_;
  bool hasNightAir_ = false;
  std::vector<engine::Vec3> lamps_, blocked_;
  std::string* target_ = &groups_[""][""];
};

// What lies around the walls of a room and around a garden.
void makeRooms(HouseMap& map, int house, int area);
void makeYard(HouseMap& map, int house);
// Bushes and trees nearby, but where the house stands.
inline constexpr engine::Color kNight{0.43f, 0.5f, 0.74f, 1};  // what it leaves of a colour
void darken(engine::Mesh& mesh);                               // as the night does
void plantAround(HouseMap& map, engine::Vec2 houseFrom = {}, engine::Vec2 houseTo = {});

}  // namespace content
