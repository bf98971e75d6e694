/*
 * Registers pictures as assets, each with a function that makes the PNG when it is called and a
 * recipe, a number worked out from what goes into it. A row leads to a drawn look, to a photo of a
 * good that is built for it, or to a photo of another asset. The last kind waits in photos_, and
 * assets_ is searched only when such an entry runs.
 */
#include <mutex>

#include "content/Workshop.h"
#include "content/goods/goods.h"
#include "content/models.h"
#include "content/photo.h"
#include "content/versions.h"
#include "engine/resources/images.h"
#include "engine/text/drawPicture.h"

namespace content {

// These columns are both what lookOf copies and what makes a row count as drawn, so a new one must
// be named here or it is passed over.
static constexpr const char* kLook[] = {"shape", "color",  "rim",        "round", "flat",    "foot",
                                        "emoji", "symbol", "text",       "ink",   "outline", "scale",
                                        "shift", "badge",  "badgeColor", "cut"};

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

void Workshop::addPicture(AssetKind kind, const Id& id, const Row& row) {
  if (row.has("look")) return addPhotoOfGood(kind, id, row, row.get<std::string>("look"));
  addPicture(kind, id, lookOf(row));
}

void Workshop::addPhotoOfGood(AssetKind kind, const Id& id, const Row& row, const std::string& name) {
  // The function below keeps only this pointer, so the good must live until it runs.
  const Good* const good = findGood(name);
  if (!good) row.fail("nobody knows how to make " + name);
  add(
      kind, id,
      [good] {
        engine::Sculptor it;
        good->make(it);
        return engine::encodePng(photographOfThing(modelOf(it.finish()), good->from));
      },
      checksum(engine::bytesOf(name)));
}

void Workshop::addPicture(AssetKind kind, const Id& id, const engine::PictureRow& look) {
  // 64 by 64 starts as 640064, and each entry of the look is then worked into the checksum so far.
  uint32_t recipe = uint32_t(look.width * 10'000 + look.height);
  for (auto& [name, value] : look.look) recipe = checksum(engine::bytesOf(name + "=" + value), recipe);
  add(
      kind, id, [look] { return engine::encodePng(draw(look)); }, recipe);
}

void Workshop::addPicture(AssetKind kind, const Id& id, const Row& row, AssetKind ofKind, const Id& ofId) {
  addPicture(kind, id, row, ofKind, ofId, Viewpoint());
}

void Workshop::addPicture(AssetKind kind, const Id& id, const Row& row, AssetKind ofKind, const Id& ofId,
                          Viewpoint from) {
  if (row.has("picture")) return addPhotoOfGood(kind, id, row, row.get<std::string>("picture"));
  // One such column is enough for a drawn picture, and the other asset isn't needed then.
  for (const char* name : kLook)
    if (row.has(name)) return addPicture(kind, id, lookOf(row));
  need(ofKind, ofId, row);
  // Replaces the caller's yaw and pitch; without it they stay, and any other number of values
  // fails.
  if (const auto view = row.list<float>("view"); view.size() == 2)
    from.yaw = view[0], from.pitch = view[1];
  else if (!view.empty())
    row.fail("view is two angles");
  photos_.push_back([this, picture = AssetName(kind, id.text), of = AssetName(ofKind, ofId.text), from] {
    addPhoto(picture, of, from);
  });
}

void Workshop::addPhoto(const AssetName& picture, const AssetName& of, const Viewpoint& from) {
  const auto model = assets_.find(of);
  if (model == assets_.end()) return;  // the row needs it, which tells
  if (of.first == AssetKind::Picture)  // it is its own
    return add(picture.first, picture.second, model->second.make, model->second.recipe);
  // The model's recipe goes into the start value, so a changed model gives its picture a new
  // recipe too. The view is added to it: a yaw of 25 and a pitch of 12 as 25012.
  add(
      picture.first, picture.second,
      [make = model->second.make, id = of.second, from] {
        // Calls the model's own maker and reads the model back out of the archive that it returns.
        engine::Pack pack(make());
        const auto found = pack.load<engine::Model>(id);
        if (!found) throw std::runtime_error("its archive has no model of that name to photograph");
        return engine::encodePng(photographOfThing(*found, from));
      },
      checksum(engine::bytesOf(from.part), model->second.recipe + uint32_t(from.yaw * 1000 + from.pitch)));
}

}  // namespace content
