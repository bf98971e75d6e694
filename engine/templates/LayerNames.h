#pragma once
#include <map>
#include <string>

namespace engine {

// What templates may call a layer in place of its number. Whoever gives layers a meaning says so before main.
struct LayerNames {
  explicit LayerNames(std::map<std::string, int> names);
};

int layerCalled(const std::string& text);  // a name, or a number from 0 to 31; throws for anything else

}  // namespace engine
