#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/characters/Base.h"
#include "client/characters/Body.h"
#include "client/characters/CarInfo.h"
#include "client/characters/Clothes.h"
#include "client/characters/PlayerRecord.h"
#include "client/characters/Tag.h"

struct ActionInfo;
class CarObj;
class Pet;
class SeatObject;

// A person: the player's own character (Canvas::gI().mirel), the others on the map, those that the server
// plays, and those that screens show.
class Mirel : public Base, public PlayerRecord {
 public:
  explicit Mirel(int32_t id = 0, std::string name = {});
  ~Mirel() override;

  static Mirel* own();  // the player's character; none before the login
  // It takes the place of an earlier one.
  static Mirel& makeOwn(int32_t id, std::string name);
  static void removeOwn();

  Clothes clothes{*this};
  Body body{*this};
  Tag tag{*this};
  static engine::Object& playerHold();  // all of them hang there
  void removePlayer();                  // it leaves its seat, its partner and the scene

  void update() override;
  void UpdateAction() override;
  void DoNextAction() override;
  bool fetchClip(const std::string& name) override;

  // The own character has moved on: what the server tells of it just now is over.
  bool isAhead() const;

  // --- Moves and actions that wait for their turn
  // At most one a second, and through a portal at its end. Zero: none waits any more.
  void PrepairMove(engine::Vec3 pos, std::string portal = {});
  bool isSettingOut() const { return posPreMove_ != engine::Vec3(0); }
  bool turnBack();                                // from the own way; false: there is none
  void playAction(int16_t act) { action = act; }  // at once
  void playActionLookClothes(int zOrther);        // looks at what it has just put on
  void updateRotateMirel();                       // turns with the pointer that is dragged
  void doFeelingAction(int16_t act);              // asks the server

  // --- Together with another
  void RequestActionWith(Mirel& mir2, int16_t act);  // asks the server
  // Both go to their places and begin when both are ready. Places of zero: one before the other.
  void SetActionWith(int16_t act, Base& mir2, engine::Vec3 pos2, int angle2, engine::Vec3 pos1 = {},
                     int angle1 = -1);
  void catchUpWith(int16_t act, Base& mir2);
  static constexpr float disInteract = 10;  // between them
  bool tellsPlace = false;                  // at the end: the own character stopped elsewhere for others

  // --- Seats and things
  void SetActionItem(SeatObject& chair, int seat, const std::string& tag);  // asks the server
  void OnActionItem(int16_t idChair, int16_t seat, int16_t angle);          // its answer; chair -1: stands up
  void LeaveDynamicObj();  // onto the ground before its seat; on the way there it only gives that up

  // --- Cars
  static engine::Object& carHold();  // all of them hang there
  engine::Ref<CarObj> car;           // its own; none before its model has come
  void AddCar(engine::Object& part, int16_t idPart);
  void SetInfoCar(const CarInfo& info);  // what is not -1 changes
  const CarInfo& carInfo() const { return carInfo_; }
  void SetCarMove(engine::Vec3 pos, int angle);
  void SetParkedCar(engine::Vec3 pos, int angle);  // it stood there before the player came
  bool isDriving() const { return isIncar && IDCar == ID; }
  // Asks the server for a place in somebody's, or to get out.
  void SetActionCar(bool isOut, int32_t carID, int seat, engine::Vec3 pos, int angle);
  struct CarAction {
    bool isOut = false;
    int32_t owner = -1;  // whose car
    int seat = 0;
    int16_t action = 0;  // on that seat
    engine::Vec3 pos{0};
    int angle = -1;  // -1: as it stands now
  };
  void SetInfoIncar(CarAction it, bool wait);  // the server's answer. `wait`: until the next step at least
  void OutCar() override;

  // --- Quests and food
  int16_t actionQuest = -1;  // what it does for a quest whenever it has nothing else to do
  bool isOnActionQuest() const { return actionQuest != -1; }
  void setActionQuest(int16_t act) { actionQuest = act; }

  struct Food {
    bool isFoodSer = false, isOrderFood = false;  // it serves some, has ordered some
    int16_t idModelFood = -1;
    int8_t actionAnimLoop = 0;  // while eating
  } food;
  void addPartFood(int16_t id);  // into its hand
  void removePartFood();
  static void DoSendFood(int32_t idFrom, int32_t idTo);

  // --- Pets
  int16_t IDmainPet = 0, IDmainBaby = 0;  // whom a tap on any of its pets or babies means; 0: none
  // It stands before somebody's pet and plays its own side, once the pet begins.
  void setActionWithPet(int16_t act, Pet& pet);
  bool isWith(const Pet& pet) const;
  bool beginWith(const Pet& pet);  // if it waits for that one. False: its clip is not there yet
  void clearActionPet();           // also tells the server

  // --- Before something else begins. Only the own character changes. False: first it has to leave a moving
  // object.
  bool clearActionBeforeDoSomething();
  bool clearActionBeforeChangeMap();
  void clearAllAction();
  void resetAction();  // all that it does ends
  void leavePlace();

  void RayCastToY();  // onto the ground
  engine::Vec3 GetPosition() const override;

 protected:
  friend class Body;
  engine::Object& hold() const override;
  bool searchesWay() const override;
  void tellMove(engine::Vec3 to) override;
  bool isSetDown(engine::Vec3 pos, int angle) override;

 private:
  std::vector<engine::Ref<engine::Object>> wearEffect(engine::Object& effect) override;
  void doWhatWaits();
  void doQuest();
  void cancelFood();
  void clearQuestAndFood();
  void playWithPet();
  void standUp(engine::Vec2 pos);

  bool mayBegin(const ActionInfo& info);
  bool isPartnerReady(const ActionInfo& info);
  void sitOn(SeatObject& seat);
  void playClips();
  void beginWithPartner(const ActionInfo& info);
  void beginOnSeat();
  void joinOnSeat(Base& partner);
  void pairUp(int16_t act, Base& mir2);
  void tellPlace();
  void queueAction(int16_t act, int16_t angle);

  void setOut();

  void retryCar();
  void OnActionCar(CarObj& ridden, const CarAction& it);
  void InCar();
  void leaveCarAt(const CarAction& it);

  std::optional<CarAction> needSetActionCar_;              // waits for the car's model
  std::optional<std::pair<engine::Vec3, int>> parkedCar_;  // the same
  CarInfo carInfo_;
  int16_t carSeatAct_ = 0, carBackStandAct_ = STAND;

  engine::Ref<Pet> petOfAction_;
  int16_t actionWithPet_ = 0;  // 0: none

  engine::Vec3 posPreMove_{0};
  std::string portalPreMove_;
  float moveDelay_ = 0;                          // seconds before the next stored move
  int16_t nextAct_ = 0, nextActAngle_ = -1;      // when it has arrived; 0: nothing
  int16_t backUpHandItem_ = -1, itemFood_ = -1;  // parts; -1: none
};
