/*
 * Turns a template's XML into a tree of objects with components. The loader parses the file and
 * hands it to a Builder, which works in two passes: the first makes the tree, copying included
 * templates and the nodes of models, and queues an Element for what it meets; the second reads the
 * attributes and value children of these into component members or the object's own state. Both
 * passes share elements_, whose order decides which value wins. file_.top is set as soon as a
 * first object exists, so that the loader can destroy a half-built tree when something throws.
 */
#include <algorithm>
#include <cctype>
#include <functional>

#include "engine/templates/LayerNames.h"
#include "engine/templates/ModelShower.h"
#include "engine/templates/Template.h"
#include "engine/templates/TemplateFile.h"
#include "engine/templates/copying.h"

namespace engine {

// More than any honest template has. Files that include each other could otherwise grow without end.
static constexpr int kMostObjects = 20'000, kDeepest = 100;

// A tag that begins in lower case holds the value of a field; other tags make or change something.
// The cast is needed because islower is undefined for negative chars.
static bool isValue(const pugi::xml_node& element) {
  return std::islower(static_cast<unsigned char>(element.name()[0])) != 0;
}

// Kinds are compared by address, so only the exact kind matches, and of several such components
// the first is taken.
static Component* findComponent(const Object& object, const ComponentKind& kind) {
  for (auto& each : object.components())
    if (kindOf(*each) == &kind) return each.get();
  return nullptr;
}

namespace {

// Makes all objects and components first, then gives these their fields, since those may refer to each other.
class Builder {
 public:
  explicit Builder(TemplateFile& file) : file_(file) {}
  void build();

 private:
  struct Element {
    pugi::xml_node xml;
    Object* object;
    std::vector<Component*> components;  // who may find fields here, the one that it names first
    bool isObject;                       // it may give the object's own name, pose and so on, too
  };
  Object& makeObject(const pugi::xml_node& xml, Object& parent, int depth);
  void makeInside(const pugi::xml_node& xml, Object& object, int depth, bool mayChange);
  Object& include(const pugi::xml_node& xml, Object& parent, int depth);
  Object& includeModel(const pugi::xml_node& xml, Object& parent, int depth);
  void change(const pugi::xml_node& xml, Object& object, int depth);
  std::vector<Component*> makeComponent(const pugi::xml_node& xml, Object& object, bool mayChange);
  void at(const pugi::xml_node& xml, const std::function<void()>& work);
  int layerOf(const pugi::xml_node& xml, int otherwise);
  void count(const pugi::xml_node& xml, int more, int depth);
  void read(const Element& element);
  bool readOwn(const Element& element, const std::string& name);

