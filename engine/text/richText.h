#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/resources/Texture.h"

// Rich text knows these tags; anything else shows as typed. A tag that is left open holds to the end.
//
//   <color=#RRGGBB>…</color>    or <color=red>
//   <size=50%>…</size>          of the text's own size; <size=80> is a size
//   <s color=#RRGGBB>…</s>      struck through, with a line in that colour
//   <link=TARGET>…</link>       blue and underlined; TextBlock::linkAt finds it
//   <sprite index=N>            a picture of the sheet below
namespace engine {

// Makes a text or name from another player show as typed inside rich text. Put emoticons in after this.
std::string harmless(std::string_view text);

// A picture that stands among letters. At scale 1 its height is that of a capital letter.
struct TextSprite {
  int x = 0, y = 0, width = 0, height = 0;  // in the sheet's pixels, rows counted from the bottom
  float bearingX = 0, bearingY = 0;         // from the pen to its left, and from the baseline up to its top
  float advance = 0;
  float scale = 1;
};

// Replaces the sheet as a whole; texts that show pictures follow.
void setTextSprites(TexturePtr sheet, std::vector<TextSprite> sprites);

}  // namespace engine
