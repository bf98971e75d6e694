/*
 * Declares the step from placed lines of shaped text to textured rectangles for drawing.
 */
#pragma once
#include <vector>

#include "engine/text/TextBlock.h"

namespace engine {

struct ShapedText;

std::vector<TextQuad> drawText(const ShapedText& text, const ShapedText& dots,
                               const std::vector<TextLine>& lines, const TextStyle& style, float pixels);

}  // namespace engine
