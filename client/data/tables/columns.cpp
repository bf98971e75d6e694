#include "client/data/tables/files.h"
#include "engine/core/Bytes.h"
#include "engine/core/utf8.h"

std::string trim(std::string_view text) {
  static constexpr std::string_view kSpaces = " \t\r\n\v\f";
  const size_t from = text.find_first_not_of(kSpaces);
  if (from == text.npos) return {};
  return std::string(text.substr(from, text.find_last_not_of(kSpaces) + 1 - from));
}

// Unlike in a message, a text that is cut short means that the rest of the table is missing.
void TableReader::read(std::string& text) {
  const int16_t length = in_.ReadShort();
  if (length > 0 && size_t(length) > in_.available()) throw BadRecord("the table ends within a text");
  text = engine::repaired(engine::textOf(in_.ReadView(length)));
}
