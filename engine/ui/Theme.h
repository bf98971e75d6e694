#pragma once
#include <string_view>

#include "engine/core/math.h"
#include "engine/ui/Area.h"

// How the interface looks. Templates name a style, so that screens look alike, and a new one looks right.
namespace engine {

class Painter;

// One surface. Lengths are canvas units.
struct Look {
  Color top{0}, bottom{0};  // of its face
  float radius = 0;
  float border = 0;
  Color borderColor{0};
  float lip = 0;  // how much of its side shows below the face, as on a key
  Color lipColor{0};
  float shine = 0;           // light on the upper half: 0..1
  float bubbles = 0;         // large pale ones, for what fills the screen: 0..1
  float drop = 0, blur = 0;  // its shadow
  Color shadow{0};
};

struct Style {
  std::string_view name;
  Look normal, pressed, disabled;
  Color text{0}, disabledText{0};  // of what is written on it
  float textSize = 34;             // of a button's caption
  bool solid = false;              // see Widget::solid
  bool putsOutOfFocus = false;     // the world behind it
};

// Throws when there is no such style.
const Style& findStyle(std::string_view name);

// `tint` multiplies all colours.
void drawLook(Painter& painter, const Area& place, const Look& look, Color tint = Color(1));

struct TextLook {
  std::string_view name;
  float size;
  bool bold;
  float strength = 1;  // how clearly it stands out from what it is written on
  float outline = 0;
};
const TextLook& findTextLook(std::string_view name);

// For what widgets draw themselves
namespace theme {
inline constexpr Color kAccent = rgb(0x6d4df2), kAccentLight = rgb(0x8f74ff), kAccentDark = rgb(0x4a2fc0),
                       kAccentMist = rgb(0xeae5ff);
inline constexpr Color kInk = rgb(0x2c2752), kPaper = rgb(0xffffff), kMist = rgb(0xf3f1fc),
                       kLine = rgb(0xdcd7f0);
}  // namespace theme

}  // namespace engine
