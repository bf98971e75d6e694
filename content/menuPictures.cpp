// What stands in the menus of people, objects and furniture.
#include "content/Workshop.h"

namespace content {

static const Adds menuPictures([](Workshop& shop) {
  constexpr std::pair<const char*, const char*> kLooks[] = {{"green", "🌷"}, {"orange", "⚒️"}};
  int id = 5921;
  for (auto& [color, emoji] : kLooks) {
    engine::PictureRow look;
    look.width = look.height = 96;
    look.look = {{"shape", "circle"}, {"color", color}, {"emoji", emoji}};
    shop.addPicture(AssetKind::HouseIcon, id++, look);
  }
});

}  // namespace content
