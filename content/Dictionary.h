#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "content/Language.h"

namespace content {

// What the catalogue says, in all languages: the rows of texts/*.tsv in this folder, by their English texts.
class Dictionary {
 public:
  Dictionary() = default;
  explicit Dictionary(const std::filesystem::path& folder);  // throws for a row that lacks a language
  const Texts* find(const std::string& english) const;       // none without a row
  std::string text() const;                                  // as one file of that kind

 private:
  void read(const std::filesystem::path& file);
  std::map<std::string, Texts> rows_;
};

// "Buy {0} for {1} coins?" with what belongs there.
std::string filled(std::string_view text, const std::vector<std::string>& parts);

}  // namespace content
