/*
 * Loads a place, puts one person into it and holds the first camera at a fixed offset from that
 * person's head. The driver's commands change the place, the position or the offset separately, so
 * a new place keeps the visitor and the view. Opening the scene goes to place 13 and stands the
 * visitor there.
 */
#include "client/app/scenes/DeveloperScene.h"
#include "client/app/scenes/builtAssets.h"
#include "client/app/scenes/people.h"
#include "client/shell/Main.h"
#include "engine/driver/Driver.h"
#include "engine/files/files.h"
#include "engine/render/Camera.h"
#include "engine/resources/Folder.h"
#include "engine/resources/Pack.h"
#include "engine/templates/Template.h"

using namespace engine;

// A place of the world as somebody sees it who stands there: "place 13", "stand 0 120".
namespace {

class Visitor : public Behaviour {
 public:
  void go(const std::string& map) {
    const auto bytes = readFile(builtInFolder() / ("Data/Android/ImgMap" + map + ".bytes"));
    constexpr int kScene = 3;  // others come from the server
    // A map in the built-in folder wins; the built asset is asked for its bytes only when that
    // file cannot be read.
    const PackPtr pack = openPack(bytes ? *bytes : BuiltAsset{kScene, map}.bytes());
    const TemplatePtr place = pack ? pack->load<Template>(map) : nullptr;
    if (!place) throw std::invalid_argument("there is no place " + map);
    // The old place goes only now that the new one has loaded, so a wrong name throws and leaves
    // what was there.
    if (place_) place_->destroy();
    place_ = instantiate(*place);
  }

  void stand(Vec2 at) {
    // The person is made at the first call; later ones just move the same one.
    if (!visitor_) {
      visitor_ = std::make_unique<Mirel>(1, "Lan");
      makeBody(*visitor_, Mirel::GIRL);
    }
    visitor_->setPosition({at.x, 0, at.y});
  }

  void look(Vec3 from) { from_ = from; }

  void step() override {
    if (visitor_) visitor_->update();
  }
  void late() override {
    // The camera stays where the scene put it until somebody stands in the place.
    if (!visitor_ || allCameras().empty()) return;
    Object& eye = allCameras().front()->object();
    const Vec3 head = visitor_->GetPosition() + Vec3(0, 25, 0);
    // With the default offset, a visitor at 0, 0, 60 has the head at 0, 25, 60 and the camera at
    // 0, 115, 230.
    eye.setPosition(head + from_);
    eye.lookAt(head);
  }

 private:
  Ref<Object> place_;
  std::unique_ptr<Mirel> visitor_;
  Vec3 from_{0, 90, 170};  // as in the game
};

void open() {
  useBuiltContent({1, 11});
  instantiate("scenes/Place");
  Object& game = Object::make("Main");
  game.setActive(false);
  // open has just made the scene's template, which has to bring a camera, as front() needs one.
  game.add<Main>().camera = allCameras().front();  // water mirrors what it sees
  Ref<Visitor> visitor = Object::make("visitor").add<Visitor>();
  driver().add("place", [visitor](Arguments& in) { return visitor->go(in.word()), ""; });
  driver().add("stand", [visitor](Arguments& in) {
    const auto x = float(in.number());
    return visitor->stand({x, float(in.number())}), "";
  });
  driver().add("look", [visitor](Arguments& in) {
    const auto x = float(in.number()), y = float(in.number());
    return visitor->look({x, y, float(in.number())}), "";
  });
  visitor->go("13");
  visitor->stand({0, 60});
}

const DeveloperScene scene("place", open);

}  // namespace
