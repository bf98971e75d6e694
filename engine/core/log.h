#pragma once
#include <concepts>
#include <exception>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// One line to standard error, and kept among the recent ones. Never pass a secret.
void log(std::string_view line);
std::vector<std::string> recentLog();

// Every call out of this layer (hook, event handler, task, finished request) runs inside this one catch: a
// failure is logged under its name and the next call goes on. Returns whether the call came through.
template <std::invocable F>
bool guarded(std::string_view what, F&& call) {
  try {
    call();
    return true;
  } catch (const std::exception& e) {
    log(std::string(what) + ": " + e.what());
  }
  return false;
}

}  // namespace engine
