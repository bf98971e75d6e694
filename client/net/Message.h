#pragma once
#include "client/base/myReader.h"
#include "client/base/myWriter.h"

// One message: its command and its payload, which is read if it came in and written if it goes out.
struct Message {
  explicit Message(int8_t command) : command(command) {}
  Message(int8_t command, Bytes&& data) : command(command), r(std::move(data)) {}
  const Bytes& getData() const { return w.getData(); }

  int8_t command;
  myReader r;
  myWriter w;
};
