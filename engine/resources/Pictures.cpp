/*
 * Describes pictures that are drawn instead of stored, and loads textures, sprite sheets and
 * sprites. readPictures() turns XML into rows, one per combination of the groups in a path, and
 * the Manifest gathers the built-in ones by path. The texture loader prefers an image file, then a
 * row, whose picture comes from the registered DrawPicture or else from a plain tile. A sheet cuts
 * a texture into cells by its row, and loadSprite() picks one of them.
 */
#include "engine/resources/Pictures.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

#include "engine/core/Singles.h"
#include "engine/core/log.h"
#include "engine/files/files.h"
#include "engine/resources/Folder.h"
#include "engine/resources/images.h"

namespace engine {

// --- Rows

// The alternatives of one group: "0-5", or "red,green".
static std::vector<std::string> alternatives(const std::string& group) {
  std::vector<std::string> all;
  size_t dash = group.find('-');
  int from, to;
  auto number = [&](size_t begin, size_t end, int& value) {
    return std::from_chars(group.data() + begin, group.data() + end, value).ptr == group.data() + end;
  };
  // "0-5" gives six numbers; "red-blue" fails here and becomes a list of one.
  if (dash != group.npos && dash > 0 && number(0, dash, from) && number(dash + 1, group.size(), to)) {
    if (to - from > 1000) throw std::runtime_error("{" + group + "} are too many");
    for (int i = from; i <= to; ++i) all.push_back(std::to_string(i));
    return all;
  }
  std::istringstream rest(group);
  for (std::string each; std::getline(rest, each, ',');) all.push_back(each);
  // getline() drops an empty piece at the end, but "red," means red or nothing.
  if (group.ends_with(',')) all.emplace_back();
  return all;
}

// A text with groups, split: what stands between them and their alternatives.
struct Pattern {
  std::vector<std::string> between{""};
  std::vector<std::vector<std::string>> groups;

  explicit Pattern(const std::string& text) {
    for (size_t at = 0; at < text.size();) {
      size_t open = text.find('{', at), close = text.find('}', open);
      if (open == text.npos || close == text.npos) open = text.size();
      between.back() += text.substr(at, open - at);
      if (open == text.size()) break;
      groups.push_back(alternatives(text.substr(open + 1, close - open - 1)));
      between.emplace_back();
      at = close + 1;
    }
  }
  std::string at(const std::vector<size_t>& choice) const {
    std::string text = between[0];
    for (size_t i = 0; i < groups.size(); ++i) {
      // Attributes follow the path's choice: with "{0-5}" in the path and "{red,green}" here,
      // choice 3 gives 3 % 2 = 1, green. A group beyond those of the path adds nothing.
      if (i < choice.size() && !groups[i].empty()) text += groups[i][choice[i] % groups[i].size()];
      text += between[i + 1];
    }
    return text;
  }
};

// Steps through all combinations; false after the last.
static bool next(std::vector<size_t>& choice, const Pattern& path) {
  // Counts like an odometer, the last group fastest: for groups of 2 and 3 the order is 00, 01,
  // 02, 10, 11, 12. Without groups it ends at once, which leaves one row.
  for (size_t i = choice.size(); i-- > 0;) {
    if (++choice[i] < path.groups[i].size()) return true;
    choice[i] = 0;
  }
  return false;
}

static std::vector<int> numbers(const std::string& text, size_t count) {
  std::istringstream rest(text);
  std::vector<int> all;
  for (int each; rest >> each;) all.push_back(each);
  // A single number holds for all places: "64" as a size is 64 by 64.
  if (all.size() == 1) all.resize(count, all[0]);
  if (all.size() != count || !rest.eof()) throw std::runtime_error("'" + text + "' is no size");
  return all;
}

static void readAttribute(PictureRow& row, const std::string& name, const std::string& value) {
  if (name == "path") {
    row.path = value;
  } else if (name == "size") {
    auto size = numbers(value, 2);
    row.width = size[0], row.height = size[1];
  } else if (name == "cells") {
    auto cells = numbers(value, 2);
    row.columns = cells[0], row.rows = cells[1];
  } else if (name == "border") {
    auto border = numbers(value, 4);
    row.border = Vec4(border[0], border[1], border[2], border[3]);
  } else {
    row.look[name] = value;
  }
}

std::vector<PictureRow> readPictures(BytesView xml, const std::string& file) {
  pugi::xml_document document;
  if (auto result = document.load_buffer(xml.data(), xml.size()); !result)
    throw std::runtime_error(file + ": " + result.description());
  std::vector<PictureRow> all;
  for (auto& element : document.document_element().children("picture")) {
    std::string name = element.attribute("path").value();
    try {
      Pattern path(name);
      std::vector<size_t> choice(path.groups.size());
      do {
        PictureRow row;
        // The path goes through this too, so row.path is the finished name and not the pattern.
        for (auto& each : element.attributes())
          readAttribute(row, each.name(), Pattern(each.value()).at(choice));
        constexpr int kLargest = 4096;
        // Tested after the attributes are in. At least one column and row also keeps the sprite
        // sheet from dividing by zero.
        if (std::min({row.width, row.height, row.columns, row.rows}) < 1 ||
            std::max({row.width, row.height, row.columns, row.rows}) > kLargest)
          throw std::runtime_error("it needs a size");
        all.push_back(std::move(row));
      } while (next(choice, path));
    } catch (const std::exception& e) {
      throw std::runtime_error(file + ": " + name + ": " + e.what());
    }
  }
  return all;
}

// --- The manifest

struct Manifest {
  std::map<std::string, PictureRow, std::less<>> rows;

