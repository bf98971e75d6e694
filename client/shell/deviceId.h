#pragma once
#include <string>

// What the server knows this device by; "null" when it cannot be stored.
std::string deviceId();
