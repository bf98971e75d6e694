/*
 * Finds a text's row through an index that the first call builds and later calls share.
 */
#include "content/translated.h"

#include <unordered_map>

namespace content {

std::string_view translated(std::string_view english, size_t language) {
  static const auto rows = [] {
    std::unordered_map<std::string_view, const Translation*> all;
    // Of several rows with the same English, the first one counts.
    for (const Translation& each : translations) all.emplace(each.english, &each);
    return all;
  }();
  const auto found = rows.find(english);
  // The language must be 0 to 4, since nothing checks it here.
  return found == rows.end() ? english : found->second->texts[language];
}

}  // namespace content
