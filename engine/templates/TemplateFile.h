#pragma once
#include <map>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/templates/Reader.h"

namespace engine {

// An XML file of a library while it is read, and the tree that becomes of it.
struct TemplateFile {
  TemplateFile(Library& library, std::string name, const Bytes& bytes);

  int lineOf(const pugi::xml_node& element) const;
  std::string placeOf(const pugi::xml_node& element) const;  // "NewUI/Bench.xml:12"
  [[noreturn]] void fail(const pugi::xml_node& element, const std::string& why) const;

  Library& library;
  const std::string* name;  // kept for good: objects refer to it
  pugi::xml_document document;
  std::vector<size_t> lineEnds;
  Object* top = nullptr;
  std::vector<std::string> problems;
  std::map<const ComponentKind*, Component*> firstOfKind;  // as far as somebody asked
};

}  // namespace engine
