#pragma once
#include <cstddef>
#include <string>
#include <string_view>

// Texts are UTF-8. Positions and limits that a player meets count characters (code points).
namespace engine {

// What a broken sequence of bytes reads as.
inline constexpr char32_t kBrokenCharacter = 0xFFFD;

// Cuts the first character off `rest`, which is not empty.
char32_t takeCharacter(std::string_view& rest);
void appendCharacter(std::string& text, char32_t character);

size_t countCharacters(std::string_view text);
std::u32string toCharacters(std::string_view text);
std::string fromCharacters(std::u32string_view characters);

// The text with a broken character in place of each broken sequence.
std::string repaired(std::string_view bytes);
// Its first characters that fit into so many bytes.
std::string_view firstBytes(std::string_view text, size_t limit);

}  // namespace engine
