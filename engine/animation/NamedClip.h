#pragma once
#include <string>

#include "engine/resources/Clip.h"
#include "engine/templates/Reader.h"

namespace engine {

// A clip as a template hands it to a player. As an attribute it is a path, or several:
// clip="people/walk#fast". As an element it may change how the clip plays, or hold a simple one itself:
//
//   <clip path="people/walk" name="run" wrap="loop" speed="2"/>
//   <clip name="flash" wrap="loop">
//     <color object="Icon" keys="0 #ffffff, 0.5 #ff0000, 1 #ffffff"/>
//   </clip>
//
// Its tracks are position, rotation (Euler degrees), scale, color and shape; each key is a time and a value.
struct NamedClip {
  std::string name;
  ClipPtr clip;
  Wrap wrap = Wrap::Once;
  float speed = 1;
  std::string whenOn;  // the switch of an Animator
};

template <>
struct Value<NamedClip> {
  static NamedClip parse(const Reader& reader, const std::string& path);
  static NamedClip read(const Reader& element);
};

template <>
inline constexpr Choice<Wrap> choices<Wrap>[] = {
    {"once", Wrap::Once}, {"loop", Wrap::Loop}, {"hold", Wrap::Hold}};

}  // namespace engine
