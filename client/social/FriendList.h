#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Singles.h"

struct Friend {
  int32_t id = 0;
  std::string name;
  int8_t sex = 0;
  bool isOnline = false;
  int16_t status = 0;
};

// The player's friends, as the server told them last.
class FriendList {
 public:
  static FriendList& gI() { return engine::single<FriendList>(); }
  std::vector<Friend> friendList;
  bool checkFriend(int32_t id) const;
};
