#include <mutex>

#include "content/Workshop.h"
#include "content/versions.h"
#include "engine/resources/images.h"
#include "engine/text/drawPicture.h"

namespace content {

static constexpr const char* kLook[] = {"shape",   "color", "rim",    "round", "flat",
                                        "foot",    "emoji", "symbol", "text",  "ink",
                                        "outline", "scale", "shift",  "badge", "badgeColor"};

engine::Image draw(const engine::PictureRow& row) {
  static std::mutex lock;  // fonts are for one thread
  std::lock_guard guard(lock);
  return engine::drawPicture(row);
}

engine::PictureRow Workshop::lookOf(const Row& row) {
  engine::PictureRow look;
  look.path = row.place();
  const auto size = row.list<int>("size");  // one side, or width and height
  look.width = size.empty() ? 64 : size.front();
  look.height = size.empty() ? 64 : size.back();
  for (const char* name : kLook)
    if (row.has(name)) look.look[name] = row.get<std::string>(name);
  if (look.look.empty()) row.fail("nothing says how it looks");
  return look;
}

void Workshop::addPicture(AssetKind kind, const Id& id, const engine::PictureRow& look) {
  uint32_t recipe = uint32_t(look.width * 10'000 + look.height);
  for (auto& [name, value] : look.look) recipe = checksum(engine::bytesOf(name + "=" + value), recipe);
  add(
      kind, id, [look] { return engine::encodePng(draw(look)); }, recipe);
}

void Workshop::addPicture(AssetKind kind, const Id& id, const Row& row, AssetKind ofKind, const Id& ofId,
                          Viewpoint from) {
  for (const char* name : kLook)
    if (row.has(name)) return addPicture(kind, id, row);
  need(ofKind, ofId, row);
  if (const auto view = row.list<float>("view"); view.size() == 2)
    from.yaw = view[0], from.pitch = view[1];
  else if (!view.empty())
    row.fail("view is two angles");
  photos_.push_back({{kind, id.text}, {ofKind, ofId.text}, from});
}

// When all assets are known.
void Workshop::addPhoto(const Photo& photo) {
  const auto of = assets_.find(photo.of);
  if (of == assets_.end()) return;           // the row needs it, which tells
  if (photo.of.first == AssetKind::Picture)  // it is its own
    return add(photo.picture.first, photo.picture.second, of->second.make, of->second.recipe);
  add(
      photo.picture.first, photo.picture.second,
      [make = of->second.make, id = photo.of.second, from = photo.from] {
        engine::Pack pack(make());
        const auto model = pack.load<engine::Model>(id);
        if (!model) throw std::runtime_error("its archive has no model of that name to photograph");
        return engine::encodePng(photograph(*model, from));
      },
      checksum(engine::bytesOf(photo.from.part),
               of->second.recipe + uint32_t(photo.from.yaw * 1000 + photo.from.pitch)));
}

}  // namespace content
