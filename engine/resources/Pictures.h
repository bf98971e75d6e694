#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/resources/Texture.h"

namespace engine {

// The manifest of pictures that need no file: one row makes a picture that is loaded by its path. All files
// "pictures/*.xml" of the built-in resources are read:
//
//   <pictures>
//     <picture path="hd/coin" size="64" emoji="🪙"/>
//     <picture path="NewUI/VX2/image/Zone/Zone_0" size="96 48" shape="pill" color="#4cd964" border="24"/>
//     <picture path="area/number" size="320 32" cells="10 1"/>
//   </pictures>
//
// A row without anything to draw becomes a plain tile with the name on it.
struct PictureRow {
  std::string path;
  int width = 0, height = 0;  // of the whole picture
  int columns = 1, rows = 1;  // of equal cells, when it is a sheet
  Vec4 border{0};             // left, bottom, right, top: keeps its size when the picture is stretched
  std::map<std::string, std::string, std::less<>> look;  // the other attributes: what to draw

  std::string_view get(std::string_view name, std::string_view otherwise = {}) const {
    auto found = look.find(name);
    return found == look.end() ? otherwise : std::string_view(found->second);
  }
};

// Whoever can draw text and shapes says here how a row is drawn, before main. The image has the row's size.
using DrawPicture = std::function<Image(const PictureRow& row)>;
struct PictureDrawer {
  explicit PictureDrawer(DrawPicture draw);
};

}  // namespace engine
