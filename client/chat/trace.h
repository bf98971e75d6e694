#pragma once
#include <string>

// A line for developers in the conversation of the system, as long as their code for it is on.
void trace(const std::string& line);
