#pragma once
#include <filesystem>
#include <pugixml.hpp>
#include <set>
#include <string>
#include <utility>

#include "engine/core/Bytes.h"

namespace content {

// An XML file that people edit. Its rows are read on the main thread.
class SourceFile {
 public:
  SourceFile(const std::filesystem::path& folder, std::string name);

  pugi::xml_node top() const { return document_.document_element(); }
  std::string placeOf(const pugi::xml_node& element) const;  // "pets.xml:12"
  const engine::Bytes& bytes() const { return bytes_; }

  void use(const pugi::xml_node& element, const char* attribute) { used_.insert({element, attribute}); }
  void checkAllUsed() const;  // throws for an attribute that was never asked for

 private:
  void check(const pugi::xml_node& element) const;

  std::string name_;
  engine::Bytes bytes_;
  pugi::xml_document document_;
  std::set<std::pair<pugi::xml_node, std::string>> used_;
};

}  // namespace content
