#pragma once
#include <string>

#include "engine/text/TextBlock.h"

namespace engine {

// How templates say where a text stands in its box: "left top", "right", "center bottom". What is not said is
// the middle.
std::string alignOf(const TextBox& box);
void align(TextBox& box, const std::string& words);

}  // namespace engine
