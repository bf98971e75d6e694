/*
 * Lists the manifest's pictures in a scrolling sheet, where fill loads a row's texture by its path
 * and sizes the cell's picture to suit.
 */
#include "engine/resources/Pictures.h"

#include "client/app/scenes/DeveloperScene.h"
#include "engine/core/Object.h"
#include "engine/templates/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/UiRoot.h"

using namespace engine;

// All pictures of the manifest, as large as the client shows icons, for whoever adds a row.
namespace {

constexpr float kIconScale = 1.5f;

void fill(Object& cell, const PictureRow& row) {
  auto& picture = cell.find("Picture")->need<Picture>();
  picture.setTexture(resources().load<Texture>(row.path));
  const Vec2 size = picture.sprite().size * kIconScale;
  // Shrinks to 128 on the longer side but does not enlarge: 200 by 100 becomes 300 by 150 and then
  // 128 by 64, while 40 by 40 stays at 60 by 60.
  cell.find("Picture")->need<Rect>().setSize(size * std::min(1.f, 128 / std::max(size.x, size.y)));
  // Without a slash rfind gives npos, and adding 1 wraps to 0, so the whole path is shown.
  cell.find("Name")->need<Label>().setText(row.path.substr(row.path.rfind('/') + 1));
}

void open() {
  Object& canvas = Object::make("Canvas");
  canvas.add<UiRoot>();
  Object* sheet = instantiate("scenes/Pictures", &canvas);
  if (!sheet) throw std::runtime_error("the template of this scene is missing");
  const auto rows = allPictures();
  auto& list = sheet->find("ScrollView")->need<RecycledList>();
  list.show(rows, std::identity(), [](Object& cell, const auto& row) { fill(cell, *row); });
}

const DeveloperScene scene("pictures", open);

}  // namespace
