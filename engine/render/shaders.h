#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class Blend : uint8_t {
  Opaque,
  CutOut,  // pixels below half opacity are left out
  Alpha,
  Add
};

// One row for each name that a material can have. All of them are one program with other switches.
struct Shader {
  std::string name;
  Blend blend;
  bool twoSided;
  std::string switches;  // #defined in the program, separated by spaces
  std::vector<std::string_view> properties;
};

const std::vector<Shader>& allShaders();
const Shader* findShader(std::string_view name);

}  // namespace engine
