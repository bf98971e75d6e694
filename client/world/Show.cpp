/*
 * Keeps a list of the running shows and answers the world's questions from the newest one, or with
 * default rules where there is none. A show that places people notes where each stands when it
 * begins, takes the server's moves into its notes instead of playing them, and puts everybody
 * there when it is destroyed.
 */
#include "client/world/Show.h"

#include <set>

#include "client/characters/Mirel.h"
#include "client/world/Load.h"
#include "engine/core/Singles.h"

using namespace engine;

namespace {

struct Shows {
  std::vector<Show*> all;
  std::set<int32_t> moved;
};

void letGo(Mirel& who) {
  if (who.parent) who.resetFollow();
  if (who.gameObj) who.SetParentObj(nullptr);  // a seat
  who.resetMove();
  who.resetAction();
}

}  // namespace

Show::Show(Rules given) : rules(std::move(given)) {
  single<Shows>().all.push_back(this);
  if (!rules.placesPeople) return;
  single<Shows>().moved.clear();
  for (Mirel* const each : Load::gI().everybody()) {
    // Has to come before letGo, which resets the walk. Whoever is walking is noted at the end of
    // his way, not halfway.
    if (each->gameObj)
      spots_[each->ID] = {each->isWaitMove ? each->walk.wayPoints().back() : each->GetPosition(),
                          each->lookAngle};
    letGo(*each);
  }
  Load::gI().resetAllChair();
}

Show::~Show() {
  // Taken out first, so that now() no longer answers with these rules while people are put back.
  // Shows may end in any order.
  std::erase(single<Shows>().all, this);
  if (rules.placesPeople) {
    for (Mirel* const each : Load::gI().everybody()) {
      letGo(*each);
      const auto spot = spots_.find(each->ID);
      if (spot == spots_.end() || !each->gameObj) continue;
      each->setPosition(spot->second.at);
      if (spot->second.angle != -1) each->setAngle(spot->second.angle);
    }
    Load::gI().resetAllChair();
  }
  for (const int32_t id : left_) Load::gI().removePlayer(id);
}

Show* Show::newest() {
  const auto& all = single<Shows>().all;
  return all.empty() ? nullptr : all.back();
}

bool Show::isOn() { return newest(); }

const Show::Rules& Show::now() {
  static const Rules usual;
  const Show* const show = newest();
  return show ? show->rules : usual;
}

void Show::onJoin(int32_t id, Vec3 at) {
  Show* const show = newest();
  if (!show) return;
  // Whoever comes back must not be removed at the end. A zero position counts as untold and keeps
  // the older spot.
  std::erase(show->left_, id);
  if (at != Vec3(0)) show->spots_[id] = {at};
}

bool Show::onLeave(int32_t id) {
  Show* const show = newest();
  if (!show || !show->rules.keeps || !show->rules.keeps(id)) return false;
  show->left_.push_back(id);
  return true;
}

bool Show::onMove(int32_t id, Vec3 to, int angle) {
  Show* const show = newest();
  if (!show || !show->rules.placesPeople) return false;
  show->spots_[id] = {to, angle};
  single<Shows>().moved.insert(id);
  return true;
}

bool Show::hasMoved(int32_t id) { return single<Shows>().moved.contains(id); }
