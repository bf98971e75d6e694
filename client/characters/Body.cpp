#include "client/characters/Body.h"

#include "client/characters/Mirel.h"
#include "engine/render/SkinnedRenderer.h"

using namespace engine;

void Body::showModel() {
  who_.isShowModel = true;
  if (who_.gameObj) who_.gameObj->setActive(true);
}

void Body::hideModel() {
  who_.isShowModel = false;
  if (who_.gameObj) who_.gameObj->setActive(false);
  who_.effect.hideParticleAction();
}

void Body::removeModelPartAll() {
  for (const auto& part : who_.clothes.listPart) {
    part->destroyModel();
    part->asset = nullptr;
  }
  for (SeriPart& part : old_) part.destroyModel();
  old_.clear();
  isloadParticle = true;
}

void Body::removeModel() {
  removeModelPartAll();
  if (who_.child) who_.child->resetFollow();  // its model hangs at this one
  if (who_.gameObj) who_.gameObj->destroy();
  who_.gameObj = nullptr;
  who_.isDone = false;
  boneMap_.clear();
}

// --- Models that bend with the character

Object* Body::bone(const std::string& name) {
  if (boneMap_.empty() && who_.rootObj)
    who_.rootObj->visit([this](Object& each) { boneMap_.emplace(each.name, each); });
  const auto found = boneMap_.find(name);
  return found == boneMap_.end() ? nullptr : found->second.get();
}

// Its meshes take the character's own bones in place of the copies that came along. What hangs at a copy,
// such as the bones of a skirt, moves into the skeleton; the copies go last.
std::vector<Ref<Object>> Body::AddEquipment(Object& part) {
  for (SkinnedRenderer* mesh : part.getBelow<SkinnedRenderer>()) {
    auto bones = mesh->bones();
    for (auto& each : bones)
      if (Object* const own = each ? bone(each->name) : nullptr) each = *own;
    mesh->setBones(bones);
  }
  std::vector<Ref<Object>> copies, moved;
  part.visit([&](Object& each) {
    if (bone(each.name)) copies.emplace_back(each);
  });
  for (const auto& copy : copies) {
    for (size_t k = copy->children().size(); k-- > 0;) {
      Object& extra = copy->child(k);
      if (bone(extra.name)) continue;
      extra.setParent(bone(copy->name), Keep::Local);
      if (who_.isSculpture) extra.setActive(false);
      moved.emplace_back(extra);
    }
  }
  for (const auto& copy : copies)
    if (copy) copy->destroy();
  return moved;
}
