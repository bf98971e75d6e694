#pragma once
#include <string>

#include "engine/device/Service.h"

namespace engine {

// Lets the user send a text message that the client has written.
class Sms : public Service {
 public:
  void compose(const std::string& to, const std::string& text);
  void prepare(const std::string& answer) override;  // has none
};

inline Sms& sms() { return single<Sms>(); }

}  // namespace engine
