/*
 * Plays the part of a service for rewarded videos, with outcomes that a script chooses. Each
 * request is noted and its answer handed to later(), so callers hear of it through the events and
 * not from the call itself. initialise() has to come first, because the events are called
 * unchecked and an empty std::function throws. The answers read the prepared outcome when they
 * run, not when they were asked for.
 */
#include "engine/device/Ads.h"

namespace engine {

void Ads::initialise(const std::string& game, bool test, Events events) {
  note("initialise " + game + (test ? " as a test" : ""));
  events_ = std::move(events);
  later([this] { initialised_ = supported_; });
}

void Ads::load(const std::string& placement) {
  note("load " + placement);
  later(
      [this, placement] { trouble_ ? events_.notLoaded(placement, *trouble_) : events_.loaded(placement); });
}

void Ads::show(const std::string& placement) {
  note("show " + placement);
  // A video that cannot begin reports notShown alone; otherwise began comes before ended.
  later([this, placement] {
    if (!end_) return events_.notShown(placement);
    events_.began(placement);
    if (player)
      return player([this, placement](bool isWhole) {
        // With a player the viewer decides, and the prepared end only matters for whether the
        // video begins.
        events_.ended(placement, isWhole ? End::Watched : End::Skipped);
      });
    // `end` is copied now, so that a prepare() while the video runs does not change how it ends.
    later([this, placement, end = *end_] { events_.ended(placement, end); });
  });
}

void Ads::prepare(const std::string& answer) {
  struct Script {
    bool supported;
    std::optional<Trouble> trouble;
    std::optional<End> end;
  };
  auto ends = [](End end) { return Script{true, {}, end}; };
  // These leave the end empty too, so show() then answers notShown.
  auto loadFails = [](Trouble trouble) { return Script{true, trouble, {}}; };
  Script script = choose<Script>(answer, {{"watched", ends(End::Watched)},
                                          {"skipped", ends(End::Skipped)},
                                          {"unknown", ends(End::Unknown)},
                                          {"fails", {true, {}, {}}},
                                          {"unsupported", {false, {}, {}}},
                                          {"uninitialised", loadFails(Trouble::NotInitialised)},
                                          {"internal", loadFails(Trouble::Internal)},
                                          {"nofill", loadFails(Trouble::NoFill)},
                                          {"invalid", loadFails(Trouble::Invalid)},
                                          {"timeout", loadFails(Trouble::Timeout)},
                                          {"trouble", loadFails(Trouble::Unknown)}});
  // All three are set each time, so nothing of an earlier answer remains: "watched" after "nofill"
  // loads again.
  supported_ = script.supported;
  trouble_ = script.trouble;
  end_ = script.end;
}

}  // namespace engine
