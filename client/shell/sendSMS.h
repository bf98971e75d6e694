#pragma once
#include <string>

// Lets the player send a text message that the server has written. A device that is no phone says what to
// send where.
void sendSMS(const std::string& data, std::string to);
