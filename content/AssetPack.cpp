#include "content/AssetPack.h"

#include "engine/resources/images.h"

namespace content {

void AssetPack::setTemplate(std::string xml, const std::string& name) {
  const engine::BytesView bytes = engine::bytesOf(xml);
  hasTemplate_ |= nameOr(name) == id_;
  addEntry(nameOr(name) + ".xml", {bytes.begin(), bytes.end()});
}

void AssetPack::add(const engine::Model& model, const std::string& name) {
  addEntry(nameOr(name) + ".glb", engine::writeGlb(model));
}

void AssetPack::add(const engine::Image& picture, const std::string& name) {
  addEntry(name + ".png", engine::encodePng(picture));
}

engine::Bytes AssetPack::write() {
  if (!hasTemplate_) setTemplate("<Model file=\"" + id_ + "\" name=\"" + id_ + "\"/>");
  return writer_.write();
}

}  // namespace content
