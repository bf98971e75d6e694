#pragma once

// Which items of a drawn list are dragged, pressed and chosen: the owner draws it, `cmyText` down. In GUI
// units; an index is -1 when there is none.
class ListTemplate {
 public:
  void setInfo(int xT, int yT, int wT, int hT, int widthObj, int numObj, bool horizone);
  void resetNumObj(int numObj);
  void clearSelect();
  void updateKey();  // each frame, by the owner
  void moveCamera();

  int cmyText = 0;
  int curHightlight = -1, xHightlight = 0, yHightlight = 0;  // under the finger
  int curSelect = -1, xSelect = 0, ySelect = 0;              // tapped
  bool isClickOutside = false;                               // the last tap was beside the list

 private:
  int itemAt(int pointerX, int pointerY) const;

  int x_ = 0, y_ = 0, w_ = 0, h_ = 0, widthSingle_ = 1, numObj_ = 0;
  bool isHorizone_ = false;
  int target_ = 0, dragStart_ = 0, limit_ = 0;
  bool drags_ = false;
};
