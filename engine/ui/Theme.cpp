/*
 * Holds the looks of the user interface by name and paints them. Small helpers build a Look by
 * adding an edge or a shadow to a flat face, and makeStyles() combines them into a table for the
 * three states normal, pressed and disabled. findStyle() makes that table on its first call and
 * hands out references into it, which stay valid because it does not change afterwards. drawLook()
 * paints a Look as a stack of boxes, from the shadow at the bottom to the shine on top.
 */
#include "engine/ui/Theme.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/ui/Painter.h"

namespace engine {
using namespace theme;

static constexpr Color kShadow = rgb(0x1d1440, 0.24f);

static Color mixed(Color from, Color to, float part) { return glm::mix(from, to, part); }

static Look flat(Color color, float radius) {
  Look look;
  look.top = look.bottom = color;
  look.radius = radius;
  return look;
}

static Look edged(Color color, float radius, float border, Color line) {
  Look look = flat(color, radius);
  look.border = border;
  look.borderColor = line;
  return look;
}

static Look lifted(Look look, float drop, float blur) {
  look.drop = drop;
  look.blur = blur;
  look.shadow = kShadow;
  return look;
}

// A key to press: a face with light from above on a darker side.
static Style key(std::string_view name, Color light, Color face, Color side, Color text) {
  Style style{name, {}, {}, {}, text, rgb(0x9a95b5), 36, false};
  Look& look = style.normal;
  look.top = light;
  look.bottom = face;
  look.radius = 34;
  look.lip = 8;
  look.lipColor = side;
  look.shine = 0.22f;
  look = lifted(look, 6, 14);
  // Starts from the finished normal look, so just what differs is set. The lip shrinks from 8 to 3
  // and the shadow's drop from 6 to 2: the face's lower edge comes down by 5 while its upper edge
  // stays, and the key seems to sink.
  style.pressed = look;
  style.pressed.top = style.pressed.bottom = mixed(face, side, 0.35f);
  style.pressed.shine = 0;
  style.pressed.lip = 3;
  style.pressed.drop = 2;
  style.disabled = flat(rgb(0xe4e1ee), 34);
  // The same lip as in the normal state, so the face keeps its size when a key is disabled. It has
  // neither shadow nor shine.
  style.disabled.lip = 8;
  style.disabled.lipColor = rgb(0xcfcbde);
  return style;
}

// Gives the three states one look and both texts one colour. Entries that do react to a press, or
// look different when disabled, overwrite these after adding.
static Style still(std::string_view name, Look look, Color text, float textSize = 34) {
  return {name, look, look, look, text, text, textSize, false};
}

static std::vector<Style> makeStyles() {
  std::vector<Style> all;
  // The reference is good until the next add(), which may move the vector's storage. So an entry
  // must be finished before another is added, as with hud and plain below.
  auto add = [&](Style style) -> Style& { return all.emplace_back(std::move(style)); };

  // --- Surfaces
  Look panel = lifted(flat(kPaper, 40), 14, 40);
  panel.bottom = rgb(0xf8f6ff);
  add(still("panel", panel, kInk)).solid = true;
  add(still("section", flat(kMist, 28), kInk));
  add(still("backdrop", flat(rgb(0x2a1c60, 0.16f), 0), kPaper)).putsOutOfFocus = true;
  Look screen = flat(rgb(0xb9a8ff), 0);
  screen.bottom = rgb(0xf3d7ff);
  screen.bubbles = 0.13f;
  add(still("screen", screen, kInk));
  add(still("hud", flat(rgb(0x1b1438, 0.55f), 30), kPaper));
  add(still("toast", lifted(flat(rgb(0x1b1438, 0.86f), 44), 6, 20), kPaper));
  add(still("bubble", lifted(flat(kPaper, 32), 5, 14), kInk));
  add(still("bubble.own", lifted(flat(kAccent, 32), 5, 14), kPaper));
  add(still("line", flat(kLine, 2), kInk));

  // --- Keys
  add(key("button.primary", kAccentLight, kAccent, kAccentDark, kPaper));
  add(key("button.secondary", rgb(0xf3f0ff), rgb(0xe1dafc), rgb(0xb9aee6), kInk));
  add(key("button.positive", rgb(0x4fdb8b), rgb(0x23b866), rgb(0x158247), kPaper));
  add(key("button.danger", rgb(0xff7d8f), rgb(0xf2405c), rgb(0xb3233c), kPaper));
  add(key("button.gold", rgb(0xffdc6b), rgb(0xffb92e), rgb(0xd0860e), rgb(0x5a3600)));
  add(key("button.waiting", rgb(0xe4e1ee), rgb(0xe4e1ee), rgb(0xcfcbde), rgb(0x8a84a8)));
  add(key("button.price", rgb(0x5a5287), rgb(0x3f3961), rgb(0x211c3d), kPaper));
  Style& hud = add(still("button.hud", flat(rgb(0x1b1438, 0.55f), 60), kPaper));
  hud.pressed = flat(rgb(0x1b1438, 0.8f), 60);
  hud.disabled = flat(rgb(0x1b1438, 0.25f), 60);
  hud.disabledText = rgb(0xffffff, 0.45f);
  // Color(0) has no alpha, so drawLook() paints no face until the button is pressed.
  Style& plain = add(still("button.plain", flat(Color(0), 28), kAccent));
  plain.pressed = flat(rgb(0x6d4df2, 0.14f), 28);
  plain.disabledText = rgb(0x9a95b5);

  // --- Tabs and cells
  Style& tab = add(still("tab", flat(rgb(0x6d4df2, 0.16f), 30), rgb(0x2c2752), 32));
  tab.pressed = flat(rgb(0x6d4df2, 0.24f), 30);
  Look chosen = lifted(flat(kAccent, 30), 4, 12);
  chosen.top = kAccentLight;
  chosen.shine = 0.15f;
  add(still("tab.selected", chosen, kPaper, 32));
  Style& cell = add(still("cell", lifted(edged(kPaper, 28, 2, kLine), 4, 10), kInk));
  cell.pressed = edged(kAccentMist, 28, 2, kAccentLight);
  cell.disabled = edged(kMist, 28, 2, kLine);
  cell.disabledText = rgb(0x9a95b5);
  add(still("cell.selected", lifted(edged(rgb(0xf6f3ff), 28, 5, kAccent), 4, 10), kInk));

  // --- Small things
  add(still("badge", lifted(edged(rgb(0xff3b5c), 100, 4, kPaper), 2, 6), kPaper, 24));
  add(still("tag", flat(kAccentMist, 100), kAccentDark, 26));
  add(still("money", edged(rgb(0x1b1438, 0.62f), 100, 2, rgb(0xffffff, 0.16f)), kPaper));
  Look purse = flat(rgb(0x463f76), 100);
  purse.top = rgb(0x5a5292);
  add(still("purse", purse, kPaper));  // money on a white panel
  Style& input = add(still("input", edged(kMist, 28, 3, kLine), kInk));
  input.pressed = edged(kPaper, 28, 4, kAccent);  // while it is being typed into
  input.disabled = edged(rgb(0xe9e6f2), 28, 3, kLine);
  input.disabledText = rgb(0x9a95b5);
  add(still("bar", flat(rgb(0x2c2752, 0.14f), 100), kInk));
  // These bars differ in their colours alone, with the lighter one on top.
  for (auto [name, light, dark] : {std::tuple{"bar.fill", kAccentLight, kAccent},
                                   {"bar.gold", rgb(0xffdc6b), rgb(0xffa51f)},
                                   {"bar.positive", rgb(0x5fe39a), rgb(0x23b866)}}) {
    Look bar = flat(dark, 100);
    bar.top = light;
    bar.shine = 0.3f;
    add(still(name, bar, kPaper));
  }
  return all;
}

const Style& findStyle(std::string_view name) {
  // Initialised once, even if several threads come here first at the same time.
  static const std::vector<Style> all = makeStyles();
  auto found = std::ranges::find(all, name, &Style::name);
  // An unknown name throws instead of falling back to some default, so a misspelt one shows at its
  // first use.
  if (found == all.end()) throw std::invalid_argument("the theme has no style " + std::string(name));
  return *found;
}

const TextLook& findTextLook(std::string_view name) {
  // Values left out at the end of an entry take the defaults of TextLook.
  static constexpr TextLook all[] = {
      {"text", 34, false},   {"strong", 34, true}, {"small", 28, false, 0.68f},  {"title", 50, true},
      {"heading", 40, true}, {"huge", 84, true},   {"world", 32, true, 1, 2.5f},  // over the game's picture
  };
  auto found = std::ranges::find(all, name, &TextLook::name);
  if (found == std::end(all)) throw std::invalid_argument("the theme has no text style " + std::string(name));
  return *found;
}

// --- Drawing

static void drawBubbles(Painter& painter, const Area& place, Color color) {
  constexpr Vec3 kBubbles[] = {{0.04f, 0.12f, 0.34f}, {0.2f, 0.9f, 0.12f},
                               {0.36f, 0.3f, 0.07f},  {0.62f, 0.98f, 0.26f},
                               {0.7f, 0.16f, 0.16f},  {0.97f, 0.42f, 0.42f}};  // x, y, radius
  Box bubble;
  bubble.bottom = color;
  bubble.top = color * Color(1, 1, 1, 0.2f);
  for (const Vec3& each : kBubbles) {
    const Vec2 center = place.at(Vec2(each));
    // Measured by the height alone, so the bubbles stay round in a place of any shape: 0.34 of a
    // height of 1000 is a radius of 340.
    bubble.radius = each.z * place.height();
    painter.box(Area{center, center}.grown(bubble.radius), bubble);
  }
}

void drawLook(Painter& painter, const Area& place, const Look& look, Color tint) {
  // The face stands above the lip: y points up, so raising the lower edge leaves a strip of
  // look.lip free below it.
  Area top = place;
  top.min.y += look.lip;
  // Inside the round corners an opaque face hides what lies below it.
  Area hidden;
  // No factor exceeds 1 in an ordinary colour, so the product reaches 1 just when all are opaque;
  // otherwise what lies below would show through and must be painted in full. A square corner fits
  // inside a round one when moved in by about 0.293 of the radius. Hence 0.3 and 1 more: a radius
  // of 34 gives 11.2.
  if (look.top.a * look.bottom.a * tint.a * painter.opacity() >= 1)
    hidden = top.grown(-std::min(look.radius, top.height() / 2) * 0.3f - 1);
  if (look.shadow.a > 0) {
    Box shadow;
    // Takes just the alpha of the tint, so a coloured tint does not colour the shadow.
    shadow.top = shadow.bottom = look.shadow * Color(1, 1, 1, tint.a);
    shadow.softness = look.blur;
    // The soft edge reaches as far inwards as outwards.
    shadow.radius = look.radius + look.blur * 0.5f;
    shadow.hidden = hidden;
    // Painted first, since what follows must lie over it.
    painter.box(place.moved({0, -look.drop}), shadow);
  }
  Box face;
  face.radius = look.radius;
  if (look.lip > 0) {
    // Fills the whole place, and the face then covers all but the strip at the bottom.
    face.top = face.bottom = look.lipColor * tint;
    face.hidden = hidden;
    painter.box(place, face);
    // The same box is used for the face, which must itself be painted without a gap.
    face.hidden = {};
  }
  face.top = look.top * tint;
  face.bottom = look.bottom * tint;
  face.border = look.border;
  face.borderColor = look.borderColor * tint;
  // Skips a face that would be invisible; a border is still painted around a transparent one.
  if (face.top.a > 0 || face.bottom.a > 0 || face.border > 0) painter.box(top, face);
  if (look.bubbles > 0) drawBubbles(painter, top, Color(1, 1, 1, look.bubbles * tint.a));
  // The shine is set 6 in from each side, so a low face would have hardly any room for it.
  if (look.shine > 0 && top.height() > 24) {
    Box shine;
    Area upper = top.grown(-6);
    // Keeps the upper 48%: of a face 84 high, 72 remain after the inset, and the shine takes about
    // 34.6 of them.
    upper.min.y = upper.at({0, 0.52f}).y;
    // Smaller by the same 6 as the inset, so its corners run parallel to those of the face.
    shine.radius = std::min(look.radius, top.height() / 2) - 6;
    shine.top = Color(1, 1, 1, look.shine * tint.a);
    shine.bottom = Color(1, 1, 1, look.shine * 0.15f * tint.a);
    painter.box(upper, shine);
  }
}

}  // namespace engine
