#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Text that only this installation can read again. The key lies in a file of its own that no other user may
// read; it is made when first needed.
std::string seal(std::string_view plain);                    // printable
std::optional<std::string> unseal(std::string_view sealed);  // none: damaged, or sealed elsewhere

}  // namespace engine
