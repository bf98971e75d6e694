#pragma once
#include <span>
#include <string>

#include "client/base/myReader.h"

namespace server {

// How many bytes a text of a client may have. Ours sends no more; whoever does loses his connection.
enum class Most : size_t {
  Id = 100,     // of devices, installations, accounts, cards, orders, and other words that programs make
  Name = 300,   // what is typed into a short field
  Line = 4000,  // of chat with its emoticons, an address, a receipt
};

// What a client sent. Every field is read under a name, and so the log of requests shows what the server made
// of them, with what nobody read at the end. The letters are those of Reply.
class Request {
 public:
  Request(int8_t command, Bytes&& payload) : command(command), in_(std::move(payload)) {}

  int b(const char* name) { return note(name, in_.ReadSByte()); }
  int B(const char* name) { return note(name, in_.ReadByte()); }
  bool z(const char* name) { return note(name, in_.ReadBool()); }
  int s(const char* name) { return note(name, in_.ReadShort()); }
  int32_t i(const char* name) { return note(name, in_.ReadInt()); }
  size_t count(const char* name);  // a byte that is not below 0
  std::string u(const char* name, Most longest);
  std::string secret(const char* name, Most longest);  // which the log does not show
  engine::Vec2 s2(const char* name);
  engine::Vec3 s3(const char* name);
  Bytes block(const char* name);  // behind its length, an int
  // What most requests end with: the touch value that the server has set, and milliseconds since the login.
  void touch() { b("touch"), i("ms"); }

  bool beginsWith(std::span<const int8_t> kinds) const;  // what is still to be read
  size_t left() const { return in_.available(); }
  void showRest();  // in the log, for faults
  std::string text() const;

  const int8_t command;

 private:
  template <class Value>
  Value note(const char* name, Value value) {
    return add(name, std::to_string(value)), value;
  }
  void add(const char* name, std::string_view value);
  std::string readText(const char* name, Most longest);
  BytesView rest() const { return in_.getData().last(in_.available()); }

  myReader in_;
  std::string noted_;
};

}  // namespace server
