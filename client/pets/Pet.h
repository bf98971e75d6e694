#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/characters/Base.h"
#include "client/pets/BabyClothes.h"

class Mirel;
class MyAsset;
struct PetInfo;

// A pet that walks beside its owner, or a baby. Where it goes is decided by the owner's client; the others
// see its moves. Those on the map belong to the PetManager, others to the screens that show them.
class Pet : public Base {
 public:
  static constexpr int8_t kFirstBaby = 50, kFirstDressed = 52;  // kinds; the last ones wear clothes

  Pet(int32_t IDPlayer, int16_t IDpet);
  ~Pet() override;
  static engine::Object& petHold();  // all of them hang there

  // --- Who it is
  int32_t IDPlayer;     // the owner; 0: none
  const int16_t IDpet;  // among the owner's pets
  int16_t IDinfo = 0;   // what it is, in the catalogue
  int8_t type = 0;
  bool isBaby() const { return type >= kFirstBaby; }
  bool isMine() const;
  void setOwner(int32_t id);  // of a baby, which can go with either parent
  Mirel* owner();             // none unless he is on the map
  std::shared_ptr<PetInfo> info() const;
  std::vector<std::string> listInfo;  // what its owner is told of it

  // --- Its looks
  bool isUse = false;                     // it is out; else it is only known
  int16_t IDtexture = 0, IDParticle = 0;  // 0: as in the catalogue
  float size = 0;                         // 0: as it was made
  void setSize(float value);
  engine::Vec3 position{0};  // where it appears; zero: beside its owner
  BabyClothes clothes{*this};
  void loadModel();  // ask again until it is there
  bool cannotLoad() const;
  void deleteData();
  void showModel(bool isShown);
  void refreshShown();
  void showHideBoxCollPet(bool isTapped);
  void loadName(const std::string& text);
  void createParticle();  // a light, as for a new level

  void update() override;  // each physics step

  // --- Where it goes
  static bool checkCanMovePet(engine::Vec3 pos);  // there is floor, and nothing on it
  int8_t typeMove = 0;                            // 0 stays, 1 follows its owner, 2 also strolls around him
  void setPosition(engine::Vec3 pos, bool raycastY = true);
  engine::Vec3 besideOwner();
  void comeAlong();
  void resetPos();                                            // beside its owner, who is told to the others
  void doMove(engine::Vec3 pos, int angle = -1);              // how it looks there
  void stop();                                                // if it walks
  void onMove(int8_t kind, int16_t angle, engine::Vec3 pos);  // told by the server

  // Somebody else, for a while.
  struct Follow {
    int32_t IDplayer = -1;
    int16_t IDpet = -1;  // -1: the player himself
    int8_t type = 1;     // as typeMove
    float farthest = 0;  // from its owner; 0: no matter
    float longest = 0;   // seconds; 0: no matter
    engine::Ref<engine::Object> target;
    float time = 0;
  };
  void setFollow(Follow follow);
  void clearFollow(bool isTold = true);
  void leaveCar(engine::Vec3 beside);  // with its owner

  // --- What it does
  void setActionWithChar(int16_t act, int32_t IDplayer);
  // With another pet, or alone as the second side of it. -1 keeps the angle.
  void setActionWithPet(int16_t act, int32_t IDplayer, int16_t IDpetOther, bool isPet2, int angle);
  void clearActionInteract();
  int16_t IDPetInteract = -1;  // with which pet of IDInteract; -1: with that person
  bool isOnAction = false;     // its moves wait

  // On a stage, where nobody calls `update`.
  void updateAction();
  void playAction(int16_t act);
  void updateRotateAround();  // with the pointer that is dragged

  void UpdateAction() override;
  void DoNextAction() override;
  bool fetchClip(const std::string& name) override;

 protected:
  engine::Object& hold() const override { return petHold(); }
  bool searchesWay() const override { return true; }

 private:
  bool mayLoad();
  void build(const PetInfo& info, engine::Object& model);
  void addTapCollider();
  void paint();
  void walkTo(engine::Vec3 pos, int angle);
  void followWhom();
  void getInCar();
  void updateFollow(int8_t mode, engine::Vec3 target);
  void closeUp(engine::Vec3 target, float distance);
  std::optional<engine::Vec3> freeBeside(engine::Vec3 whom);
  int angleAtRest(engine::Vec3 place);
  bool isTaken(engine::Vec3 goal);
  bool isHalfHidden(engine::Vec3 goal) const;
  bool isTrick() const { return action != standAction && action != moveAction; }
  std::string clipNow() const;
  bool mayBegin(const std::string& clip);
  void playAnim(std::string clip);
  void showProps(const std::string& clip);  // in its model they have the names of the clips that need them
  bool hasEnded(const std::string& clip) const;

  engine::Ref<Mirel> mirel_;
  std::shared_ptr<MyAsset> asset_;
  bool isShown_ = true;  // its owner is, and nobody hides the pets
  bool isPainted_ = false;
  engine::Ref<engine::Object> nameObj_;
  std::optional<Follow> follow_;
  engine::Vec3 goal_{0};                 // where it stands or goes
  float timeIdle_ = 0, timeRandom_ = 5;  // seconds it has stood; until it strolls
  float waited_ = 0;                     // seconds for a clip
  int16_t curAction_ = -1;               // on a stage: whose clip plays
};
