/*
 * Shows built assets of six kinds as cells of a scrolling sheet, with fill as the callback that
 * puts picture and name into a cell. The assets are gathered once, when the scene opens.
 */
#include "client/app/scenes/DeveloperScene.h"
#include "client/app/scenes/builtAssets.h"
#include "engine/core/Object.h"
#include "engine/resources/images.h"
#include "engine/templates/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/UiRoot.h"

using namespace engine;

// All pictures that the server has for things to wear, furniture, actions and so on, with kind and id.
namespace {

void fill(Object& cell, const BuiltAsset& asset) {
  // Decodes the image anew at each call and keeps no copy here, so scrolling back to an asset
  // costs the decoding again.
  cell.find("Picture")->need<Picture>().setTexture(
      std::make_shared<Texture>(decodeImage(asset.bytes()), asset.name()));
  cell.find("Name")->need<Label>().setText(asset.name());
}

void open() {
  Object& canvas = Object::make("Canvas");
  canvas.add<UiRoot>();
  Object* sheet = instantiate("scenes/Pictures", &canvas);
  if (!sheet) throw std::runtime_error("the template of this scene is missing");
  const auto pictures = builtAssets({5, 9, 12, 13, 14, 21});
  auto& list = sheet->find("ScrollView")->need<RecycledList>();
  list.show(pictures, &BuiltAsset::name, fill);
}

const DeveloperScene scene("icons", open);

}  // namespace
