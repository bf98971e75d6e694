/*
 * Makes the short sounds that sounds.xml describes. readStrikes turns the lines of a row into a
 * flat list of strikes with their times, and record plays that list into a Mix. The list is read
 * when the row is registered, so a wrong note shows up then, while the recording waits until its
 * bytes are asked for.
 */
#include <memory>
#include <sstream>

#include "content/Workshop.h"
#include "content/music/Mix.h"
#include "content/music/Score.h"
#include "content/xml.h"

namespace content {
namespace {

// One line of sounds.xml: what strikes when.
struct Strike {
  std::string voice, note;  // no note for a drum
  float at, length, loud;
};

std::vector<Strike> readStrikes(const Row& row) {
  std::vector<Strike> all;
  for (const Row& line : row.rows()) {
    // Without a length of its own a note lasts one step and so reaches to the next.
    const float step = line.get("step", 0.1f), length = line.get("length", step),
                loud = line.get("loud", 1.f);
    float at = line.get("at", 0.f);
    std::istringstream notes(line.get("notes", "x"));
    // The time advances for a "." too: "c5 . e5" with a step of 0.1 strikes at 0 and 0.2.
    for (std::string note; notes >> note; at += step) {
      if (note == ".") continue;
      // Checks the note early by letting it throw. For a drum any word but "." is a strike.
      if (isInstrument(line.kind())) hertzOf(note);
      all.push_back({line.kind(), isInstrument(line.kind()) ? note : "", at, length, loud});
    }
  }
  return all;
}

engine::Bytes record(const std::vector<Strike>& strikes, float seconds, float loudness) {
  Mix mix(seconds);
  for (auto& strike : strikes) {
    const Samples sound = strike.note.empty() ? playDrum(strike.voice)
                                              : playNote(strike.voice, hertzOf(strike.note), strike.length);
    mix.add(strike.at, sound, {0.4f * strike.loud, 0, 0.25f});
  }
  return mix.encode(loudness);
}

const Adds sounds([](Workshop& shop) {
  for (const Row& row : shop.rows("music/sounds.xml")) {
    // The lambda owns its strikes and numbers, so it needs neither the row nor this loop when it
    // runs.
    const auto make = [strikes = readStrikes(row), seconds = row.get<float>("seconds"),
                       loudness = row.get<float>("loudness")] { return record(strikes, seconds, loudness); };
    if (row.has("file")) {
      shop.addBuiltIn(row.get<std::string>("file") + ".ogg", make);
      continue;
    }
    shop.addPack(AssetKind::Scene, row.get<int>("scene"), [make](AssetPack& pack) {
      pack.addEntry("sound.ogg", make());
      pack.setTemplate(xml(R"(<Object name="{}"><SoundSource sound="sound"/></Object>)", pack.id()));
    });
  }
});

}  // namespace
}  // namespace content
