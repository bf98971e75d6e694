#include "client/social/FriendList.h"

#include "client/base/myReader.h"
#include "client/net/ParkMessageHandler.h"
#include "client/shell/Moment.h"

static const At restart(Moment::RestartInfo, [] { FriendList::gI().friendList.clear(); });

namespace {

struct Friends {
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
  void apply() { FriendList::gI().friendList = std::move(all); }
  std::vector<Friend> all;
};

const ParkMessageHandler::Rows rows{{Cmd_Message::REQUEST_FRIENDLIST, reads<Friends>}};

}  // namespace
