#pragma once
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <vector>

#include "client/base/RowTable.h"
#include "client/ui/MyScreen.h"
#include "client/world/CameraPlayer.h"
#include "client/world/DynamicRecord.h"
#include "client/world/MapLoader.h"
#include "client/world/PlayerJoin.h"
#include "engine/core/Task.h"

// The screen of the world: current while the player walks through a park, a street or any other map with
// people in it. It knows the room, brings its map, shows what the others do, and leads on through the
// portals.
class GameScr : public MyScreen {
 public:
  static GameScr& gI() { return engine::single<GameScr>(); }
  GameScr();

  int32_t roomID = 0, boardID = 0;  // a board is one of the copies of a room
  engine::Vec3 posJoinQuickPl{0};   // where the server puts the own character
  engine::Vec3 posJoin{0};          // where it left for a shop or a room; zero: it did not
  void rememberDoor();              // it leaves for one, and will come back to here
  bool isExit = false;              // the player asked to leave for the map of all places
  bool isChangeArea = false;        // the next room is another part of the same place

  // --- Coming in
  struct Join {
    int32_t room = 0, board = 0;
    engine::Vec3 position{0};
    std::vector<PlayerJoin> players;
    std::vector<DynamicRecord> objects;
    int8_t typeMap = 0;  // 0 the world, 1 a room for dances, 2 a wedding
    MapLoader::Kind kind;
  };
  // What a room is: its map, and the screen that shows it. Features add rows in their own source files, for
  // one room, or for all of a kind by the first of them: maps::kFirstWedding.
  //
  //   static const GameScr::Rooms rooms{{maps::kFirstWaitingRoom, loadRoom, showRoom}};
  struct Row {
    int room;
    void (*load)(Join& join);
    void (*show)(const Join& join);
    int8_t typeMap = 0;
    When when = nullptr;
  };
  struct Rooms {
    Rooms(std::initializer_list<Row> rows);
  };
  void onJoin(Join join);
  void onRefused(const std::string& why);
  bool isComing(int32_t id) { return findComing(id) != nullptr; }  // its body is still to be built
  struct Other {
    int32_t id = 0;
    std::optional<engine::Vec3>
        place;  // where it stands or goes; none: it has not said yet where it comes in
  };
  std::vector<Other> others() const;
  void forgetComing();    // whoever is still to appear belongs to the place that is left
  void standWhereTold();  // the own character, on a map of the server
  void show() override;
  void showChangeArea();
  void showWorld() { isChangeArea ? showChangeArea() : show(); }

  // --- Going on
  void doJoin(const std::string& portal);
  void doJoinFadeOut(const std::string& portal);  // once the screen is black
  bool turnBack();                                // on the own way; false: there is none
  void exit();                                    // to the map of all places, when the server answers

  // --- What the server tells of the people
  void onAnyJoin(const PlayerJoin& player);
  void onPlayerLeave(int32_t idUser);
  void onMove(int32_t idUser, engine::Vec3 posTo, int DesAngle);
  void onAction(int32_t idUser, int16_t action, int16_t angle);
  // Seats of the server's things have other numbers on each client: `thing` says whose is meant. -1: none's.
  void onSetAction(int32_t idUser, int16_t chair, int16_t seat, int16_t angle, int32_t thing = -1);
  void onChangeLV(int32_t idUser, int8_t typeLV, int16_t action, const std::string& info);

  // --- While it is current
  void updateKey() override;
  void update() override;
  void commandAction(int index) override;
  void OnShow() override;
  bool goBack() override;

 private:
  void begin();
  void comeBack();
  void loadPlayerJoin(std::vector<PlayerJoin> players);
  engine::Task buildPlayers();
  PlayerJoin* findComing(int32_t id);

  std::vector<PlayerJoin> listPlayerJoin_;  // whose bodies are still to be built; the next one stands last
  int buildTask_ = 0;
  int32_t roomOfDoor_ = 0;                        // where posJoin lies
  std::optional<CameraPlayer::View> viewAtDoor_;  // none: another screen had the camera
};
