/*
 * Parses a template's XML and turns places in it into name and line number, so that failures of
 * the parser and of later reading can both be thrown as a TemplateError that tells where.
 */
#include "engine/templates/TemplateFile.h"

#include <algorithm>
#include <set>

namespace engine {

static const std::string* keepForGood(std::string name) {
  static std::set<std::string> names;
  // Nodes of a set never move, so the pointer outlasts later insertions, and equal names share one
  // string.
  return &*names.insert(std::move(name)).first;
}

TemplateFile::TemplateFile(Library& library, std::string name, const Bytes& bytes)
    : library(library), name(keepForGood(std::move(name))) {
  for (size_t i = 0; i < bytes.size(); ++i)
    if (bytes[i] == '\n') lineEnds.push_back(i);
  auto result = document.load_buffer(bytes.data(), bytes.size());
  if (!result) {
    auto line = std::ranges::lower_bound(lineEnds, size_t(result.offset)) - lineEnds.begin() + 1;
    throw TemplateError(*this->name + ":" + std::to_string(line) + ": " + result.description());
  }
}

int TemplateFile::lineOf(const pugi::xml_node& element) const {
  auto offset = size_t(std::max<ptrdiff_t>(element.offset_debug(), 0));
  return int(std::ranges::lower_bound(lineEnds, offset) - lineEnds.begin()) + 1;
}

std::string TemplateFile::placeOf(const pugi::xml_node& element) const {
  return *name + ":" + std::to_string(lineOf(element));
}

void TemplateFile::fail(const pugi::xml_node& element, const std::string& why) const {
  throw TemplateError(placeOf(element) + ": " + why);
}

}  // namespace engine
