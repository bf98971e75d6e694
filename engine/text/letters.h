#pragma once
#include <string>
#include <string_view>

// Upper and lower case of Latin letters with all their marks, Vietnamese included, and of Greek and Cyrillic.
// The number of characters stays the same.
namespace engine {

char32_t toUpper(char32_t letter);
char32_t toLower(char32_t letter);
std::string toUpper(std::string_view text);
std::string toLower(std::string_view text);

// A letter and its marks as one character where there is one: devices write the same word in several ways.
std::u32string composed(std::u32string_view text);
// As people type in a hurry: small letters without their marks, "tran van duc" for "Trần Văn Đức".
std::u32string plain(std::string_view text);

// With a space in place of each line break: for names, which may come from anybody.
std::string oneLine(std::string_view text);

}  // namespace engine
