/*
 * Registers a developer scene in which a small group changes clothes and alternates between
 * strolling and dancing by itself. open() loads the scene, creates the Wardrobe behaviour and adds
 * driver commands that call its public methods. Every command first sets isTold; step() then does
 * nothing more, because nothing here clears it again. All actions work on people_, whose index 0
 * is the character held by Canvas.
 */
#include <memory>
#include <vector>

#include "client/app/scenes/DeveloperScene.h"
#include "client/app/scenes/builtAssets.h"
#include "client/app/scenes/people.h"
#include "client/characters/ActionManager.h"
#include "client/characters/CollisionChar.h"
#include "client/characters/tempMirel.h"
#include "client/data/GameData.h"
#include "client/data/tables/AnimTable.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/shell/Canvas.h"
#include "engine/core/Clock.h"
#include "engine/driver/Driver.h"
#include "engine/physics/Collider.h"
#include "engine/templates/Template.h"

using namespace engine;

// Boys and girls who change their clothes while they walk and dance. Whoever gives a command has them stand
// still and do as told.
namespace {

class Wardrobe : public Behaviour {
 public:
  void created() override {
    Mirel::makeOwn(1, "Minh");
    add(*Canvas::gI().mirel, Mirel::BOY, {-9, 0, 0});
    add(Mirel::GIRL, {9, 0, 0});
    // Needs people_[0], so it comes after the first add.
    feel();
  }
  void destroyed() override { Mirel::removeOwn(); }

  Mirel& add(int8_t gender, Vec3 at) {
    // Counted before the person is listed: with the own character alone in people_, the girl gets
    // id 2.
    const auto id = int32_t(people_.size()) + 1;
    others_.push_back(std::make_unique<Mirel>(id, gender == Mirel::BOY ? "Nam" : "Lan"));
    return add(*others_.back(), gender, at);
  }

  void step() override {
    if (isTold) return;
    constexpr int kClothes = 75, kMoves = 400;  // steps
    // The counter rises here, before both checks, so the two rhythms share it: at step 600 (8 *
    // 75, and 600 % 400 = 200) the clothes change first and a new movement follows.
    if (++steps_ % kClothes == 0)
      for (auto& each : people_) tryOn(*each);
    // First true at step 200, then every 400 steps: 200 starts a stroll, 600 a dance, 1000 a
    // stroll again.
    if (steps_ % kMoves != kMoves / 2) return;
    isWalking_ = !isWalking_;
    for (auto& each : people_) isWalking_ ? stroll(*each) : each->SetNextAction(dance(), 180);
  }

  void dress(size_t who, int16_t part) {
    // Without an entry for the part the clothes stay as they are; with one, at() throws
    // std::out_of_range when nobody has the index `who`.
    if (const auto item = GameData::gI().parts->getPart(part)) people_.at(who)->clothes.addNewSeriPart(*item);
  }
  void play(int16_t action) {
    for (auto& each : people_) each->SetNextAction(action, -1);
  }
  void stroll() {
    for (auto& each : people_) stroll(*each);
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
  void wait() {  // as in a waiting room
    for (size_t k = 0; k < people_.size(); ++k) {
      // Indexes alternate: 0, 2, 4 get team 0 and oHost, while 1, 3, 5 get team 1 and oSS.
      people_[k]->team = int32_t(k % 2);
      people_[k]->tag.createCircleWaitRoom();
      (k % 2 ? people_[k]->tag.oSS : people_[k]->tag.oHost)->setActive(true);
    }
  }
  void face(int angle) {
    for (auto& each : people_) each->setAngle(angle);
  }
  void crowd(int count) {
    constexpr int kChanges = 8;
    for (int i = 0; i < count; ++i) {
      // Rows of ten, 16 apart in x and 18 in z: for i = 23, x = (3 - 5) * 16 = -32 and z = 30 + 2
      // * 18 = 66.
      Mirel& mirel =
          add(i % 2 ? Mirel::GIRL : Mirel::BOY, {float(i % 10 - 5) * 16, 0, 30 + float(i / 10) * 18});
      for (int k = 0; k < kChanges; ++k) tryOn(mirel);
    }
  }

  bool isTold = false;

 private:
  Mirel& add(Mirel& mirel, int8_t gender, Vec3 at) {
    people_.push_back(mirel);
    mirel.position = at;
    mirel.lookAngle = 180;
    makeBody(mirel, gender);
    object().add<tempMirel>().mir = mirel;
    return mirel;
  }

  void feel() {
    Object& probe = Object::make("probe", people_[0]->gameObj.get());
    probe.add<SphereCollider>(2.f, kUp * 3.f).setTrigger(true);
    probe.add<CollisionChar>().player = people_[0];
  }

  static void stroll(Mirel& mirel) {
    mirel.SetMoveTo({gameClock().random(-26.f, 26.f), 0, gameClock().random(-14.f, 14.f)}, 180, false);
  }
  static int16_t dance() {
    constexpr int kFirst = 111, kCount = 6;
    return int16_t(gameClock().random(kFirst, kFirst + kCount));
  }

  std::vector<Ref<Mirel>> people_;
  // Held through pointers, so the people keep their addresses when crowd() makes the vector grow;
  // the references that add() returns rely on that.
  std::vector<std::unique_ptr<Mirel>> others_;
  int steps_ = 0;
  bool isWalking_ = false;
};

void open() {
  useBuiltContent({1, 3, 11, 14, 21});
  instantiate("scenes/Wardrobe");
  Ref<Wardrobe> wardrobe = Object::make("wardrobe").add<Wardrobe>();
  const auto command = [wardrobe](const char* name, auto work) {
    driver().add(name, [wardrobe, work](Arguments& in) {
      wardrobe->isTold = true;
      work(*wardrobe, in);
      return "";
    });
  };
  command("dress", [](Wardrobe& on, Arguments& in) {
    // Read in a statement of its own: two reads among the arguments of one call could happen in
    // either order and swap person and part.
    const auto who = size_t(in.number());
    on.dress(who, int16_t(in.number()));
  });
  command("action", [](Wardrobe& on, Arguments& in) { on.play(int16_t(in.number())); });
  command("stroll", [](Wardrobe& on, Arguments&) { on.stroll(); });
  command("turn", [](Wardrobe& on, Arguments& in) { on.face(int(in.number())); });
  command("shine", [](Wardrobe& on, Arguments& in) { on.shine(int16_t(in.number())); });
  command("waitingRoom", [](Wardrobe& on, Arguments&) { on.wait(); });
  command("crowd", [](Wardrobe& on, Arguments& in) { on.crowd(int(in.number())); });
}

const DeveloperScene scene("wardrobe", open);

}  // namespace
