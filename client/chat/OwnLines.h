#pragma once
#include <cstdint>
#include <list>
#include <memory>
#include <string>

#include "engine/core/Singles.h"

struct OwnVoice;

// The private lines that one has written and spoken, until the server has them. What was lost with the line
// goes out after the next login.
class OwnLines {
 public:
  static OwnLines& gI() { return engine::single<OwnLines>(); }

  struct Line {
    int32_t to;
    std::string name;              // of the other one
    std::string typed, converted;  // as they are sent
    int kind = 0;
    std::shared_ptr<const OwnVoice> voice = nullptr;  // in place of the text
  };
  void write(const Line& line);
  void cameBack(const std::string& typed, const std::string& converted);  // the server didn't pass it on
  void voiceCameBack();  // the same; it is the first one that is on its way

  void lineLost();
  // At the login, before the way home: so the server knows them from the same words written anew.
  void sendAgain();

 private:
  struct Sent : Line {
    int32_t from;
    int number;           // 0: it isn't on its way
    int32_t voiceId = 0;  // in the conversation
  };
  void send(Sent& line);

  std::list<Sent> all_;
  int last_ = 0;
};
