#pragma once
#include <concepts>
#include <limits>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/core/Curve.h"
#include "engine/core/Object.h"
#include "engine/core/math.h"
#include "engine/resources/Library.h"
#include "engine/templates/Registry.h"
#include "engine/templates/WiredCall.h"

namespace pugi {
struct xml_node_struct;
}

namespace engine {

struct TemplateFile;  // the file that is being read

struct TemplateError : std::runtime_error {  // begins with the file's name and line
  using std::runtime_error::runtime_error;
};

// How a value of type V is written. Whoever owns the type specializes this beside it, with one or both of
//
//   static V parse(const Reader& reader, const std::string& text);  // speed="2"
//   static V read(const Reader& element);                          // <burst time="1" count="20"/>
//
// and, when it holds a Ref, with `static V copy(const V& original, const Copies& copies)`.
template <class V>
struct Value;

// An element of a template: a component with its fields, or a value with parts of its own. What a field is
// called may stand there as an attribute or, for long texts, lists and values with parts, as elements inside:
//
//   <Particles rate="20" colors="#fff, #f00"> <burst time="1" count="20"/> </Particles>
//
// Whatever is wrong throws, with the file's name and line.
class Reader {
 public:
  Reader(TemplateFile& file, pugi::xml_node_struct* element, Object& object)
      : file_(file), element_(element), object_(object) {}

  bool has(std::string_view name) const;
  template <class V>
  V get(std::string_view name) const;  // throws when it is missing
  template <class V>
  V get(std::string_view name, V otherwise) const {
    return has(name) ? get<V>(name) : otherwise;
  }
  std::string text() const;  // what stands between the element's tags

  Object& object() const { return object_; }  // whose component this is
  Object* find(std::string_view path) const;  // in the same template, from its top; "." is the top itself
  // On this object, on one above it, else the first in the template.
  Component* nearest(const ComponentKind& kind) const;
  // By path, from the same pack or built in; "" is none. A missing one is noted in the log and reads as none.
  template <class T>
  std::shared_ptr<T> resource(const std::string& path) const {
    auto found = path.empty() ? nullptr : library().load<T>(path);
    if (!found && !path.empty()) missing(path);
    return found;
  }
  Library& library() const;
  void missing(const std::string& path) const;
  [[noreturn]] void fail(const std::string& why) const;

 private:
  template <class V>
  V parse(const std::string& text) const;
  std::optional<std::string> attribute(std::string_view name) const;
  std::vector<Reader> inside(std::string_view name) const;

  TemplateFile& file_;
  pugi::xml_node_struct* element_;
  Object& object_;
};

// --- Copying

class Copies {
 public:
  void add(const Tracked* original, Tracked* copy) { pairs_.emplace_back(original, copy); }
  // What in the copy stands for this part of the original; itself when it lies outside.
  template <class T>
  Ref<T> of(const Ref<T>& original) const {
    T* target = original.get();
    Tracked* copy = target ? find(target) : nullptr;
    return copy ? static_cast<T*>(copy) : target;
  }

