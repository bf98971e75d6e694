#pragma once
#include <limits>
#include <map>
#include <memory>
#include <pugixml.hpp>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

namespace content {

class SourceFile;

// What is wrong in a source file, with its place: "pets.xml:12: ...".
struct SourceError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// One element of a source file, such as <pet id="3" name="Corgi" emoji="🐶"/>. An attribute that nobody asks
// for is misspelt, and fails the build.
class Row {
 public:
  Row(std::shared_ptr<SourceFile> file, pugi::xml_node element) : file_(std::move(file)), element_(element) {}

  std::string kind() const { return element_.name(); }
  bool has(const char* name) const { return !element_.attribute(name).empty(); }

  // Throws when it is missing, no number, or too large for its type.
  template <class T>
  T get(const char* name) const {
    return convert<T>(name, text(name));
  }
  template <class T>
  T get(const char* name, const T& otherwise) const {
    return has(name) ? get<T>(name) : otherwise;
  }
  std::string get(const char* name, const char* otherwise) const { return get<std::string>(name, otherwise); }
  template <class T>
  std::vector<T> list(const char* name) const {  // "1 2 3"; empty without the attribute
    std::vector<T> all;
    if (has(name))
      for (const std::string& each : words(text(name))) all.push_back(convert<T>(name, each));
    return all;
  }
  // What people read, in the language that is being written. It has a row in content/texts/.
  std::string say(const char* name) const { return say(get<std::string>(name), {}); }
  std::string say(const char* name, const char* otherwise) const { return has(name) ? say(name) : otherwise; }
  // The same for a sentence with places: "Take {0}?".
  std::string say(const std::string& english, const std::vector<std::string>& parts) const;
  // For what the wire calls by a number and people by a name.
  template <class T>
  using Choices = std::map<std::string, T>;
  template <class T>
  T choice(const char* name, const Choices<T>& choices) const {
    const auto found = choices.find(text(name));
    if (found != choices.end()) return found->second;
    std::string known;
    for (auto& [each, value] : choices) known += (known.empty() ? "" : ", ") + each;
    fail(std::string(name) + " is none of " + known);
  }
  template <class T>
  T choice(const char* name, const Choices<T>& choices, T otherwise) const {
    return has(name) ? choice(name, choices) : otherwise;
  }

  std::string content() const;                              // the text between its tags
  std::vector<Row> rows(const char* kind = nullptr) const;  // inside it, of one kind or all
  std::string place() const;
  [[noreturn]] void fail(const std::string& why) const;

 private:
  std::string text(const char* name) const;
  static std::vector<std::string> words(const std::string& text);
  long long whole(const char* name, const std::string& text, long long least, long long most) const;
  double real(const char* name, const std::string& text) const;

  template <class T>
  T convert(const char* name, const std::string& text) const {
    if constexpr (std::is_same_v<T, std::string>)
      return text;
    else if constexpr (std::is_floating_point_v<T>)
      return T(real(name, text));
    else
      return T(whole(name, text, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
  }

  std::shared_ptr<SourceFile> file_;
  pugi::xml_node element_;
};

}  // namespace content
