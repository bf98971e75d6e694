#pragma once
#include <array>
#include <optional>
#include <string>

#include "client/luck/Prize.h"
#include "client/luck/Turn.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"
#include "engine/core/Object.h"

// A wheel of twelve prizes in front of the camera, beside whoever tries on what it can give. The longer its
// button is held, the further it turns; where it stops is the server's. It can also turn by itself until the
// prize comes that the player has chosen.
class RotateItemScr : public MyScreen {
 public:
  static RotateItemScr& gI() { return engine::single<RotateItemScr>(); }
  RotateItemScr();

  void open(Prizes list, const std::string& price = {});  // of a turn; a new list waits while the wheel turns
  void showRotateGiftForPlayer(int posGetItem, const std::string& msgUtf, const Prize& prize);
  void refuse() { turn_.end(); }  // there is no turn: the wheel stops, and auto mode ends
  void RecoverButtonSpin();

  void update() override;
  void updateFunction() override;
  void updateKey() override;
  void OnShow() override;
  bool goBack() override;  // not while it turns
  void clearData();
  void startSesectItemRotate(const std::string& question, int16_t idItem);  // whether that prize is wanted

  int16_t idTargetItem = -1;         // what the player wants; -1: nothing
  bool isRotateItem = false;         // it turns
  bool isUpdateAfterRotate = false;  // it has just stopped, and tells the prize next
  bool isAuto = false, isX2 = false, isX3 = false;
  engine::Ref<engine::Object> rootRotate;  // the part that turns

 private:
  void loadModel();
  void place();
  void SetIcon();

  void stop();  // the wheel, and auto mode
  void setTurning(bool turns);
  void generateCircleRotate();
  bool plan(float way);
  void updateRotateGift();
  void updateAfterRotate();
  void updateAutoRotate();

  void hold();
  void release();
  void charge();
  void showForce(bool isHeld);
  void ask();
  bool isWanted() const { return idTargetItem != -1 && idTargetItem != prize_.id; }

  void BtnAuto_Click();
  void BtnX_Click(bool& chosen, bool& other);
  void showAuto();

  struct Offer {
    Prizes prizes;
    std::string price;
  };
  std::optional<Offer> offer_;  // the next one
  void takeOffer();

  Turn turn_;
  Prizes listIDitem_;
  int posGetItem_ = 0;  // the slot of the prize
  Prize prize_{.id = -1};

  engine::Ref<engine::Object> mainObjCircle_, button_, force_, erase_, light_;
  void keepUpright();
  std::array<engine::Ref<engine::Object>, kSlots> itemRandom_;
  engine::Quat upright_;                 // how the prize at the top stands
  float wideErase_ = 0, leftLight_ = 0;  // as the model has them

  float perCentForce_ = 0, autoForce_ = 0;
  float veloCircle_ = 0;    // degrees a frame
  float tempVeloAuto_ = 0;  // by which that falls each frame
  float addAngle_ = 0;      // what is left over, for the first frame
  bool isCLickCircle_ = false;
  bool isBeginAutoRotate_ = false, isPressSpin_ = false;
  float timeEndPopup_ = -1;  // seconds until the prize of an auto turn closes

 public:  // bound from the template
  MyButton btnBack, btnAuto, btnX2, btnX3;
  engine::Ref<engine::Object> objPrice;
  engine::Ref<engine::Label> txtTitle, txtPrice;
};
