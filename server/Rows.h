#pragma once
#include <functional>
#include <initializer_list>
#include <map>
#include <vector>

#include "server/Network.h"
#include "server/Request.h"

namespace server {

// Who answers which request: all of a command, or those that begin with the given kinds, which the answer
// then finds read. Of several rows that fit, the one with the most kinds answers. In a room with a row of its
// own for the command, that one does.
class Rows {
 public:
  using Kinds = std::initializer_list<int>;
  using Answer = std::function<void(Peer&, Request&)>;

  static constexpr int kAnywhere = -1;
  void add(int8_t command, Kinds kinds, Answer answer, int room = kAnywhere);  // throws for a second row
  const Answer* find(Request& in, int room = kAnywhere) const;                 // none if nobody answers

 private:
  struct Row {
    std::vector<int8_t> kinds;
    int room;
    Answer answer;
  };
  std::map<int8_t, std::vector<Row>> rows_;
};

}  // namespace server
