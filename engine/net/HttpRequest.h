#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Bytes.h"

namespace engine {

// Asks a web server for something: http or https, certificates checked. It starts when it is made; look each
// frame whether it is finished. Letting go of it gives it up, and so do callers whose patience ends.
class HttpRequest {
 public:
  using Form = std::vector<std::pair<std::string, std::string>>;
  static constexpr size_t kUsualLimit = 64 << 20;

  explicit HttpRequest(const std::string& url, size_t mostBytes = kUsualLimit);
  HttpRequest(const std::string& url, const Form& form, size_t mostBytes = kUsualLimit);  // posts the form
  ~HttpRequest();

  bool finished() const;
  // These count once it is finished.
  const std::string& error() const;  // empty when all went well; an answer like 404 is an error
  const Bytes& bytes() const;
  std::string_view text() const { return textOf(bytes()); }

 private:
  struct Transfer;
  std::unique_ptr<Transfer> transfer_;
};

}  // namespace engine
