#include "client/world/RegionScript.h"

#include "client/world/GameScr.h"
#include "engine/render/WorldText.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<RegionScript> registered("RegionScript", {});

void RegionScript::frame() {
  const auto* const world = singleIfMade<GameScr>();
  const int board = world ? world->boardID : 0;
  if (board < 0 || std::exchange(oldRegion_, board) == board) return;  // below 0: it wasn't told
  const std::string number = (board < 10 ? "0" : "") + std::to_string(board);
  for (const char* const face : {"Zone", "Zone1"})
    if (const Object* const text = object().find(face)) text->need<WorldText>().setText(number);
}
