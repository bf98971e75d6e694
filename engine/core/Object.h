#pragma once
#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/core/math.h"

namespace engine {

class Component;
class Rect;

enum class Keep { World, Local };  // which pose stays as it was under a new parent

namespace detail {
// Set while poses are still to be worked out (rows and columns of the UI). Whoever reads a pose calls it
// first, so that what is read is always current.
inline void (*settlePoses)() = nullptr;
}  // namespace detail

// A named place in the scene with a pose, children and components. The scene owns the objects at its top and
// every object its children; everybody else holds a Ref.
class Object final : public Tracked {
 public:
  static Object& make(std::string name, Object* parent = nullptr, int layer = 0);
  ~Object() override;

  std::string name, tag;
  int layer = 0;  // 0..31

  struct Origin {  // the template that it came from, for whoever reports a fault
    const std::string* file = nullptr;
    int line = 0;
  } origin;

  // --- Activity. An inactive object gets no hooks, is not drawn, heard or hit, but is still found.
  bool activeSelf() const { return activeSelf_; }
  bool active() const { return active_; }  // it and all above it
  void setActive(bool active);

  // --- Tree
  Object* parent() const { return parent_; }
  void setParent(Object* parent, Keep keep = Keep::World);
  const std::vector<std::unique_ptr<Object>>& children() const { return children_; }
  Object& child(size_t index) const { return *children_.at(index); }
  size_t index() const;  // among its siblings
  void setIndex(size_t index);
  void setFirst() { setIndex(0); }
  void setLast() { setIndex(size_t(-1)); }
  bool isBelow(const Object& other) const;  // also true for itself

  Object* find(std::string_view path) const;  // below this one: "a/b/c"
  // Depth first in child order, this one included.
  Object* findDeep(std::string_view name);
  Object* findDeep(const std::function<bool(const Object&)>& fits);
  void visit(const std::function<void(Object&)>& each);
  std::string path() const;  // from the root: "/Canvas/PanelPopup"

  // It and all below it leave the scene, the look-ups and the physics at once, and every Ref to them reads
  // as none. The memory goes at the end of the frame.
  void destroy();
  void destroyChildren();

  // --- Components
  template <class T, class... Args>
  T& add(Args&&... args);
  // Without its "created" call, for whoever builds a tree: `wake` gives that to all at the end.
  Component& attach(std::unique_ptr<Component> component);
  void wake();
  template <class T>
  T* get() const;
  template <class T>
  T& need() const;  // throws if there is none
  template <class T>
  std::vector<T*> getBelow(bool inactiveToo = true) const;  // this one included
  template <class T>
  T* getFirstBelow() const;
  const std::vector<std::unique_ptr<Component>>& components() const { return components_; }

  // --- Pose
  Rect* rect() const { return rect_; }  // its place in the UI; none for objects of the world
  Vec3 localPosition() const {
    if (detail::settlePoses) [[unlikely]]
      detail::settlePoses();
    return position_;
  }
  Quat localRotation() const { return rotation_; }
  Vec3 localEuler() const { return toEuler(rotation_); }
  Vec3 localScale() const { return scale_; }
  void setLocalPosition(Vec3 position);
  void setLocalRotation(Quat rotation);
  void setLocalEuler(Vec3 degrees) { setLocalRotation(fromEuler(degrees)); }
  void setLocalScale(Vec3 scale);
  void setLocalScale(float scale) { setLocalScale(Vec3(scale)); }
  void setLocalPose(Vec3 position, Quat rotation, Vec3 scale);

  Vec3 position() const { return Vec3(world()[3]); }
  Quat rotation() const;
  Vec3 euler() const { return toEuler(rotation()); }
  Vec3 worldScale() const;
  void setPosition(Vec3 position);
  void setRotation(Quat rotation);
  void setEuler(Vec3 degrees) { setRotation(fromEuler(degrees)); }
  const Mat4& world() const;  // from local space to the world

  Vec3 forward() const { return rotation() * kForward; }
  Vec3 right() const { return rotation() * kRight; }
  Vec3 up() const { return rotation() * kUp; }
  void setForward(Vec3 direction) { setRotation(lookRotation(direction)); }
  void setUp(Vec3 direction);
  void lookAt(Vec3 point, Vec3 up = kUp);
  void turn(Vec3 ownAxis, float degrees);
  void turnInWorld(Vec3 axis, float degrees);
  void turnAround(Vec3 point, Vec3 axis, float degrees);
  Vec3 toWorld(Vec3 localPoint) const { return Vec3(world() * Vec4(localPoint, 1)); }
  Vec3 toLocal(Vec3 worldPoint) const;
  Vec3 directionToWorld(Vec3 direction) const { return rotation() * direction; }
  Vec3 directionToLocal(Vec3 direction) const { return glm::inverse(rotation()) * direction; }

 private:
  friend class Scene;
  friend class Component;
  friend class Rect;
  explicit Object(std::string name);
  void moved();
  void refreshActive();
  void tellCreated();
  void tellActivity();
  void forgetAll();
  std::unique_ptr<Object> leaveParent();
  std::vector<std::unique_ptr<Object>>& siblings() const;

  Object* parent_ = nullptr;
  std::vector<std::unique_ptr<Object>> children_;
  std::vector<std::unique_ptr<Component>> components_;
  Rect* rect_ = nullptr;
  Vec3 position_{0}, scale_{1};
  Quat rotation_{1, 0, 0, 0};
  mutable Mat4 world_{1};
  mutable bool worldKnown_ = false;
  bool activeSelf_ = true, active_ = true, watched_ = false, gone_ = false;
};

// The objects without a parent, and what was destroyed in this frame.
class Scene {
 public:
  Scene();
  const std::vector<std::unique_ptr<Object>>& top() const { return top_; }
  Object* find(std::string_view path) const;        // "/Canvas/ChatPopups"
  Object* findByName(std::string_view name) const;  // anywhere, depth first
  // What is made below this one lies outside the scene, to make copies of: it is never active, no look-up
  // finds it, and `clear` leaves it.
  Object& prototypes() const { return *prototypes_; }
  void freeDestroyed();
  void clear();
  ~Scene();

 private:
  friend class Object;
  std::vector<std::unique_ptr<Object>> top_, destroyed_;
  std::unique_ptr<Object> prototypes_;
  std::vector<std::unique_ptr<Component>> destroyedComponents_;
  friend class Component;
};

Scene& scene();

}  // namespace engine

#include "engine/core/Component.h"

namespace engine {

template <class T, class... Args>
T& Object::add(Args&&... args) {
  auto component = newComponent<T>(std::forward<Args>(args)...);
  T& made = *component;
  attach(std::move(component));
  static_cast<Component&>(made).wake();
  return made;
}

template <class T>
T* Object::get() const {
  for (auto& component : components_)
    if (auto* found = dynamic_cast<T*>(component.get())) return found;
  return nullptr;
}

template <class T>
T& Object::need() const {
  if (T* found = get<T>()) return *found;
  throw std::logic_error(path() + " lacks a component");
}

template <class T>
std::vector<T*> Object::getBelow(bool inactiveToo) const {
  std::vector<T*> found;
  const_cast<Object*>(this)->visit([&](Object& each) {
    if (!inactiveToo && !each.active()) return;
    for (auto& component : each.components_)
      if (auto* fits = dynamic_cast<T*>(component.get())) found.push_back(fits);
  });
  return found;
}

template <class T>
T* Object::getFirstBelow() const {
  if (T* found = get<T>()) return found;
  for (auto& child : children_)
    if (T* found = child->getFirstBelow<T>()) return found;
  return nullptr;
}

}  // namespace engine
