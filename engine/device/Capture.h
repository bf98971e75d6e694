#pragma once
#include <memory>
#include <vector>

struct ALCdevice_struct;

namespace engine {

// The desktop's own microphone while it is open.
class Capture {
 public:
  static std::shared_ptr<Capture> open(int seconds, int rate);  // none where there is no microphone
  ~Capture() { close(); }
  Capture(const Capture&) = delete;
  Capture& operator=(const Capture&) = delete;

  void close();
  bool isOpen() const { return device_; }  // until it is closed, or pulled out
  // All so far, of one channel. What nobody has asked for until it is pulled out is lost.
  const std::vector<float>& samples();

 private:
  explicit Capture(ALCdevice_struct* device) : device_(device) {}
  void fetch();
  ALCdevice_struct* device_;
  std::vector<float> samples_;
};

}  // namespace engine
