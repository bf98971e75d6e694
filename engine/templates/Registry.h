#pragma once
#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/Component.h"

namespace engine {

class Reader;  // one component's element in a template, with what its values may refer to
class Copies;  // what in a copy stands for a part of the original

// What a template may say to a component: the value of a field, or an operation that a button can call.
struct Member {
  std::string name;
  std::function<void(Component&, const Reader&, std::string_view name)> read;
  std::function<void(const Component& from, Component& to, const Copies&)> copy;
  std::function<void(Component&, float number)> call;
};

template <class T>
struct Field : Member {
  explicit Field(Member member) : Member(std::move(member)) {}
  template <class Base>
  requires(std::derived_from<T, Base> && !std::same_as<T, Base>) Field(Field<Base> inherited)
      : Member(std::move(inherited)) {}
};

// Defined in engine/templates/Reader.h, which the source file that registers a class includes.
template <class T, class V>
Field<T> field(std::string name, V T::*member);
template <class T, class V, class Given>
Field<T> field(std::string name, V (T::*get)() const, void (T::*set)(Given));
template <class T, class... Number>
Field<T> operation(std::string name, void (T::*call)(Number...));

struct ComponentKind {
  std::string name;
  std::function<std::unique_ptr<Component>()> make;
  std::vector<Member> members;
  std::vector<std::string> beside;  // kinds that the same element also makes, and whose fields it may give

  const Member* member(std::string_view name) const;
};

void registerKind(ComponentKind kind, const std::type_info& type);
const ComponentKind* findKind(std::string_view name);
const ComponentKind* findKind(const std::type_info& type);
const ComponentKind* kindOf(const Component& component);  // none for a class that is not registered

// What templates may name: content can only use what registered itself here, in the class's own source file:
//
//   static const Registered<NameScript> registered("NameScript", {
//       field("speed", &NameScript::speed),
//       field("text", &NameScript::text, &NameScript::setText),
//       field("light", &NameScript::light),  // a Ref<Object> or Ref<Component>: a path in the same template
//       operation("Click", &NameScript::Click),  // onClick="NameScript.Click" or ="NameScript.Click 2"
//   });
//
// The fields are also what a copy of a live object takes over, so what "get" returns must be what "set" was
// given. They are set before `created`.
template <class T>
struct Registered {
  explicit Registered(std::string name, std::vector<Field<T>> fields = {},
                      std::vector<std::string> beside = {}) {
    ComponentKind kind{std::move(name), [] { return newComponent<T>(); }, {}, std::move(beside)};
    for (auto& each : fields) kind.members.push_back(std::move(each));
    registerKind(std::move(kind), typeid(T));
  }
};

}  // namespace engine
