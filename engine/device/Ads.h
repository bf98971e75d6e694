#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/device/Service.h"

namespace engine {

// Videos that pay with a reward. Without a player none is seen, but each is watched to its end unless a
// script says otherwise.
class Ads : public Service {
 public:
  enum class Trouble { NotInitialised, Internal, NoFill, Invalid, Timeout, Unknown };
  enum class End { Watched, Skipped, Unknown };
  // Who is told; each with the placement that it is about.
  struct Events {
    std::function<void(const std::string&)> loaded;
    std::function<void(const std::string&, Trouble)> notLoaded;
    std::function<void(const std::string&)> began;
    std::function<void(const std::string&, End)> ended;
    std::function<void(const std::string&)> notShown;
  };

  bool supported() const { return supported_; }
  bool initialised() const { return initialised_; }
  void initialise(const std::string& game, bool test, Events events);
  void load(const std::string& placement);
  void show(const std::string& placement);

  // "watched", "skipped" or "unknown" for how a video ends; "unsupported", "fails" (to start showing); or
  // what goes wrong while it loads: "uninitialised", "internal", "nofill", "invalid", "timeout", "trouble".
  void prepare(const std::string& answer) override;

  // Shows a clip, and then tells whether it was seen to its end.
  std::function<void(std::function<void(bool isWhole)> ended)> player;

 private:
  Events events_;
  bool supported_ = true, initialised_ = false;
  std::optional<Trouble> trouble_;         // while it loads
  std::optional<End> end_ = End::Watched;  // none: it does not even begin
};

inline Ads& ads() { return single<Ads>(); }

}  // namespace engine
