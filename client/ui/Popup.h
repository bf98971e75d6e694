#pragma once
#include <string_view>

#include "client/ui/BaseScr.h"
#include "client/ui/Window.h"

// A window over the current screen: message boxes, questions, pickers, the loading view. One is current. What
// it covers does not come back, except the loading view, what others ask (InfoPopup::askForOther), and a
// message that a change of place covers.
class Popup : public BaseScr {
 public:
  // Replaces the current popup in its slot, without closing it.
  virtual void show();
  virtual void close();
  virtual void goBack() { close(); }  // the player turns away: the phone's back key, a tap beside it
  virtual void interrupted() {}       // a change of place takes it away, and no player
  virtual void update() {}            // each physics step while current
  virtual void init(int /*iH*/) {}    // the on-screen keyboard's height changed
  virtual void SetNewUI() {}          // builds the object from its template, when it first shows
  virtual void InitUI() {}            // fills it for this showing; then it appears

  // What tells or asks something is read wherever the player is by then. What he wanted to choose from isn't.
  virtual bool comesLate() const { return false; }
  // The loading view stays when another screen shows or the back key is pressed.
  virtual bool staysOpen() const { return false; }
  bool isCurrent() const;

  engine::Ref<engine::Object> objPopup;

 protected:
  void setTitle(std::string_view title);  // where its template has a CardHead
  // In the layer of popups, or another one. A tap beside it closes it.
  template <class T>
  bool build(const Window<T>& window, engine::Object* layer = nullptr) {
    return built(window.make(static_cast<T&>(*this), layer ? layer : popups()));
  }
  void becomeCurrent();

 private:
  static engine::Object* popups();
  bool built(engine::Object* made);
};
