/*
 * Writes the number of the current board on a sign, as text on its faces and as pictures on its
 * digit plates, where the sign has them. Each frame compares the board with the last one shown and
 * stops there if it is the same.
 */
#include "client/world/RegionScript.h"

#include "client/world/GameScr.h"
#include "engine/render/Renderer.h"
#include "engine/render/WorldText.h"
#include "engine/resources/Library.h"
#include "engine/resources/Texture.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<RegionScript> registered("RegionScript", {});

// Signs of other servers have a plate for each digit.
static void showDigit(const Object* plate, int digit) {
  auto* const renderer = plate && plate->activeSelf() ? plate->get<Renderer>() : nullptr;
  if (renderer && renderer->material())
    renderer->material()->set("_MainTex", resources().load<Texture>("area/number_" + std::to_string(digit)));
}

void RegionScript::frame() {
  const auto* const world = singleIfMade<GameScr>();
  const int board = world ? world->boardID : 0;
  // A board below 0 leaves oldRegion_ untouched. Since that starts at -1, the first board told is
  // drawn, 0 included.
  if (board < 0 || std::exchange(oldRegion_, board) == board) return;  // below 0: it wasn't told
  const std::string number = (board < 10 ? "0" : "") + std::to_string(board);
  for (const char* const face : {"Zone", "Zone1"})
    if (const Object* const text = object().find(face)) text->need<WorldText>().setText(number);
  // Board 7 reads "07" with plates 0 and 7. Board 123 reads "123" as text, but its plates show
  // just 2 and 3.
  for (const char* const tens : {"chuc", "chuc1"}) showDigit(object().find(tens), board / 10 % 10);
  for (const char* const ones : {"donvi", "donvi1"}) showDigit(object().find(ones), board % 10);
}
