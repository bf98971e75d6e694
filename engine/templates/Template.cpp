/*
 * Holds prototypes and copies object trees. A copy is made in two passes: copyTree builds all
 * objects and components and records what stands for what, then copyAsleep copies the fields, so
 * that links can be turned to their counterparts. Only after that does copy wake the result.
 */
#include "engine/templates/Template.h"

#include <algorithm>
#include <set>
#include <typeindex>

#include "engine/core/log.h"
#include "engine/templates/Reader.h"
#include "engine/templates/copying.h"

namespace engine {

static void measure(const Object& object, int depth, int& count, int& deepest) {
  ++count;
  deepest = std::max(deepest, depth);
  for (auto& child : object.children()) measure(*child, depth + 1, count, deepest);
}

// The top counts as depth 1, so a lone object has count 1 and depth 1.
Template::Template(Object& prototype, std::vector<std::string> problems)
    : prototype_(prototype), problems_(std::move(problems)) {
  measure(prototype, 1, count_, depth_);
}

Template::~Template() {
  if (prototype_) prototype_->destroy();
}

// --- Copying

namespace {
struct Pair {
  const Component* original;
  Component* copy;
  const ComponentKind* kind;
};
}  // namespace

static void noteUnknown(const Component& component) {
  static std::set<std::type_index> noted;
  if (noted.insert(typeid(component)).second)
    log(std::string("copies lack a component that is not registered: ") + typeid(component).name());
}

static Object& copyTree(const Object& original, Object* parent, Copies& copies,
                        std::vector<Pair>& components) {
  Object& made = Object::make(original.name, parent, original.layer);
  copies.add(&original, &made);
  made.tag = original.tag;
  made.origin = original.origin;
  made.setLocalPose(original.localPosition(), original.localRotation(), original.localScale());
  made.setActive(original.activeSelf());
  for (auto& each : original.components()) {
    auto* kind = kindOf(*each);
    if (!kind) {
      noteUnknown(*each);
      continue;
    }
    Component& component = made.attach(kind->make());
    component.setEnabled(each->enabledSelf());
    copies.add(each.get(), &component);
    components.push_back({each.get(), &component, kind});
  }
  // The count is taken once, so children added to the original during the loop are not visited.
  for (size_t i = 0, count = original.children().size(); i < count; ++i)
    copyTree(original.child(i), &made, copies, components);
  return made;
}

Object& copyAsleep(const Object& original, Object* parent) {
  Copies copies;
  std::vector<Pair> components;
  // Such a copy is built without a parent and hung in afterwards, keeping its local pose.
  bool intoItself = parent && parent->isBelow(original);  // the copy must not become part of what is copied
  Object& made = copyTree(original, intoItself ? nullptr : parent, copies, components);
  if (intoItself) made.setParent(parent, Keep::Local);
  // This must wait until the whole tree exists: a field on the top may refer to an object deep
  // below, and Copies fixes its table at the first lookup. Operations have no copy function and
  // are skipped.
  for (auto& [from, to, kind] : components)
    for (auto& member : kind->members)
      if (member.copy) member.copy(*from, *to, copies);
  return made;
}

Object& copy(const Object& original, Object* parent) {
  Object& made = copyAsleep(original, parent);
  made.wake();
  return made;
}

Object* instantiate(std::string_view path, Object* parent) {
  if (auto found = resources().load<Template>(path)) return &instantiate(*found, parent);
  static std::set<std::string, std::less<>> noted;
  // A file that exists but gave no template is damaged, not missing, so it gets no second message
  // here.
  bool isDamaged = resources().file(std::string(path) + ".xml").has_value();  // that was logged
  if (!isDamaged && noted.emplace(path).second) log("there is no template " + std::string(path));
  return nullptr;
}

}  // namespace engine
