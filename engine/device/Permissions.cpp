/*
 * Answers requests for permissions from what a script has prepared, and remembers those granted.
 */
#include "engine/device/Permissions.h"

namespace engine {

void Permissions::ask(const std::string& permission, std::function<void(Answer)> answered) {
  note("ask " + permission);
  later([=, this] {
    // Looked up when the answer is due, not when asked. An answer for this very permission
    // outranks the general one.
    auto own = prepared_.find(permission), all = prepared_.find("");
    auto found = own != prepared_.end() ? own : all;
    Answer answer = found == prepared_.end() ? Answer::Granted : found->second;
    // Comes before the callback, so that held() already agrees inside it.
    if (answer == Answer::Granted) held_.insert(permission);
    answered(answer);
  });
}

void Permissions::prepare(const std::string& answer) {
  auto [word, permission] = splitWord(answer);
  prepared_[permission] = choose<Answer>(
      word, {{"granted", Answer::Granted}, {"denied", Answer::Denied}, {"never", Answer::DeniedForEver}});
}

}  // namespace engine
