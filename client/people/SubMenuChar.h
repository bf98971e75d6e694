#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "client/ui/parts/MyButton.h"

class Mirel;
class MyAsset;

// The bubble over somebody's head: one thing that can be done with them right now. A new one takes the place
// of the one before; only a step of a quest comes back after it.
//
//   if (Mirel* const asker = Load::gI().getMirel(id))
//     SubMenuChar::of(*asker).addElementMenu(SubMenuChar::TYPE_ADD_FRIEND, 0, id);
class SubMenuChar {
 public:
  static SubMenuChar& of(const Mirel& who);
  static SubMenuChar& renew(const Mirel& who);  // an empty one
  static SubMenuChar* find(int32_t id);         // none as long as nobody has asked for it
  // Its upper edge, in pixels: what that person says stands above it. 0: none is shown.
  static float topOver(const engine::Object& hip);
  // None: he isn't here, or not in the picture, another screen stands before the people, or they are on a
  // stage that ends with them.
  static const Mirel* whoIsSeen(int32_t id);

  static constexpr int8_t TYPE_FOOD = 0, TYPE_INVITE_HOME = 1, TYPE_ADD_FRIEND = 2, TYPE_CAREER_QUEST = 3,
                          TYPE_OTHER_ACTION = 4;
  static constexpr float kForEver = 99;

  struct ActionMenu {
    int8_t type = TYPE_OTHER_ACTION;
    int32_t idImg = 0, idPlayerAction = 0;  // the picture, and whom it is about
    int16_t idAction = 0, indexAction = 0;  // for the server
    float timeShow = 0;                     // seconds; 0: as usual for its kind
    bool takesNo = false;                   // an invitation home
  };
  void addElementMenu(int8_t type, int32_t idImg, int32_t idPlayerAction);
  void addElementMenu(ActionMenu entry, bool removeAll = false);
  void removeElementMenu(int8_t type, int16_t idAction, bool removeAllAction);

  bool isShowMenu() const { return btn.activeSelf(); }
  const std::unique_ptr<ActionMenu>& curAction() const { return curAction_; }
  void SubMenu_Click();
  void askOtherwise() const;  // it ends, and what it asked hasn't been answered
  void update();              // each physics step

  explicit SubMenuChar(const Mirel& owner);
  ~SubMenuChar() { btn.close(); }
  MyButton btn;

 private:
  void InitUI();
  void SetNewUI(const Mirel& owner);
  void showPicture();
  void doAction(const ActionMenu& entry);
  void takeBackQuest();

  const int32_t owner_;
  const std::string name_;
  std::unique_ptr<ActionMenu> curAction_, QuestAction_;
  std::shared_ptr<MyAsset> asset_;
  bool hasPicture_ = false;
};
