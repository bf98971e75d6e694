/*
 * Builds a canvas with the gallery template on it and fills its pages with sample content. open
 * sets the emoticons before the template is made, then gives the tabs, lists and the question
 * window their callbacks. Those callbacks find parts by path through need, so the names in the
 * template and in this code must agree.
 */
#include <array>
#include <string>

#include "client/app/scenes/DeveloperScene.h"
#include "engine/core/Object.h"
#include "engine/resources/Library.h"
#include "engine/templates/Template.h"
#include "engine/text/richText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/Theme.h"
#include "engine/ui/UiRoot.h"

using namespace engine;

// Every widget in every state, for whoever works on them.
namespace {

// Turns a missing part into an error that names the path, instead of a null pointer for the
// caller.
Object& need(Object& top, const char* path) {
  if (Object* found = top.find(path)) return *found;
  throw std::logic_error(std::string("the gallery lacks ") + path);
}

// Pages and tabs are matched by name alone: a tab opens the page that is called the same, and all
// others are hidden.
void showPage(Object& gallery, const std::string& name) {
  for (auto& page : need(gallery, "Pages").children()) page->setActive(page->name == name);
  for (auto& tab : need(gallery, "Top/Tabs").children())
    tab->need<Picture>().setStyle(tab->name == name ? "tab.selected" : "tab");
}

// Sets every part that differs between rows, so a cell filled again for another row keeps nothing
// of the old one. Row 7 starts the names over and becomes "Minh Anh 8" with the third color, level
// 8 and the cat; levels start over at row 60.
void fillFriend(Object& cell, int row) {
  static constexpr std::array names = {"Minh Anh", "Đức", "Thảo Vy", "Rosa", "Bảo Ngọc", "Tomás", "Quỳnh"};
  static constexpr std::array colors = {0xff7d8f, 0x4fc3f7, 0xffb92e, 0x4fdb8b, 0x8f74ff};
  std::string name = names[size_t(row) % names.size()];
  need(cell, "Name").need<Label>().setText(name + " " + std::to_string(row + 1));
  need(cell, "Info").need<Label>().setText("Level " + std::to_string(row % 60 + 1) + " · lives by the lake");
  need(cell, "Face").need<Picture>().setColor(rgb(uint32_t(colors[size_t(row) % colors.size()])));
  need(cell, "Face/Text").need<Label>().setText(row % 2 ? "🐱" : "🐻");
}

void setEmoticons() {
  const TexturePtr sheet = resources().load<Texture>("scenes/emoticons");
  constexpr int kSize = 32, kInRow = 6;
  std::vector<TextSprite> sprites;
  // Two rows of six, with y counted up from the lower edge: i = 7 is the second picture of the
  // second row, at x = 32 and y = height - 64.
  for (int i = 0; i < 2 * kInRow; ++i)
    sprites.push_back({i % kInRow * kSize, sheet->height() - (i / kInRow + 1) * kSize, kSize, kSize, 0, 21.6f,
                       kSize, 1.8f});
  setTextSprites(sheet, std::move(sprites));
}

// Five goods take turns while the price keeps rising by 150: row 7 is an Emerald for 1300. It is
// also marked new, as is each seventh row from 0 on; the others must switch the mark off
// explicitly.
void fillGoods(Object& cell, int row) {
  struct Goods {
    const char *picture, *name;
  };
  static constexpr Goods goods[] = {
      {"hd/ResImg/Clan/cup", "Cup"},
      {"hd/ResImg/BoardList/btTopGift_0", "Gift box"},
      {"hd/ResImg/Clan/gemS", "Emerald"},
      {"hd/ResImg/PetArena/btnPetArena_0", "Ticket for the pet race"},
      {"NewUI/VX2/image/Main/icnCoin_B", "Lucky coin"},
  };
  const Goods& each = goods[size_t(row) % std::size(goods)];
  need(cell, "Icon").need<Picture>().setTexture(resources().load<Texture>(each.picture));
  need(cell, "Name").need<Label>().setText(each.name);
  need(cell, "Buy").need<Button>().setCaption(std::to_string(row * 150 + 250) + " 🪙");
  need(cell, "New").setActive(row % 7 == 0);
}

// The emoticons of rich text come from a sheet of six in a row.
void useEmoticons() {
  auto sheet = resources().load<Texture>("scenes/emoticons");
  if (!sheet) return;
  // The size follows from the width, so a sheet 192 wide gives pictures of 32.
  const int size = sheet->width() / 6;
  std::vector<TextSprite> sprites;
  for (int i = 0; i < 6; ++i)
    sprites.push_back({i * size, 0, size, size, 0, float(size) * 0.85f, float(size), 1.4f});
  setTextSprites(sheet, sprites);
}

void open() {
  setEmoticons();
  Object& canvas = Object::make("Canvas");
  canvas.add<UiRoot>();
  useEmoticons();
  Object* gallery = instantiate("scenes/Gallery", &canvas);
  if (!gallery) throw std::runtime_error("the gallery's template is missing");

  // The name is copied into the callback, which runs long after the loop. No page is chosen here,
  // so the template decides which one shows first.
  for (auto& tab : need(*gallery, "Top/Tabs").children())
    tab->need<Button>().setOnClick([gallery, name = tab->name] { showPage(*gallery, name); });
  // Holds one button of each style in the pressed state, to be seen without a pointer on it.
  for (const char* row : {"Primary", "Secondary", "Positive", "Danger", "Gold", "Plain"})
    need(*gallery, (std::string("Pages/Controls/Buttons/Rows/") + row + "/B").c_str())
        .need<Picture>()
        .setState(Picture::State::Pressed);
  need(*gallery, "Pages/List/Friends/ScrollView")
      .need<RecycledList>()
      .show(5000, std::identity(), fillFriend);
  need(*gallery, "Pages/Store/Goods/ScrollView").need<RecycledList>().show(60, std::identity(), fillGoods);

  // The callbacks refer to the object itself and not to this local name, so they outlast open, as
  // long as the gallery exists.
  Object& question = need(*gallery, "Question");
  auto close = [&question] { question.setActive(false); };
  need(*gallery, "Pages/Windows/Open").need<Button>().setOnClick([&question] { question.setActive(true); });
  for (const char* path : {"Backdrop", "Backdrop/Bg/No", "Backdrop/Bg/Yes"})
    need(question, path).need<Button>().setOnClick(close);
}

const DeveloperScene scene("gallery", open);

}  // namespace
