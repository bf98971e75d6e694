#pragma once
#include <functional>

namespace engine {
class InputField;
class Object;
}  // namespace engine

// The buttons "BtnSub" and "BtnAdd" beside a field of a number: one less, down to 1, and one more. While the
// field is empty, its hint holds.
void bindSteps(const engine::Object& around, engine::InputField& field, int most,
               std::function<void()> changed = {});
