#pragma once
#include <string>

#include "client/ui/parts/ipKeyboard.h"

class MyScreen;

// A text field of the older screens. It has no picture of its own; the on-screen keyboard writes into it.
class TField {
 public:
  TField(std::string name, MyScreen* parent, ActionPtr action = nullptr)
      : name(std::move(name)), parent(parent), action(std::move(action)) {}
  ~TField();
  TField(const TField&) = delete;
  TField& operator=(const TField&) = delete;

  static TField* currentTField();  // the one that is typed into

  void setText(const std::string& text) { this->text = text; }
  std::string passwordText() const;
  void setFocusWithKb(bool focus);
  bool isFocused() const { return currentTField() == this; }
  bool keyPressed(int key);  // a character, or one of the delete keys
  void update();             // each frame, by its screen

  std::string name;  // also shown while it is empty
  std::string text;
  size_t maxTextLenght = 40;
  int inputType = ipKeyboard::TEXT;
  MyScreen* parent;
  ActionPtr action;                          // the screen's, for when it is done
  int x = 0, y = 0, width = 0, height = 56;  // GUI units

 private:
  void takeTyped();
  void takeTaps();
  bool isPointed() const;
  bool isEraserPointed() const;

  bool isTransTF_ = false;  // a tap began on it
  bool erases_ = false;     // on its clear button
};
