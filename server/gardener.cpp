// Who stands in the park and in the street, and what they have to say.
#include "server/World.h"
#include "server/residents.h"

namespace server {

static constexpr int kStreet = 11, kPark = 13;

// The ids tie each of them to an entry in the menu below, and the room says where they stand.
static const Residents people{{.id = kGardener,
                               .name = "Gardener Tam",
                               .gender = 1,
                               .parts = {21, 341, 184, 8, 503},
                               .room = kPark,
                               .position = {212, 0, -62},
                               .angle = 120,
                               .lines = {"The tulips like the morning sun.", "Please walk around the beds!"}},
                              {.id = kSmith,
                               .name = "Smith Bao",
                               .gender = 1,
                               .parts = {22, 2, 422, 441, 8},
                               .room = kStreet,
                               .position = {250, 0, -240},
                               .angle = 200,
                               .lines = {"Iron has to be hot."}}};

// The text is a template argument, so that each answer becomes a plain function of its own and
// needs no captured state. Such an argument can't be a string literal, only the address of a
// variable that lasts, which is why it is a pointer to a pointer.
template <const char* const* text>
static void say(World&, Player& player, int32_t) {
  player.send(Reply(Cmd::SERVER_POPUP).u(*text));
}
// Has to be a static variable, as its address is what `say` is made with.
static constexpr const char* kFlowers =
    "Tulips in spring, sunflowers in summer. Come back and watch them grow!";
static constexpr const char* kIron = "I can make anything of iron. Except coffee.";

// A further answer takes a text like those above and a line here with a number of its own.
static const MenuEntries entries{{MenuOf::Person, kGardener, 5921, "Flowers", say<&kFlowers>},
                                 {MenuOf::Person, kSmith, 5922, "Iron", say<&kIron>}};

}  // namespace server
