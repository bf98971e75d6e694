// Who is out and about, so that nobody finds a place empty: each of them is busy with something that one
// sees, and has a friendly word for whoever taps him. Two in a place are enough: phones have to draw them.
#include "client/base/maps.h"
#include "server/people/residents.h"
#include "server/texts/outdoors.h"

namespace server {

namespace {

// Adds ten people to the town, two in each of five places, and consists of data only. The rows are
// handed to the shared table of residents while the program starts, before there is a world. When
// the world is set up, each row becomes a resident with its clothes, spot and pose. What they say
// is read from the same rows later: all lines for a player who has just come, or a single one for
// somebody who taps them.
constexpr int kBoy = 1, kGirl = 2;
// Numbers of actions that go on without end: they are set both as the pose and as the loop of the
// resident. People without one simply stand there.
constexpr int kSelfie = 6, kThrow = 51, kWaveArms = 112;

// The ids share one number range with the residents of all other files, and two equal ones stop
// the start with an exception. The fixed type fits: the last id is far below the 2'147'483'647
// that int32_t can hold.
enum : int32_t {
  // Nobody has this id itself; it only sets where counting begins. The first person gets
  // 2'000'000'301.
  kFirst = 2'000'000'300,
  kDuckFriend,
  kBalloonSeller,
  kTourist,
  kSurfer,
  kDancer,
  kMechanic,
  kWaitress,
  kCarDealer,
  kFlorist,
  // Counting on by one each time ends at 2'000'000'310. Add new people below this one, as a name
  // put in between changes the id of everybody after it.
  kPostman
};

// Fields have to stand in the order in which Resident declares them; one left out keeps its
// default, such as -1 for no action. An id must be named in the enum and used by one row only.
// Nobody here has a menu entry of his own, so a tap gets a greeting: with two lines, index 0 or 1
// is drawn by chance. Rows without any lines would stay silent, both when tapped and when a player
// arrives.
const Residents people{{.id = kDuckFriend,
                        .name = words::duckFriendKhoa,
                        .gender = kBoy,
                        .parts = {23, 351, 352, 343, 8},
                        .room = maps::kPark,
                        .position = {64, 0, -156},
                        .angle = 75,
                        .lines = {words::smallOneFirst, words::oneAfterAnother},
                        .action = kThrow},
                       {.id = kBalloonSeller,
                        .name = words::balloonSellerLinh,
                        .gender = kGirl,
                        .parts = {31, 414, 431, 453, 472},
                        .room = maps::kPark,
                        .position = {351, 0, -337},
                        .angle = 20,
                        .lines = {words::balloonsThatFollow, words::flownAwayAgain}},
                       {.id = kTourist,
                        .name = words::touristMia,
                        .gender = kGirl,
                        .parts = {10, 412, 434, 217, 108, 503},
                        .room = maps::kBeach,
                        .position = {-212, 0, -300},
                        .angle = 350,
                        .lines = {words::whereAreYouFrom, words::oneMorePhoto},
                        .action = kSelfie},
                       {.id = kSurfer,
                        .name = words::surferCoi,
                        .gender = kBoy,
                        .parts = {22, 401, 423, 442, 463},
                        .room = maps::kBeach,
                        .position = {106, 0, -230},
                        .angle = 345,
                        .lines = {words::noWavesToday, words::mindTheCrab}},
                       {.id = kDancer,
                        .name = words::dancerVy,
                        .gender = kGirl,
                        .parts = {32, 413, 431, 452, 108},
                        .room = maps::kSquare,
                        .position = {84, 0, -84},
                        .angle = 0,
                        .lines = {words::danceWithMe, words::leftRightTurn},
                        .action = kWaveArms},
                       {.id = kMechanic,
                        .name = words::mechanicTuan,
                        .gender = kBoy,
                        .parts = {21, 351, 184, 8},
                        .room = maps::kSquare,
                        .position = {455, 0, -70},
                        .angle = 10,
                        .lines = {words::tyresAreWarm, words::brakeLate}},
                       {.id = kWaitress,
                        .name = words::waitressThu,
                        .gender = kGirl,
                        .parts = {10, 101, 213, 174, 219},
                        .room = maps::kStreet,
                        .position = {584, 0, -387},
                        .angle = 10,
                        .lines = {words::cakesAreWarm, words::twoSugars}},
                       {.id = kCarDealer,
                        .name = words::carDealerHung,
                        .gender = kBoy,
                        .parts = {1, 404, 421, 441, 8},
                        .room = maps::kStreet,
                        .position = {60, 0, -408},
                        .angle = 0,
                        .lines = {words::justArrived, words::redIsFaster}},
                       {.id = kFlorist,
                        .name = words::floristNa,
                        .gender = kGirl,
                        .parts = {31, 411, 214, 174, 474, 503},
                        .room = maps::kTownHouses,
                        .position = {108, 0, -52},
                        .angle = 340,
                        .lines = {words::flowersOfSen, words::snailsAgain}},
                       {.id = kPostman,
                        .name = words::postmanNam,
                        .gender = kBoy,
                        .parts = {22, 2, 4, 343, 354, 501, 518},
                        .room = maps::kTownHouses,
                        .position = {-4, 0, -46},
                        .angle = 30,
                        .lines = {words::noLettersToday, words::whoWritesLetters}}};

}  // namespace

}  // namespace server
