#include "client/net/MessageRows.h"

#include <stdexcept>

#include "engine/core/log.h"

static int keyOf(int command, int kind) { return command * 2048 + kind; }

void MessageRows::add(std::initializer_list<Row> rows, std::optional<Cmd_Message::Reader> reader) {
  for (auto& row : rows) {
    const auto command = int8_t(row.command);
    if (reader && Cmd_Message::readerOf(command) != *reader)
      throw std::logic_error("a row in the wrong table: " + Cmd_Message::describe(command));
    if (!rows_.emplace(keyOf(row.command, row.kind), row.read).second)
      throw std::logic_error("two rows for " + Cmd_Message::describe(command));
  }
}

const MessageRows::Read* MessageRows::find(int command, int kind) const {
  const auto found = rows_.find(keyOf(command, kind));
  return found == rows_.end() ? nullptr : &found->second;
}

void MessageRows::read(Message& message) const {
  if (message.r.available() > 0) {
    if (const Read* ofKind = find(message.command, int8_t(message.r.getData()[0]))) {
      message.r.ReadSByte();
      return (*ofKind)(message);
    }
  }
  if (const Read* whole = find(message.command, kWhole)) return (*whole)(message);
  tellOnce(message);
}

void MessageRows::tellOnce(const Message& message) const {
  const BytesView data = message.r.getData();
  const int kind = data.empty() ? kWhole : int8_t(data[0]);
  if (!told_.insert(keyOf(message.command, kind)).second) return;
  engine::log("nobody reads " + Cmd_Message::describe(message.command) +
              (data.empty() ? "" : ", first byte " + std::to_string(kind)));
}
