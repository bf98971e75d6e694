/*
 * Furnishes a house map by commands and shows it with one tenant in it. open fills the catalogue
 * and cache first, because put looks furniture up there, then makes a Tenant that owns the placed
 * things and the person. Each command passes its numbers to that Tenant, except "cover", which
 * goes straight to the house's looks. Every frame the Tenant places the camera and hides the walls
 * that stand in its way.
 */
#include <map>

#include "client/app/scenes/DeveloperScene.h"
#include "client/app/scenes/builtAssets.h"
#include "client/app/scenes/people.h"
#include "client/base/maps.h"
#include "client/data/GameData.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/world/Load.h"
#include "client/world/houseLooks.h"
#include "engine/driver/Driver.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/templates/Template.h"

using namespace engine;

// A house map with furniture, as its owner sees it: "map 9102", "put 3 2 4 0" (catalogue id, cell,
// direction), "cover 0 401 411" (room, wall, floor), "stand 5 5", "sit 9 0" on that seat of what was put
// there last.
namespace {

constexpr float kCell = 16;
// Columns run towards smaller x and rows towards larger z: column 3, row 2 lies at x = 92 - 48 =
// 44 and z = -392 + 32 = -360.
Vec3 placeOf(int column, int row) { return {92 - kCell * float(column), 0.1f, -392 + kCell * float(row)}; }

Object& make(int id) { return BuiltAsset{10, std::to_string(id)}.make(); }

class Tenant : public Behaviour {
 public:
  // Clears the furniture and the old map before the new one is made, as both belong to the same
  // house.
  void move(int map) {
    for (Ref<Object>& each : things_)
      if (each) each->destroy();
    things_.clear();
    if (Load::gI().mapObject) Load::gI().mapObject->destroy();
    Load::gI().mapObject = make(map);
    Load::gI().mapObject->setPosition({maps::kHomeAt.x, 0, maps::kHomeAt.y});
    // Keeps the hundreds and adds 50 plus ten times the tens digit: 9102 gives 9150, 9112 gives
    // 9160. A map without such a model is shown without surroundings.
    const int outside = map / 100 * 100 + 50 + map / 10 % 10 * 10;  // by night too
    try {
      things_.push_back(make(outside));
      things_.back()->setPosition({maps::kHomeAt.x, 0, maps::kHomeAt.y});
    } catch (const std::invalid_argument&) {
    }
  }

  // Ids below 1000 are looked up as indoor furniture, the others as outdoor. The direction counts
  // quarter turns and must be 0 to 3, since it picks from the tables below.
  void put(int id, int column, int row, int direction) {
    const bool isInside = id < 1000;
    const auto item = GameData::gI().houseItems->getHouseItemInfo(
        id, isInside ? HouseItemInfo::KIND_INSIDE : HouseItemInfo::KIND_OUTSIDE);
    if (!item) throw std::invalid_argument("there is no such furniture");
    Object& thing = make(item->IDModel);
    const int w = item->w - 1, h = item->h - 1;
    // Turning about the first cell would swing the thing off its place, so that cell is shifted
    // first. A thing 3 wide and 2 high has w = 2 and h = 1: direction 1 moves it one column,
    // direction 2 two columns and one row, direction 3 two rows.
    const int right[] = {0, h, w, 0}, down[] = {0, 0, h, w};  // where its first cell has turned to
    thing.setPosition(placeOf(column + right[direction], row + down[direction]));
    thing.setEuler({0, 90.f * float(direction), 0});
    things_.push_back(thing);
  }

  // The person is made on first need and then kept, also when the map changes.
  Mirel& tenant() {
    if (!who_) {
      who_ = std::make_unique<Mirel>(1, "Lan");
      makeBody(*who_, Mirel::GIRL);
    }
    return *who_;
  }
  void stand(int column, int row) {
    tenant().setPosition(placeOf(column, row));
    eye_ = tenant().GetPosition();
  }

  // Works on the last thing in the list, so something must have been put there before.
  void sit(int action, int seat) {
    const Object& thing = *things_.back();
    const Object* const point = thing.find("posS" + std::to_string(seat));
    if (!point) throw std::invalid_argument("there is no such seat");
    Vec3 at = point->position();
    float yaw = point->euler().y;
    // For this action the place is reckoned from the thing itself: one cell against its right, and
    // as many cells forward as the seat's number. The seat point must exist all the same.
    if (action == Base::NAM_GIUONG) {
      at = thing.position() - thing.right() * kCell + thing.forward() * (kCell * float(seat));
      yaw -= 90;
    }
    tenant().setPosition({at.x, 0.1f, at.z});
    tenant().setAngle(int(yaw));
    tenant().SetNextAction(int16_t(action), -1);
  }

  void look(Vec3 from) { from_ = from; }
  void step() override {
    if (who_) who_->update();
  }
  void late() override {
    if (allCameras().empty()) return;
    Object& eye = allCameras().front()->object();
    // The camera moves before the walls are judged, because hides reads its new position.
    eye.setPosition(eye_ + Vec3(0, 25, 0) + from_);
    eye.lookAt(eye_ + Vec3(0, 25, 0));
    for (const char* walls : {"tuongObj", "trim"})
      if (const Object* found = Load::gI().mapObject->find(walls))
        for (Renderer* each : found->getBelow<Renderer>(false)) each->setEnabled(!hides(each->object()));
  }

  // As AutoHideWall does for the game's own camera.
  bool hides(const Object& wall) const {
    // Each product tells on which side of the wall a point lies, so opposite signs mean the wall
    // stands between camera and tenant: 50 and -30 give -1500, and it is hidden.
    const Vec3 out = wall.forward(), eye = allCameras().front()->object().position();
    return glm::dot(eye - wall.position(), out) * glm::dot(eye_ - wall.position(), out) < 0;
  }

 private:
  std::vector<Ref<Object>> things_;
  std::unique_ptr<Mirel> who_;
  Vec3 eye_ = placeOf(5, 4), from_{100, 110, 170};  // as in the game
};

void open() {
  useBuiltContent({1, 11, 14});
  instantiate("scenes/Place");
  Ref<Tenant> tenant = Object::make("tenant").add<Tenant>();
  const auto command = [tenant](const char* name, auto work) {
    driver().add(name, [tenant, work](Arguments& in) {
      std::vector<float> numbers;
      while (!in.empty()) numbers.push_back(float(in.number()));
      // Makes every index used below valid: numbers left out become 0, and those after the fourth
      // are dropped.
      numbers.resize(4);
      work(*tenant, numbers);
      return "";
    });
  };
  using Numbers = std::vector<float>;
  command("map", [](Tenant& t, Numbers& n) { t.move(int(n[0])); });
  command("put", [](Tenant& t, Numbers& n) { t.put(int(n[0]), int(n[1]), int(n[2]), int(n[3])); });
  command("cover", [](Tenant&, Numbers& n) { setDataRoomMapHouse(int(n[0]), {n[1], n[2]}); });
  command("stand", [](Tenant& t, Numbers& n) { t.stand(int(n[0]), int(n[1])); });
  command("sit", [](Tenant& t, Numbers& n) { t.sit(int(n[0]), int(n[1])); });
  command("look", [](Tenant& t, Numbers& n) { t.look({n[0], n[1], n[2]}); });
  tenant->move(9102);
  tenant->stand(5, 4);
}

const DeveloperScene scene("home", open);

}  // namespace
