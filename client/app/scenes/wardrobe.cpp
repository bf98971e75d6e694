#include <memory>
#include <vector>

#include "client/app/scenes/DeveloperScene.h"
#include "client/app/scenes/builtAssets.h"
#include "client/characters/ActionManager.h"
#include "client/characters/Mirel.h"
#include "client/data/ActionTable.h"
#include "client/data/AnimTable.h"
#include "client/data/GameData.h"
#include "client/data/PartTable.h"
#include "client/data/UpgradeTable.h"
#include "engine/core/Clock.h"
#include "engine/driver/Driver.h"
#include "engine/templates/Template.h"

using namespace engine;

// Boys and girls who change their clothes while they walk and dance.
namespace {

class Wardrobe : public Behaviour {
 public:
  void created() override {
    for (int i = 0; i < 2; ++i) add(i == 0 ? Mirel::BOY : Mirel::GIRL, {i == 0 ? -9.f : 9.f, 0, 0});
  }

  Mirel& add(int8_t gender, Vec3 at) {
    auto& mirel = *people_.emplace_back(
        std::make_unique<Mirel>(int32_t(people_.size()) + 1, gender == Mirel::BOY ? "Minh" : "Lan"));
    mirel.gender = gender;
    mirel.position = at;
    mirel.lookAngle = 180;
    mirel.body.createBody(false);
    for (int8_t slot : {ItemPart::DAU, ItemPart::TOC, ItemPart::AO, ItemPart::QUAN, ItemPart::GIAY})
      mirel.clothes.addDefaultPart(slot);
    return mirel;
  }

  void step() override {
    for (auto& each : people_) each->update();
  }

  void dress(size_t who, int16_t part) {
    if (const auto item = GameData::gI().parts->getPart(part)) people_.at(who)->clothes.addNewSeriPart(*item);
  }
  void play(int16_t action) {
    for (auto& each : people_) each->SetNextAction(action, -1);
  }
  // Effects and badges: people with all that they can have.
  void shine(int16_t effect) {
    for (auto& each : people_) {
      each->tag.CreateLevelUpParticle(1, 0);
      each->idImgClan = 3;
      each->idImgRank = each->idImgRing = each->idImgVip = 1240;
      each->tag.loadNameImg();
      for (const auto& part : each->clothes.listPart) {
        part->particalUpgrade = {GameData::gI().upgrades->getUpdateParticleInfo(effect)};
        part->isAddParticle = false;
      }
    }
  }
  void face(int angle) {
    for (auto& each : people_) each->setAngle(angle);
  }
  void crowd(int count) {
    for (int i = 0; i < count; ++i) {
      Mirel& mirel =
          add(i % 2 ? Mirel::GIRL : Mirel::BOY, {float(i % 10 - 5) * 16, 0, 30 + float(i / 10) * 18});
      for (const auto& part : GameData::gI().parts->listPart)
        if (part->gender != 3 - mirel.gender && gameClock().random(0, 12) == 0)
          mirel.clothes.addNewSeriPart(*part);
    }
  }

 private:
  std::vector<std::unique_ptr<Mirel>> people_;
};

void open() {
  useBuiltContent({1, 3, 11, 14, 21});
  instantiate("scenes/Wardrobe");
  Ref<Wardrobe> wardrobe = Object::make("wardrobe").add<Wardrobe>();
  driver().add("dress", [wardrobe](Arguments& in) {
    const auto who = size_t(in.number());
    return wardrobe->dress(who, int16_t(in.number())), "";
  });
  driver().add("action", [wardrobe](Arguments& in) { return wardrobe->play(int16_t(in.number())), ""; });
  driver().add("turn", [wardrobe](Arguments& in) { return wardrobe->face(int(in.number())), ""; });
  driver().add("shine", [wardrobe](Arguments& in) { return wardrobe->shine(int16_t(in.number())), ""; });
  driver().add("crowd", [wardrobe](Arguments& in) { return wardrobe->crowd(int(in.number())), ""; });
}

const DeveloperScene scene("wardrobe", open);

}  // namespace
