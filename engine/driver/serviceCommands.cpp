/*
 * Lets the driver prepare a service's answer and list the calls made to it. Both commands look the
 * service up by name first, and an unknown name throws, which becomes an error line.
 */
#include "engine/driver/serviceCommands.h"

#include <stdexcept>
#include <string_view>

#include "engine/device/Service.h"
#include "engine/driver/Driver.h"

namespace engine {

static Service& need(std::string_view name) {
  if (Service* found = findService(name)) return *found;
  throw std::invalid_argument("no such service: " + std::string(name));
}

void addServiceCommands(Driver& driver) {
  driver.add("service NAME ANSWER", [](Arguments& in) {
    Service& service = need(in.word());
    service.prepare(in.rest());
    return std::string();
  });
  driver.add("calls NAME", [](Arguments& in) {
    std::string all;
    // Newlines go only between calls, so a service without calls gives an empty value.
    for (auto& call : need(in.word()).calls()) all += (all.empty() ? "" : "\n") + call;
    return all;
  });
}

}  // namespace engine
