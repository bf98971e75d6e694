/*
 * Loads one XML file and keeps its bytes beside the parsed document, because lines are found by
 * counting newlines in them. It also collects which attributes were read, so checkAllUsed makes
 * sense only after all readers of the file are done.
 */
#include "content/SourceFile.h"

#include <algorithm>

#include "content/Row.h"
#include "engine/files/files.h"

namespace content {

SourceFile::SourceFile(const std::filesystem::path& folder, std::string name, const Dictionary* dictionary,
                       Language language)
    : name_(std::move(name)), dictionary_(dictionary), language_(language) {
  auto bytes = engine::readFile(folder / name_);
  if (!bytes) throw SourceError("there is no " + name_);
  bytes_ = std::move(*bytes);
  const auto result = document_.load_buffer(bytes_.data(), bytes_.size());
  if (result) return;
  const auto lines = std::count(bytes_.begin(), bytes_.begin() + result.offset, '\n') + 1;
  throw SourceError(name_ + ":" + std::to_string(lines) + ": " + result.description());
}

std::string SourceFile::placeOf(const pugi::xml_node& element) const {
  const auto end = bytes_.begin() + std::max<ptrdiff_t>(element.offset_debug(), 0);
  return name_ + ":" + std::to_string(std::count(bytes_.begin(), end, '\n') + 1);
}

const std::string* SourceFile::translated(const std::string& english) const {
  const auto* const texts = dictionary_ ? dictionary_->find(english) : nullptr;
  return texts ? &(*texts)[size_t(language_)] : nullptr;
}

void SourceFile::checkAllUsed() const { check(top()); }

void SourceFile::check(const pugi::xml_node& element) const {
  // Elements are compared by their identity in the document, so reading an attribute of one row
  // does not excuse the same misspelling in the next.
  for (const auto& attribute : element.attributes())
    if (!used_.contains({element, attribute.name()}))
      throw SourceError(placeOf(element) + ": " + element.name() + " has no " + attribute.name());
  for (const auto& inside : element.children())
    if (inside.type() == pugi::node_element) check(inside);
}

}  // namespace content
