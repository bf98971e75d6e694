#pragma once
#include <cstdint>

#include "engine/core/Object.h"

class DynamicObject;

// The own character picks something from a thing of the map, which takes a while.
class CollectJob {
 public:
  void prepare(const DynamicObject& thing);  // its model has come
  void begin(engine::Vec3 place);            // the character is on its way there; others may pick beside it
  void update(const DynamicObject& thing);   // each physics step
  void end();                                // without having got anything

 private:
  bool isThere() const;
  void work(const DynamicObject& thing);
  void showBar(int64_t done, int64_t length);

  bool isBegin_ = false, isCollecting_ = false;
  engine::Vec3 place_{0};
  int64_t since_ = 0;    // ms
  int64_t playsAt_ = 0;  // ms; 0: it plays already
  engine::Ref<engine::Object> slider_;
};
