#pragma once
#include <string>

#include "engine/device/Service.h"

namespace engine {

// Opens web pages outside of the client.
class Browser : public Service {
 public:
  // Only http and https; others, which servers might send, are refused.
  void open(const std::string& address);
  bool really = false;  // until a program says so, it only notes them

  void prepare(const std::string& answer) override;  // "opens" or "notes"
};

inline Browser& browser() { return single<Browser>(); }

}  // namespace engine
