/*
 * Gathers models, pictures, templates and grids as named entries of one archive, which write()
 * finishes.
 */
#include "content/AssetPack.h"

#include "client/base/Res.h"
#include "content/xml.h"
#include "engine/resources/Model.h"
#include "engine/resources/images.h"

namespace content {

void AssetPack::setTemplate(std::string xml, const std::string& name) {
  const engine::BytesView bytes = engine::bytesOf(xml);
  // A template under another name doesn't count, so write() still adds the asset's own.
  hasTemplate_ |= nameOr(name) == id_;
  addEntry(nameOr(name) + ".xml", {bytes.begin(), bytes.end()});
}

void AssetPack::add(const engine::Model& model, const std::string& name) {
  addEntry(nameOr(name) + ".glb", engine::writeGlb(model));
}

void AssetPack::add(const engine::Image& picture, const std::string& name) {
  addEntry(name + ".png", engine::encodePng(picture));
}

void AssetPack::addGrid(int map, engine::Bytes grid) {
  constexpr int kTown = 15;  // the only one that the client reads as it is
  if (map != kTown) Res::encodeData(grid);
  addEntry("map" + std::to_string(map), std::move(grid));
}

engine::Bytes AssetPack::write() {
  // For the id "tree" this adds tree.xml, which names the file and the model "tree".
  if (!hasTemplate_) setTemplate(xml(R"(<Model file="{}" name="{}"/>)", id_, id_));
  return writer_.write();
}

}  // namespace content
