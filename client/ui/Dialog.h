#pragma once
#include <string_view>

#include "client/ui/BaseScr.h"
#include "client/ui/Window.h"

// A larger window over the current screen: settings, stores, score boards. One is current, and its buttons
// drive it.
class Dialog : public BaseScr {
 public:
  virtual void show();
  virtual void done();               // also a tap beside it; the canvas hides the object in the next step
  virtual void goBack() { done(); }  // the phone's back key
  virtual void update() {}           // each physics step while current
  virtual void updateFunction() {}   // each frame while current
  virtual void SetNewUI() {}         // builds the object from its template, when it first shows
  virtual void InitUI() {}           // fills it for this showing; then it appears
  bool isCurrent() const;

  engine::Ref<engine::Object> objDialog;

  // The object of the dialog that was shown last.
  static engine::Ref<engine::Object>& preObjDialog();

 protected:
  void setTitle(std::string_view title);  // where its template has a CardHead
  template <class T>
  bool build(const Window<T>& window) {  // a tap beside it closes it
    return built(window.make(static_cast<T&>(*this), dialogs()));
  }

 private:
  static engine::Object* dialogs();
  bool built(engine::Object* made);
};
