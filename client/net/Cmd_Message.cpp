/*
 * Builds at compile time a table of 256 rows, indexed by the command's byte, from the same list
 * that declares the constants; a command's reader and its name for the log each take one lookup.
 */
#include "client/net/Cmd_Message.h"

#include <array>

#include "client/net/MessageRows.h"

namespace {

struct Row {
  const char* name = nullptr;
  // A number without a row keeps this default, so its messages go to the reader of the place.
  MessageReader reader = MessageReader::Place;
};

constexpr auto kRows = [] {
  std::array<Row, 256> rows{};
  const auto add = [&](const char* name, int8_t number, MessageReader reader) {
    // The cast keeps negative commands inside the table: -27 becomes row 229.
    Row& row = rows[uint8_t(number)];
    if (row.name) throw "two commands have this number";  // ends the build
    row = {name, reader};
  };
#define COMMAND(name, number, reader) add(#name, number, MessageReader::reader);
#include "client/net/commands.inc"
#undef COMMAND
  return rows;
}();

}  // namespace

MessageReader Cmd_Message::readerOf(int8_t command) { return kRows[uint8_t(command)].reader; }

std::string Cmd_Message::describe(int8_t command) {
  const char* name = kRows[uint8_t(command)].name;
  return (name ? name : "command") + (' ' + std::to_string(command));
}
