/*
 * Turns the attributes of one XML element into texts and numbers, and reports what is wrong as a
 * SourceError with its place. Values pass through text, which also tells the file that the
 * attribute was asked for; SourceFile::checkAllUsed later relies on these marks. Copies of a row
 * share the file and so keep it alive.
 */
#include "content/Row.h"

#include <charconv>
#include <sstream>

#include "content/SourceFile.h"

namespace content {

std::string Row::text(const char* name) const {
  const auto attribute = element_.attribute(name);
  if (attribute.empty()) fail(std::string("it needs ") + name);
  // Only reading a value marks it: an attribute that was merely tested with has still counts as
  // unused.
  file_->use(element_, name);
  return attribute.value();
}

std::vector<std::string> Row::words(const std::string& text) {
  std::istringstream rest(text);
  std::vector<std::string> all;
  for (std::string each; rest >> each;) all.push_back(each);
  return all;
}

template <class T>
static bool parse(const std::string& text, T& value) {
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // The whole text has to be consumed, so "12px", " 12" and an empty text are refused.
  return error == std::errc() && end == text.data() + text.size();
}

long long Row::whole(const char* name, const std::string& text, long long least, long long most) const {
  long long value = 0;
  if (!parse(text, value)) fail(std::string(name) + ": " + text + " is no whole number");
  // The number is read in the widest type first, so 300 for a uint8_t is refused here instead of
  // being cut to 44 by the cast in convert.
  if (value < least || value > most)
    fail(std::string(name) + ": " + text + " is not within " + std::to_string(least) + " and " +
         std::to_string(most));
  return value;
}

double Row::real(const char* name, const std::string& text) const {
  double value = 0;
  if (!parse(text, value)) fail(std::string(name) + ": " + text + " is no number");
  return value;
}

std::string Row::content() const { return element_.text().get(); }

std::vector<Row> Row::rows(const char* kind) const {
  std::vector<Row> all;
  for (const auto& each : element_.children())
    if (each.type() == pugi::node_element && (!kind || std::string(each.name()) == kind))
      all.emplace_back(file_, each);
  return all;
}

std::string Row::place() const { return file_->placeOf(element_); }

void Row::fail(const std::string& why) const {
  throw SourceError(place() + ": " + element_.name() + ": " + why);
}

std::string Row::say(const std::string& english, const std::vector<std::string>& parts) const {
  const std::string* const text = file_->translated(english);
  if (!text) fail("\"" + english + "\" has no row in content/texts/: add it there, in five languages");
  return filled(*text, parts);
}

}  // namespace content
