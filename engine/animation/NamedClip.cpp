/*
 * Turns template text into a clip and the way it plays. A path, alone or in an element, takes the
 * clip from the resources, and the element's other attributes then override the name and wrap that
 * came with it. An element without a path builds a new clip from its children, one track for each.
 * Keys that cannot be split, times that do not grow and tracks without keys throw, so no half-read
 * clip gets out.
 */
#include "engine/animation/NamedClip.h"

#include <algorithm>

namespace engine {

namespace {

using Target = Clip::Target;

struct TrackText {
  std::string object, keys;
  int shape;
  bool stepped;
};

}  // namespace

template <>
struct Value<TrackText> {
  static TrackText read(const Reader& element) {
    return {element.get<std::string>("object", ""), element.get<std::string>("keys"), element.get("index", 0),
            element.get("stepped", false)};
  }
};

// Whatever the target, a key ends up in a Vec4, so that all tracks share one type of values. What
// a target does not need stays 0; a rotation is stored as the four parts of its quaternion.
static Vec4 parseKey(const Reader& reader, Target target, const std::string& text) {
  switch (target) {
    case Target::Position:
    case Target::Scale:
      return Vec4(Value<Vec3>::parse(reader, text), 0);
    case Target::Rotation: {
      Quat q = Value<Quat>::parse(reader, text);
      return {q.x, q.y, q.z, q.w};
    }
    case Target::Color:
      return Value<Vec4>::parse(reader, text);
    case Target::Shapes:
      return Vec4(parseNumber(text), 0, 0, 0);
  }
  return {};
}

static Clip::Track readTrack(const Reader& reader, Target target, const TrackText& from) {
  Clip::Track track{from.object, target, from.stepped, {}, {}, from.shape};
  for (auto& key : splitList(from.keys)) {
    size_t space = key.find(' ');
    if (space == key.npos) throw std::invalid_argument("a key is a time and a value: " + key);
    float time = parseNumber(key.substr(0, space));
    // Equal times are refused as well: after a key at 0.5 the next must come later than 0.5.
    if (!track.times.empty() && time <= track.times.back())
      throw std::invalid_argument("the times of keys must grow");
    track.times.push_back(time);
    // Skips a whole run of blanks: with two of them after "0.5", `space` is 3 and the value starts
    // at 5.
    track.values.push_back(parseKey(reader, target, key.substr(key.find_first_not_of(' ', space))));
  }
  if (track.times.empty()) throw std::invalid_argument("a track without keys");
  return track;
}

static ClipPtr readSimpleClip(const Reader& element, const std::string& name) {
  constexpr std::pair<const char*, Target> kinds[] = {{"position", Target::Position},
                                                      {"rotation", Target::Rotation},
                                                      {"scale", Target::Scale},
                                                      {"color", Target::Color},
                                                      {"shape", Target::Shapes}};
  auto clip = std::make_shared<Clip>();
  clip->name = name;
  for (auto& [kind, target] : kinds)
    for (auto& text : element.get<std::vector<TrackText>>(kind)) {
      clip->tracks.push_back(readTrack(element, target, text));
      // The track that ends last decides: ends at 1 and 2.5 give 2.5. Taking back() is allowed
      // because readTrack() throws rather than return a track without keys.
      clip->length = std::max(clip->length, clip->tracks.back().times.back());
    }
  if (clip->tracks.empty()) throw std::invalid_argument("a clip needs a path or tracks");
  // A length given in the element wins over the keys, be it shorter or longer.
  clip->length = element.get("length", clip->length);
  return clip;
}

NamedClip Value<NamedClip>::parse(const Reader& reader, const std::string& path) {
  NamedClip made;
  made.clip = reader.resource<Clip>(path);
  // Without a clip the name stays empty and the wrap Once.
  if (made.clip) made.name = made.clip->name, made.wrap = made.clip->wrap;
  return made;
}

NamedClip Value<NamedClip>::read(const Reader& element) {
  NamedClip made;
  if (element.has("path")) {
    made = parse(element, element.get<std::string>("path"));
    made.name = element.get("name", made.name);
  } else {
    made.name = element.get<std::string>("name");
    made.clip = readSimpleClip(element, made.name);
  }
  made.wrap = element.get("wrap", made.wrap);
  made.speed = element.get("speed", made.speed);
  made.whenOn = element.get<std::string>("whenOn", "");
  return made;
}

}  // namespace engine
