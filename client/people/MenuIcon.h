#pragma once
#include <initializer_list>
#include <optional>

#include "client/characters/MyActionInfo.h"
#include "client/ui/MenuMain.h"
#include "engine/core/Object.h"
#include "engine/core/Singles.h"

// What the own character can do by itself: the faces and gestures of the player, in the panel of the display
// or of a waiting room.
class MenuIcon : public MenuMain {
 public:
  static MenuIcon& gI() { return engine::single<MenuIcon>(); }

  void toggle(bool atGestures = false);  // they lie below the faces
  void show() override;
  void update() override;
  void InitUI() override;
  void close();
  bool isGetIconAction = false;  // the grid shows what the player owns now

  // Fills a list with all of them, or with those of some types (see ActionInfo) in that order.
  static void fill(engine::Object& content);
  static void fill(engine::Object& content, std::initializer_list<int8_t> types);

 private:
  void scroll(engine::Object& content) const;
  bool atGestures_ = false, isPlaced_ = false;
};

// One of them. Its template calls `Click`.
class ObjEmojiCs : public engine::Behaviour {
 public:
  void SetInfo(const MyActionInfo& action);
  void Click();
  void frame() override;
  const std::optional<MyActionInfo>& action() const { return act_; }

 private:
  std::optional<MyActionInfo> act_;
  bool hasPicture_ = false;
};