  TemplateFile& file_;
  std::vector<Element> elements_;
  // Objects so far, including those copied from other templates.
  int count_ = 0;
};

}  // namespace

void Builder::build() {
  file_.top = &makeObject(file_.document.document_element(), scene().prototypes(), 1);
  // Elements are read as they were queued, an outer one before those inside it, so where both set
  // the same field the inner one has the last word.
  for (auto& each : elements_) at(each.xml, [&] { read(each); });
}

// What goes wrong in the work is told with the element's place.
void Builder::at(const pugi::xml_node& xml, const std::function<void()>& work) {
  try {
    work();
  } catch (const TemplateError&) {
    // This one already names a place, nearer to the cause; wrapping it again would put a second
    // place in front.
    throw;
  } catch (const std::exception& e) {
    file_.fail(xml, e.what());
  }
}

// A local static exists by its first use, even if a LayerNames is constructed before main begins.
static std::map<std::string, int>& layerNames() {
  static std::map<std::string, int> names;
  return names;
}

// merge leaves present entries alone: a name that is registered twice keeps its first number.
LayerNames::LayerNames(std::map<std::string, int> names) { layerNames().merge(std::move(names)); }

// A registered name goes first; other text is read as a number with the bounds 0 and 31.
int layerCalled(const std::string& text) {
  constexpr int kLast = 31;
  const auto named = layerNames().find(text);
  return named != layerNames().end() ? named->second : int(parseWhole(text, 0, kLast));
}

int Builder::layerOf(const pugi::xml_node& xml, int otherwise) {
  int layer = otherwise;
  if (const auto given = xml.attribute("layer")) at(xml, [&] { layer = layerCalled(given.value()); });
  return layer;
}

// Exactly 20,000 objects and a depth of 100 still pass; one more of either throws at this element.
void Builder::count(const pugi::xml_node& xml, int more, int depth) {
  count_ += more;
  if (count_ > kMostObjects) file_.fail(xml, "too many objects");
  if (depth > kDeepest) file_.fail(xml, "too deep");
}

Object& Builder::makeObject(const pugi::xml_node& xml, Object& parent, int depth) {
  std::string name = xml.name();
  if (name == "Include") return include(xml, parent, depth);
  if (name == "Model") return includeModel(xml, parent, depth);
  count(xml, 1, depth);
  Object& object = Object::make(xml.attribute("name").value(), &parent, parent.layer);
  if (!file_.top) file_.top = &object;  // so that it can be removed if the rest fails
  object.origin = {file_.name, file_.lineOf(xml)};
  object.layer = layerOf(xml, object.layer);
  std::vector<Component*> components;
  // Another tag names a component kind: the element then makes an object and puts that component
  // on it, and its attributes may give fields of both.
  if (name != "Object") at(xml, [&] { components = makeComponent(xml, object, false); });
  elements_.push_back({xml, &object, std::move(components), true});
  makeInside(xml, object, depth, false);
  return object;
}

// Sorts the child elements: values wait for `read`, a Change goes to the object at its path,
// whatever makes objects or has a name becomes a child, and the rest are components of this
// object. With `mayChange`, as inside Include, Model and Change, a component tag picks the
// component that is already there instead of adding a second one. Named objects made in here start
// again without it.
void Builder::makeInside(const pugi::xml_node& xml, Object& object, int depth, bool mayChange) {
  for (auto& each : xml.children()) {
    std::string name = each.name();
    if (each.type() != pugi::node_element || isValue(each)) continue;
    if (name == "Change") {
      // Looked up at once, in the tree as far as it is built, so a Change must stand after the
      // object that it names.
      Object* target = object.find(each.attribute("path").value());
      if (!target) file_.fail(each, std::string("there is no ") + each.attribute("path").value());
      change(each, *target, depth);
    } else if (name == "Object" || name == "Include" || name == "Model" || each.attribute("name")) {
      makeObject(each, object, depth + 1);
    } else {
      at(each, [&] { elements_.push_back({each, &object, makeComponent(each, object, mayChange), false}); });
    }
  }
}

Object& Builder::include(const pugi::xml_node& xml, Object& parent, int depth) {
  std::string path = xml.attribute("template").value();
  TemplatePtr source;
  at(xml, [&] { source = file_.library.need<Template>(path); });
  if (!source) file_.fail(xml, "there is no template " + path);
  // Checked before copying, so that a source too large is refused before it costs anything. The
  // copy's top takes this element's own level, hence the 1 less: at depth 3, a source whose
  // depth() is 4 is checked as 3 + 4 - 1 = 6.
  count(xml, source->objectCount(), depth + source->depth() - 1);
  // It is not woken here, since the tree being built is a prototype itself.
  Object& object = copyAsleep(source->object(), &parent);
  if (!file_.top) file_.top = &object;
  if (auto name = xml.attribute("name")) object.name = name.value();  // others may refer to it
  const int before = object.layer, layer = layerOf(xml, before);
  // Objects that shared the layer of the copy's top follow it, those elsewhere stay: layers 0, 0
  // and 5 become 8, 8 and 5 when the Include gives layer 8.
  object.visit([&](Object& each) {
    if (each.layer == before) each.layer = layer;
  });
  change(xml, object, depth);
  return object;
}

static ShowNode& shower() {
  static ShowNode show;
  return show;
}

// Replaces the function set before. While there is none, models give bare objects without meshes.
ModelShower::ModelShower(ShowNode show) { shower() = std::move(show); }

Object& Builder::includeModel(const pugi::xml_node& xml, Object& parent, int depth) {
  std::string path = xml.attribute("file").value(), wanted = xml.attribute("node").value();
  ModelPtr model;
  at(xml, [&] { model = file_.library.need<Model>(path); });
  if (!model) file_.fail(xml, "there is no model " + path);
  int top = wanted.empty() ? -1 : model->findNode(wanted);
  if (!wanted.empty() && top < 0) file_.fail(xml, path + " has no node " + wanted);

  // The whole tree goes below an object of its own, a node becomes that object.
  Object& object = Object::make(xml.attribute("name").value(), &parent, parent.layer);
  if (!file_.top) file_.top = &object;
  object.layer = layerOf(xml, object.layer);
  std::vector<Ref<Object>> objects(model->nodes.size());
  for (size_t i = 0; i < objects.size(); ++i) {
    auto& node = model->nodes[i];
    // Parents must stand before their children in the nodes, because a node whose parent has no
    // object yet is skipped. The same rule leaves out what lies outside the wanted node: of body,
    // arm, hand and finger, each below the one before, wanting the hand skips body and arm, makes
    // the hand `object` itself and puts the finger below it.
    Object* above = node.parent < 0 ? (top < 0 ? &object : nullptr) : objects[size_t(node.parent)].get();
    bool isTop = int(i) == top;
    if (!above && !isTop) continue;
    // All nodes count at this element's depth, however deep the model's own tree goes.
    count(xml, 1, depth);
    objects[i] = isTop ? object : Object::make(node.name, above, object.layer);
    if (isTop && object.name.empty()) object.name = node.name;
    objects[i]->setLocalPose(node.position, node.rotation, node.scale);
  }
  // Without a slash rfind gives npos, and npos + 1 is 0, so the whole path becomes the name.
  if (object.name.empty()) object.name = path.substr(path.rfind('/') + 1);
  object.visit([&](Object& each) { each.origin = {file_.name, file_.lineOf(xml)}; });

  // A second pass, since a bone may stand further down the list than the mesh it moves. Bones
  // outside the wanted part are passed on as empty references.
  for (size_t i = 0; i < objects.size(); ++i) {
    auto& node = model->nodes[i];
    if (!objects[i] || !node.mesh || !shower()) continue;
    std::vector<Ref<Object>> bones;
    for (int bone : node.bones) bones.push_back(objects[size_t(bone)]);
    shower()(*objects[i], *model, node, std::move(bones));
  }
  change(xml, object, depth);
  return object;
}

// Gathers the components that the object has at this moment, so an attribute here can set a field
// of whichever has it first. Components attached by the tags inside come too late for that list
// and get their own elements.
void Builder::change(const pugi::xml_node& xml, Object& object, int depth) {
  std::vector<Component*> components;
  for (auto& each : object.components()) components.push_back(each.get());
  elements_.push_back({xml, &object, std::move(components), true});
  makeInside(xml, object, depth, true);
}

// The component that the tag names comes first in the result, before those newly made beside it.
// `read` needs this order to decide who gets a field, and `readOwn` takes the first one for
// `enabled`.
std::vector<Component*> Builder::makeComponent(const pugi::xml_node& xml, Object& object, bool mayChange) {
  auto* kind = findKind(xml.name());
  if (!kind) file_.fail(xml, std::string("nothing is called ") + xml.name());
  std::vector<Component*> made;
  for (auto& name : kind->beside) {
    auto* other = findKind(name);
    if (!other) file_.fail(xml, kind->name + " wants a " + name + ", which nothing is called");
    // What the object has already keeps its values: a label in a button does not move the button.
    if (!findComponent(object, *other)) made.push_back(&object.attach(other->make()));
  }
  auto* found = mayChange ? findComponent(object, *kind) : nullptr;
  made.insert(made.begin(), found ? found : &object.attach(kind->make()));
  return made;
}

// --- Fields

void Builder::read(const Element& element) {
  // A field belongs to the first component that has it; they are set in the order in which these name them.
  Reader reader(file_, element.xml.internal_object(), *element.object);
  // The names that nobody has taken yet. A child element whose name is already listed is not
  // added, so a field given in both ways is handled once.
  std::vector<std::string> left;
  for (auto& each : element.xml.attributes()) left.emplace_back(each.name());
  for (auto& each : element.xml.children())
    if (each.type() == pugi::node_element && isValue(each) &&
        std::ranges::find(left, each.name()) == left.end())
      left.emplace_back(each.name());

  for (Component* component : element.components) {
    for (auto& member : kindOf(*component)->members) {
      auto given = std::ranges::find(left, member.name);
      // A member that cannot be read leaves its name in the list, where it ends in the error below
      // unless `readOwn` takes it.
      if (given == left.end() || !member.read) continue;
      member.read(*component, reader, member.name);
      left.erase(given);
    }
  }
  const std::string kind = element.xml.name();
  for (auto& name : left)
    if (!readOwn(element, name))
      file_.fail(element.xml, element.isObject ? kind + " has no " + name
                                               : kind + " without a name has no " + name + " of its own");
}

// What belongs to no component: the object's own state, or whether the component is on.
bool Builder::readOwn(const Element& element, const std::string& name) {
  Reader reader(file_, element.xml.internal_object(), *element.object);
  std::string kind = element.xml.name();
  if (name == "enabled" && findKind(kind)) {
    // If the tag is a kind, makeComponent has put its component in front, so the list is not empty
    // here.
    element.components.front()->setEnabled(reader.get<bool>(name));
    return true;
  }
  // A component tag without a name cannot set the state of its object; false makes `read` report
  // the field.
  if (!element.isObject) return false;
  Object& object = *element.object;
  if (name == "name")
    object.name = reader.get<std::string>(name);
  else if (name == "tag")
    object.tag = reader.get<std::string>(name);
  else if (name == "active")
    object.setActive(reader.get<bool>(name));
  else if (name == "position")
    object.setLocalPosition(reader.get<Vec3>(name));
  else if (name == "rotation")
    object.setLocalRotation(reader.get<Quat>(name));
  else if (name == "scale")
    object.setLocalScale(reader.get<Vec3>(name));
  else
    return name == "layer" ||  // taken when it was made, since children follow
           (kind == "Include" && name == "template") || (kind == "Change" && name == "path") ||
           (kind == "Model" && (name == "file" || name == "node"));
  return true;
}

TemplatePtr Loader<Template>::load(Library& library, const std::string& path) {
  auto bytes = library.file(path, {".xml"});
  if (!bytes) return nullptr;
  TemplateFile file(library, path + ".xml", *bytes);
  try {
    Builder(file).build();
  } catch (...) {
    // Otherwise the unfinished tree would stay among the prototypes.
    if (file.top) file.top->destroy();
    throw;
  }
  if (file.top->name.empty()) file.top->name = path.substr(path.rfind('/') + 1);
  return std::make_shared<Template>(*file.top, std::move(file.problems));
}

}  // namespace engine
