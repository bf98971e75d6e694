#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/Task.h"
#include "engine/resources/Clip.h"

class Mirel;
class MyAsset;
struct ItemPart;
struct SeriPart;

// A character's skeleton with the models of what it wears. A placeholder stands in until the main parts are
// there.
class Body {
 public:
  explicit Body(Mirel& who) : who_(who) {}

  static std::shared_ptr<MyAsset> modelOf(const ItemPart& part);

  void createBody(bool hide);
  void updateLoadObject();  // each physics step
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

 private:
  engine::Object* bone(const std::string& name);  // of the character's own skeleton

  // --- One part after the other
  bool hasModel(SeriPart& part);
  bool mainPartsAreHere();
  void attachNext();
  void attach(SeriPart& part, const ItemPart& item);
  void hang(SeriPart& part);

  Mirel& who_;
  float wait_ = 0;        // seconds before the next part, or the next look
  size_t next_ = 0;       // of the worn parts
  bool isReady_ = false;  // the main parts have come
  std::unordered_map<std::string, engine::Ref<engine::Object>> boneMap_;
  engine::Ref<engine::Object> lowModel_, highModel_, camTarget_;
  bool isShowLowModel_ = false, finishLoading_ = false;
};
