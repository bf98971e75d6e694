// What stands in the menus of people, objects and furniture, and in profiles.
#include "content/Workshop.h"
#include "content/tables/pictureIds.h"
#include "engine/resources/Pictures.h"

namespace content {

// Each picture is only described here, as a row with a circle, its colour and an emoji, and handed
// to the shop. The menu entries name their ids one by one, while the last four count theirs up
// from a first id.
static const Adds menuPictures([](Workshop& shop) {
  const auto add = [&](AssetKind kind, int id, const char* color, const char* emoji) {
    engine::PictureRow look;
    look.width = look.height = 96;
    look.look = {{"shape", "circle"}, {"color", color}, {"emoji", emoji}};
    shop.addPicture(kind, id, look);
  };
  struct Entry {
    int id;
    const char *color, *emoji;
  };
  // Each row carries its own id, so their order is free. Two rows may show the same emoji, as the
  // paws do.
  constexpr Entry kEntries[] = {{kMenuFlowers, "green", "🌷"},
                                {kMenuIron, "orange", "⚒️"},
                                {kMenuIceCream, "pink", "🍦"},
                                {kMenuFood, "teal", "🍽️"},
                                {kMenuHighFive, "purple", "🖐️"},
                                {kMenuHandshake, "blue", "🤝"},
                                {kMenuNews, "blue", "📰"},
                                {kMenuWeather, "teal", "☀️"},
                                {kMenuTools, "orange", "🧰"},
                                {kMenuParty, "pink", "🎈"},
                                {kMenuWildPet, "green", "🐾"},
                                {kMenuStones, "purple", "💎"},
                                {kMenuClothes, "purple", "👗"},
                                {kMenuSetStone, "purple", "✨"},
                                {kMenuBuyStones, "orange", "🪨"},
                                {kMenuBet, "gold", "🐾"},
                                {kMenuMarry, "pink", "💍"},
                                {kMenuBaby, "pink", "👶"}};
  for (const Entry& each : kEntries) add(AssetKind::HouseIcon, each.id, each.color, each.emoji);
  add(AssetKind::Picture, kFoodOrder, "pink", "🍦");
  // Here the order matters: the bolt gets kFeelings and the house kFeelings + 3, so a pair put in
  // between moves those after it.
  int id = kFeelings;
  // The first pair is spelled out because the list takes its type from it; bare braces alone give
  // none.
  for (const auto& [color, emoji] : {std::pair("gold", "⚡"), {"blue", "👥"}, {"pink", "💃"}, {"green", "🏠"}})
    add(AssetKind::Picture, id++, color, emoji);
});

}  // namespace content
