#include <mutex>

#include "content/Workshop.h"
#include "content/versions.h"
#include "engine/resources/images.h"
#include "engine/text/drawPicture.h"

namespace content {

static engine::Image draw(const engine::PictureRow& row) {
  static std::mutex lock;  // fonts are for one thread
  std::lock_guard guard(lock);
  return engine::drawPicture(row);
}

void Workshop::addPicture(AssetKind kind, const Id& id, const Row& row) {
  static constexpr const char* kLook[] = {"shape",   "color", "rim",    "round", "flat",
                                          "foot",    "emoji", "symbol", "text",  "ink",
                                          "outline", "scale", "shift",  "badge", "badgeColor"};
  engine::PictureRow picture;
  picture.path = id.text;
  picture.width = picture.height = row.get("size", 64);
  uint32_t recipe = uint32_t(picture.width);
  for (const char* name : kLook) {
    if (!row.has(name)) continue;
    picture.look[name] = row.get<std::string>(name);
    recipe = checksum(engine::bytesOf(name + ("=" + picture.look[name])), recipe);
  }
  if (picture.look.empty()) row.fail("nothing says how it looks");
  add(
      kind, id, [picture] { return engine::encodePng(draw(picture)); }, recipe);
}

}  // namespace content
