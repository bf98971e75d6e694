#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/resources/Library.h"
#include "engine/resources/Texture.h"

namespace engine {

// The manifest of pictures that need no file: one row makes a picture that is loaded by its path. All files
// "pictures/*.xml" of the built-in resources are read:
//
//   <pictures>
//     <picture path="hd/coin" size="64" emoji="🪙"/>
//     <picture path="NewUI/VX2/image/Zone/Zone_0" size="96 48" shape="pill" color="#4cd964" border="24"/>
//     <picture path="area/number" size="320 32" cells="10 1"/>
//     <picture path="hd/menuIcon/ic_{0-2}{0,1}" size="64" emoji="{🏠,🎒,🚪}" color="{}{#888888,#ffffff}"/>
//   </pictures>
//
// The last row makes six: each group takes its alternatives in turn, and the groups of the other attributes
// go with those of the path. A row without anything to draw becomes a plain tile with the name on it. Where a
// file of that path exists, it is the picture, and the row only says its cells and border.
//
// engine/text/drawPicture.h tells what can be drawn, and the client's `--scene pictures` shows all rows.
struct PictureRow {
  std::string path;
  int width = 0, height = 0;                             // of the whole picture
  int columns = 1, rows = 1;                             // of equal cells, when it is a sheet
  Vec4 border{0};                                        // as in Sprite
  std::map<std::string, std::string, std::less<>> look;  // the other attributes: what to draw

  std::string_view get(std::string_view name, std::string_view otherwise = {}) const {
    auto found = look.find(name);
    return found == look.end() ? otherwise : std::string_view(found->second);
  }
};

// Whoever can draw text and shapes says here how a row is drawn, before main. The image has the row's size or
// a multiple of it.
using DrawPicture = std::function<Image(const PictureRow& row)>;
struct PictureDrawer {
  explicit PictureDrawer(DrawPicture draw);
};

std::vector<PictureRow> readPictures(BytesView xml, const std::string& file);  // throws when it is wrong
std::vector<const PictureRow*> allPictures();                                  // in the order of their paths
const PictureRow* findPicture(std::string_view path);                          // none without a row

// The cells of a sheet, counted row by row from the top left. A picture that is no sheet has one.
struct SpriteSheet {
  std::vector<Sprite> cells;
};
template <>
struct Loader<SpriteSheet> {
  static std::shared_ptr<SpriteSheet> load(Library& library, const std::string& path);
};

// "hd/coin", or "area/number#7" for one cell. Empty when there is no such picture.
Sprite loadSprite(std::string_view path, Library& library = resources());

}  // namespace engine
