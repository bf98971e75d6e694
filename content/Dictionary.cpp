/*
 * Reads tab-separated rows of texts from a folder into one map by the English text, finds them
 * there, and can write them out again in the same format. All files share the map, so an English
 * text may have one row among all of them.
 */
#include "content/Dictionary.h"

#include <algorithm>
#include <fstream>
#include <sstream>
#include <vector>

#include "content/Row.h"

namespace content {

Dictionary::Dictionary(const std::filesystem::path& folder) {
  if (!std::filesystem::exists(folder)) return;
  for (const auto& file : std::filesystem::directory_iterator(folder)) read(file.path());
}

// These two lines must name the languages in the same order. It is not that of the enum: English
// is the first column but has index 1 in Texts.
static constexpr const char* kColumns = "en\tvi\tid\tpt\tes";
static constexpr Language kOrder[] = {Language::English, Language::Vietnamese, Language::Indonesian,
                                      Language::Portuguese, Language::Spanish};

void Dictionary::read(const std::filesystem::path& path) {
  std::ifstream file(path);
  int number = 0;
  for (std::string line; std::getline(file, line);) {
    ++number;
    // A first line that differs from the header falls through to the error below; from the second
    // line on, empty lines and those with # are skipped.
    if (number == 1 ? line == kColumns : line.empty() || line.starts_with('#')) continue;
    std::istringstream cells(line);
    Texts texts;
    for (const Language language : kOrder) std::getline(cells, texts[size_t(language)], '\t');
    const std::string english = texts[size_t(Language::English)];
    // A missing cell leaves its text empty. eof is reached only if the fifth cell ends the line,
    // so a sixth cell, or just a tab behind the fifth, is refused too.
    const bool isWhole = std::ranges::none_of(texts, &std::string::empty) && cells.eof();
    if (number == 1 || !isWhole || !rows_.emplace(english, std::move(texts)).second)
      throw SourceError("texts/" + path.filename().string() + ":" + std::to_string(number) + ": " +
                        (number == 1 ? "the columns must be: en vi id pt es"
                         : isWhole   ? "there is a row for \"" + english + "\" already"
                                     : "a row has five texts"));
  }
}

const Texts* Dictionary::find(const std::string& english) const {
  const auto found = rows_.find(english);
  return found == rows_.end() ? nullptr : &found->second;
}

std::string Dictionary::text() const {
  std::string all = kColumns;
  for (const auto& [english, texts] : rows_) {
    all += '\n';
    for (const Language language : kOrder)
      all += (language == Language::English ? "" : "\t") + texts[size_t(language)];
  }
  return all + '\n';
}

std::string filled(std::string_view text, const std::vector<std::string>& parts) {
  std::string whole;
  for (size_t i = 0; i < text.size(); ++i) {
    // With {"Hat", "5"}, "Buy {0} for {1}" becomes "Buy Hat for 5". A character below '0' wraps
    // around to a huge number, so it fails the next test, and what names no part stays as it is
    // written.
    const size_t part = text[i] == '{' && i + 2 < text.size() ? size_t(text[i + 1] - '0') : parts.size();
    if (part < parts.size() && text[i + 2] == '}')
      whole += parts[part], i += 2;
    else
      whole += text[i];
  }
  return whole;
}

}  // namespace content