  Manifest() {
    std::error_code none;
    std::vector<std::filesystem::path> files;
    for (auto& each : std::filesystem::directory_iterator(builtInFolder() / "pictures", none))
      if (each.path().extension() == ".xml") files.push_back(each.path());
    // A folder lists its files in no set order; sorting settles which of two equal paths wins.
    std::ranges::sort(files);
    // Guarded one by one: a broken file loses its own rows and no others.
    for (auto& file : files) guarded("pictures", [&] { add(file); });
  }
  void add(const std::filesystem::path& file) {
    auto bytes = readFile(file);
    if (!bytes) return;
    for (auto& row : readPictures(*bytes, file.filename())) {
      auto path = row.path;
      if (!rows.emplace(path, std::move(row)).second)
        log(file.filename().string() + ": there are two rows for " + path);
    }
  }
};

std::vector<const PictureRow*> allPictures() {
  std::vector<const PictureRow*> all;
  for (auto& [path, row] : single<Manifest>().rows) all.push_back(&row);
  return all;
}

const PictureRow* findPicture(std::string_view path) {
  auto& rows = single<Manifest>().rows;
  auto found = rows.find(path);
  return found == rows.end() ? nullptr : &found->second;
}

static DrawPicture& drawer() {
  // Made on first use, so a PictureDrawer can register during static initialization in whatever
  // order.
  static DrawPicture draw;
  return draw;
}

PictureDrawer::PictureDrawer(DrawPicture draw) { drawer() = std::move(draw); }

// For programs that cannot draw, and rows that are wrong.
static Image plainTile(const PictureRow& row) {
  Image image(row.width, row.height);
  // Six bits of the hash per channel give 128 to 191, a middle tone that is the same for the same
  // path.
  auto tone = std::hash<std::string>()(row.path);
  for (size_t i = 0; i < image.rgba.size(); i += 4)
    for (size_t c = 0; c < 4; ++c) image.rgba[i + c] = c == 3 ? 255 : uint8_t(128 + ((tone >> (c * 8)) & 63));
  return image;
}

static Image drawn(const PictureRow& row) {
  Image image;
  // An exception leaves the image empty, which leads to the plain tile just like a missing drawer.
  if (drawer()) guarded("the picture " + row.path, [&] { image = drawer()(row); });
  return image.empty() ? plainTile(row) : image;
}

// --- Loaders

TexturePtr Loader<Texture>::load(Library& library, const std::string& path) {
  if (auto bytes = library.file(path, {".png", ".jpg"})) return decodeTexture(std::move(*bytes), path);
  // Rows belong to the built-in library; a pack answers null here, and find() then asks its outer
  // library.
  auto* row = &library == &resources() ? findPicture(path) : nullptr;
  if (!row) return nullptr;
  // The function carries its own copy of the row, so it does not depend on the manifest.
  auto texture = std::make_shared<Texture>(
      row->width, row->height, [row = *row] { return drawn(row); }, path);
  texture->mipmaps = true;
  return texture;
}

std::shared_ptr<SpriteSheet> Loader<SpriteSheet>::load(Library& library, const std::string& path) {
  auto texture = library.load<Texture>(path);
  if (!texture) return nullptr;
  PictureRow plain;
  const PictureRow* row = findPicture(path);
  if (!row) row = &plain;
  auto sheet = std::make_shared<SpriteSheet>();
  // Cells are shares of the texture: 4 columns and 2 rows make 0.25 by 0.5, and x = 1, y = 1
  // covers 0.25, 0.5 to 0.5, 1 and has index 1 * 4 + 1 = 5.
  Vec2 cell = Vec2(1) / Vec2(row->columns, row->rows);
  for (int y = 0; y < row->rows; ++y) {
    for (int x = 0; x < row->columns; ++x) {
      Sprite sprite(texture);
      sprite.area = Vec4(Vec2(x, y) * cell, Vec2(x + 1, y + 1) * cell);
      sprite.size *= cell;
      sprite.border = row->border;
      sheet->cells.push_back(std::move(sprite));
    }
  }
  return sheet;
}

Sprite loadSprite(std::string_view path, Library& library) {
  auto [picture, cell] = splitPart(std::string(path));
  auto sheet = library.load<SpriteSheet>(picture);
  size_t index = 0;
  // Without a "#" or a number the index stays 0; one past the last cell gives a default Sprite.
  std::from_chars(cell.data(), cell.data() + cell.size(), index);
  return sheet && index < sheet->cells.size() ? sheet->cells[index] : Sprite();
}

}  // namespace engine
