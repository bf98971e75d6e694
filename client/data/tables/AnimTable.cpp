/*
 * Takes over the list of animation archives, builds from the actions the list of clips that
 * characters may need, and hands loaded clips to objects. The archives and the actions must be in
 * place before AddAnim, which looks up numbered variants among the archives. Listing a clip only
 * makes its AnimPlayer; the clip itself is asked for through GetClip, by AddAnimTo or
 * updateLoadAnim. Both may have to be called again until it is there.
 */
#include "client/data/tables/AnimTable.h"

#include "client/data/AssetManager.h"
#include "client/data/AssetVersions.h"
#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"
#include "engine/animation/Animation.h"
#include "engine/core/Loop.h"

static constexpr int8_t kArchive = IconPartInfo::TYPE_ANIM;
static constexpr const char *kBoy = "b@", *kGirl = "g@";

void AnimTable::File::publish() {
  GameData& data = GameData::gI();
  Records<&IconPartInfo::fileName> fresh;
  for (IconPartInfo& anim : files) {
    anim.Type = kArchive;
    // The name must be read before the record is moved into the new list on the next line.
    data.versions->SetNewVersion(kArchive, anim.fileName, anim.versionNew);
    fresh.add(std::move(anim));
  }
  data.anims->listAnimInfo = std::move(fresh);
}

bool AnimTable::isAnimDownload(const std::string& fileName, int8_t type) {
  return GameData::gI().versions->CheckVersion(type, fileName, false);
}

void AnimTable::AddAnim(bool loadAnimWedding, bool loadFullAnim) {
  isLoadWeddingAnim = false;
  if (loadAnimWedding) {
    isStartLoadWeddingAnim = true;
  } else if (loadFullAnim) {
    isStartLoadFullAnim = true;
  } else {
    isStartLoadWeddingAnim = false;
    // Only the plain call starts from an empty list. The wedding and full calls keep the players
    // that are there, and DoAddAnim does not enter a name twice.
    listAnim = {};
  }
  for (const auto& action : GameData::gI().actions->listActionInfo)
    if (action->ID != 0) addClips(*action);
}

void AnimTable::addClips(ActionInfo& action) {
  const auto isClip = [](const std::string& name) { return !name.empty() && name != "0"; };
  const auto addBoth = [this, &action](const std::string& name) {
    for (const char* gender : {kBoy, kGirl})
      DoAddAnim(false, gender + name, name, kArchive, action.loop == 1);
  };
  if (isClip(action.IDAnim)) addBoth(action.IDAnim);
  if (isClip(action.IDAnim2) && action.IDAnim2 != action.IDAnim) addBoth(action.IDAnim2);

  // With IDAnim "hi" this looks for "b@hi_1" and "g@hi_1" up to "_9". A gap does not end the
  // search: if only 1 and 3 exist, numAnimLoop grows by 2. A number that both genders have counts
  // once.
  for (char number = '1'; number <= '9'; ++number) {
    const std::string variant = action.IDAnim + "_" + number;
    bool exists = false;
    for (const char* gender : {kBoy, kGirl}) {
      if (!getAnimInfo(gender + variant)) continue;
      DoAddAnim(false, gender + variant, variant, kArchive, false);
      exists = true;
    }
    if (exists && !action.isSetNumAnimLoop) ++action.numAnimLoop;
  }
  // Actions outlive a call of AddAnim, so without this mark a second call would count the same
  // variants again.
  action.isSetNumAnimLoop = true;
}

std::shared_ptr<AnimPlayer> AnimTable::DoAddAnim(bool isAnimWedding, const std::string& name,
                                                 const std::string& ID, int8_t sub, bool loop) {
  if (const auto known = GetAnim(name)) return known;
  return listAnim.add(AnimPlayer(isAnimWedding, name, ID, sub, loop));
}

std::shared_ptr<AnimPlayer> AnimTable::GetAnim(const std::string& nameAnim, int8_t gender) {
  const std::string name = (gender == GameData::BOY ? kBoy : kGirl) + nameAnim;
  if (const auto known = GetAnim(name)) return known;
  DoAddAnim(false, name, nameAnim, kArchive, false);
  return nullptr;
}

bool AnimTable::AddAnimTo(engine::Object& obj, const std::string& aname, int8_t gender) {
  auto& animation = obj.need<engine::Animation>();
  if (animation.clip(aname)) return true;
  const auto player = GetAnim(aname, gender);
  const auto clip = player ? player->GetClip() : nullptr;
  if (clip) animation.add(clip, aname);
  return clip != nullptr;
}

void AnimTable::getAnimForPet(engine::Object& modelObj, const std::string& nameAnim, bool isLoop) {
  const auto archive = AssetManager::gI().GetAsset(AssetKind(kArchive), nameAnim, true)->GetAsset();
  const auto* from = archive ? archive->object().get<engine::Animation>() : nullptr;
  const engine::ClipState* found = from ? from->clip(nameAnim) : nullptr;
  if (!found) return;
  engine::ClipState& added = modelObj.need<engine::Animation>().add(found->clip, nameAnim);
  if (isLoop) added.setWrap(engine::Wrap::Loop);
}

void AnimTable::updateLoadAnim() {
  numAnimLoad = 0;
  for (const auto& player : listAnim) {
    if (!player->isWeddingAnim || player->isGet) continue;
    // Counted before the clip is asked for, so isLoadAllAnim turns true only in a call that finds
    // nothing left to wait for, also when there are no wedding clips.
    ++numAnimLoad;
    player->GetClip();
  }
  isLoadAllAnim = numAnimLoad == 0;
}
