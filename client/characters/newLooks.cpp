// What the server tells about other looks of characters that are there.
#include <array>
#include <tuple>

#include "client/characters/Mirel.h"
#include "client/characters/WornPart.h"
#include "client/characters/kinds.h"
#include "client/characters/whenThere.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"

namespace {

struct NewClothes {
  explicit NewClothes(myReader& in) : player(in.ReadInt()) {
    const int count = in.ReadShort();
    for (int k = 0; k < count; ++k) parts.push_back(in.ReadShort());
    // A message may end after the parts; then slot, upgrades and car keep their defaults.
    if (count < 1 || !in.available()) return;
    in.ReadSByte();
    slot = in.ReadShort();
    for (int k = 0; k < count && in.available(); ++k) upgraded.push_back(WornPart::read(in));
    if (in.available()) car = CarInfo::read(in);
  }

  void apply() const {
    // An empty list changes nothing, so nobody is undressed by it. The lambda holds a copy of the
    // whole message and does not depend on this object.
    if (!parts.empty()) whenThere(player, [news = *this](Mirel& who) { news.dress(who); });
  }
  void dress(Mirel& mirel) const {
    // Comes before the upgrades, because refresh looks up each part by its id among the clothes
    // that are worn.
    mirel.clothes.SetListPart(parts);
    mirel.SetInfoCar(car);
    // Shows the new piece off only from plain standing, so that no other action is interrupted.
    if (slot > 0 && mirel.action == mirel.standAction && !mirel.isWaitAction)
      mirel.playActionLookClothes(slot);
    for (const WornPart& each : upgraded) each.refresh(mirel);
  }

  int32_t player;
  std::vector<int16_t> parts;
  int16_t slot = 0;  // to look at; 0: none
  std::vector<WornPart> upgraded;
  CarInfo car;
};

// What stands at the name.
struct Badges {
  explicit Badges(myReader& in) : player(in.ReadInt()) {
    const int8_t count = in.ReadSByte();
    // Takes four images at most. With a count of 2, clan and rank are set while ring and vip stay
    // -1, which replaces what the character had there.
    for (int k = 0; k < count && k < int(images.size()); ++k) images[size_t(k)] = in.ReadShort();
  }
  void apply() const {
    whenThere(player, [images = images](Mirel& mirel) {
      std::tie(mirel.idImgClan, mirel.idImgRank, mirel.idImgRing, mirel.idImgVip) =
          std::tie(images[0], images[1], images[2], images[3]);
      // Has to follow the assignment above, as it takes no ids itself.
      mirel.tag.loadNameImg();
    });
  }
  int32_t player;
  std::array<int16_t, 4> images{-1, -1, -1, -1};
};

struct Colors {
  explicit Colors(myReader& in) : player(in.ReadInt()), name(in.ReadInt()), chat(in.ReadInt()) {}
  void apply() const {
    whenThere(player, [news = *this](Mirel& mirel) {
      mirel.tag.setNameColor(news.name);
      mirel.chatColor = news.chat;
    });
  }
  // Members are initialized in the order of this line, which is therefore the order of reading:
  // player, name, chat.
  int32_t player, name, chat;
};

// What people of the server's say by themselves.
struct AutoChat {
  struct Speaker {
    int32_t player;
    std::vector<std::string> lines;
    int32_t timeChat, timeWaitChat;  // milliseconds
  };
  explicit AutoChat(myReader& in) {
    for (int left = in.ReadShort(); left > 0; --left) {
      // The reference stays valid for the whole round, since the next speaker is added only after
      // this one is complete.
      Speaker& speaker = speakers.emplace_back(Speaker{in.ReadInt(), {}, 0, 0});
      // Unsigned, so that up to 255 lines can be told; 200 would otherwise be read as -56 and skip
      // them.
      for (int lines = uint8_t(in.ReadByte()); lines > 0; --lines) speaker.lines.push_back(in.ReadUTF());
      speaker.timeChat = in.ReadInt();
      speaker.timeWaitChat = in.ReadInt();
    }
  }
  void apply() const {
    for (const Speaker& each : speakers)
      whenThere(each.player, [each](Mirel& mirel) {
        // The tag counts in whole seconds and the rest is cut off: 5500 becomes 5, and less than
        // 1000 becomes 0.
        mirel.tag.setAutoChat(each.lines, each.timeChat / 1000, each.timeWaitChat / 1000);
      });
  }
  std::vector<Speaker> speakers;
};

// Badges and Colors share a command and are told apart by their kind, so their constructors begin
// with the player.
const GlobalMessageHandler::Rows rows{{Cmd_Message::AUTO_CHAT, reads<AutoChat>},
                                      {Cmd_Message::CHANGE_CLOTH_MIREL, reads<NewClothes>},
                                      {Cmd_Message::UPDATE_ALL_IMG_PLAYER, lookKinds::Badges, reads<Badges>},
                                      {Cmd_Message::UPDATE_ALL_IMG_PLAYER, lookKinds::Colors, reads<Colors>}};

}  // namespace
