/*
 * Sets up two characters on a floor beside a bench, with a client session connected to a line that
 * the test holds. The fixture is itself the Place that the client's code asks about paths,
 * players, chairs and cells, and it answers from plain fields that a test may change at any
 * moment. Tests add clips, actions and part models as they need them, then run frames. What the
 * client sent in the meantime is read back from the line as text.
 */
#pragma once
#include <array>
#include <string>
#include <vector>

#include "client/app/scenes/builtAssets.h"
#include "client/base/Res.h"
#include "client/base/layers.h"
#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/data/tables/ActionTable.h"
#include "client/data/tables/PartTable.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "engine/animation/Animation.h"
#include "engine/physics/Collider.h"
#include "tests/client/Catalogue.h"
#include "tools/Line.h"

// A bench for two, with a place to stand before each.
struct Bench : SeatObject {
  // People::getChairObj finds the bench by this ID, so asking for chair 3 gives it and other
  // numbers give null.
  Bench() { ID = 3, nSeat = 2, action = Base::SIT; }
  // Seats lie 16 apart along x. For seat 1 one joins at (16, 0, 20) and sits at (16, 9, 10), which
  // is 9 higher and 10 nearer in z.
  engine::Vec3 getPosJoin(int seat) const override { return {float(seat) * 16, 0, 20}; }
  engine::Object* getJoinTransform(int) const override { return nullptr; }
  engine::Vec3 getPosSit(int seat) const override { return {float(seat) * 16, 9, 10}; }
  engine::Object* getPosSitObj(int) const override { return nullptr; }
  engine::Vec3 getPosGetLine(int) const override { return engine::Vec3(0); }
  float getAngleSeat(int) const override { return 0; }
  int16_t getActionSeat(int) const override { return action; }
  // A seat other than 0 or 1 makes at() throw, a negative one too, since it turns into a huge
  // size_t.
  void setSitable(int seat, bool isTaken, Mirel*) override { taken.at(size_t(seat)) = isTaken; }
  std::array<bool, 2> taken{};
};

// People on a wide floor with a bench, without clothes, and the requests that the server gets of them.
struct People : Catalogue, Place {
  // The place is entered before the own character is made, and the session connects before the
  // line shakes hands with it.
  People() {
    Place::enter(this);
    ground("floor", {0, -5, 0}, {4000, 10, 4000});
    own = Mirel::makeOwn(7, "Lan");
    for (Mirel* each : {own.get(), &other}) addModel(*each);
    Canvas::gI().CLIENT_TYPE = Canvas::PARK_TYPE;
    Session::Game().connect("127.0.0.1", line.port());
    line.shakeHands();
  }

  // Runs before the members and the Place base are destroyed, so the client is not left with a
  // pointer to a place that is gone.
  ~People() override { Place::enter(nullptr); }

  // --- The place
  std::vector<engine::Vec3> findPath(engine::Vec3, engine::Vec3 to) override {
    // The target comes after the points of the route. With hasWay false and no route the path is
    // empty, which stands for no way at all.
    std::vector<engine::Vec3> path = route;
    if (hasWay) path.push_back(to);
    return path;
  }
  int32_t mapCurrent() const override { return map; }
  // Knows the other one alone; the ID of the own character gives null as well.
  Mirel* findPlayer(int32_t id) override { return other.ID == id ? &other : nullptr; }
  bool isComing(int32_t id) override { return id == coming; }
  SeatObject* getChairObj(int id) override { return id == bench.ID ? &bench : nullptr; }
  // Compares x exactly. Both the joining and the sitting point of seat 0 have x = 0, while those
  // of seat 1 have 16 and get cell 0.
  int16_t cellType(engine::Vec3 at) override { return at.x == 0 ? cellAtFirstSeat : 0; }
  // Names are joined without a separator, so going through "a" and then "b" leaves "ab".
  void doJoin(const std::string& portal) override { joined += portal; }

  std::vector<engine::Vec3> route;  // what to go round
  bool hasWay = true;
  int32_t map = 13;
  Bench bench;
  int16_t cellAtFirstSeat = 0;
  int32_t coming = 0;  // whose body is still to be built
  std::string joined;  // portals that were gone through

  static engine::Object& ground(const char* tag, engine::Vec3 center, engine::Vec3 size) {
    engine::Object& ground = engine::Object::make(tag, nullptr, layers::Ground);
    ground.tag = tag;
    ground.add<engine::BoxCollider>(center, size);
    return ground;
  }

  // A skeleton that can play the clips of its gender.
  static void addModel(Mirel& mirel) {
    engine::Object& model = engine::Object::make(mirel.name);
    mirel.gameObj = model;
    mirel.rootObj = engine::Object::make("root", &model);
    model.add<engine::Animation>();
    // The parent and the action are set after this call, so they hold whatever it did to them.
    mirel.SetParentObj(nullptr);
    mirel.parentObj = nullptr;
    mirel.action = mirel.standAction;
  }

  static void addClip(Mirel& mirel, const std::string& name, float length, bool isLoop) {
    engine::Clip clip{name, length, isLoop ? engine::Wrap::Loop : engine::Wrap::Once, {}};
    // Needs the Animation that addModel puts on the model, so addModel comes first.
    mirel.gameObj->need<engine::Animation>().add(std::make_shared<engine::Clip>(clip));
  }

  // The models of these parts, as the build made them.
  static void download(std::initializer_list<int16_t> ids) {
    for (const int16_t id : ids) {
      // The part must already be in the table, as the result of getPart is used unchecked.
      const std::string model = std::to_string(GameData::gI().parts->getPart(id)->model(3));
      Res::WriteData(model, int8_t(1), BuiltAsset{1, model}.bytes());
    }
  }

  // Returns the entry inside the table, so a test can set further fields on it after it was added.
  ActionInfo& action(int16_t id, int8_t type, const std::string& clip, bool isLoop) {
    ActionInfo info;
    info.ID = id;
    info.type = type;
    info.IDAnim = info.IDAnim2 = clip;
    info.loop = isLoop;
    info.IDActionMove = -1;
    return *data().actions->listActionInfo.add(std::move(info));
  }

  // What was asked for since the last call: a command and its payload each, as hexadecimal digits.
  std::vector<std::string> sent() {
    // An empty ping is sent as a mark behind the requests, and reading goes on until it comes back
    // out of the line. Pings with a payload are skipped. The command is written in decimal and
    // each byte after a space: command 5 with the bytes 10 and 255 gives "5 0A FF".
    constexpr int8_t kPing = -54;
    Message mark(kPing);
    Session::Game().sendMessage(std::move(mark));
    std::vector<std::string> requests;
    while (true) {
      const Frame frame = line.read();
      if (frame.command == kPing && frame.payload.empty()) return requests;
      if (frame.command == kPing) continue;  // it follows a walk
      std::string& text = requests.emplace_back(std::to_string(frame.command));
      for (uint8_t byte : frame.payload) {
        // Room for the space, two digits and the closing null.
        char digits[4];
        std::snprintf(digits, sizeof digits, " %02X", byte);
        text += digits;
      }
    }
  }

  Line line;
  engine::Ref<Mirel> own;
  Mirel other{8, "Nam"};
};
