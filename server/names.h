#pragma once
#include <string>
#include <string_view>

namespace server {

class World;

// What people see of a name: without blanks at its ends and letters that don't show. Who looks like somebody
// else could speak for him.
std::string visible(std::string_view name);
bool mixesAlphabets(std::string_view name);  // of which letters look alike
// Whether people take one for the other: in any capitals, with an I for an l, or in another alphabet.
bool looksLike(std::string_view one, std::string_view other);
bool isNameTaken(const World& world, std::string_view name);  // by a player or a resident
// Behind a line break somebody else would seem to speak.
std::string onOneLine(std::string_view text, size_t mostLetters = std::string::npos);
size_t countTyped(std::string_view text);  // letters and emoticons, which come as codes
bool isOnOneLine(std::string_view text);
bool hasWords(std::string_view text);  // and not only pictures and blanks

}  // namespace server
