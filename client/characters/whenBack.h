#pragma once
#include <functional>

// What a lost line leaves undone: it is done once the same character is back in the world, after whatever
// restart. For another one it is forgotten.
void whenBack(std::function<void()> work);

// What the server has to know for good, as the clothes that somebody has put on. It is told again then,
// unless it was heard.
void tellUntilHeard(std::function<void()> tell);
