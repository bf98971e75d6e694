#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "client/world/CameraPlayer.h"
#include "engine/core/math.h"

class Borrowed;
class Mirel;
struct ItemPart;

// A character to look at, which a screen shows: it stands still, turns with the finger, tries things on and
// takes them off again, and is gone with its screen.
class Figure {
 public:
  static std::unique_ptr<Mirel> copyOf(const Mirel& who);  // the same in looks and clothes
  static Mirel* of(int32_t id);                            // who shows that player now, if anybody does

  Figure(std::unique_ptr<Mirel> who, engine::Vec3 place, int angle);
  ~Figure();
  Mirel& mirel() const { return *mirel_; }
  bool isShown() const;  // not before it is dressed, unless the clothes take long
  engine::Vec3 place() const { return place_; }
  bool isActing = false;  // together with another: that may move it from its place

  void update();     // each physics step
  void updateKey();  // each frame

  void tryOn(const ItemPart& part);        // what is worn already stays
  void admire(const ItemPart& part);       // as somebody does who has just put it on or taken it off
  void undress();                          // back to what it came in
  void dress(std::vector<int16_t> parts);  // as if it had come in them

 private:
  void stepOut();
  std::unique_ptr<Mirel> mirel_;
  engine::Vec3 place_;
  double begun_;              // seconds of the game
  std::vector<int16_t> own_;  // what it came in
};

// The small stage on which figures stand: its map, its camera, and the sun behind the viewer. A screen calls
// it when it shows.
void borrowStage(Borrowed& by, CameraPlayer::Type camera = CameraPlayer::Type_Inventory);
