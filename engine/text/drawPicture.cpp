/*
 * Draws a picture from the words in its row. drawPicture splits the row into equal cells, and a
 * CellDrawing paints each one in layers: plate, letters, picture, badge and state. The layers
 * share painting_ and inside_; plate() narrows inside_ to its face, so it must run before the
 * layers that are fitted into it. Words that can't be read as a colour, shape, symbol or picture
 * throw a runtime_error.
 */
#include "engine/text/drawPicture.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <sstream>
#include <stdexcept>

#include "engine/core/utf8.h"
#include "engine/resources/Folder.h"
#include "engine/resources/images.h"
#include "engine/resources/scaling.h"
#include "engine/text/Fonts.h"
#include "engine/text/Painting.h"

namespace engine {

namespace {

// --- Colours

struct Tone {
  std::string_view name;
  uint32_t light, face, side;  // of a key: the upper edge of its face, the lower one, and what shows below it
};

constexpr std::array<Tone, 14> kTones{{
    {"accent", 0x8f74ff, 0x6d4df2, 0x4a2fc0},
    {"blue", 0x63c3ff, 0x2590f5, 0x1465b8},
    {"teal", 0x5fe3dc, 0x17b3b8, 0x0c7c85},
    {"green", 0x6fe39b, 0x23b866, 0x158247},
    {"gold", 0xffe27a, 0xffb92e, 0xd0860e},
    {"orange", 0xffb469, 0xff8126, 0xc2540c},
    {"red", 0xff8797, 0xf2405c, 0xb3233c},
    {"pink", 0xffa3d6, 0xf75bab, 0xb9307a},
    {"purple", 0xd59bff, 0xa650f0, 0x7529b8},
    {"white", 0xffffff, 0xeeebfa, 0xc9c2e4},
    {"pale", 0xebe6ff, 0xd9d0fb, 0xb1a5e2},  // can be told from a white card
    {"gray", 0xd5d2e2, 0xaca7c2, 0x817b9c},
    {"dark", 0x4a4379, 0x2c2752, 0x19153a},
    {"brown", 0xd9a273, 0xa86a3d, 0x704122},
}};

struct Colors {
  Fade face;
  Color side;
};

// Takes the name of a tone, or colours such as "#ff8000 #802000". The first becomes the top and
// the last the bottom; those between are only checked. A single colour gives an even face, and the
// side is the last one at 70 percent.
Colors readColors(std::string_view words) {
  for (auto& tone : kTones)
    if (tone.name == words) return {{rgb(tone.light), rgb(tone.face)}, rgb(tone.side)};
  std::istringstream rest{std::string(words)};
  std::vector<Color> colors;
  for (std::string each; rest >> each;) {
    uint32_t hex = 0;
    const auto [end, error] = std::from_chars(each.data() + 1, each.data() + each.size(), hex, 16);
    // Exactly six hex digits must follow the "#": from_chars stops early at a wrong one, which the
    // comparison with the end catches.
    if (each.size() != 7 || each[0] != '#' || error != std::errc() || end != each.data() + each.size())
      throw std::runtime_error("no colour: " + each);
    colors.push_back(rgb(hex));
  }
  if (colors.empty()) throw std::runtime_error("no colour");
  const Color last = colors.back();
  return {{colors.front(), last}, Color(Vec3(last) * 0.7f, 1)};
}

// --- One cell

class CellDrawing {
 public:
  CellDrawing(const PictureRow& row, int cell, int width, int height, int density)
      : row_(row),
        cell_(cell),
        density_(float(density)),
        painting_(width * density, height * density),
        unit_(float(std::min(width, height) * density)) {}

  // Moves the painting out at the end, so it can be called once per object. Without a plate the
  // whole cell counts as inside. The state comes last because it changes the pixels of all layers.
  Painting draw() {
    const std::string_view shape = get("shape");
    inside_ = {float(painting_.height()) / 2, float(painting_.width()) / 2, float(painting_.height()) / 2};
    if (!shape.empty()) plate(shape);
    letters(!shape.empty());
    if (const auto path = get("picture"); !path.empty()) picture(std::string(path));
    badge();
    state();
    return std::move(painting_);
  }

