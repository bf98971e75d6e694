#pragma once
#include <filesystem>
#include <pugixml.hpp>
#include <set>
#include <string>
#include <utility>

#include "content/Dictionary.h"
#include "engine/core/Bytes.h"

namespace content {

// An XML file that people edit. Its rows are read on the main thread.
class SourceFile {
 public:
  // Its texts are read in the language, which the dictionary has to know.
  SourceFile(const std::filesystem::path& folder, std::string name, const Dictionary* dictionary = nullptr,
             Language language = Language::English);

  pugi::xml_node top() const { return document_.document_element(); }
  std::string placeOf(const pugi::xml_node& element) const;  // "pets.xml:12"
  const engine::Bytes& bytes() const { return bytes_; }

  void use(const pugi::xml_node& element, const char* attribute) { used_.insert({element, attribute}); }
  const std::string* translated(const std::string& english) const;  // none without a row
  void checkAllUsed() const;  // throws for an attribute that was never asked for

 private:
  void check(const pugi::xml_node& element) const;

  std::string name_;
  const Dictionary* dictionary_;
  const Language language_;
  engine::Bytes bytes_;
  pugi::xml_document document_;
  std::set<std::pair<pugi::xml_node, std::string>> used_;
};

}  // namespace content
