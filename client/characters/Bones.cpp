/*
 * Finds a skeleton's objects by name and binds the meshes of a piece of clothing to them, in place
 * of the bones the piece brought along. learn() comes first: with nothing learned, wear() changes
 * nothing.
 */
#include "client/characters/Bones.h"

#include "engine/render/SkinnedRenderer.h"

using namespace engine;

void Bones::learn(Object& root) {
  // Of several objects with one name, the first visited stays.
  root.visit([this](Object& each) { byName_.emplace(each.name, each); });
}

Object* Bones::find(const std::string& name) const {
  const auto found = byName_.find(name);
  return found == byName_.end() ? nullptr : found->second.get();
}

std::vector<Ref<Object>> Bones::wear(Object& part) const {
  for (SkinnedRenderer* mesh : part.getBelow<SkinnedRenderer>()) {
    auto bones = mesh->bones();
    for (auto& each : bones)
      if (Object* const own = each ? find(each->name) : nullptr) each = *own;
    mesh->setBones(bones);
  }
  std::vector<Ref<Object>> copies, moved;
  part.visit([&](Object& each) {
    if (find(each.name)) copies.emplace_back(each);
  });
  for (const auto& copy : copies) {
    // Backwards, since a moved child leaves this list.
    for (size_t k = copy->children().size(); k-- > 0;) {
      Object& extra = copy->child(k);
      if (find(extra.name)) continue;
      extra.setParent(find(copy->name), Keep::Local);
      moved.emplace_back(extra);
    }
  }
  // Destroying a copy takes along what still hangs at it. Copies may be nested, hence the test.
  for (const auto& copy : copies)  // last
    if (copy) copy->destroy();
  return moved;
}
