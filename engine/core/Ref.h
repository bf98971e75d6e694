#pragma once
#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <type_traits>

namespace engine {

// What a Ref can point at: objects and components. Main thread only.
class Tracked {
 public:
  Tracked();
  Tracked(const Tracked&) = delete;
  Tracked& operator=(const Tracked&) = delete;
  virtual ~Tracked();

 protected:
  // From here on every Ref to this reads as none, though the memory stays until the end of the frame.
  void forget();

 private:
  template <class T>
  friend class Ref;
  uint32_t slot_, generation_;
};

namespace detail {
struct Slot {
  Tracked* target = nullptr;
  uint32_t generation = 0;
};
extern Slot* slots;
}  // namespace detail

// Following a Ref whose target is gone. The caller of the hook or handler catches and logs it.
struct GoneError : std::logic_error {
  GoneError() : std::logic_error("used an object that is gone") {}
};

// A link to an object or component that does not own it. Once the target is destroyed, it reads as none.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) {
    if (target) {
      slot_ = static_cast<Tracked*>(target)->slot_;
      generation_ = static_cast<Tracked*>(target)->generation_;
    }
  }
  Ref(T& target) : Ref(&target) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(other.get()) {}

  T* get() const {
    if (!generation_ || detail::slots[slot_].generation != generation_) return nullptr;
    return static_cast<T*>(detail::slots[slot_].target);
  }
  explicit operator bool() const { return get() != nullptr; }
  T& operator*() const {
    if (T* target = get()) return *target;
    throw GoneError();
  }
  T* operator->() const { return &**this; }
  friend bool operator==(const Ref& a, const Ref& b) { return a.get() == b.get(); }

 private:
  uint32_t slot_ = 0, generation_ = 0;
};

}  // namespace engine
