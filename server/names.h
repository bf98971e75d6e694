#pragma once
#include <string>
#include <string_view>

namespace server {

class World;

// What people see of a name: without blanks at its ends and letters that don't show. Who looks like somebody
// else could speak for him.
std::string visible(std::string_view name);
bool mixesAlphabets(std::string_view name);  // of which letters look alike
bool looksLike(std::string_view name, std::string_view visibleOne);
// Players and residents have names of their own, however they are capitalised.
bool isNameTaken(const World& world, std::string_view name);
// Behind a line break somebody else would seem to speak.
std::string onOneLine(std::string_view text, size_t mostLetters = std::string::npos);
bool isOnOneLine(std::string_view text);

}  // namespace server
