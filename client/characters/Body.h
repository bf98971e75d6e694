#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/characters/Bones.h"
#include "client/characters/SeriPart.h"
#include "engine/resources/Clip.h"

class Mirel;
class MyAsset;
struct ItemPart;

// A character's skeleton with the models of what it wears. A plain figure stands in until the head and the
// clothes are there. From then on the body stays whole: what is taken off is seen until something else is on.
class Body {
 public:
  explicit Body(Mirel& who) : who_(who) {}

  static std::shared_ptr<MyAsset> modelOf(const ItemPart& part);

  void createBody(bool hide);
  void updateLoadObject();      // each physics step
  bool mainPartsAreOn() const;  // the head and the clothes
  bool finishLoading() const { return finishLoading_; }

  void showModel();  // with its car and pets
  void hideModel();
  void showRenderer();
  engine::Object& GetCameraTarget();
  void setSizePlayer(engine::Vec3 size);

  void showLowModel();
  void hideLowModel();
  bool isShowLowModel() const { return isShowLowModel_; }

  // --- Effects that are worn like clothes
  // Answers what of it hangs in the skeleton now: to be destroyed with it.
  std::vector<engine::Ref<engine::Object>> AddEquipment(engine::Object& effect);

  // --- Statues
  bool changeTexture(int type);  // false: ask again
  void changeShaderAllPart(std::string_view name);

  void AddClip(engine::ClipPtr clipa, const std::string& nameA, float speed);
  void removeAllAnim();

  void removeModelPartAll();  // they are made anew
  void removeModel();

  bool isloadParticle = true;  // something was put on
  void letGo(SeriPart& part);  // takes its model away, though not yet when the body needs it

 private:
  engine::Object* bone(const std::string& name);  // of the character's own skeleton
  void emptyCar() const;                          // before its model goes

  // --- One part after the other
  bool hasModel(SeriPart& part);
  bool mainPartsAreHere();
  SeriPart* nextPart();
  void attachNext();
  void attach(SeriPart& part);
  void put(SeriPart& part, int8_t slot);
  void hang(engine::Object& model);
  void playAlong(engine::Object& model);
  void updateEffects();
  void keepWhole();
  void dropOld(int8_t slot);
  void fitHair();

  Mirel& who_;
  float wait_ = 0;        // seconds before the next part, or the next look
  bool isReady_ = false;  // the main parts have come
  Bones bones_;
  engine::Ref<engine::Object> lowModel_, highModel_, camTarget_;
  bool isShowLowModel_ = false, finishLoading_ = false;
  std::vector<SeriPart> old_;  // taken off, and still to be seen
};