 private:
  std::string_view get(std::string_view name, std::string_view otherwise = {}) const {
    std::string_view value = row_.get(name, otherwise);
    // A value may hold one part per cell, divided by "|", and the last part serves all further
    // cells: "red|blue" gives red for cell 0 and blue for cells 1 and 2.
    for (int i = 0; i < cell_ && value.find('|') != value.npos; ++i) value.remove_prefix(value.find('|') + 1);
    return value.substr(0, value.find('|'));
  }
  float percent(std::string_view name, float otherwise) const {
    // Written in percent: "24" gives 0.24. Words that aren't a number make stof throw.
    const std::string_view words = get(name);
    return words.empty() ? otherwise : std::stof(std::string(words)) / 100;
  }
  bool down() const { return get("state") == "down"; }

  void plate(std::string_view name) {
    const bool flat = !get("flat").empty();
    const float height = float(painting_.height()), width = float(painting_.width());
    // Leaves room around the plate for the shadow.
    const float margin = flat ? 0 : std::max(1.f, unit_ * 0.04f);
    constexpr float kMostDeep = 8;
    // A pressed key shows less side and sits lower. With a unit of 100 at density 1 the depth
    // falls from 7 to 3 and the top moves down by 4, so the face keeps its height.
    const float depth =
        flat ? 0 : std::round(std::min(unit_ * 0.07f, kMostDeep * density_) * (down() ? 0.4f : 1.f));
    const float top = margin + (down() ? std::round(unit_ * 0.04f) : 0), bottom = height - margin - depth;
    const Vec2 half((width - 2 * margin) / 2, (bottom - top) / 2);
    const Distance shape =
        shapeNamed(name, {width / 2, (top + bottom) / 2}, half, unit_ * percent("round", 0.24f));
    if (!shape) throw std::runtime_error("no shape: " + std::string(name));
    const Colors colors = readColors(get("color", "accent"));
    if (!flat) {
      const Fade shadow{rgb(0x1d1440) * Vec4(1, 1, 1, 0.3f), rgb(0x1d1440) * Vec4(1, 1, 1, 0.3f)};
      // Distances are negative inside the shape, so subtracting from them widens it and adding
      // draws it in. Subtracting from the point moves the shape down, as y grows downwards here.
      painting_.fill(
          [&](Vec2 point) { return shape(point - Vec2(0, depth + margin * 0.4f)) - margin * 0.3f; }, shadow,
          0, 1, margin * 1.6f);
      // The smaller of two distances joins both shapes: the plate and its copy lower by the depth.
      // The face painted later leaves just the lower edge of this to be seen.
      painting_.fill([&](Vec2 point) { return std::min(shape(point), shape(point - Vec2(0, depth))); },
                     {colors.side, colors.side}, 0, 1);
    }
    const std::string_view rim = get("rim");
    const float rimWidth = rim.empty() ? 0 : std::clamp(unit_ * 0.07f, 1.f, 5 * density_);
    // The rim fills the whole shape, and the face then covers all but a border of rimWidth.
    if (!rim.empty()) painting_.fill(shape, readColors(rim).face, top, bottom);
    const float soft = unit_ * percent("soft", 0);
    painting_.fill([&](Vec2 point) { return shape(point) + rimWidth + soft / 2; }, colors.face, top, bottom,
                   std::max(soft, 1.f));
    if (const auto foot = get("foot"); !foot.empty()) {
      // The foot is a strip at the bottom as high as the row's lower border, which is given in
      // undoubled pixels and so needs the density.
      const float inset = unit_ * 0.04f, high = row_.border.y * density_;
      const Vec2 center(width / 2, height - high / 2);
      painting_.fill(shapeNamed("pill", center, {half.x - inset, high / 2 - inset}, 0), readColors(foot).face,
                     height - high, height);
    }
    // A plate gets one finish at most: a gem its own facets, even if "cut" is set, and flat plates
    // and rings no shine.
    if (name == "gem") {
      facets({width / 2, (top + bottom) / 2}, half);
    } else if (!get("cut").empty()) {
      cut(name, {width / 2, (top + bottom) / 2}, half);
    } else if (!flat && name != "ring") {
      shine(shape, rimWidth, top, bottom);
    }
    // Letters and pictures are fitted to the face within the rim, not to the cell.
    inside_ = {(top + bottom) / 2, half.x - rimWidth, half.y - rimWidth};
  }

