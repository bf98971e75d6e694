/*
 * Keeps the tree of objects: who owns whom, who is active and where each one stands. Ownership
 * moves between a parent's children, the scene's top list and its list of destroyed objects, which
 * is emptied at the end of the frame. Activity and world pose are both cached: refreshActive
 * passes a change down at once, while moved only marks matrices as unknown and world works them
 * out on the next read. Setters in world space convert to the parent's space and end in the local
 * ones.
 */
#include "engine/core/Object.h"

#include <algorithm>

#include "engine/core/Loop.h"
#include "engine/core/log.h"

namespace engine {

Scene& scene() {
  loop();  // outlives the scene
  return single<Scene>();
}

// The next name of a path; `path` keeps the rest.
static std::string_view takeName(std::string_view& path) {
  // Both parts are views into the caller's text: "a/b/c" gives "a" and leaves "b/c"; a last "c"
  // gives "c" and leaves nothing.
  size_t slash = path.find('/');
  std::string_view name = path.substr(0, slash);
  path = slash == path.npos ? std::string_view() : path.substr(slash + 1);
  return name;
}

static Object* findIn(const std::vector<std::unique_ptr<Object>>& objects, std::string_view path) {
  if (path.empty()) return nullptr;
  std::string_view rest = path, name = takeName(rest);
  for (auto& each : objects) {
    // Siblings may share a name: if only the second of two objects called "a" has a child "b", the
    // path "a/b" passes the first and still finds it.
    if (each->name != name) continue;
    if (rest.empty()) return each.get();
    if (Object* found = each->find(rest)) return found;
  }
  return nullptr;
}

// Built directly, since make would put it into top_, where look-ups go. Being inactive, it makes
// whatever is created below it inactive too.
Scene::Scene() : prototypes_(new Object("prototypes")) { prototypes_->setActive(false); }

Scene::~Scene() {
  prototypes_->destroyChildren();
  clear();
}

Object* Scene::find(std::string_view path) const {
  if (path.starts_with('/')) path.remove_prefix(1);
  return findIn(top_, path);
}

Object* Scene::findByName(std::string_view name) const {
  for (auto& each : top_)
    if (Object* found = each->findDeep(name)) return found;
  return nullptr;
}

void Scene::freeDestroyed() {
  // What is freed may destroy more; that waits for the next frame.
  auto objects = std::exchange(destroyed_, {});
  auto components = std::exchange(destroyedComponents_, {});
}

void Scene::clear() {
  while (!top_.empty()) top_.back()->destroy();
  while (!destroyed_.empty() || !destroyedComponents_.empty()) freeDestroyed();
}

// --- Tree

Object::Object(std::string name) : name(std::move(name)) {}
Object::~Object() = default;

Object& Object::make(std::string name, Object* parent, int layer) {
  std::unique_ptr<Object> made(new Object(std::move(name)));
  Object& object = *made;
  object.layer = layer;
  object.parent_ = parent;
  object.active_ = !parent || parent->active_;
  object.siblings().push_back(std::move(made));
  return object;
}

std::vector<std::unique_ptr<Object>>& Object::siblings() const {
  return parent_ ? parent_->children_ : scene().top_;
}

size_t Object::index() const {
  auto& all = siblings();
  return size_t(std::ranges::find(all, this, &std::unique_ptr<Object>::get) - all.begin());
}

void Object::setIndex(size_t index) {
  auto& all = siblings();
  auto from = all.begin() + long(this->index());
  // Clamped, so that setLast can pass the largest index. Moving b in a, b, c, d to 3 gives a, c,
  // d, b: those in between close up and keep their order.
  auto to = all.begin() + long(std::min(index, all.size() - 1));
  if (from < to) std::rotate(from, from + 1, to + 1);
  if (to < from) std::rotate(to, from, from + 1);
  if (parent_)
    for (auto& component : parent_->components_) component->childrenChanged();
}

bool Object::isBelow(const Object& other) const {
  for (const Object* each = this; each; each = each->parent_)
    if (each == &other) return true;
  return false;
}

std::unique_ptr<Object> Object::leaveParent() {
  auto& all = siblings();
  auto place = all.begin() + long(index());
  auto self = std::move(*place);
  all.erase(place);
  if (parent_)
    for (auto& component : parent_->components_) component->childrenChanged();
  return self;
}

void Object::setParent(Object* parent, Keep keep) {
  // An object under itself or one of its descendants would form a ring, which no walk up the
  // parents could leave.
  if (gone_ || (parent && (parent->gone_ || parent->isBelow(*this)))) return;
  Mat4 before = world();
  Quat turned = rotation();
  auto self = leaveParent();
  parent_ = parent;
  siblings().push_back(std::move(self));
  if (keep == Keep::World) {
    Mat4 local = parent ? glm::inverse(parent->world()) * before : before;
    position_ = Vec3(local[3]);
    rotation_ = parent ? glm::inverse(parent->rotation()) * turned : turned;
    // The local matrix is position, rotation and scale in one; with the rotation taken out, the
    // scale is left on the diagonal. An unturned object of scale 1 gets 0.5 under a parent of
    // scale 2.
    Mat4 unturned = glm::mat4_cast(glm::inverse(rotation_)) * local;
    scale_ = {unturned[0][0], unturned[1][1], unturned[2][2]};
  }
  moved();
  refreshActive();
  for (auto& component : components_) component->parentChanged(keep);
  if (parent)
    for (auto& component : parent->components_) component->childrenChanged();
}

Object* Object::find(std::string_view path) const { return findIn(children_, path); }

Object* Object::findDeep(std::string_view wanted) {
  if (name == wanted) return this;
  for (auto& child : children_)
    if (Object* found = child->findDeep(wanted)) return found;
  return nullptr;
}

Object* Object::findDeep(const std::function<bool(const Object&)>& fits) {
  if (fits(*this)) return this;
  for (auto& child : children_)
    if (Object* found = child->findDeep(fits)) return found;
  return nullptr;
}

void Object::visit(const std::function<void(Object&)>& each) {
  each(*this);
  // Goes by index and reads the size each time, so `each` may add children, which are then visited
  // too.
  for (size_t i = 0; i < children_.size(); ++i) children_[i]->visit(each);
}

std::string Object::path() const { return (parent_ ? parent_->path() : std::string()) + "/" + name; }

void Object::destroy() {
  if (gone_) return;
  // Leaves the tree before anybody is told, so that look-ups made in the destroyed calls no longer
  // find it. Its children stay inside it and are freed with it.
  auto self = leaveParent();
  forgetAll();
  scene().destroyed_.push_back(std::move(self));
}

void Object::destroyChildren() {
  if (gone_) return;  // and they with it
  while (!children_.empty()) children_.back()->destroy();
}

void Object::forgetAll() {
  // Set before the components hear of it: if one of them calls destroy or setParent on this object
  // now, the call returns at once.
  gone_ = true;
  active_ = false;
  for (size_t i = 0; i < components_.size(); ++i) components_[i]->end();
  for (size_t i = 0; i < children_.size(); ++i) children_[i]->forgetAll();
  forget();
}

// --- Activity

void Object::setActive(bool active) {
  if (gone_ || activeSelf_ == active) return;
  activeSelf_ = active;
  refreshActive();
}

void Object::refreshActive() {
  bool active = activeSelf_ && (!parent_ || parent_->active_);
  // The walk down ends where nothing changes: a child switched off by itself stays inactive when
  // its parent wakes, and so does all below it.
  if (active == active_) return;
  active_ = active;
  tellActivity();
}

void Object::tellActivity() {
  for (size_t i = 0; i < components_.size(); ++i) components_[i]->refresh();
  for (size_t i = 0; i < children_.size(); ++i) children_[i]->refreshActive();
}

// --- Components

Component& Object::attach(std::unique_ptr<Component> component) {
  component->object_ = this;
  components_.push_back(std::move(component));
  // This reference survives a growing list, which moves only the pointers and not the components.
  Component& attached = *components_.back();
  attached.attached();  // may add others
  return attached;
}

void Object::wake() {
  // Two passes: this one sends created, the next one refreshes, so that a becameEnabled sent there
  // finds the rest of the tree created.
  tellCreated();
  visit([](Object& each) {
    for (size_t i = 0; i < each.components_.size(); ++i) each.components_[i]->refresh();
  });
}

void Object::tellCreated() {
  visit([](Object& each) {
    for (size_t i = 0; i < each.components_.size(); ++i) {
      Component& component = *each.components_[i];
      if (component.created_) continue;
      component.created_ = true;
      guarded("created", [&] { component.created(); });
    }
  });
}

// --- Pose

void Object::moved() {
  // Stopping here misses nobody: world on a child works out its parent first, so below an unknown
  // matrix there is no known one.
  if (!worldKnown_) return;  // whoever watches has heard of it
  worldKnown_ = false;
  if (watched_)
    for (auto& component : components_)
      if (component->watchesPose_) component->poseChanged();
  for (auto& child : children_) child->moved();
}

const Mat4& Object::world() const {
  if (detail::settlePoses) [[unlikely]]
    detail::settlePoses();
  if (!worldKnown_) {
    Mat4 local = glm::mat4_cast(rotation_);
    local[0] *= scale_.x;
    local[1] *= scale_.y;
    local[2] *= scale_.z;
    local[3] = Vec4(position_, 1);
    // Scale applies first, then rotation, then position: at x = 1 with scale 2 and no turn, the
    // local point x = 3 lies at 7 in the parent.
    world_ = parent_ ? parent_->world() * local : local;
    worldKnown_ = true;
  }
  return world_;
}

// Multiplied up the chain and not read from the matrix, where scale is mixed in.
Quat Object::rotation() const { return parent_ ? parent_->rotation() * rotation_ : rotation_; }

Vec3 Object::worldScale() const {
  const Mat4& m = world();
  // Lengths carry no sign, so a mirrored scale of -2 reads as 2.
  return {glm::length(Vec3(m[0])), glm::length(Vec3(m[1])), glm::length(Vec3(m[2]))};
}

void Object::setLocalPosition(Vec3 position) {
  position_ = position;
  moved();
}

void Object::setLocalRotation(Quat rotation) {
  rotation_ = rotation;
  moved();
}

void Object::setLocalScale(Vec3 scale) {
  scale_ = scale;
  moved();
}

void Object::setLocalPose(Vec3 position, Quat rotation, Vec3 scale) {
  position_ = position;
  rotation_ = rotation;
  scale_ = scale;
  moved();
}

void Object::setPosition(Vec3 position) { setLocalPosition(parent_ ? parent_->toLocal(position) : position); }

void Object::setRotation(Quat rotation) {
  setLocalRotation(parent_ ? glm::inverse(parent_->rotation()) * rotation : rotation);
}

void Object::setUp(Vec3 direction) { setRotation(fromTo(up(), direction) * rotation()); }

void Object::lookAt(Vec3 point, Vec3 up) { setRotation(lookRotation(point - position(), up)); }

void Object::turn(Vec3 ownAxis, float degrees) { setLocalRotation(rotation_ * aroundAxis(ownAxis, degrees)); }

void Object::turnInWorld(Vec3 axis, float degrees) { setRotation(aroundAxis(axis, degrees) * rotation()); }

void Object::turnAround(Vec3 point, Vec3 axis, float degrees) {
  Quat turn = aroundAxis(axis, degrees);
  // Turns the offset from the point: from x = 3, half a turn about the y axis through x = 1 leads
  // to x = -1.
  setPosition(point + turn * (position() - point));
  setRotation(turn * rotation());
}

Vec3 Object::toLocal(Vec3 worldPoint) const { return Vec3(glm::inverse(world()) * Vec4(worldPoint, 1)); }

}  // namespace engine
