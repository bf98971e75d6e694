#pragma once

// A screen that needs what it has borrowed. When another one covers it, and leads back later, that has ended
// it all, and it is taken again. What lies over it (MyScreen::isOver) ends nothing.
class Coverable {
 public:
  virtual void takeAgain() = 0;

 protected:
  ~Coverable() = default;
};
