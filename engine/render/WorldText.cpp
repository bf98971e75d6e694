/*
 * Shows a text block as textured quads in the world. The setters change the block's style or box;
 * draw() asks the block for quads with letters fine enough for the viewer's distance and carries
 * them through the object's matrix. Where the text stands and how far it shrinks come from
 * corner() and shrunk(), which bounds() uses as well, so both agree.
 */
#include "engine/render/WorldText.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Object.h"
#include "engine/render/DrawList.h"
#include "engine/render/readMaterial.h"

namespace engine {

WorldText::WorldText() {
  setSize(1);
  alignTo("center");
}

void WorldText::created() {
  if (sharedMaterials().empty()) setMaterial(std::make_shared<Material>("Mirel/AlphaNoLight"));
}

template <class Change>
void WorldText::restyle(Change change) {
  // The block takes a style as a whole, so one value is changed in a copy and the rest stays.
  TextStyle style = block_.style();
  change(style);
  block_.setStyle(style);
}

void WorldText::setSize(float size) {
  restyle([&](TextStyle& style) { style.size = size; });
}
void WorldText::setColor(Color color) {
  restyle([&](TextStyle& style) { style.color = color; });
}
void WorldText::setBold(bool bold) {
  restyle([&](TextStyle& style) { style.bold = bold; });
}
void WorldText::setRich(bool rich) {
  restyle([&](TextStyle& style) { style.rich = rich; });
}
void WorldText::setOutline(float width, Color color) {
  restyle([&](TextStyle& style) { style.outline = width, style.outlineColor = color; });
}

void WorldText::setWidth(float width) {
  TextBox box = block_.box();
  // 0 or less means no limit, which width() gives back as 0.
  box.width = width > 0 ? width : kNoLimit;
  block_.setBox(box);
}

void WorldText::alignTo(const std::string& words) {
  // place_ keeps both directions. The block gets just the one across, for its lines; corner() does
  // the shift up or down.
  engine::align(place_, words);
  TextBox box = block_.box();
  box.across = place_.across;
  block_.setBox(box);
}

float WorldText::shrunk() const {
  // With longest 4 and a preferred width of 5 all is drawn at 0.8 of its size; a text that fits is
  // not enlarged.
  return longest_ > 0 && preferredWidth() > longest_ ? longest_ / preferredWidth() : 1;
}

Vec2 WorldText::extent() const {
  // With a wrapping width that width counts, even if the lines are shorter.
  return Vec2(width() > 0 ? width() : preferredWidth(), preferredHeight()) * shrunk();
}

Vec2 WorldText::corner() const {
  // How much of the text lies to the left of the object, and above it.
  return extent() * Vec2(-0.5f * float(place_.across), 0.5f * float(place_.down));
}

Bounds WorldText::bounds() const {
  Vec2 from = corner(), size = extent();
  // y points up and the corner is the upper one, so the text reaches down from it.
  return transformed({Vec3(from.x, from.y - size.y, 0), Vec3(from.x + size.x, from.y, 0)}, object().world());
}

// Letters are drawn for few sizes, so that a viewer who moves does not need new ones all the time.
static float lettersFor(float pixelsPerUnit, float size) {
  float pixels = std::clamp(pixelsPerUnit * size, 8.f, 128.f);
  // Rounds to half powers of two: 80 and 100 pixels both become about 90.5. Dividing by the size
  // turns pixels per letter back into pixels per unit, which is why draw() leaves early at size 0.
  return std::exp2(std::round(std::log2(pixels) * 2) / 2) / size;
}

void WorldText::draw(DrawList& list) {
  auto material = sharedMaterial();
  float size = block_.style().size;
  if (!material || block_.text().empty() || size <= 0) return;
  const Mat4& world = object().world();
  Vec3 place = object().position();
  // The length of the matrix's second column is the object's scale along y.
  const float small = shrunk(), scale = glm::length(Vec3(world[1])) * small;
  auto& quads = block_.quads(lettersFor(list.view.pixelsPerUnitAt(place) * scale, size));
  Vec2 from = corner();
  for (size_t first = 0; first < quads.size();) {
    // Neighbouring quads with the same texture go to the list in one call.
    size_t end = first;
    while (end < quads.size() && quads[end].texture == quads[first].texture) ++end;
    auto corners = list.quads(end - first, *material, quads[first].texture, place);
    for (; first < end; ++first) {
      const TextQuad& quad = quads[first];
      for (int i = 0; i < 4; ++i) {
        bool right = i == 1 || i == 2, top = i > 1;
        Vec2 at = from + small * Vec2(right ? quad.place.z : quad.place.x, top ? quad.place.w : quad.place.y);
        // Counted from the end of the corners, as `first` moves on: in a run of three the quads
        // begin 12, 8 and 4 before it.
        Vertex& corner = corners[corners.size() - (end - first) * 4 + size_t(i)];
        corner.position = Vec3(world * Vec4(at, 0, 1));
        corner.uv = {right ? quad.area.z : quad.area.x, 1 - (top ? quad.area.y : quad.area.w)};
        corner.setColor(quad.color);
      }
    }
  }
}

static const Registered<WorldText> registered(
    "WorldText", {field("text", &WorldText::text, &WorldText::setText),
                  field("size", &WorldText::size, &WorldText::setSize),
                  field("width", &WorldText::width, &WorldText::setWidth),
                  field("longest", &WorldText::longest, &WorldText::setLongest),
                  field("bold", &WorldText::bold, &WorldText::setBold),
                  field("rich", &WorldText::rich, &WorldText::setRich),
                  field("outline", &WorldText::outline, &WorldText::setOutlineWidth),
                  field("outlineColor", &WorldText::outlineColor, &WorldText::setOutlineColor),
                  field("color", &WorldText::color, &WorldText::setColor),
                  field("align", &WorldText::align, &WorldText::alignTo), materialField()});

}  // namespace engine
