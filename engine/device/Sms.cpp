/*
 * Only notes the text messages it is given; no answer can be prepared.
 */
#include "engine/device/Sms.h"

namespace engine {

void Sms::compose(const std::string& to, const std::string& text) { note("to " + to + ": " + text); }

void Sms::prepare(const std::string&) { throw std::invalid_argument("nothing answers a text message"); }

}  // namespace engine
