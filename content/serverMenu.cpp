// The buttons that the server puts into the top row, each followed by its pressed look.
#include "content/Workshop.h"
#include "content/tables/pictureIds.h"
#include "engine/resources/Pictures.h"

namespace content {

static const Adds buttons([](Workshop& shop) {
  constexpr std::pair<const char*, const char*> kLooks[] = {
      {"pink", "🎁"}, {"purple", "🎡"}, {"teal", "🎉"}, {"orange", "🏆"}};
  int id = kMainMenuButtons;
  for (auto& [color, emoji] : kLooks)
    for (const char* state : {"", "down"}) {
      engine::PictureRow look;
      look.width = look.height = 96;
      look.look = {{"shape", "circle"}, {"color", color}, {"emoji", emoji}, {"state", state}};
      shop.addPicture(AssetKind::HouseIcon, id++, look);
    }
});

}  // namespace content