  void facets(Vec2 center, Vec2 half) {
    const std::pair<std::string_view, Color> all[] = {
        {"gem.table", {1, 1, 1, 0.5f}}, {"gem.left", {1, 1, 1, 0.22f}}, {"gem.right", {0, 0, 0, 0.13f}}};
    for (auto& [name, color] : all) painting_.fill(shapeNamed(name, center, half, 0), {color, color}, 0, 1);
  }

  // As a stone: a table in the middle, and a facet from there to each edge. Light comes from the upper left.
  void cut(std::string_view name, Vec2 center, Vec2 half) {
    constexpr float kEdge = 0.93f, kTable = 0.52f;
    const Vec2 light = glm::normalize(Vec2(-0.5f, -0.9f));
    const std::vector<Vec2> corners = cornersOf(name);
    // The index wraps around, so that the last facet closes the ring.
    const auto at = [&](size_t corner, float out) {
      return center + corners[corner % corners.size()] * half * out;
    };
    std::vector<Vec2> table;
    for (size_t i = 0; i < corners.size(); ++i) {
      const Vec2 edge = corners[(i + 1) % corners.size()] - corners[i];
      // The normal points outwards if the corners run clockwise on the screen. A top edge (1, 0)
      // gives (0, -1), whose product with the light is about 0.87, so it is painted white at 0.44;
      // a bottom edge gives -0.87 and black at 0.19. Neighbouring corners must differ, as an edge
      // without length can't be normalized.
      const float bright = glm::dot(glm::normalize(Vec2(edge.y, -edge.x)), light);
      const Color color = bright > 0 ? Color(1, 1, 1, 0.5f * bright) : Color(0, 0, 0, -0.22f * bright);
      painting_.fill(polygon({at(i, kEdge), at(i + 1, kEdge), at(i + 1, kTable), at(i, kTable)}),
                     {color, color}, 0, 1);
      table.push_back(at(i, kTable));
    }
    painting_.fill(polygon(table), {{1, 1, 1, 0.5f}, {1, 1, 1, 0.12f}}, center.y - half.y * kTable,
                   center.y + half.y * kTable);
  }

  // Light from above.
  void shine(const Distance& shape, float rim, float top, float bottom) {
    // Stays within the rim and is gone at 62 percent of the face's height.
    const float inset = rim + std::min(unit_ * 0.045f, 5 * density_);
    painting_.fill([&](Vec2 point) { return shape(point) + inset; }, {{1, 1, 1, 0.4f}, {1, 1, 1, 0}},
                   top + inset, top + (bottom - top) * 0.62f);
  }

  std::string words() const {
    // A symbol goes before an emoji, and an emoji before text.
    if (const auto name = get("symbol"); !name.empty()) return symbol(name);
    return std::string(get("emoji", get("text")));
  }

  static std::string symbol(std::string_view name) {
    const char32_t character = fonts().symbol(name);
    // The fonts give 0 for a name they don't know.
    if (!character) throw std::runtime_error("no symbol: " + std::string(name));
    return fromCharacters({&character, 1});
  }

