#pragma once
#include <functional>
#include <span>

#include "client/ui/parts/MyButton.h"

class Borrowed;

// What screens that take pictures have in common: buttons for the names over the people, for effects and for
// filters, and the lists of these. Its template is part of theirs.
class EffectStrip : public engine::Behaviour {
 public:
  // Nothing is chosen and nobody's name shows; the end of the screen puts the world back.
  void begin(Borrowed& by);

  bool showName = false;
  int curEffectType = 0, curFilterType = 0;  // places in the lists; 0: off
  void doOnOffName();
  void ChangeEffect(int type);
  void ChangeFilter(int type);

  void created() override;

 private:
  void open(engine::Object& list, std::span<const char* const> names, std::function<void(int)> choose);
  void close();

 public:  // bound from the template
  MyButton btnName, btnEffect, btnFilter, backdrop;
  engine::Ref<engine::Object> effects, filters;
};
