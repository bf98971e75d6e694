#pragma once
#include <functional>
#include <list>
#include <set>
#include <string>

#include "client/net/Message.h"

// What a line for data was asked and hasn't answered yet, in that order. Such lines carry no pings: what is
// open tells whether one is dead, and is asked again on the next one.
class OpenRequests {
 public:
  struct Each {
    std::string subject;  // what the answer has in common with it: "3,1001" is a file
    Message message;
    double since;   // seconds of the game
    int lines = 0;  // that ended and owed it
    bool isFile() const { return subject.find(',') != std::string::npos; }
  };

  void add(const Message& request);
  void answered(const Message& answer);
  void forget(const std::function<bool(const Each&)>& isMeant) { all_.remove_if(isMeant); }
  // A line has ended. Returns what two of them have owed: it isn't given out, and is open no more.
  std::list<Each> takeRefused(double longSince);

  std::list<Each>& all() { return all_; }

 private:
  std::list<Each> all_;
  std::set<std::string> refused_;  // may be asked for again, but no line ends for it any more
};
