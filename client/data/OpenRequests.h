#pragma once
#include <algorithm>
#include <functional>
#include <list>
#include <set>
#include <string>
#include <utility>

#include "client/net/Message.h"

// What a line for data was asked and hasn't answered yet, in that order. Such lines carry no pings: what is
// open tells whether one is dead, and is asked again on the next one.
class OpenRequests {
 public:
  struct Each {
    std::string subject;  // what the answer has in common with it: "3,1001" is a file
    Message message;
    bool isOwed = false;       // by an earlier line: no other one ends for it
    bool isOvertaken = false;  // by the answer to a later one. They come in order: it won't be answered
    bool isFile() const { return subject.find(',') != std::string::npos; }
  };

  void add(const Message& request);
  void answered(const Message& answer);
  void forget(const std::function<bool(const Each&)>& isMeant) {
    all_.remove_if(isMeant);
    missed_.remove_if(isMeant);
  }
  // A line was silent for long and owes all of it, or was closed: perhaps for the first one. Returns what an
  // earlier line has owed too. That isn't given out, and is open no more.
  std::list<Each> takeRefused(bool wasSilent);
  // The server speaks again: what it didn't answer while it was silent is to be asked once more.
  std::list<Each> takeMissed() { return std::exchange(missed_, {}); }

  const std::list<Each>& all() const { return all_; }
  bool areAllOwed() const { return std::ranges::all_of(all_, &Each::isOwed); }
  int64_t due() const { return std::ranges::count(all_, false, &Each::isOvertaken); }

 private:
  std::list<Each> all_, missed_;
  std::set<std::string> given_;    // kinds of which something has been answered
  std::set<std::string> refused_;  // subjects, and kinds of which nothing ever was
};
