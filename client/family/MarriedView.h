#pragma once
#include <vector>

#include "client/family/BabyCs.h"
#include "client/ui/parts/EditedText.h"
#include "engine/core/Singles.h"

class LatePicture;
class MirelPicture;
class ObjTitleCs;

// The tab of a profile with whom its player is married to, since when, and their babies.
class MarriedView {
 public:
  static MarriedView& gI() { return engine::single<MarriedView>(); }

  void show();
  bool isShown() const;

  // What the server tells while a profile of the couple is open.
  void setText(std::string text);
  void setTitle(int16_t title, int16_t ring);
  void ChangeBaby(int16_t id, int32_t player);
  void evolve(Profile::Child child);
  void end();  // they are no longer married

 private:
  void bind();
  void SetMarryAppellation();
  void MakeListBaby();
  void refresh(const Profile::Child& child);  // its cell, if it has one

  EditedText text_;
  std::vector<engine::Ref<BabyCs>> listBaby_;  // in the order of the babies

 public:  // bound from the template
  engine::Ref<engine::Label> txtName1, txtName2, txtDate, txtLevel, txtText;
  engine::Ref<engine::Slider> slider;
  engine::Ref<engine::InputField> inputText;
  engine::Ref<engine::Object> content, heart, one, other, info;
  engine::Ref<MirelPicture> mirel1, mirel2;
  engine::Ref<LatePicture> ring;
  engine::Ref<ObjTitleCs> title;
  MyButton btnChangeTitle, btnChangeText;
};
