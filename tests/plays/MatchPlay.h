/*
 * Sets up and runs whole matches between the driven player, the bot that owns the room, and
 * further bots. A story usually goes through meet, perhaps join, then start, and at last
 * danceUntilTheEnd, which presses the keys for the player. The bots act by sending messages
 * directly, while the player goes through the screens.
 */
#pragma once
#include <list>

#include "client/dance/WaitingRoomScr.h"
#include "client/net/Cmd_Message.h"
#include "engine/animation/Animation.h"
#include "engine/device/Service.h"
#include "tests/plays/Dancing.h"

// What the stories of matches have in common: the player dances with a bot, and with others.
struct MatchPlay : Dancing {
  using Stage = DanceMatch::Phase;
  static constexpr int16_t kShortSong = 5, kLongSong = 3;
  static inline const std::string kBox = "/Canvas/PanelGeneral/WaitRoomScr/Bottom/BGMusicBox/";

  DanceScr& screen = DanceScr::gI();
  struct Guest : Bot {
    using Bot::Bot;
    DanceService dances{session};
  };
  // A list, because join hands out references that have to stay valid when more guests come.
  std::list<Guest> others;

  MatchPlay() {
    create("Lan");
    // Needs the created player. Guests get the same clothes, copied from Minh in join.
    minh.clothes = worn();
  }
  static std::vector<int16_t> worn() {
    std::vector<int16_t> parts;
    for (const auto& part : Mirel::own()->clothes.listPart) parts.push_back(part->idPart);
    return parts;
  }
  void enterMinh(int gender = Base::BOY) {
    minh.gender = gender;
    minh.enter(server->gamePort());
    minh.join(maps::kSquare);
  }
  // The player is a guest in a room of the bot.
  void meet(int style, int level, int mode, int16_t song = kShortSong) {
    // The room has to be open before the player looks for it, since goIn taps the first row of the
    // list.
    enterMinh(mode == Dance::MODE_COUPLE ? Base::GIRL : Base::BOY);
    open({song, style, level, mode});
    goIn();
    isInRoom();
    waitFor("the song", [song] {
      const auto& chosen = WaitingRoomScr::gI().musicSelected;
      return chosen && chosen->ID == song && chosen->isDownload();
    });
    expect("step 100");
  }
  void goIn() {
    goToRooms();
    tapRoom(0);
  }
  // Uses the number and board that open has stored, and an empty password, so the room must be
  // open and without one. With team -1 the guest stays in the team he was given.
  Guest& join(const char* name, int gender, int team = -1) {
    Guest& guest = others.emplace_back(name);
    guest.gender = gender;
    guest.clothes = minh.clothes;
    guest.enter(server->gamePort());
    guest.park.doJoindDanceRoom(number, board, "", {});
    guest.wait(Cmd_Message::ME_JOIN_PARK);
    if (team != -1) guest.dances.changeStatusDance(true, team);
    guest.dances.doReady(true);
    guest.wait(Cmd_Message::READY_DANCE);  // the server has heard it before anybody starts
    return guest;
  }
  void getReady() {
    expect("tap " + kBox + "BtnPlay");
    hearReady();
  }
  void agree() {
    getReady();
    minhs.doStart();
    minh.wait(Cmd_Message::START_DANCE);
    expect("wait 20 screen=DanceScr");
  }
  // The intro is awaited after all the bots have reported that they are loaded. A failed ASSERT
  // leaves only this method, and the story calling it goes on.
  void start(Stage until = Stage::Playing) {
    agree();
    minhs.doLoaded(1);
    for (Guest& each : others) each.dances.doLoaded(1);
    waitFor("the intro", [this] { return isIn(Stage::Intro); });
    EXPECT_TRUE(screen.BoxmusicIntro);
    ASSERT_TRUE(runUntil([&] { return isIn(until); }));
  }
  bool isIn(Stage phase) const { return screen.match && screen.match->phase == phase; }
  // There must be a step with keys at or after from. With key counts 0, 0, 4, 0, 6 it gives 2,
  // from 3 it gives 4, and lastWithKeys gives 4 as well.
  int nextWithKeys(int from = 0) const {
    while (screen.match->map.listAni[size_t(from)].numberOfKey == 0) ++from;
    return from;
  }
  int lastWithKeys() const {
    int last = 0;
    for (int i = 0; i < screen.match->map.count(); ++i)
      if (screen.match->map.listAni[size_t(i)].numberOfKey > 0) last = i;
    return last;
  }
  void letOthersFinish() {
    minhs.doState(Dance::MISS, 200, {});  // they have done all that they ever will
    for (Guest& each : others) each.dances.doState(Dance::MISS, 200, {});
  }
  bool plays(int32_t dancer, const char* clip) const {
    const Mirel* const who = screen.match ? screen.match->getMirelDance(dancer) : nullptr;
    return who && who->clips.GetAnimation() && who->clips.GetAnimation()->isPlaying(clip);
  }

  // True when it was so at some time of the match.
  bool danceUntilTheEnd(const std::function<bool()>& seen) {
    bool wasSeen = false;
    // The condition is asked before each frame, which makes it the place to press keys too. The
    // match is over when the screen has let go of it.
    EXPECT_TRUE(runUntil(
        [&] {
          press();
          // Once true it stays true. seen is asked only while there is a match, so it may use
          // screen.match freely.
          wasSeen = (screen.match && seen()) || wasSeen;
          return !screen.match;
        },
        20'000));
    return wasSeen;
  }
};
