/*
 * Keeps the table of component classes that templates can name, filled by Registered objects
 * through registerKind and then searched by name or C++ type. The pointers handed out stay valid
 * because map entries do not move.
 */
#include "engine/templates/Registry.h"

#include <algorithm>
#include <map>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

namespace engine {

struct Kinds {
  std::map<std::string, ComponentKind, std::less<>> byName;
  std::unordered_map<std::type_index, const ComponentKind*> byType;
};

static Kinds& kinds() {
  static Kinds all;  // filled before main
  return all;
}

// The name is copied first because kind is moved into the map.
void registerKind(ComponentKind kind, const std::type_info& type) {
  auto name = kind.name;
  auto [place, isNew] = kinds().byName.emplace(name, std::move(kind));
  if (!isNew) throw std::logic_error("two components are called " + name);
  kinds().byType.emplace(type, &place->second);
}

const ComponentKind* findKind(std::string_view name) {
  auto found = kinds().byName.find(name);
  return found == kinds().byName.end() ? nullptr : &found->second;
}

const ComponentKind* findKind(const std::type_info& type) {
  auto found = kinds().byType.find(type);
  return found == kinds().byType.end() ? nullptr : found->second;
}

// The typeid is that of the object's actual class, so an unregistered subclass gives none even if
// its base is registered.
const ComponentKind* kindOf(const Component& component) { return findKind(typeid(component)); }

const Member* ComponentKind::member(std::string_view wanted) const {
  auto found = std::ranges::find(members, wanted, &Member::name);
  return found == members.end() ? nullptr : &*found;
}

}  // namespace engine
