#pragma once
#include <string>

namespace engine {
class Object;
}

// Writes how many are needed below the picture in a place for material. Without a count, the picture has the
// place for itself.
void showCount(engine::Object& slot, const std::string& count);