 private:
  Tracked* find(const Tracked* original) const;
  std::vector<std::pair<const Tracked*, Tracked*>> pairs_;
  mutable std::unordered_map<const Tracked*, Tracked*> found_;  // made when first asked
};

// Lists are written with commas: "1, 2, 3", or as one element an item.
template <class V>
inline constexpr bool isList = false;
template <class V>
inline constexpr bool isList<std::vector<V>> = true;

std::vector<std::string> splitList(const std::string& text);

template <class V>
V copied(const V& original, const Copies& copies) {
  if constexpr (isList<V>) {
    V copy;
    copy.reserve(original.size());
    for (const auto& each : original) copy.push_back(copied<typename V::value_type>(each, copies));
    return copy;
  } else if constexpr (requires { Value<V>::copy(original, copies); }) {
    return Value<V>::copy(original, copies);
  } else {
    return original;
  }
}

template <class V>
V Reader::parse(const std::string& text) const {
  if constexpr (requires { Value<V>::parse(*this, text); })
    return Value<V>::parse(*this, text);
  else
    fail("needs an element of its own, not a text");
}

template <class V>
V Reader::get(std::string_view name) const {
  auto readOne = [&]<class One>(const Reader& element, One*) -> One {
    if constexpr (requires { Value<One>::read(element); })
      return Value<One>::read(element);
    else
      return element.parse<One>(element.text());
  };
  try {
    auto attribute = this->attribute(name);
    if constexpr (isList<V>) {
      using One = typename V::value_type;
      V list;
      if (attribute)
        for (auto& each : splitList(*attribute)) list.push_back(parse<One>(each));
      for (auto& each : inside(name)) list.push_back(readOne(each, static_cast<One*>(nullptr)));
      return list;
    } else {
      if (attribute) return parse<V>(*attribute);
      auto elements = inside(name);
      if (elements.size() != 1) throw std::invalid_argument("is needed once");
      return readOne(elements[0], static_cast<V*>(nullptr));
    }
  } catch (const TemplateError&) {
    throw;
  } catch (const std::exception& e) {
    fail(std::string(name) + ": " + e.what());
  }
}

template <class T, class V>
Field<T> field(std::string name, V T::*member) {
  return Field<T>({std::move(name),
                   [member](Component& to, const Reader& reader, std::string_view name) {
                     static_cast<T&>(to).*member = reader.get<V>(name);
                   },
                   [member](const Component& from, Component& to, const Copies& copies) {
                     static_cast<T&>(to).*member = copied<V>(static_cast<const T&>(from).*member, copies);
                   },
                   {}});
}

template <class T, class V, class Given>
Field<T> field(std::string name, V (T::*get)() const, void (T::*set)(Given)) {
  using Kept = std::remove_cvref_t<V>;
  return Field<T>({std::move(name),
                   [set](Component& to, const Reader& reader, std::string_view name) {
                     (static_cast<T&>(to).*set)(reader.get<Kept>(name));
                   },
                   [get, set](const Component& from, Component& to, const Copies& copies) {
                     (static_cast<T&>(to).*set)(copied<Kept>((static_cast<const T&>(from).*get)(), copies));
                   },
                   {}});
}

template <class T, class... Number>
Field<T> operation(std::string name, void (T::*call)(Number...)) {
  static_assert(sizeof...(Number) <= 1);
  return Field<T>({std::move(name), {}, {}, [call](Component& on, [[maybe_unused]] float number) {
                     (static_cast<T&>(on).*call)(Number(number)...);
                   }});
}

// --- The values there are

template <>
struct Value<bool> {
  static bool parse(const Reader&, const std::string& text);
};
int64_t parseWhole(const std::string& text, int64_t least, int64_t most);
float parseNumber(const std::string& text);
template <std::integral V>
struct Value<V> {
  static V parse(const Reader&, const std::string& text) {
    return V(parseWhole(text, std::numeric_limits<V>::min(), std::numeric_limits<V>::max()));
  }
};
template <std::floating_point V>
struct Value<V> {
  static V parse(const Reader&, const std::string& text) { return V(parseNumber(text)); }
};
template <>
struct Value<std::string> {
  static std::string parse(const Reader&, const std::string& text) { return text; }
};
template <>
struct Value<Vec2> {
  static Vec2 parse(const Reader&, const std::string& text);  // "1 2"; "1" stands for all
};
template <>
struct Value<Vec3> {
  static Vec3 parse(const Reader&, const std::string& text);
};
template <>
struct Value<Vec4> {
  static Vec4 parse(const Reader&, const std::string& text);  // also a colour: "#ff8000" or "#ff800080"
};
template <>
struct Value<Quat> {
  static Quat parse(const Reader&, const std::string& text);  // Euler degrees
};
template <>
struct Value<Curve> {
  // Keys with commas between: "0 1, 0.5 2, 1 0". Straight lines, unless a key adds its slopes: "0.5 2 0 0".
  static Curve parse(const Reader&, const std::string& text);
};

// Names for an enum: template <> inline constexpr Choices<Wrap> choices<Wrap>{{"once", Wrap::Once}, ...};
template <class E>
using Choice = std::pair<const char*, E>;
template <class E>
inline constexpr std::nullptr_t choices = nullptr;

template <class E>
requires std::is_enum_v<E>
struct Value<E> {
  static E parse(const Reader&, const std::string& text) {
    std::string known;
    for (auto& [name, value] : choices<E>) {
      if (text == name) return value;
      known += std::string(known.empty() ? "" : ", ") + name;
    }
    throw std::invalid_argument("'" + text + "' is none of " + known);
  }
};

// A link into the same template: "Arm/Lamp", or "." for its top.
template <class T>
struct Value<Ref<T>> {
  static Ref<T> parse(const Reader& reader, const std::string& path) {
    if (path.empty()) return {};
    Object* object = reader.find(path);
    if (!object) throw std::invalid_argument("there is no " + path);
    if constexpr (std::same_as<T, Object>) {
      return object;
    } else {
      T* found = object->get<T>();
      if (!found) throw std::invalid_argument(path + " lacks such a component");
      return found;
    }
  }
  static Ref<T> copy(const Ref<T>& original, const Copies& copies) { return copies.of(original); }
};

// For fields that need not be given.
template <class V>
struct Value<std::optional<V>> {
  static std::optional<V> parse(const Reader& reader, const std::string& text) {
    return Value<V>::parse(reader, text);
  }
};

// A resource by its path: TexturePtr, MeshPtr, ClipPtr and whatever else has a Loader.
template <class T>
struct Value<std::shared_ptr<T>> {
  static std::shared_ptr<T> parse(const Reader& reader, const std::string& path) {
    return reader.resource<T>(path);
  }
};

struct Sprite;
template <>
struct Value<Sprite> {
  static Sprite parse(const Reader& reader, const std::string& path);  // "hd/coin", "area/number#7"
};

template <>
struct Value<WiredCall> {  // "StoreItem.BuyPartClick 1"
  static WiredCall parse(const Reader&, const std::string& text);
  static WiredCall copy(const WiredCall& original, const Copies& copies);
};

}  // namespace engine