  void letters(bool onPlate) {
    const std::string text = words();
    if (text.empty()) return;
    const bool caption = !get("text").empty();
    const Colors ink = readColors(get("ink", onPlate ? "#ffffff" : "accent"));
    const std::string_view outline = get("outline");
    const float rim = outline.empty() ? 0 : std::max(1.f, unit_ * 0.055f),
                shadow = std::max(1.f, unit_ * 0.03f);
    const float share = percent("scale", onPlate ? (caption ? 0.6f : 0.64f) : 1);
    Vec2 room = Vec2(inside_.halfWidth, inside_.halfHeight) * 2.f * share;
    // Captions may use more of the width than of the height. On a face of 100 by 80 the usual 0.6
    // leaves 48 for the height, but the width gets 84.
    if (caption && onPlate) room.x = inside_.halfWidth * 2 * std::max(share, 0.84f);
    // Outline and shadow are added around the letters later, so their room is taken off first. At
    // least 2 pixels remain, which keeps the scale in fitted() above zero.
    room = glm::max(room - Vec2(2 * (rim + (onPlate ? 0 : shadow))), Vec2(2));
    const Painting letters = fitted(text, room, ink.face, caption && onPlate);
    Vec2 center = middle();
    // Without a plate the letters move up a little to make up for the shadow below them.
    if (!onPlate) center.y -= shadow * 0.4f;
    // From back to front: shadow, outline, letters. The shadow is grown by the rim too, or it
    // would be too narrow for outlined letters.
    if (get("flat").empty())
      place(letters.silhouette(rgb(0x1d1440) * Vec4(1, 1, 1, 0.34f), rim, std::max(1, int(shadow * 0.6f))),
            center + Vec2(0, shadow));
    if (rim > 0) place(letters.silhouette(readColors(outline).face.top, rim), center);
    place(letters, center);
  }

  void picture(const std::string& path) {
    // A file goes before a row of the same path. A row is drawn by calling drawPicture again, so
    // rows must not lead back to themselves through "picture".
    const auto file = Folder(builtInFolder()).file(path, {".png"});
    const PictureRow* const row = file ? nullptr : findPicture(path);
    if (!file && !row) throw std::runtime_error("no picture: " + path);
    const Image whole = file ? decodeImage(*file) : drawPicture(*row);
    const float room = 2 * std::min(inside_.halfWidth, inside_.halfHeight) * percent("scale", 0.64f);
    // The longer side fills the room: 200 by 100 in a room of 64 becomes 64 by 32. Very thin
    // pictures keep at least one pixel.
    const float scale = room / float(std::max(whole.width, whole.height));
    place(Painting(scaled(whole, std::max(int(float(whole.width) * scale), 1),
                          std::max(int(float(whole.height) * scale), 1))),
          middle());
  }

  // Where what stands on the plate has its middle.
  Vec2 middle() const {
    Vec2 middle(float(painting_.width()) / 2, inside_.middle);
    std::istringstream shift{std::string(get("shift"))};
    float x = 0, y = 0;
    // In percent of the unit, with y upwards: "10 5" at a unit of 200 moves 20 right and 10 up.
    // Unless both numbers can be read, nothing moves.
    if (shift >> x >> y) middle += Vec2(x, -y) * unit_ / 100.f;
    return middle;
  }

  static Painting fitted(std::string_view text, Vec2 room, Fade ink, bool inLine = false) {
    constexpr float kTrial = 64;
    // Paints once at a trial size to measure, then again at the size that fits, which stays
    // sharper than scaling pixels. A trial of 128 by 50 in a room of 64 by 50 gives half of 64, so
    // size 32.
    const Painting trial = paintLetters(text, kTrial, ink);
    if (!trial.width() || !trial.height()) throw std::runtime_error("nothing to see in " + std::string(text));
    // Captions count with a fixed height, so that "ace" and "Ágy" get the same size as long as the
    // width allows it.
    const float height = inLine ? kTrial * 0.9f : float(trial.height());
    const float scale = std::min(room.x / float(trial.width()), room.y / height);
    return paintLetters(text, kTrial * scale, ink, inLine);
  }

