/*
 * Edits the walk grid of one map: load() brings the map and its cells, painting, moving or
 * clearing changes them, and save() writes them where load() looks first. The cells lie row by row
 * in one array, columns along x and rows along z, counted from dx and dy in steps of size.
 * Whatever changes the cells sets isChanged_, and the next frame() builds the picture anew from
 * the whole grid.
 */
#include "client/world/MapEdit.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "client/base/Res.h"
#include "client/base/myReader.h"
#include "client/base/myWriter.h"
#include "client/data/AssetManager.h"
#include "client/shell/Canvas.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "client/world/MapPath.h"
#include "engine/files/DataFolder.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"

using namespace engine;

static constexpr std::string_view kWaiting = "WD";

// --- Files

static void showMap(const std::string& name) {
  const bool isWaiting = name.starts_with(kWaiting);
  // "WD12" loads waiting room 12 and "9923" the map 9923. std::stoi throws if no number follows.
  const int id = std::stoi(isWaiting ? name.substr(kWaiting.size()) : name);
  isWaiting ? MapLoader::gI().loadMapWait(id) : MapLoader::gI().loadMap(id);
}

void MapEdit::load() {
  showMap(mapName);
  // A grid saved on this device goes before the built-in one.
  auto file = Res::ReadFile("/map" + mapName);
  if (!file) file = AssetManager::gI().GetAsset(AssetKind::Place, mapName, false)->GetBytes("map" + mapName);
  if (!file) throw std::invalid_argument("there is no grid of " + mapName);
  myReader in{BytesView(*file)};
  // The order and widths have to match write(): one byte for size, four shorts, then one byte per
  // cell, with no count in between.
  size = in.ReadByte();
  w = in.ReadShort();
  h = in.ReadShort();
  dx = in.ReadShort();
  dy = in.ReadShort();
  const BytesView cells = in.ReadView(int64_t(w) * h);
  // Fewer than w times h bytes are refused, because cell() and draw() reckon with a full grid.
  if (cells.size() < size_t(w) * size_t(h)) throw BadRecord("the grid of " + mapName + " is cut short");
  cells_.assign(cells.begin(), cells.end());
  isChanged_ = true;
}

Bytes MapEdit::write() const {
  myWriter out;
  out.writeByte(size);
  // No count of cells is written, since load() works it out from w and h.
  for (const int each : {w, h, dx, dy}) out.writeShort(each);
  out.write(cells_);
  return out.takeData();
}

void MapEdit::save() { Res::WriteFile("/map" + mapName, write()); }

void MapEdit::convertMapItem() {
  std::string text;
  for (int row = 0; row < h; ++row) {
    // Columns run from last to first, so each line is mirrored: cells 0, 0, 5 become "0, 1, 1, ".
    for (int column = w - 1; column >= 0; --column) text += cell(row, column) == 0 ? "1, " : "0, ";
    text += '\n';
  }
  DataFolder().write("mapItemdata" + mapName + ".bytes", bytesOf(text));
}

// --- Cells

void MapEdit::openSizeMap() {
  // Sets the length too, so w and h are to be changed before this call; what was painted is lost.
  cells_.assign(size_t(w) * size_t(h), MapPath::TRONG);
  isChanged_ = true;
}

void MapEdit::cmd(std::string_view way) {
  const int columns = way == "right"  ? 1
                      : way == "left" ? -1
                                      : 0,
            rows = way == "up"     ? 1
                   : way == "down" ? -1
                                   : 0;
  // The cells are read from a copy, because moving them in place would read some already
  // overwritten.
  const std::vector<uint8_t> before = cells_;
  for (int row = 0; row < h; ++row)
    for (int column = 0; column < w; ++column) {
      // Each cell fetches its content from where it came: for "right", column 3 takes column 2,
      // and column 0 would take -1 and becomes free. What leaves the far edge is lost, and an
      // unknown word moves nothing.
      const int fromRow = row - rows, fromColumn = column - columns;
      const bool isInside = fromRow >= 0 && fromRow < h && fromColumn >= 0 && fromColumn < w;
      cell(row, column) = isInside ? before[size_t(fromRow * w + fromColumn)] : MapPath::TRONG;
    }
  isChanged_ = true;
}

void MapEdit::paint(Vec3 at) {
  // Rounded down and not just cut: with dx and size at 10, x = 5 gives -0.5 and so column -1,
  // which is refused, where a plain cast would make it column 0.
  const int row = int(std::floor((at.z - float(dy)) / float(size)));
  const int column = int(std::floor((at.x - float(dx)) / float(size)));
  // A cell that has the type already is left alone, so holding the pointer still doesn't build the
  // picture again every frame.
  if (row < 0 || column < 0 || row >= h || column >= w || cell(row, column) == type) return;
  cell(row, column) = type;
  isChanged_ = true;
}

// --- On the screen

void MapEdit::frame() {
  // Drawn before painting, so a cell painted in this frame is seen in the next.
  if (std::exchange(isChanged_, false)) draw();
  const auto& canvas = Canvas::gI();
  const auto hit = rayCast(allCameras().front()->ray(canvas.mousePosition));
  if (!hit) return;
  // Kept when the pointer leaves the ground, so overlay() goes on showing the last point that was
  // hit.
  hit_ = hit->point;
  if (canvas.isPointerDown) paint(hit_);
}

std::string MapEdit::overlay() const {
  const Vec2 pixel = Canvas::gI().mousePosition;
  std::ostringstream text;
  text << "Mouse position: " << pixel.x << " " << pixel.y << "  World position: " << hit_.x << " " << hit_.y
       << " " << hit_.z;
  return text.str();
}

void MapEdit::draw() {
  constexpr float kAbove = 1;
  constexpr Color kColors[]{{1, 1, 1, 0.2f},       {0.3f, 0.3f, 0.4f, 0.6f}, {0.2f, 0.6f, 1, 0.6f},
                            {0.2f, 0.9f, 1, 0.6f}, {1, 0.6f, 0.1f, 0.6f},    {0.9f, 0.1f, 0.2f, 0.6f}};
  auto mesh = std::make_shared<Mesh>();
  // A little smaller than the cell, so the grid shows as gaps: 9.4 of 10 units are filled.
  const float side = float(size) * 0.94f;
  for (int i = 0; i < int(cells_.size()); ++i) {
    // With w, size, dx and dy all 10, cell 23 is column 3 of row 2 and begins at x = 40, z = 30.
    const float x = float(dx + i % w * size), z = float(dy + i / w * size);
    const auto first = uint32_t(mesh->positions.size());
    for (const Vec2 corner : {Vec2(0), Vec2(0, side), Vec2(side), Vec2(side, 0)}) {
      mesh->positions.emplace_back(x + corner.x, kAbove, z + corner.y);
      mesh->normals.push_back(kUp);
      // Types past the table share its last colour: 9 is drawn like 5.
      mesh->colors.push_back(kColors[std::min<size_t>(cells_[size_t(i)], std::size(kColors) - 1)]);
    }
    // Two triangles share the four corners, counted from this cell's first one.
    for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) mesh->indices.push_back(first + corner);
  }
  mesh->parts = {{0, uint32_t(mesh->indices.size())}};
  mesh->findBounds();
  // The object and its material are made once; later calls only swap the mesh.
  if (!picture_) {
    picture_ = Object::make("cells");
    picture_->add<MeshRenderer>().setMaterial(std::make_shared<Material>("Mirel/AlphaNoLight"));
  }
  picture_->need<MeshRenderer>().setMesh(std::move(mesh));
}
