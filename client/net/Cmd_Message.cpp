#include "client/net/Cmd_Message.h"

#include <array>

namespace {

struct Row {
  const char* name = nullptr;
  Cmd_Message::Reader reader = Cmd_Message::Reader::Place;
};

constexpr auto kRows = [] {
  std::array<Row, 256> rows{};
#define COMMAND(name, number, reader) rows[uint8_t(number)] = {#name, Cmd_Message::Reader::reader};
#include "client/net/commands.inc"
#undef COMMAND
  return rows;
}();

}  // namespace

Cmd_Message::Reader Cmd_Message::readerOf(int8_t command) { return kRows[uint8_t(command)].reader; }

std::string Cmd_Message::describe(int8_t command) {
  const char* name = kRows[uint8_t(command)].name;
  return (name ? name : "command") + (' ' + std::to_string(command));
}
