#pragma once
#include "engine/resources/Texture.h"

namespace engine {

// Smooth both ways: small pictures stay clear, large ones soft.
Image scaled(const Image& image, int width, int height);
Image halved(const Image& image);  // quickly
// With clear pixels around it. Clear pixels take the colour of their neighbours, so that no dark rim shows
// when the picture is drawn stretched.
Image withBorder(const Image& image, int border);

}  // namespace engine
