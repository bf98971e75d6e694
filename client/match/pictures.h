#pragma once
#include <string>

#include "engine/core/Object.h"
#include "engine/resources/Texture.h"

namespace engine {
class Picture;
}

// One that a match adds while it runs, half as large again as it is drawn.
engine::Picture& addPicture(engine::Object& parent, const std::string& name, engine::Sprite sprite);

// The pictures of the digits stand in the order 1 to 9, and then 0.
int cellOfDigit(char digit);
engine::Sprite spriteOfDigit(char digit);
