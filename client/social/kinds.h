#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::GET_QUEST`.
namespace questKinds {
enum : int8_t { All = 0, Detail = 1, Change = 2, Reset = 4, TouchValue = 10, Nothing = 11 };
}

// Of `Cmd_Message::THANH_TUU`.
namespace achievementKinds {
enum : int8_t { All = 0, Reward = 1 };
}

// Of `Cmd_Message::MIREL_PROFILE`.
namespace pictureKinds {
enum : int8_t { Picture = 0, Taken = 1, Reported = 2 };
}

// Of `Cmd_Message::REQUEST_CLAN`.
namespace clanKinds {
enum : int8_t {
  Found = 0,
  Details = 1,
  Ranking = 2,
  Manage = 3,
  Give = 4,
  Join = 5,
  Leave = 6,
  Line = 7,
  Badge = 8,
  Dissolve = 9
};
}

// Of `Cmd_Message::REQUEST_TOP_INFO`; others are the numbers of the lists in `Lists`.
namespace bestKinds {
enum : int8_t { Lists = 0 };
}

// Of `Cmd_Message::HEALTH_PROFILE`.
namespace moodKinds {
enum : int8_t { Bars = 1 };
}
