#pragma once
#include "engine/render/Window.h"
#include "engine/ui/Input.h"
#include "engine/ui/Rect.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/spaces.h"
#include "tests/engine/EngineTest.h"

// An empty canvas of 1920 x 1080 units, a pixel each.
struct UiTest : EngineTest {
  engine::Object& canvas = engine::Object::make("Canvas");
  UiTest() {
    engine::window().resize(1920, 1080);
    canvas.add<engine::UiRoot>();
  }

  // A widget of this size; `at` counts from the middle of its parent.
  template <class T>
  T& make(const char* name, engine::Vec2 at, engine::Vec2 size, engine::Object* parent = nullptr) {
    engine::Object& object = engine::Object::make(name, parent ? parent : &canvas);
    T& made = object.add<T>();
    object.rect()->setSize(size);
    object.rect()->setAnchored(at);
    return made;
  }

  // Places count from the middle of the canvas, y up.
  void down(engine::Vec2 at, int finger = 0) { send(&engine::Input::pointerDown, at, finger); }
  void move(engine::Vec2 at, int finger = 0) { send(&engine::Input::pointerMove, at, finger); }
  void up(engine::Vec2 at, int finger = 0) { send(&engine::Input::pointerUp, at, finger); }
  void settle() {
    do frames(1);
    while (engine::input().pending());
  }
  void tap(engine::Vec2 at) {
    down(at);
    up(at);
    settle();
  }

 private:
  void send(void (engine::Input::*call)(int, float, float), engine::Vec2 at, int finger) {
    engine::Vec2 pixel = engine::screenFromCanvas(at);
    (engine::input().*call)(finger, pixel.x, engine::screenSize().y - pixel.y);
  }
};
