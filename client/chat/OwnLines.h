#pragma once
#include <cstdint>
#include <list>
#include <string>

#include "engine/core/Singles.h"

// The private lines that one has written, until the server has them. What was lost with the line goes out
// after the next login.
class OwnLines {
 public:
  static OwnLines& gI() { return engine::single<OwnLines>(); }

  struct Line {
    int32_t to;
    std::string name;              // of the other one
    std::string typed, converted;  // as they are sent
    int kind = 0;
  };
  void write(const Line& line);
  void cameBack(const std::string& typed, const std::string& converted);  // the server didn't pass it on

  // --- For the restart
  void lineLost();
  void sendAgain();

 private:
  struct Sent : Line {
    int32_t from;
    int number;  // 0: it isn't on its way
  };
  void send(Sent& line);

  std::list<Sent> all_;
  int last_ = 0;
};
