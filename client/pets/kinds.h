#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::PET`.
namespace petKinds {
enum : int8_t {
  Settings = 0,
  All = 1,
  Replaced = 2,
  Condition = 3,
  NewLook = 5,
  Shown = 6,
  TakenOut = 7,
  Gone = 8,
  HasActed = 10,
  Act = 11,
  EndAct = 12,
  Move = 13,
  Follow = 14,
  FollowOther = 15,
  EndFollowing = 16,
  Call = 17,
  Food = 20,
  Buy = 21,
  WildOne = 30,
  Throw = 31,
  AllBabies = 51,
  BabyReplaced = 52,
  BabyDressed = 53
};
}

// Behind `petKinds::Buy`.
namespace petGoods {
enum : int8_t { Pet = 1, Thing = 2 };
}

// Of `Cmd_Message::PET_ARENA`.
namespace petRaceKinds {
enum : int8_t { Round = 1, Bet = 2, Race = 3, Best = 4 };
}
