#pragma once
#include <compare>
#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/math.h"
#include "server/Text.h"
#include "server/Timer.h"

namespace server {

class Peer;
class Reply;

// A place is a room and one of its boards, which are copies of it: only players of one board see each other.
struct Place {
  int room = -1, board = 0;
  friend auto operator<=>(const Place&, const Place&) = default;
};

// What a feature keeps of a player, see Kept.h.
struct KeptPart {
  virtual ~KeptPart() = default;
  virtual std::string text() const = 0;  // JSON
};
using ReadPart = std::unique_ptr<KeptPart> (*)(std::string_view text);
// Among a player's parts; throws for a name that has one already.
size_t placeOfPart(const char* name, ReadPart read);
struct PartKind {
  std::string name;
  ReadPart read;
};
std::vector<PartKind>& partKinds();  // by these places

// What may differ from what is written: a feature's part of a player, or kOwn for what is no feature's.
using Changes = std::set<std::pair<int32_t, int>>;
constexpr int kOwn = -1;

// What people take part in together.
enum class Event { None, Dance, Race, Ceremony, DollsGame };

// What somebody does where he is. It ends when he leaves the place, be it by going offline.
struct Doing {
  Event takesPart = Event::None;
  int motion = 0;  // the set of default actions: 0 walking, 1 swimming, 2 flying
  int pose = -1;   // in place of standing, for people of the places
  struct Sitting {
    int chair = -1, seat = 0, angle = 0;
    engine::Vec2 position{0};
    int32_t object = -1;
  } sitting;
  int loop = -1;  // the action that goes on until something else is done
  struct Together {
    int32_t partner = -1;
    int action = 0;        // which goes on as long as neither does something else
    bool isFirst = false;  // of the two
    bool leads = false;    // carries the other one along
  } together;
  int64_t ownMasterUntil = 0;  // milliseconds: no stranger draws him into something before
  struct Meal {
    enum Step { None, Ordered, Called, Eats, Helps } step = None;  // called: the seller asks where he sits
    int64_t until = 0;                                             // milliseconds: then it goes on by itself
    bool isHelped = false;                                         // another player brings it
  } meal;
  struct Riding {
    int32_t owner = -1;  // of the car; -1: on foot
    int seat = 0;
  } riding;
  struct Car {
    int16_t part = 0;  // which of his
    engine::Vec3 position{0};
    int angle = 0;
    bool isThere() const { return part != 0; }
  } car;                       // his own, on the road: with him, or where he has left it
  bool isKnownToHelp = false;  // the owner of that yard has heard of it
  bool comesAgain = false;     // while he leaves: into the same place
};

// A character and whom it belongs to.
struct Player : Doing {
  // --- Kept between runs. After a change: world.changed(player)
  int32_t id = 0;
  std::string device;                     // logs in without a name
  std::string account, passwordHash;      // and with one, from any device
  std::vector<std::string> knownDevices;  // that have done so, the last one last
  std::string name;                       // empty until the character has been created
  Text called;                            // people of the places have a name in each language
  int gender = 0;
  std::vector<int16_t> parts;  // worn
  int32_t coins = 50'000, gems = 200, lockedGems = 100;
  int danceLevel = 1, dancePercent = 0, homeLevel = 1, homePercent = 0;
  std::string intro;
  int status = -1, title = -1;
  std::vector<int32_t> friends;
  mutable std::vector<std::unique_ptr<KeptPart>> kept;  // of features, see Kept.h
  Changes* changes = nullptr;                           // none for residents, who aren't kept

  // --- While online
  Peer* peer = nullptr;
  Place place;
  bool hasArrived = false;  // anywhere: what he said before was meant for the last line
  engine::Vec3 position{0};
  int angle = 0;
  int touchValue = 0;      // which its requests are to carry
  int32_t yard = 0;        // whose he was in last
  std::vector<int> plots;  // of that, by the numbers that his client gives them
  // Milliseconds: until then others have heard enough of him, and seen him come in.
  int64_t calmFrom = 0, comesFrom = 0;

  // Or not far from there: he may be on his way. Everywhere, as long as nobody knows where he is.
  bool isNear(engine::Vec3 place) const;
  Text shownName() const { return called.empty() ? Text::plain(name) : called; }
  // There, for whatever others want of him: a phone that sleeps or has lost the network isn't, although its
  // line is still open. Such a one still stands in his place and is told everything.
  bool online() const;
  // Whoever never gets a name is forgotten; a registered account gets its character later.
  bool isKept() const { return !name.empty() || !account.empty(); }
  void send(const Reply& reply) const;
};

}  // namespace server
