#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/math.h"

namespace engine {

class Reader;  // one component's element in a template, with what its values may refer to

// What templates may name: content can only use what registered itself here, in the class's own source file:
//
//   static const Registered<NameScript> registered("NameScript", {
//       field("speed", &NameScript::speed),
//       field("light", &NameScript::light),  // a Ref<Object> or Ref<Component>: a path in the same template
//   });
template <class T>
struct Field {
  std::string name;
  std::function<void(T&, const Reader&, std::string_view name)> read;
};

struct ComponentKind {
  std::string name;
  std::function<std::unique_ptr<Component>()> make;
  std::function<void(Component&, const Reader&)> read;
  std::vector<std::string> fields;
};

void registerKind(ComponentKind kind);
const ComponentKind* findKind(std::string_view name);

template <class T, class V>
Field<T> field(std::string name, V T::*member);  // defined with the Reader, in engine/templates/Reader.h

template <class T>
struct Registered {
  Registered(std::string name, std::vector<Field<T>> fields) {
    ComponentKind kind{std::move(name), [] { return newComponent<T>(); }, {}, {}};
    for (auto& each : fields) kind.fields.push_back(each.name);
    kind.read = [fields = std::move(fields)](Component& component, const Reader& reader) {
      for (auto& each : fields) each.read(static_cast<T&>(component), reader, each.name);
    };
    registerKind(std::move(kind));
  }
};

}  // namespace engine
