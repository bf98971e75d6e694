/*
 * Finds the reader for a message from the server. `add` files each row under a key made of the
 * command and its kind bytes, and `read` builds the same keys from the start of the payload, the
 * longest first. A message that no row takes is dropped and logged.
 */
#include "client/net/MessageRows.h"

#include <stdexcept>

#include "client/net/Cmd_Message.h"
#include "engine/core/log.h"

// The kinds are raw bytes, not digits. A kind 0 still lengthens the key, so it differs from that
// of the whole command.
static std::string keyOf(int8_t command, std::string_view kinds) {
  return std::string(1, char(command)) + std::string(kinds);
}

static std::string describe(int8_t command, std::string_view kinds) {
  std::string text = Cmd_Message::describe(command);
  if (!kinds.empty()) text += ", kind";
  for (const char kind : kinds) text += " " + std::to_string(int8_t(kind));
  return text;
}

void MessageRows::add(std::initializer_list<Row> rows, std::optional<MessageReader> reader) {
  for (auto& row : rows) {
    // Tables given a reader accept only that reader's commands; without one, any command goes.
    if (reader && Cmd_Message::readerOf(row.command) != *reader)
      throw std::logic_error("a row in the wrong table: " + Cmd_Message::describe(row.command));
    rows_.add(keyOf(row.command, row.kinds), describe(row.command, row.kinds), row.read, row.when);
  }
}

static std::string_view beginOf(const Message& message, size_t most) {
  const BytesView data = message.r.getData();
  return {reinterpret_cast<const char*>(data.data()), std::min(data.size(), most)};
}

void MessageRows::read(Message& message) const {
  const std::string_view kinds = beginOf(message, kMostKinds);
  // For SUB_FARM with 6, 3, 9 it looks for {6, 3}, then {6}, then the whole command. An empty
  // payload tries only the last.
  for (size_t count = kinds.size() + 1; count-- > 0;) {
    const Read* const row = rows_.find(keyOf(message.command, kinds.substr(0, count)));
    if (!row) continue;
    // Takes the matched kinds off, so that the row's reader starts at the byte behind them.
    for (size_t i = 0; i < count; ++i) message.r.ReadSByte();
    return (*row)(message);
  }
  tellOnce(message);
}

void MessageRows::tellOnce(const Message& message) const {
  // What follows the kind is mostly an id, which is another one each time.
  const size_t told = message.command == Cmd_Message::SUB_FARM ? kMostKinds : 1;
  const std::string_view kinds = beginOf(message, told);
  // `insert` reports whether the key is new, which keeps repeats out of the log.
  if (told_.insert(keyOf(message.command, kinds)).second)
    engine::log("nobody reads " + describe(message.command, kinds));
}
