#pragma once
#include <array>
#include <concepts>
#include <functional>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/core/Object.h"

namespace engine {

class Library;

struct PartNeed {
  std::string path;
  const std::type_info* kind;  // the component that it must have; none for any object
  bool required;
  std::function<bool(const Object&)> fits;
};

// A child that a class works with, or several. Where it is missing, the member is none.
template <class T>
struct Part {
  struct Entry {
    PartNeed need;
    std::function<void(T&, Object*)> set;
  };
  std::vector<Entry> entries;

  Part() = default;
  template <class Base>
  requires(std::derived_from<T, Base> && !std::same_as<T, Base>) Part(const Part<Base>& inherited) {
    for (auto& each : inherited.entries) entries.push_back({each.need, each.set});
  }

  template <class V>
  void add(std::string path, bool required, std::function<Ref<V>&(T&)> member) {
    Entry entry{{std::move(path), nullptr, required, [](const Object&) { return true; }}, {}};
    if constexpr (std::same_as<V, Object>) {
      entry.set = [member](T& owner, Object* found) { member(owner) = found; };
    } else {
      entry.need.kind = &typeid(V);
      entry.need.fits = [](const Object& found) { return found.get<V>() != nullptr; };
      entry.set = [member](T& owner, Object* found) { member(owner) = found ? found->get<V>() : nullptr; };
    }
    entries.push_back(std::move(entry));
  }
};

template <class T, class V>
Part<T> part(std::string path, Ref<V> T::*member, bool required = true) {
  Part<T> part;
  part.template add<V>(std::move(path), required, [member](T& owner) -> Ref<V>& { return owner.*member; });
  return part;
}
// "Answer{}" stands for Answer0, Answer1 and so on.
template <class T, class V, size_t N>
Part<T> part(const std::string& path, std::array<Ref<V>, N> T::*member, bool required = true) {
  Part<T> part;
  size_t mark = path.find("{}");
  for (size_t i = 0; i < N; ++i)
    part.template add<V>(path.substr(0, mark) + std::to_string(i) + path.substr(mark + 2), required,
                         [member, i](T& owner) -> Ref<V>& { return (owner.*member)[i]; });
  return part;
}
template <class T, class Member>
Part<T> optionalPart(std::string path, Member T::*member) {
  return part(std::move(path), member, false);
}

struct DeclaredParts {
  const std::type_info* owner;
  std::vector<std::string> templates;
  std::function<bool(const Component&)> isOwner;  // for components: wherever one of them sits
  std::vector<PartNeed> needs;
};
void declareParts(DeclaredParts declared);
Object* findPart(Object& root, const PartNeed& need,
                 const std::type_info& owner);  // logs once what is missing

// The parts of a template that a class works with, declared beside its code:
//
//   static const Binding<InfoPopup> parts({"NewUI/Prefabs/VX2/Popups/InfoPopup"}, {
//       part("Bg/Info", &InfoPopup::info),  // a Ref<Label>: the child and what it must be
//       part("Bg/Bot/BtnLeft", &InfoPopup::left),
//       optionalPart("Bg/Bot/BtnLeft/Icon", &InfoPopup::icon),
//   });
//   ...
//   parts.bind(*this, root);  // once, when it is built
//
// A component that sits in templates names none: it binds in `created`, and every template that has it is
// checked. `checkTemplates` lists what is missing anywhere.
template <class T>
class Binding {
 public:
  Binding(std::vector<std::string> templates, std::vector<Part<T>> parts) {
    DeclaredParts declared{&typeid(T), std::move(templates), {}, {}};
    if constexpr (std::derived_from<T, Component>)
      if (declared.templates.empty())
        declared.isOwner = [](const Component& each) { return dynamic_cast<const T*>(&each) != nullptr; };
    for (auto& part : parts) {
      for (auto& each : part.entries) {
        declared.needs.push_back(each.need);
        entries_.push_back(std::move(each));
      }
    }
    declareParts(std::move(declared));
  }
  explicit Binding(std::vector<Part<T>> parts) requires std::derived_from<T, Component>
      : Binding(std::vector<std::string>(), std::move(parts)) {}

  void bind(T& owner, Object& root) const {
    for (auto& each : entries_) each.set(owner, findPart(root, each.need, typeid(T)));
  }

 private:
  std::vector<typename Part<T>::Entry> entries_;
};

// Reads every built-in template and lists what is wrong: damaged ones, missing resources, and parts that code
// binds and a template lacks. Each line begins with the file and line: "NewUI/Bench.xml:12: ...".
std::vector<std::string> checkTemplates();
std::vector<std::string> checkTemplates(Library& library, const std::vector<std::string>& paths);

}  // namespace engine
