#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "server/World.h"
#include "server/dance/Meetings.h"

namespace server {

// Rooms where people wait until all who want to play together are ready: who plays in which team, and whom
// the host invites or sends away. Rooms to dance in and rooms to race in are such.
class WaitingRooms {
 public:
  std::string kickGuest(engine::Arguments& in);  // a line of the console: by name, as the host does

 protected:
  struct Kind {
    std::vector<int> rooms;  // of the world
    int teamMode;            // rooms of this mode have two teams
    int answersIn = Rows::kAnywhere;
    bool dividesAll = false;  // nobody has to choose a team
  };
  WaitingRooms(World& world, Kind kind);
  virtual ~WaitingRooms() = default;

  // The same for all of them, in rooms of their own if there are any.
  template <class Rooms>
  void on(int8_t command, void (Rooms::*answer)(Player&, Request&)) {
    world_.on(
        command, {},
        [this, answer](Player& player, Request& in) { (static_cast<Rooms*>(this)->*answer)(player, in); },
        kind_.answersIn);
  }
  Meeting* hosted(const Player& player);  // where he is, if he is its host
  std::string nameOf(int32_t id) const;
  static void tell(const Meeting& meeting, const Reply& reply);
  void tellWhoIsThere(Meeting& meeting);

  // --- The list. Whoever looks at it is in no place, and can be invited.
  std::vector<const Meeting*> listFor(Player& player, int room);
  void writeInList(Reply& reply, const Meeting& room, int style) const;
  Reply& writeRoom(Reply& reply, const Meeting& room) const;  // what all answers about a single room have
  void tellOpened(const Player& player, Reply reply, const Meeting& room) const;
  const Meeting* findAny(const Player& player, int room) const;  // but the one where he is; may be none
  // For whoever asks for any. None: he has read why, or is in one that he had tapped just before.
  const Meeting* findForQuickPlay(const Player& player, int room);
  std::map<int32_t, int> lobby_;                       // who looks at the list of which room
  virtual int listOf(int room) const { return room; }  // on which list its rooms are found

  // Who plays, whoever lacks something being left behind. None when the host has been told why not.
  std::optional<std::vector<int32_t>> agree(const Player& host, const Meeting& room) const;

  // The others wait as well, and read for what.
  static void refuseStart(const Player& host, const Meeting& room, const Text& why);

  Meeting& openForNobody(int room, int most);  // every fifth one has the password "secret"

  World& world_;
  Meetings meetings_;

 private:
  bool isDivided(const Meeting& meeting) const;  // whoever has no team is put into one
  void divide(Meeting& meeting) const;
  Text unevenTeams(const Meeting& room) const;  // why they can't play yet, or nothing
  void setReady(Player& player, Request& in);
  void setStatus(Player& player, Request& in);
  void listInvitable(Player& player, Request& in);
  void invite(Player& player, Request& in);
  void invite(const Player& host, int32_t id);
  void kick(Player& player, Request& in);
  bool kickBy(const Player& host, int32_t id);
  void offerToAskBack(const Player& host, int32_t guest);
  bool isInvitable(const Player& player, const Meeting& room) const;

  const Kind kind_;
  int32_t lastNobody_ = 0;
};

}  // namespace server
