#pragma once
#include <sstream>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/math.h"

namespace content {

inline void write(std::ostream& out, engine::Vec2 value) { out << value.x << ' ' << value.y; }
inline void write(std::ostream& out, engine::Vec3 value) {
  out << value.x << ' ' << value.y << ' ' << value.z;
}
void write(std::ostream& out, const auto& value) { out << value; }

// A piece of a template with a value for each {}, in their order:
//   xml(R"(<Object name="{}" position="{} 0 {}" scale="{}"/>)", name, at.x, at.y, size)
template <class... Values>
std::string xml(std::string_view text, const Values&... values) {
  std::ostringstream out;
  const auto fill = [&](const auto& value) {
    const size_t gap = text.find("{}");
    if (gap == text.npos) throw std::invalid_argument("no {} for each value");
    out << text.substr(0, gap);
    write(out, value);
    text.remove_prefix(gap + 2);
  };
  (fill(values), ...);
  if (text.find("{}") != text.npos) throw std::invalid_argument("no value for each {}");
  out << text;
  return out.str();
}

}  // namespace content
