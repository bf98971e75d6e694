#pragma once
#include <vector>

#include "client/social/FriendList.h"
#include "client/ui/Popup.h"

namespace engine {
class RecycledList;
}

// A small list of players, one of whom is chosen.
class InfoTopPlayer : public Popup {
 public:
  static InfoTopPlayer& gI() { return engine::single<InfoTopPlayer>(); }
  InfoTopPlayer() { SetNewUI(); }

  void start(std::vector<Friend> players);
  int indexSelect = 0;

  void SetNewUI() override;
  void InitUI() override;

 private:
  std::vector<Friend> listPlayer_;

 public:  // bound from the template
  engine::Ref<engine::RecycledList> list;
};
