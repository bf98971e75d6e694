/*
 * Loads the models that a song's moves need and shows one at a time on the dancers. The
 * constructor asks for them ahead and holds them in needed_; show then swaps the effect.
 */
#include "client/match/MoveModels.h"

#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/match/WinLose.h"

static std::shared_ptr<MyAsset> assetOf(int16_t IDmodel) {
  const auto [kind, id] = ActionEffect::modelOf(IDmodel);
  return AssetManager::gI().GetAssetAsync(kind, id, true);
}

MoveModels::MoveModels(const BeatMap& map) {
  for (const AnimateClip& each : map.listAni)
    if (const int16_t model = of(each)) needed_.push_back(assetOf(model));
}

int16_t MoveModels::of(const AnimateClip& measure) {
  return measure.IDmodel > 0 ? measure.IDmodel : WinLose::gI().modelOf(measure.id);
}

void MoveModels::show(int16_t IDmodel, const std::vector<engine::Ref<Mirel>>& dancers) {
  // The same id again changes nothing; another one, or 0 for none, first takes the old effect off
  // the dancers.
  if (std::exchange(shown_, IDmodel) == IDmodel) return;
  const engine::TemplatePtr model = IDmodel > 0 ? assetOf(IDmodel)->GetAsset() : nullptr;
  for (auto& each : dancers) {
    if (!each) continue;
    each->effect.deleteParticleAction();
    if (model && each->gameObj) each->effect.setParticleAction(IDmodel, &instantiate(*model), true);
  }
}
