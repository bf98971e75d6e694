/*
 * Collects which parts each class expects in its templates, finds them when an object is bound,
 * and checks templates for them ahead of time. Declarations gather in one shared list, which the
 * check walks through. Binding and checking both go through problemOf, so a missing part is
 * described in the same words in the log and in the check.
 */
#include "engine/templates/Binding.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <set>

#include "engine/core/log.h"
#include "engine/resources/Folder.h"
#include "engine/templates/Registry.h"
#include "engine/templates/Template.h"

namespace engine {

// Made at first use, because static bindings in other source files may register before main, in an
// order that C++ leaves open.
static std::vector<DeclaredParts>& declarations() {
  static std::vector<DeclaredParts> all;
  return all;
}

void declareParts(DeclaredParts declared) { declarations().push_back(std::move(declared)); }

// As in templates, if it is registered.
static std::string nameOf(const std::type_info& type) {
  if (auto* kind = findKind(type)) return kind->name;
  int status = 0;
  // The demangled name is allocated with malloc, hence std::free. If demangling fails it is null
  // and the raw name is used.
  std::unique_ptr<char, decltype(&std::free)> name(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
  return name ? name.get() : type.name();
}

// Empty when the part is there; `found` is then the object.
static std::string problemOf(Object& root, const PartNeed& need, const std::type_info& owner,
                             Object*& found) {
  Object* object = need.path.empty() ? &root : root.find(need.path);
  if (object && need.fits(*object)) {
    found = object;
    return {};
  }
  // The deepest object on the way is where the template must be mended.
  Object* nearest = object ? object : &root;
  // For a/b/c this tries a, then a/b, and keeps the last one found. It does not run when the
  // object exists but lacks the component; then that object itself is the place.
  for (size_t slash = need.path.find('/'); !object && slash != need.path.npos;
       slash = need.path.find('/', slash + 1))
    if (Object* deeper = root.find(need.path.substr(0, slash))) nearest = deeper;
  std::string place = "made by code: ";
  if (nearest->origin.file) place = *nearest->origin.file + ":" + std::to_string(nearest->origin.line) + ": ";
  // need.kind is read only when an object was found but did not fit. Needs without a kind accept
  // any object, so the null pointer is not reached.
  return place + nameOf(owner) + (object ? " wants a " + nameOf(*need.kind) + " on " : " lacks ") + need.path;
}

Object* findPart(Object& root, const PartNeed& need, const std::type_info& owner) {
  // Keyed by the whole message, so building the same template many times logs each problem once.
  static std::set<std::string> logged;
  Object* found = nullptr;
  std::string problem = problemOf(root, need, owner, found);
  if (!found && need.required && logged.insert(problem).second) log(problem);
  return found;
}

// --- The check of all templates

static void check(Object& root, const DeclaredParts& declared, std::vector<std::string>& problems) {
  for (auto& need : declared.needs) {
    Object* found = nullptr;
    auto problem = problemOf(root, need, *declared.owner, found);
    // An optional part may be missing, but not be something else.
    if (!found && (need.required || root.find(need.path))) problems.push_back(std::move(problem));
  }
}

static void checkOwners(Object& top, const DeclaredParts& declared, std::vector<std::string>& problems) {
  // Classes that name their templates have no isOwner; checkTemplates checks those from the root
  // of each named template.
  if (!declared.isOwner) return;
  top.visit([&](Object& each) {
    // Paths count from the object that carries the component, not from the top of the template.
    if (std::ranges::any_of(each.components(), [&](auto& part) { return declared.isOwner(*part); }))
      check(each, declared, problems);
  });
}

std::vector<std::string> checkTemplates(Library& library, const std::vector<std::string>& paths) {
  std::vector<std::string> problems;
  for (auto& path : paths) {
    // A template that throws becomes one line in the list, and the rest are still checked.
    try {
      auto found = library.need<Template>(path);
      problems.insert(problems.end(), found->problems().begin(), found->problems().end());
      for (auto& declared : declarations()) checkOwners(found->object(), declared, problems);
    } catch (const std::exception& e) {
      problems.emplace_back(e.what());
    }
  }
  for (auto& declared : declarations()) {
    for (auto& path : declared.templates) {
      if (auto found = library.load<Template>(path))
        check(found->object(), declared, problems);
      else
        problems.push_back(path + ".xml:0: " + nameOf(*declared.owner) + " lacks its template");
    }
  }
  return problems;
}

std::vector<std::string> checkTemplates() {
  namespace fs = std::filesystem;
  std::vector<std::string> paths;
  auto& folder = builtInFolder();
  for (auto& entry :
       fs::recursive_directory_iterator(folder, fs::directory_options::follow_directory_symlink)) {
    auto path = entry.path().lexically_relative(folder);
    // Paths are named relative to the folder and without extension, as the library is asked for
    // them. Whatever lies under the top folder "pictures" is left out.
    if (path.extension() == ".xml" && *path.begin() != "pictures") paths.push_back(path.replace_extension());
  }
  // Directories are listed in no fixed order; sorting keeps the report the same from run to run.
  std::ranges::sort(paths);
  return checkTemplates(resources(), paths);
}

}  // namespace engine
