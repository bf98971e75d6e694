/*
 * Holds what the services share: finding one by name, the list of noted calls, and answers that
 * come a frame later. Scripts come in through prepare and calls, which look the name up in one
 * table; services use note and later from within.
 */
#include "engine/device/Service.h"

#include "engine/core/Task.h"
#include "engine/device/Ads.h"
#include "engine/device/Browser.h"
#include "engine/device/Device.h"
#include "engine/device/DeviceCamera.h"
#include "engine/device/Gallery.h"
#include "engine/device/Gyroscope.h"
#include "engine/device/Location.h"
#include "engine/device/Microphone.h"
#include "engine/device/Permissions.h"
#include "engine/device/PictureTracking.h"
#include "engine/device/Push.h"
#include "engine/device/Sms.h"
#include "engine/device/Store.h"

namespace engine {

template <class T>
static Service& get() {
  return single<T>();
}

// Holds functions rather than objects, so a service is only fetched when its name matches. A new
// service needs a line here to be found by scripts.
static constexpr std::pair<std::string_view, Service& (*)()> kServices[] = {
    {"ads", get<Ads>},
    {"browser", get<Browser>},
    {"camera", get<DeviceCamera>},
    {"device", get<Device>},
    {"gallery", get<Gallery>},
    {"gyroscope", get<Gyroscope>},
    {"location", get<Location>},
    {"microphone", get<Microphone>},
    {"permissions", get<Permissions>},
    {"push", get<Push>},
    {"sms", get<Sms>},
    {"store", get<Store>},
    {"tracking", get<PictureTracking>},
};

Service* findService(std::string_view name) {
  for (auto& [each, get] : kServices)
    if (each == name) return &get();
  return nullptr;
}

bool prepare(std::string_view service, const std::string& answer) {
  Service* found = findService(service);
  if (found) found->prepare(answer);
  return found;
}

std::vector<std::string> calls(std::string_view service) {
  Service* found = findService(service);
  return found ? found->calls() : std::vector<std::string>();
}

void Service::note(std::string call) {
  constexpr size_t kKept = 1000;
  // The oldest call goes first, so the list never grows past 1000.
  if (calls_.size() == kKept) calls_.erase(calls_.begin());
  calls_.push_back(std::move(call));
}

// Takes the function by value: it must live in the coroutine until the next frame, when the
// caller's own is gone.
static Task answerLater(std::function<void()> answer) {
  co_await nextFrame();
  answer();
}

void Service::later(std::function<void()> answer) { run(answerLater(std::move(answer))); }

std::pair<std::string, std::string> splitWord(const std::string& text) {
  // min turns "not found" into the end of the text, so missing parts come out empty. " lost  big
  // tree" gives "lost" and "big tree"; spaces inside the rest stay.
  size_t begin = std::min(text.find_first_not_of(' '), text.size());
  size_t end = std::min(text.find(' ', begin), text.size());
  size_t rest = std::min(text.find_first_not_of(' ', end), text.size());
  return {text.substr(begin, end - begin), text.substr(rest)};
}

}  // namespace engine
