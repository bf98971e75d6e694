#pragma once
#include "engine/core/Ref.h"

namespace engine {

class Component;
struct Member;
template <class V>
struct Value;

// An operation of a component, wired in a template: "StoreItem.BuyPartClick 1". The component is the nearest
// of that kind: on the same object, on one above it, else anywhere in the template.
class WiredCall {
 public:
  void operator()() const;  // does nothing when the component is gone
  explicit operator bool() const { return operation_ && target_; }

 private:
  friend struct Value<WiredCall>;
  Ref<Component> target_;
  const Member* operation_ = nullptr;
  float number_ = 0;
};

}  // namespace engine
