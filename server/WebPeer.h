#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "server/Network.h"

namespace server {

// What a program posted as "multipart/form-data", with its header; none while there is more to come. Throws
// for anything else.
std::optional<WebForm> readForm(std::string_view request);

// Somebody who posts a form to the server's web page. He gets one answer, and is gone.
class WebPeer {
 public:
  WebPeer(int file, int64_t now) : now_(now), file_(file) {}
  ~WebPeer();
  WebPeer(const WebPeer&) = delete;
  WebPeer& operator=(const WebPeer&) = delete;

  int file() const { return file_; }
  bool waits() const { return !out_.empty(); }  // to be sent
  bool isGone(int64_t now, int patience) const { return gone_ || now - now_ > patience; }

  // What came in; `posted` says what to answer, and nothing for no answer at all.
  void receive(const std::function<std::string(const WebForm&)>& posted);
  void flush();
  void drop() { gone_ = true; }

 private:
  int64_t now_;  // milliseconds, when it came
  int file_;
  std::string in_, out_;
  bool answered_ = false, gone_ = false;
};

}  // namespace server
