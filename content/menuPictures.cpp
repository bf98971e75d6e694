// What stands in the menus of people, objects and furniture, and in profiles.
#include "content/Workshop.h"
#include "content/tables/pictureIds.h"
#include "engine/resources/Pictures.h"

namespace content {

static const Adds menuPictures([](Workshop& shop) {
  const auto add = [&](AssetKind kind, int id, const char* color, const char* emoji) {
    engine::PictureRow look;
    look.width = look.height = 96;
    look.look = {{"shape", "circle"}, {"color", color}, {"emoji", emoji}};
    shop.addPicture(kind, id, look);
  };
  constexpr std::pair<const char*, const char*> kEntries[] = {
      {"green", "🌷"},   {"orange", "⚒️"}, {"pink", "🍦"},      {"teal", "🍽️"}, {"purple", "🖐️"},
      {"blue", "🤝"}, {"blue", "📰"},        {"teal", "☀️"}, {"orange", "🧰"},  {"pink", "🎈"},
      {"green", "🐾"},   {"purple", "💎"},      {"purple", "👗"},    {"purple", "✨"},     {"orange", "🪨"}};
  int id = kMenuEntries;
  for (const auto& [color, emoji] : kEntries) add(AssetKind::HouseIcon, ++id, color, emoji);
  add(AssetKind::Picture, kFoodOrder, "pink", "🍦");
  id = kFeelings;
  for (const auto& [color, emoji] : {std::pair("gold", "⚡"), {"blue", "👥"}, {"pink", "💃"}, {"green", "🏠"}})
    add(AssetKind::Picture, id++, color, emoji);
});

}  // namespace content
