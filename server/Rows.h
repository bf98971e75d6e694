#pragma once
#include <functional>
#include <initializer_list>
#include <map>
#include <vector>

#include "server/Network.h"
#include "server/Request.h"

namespace server {

// Who answers which request: all of a command, or those that begin with the given kinds, which the answer
// then finds read. Of several rows that fit, the one with the most kinds answers.
class Rows {
 public:
  using Kinds = std::initializer_list<int>;
  using Answer = std::function<void(Peer&, Request&)>;

  void add(int8_t command, Kinds kinds, Answer answer);  // throws for a second row
  const Answer* find(Request& in) const;                 // none if nobody answers

 private:
  struct Row {
    std::vector<int8_t> kinds;
    Answer answer;
  };
  std::map<int8_t, std::vector<Row>> rows_;
};

}  // namespace server