  void place(const Painting& other, Vec2 center) {
    painting_.put(other, int(std::lround(center.x - float(other.width()) / 2)),
                  int(std::lround(center.y - float(other.height()) / 2)));
  }

  void badge() {
    const std::string name(get("badge"));
    if (name.empty()) return;
    const float radius = unit_ * 0.2f;
    const Vec2 center(float(painting_.width()) - radius - 1, float(painting_.height()) - radius - 1);
    const Colors colors = readColors(get("badgeColor", "green"));
    const Distance disc = shapeNamed("circle", center, Vec2(radius), radius);
    // The coloured disc on top is smaller by 16 percent of the radius, which leaves a white ring.
    painting_.fill(disc, {rgb(0xffffff), rgb(0xffffff)}, 0, 1);
    painting_.fill([&](Vec2 point) { return disc(point) + radius * 0.16f; }, colors.face, center.y - radius,
                   center.y + radius);
    // A name that is no symbol is written out as text.
    place(fitted(fonts().symbol(name) ? symbol(name) : name, Vec2(radius * 1.1f), {}), center);
  }

  void state() {
    const std::string_view state = get("state");
    if (state.empty()) return;
    for (int y = 0; y < painting_.height(); ++y)
      for (int x = 0; x < painting_.width(); ++x) {
        Vec4& pixel = painting_.at(x, y);
        if (state == "down") {
          // Colours are multiplied by their opacity, so scaling them alone darkens the pixel and
          // leaves its opacity.
          pixel = Vec4(Vec3(pixel) * 0.88f, pixel.w);
        } else {
          const float gray = glm::dot(Vec3(pixel), Vec3(0.3f, 0.59f, 0.11f));
          // Any state but "down" fades the cell: mostly gray, and all four parts times 0.6 for the
          // opacity. Opaque red (1, 0, 0, 1) becomes about (0.24, 0.15, 0.15, 0.6).
          pixel = Vec4(glm::mix(Vec3(pixel), Vec3(gray), 0.85f), pixel.w) * 0.6f;
        }
      }
  }

  struct Inside {  // of the plate, or of the whole: where letters may stand
    float middle = 0, halfWidth = 0, halfHeight = 0;
  };

  const PictureRow& row_;
  const int cell_;
  const float density_;
  Painting painting_;
  const float unit_;
  Inside inside_;
};

// --- The whole row

// Shows that something is still to be drawn, and what.
PictureRow tile(const PictureRow& row) {
  PictureRow plain = row;
  const size_t slash = row.path.rfind('/');
  // Replaces only the look; size and cells stay those of the row. The last part of the path is the
  // caption, so "icons/coin" reads "coin".
  plain.look = {{"shape", "box"},   {"flat", "1"},
                {"round", "12"},    {"color", "#d8d2f0"},
                {"ink", "#4a4379"}, {"text", row.path.substr(slash == std::string::npos ? 0 : slash + 1)}};
  return plain;
}

}  // namespace

Image drawPicture(const PictureRow& given) {
  const PictureRow row = given.look.empty() ? tile(given) : given;
  // Whole pixels only: a width of 100 in 3 columns gives cells of 33, and the last column of
  // pixels stays empty.
  const int width = row.width / row.columns, height = row.height / row.rows;
  // Rows up to 400 pixels are painted at double size, so the image may be larger than the row
  // says: 128 by 64 becomes 256 by 128.
  const int density = std::max(row.width, row.height) <= 400 ? 2 : 1;  // the client shows icons enlarged
  Painting whole(row.width * density, row.height * density);
  // Cells run along the rows: with 4 columns, cell 6 stands in column 2 of row 1, both counted
  // from 0.
  for (int cell = 0; cell < row.columns * row.rows; ++cell)
    whole.put(CellDrawing(row, cell, width, height, density).draw(), cell % row.columns * width * density,
              cell / row.columns * height * density);
  return whole.image();
}

static const PictureDrawer drawer(drawPicture);

}  // namespace engine
