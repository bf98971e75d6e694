#pragma once
#include "client/ui/BaseScr.h"
#include "engine/core/Object.h"

// A window over the current screen: message boxes, questions, pickers, the loading view. One is current. What
// it covers does not come back, except the loading view.
class Popup : public BaseScr {
 public:
  // Replaces the current popup in its slot, without closing it.
  virtual void show();
  virtual void close();
  virtual void update() {}          // each physics step while current
  virtual void init(int /*iH*/) {}  // the on-screen keyboard's height changed
  virtual void SetNewUI() {}        // builds the object from its template
  virtual void InitUI() {}          // fills it for this showing

  // One that passes by itself leaves the input to an open menu.
  virtual bool takesKeys() const { return true; }
  bool isCurrent() const;

  engine::Ref<engine::Object> objPopup;
};
