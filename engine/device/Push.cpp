/*
 * Notes what is asked of push messaging and plays the sender's part from a script. listen stores
 * two callbacks, and prepare turns its answer into a call of one of them in a later frame, or sets
 * what checkAvailable will report.
 */
#include "engine/device/Push.h"

namespace engine {

void Push::checkAvailable(std::function<void(bool)> answered) {
  note("check");
  // Reads available_ when the answer is due, so a prepare in between still counts.
  later([this, answered] { answered(available_); });
}

void Push::subscribe(const std::string& topic) { note("subscribe " + topic); }

void Push::askPermission() { note("ask permission"); }

void Push::listen(std::function<void(const std::optional<Notice>&)> message,
                  std::function<void(const std::string&)> token) {
  note(message ? "listen" : "stop");
  message_ = std::move(message);
  token_ = std::move(token);
}

void Push::addChannel(const std::string& id, const std::string& name, const std::string& description,
                      int importance) {
  note("channel " + id + ": " + name + ", " + description + ", " + std::to_string(importance));
}

void Push::show(const std::string& channel, const Notice& notice) {
  note("show in " + channel + ": " + notice.title + " | " + notice.body);
}

void Push::prepare(const std::string& answer) {
  const auto words = splitWord(answer);
  const auto &word = words.first, &rest = words.second;
  size_t bar = rest.find(" | ");
  // "message Hi | There" gives the title "Hi" and the body "There"; without a bar the whole rest
  // is the title.
  Notice notice{rest.substr(0, bar), bar == rest.npos ? "" : rest.substr(bar + 3)};
  auto arrive = [this](std::optional<Notice> notice) {
    later([this, notice] {
      if (message_) message_(notice);
    });
  };
  auto renew = [this](std::string token) {
    later([this, token] {
      if (token_) token_(token);
    });
  };
  // choose only picks a function, and the call at the end runs it. An unknown word throws before
  // anything has happened.
  choose<std::function<void()>>(word, {{"message", [&] { arrive(notice); }},
                                       {"data", [&] { arrive({}); }},
                                       {"token", [&] { renew(rest); }},
                                       {"available", [&] { available_ = true; }},
                                       {"unavailable", [&] { available_ = false; }}})();
}

}  // namespace engine
