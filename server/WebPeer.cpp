/*
 * Takes one posted form from a socket and sends one answer back. receive() gathers bytes until
 * readForm() finds the request complete, hands the form to the callback and leaves its answer in
 * out_, which flush() sends in as many pieces as the socket takes. What readForm() throws passes
 * through receive() to its caller.
 */
#include "server/WebPeer.h"

#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <stdexcept>

namespace server {

// --- Reading a form

static constexpr size_t kLargest = 16 << 10;

// What stands between two marks; throws where either is missing.
static std::string_view between(std::string_view text, std::string_view before, std::string_view after) {
  const size_t found = text.find(before), begin = found + before.size();
  // Where `before` is missing, begin means nothing, but then end is npos and the next line throws.
  const size_t end = found == text.npos ? text.npos : text.find(after, begin);
  if (end == text.npos) throw std::invalid_argument("not a form");
  return text.substr(begin, end - begin);
}

static std::string lower(std::string_view text) {
  std::string all(text);
  for (char& each : all)
    if (each >= 'A' && each <= 'Z') each = char(each + 'a' - 'A');
  return all;
}

std::optional<WebForm> readForm(std::string_view request) {
  const size_t end = request.find("\r\n\r\n");
  if (request.size() > kLargest) throw std::invalid_argument("too long");
  if (end == request.npos) return {};
  // Keeps the line break of the last header line, which between() needs as its end.
  const std::string_view header = request.substr(0, end + 2);
  if (!header.starts_with("POST ")) throw std::invalid_argument("nothing but forms is taken here");
  const std::string names = lower(header);
  const std::string_view length = between(names, "content-length: ", "\r\n");
  size_t size = 0;
  if (std::from_chars(length.data(), length.data() + length.size(), size).ptr !=
      length.data() + length.size())
    throw std::invalid_argument("no length");
  if (size > kLargest) throw std::invalid_argument("too long");
  const std::string_view body = request.substr(end + 4);
  if (body.size() < size) return {};
  // Taken from the header as it came, not from the lowered copy, since upper and lower case differ
  // in a boundary.
  const std::string mark = "\r\n--" + std::string(between(header, "boundary=", "\r\n"));

  // With a line break in front, the first mark looks like all later ones. The last is followed by
  // "--" and so ends the loop.
  const std::string all = "\r\n" + std::string(body.substr(0, size));
  WebForm form;
  std::string_view rest = all;
  while (rest.starts_with(mark + "\r\n")) {
    rest.remove_prefix(mark.size());
    const std::string_view field = between(rest, "\r\n\r\n", mark);
    form.emplace(between(rest, "name=\"", "\""), field);
    rest.remove_prefix(size_t(field.end() - rest.begin()));
  }
  return form;
}

// --- The peer

WebPeer::~WebPeer() { ::close(file_); }

void WebPeer::receive(const std::function<std::string(const WebForm&)>& posted) {
  char bytes[4096];
  const ssize_t count = ::recv(file_, bytes, sizeof bytes, 0);
  if (count < 0 && (errno == EAGAIN || errno == EINTR)) return;
  if (count <= 0) return drop();
  if (answered_) return;
  in_.append(bytes, size_t(count));
  const auto form = readForm(in_);
  if (!form) return;
  // Set before the call, so the callback isn't called again even if it throws.
  answered_ = true;
  const std::string text = posted(*form);
  if (text.empty()) return;
  out_ = "HTTP/1.1 200 OK\r\nContent-Type: text/plain\r\nConnection: close\r\nContent-Length: " +
         std::to_string(text.size()) + "\r\n\r\n" + text;
}

void WebPeer::flush() {
  if (out_.empty()) return;
  const ssize_t count = ::send(file_, out_.data(), out_.size(), MSG_NOSIGNAL);
  if (count < 0 && (errno == EAGAIN || errno == EINTR)) return;
  if (count < 0) return drop();
  out_.erase(0, size_t(count));
  if (out_.empty()) ::shutdown(file_, SHUT_WR);  // it goes when the other side has read it
}

}  // namespace server
