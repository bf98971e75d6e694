/*
 * Keeps the list of friends in step with the server and handles requests for friendship. The rows
 * at the end tie three messages to small structs, whose constructors read the fields and whose
 * apply() acts on them. A new list replaces the old one whole, then the pictures, the bubbles and
 * FriendsView follow it. An accepted request leads to asking for the list again, not to adding the
 * friend here.
 */
#include "client/social/FriendList.h"

#include <algorithm>
#include <utility>

#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/net/Cmd_Message.h"
#include "client/net/ParkMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/people/MenuChar.h"
#include "client/people/SubMenuChar.h"
#include "client/shell/Moment.h"
#include "client/social/FriendsView.h"
#include "client/social/ProfileImageManager.h"
#include "client/social/questions.h"
#include "client/texts/social.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Load.h"

static const At restart(Moment::RestartInfo, [] { FriendList::gI().friendList.clear(); });

bool FriendList::checkFriend(int32_t id) const { return std::ranges::count(friendList, id, &Friend::id) > 0; }

// The last function offers the entry only for a player in focus who isn't a friend yet.
static const MenuChar::Entries entry{
    {0, "hd/menuIcon/ic_00", [](Mirel& who) { askForFriendship(who.ID); },
     [] { return !FriendList::gI().checkFriend(Load::gI().focusPlayer->ID); }}};

namespace {

struct Friends {
  // The fields must be read in the order they were sent. A count of zero or less gives an empty
  // list.
  explicit Friends(myReader& in) {
    for (int left = in.ReadShort(); left > 0; --left) {
      Friend& each = all.emplace_back();
      each.id = in.ReadInt();
      each.name = in.ReadUTF();
      each.sex = in.ReadSByte();
      each.isOnline = in.ReadBool();
      each.status = in.ReadShort();
    }
  }
  // The new list is in place before the old one is walked, so checkFriend() tests against the new:
  // going from 1, 2 to 2, 3 forgets the picture of 1 alone.
  void apply() {
    const std::vector<Friend> before = std::exchange(FriendList::gI().friendList, std::move(all));
    for (const Friend& each : before)
      if (!FriendList::gI().checkFriend(each.id)) ProfileImageManager::gI().forget(each.id);
    // Whoever is a friend by now needs no bubble with a request, so it is taken away.
    for (const Friend& each : FriendList::gI().friendList) {
      ProfileImageManager::gI().genders[each.id] = each.sex;
      if (SubMenuChar* const bubble = SubMenuChar::find(each.id))
        bubble->removeElementMenu(SubMenuChar::TYPE_ADD_FRIEND, -1, false);
    }
    FriendsView::gI().onNewList();
  }
  std::vector<Friend> all;
};

struct Agreed {
  explicit Agreed(myReader& in) {
    // This number isn't used, but must be read to reach the name behind it.
    in.ReadInt();
    name = in.ReadUTF();
  }
  void apply() const {
    InfoPopup::gI().tellOfOther(name + MyTT::dongyketbanvoiban);
    ParkService::gI().requestFriendList();
  }
  std::string name;
};

// From somebody in sight it is a bubble over the head, otherwise a question.
struct Asked {
  // Members are initialised in the order of their declaration, so player has to stay declared
  // before name for the id to be read first.
  explicit Asked(myReader& in) : player(in.ReadInt()), name(in.ReadUTF()) {}
  void apply() const {
    const Mirel* const asker = SubMenuChar::whoIsSeen(player);
    if (!asker) return startRequestAddFriend(player, name);
    // A request that names the own player is dropped.
    if (!asker->isOwn()) SubMenuChar::of(*asker).addElementMenu(SubMenuChar::TYPE_ADD_FRIEND, 0, player);
  }
  int32_t player;
  std::string name;
};

const ParkMessageHandler::Rows rows{{Cmd_Message::REQUEST_FRIENDLIST, reads<Friends>},
                                    {Cmd_Message::ADD_FRIEND, reads<Agreed>},
                                    {Cmd_Message::MIREL_REQUEST_ADD_FRIEND, reads<Asked>}};

}  // namespace
