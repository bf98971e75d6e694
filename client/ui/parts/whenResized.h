#pragma once
#include <functional>

namespace engine {
class Object;
}

// Does it whenever the object gets another size, as when a phone is turned: for what follows from that and no
// template can say.
void whenResized(engine::Object& object, std::function<void()> work);
