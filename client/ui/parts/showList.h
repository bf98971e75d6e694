#pragma once
#include <functional>
#include <string>

namespace engine {
class Object;
class RecycledList;
}  // namespace engine

// Shows so many rows, or, if there are none, a friendly line that says what one can do about it.
void showList(engine::RecycledList& list, size_t count,
              std::function<void(engine::Object& cell, int row)> fill, const std::string& ifEmpty);
