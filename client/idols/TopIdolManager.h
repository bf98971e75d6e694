#pragma once
#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/characters/PlayerRecord.h"
#include "client/world/Show.h"
#include "engine/core/Object.h"
#include "engine/core/Singles.h"

class Mirel;
class MyAsset;

// One step of what happens on the stage of the hall: somebody brings an idol a present, or takes its place.
// A position of zero means that there is no such way.
struct ActionGiftInfo {
  enum Type { Gift, Change } type = Gift;
  int32_t IDidol = 0;
  int16_t action = 0, Item = 0;  // the gesture of both, and what shows meanwhile; 0: nothing
  int16_t angleAction = -1;      // how the idol stands; -1: as it does
  engine::Vec3 posStart{0}, posAction{0}, posEnd{0};
  bool deleteWhenEnd = false;  // whoever came leaves again

  // Who comes. He may not be there yet.
  int32_t IDuser = 0;  // 0: nobody
  std::string name;
  int8_t gender = 0, typeMove = 0;
  std::vector<int16_t> listPart;
  PlayerRecord look;
};

struct TopGiftInfo {
  int32_t IDuser = 0;
  std::string Name;
  int32_t score = 0;
};

// The idols in the hall, and what happens with them, one thing after another. The players who look on are not
// to be seen, but for those who are on the stage.
class TopIdolManager {
 public:
  static TopIdolManager& gI() { return engine::single<TopIdolManager>(); }

  std::vector<int32_t> listIdol;
  std::vector<TopGiftInfo> listTopGift;
  std::string nameTop;
  int32_t maincharScore = 0;

  bool isIdol(int32_t id) const;
  bool isWatching() const;  // the own character is in the hall, and not to be seen
  void setMainCharInfo(int32_t score, bool isShown);
  void addActionGift(ActionGiftInfo action);
  void update();  // each physics step
  void clearData();

 private:
  enum class Step { Joins, Meets, Acts, Leaves, Changes };
  struct Scene {
    explicit Scene(ActionGiftInfo info) : info(std::move(info)) {}
    ActionGiftInfo info;
    Step step = Step::Joins;
    float time = 0;  // seconds in this step
    int idolLooks = -1;
    engine::Ref<Mirel> idol, giver;
    std::shared_ptr<MyAsset> asset;
    engine::Ref<engine::Object> item;
  };
  void doNextActionGift();
  bool begin(const ActionGiftInfo& info);
  void enter();
  void go(Step step);
  void meet();
  void act();
  void goOn();
  void end();
  void showItem();
  void showOwn();
  bool isOwnOnStage() const;

  std::deque<ActionGiftInfo> listActionGift_;
  std::optional<Scene> scene_;
  bool paintMainChar_ = false;  // the server lets the own character be seen
  bool isHidden_ = false;       // it was hidden here
  std::optional<Show> show_;    // while it looks on
};
