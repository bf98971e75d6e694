#pragma once
#include <vector>

#include "engine/text/TextBlock.h"

// From shaped letters to lines with places.
namespace engine {

struct ShapedText;

// The first line begins at height 0.
std::vector<TextLine> breakLines(const ShapedText& text, float width);
// As many lines, but about equally long: no single word is left for the last one.
std::vector<TextLine> breakEvenly(const ShapedText& text, float width);
Vec2 sizeOf(const std::vector<TextLine>& lines);
// Leaves out what the box has no room for, and makes room for the dots that tell.
void cutLines(const ShapedText& text, std::vector<TextLine>& lines, const TextBox& box, float dotsWidth);
void placeLines(std::vector<TextLine>& lines, const TextBox& box);

}  // namespace engine
