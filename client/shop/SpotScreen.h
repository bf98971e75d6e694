#pragma once
#include <memory>

#include "client/ui/Coverable.h"
#include "client/ui/MyScreen.h"

class Figure;
class Mirel;
class StoreOwner;

// A screen that opens where the player stands. A figure beside it shows what is tried on, and is gone with
// it.
class SpotScreen : public MyScreen, public Coverable {
 public:
  ~SpotScreen() override;
  void update() override;
  void updateKey() override;
  bool goBack() override;  // to where it was opened

 protected:
  SpotScreen();
  // Everybody else is hidden. With it closes the grid, if it is the owner's. False: it came too late.
  [[nodiscard]] bool showOnSpot(const StoreOwner* owner, const Mirel* who);
  [[nodiscard]] bool showOnSpot(const StoreOwner* owner = nullptr);  // with the own figure

  std::unique_ptr<Figure> figure_;
};
