#pragma once

namespace engine {
class Object;
}

// Whether what is tall of it lets the own character shine through while it stands before him.
void giveWay(engine::Object& thing, bool does);
