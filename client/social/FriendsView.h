#pragma once
#include <string>
#include <vector>

#include "client/social/FriendList.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class InputField;
class RecycledList;
}  // namespace engine

// The tab of the own profile with the player's friends.
class FriendsView {
 public:
  static FriendsView& gI() { return engine::single<FriendsView>(); }

  void show();  // with the list as it is known now
  void onNewList();
  void MakeListFriend();

 private:
  void bind();
  void fill(engine::Object& cell, const Friend& one);
  void DeleteFriend(const Friend& one);
  void editFriends();

  std::vector<Friend> shown_;
  int32_t selected_ = 0;    // the id of the one that was tapped last
  bool isEditing_ = false;  // friends can be deleted

 public:  // bound from the template
  engine::Ref<engine::RecycledList> list;
  engine::Ref<engine::InputField> input;
  MyButton btnSearch, btnInvite, btnEditFriend;  // the second one: home, whoever is chosen
};
