#pragma once
#include "engine/resources/Pictures.h"

namespace engine {

// Draws a row of the manifest. Its attributes, all of them optional:
//
//   shape="circle"    a plate: see shapes.h. With color, rim (a colour), round (its corners, in percent), and
//                     flat="1" for one without light and depth, soft (the width of an edge that fades out, in
//                     percent), cut="1" for a stone with facets, foot (the colour of a strip in its lower
//                     border)
//   emoji="🎁" or symbol="heart" (of the icon font) or text="NEW" stands on it, or alone. With ink, outline (a
//                     colour), scale (in percent) and shift ("x y", in percent, up and right)
//   picture="Data/Drawings/shirt"   another picture stands on it or alone, a file or a row. With scale and
//                     shift
//   badge="plus"      a small round sign in the lower right corner: a symbol or a text. With badgeColor
//   state="down" or "off"   the same pressed, or not to be used
//
// A colour is accent, blue, teal, green, gold, orange, red, pink, purple, white, gray, dark, brown,
// "#RRGGBB", or two of the last kind for top and bottom. In a sheet, values separated by "|" go to its cells
// one after the other.
Image drawPicture(const PictureRow& row);

}  // namespace engine
