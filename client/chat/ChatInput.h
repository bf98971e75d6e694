#pragma once
#include <string>
#include <string_view>

// In a line that is being typed an emoticon is one character, so that it can be erased like one.
std::string toInput(std::string_view text);        // from tags
std::string fromInput(std::string_view typed);     // back
std::string shownInput(const std::string& typed);  // rich text with as many characters
