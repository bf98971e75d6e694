#include "server/Rows.h"

#include <algorithm>
#include <stdexcept>

#include "client/net/Cmd_Message.h"

namespace server {

void Rows::add(int8_t command, Kinds kinds, Answer answer) {
  auto& rows = rows_[command];
  Row row{{kinds.begin(), kinds.end()}, std::move(answer)};
  if (std::ranges::count(rows, row.kinds, &Row::kinds) > 0) {
    std::string name = Cmd_Message::describe(command);
    for (int kind : kinds) name += ", kind " + std::to_string(kind);
    throw std::logic_error("two rows for " + name);
  }
  rows.push_back(std::move(row));
}

const Rows::Answer* Rows::find(Request& in) const {
  const auto rows = rows_.find(in.command);
  if (rows == rows_.end()) return nullptr;
  const Row* best = nullptr;
  for (const Row& row : rows->second)
    if (in.beginsWith(row.kinds) && (!best || row.kinds.size() > best->kinds.size())) best = &row;
  if (!best) return nullptr;
  for (size_t i = 0; i < best->kinds.size(); ++i) in.b("kind");
  return &best->answer;
}

}  // namespace server
