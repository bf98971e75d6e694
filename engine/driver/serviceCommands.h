#pragma once

namespace engine {

class Driver;

// service NAME ANSWER, and calls NAME: see engine/device/Service.h.
void addServiceCommands(Driver& driver);

}  // namespace engine
