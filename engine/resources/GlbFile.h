#pragma once
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/resources/Budget.h"

namespace engine {

// The container and its numbers: everything that a .glb says about places in its bytes is checked here.
class GlbFile {
 public:
  explicit GlbFile(BytesView bytes);

  struct Numbers {
    std::vector<float> values;
    size_t width = 0;  // how many make one element: 3 for a position
    size_t count() const { return width ? values.size() / width : 0; }
  };
  // The elements of an accessor, whole numbers that stand for fractions turned into these.
  Numbers numbers(size_t accessor, size_t width);
  std::vector<uint32_t> indices(size_t accessor);
  BytesView view(size_t index) const;

  const nlohmann::json& list(const char* name) const;  // empty when the file has none
  const nlohmann::json& entry(const char* list, size_t index) const;
  // One file may name the same bytes many times over: all that is made of them counts.
  static void spend(size_t values) { Budget::spend(values, sizeof(float)); }

  nlohmann::json json;

 private:
  struct Range {
    BytesView bytes;
    size_t stride = 0;
  };
  Range range(const nlohmann::json& of, size_t elementSize, size_t count) const;
  void replaceSparse(const nlohmann::json& accessor, Numbers& numbers);

  BytesView binary_;
};

// Of a JSON object; throws when it is missing, negative or broken.
size_t wholeNumber(const nlohmann::json& object, const char* name, std::optional<size_t> otherwise = {});

}  // namespace engine
