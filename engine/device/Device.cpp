/*
 * Describes the machine that the client runs on, and lets a script override single values. The
 * constructor fills in what the system tells, while the other fields keep the defaults of their
 * declarations. The id is read from a file, or made and stored there on the first run. prepare()
 * later writes straight into the same public fields.
 */
#include "engine/device/Device.h"

#include <SDL.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <fstream>
#include <random>
#include <thread>

#include "engine/core/log.h"
#include "engine/files/files.h"
#include "engine/render/Window.h"

namespace engine {

static std::string newId() {
  // 32 hexadecimal digits make 128 random bits.
  std::random_device random;  // not the clock's: with one seed, two devices are still two
  std::string id;
  for (int i = 0; i < 32; ++i) id += "0123456789abcdef"[random() % 16];
  return id;
}

// One that cannot be stored holds for this run: without an id, devices would be taken for one another.
static std::string storedId() {
  const auto path = folders().keys / "device";
  std::string id;
  guarded("reading the device's id", [&] {
    if (auto stored = readFile(path)) id = textOf(*stored);
  });
  // A missing file, an empty one and one that cannot be read all end up here without an id, and
  // get a new one.
  if (!id.empty()) return id;
  id = newId();
  guarded("storing the device's id", [&] { replaceFile(path, bytesOf(id)); });
  return id;
}

// Takes the first "model name" line and returns what follows ": ". Systems whose file has no such
// line give "unknown".
static std::string processorName() {
  std::ifstream file("/proc/cpuinfo");
  for (std::string line; std::getline(file, line);)
    if (line.starts_with("model name")) return line.substr(std::min(line.find(": ") + 2, line.size()));
  return "unknown";
}

Device::Device() : id(storedId()) {
  // Zeroed, so that the names are empty strings should uname fail.
  utsname name{};
  uname(&name);
  system = std::string(name.sysname) + " " + name.release;
  processorType = processorName();
  // hardware_concurrency returns 0 where the number is not known.
  processors = int(std::max(1u, std::thread::hardware_concurrency()));
  // Dividing before multiplying keeps the product small where long has 32 bits: 4194304 pages of
  // 4096 bytes give 4096 * 4096 / 1024 = 16384 megabytes.
  memory = int(sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGE_SIZE) / 1024);
}

void Device::vibrate() { note("vibrate"); }

void Device::keepAwake(bool on) {
  note(on ? "keep awake" : "may sleep");
  if (window().headless()) return;
  on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

// The first word names a field and the rest is its value. The table holds functions that are not
// run yet; only the chosen one is called, by the parentheses at the end. So std::stoi never sees a
// text such as that of "model Desktop".
void Device::prepare(const std::string& answer) {
  const auto words = splitWord(answer);
  const auto &name = words.first, &value = words.second;
  auto text = [&](std::string Device::*member) { return [this, member, value] { this->*member = value; }; };
  auto number = [&](int Device::*member) {
    // Throws when the value does not begin with a number.
    return [this, member, value] { this->*member = std::stoi(value); };
  };
  auto flag = [&](bool Device::*member) {
    return [this, member, value] { this->*member = choose<bool>(value, {{"yes", true}, {"no", false}}); };
  };
  choose<std::function<void()>>(name, {
                                          {"id", text(&Device::id)},
                                          {"model", text(&Device::model)},
                                          {"platform", text(&Device::platform)},
                                          {"system", text(&Device::system)},
                                          {"processorType", text(&Device::processorType)},
                                          {"version", text(&Device::version)},
                                          {"processors", number(&Device::processors)},
                                          {"memory", number(&Device::memory)},
                                          {"vibration", flag(&Device::vibration)},
                                          {"accelerometer", flag(&Device::accelerometer)},
                                          {"fromStore", flag(&Device::fromStore)},
                                          {"genuine", flag(&Device::genuine)},
                                      })();
}

}  // namespace engine
