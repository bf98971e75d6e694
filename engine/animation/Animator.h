#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/ClipPlayer.h"
#include "engine/core/Component.h"

namespace engine {

struct NamedClip;

// Another player for the same skeleton, while the object's Animation is off: it chooses the clip itself, by
// switches. A race car's driver steers so.
class Animator : public Component {
 public:
  // Plays while the switch is on. The first of several counts; the clip without a switch plays when none is
  // on.
  void add(ClipPtr clip, std::string_view name = {}, std::string_view whenOn = {});
  void replace(std::string_view name, ClipPtr clip);

  void setSwitch(std::string_view name, bool on);
  bool isOn(std::string_view name) const { return on_.contains(name); }
  bool isPlaying(std::string_view clip) const { return player_.isPlaying(clip); }

  std::vector<NamedClip> clipList() const;  // for templates and copies
  void addClips(const std::vector<NamedClip>& clips);

  void becameEnabled() override;
  void becameDisabled() override;

 private:
  struct Choice {
    std::string whenOn, clip;
  };
  void choose();

  ClipPlayer player_;
  std::vector<Choice> choices_;
  std::set<std::string, std::less<>> on_;
};

}  // namespace engine
