/*
 * Keeps the answers by command and picks the one that fits a request best by its room and its
 * leading kinds.
 */
#include "server/Rows.h"

#include <algorithm>
#include <stdexcept>

#include "client/net/Cmd_Message.h"

namespace server {

void Rows::add(int8_t command, Kinds kinds, Answer answer, int room) {
  auto& rows = rows_[command];
  Row row{{kinds.begin(), kinds.end()}, room, std::move(answer)};
  const auto isSame = [&](const Row& each) { return each.kinds == row.kinds && each.room == room; };
  if (std::ranges::any_of(rows, isSame)) {
    std::string name = Cmd_Message::describe(command);
    for (int kind : kinds) name += ", kind " + std::to_string(kind);
    throw std::logic_error("two rows for " + name);
  }
  rows.push_back(std::move(row));
}

const Rows::Answer* Rows::find(Request& in, int room) const {
  const auto rows = rows_.find(in.command);
  if (rows == rows_.end()) return nullptr;
  const Row* best = nullptr;
  const auto isBetter = [&](const Row& row) {
    if (!best) return true;
    // The room outweighs the kinds: in room 3, its own row without kinds beats a row for anywhere
    // with two.
    return row.room == best->room ? row.kinds.size() > best->kinds.size() : row.room != kAnywhere;
  };
  for (const Row& row : rows->second)
    if ((row.room == kAnywhere || row.room == room) && in.beginsWith(row.kinds) && isBetter(row)) best = &row;
  if (!best) return nullptr;
  // Reads the kinds that were only looked at so far, which also puts them into the log.
  for (size_t i = 0; i < best->kinds.size(); ++i) in.b("kind");
  // Points into the vector of rows: adding another row for this command may make it invalid.
  return &best->answer;
}

}  // namespace server
