// What the server tells of the idols in the hall.
#include "client/base/myReader.h"
#include "client/chat/ChatTextField.h"
#include "client/chat/PublicChat.h"
#include "client/idols/TopIdolManager.h"
#include "client/idols/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"

using namespace engine;

namespace {

struct Ranking {
  explicit Ranking(myReader& in) {
    for (int left = in.ReadByte(); left > 0; --left) idols.push_back(in.ReadInt());
    title = in.ReadUTF();
    for (int left = in.ReadByte(); left > 0; --left) {
      TopGiftInfo& entry = entries.emplace_back();
      entry.IDuser = in.ReadInt();
      entry.Name = in.ReadUTF();
      entry.score = in.ReadInt();
    }
  }
  void apply() {
    TopIdolManager& hall = TopIdolManager::gI();
    hall.listIdol = std::move(idols);
    hall.listTopGift = std::move(entries);
    hall.nameTop = std::move(title);
  }
  std::vector<int32_t> idols;
  std::string title;
  std::vector<TopGiftInfo> entries;
};

void readPlayer(myReader& in, ActionGiftInfo& to) {
  to.IDuser = in.ReadInt();
  to.name = in.ReadUTF();
  to.gender = in.ReadSByte();
  to.typeMove = in.ReadSByte();
  to.listPart.resize(in.ReadByte());
  for (int16_t& part : to.listPart) part = in.ReadShort();
  PlayerRecord& look = to.look;
  for (int16_t* each : {&look.idClan, &look.idImgClan, &look.idImgRank, &look.idImgRing, &look.idImgVip})
    *each = in.ReadShort();
  look.nameColor = in.ReadInt();
  look.chatColor = in.ReadInt();
}

void readWay(myReader& in, ActionGiftInfo& to) {
  for (Vec3* each : {&to.posStart, &to.posAction, &to.posEnd}) *each = in.ReadShort3();
}

struct Present {
  explicit Present(myReader& in) {
    action.IDidol = in.ReadInt();
    action.action = in.ReadShort();
    action.Item = in.ReadShort();
    action.angleAction = in.ReadShort();
    readWay(in, action);
    action.deleteWhenEnd = in.ReadBool();
    readPlayer(in, action);
    in.ReadSByte(), in.ReadShort();
  }
  void apply() { TopIdolManager::gI().addActionGift(std::move(action)); }
  ActionGiftInfo action;
};

struct NewIdol {
  explicit NewIdol(myReader& in) {
    action.type = ActionGiftInfo::Change;
    readPlayer(in, action);
    action.IDidol = in.ReadInt();
    readWay(in, action);
  }
  void apply() { TopIdolManager::gI().addActionGift(std::move(action)); }
  ActionGiftInfo action;
};

struct Line {
  explicit Line(myReader& in)
      : player(in.ReadInt()), name(in.ReadUTF()), badge(in.ReadShort()), text(in.ReadUTF()) {}
  void apply() const { PublicChat::onChatPublic(player, ChatTextField::convertForeign(text), name, badge); }
  int32_t player;
  std::string name;
  int16_t badge;
  std::string text;
};

struct OwnScore {
  explicit OwnScore(myReader& in) : score(in.ReadInt()), isShown(in.ReadBool()) {}
  void apply() const { TopIdolManager::gI().setMainCharInfo(score, isShown); }
  int32_t score;
  bool isShown;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::TOP_GIFT, idolKinds::Ranking, reads<Ranking>},
                                      {Cmd_Message::TOP_GIFT, idolKinds::Present, reads<Present>},
                                      {Cmd_Message::TOP_GIFT, idolKinds::Line, reads<Line>},
                                      {Cmd_Message::TOP_GIFT, idolKinds::Score, reads<OwnScore>},
                                      {Cmd_Message::TOP_GIFT, idolKinds::NewIdol, reads<NewIdol>}};

}  // namespace
