/*
 * Lets walk grids be edited by typed commands, with a label that shows the editor's state. open
 * makes one MapEdit and shares it between the label and the "grid" command; answer takes the first
 * word as the action and reads the rest as its arguments.
 */
#include "client/app/scenes/DeveloperScene.h"
#include "client/world/MapEdit.h"
#include "engine/driver/Driver.h"
#include "engine/render/Camera.h"
#include "engine/templates/Template.h"
#include "engine/ui/Label.h"

using namespace engine;

// The editor of walk grids: "grid load 13", "grid type 4", then the pointer or "grid paint 300 60", "grid
// save".
namespace {

// Centers the camera over the grid, at a height that fits the longer need: 100 by 50 cells of size
// 10 measure 1000 by 500, which gives max(750, 625) = 750.
void lookAtAll(const MapEdit& edit) {
  const Vec2 size = Vec2(edit.w, edit.h) * float(edit.size), corner(edit.dx, edit.dy);
  const Vec2 middle = corner + size / 2.f;
  allCameras().front()->object().setPosition({middle.x, std::max(size.x * 0.75f, size.y * 1.25f), middle.y});
}

struct Where : Behaviour {
  Ref<MapEdit> edit;
  void frame() override { object().need<Label>().setText(edit->overlay()); }
};

std::string answer(MapEdit& edit, Arguments& in) {
  const std::string what = in.word();
  const auto number = [&in] { return int(in.number()); };
  if (what == "load") {
    edit.mapName = in.word();
    edit.load();
    lookAtAll(edit);
  } else if (what == "type") {
    edit.type = uint8_t(number());
  } else if (what == "paint") {
    // The two numbers are x and z; the height is 0.
    const auto x = float(in.number());
    edit.paint({x, 0, float(in.number())});
  } else if (what == "size") {
    // The order of the arguments is cell size, width, height, then the corner's dx and dy.
    for (int* each : {&edit.size, &edit.w, &edit.h, &edit.dx, &edit.dy}) *each = number();
    edit.openSizeMap();
    lookAtAll(edit);
  } else if (what == "save") {
    // A name given here stays, so a later bare "save" writes under it too.
    if (!in.empty()) edit.mapName = in.word();
    edit.save();
  } else if (what == "text") {
    edit.convertMapItem();
  } else {
    // Any other word goes on to the editor's own commands.
    edit.cmd(what);
  }
  return "";
}

void open() {
  Object& scene = *instantiate("scenes/Grid");
  Ref<MapEdit> edit = Object::make("MapEdit").add<MapEdit>();
  scene.find("Canvas/Where")->add<Where>().edit = edit;
  driver().add("grid", [edit](Arguments& in) { return answer(*edit, in); });
}

const DeveloperScene scene("grid", open);

}  // namespace
