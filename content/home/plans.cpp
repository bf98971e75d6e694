// The houses that one can live in. Everything about their maps follows from these drawings: floors, walls,
// doors, where furniture fits and where one can walk.
#include <sstream>

#include "client/base/myWriter.h"
#include "content/Workshop.h"
#include "content/folders.h"
#include "content/home/HousePlan.h"

using namespace engine;

namespace content {

AreaPlan::AreaPlan(int map, std::string_view drawing) : map(map) {
  std::istringstream lines{std::string(drawing)};
  // A raw string starts with a line break, so its first line is empty; skipping it makes cells[0]
  // the topmost row drawn. The rows of one drawing must be equally long, because the answer below
  // sends cells without row ends.
  for (std::string line; std::getline(lines, line);)
    if (!line.empty()) cells.push_back(line);
}

// Built at the first call, so static initialisers in other files can use it in whatever order they
// run. A house's position matters: it is the type number sent below, and the surroundings treat
// index 1 as the villa.
const std::vector<HousePlan>& housePlans() {
  static const std::vector<HousePlan> plans{
      // A cottage: garden, living room with kitchen, bedroom, bathroom.
      {9150,
       {{{9101, R"(
11111bb11111111111PPPP
11111..11111111111PPPP
11111..111111111111PPP
11111..111111111111111
11111..111111111111111
11111..111111111111111
11111..111111111111111
11111..111111111111111
11111..111111111111hh1
11111................x
11111................x
1111111111111111111111
1111111111111111111111
1111111111111111111111
1111111111111111111111
1111111111111111111111
)"},
         {9102, R"(
1aa1WWW1cc122KK222
111111111112222222
111111111112222222
11111111111222222d
11111111111222222d
1111111111..222222
1111111111..222222
1111111111..222222
111111111112222222
)"},
         {9103, R"(
1bb11WWW11
1111111111
1111111111
1111111111
1111111111
1111111111
1111111111
1111111111
)"},
         {9104, R"(
1bb111BB1
111111111
111111111
111111111
111111111
111111111
111111111
)"}}}},
      // A villa: garden with a pool, living room with kitchen, bedroom with dressing room, playroom.
      {9250,
       {{{9201, R"(
1111111bb11111111111111111
1111111..11111111111111111
1111111..11111111111111111
1111111..11111111111111111
1111111..11111111111111111
1111111..11111111111111111
1111111..11111111111111hh1
1111111..................x
1111111..................x
1111PPPPPP1111111111111111
1111PPPPPP1111111111111111
1111PPPPPP1111111111111111
11111111111111111111111111
11111111111111111111111111
11111111111111111111111111
11111111111111111111111111
11111111111111111111111111
11111111111111111111111111
)"},
         {9202, R"(
1aa1WWWW11cc122KKK222
111111111111122222222
111111111111122222222
11111111111112222222d
11111111111112222222d
111111111111..2222222
111111111111..2222222
111111111111..2222222
111111111111122222222
111111111111122222222
)"},
         {9203, R"(
1bb11WWWW122222
111111111122222
111111111122222
111111111122222
111111111..2222
111111111..2222
111111111..2222
111111111122222
111111111122222
)"},
         {9204, R"(
1bb111WWW111
111111111111
111111111111
111111111111
111111111111
111111111111
111111111111
111111111111
111111111111
)"}}}},
  };
  return plans;
}

static const Adds houseTypes([](Workshop& shop) {
  // The layout is the number of houses, then for each its type, its number of areas and the areas
  // themselves. Types and both counts take one byte each.
  myWriter out;
  out.writeByte(int8_t(housePlans().size()));
  int type = 0;
  for (const HousePlan& house : housePlans()) {
    out.writeByte(int8_t(type++));
    out.writeByte(int8_t(house.areas.size()));
    for (const AreaPlan& area : house.areas) {
      // Four map numbers per area: itself by day and by night, then the house's outside by day and
      // by night. The first area sends 9101, 9101 + kAtNight, 9150 and 9150 + kAtNight.
      for (int map : {area.map, area.map + kAtNight, house.outside, house.outside + kAtNight})
        out.writeShort(map);
      out.writeShort(area.columns());
      out.writeShort(area.rows());
      // Digits go out as their value and every other character as 0, so 1aa1WWW1 becomes 1 0 0 1 0
      // 0 0 1.
      for (const std::string& row : area.cells)
        for (char cell : row) out.writeByte(cell >= '1' && cell <= '9' ? cell - '0' : 0);
    }
  }
  // The bytes are made once and captured, so each request gets the same answer.
  shop.addAnswer(kHouseTypes, [bytes = out.takeData()](auto&) { return bytes; });
});

}  // namespace content
