#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Object.h"
#include "engine/resources/Loader.h"

namespace engine {

// A tree of objects to make copies of, read from one XML file:
//
//   <Object name="Lamp" tag="sofa" layer="11" active="false" position="0 1 0" rotation="0 90 0" scale="2">
//     <Light color="#ffeecc"/>                       a component of this object and its fields
//     <Image name="Icon" sprite="hd/coin"/>          with a name: a child that has this component
//     <Object name="Arm"> ... </Object>              a child
//     <Include template="map/bench" name="Seat"/>    a child made from another template
//     <Model file="cars/taxi" name="Car"/>           a child with all that a .glb holds below it
//     <Model file="cars/taxi" node="body/wheel"/>    a child that is this node of it
//   </Object>
//
// Capitals begin objects and components, small letters the values of the component around them. A child lies
// on its parent's layer unless it names its own. Include and Model may say anything that their top object and
// its components may say, and change what lies deeper by <Change path="Bg/Text" text="OK"/>.
class Template {
 public:
  explicit Template(Object& prototype, std::vector<std::string> problems = {});
  ~Template();
  Template(const Template&) = delete;
  Template& operator=(const Template&) = delete;

  // The prototype, to look at: it is never active and none of its components ever runs.
  Object& object() const { return *prototype_; }
  int objectCount() const { return count_; }
  int depth() const { return depth_; }
  // Resources that it names and that are missing.
  const std::vector<std::string>& problems() const { return problems_; }

 private:
  Ref<Object> prototype_;
  std::vector<std::string> problems_;
  int count_ = 0, depth_ = 0;
};

using TemplatePtr = std::shared_ptr<Template>;

// With its components, as far as they are registered, and all below it, in the same local pose under the
// parent. The components' `created` is called when all is there.
Object& copy(const Object& original, Object* parent = nullptr);
inline Object& instantiate(const Template& from, Object* parent = nullptr) {
  return copy(from.object(), parent);
}
// A built-in template; none when there is no such, which is logged once.
Object* instantiate(std::string_view path, Object* parent = nullptr);

template <>
struct Loader<Template> {
  static TemplatePtr load(Library& library, const std::string& path);
};

}  // namespace engine
