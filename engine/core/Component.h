#pragma once
#include <cstdint>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/core/Ref.h"

namespace engine {

class Object;
enum class Keep;

// Something an object has: a picture, a collider, a sound source, a behaviour.
class Component : public Tracked {
 public:
  Object& object() const { return *object_; }
  bool enabledSelf() const { return enabledSelf_; }
  bool enabled() const { return live_; }  // it, its object and all above
  void setEnabled(bool enabled);
  // Leaves its object; the memory goes at the end of the frame.
  void remove();

  // Inside the call that makes it, parents before children, also on inactive objects. Its children exist.
  virtual void created() {}
  // Each change of effective activity.
  virtual void becameEnabled() {}
  virtual void becameDisabled() {}
  virtual void destroyed() {}

 protected:
  bool awake() const { return created_; }  // not in a prototype, and not while a tree is still being built
  // For parts of the engine: it stands on its object now, and nobody has set its values yet.
  virtual void attached() {}
  // Called when the world pose became another, once until the pose is read again.
  void watchPose();
  virtual void poseChanged() {}
  virtual void parentChanged(Keep /*keep*/) {}
  virtual void childrenChanged() {}

 private:
  friend class Object;
  void wake();
  void refresh();  // sends becameEnabled or becameDisabled when due
  void end();

  Object* object_ = nullptr;
  bool enabledSelf_ = true, created_ = false, live_ = false, gone_ = false, watchesPose_ = false;
};

// Who is called first: `First` is Main's, `Last` that of whoever ends the frame's input.
enum class Turn : uint8_t { First, Normal, Last };

// A component with hooks of the loop. Only the hooks that a class overrides are ever called; keep them
// public.
class Behaviour : public Component {
 public:
  virtual void started() {}      // once, before its first step or frame; its creator has set the fields
  virtual void step() {}         // each physics step
  virtual void frame() {}        // each frame
  virtual void late() {}         // after animation: poses are final
  virtual void afterRender() {}  // after drawing
  virtual void triggerEnter(Object& /*other*/) {}
  virtual void paused(bool /*paused*/) {}
  virtual void quit() {}

  static constexpr Turn turn = Turn::Normal;  // a class that needs another one hides this

  enum Hook : uint8_t { Step, Frame, Late, AfterRender, TriggerEnter, HookCount };

 private:
  template <class T, class... Args>
  friend std::unique_ptr<T> newComponent(Args&&...);
  friend class Hooks;
  uint8_t hooks_ = 0;
  Turn turn_ = Turn::Normal;
  bool started_ = false;
  uint32_t places_[HookCount] = {};
};

// Every component is made here: it notes which hooks the class overrides.
template <class T, class... Args>
std::unique_ptr<T> newComponent(Args&&... args) {
  auto made = std::make_unique<T>(std::forward<Args>(args)...);
  if constexpr (std::is_base_of_v<Behaviour, T>) {
    auto note = [&]<class Own, class Base>(Own, Base, Behaviour::Hook hook) {
      if (!std::is_same_v<Own, Base>) made->Behaviour::hooks_ |= uint8_t(1 << hook);
    };
    note(&T::step, &Behaviour::step, Behaviour::Step);
    note(&T::frame, &Behaviour::frame, Behaviour::Frame);
    note(&T::late, &Behaviour::late, Behaviour::Late);
    note(&T::afterRender, &Behaviour::afterRender, Behaviour::AfterRender);
    note(&T::triggerEnter, &Behaviour::triggerEnter, Behaviour::TriggerEnter);
    made->Behaviour::turn_ = T::turn;
  }
  return made;
}

}  // namespace engine
