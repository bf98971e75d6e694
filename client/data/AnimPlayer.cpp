/*
 * Gets one clip out of an archive, over as many calls as loading takes. GetClip() opens the
 * archive on its first call, returns null while it is pending, and keeps its result once the
 * archive has come or failed.
 */
#include "client/data/AnimPlayer.h"

#include "client/data/AssetManager.h"
#include "engine/animation/Animation.h"
#include "engine/core/log.h"

using namespace engine;

static ClipPtr findClip(const Object& archive, const std::string& name) {
  const auto* animation = archive.get<Animation>();
  if (!animation || animation->clips().empty()) return nullptr;
  const ClipState* state =
      animation->clips().size() == 1 ? animation->clips().front().get() : animation->clip(name);
  // The archive's clip is shared, so it is returned as it is when the wrap agrees and copied
  // before the wrap is changed.
  if (!state || state->clip->wrap == state->wrap()) return state ? state->clip : nullptr;
  const auto clip = std::make_shared<Clip>(*state->clip);  // the archive has its own word on how it ends
  clip->wrap = state->wrap();
  return clip;
}

ClipPtr AnimPlayer::GetClip() {
  if (isGet) return clip_;
  if (!myAsset_) openArchive();
  const TemplatePtr archive = myAsset_->GetAsset();
  // No archive and no error means that it is still loading, so isGet stays unset.
  if (!archive && !myAsset_->error) return nullptr;
  if (archive) clip_ = findClip(archive->object(), ID);
  if (archive && !clip_) log("the archive \"" + name + "\" has no clip \"" + ID + '"');
  error = !clip_;
  isGet = true;
  return clip_;
}

void AnimPlayer::openArchive() {
  myAsset_ = AssetManager::gI().GetAssetAsync(AssetKind(sub_Cmd), name, !isOffline);
  if (!isOffline) return;
  if (const auto builtIn = resources().load<Bytes>("Anim/Android/" + name)) {
    myAsset_->SetBytes(*builtIn);
    // An asset asked for without download has its error set when no data is stored, so it is
    // cleared once the built-in bytes are in.
    myAsset_->error = false;
  }
}
