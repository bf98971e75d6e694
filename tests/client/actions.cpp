/*
 * Plays actions on two characters and checks how they begin, end and give way to others. The
 * fixture registers a small table of actions and gives both characters a clip for each of them; a
 * test then requests an action, lets time pass with live() and reads the state of both sides.
 * Later tests act as the server instead: they feed in seat answers and lists of the player's
 * actions, and check that news about a character is held until its body exists. The durations are
 * chosen against clips of length 1, so changing that length shifts what the checks see.
 */
#include "client/characters/DelayedActions.h"
#include "client/characters/OwnActions.h"
#include "client/characters/whenThere.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shell/Moment.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/resources/Model.h"
#include "tests/client/People.h"

using engine::Vec3;

namespace {

constexpr int16_t kClap = 101, kHug = 121, kDance = 123, kCarry = 124, kKiss = 125, kSmile = 131;

struct Actions : People {
  Actions() {
    action(1, ActionInfo::Type_Move_Stand, "stand", true);
    action(2, ActionInfo::Type_Move_Stand, "walk", true);
    action(Base::SIT, ActionInfo::Type_TT_Item, "sit", true);
    action(kClap, ActionInfo::Type_Anim, "clap", false);
    action(kHug, ActionInfo::Type_TT_Stand, "hug", false);
    action(kDance, ActionInfo::Type_TT_Stand, "dance", true);
    action(kCarry, ActionInfo::Type_Follow, "carry", true).actionSpeed = 0.3f;
    action(kKiss, ActionInfo::Type_TT_Ghe1, "kiss", false);
    // Both need the clips, because an action whose clip is missing does not begin.
    for (Mirel* each : {own.get(), &other}) learn(*each);
  }

  // Static, so that a test can also teach a character it makes itself. The looping names here are
  // the ones registered with true above; dance and carry have to loop, since the tests expect them
  // to last until something else ends them.
  static void learn(Mirel& who) {
    for (const char* loop : {"stand", "walk", "sit", "dance", "carry"}) addClip(who, loop, 1, true);
    for (const char* once : {"clap", "hug", "kiss"}) addClip(who, once, 1, false);
  }
  // Runs until the engine's clock has passed the end, and updates the characters just on frames
  // where a step is due, so frames and updates need not be equal in number. A third character is
  // not updated here; its test has to do that.
  void live(float seconds) {
    for (const double end = engine::loop().seconds() + seconds; engine::loop().seconds() < end;) {
      frames(1);
      if (!engine::loop().stepDue()) continue;
      own->update();
      other.update();
    }
  }
};

TEST_F(Actions, playOnceAndThenItStands) {
  own->SetNextAction(kClap, 90);
  live(0.4f);
  EXPECT_EQ(own->action, kClap) << "once it has turned";
  EXPECT_EQ(own->GetAngle(), 90);
  live(0.5f);
  // This comes about 0.9 s after the first request. The 1.5 s that follow outlast a whole clip, so
  // a repeated action has to end in standing too.
  own->SetNextAction(kClap, -1);  // again, before the end
  live(1.5f);
  EXPECT_EQ(own->action, own->standAction);
  EXPECT_EQ(own->clips.animPlaying, "stand");

  own->SetNextAction(kDance, -1);
  live(3);
  EXPECT_EQ(own->action, kDance) << "a loop has no end";
  // Walking breaks the loop, and two seconds are enough to arrive, hence standAction and not
  // moveAction at the end.
  own->SetMoveTo({0, 0, 20}, -1, false);
  live(2);
  EXPECT_EQ(own->action, own->standAction);
}

TEST_F(Actions, waitForTheirClips) {
  // Registered without a clip. The request has to stay pending, since the action begins later
  // without a second SetNextAction.
  action(200, ActionInfo::Type_Anim, "late", false);
  own->SetNextAction(200, -1);
  live(0.2f);
  EXPECT_EQ(own->action, own->standAction);
  addClip(*own, "late", 1, false);
  live(0.2f);
  EXPECT_EQ(own->action, 200);
}

TEST_F(Actions, ofTwoBeginWhenBothStandThere) {
  other.setPosition({60, 0, 0});
  other.gender = Base::BOY;
  // The partner stands at x 60 and is to look towards 270, so own walks to about x 50 and turns
  // the opposite way, to 90. After half a second it is still walking, and neither may have begun.
  own->SetActionWith(kHug, other, Vec3(0), 270);
  live(0.5f);
  EXPECT_EQ(other.action, other.standAction);
  EXPECT_NE(own->action, kHug);
  live(2);
  EXPECT_EQ(own->action, kHug);
  EXPECT_EQ(other.action, kHug);
  EXPECT_NEAR(own->GetPosition().x, 50, 1);
  EXPECT_EQ(own->GetAngle(), 90) << "they look at each other";
  EXPECT_EQ(own->IDInteract, other.ID);
  live(1.5f);
  // Both sides have to let go of each other when the clip ends, not just the one that asked.
  for (Mirel* each : {own.get(), &other}) {
    EXPECT_EQ(each->action, each->standAction) << each->name;
    EXPECT_FALSE(each->toPlayer || each->isWaitAction) << each->name;
  }
}

TEST_F(Actions, ofTwoEndWhenOneIsGone) {
  {
    // Lives in this inner block, so it is destroyed while own is still on its way to it. Own must
    // give up the hug, and the clap afterwards shows that it is not stuck waiting.
    Mirel third(9, "Hoa");
    addModel(third);
    learn(third);
    third.setPosition({60, 0, 0});
    own->SetActionWith(kHug, third, Vec3(0), 270);
    live(0.5f);
  }
  live(3);
  EXPECT_EQ(own->action, own->standAction);
  own->SetNextAction(kClap, -1);
  live(0.3f);
  EXPECT_EQ(own->action, kClap);
}

TEST_F(Actions, ofTwoLeaveTheOtherFree) {
  for (const int16_t act : {kDance, kCarry})
    for (const bool leads : {true, false}) {
      // The same own goes through all four combinations, so its action and place are put back
      // first.
      own->resetAction();
      own->setPosition(Vec3(0));
      own->gender = leads ? Base::BOY : Base::GIRL;
      Mirel third(9, "Hoa");
      third.gender = leads ? Base::GIRL : Base::BOY;
      addModel(third);
      learn(third);
      own->SetActionWith(act, third, Vec3(0), 270);
      // live() does not know the third character, so time runs in a hundred slices of 0.02 s,
      // about two seconds, with an update of the third after each.
      for (int k = 0; k < 100; ++k) live(0.02f), third.update();
      ASSERT_EQ(own->action, act);
      // A follower's object hangs below its leader's. When the partner led, own's object has to be
      // taken out before the partner's goes, or it would vanish with it; that is why gameObj is
      // checked below.
      third.removePlayer();
      live(2);
      EXPECT_EQ(own->action, own->standAction) << act << leads;
      EXPECT_TRUE(own->gameObj);
      EXPECT_FALSE(own->toPlayer || own->parent || own->child || own->isPlayer2);
      EXPECT_EQ(own->actionFollow, -1);
      EXPECT_EQ(own->actionSpeed, 0);
    }
}

TEST_F(Actions, ofTwoThatWalkOnAreLedByTheBoy) {
  own->gender = Base::GIRL;
  other.gender = Base::BOY;
  // Own asks, yet the boy leads: own becomes the child and takes no speed of its own here, while
  // the 0.3 from the action table lands on other.
  own->SetActionWith(kCarry, other, Vec3(0), 0);
  live(1.5f);
  EXPECT_EQ(own->parent.get(), &other);
  EXPECT_EQ(own->gameObj->parent(), other.gameObj.get());
  EXPECT_EQ(other.actionSpeed, 0.3f);
  other.SetMoveTo({0, 0, 30}, -1, false);
  // The leader changes to its walking action on the way and takes up the carrying again on
  // arrival, with the follower still near it.
  live(0.3f);
  EXPECT_EQ(other.action, other.moveAction);
  live(2);
  EXPECT_EQ(other.action, kCarry);
  EXPECT_NEAR(own->GetPosition().z, other.GetPosition().z, Mirel::disInteract + 1);
}

TEST_F(Actions, haveTheirPlacesByWhoTheyAre) {
  const struct {
    int8_t own, other;
    float ownZ, otherZ;
    int ownAngle;
  } cases[] = {{Base::BOY, Base::GIRL, 0, 0, 180},
               {Base::GIRL, Base::GIRL, 20, -10, 180},
               {Base::BOY, Base::BOY, 10, 0, 0}};
  // In each case own begins at z 10 and other at 0, both turned to 180. Two girls, for example,
  // are moved apart to 20 and -10, while two boys keep their places and own turns round to 0.
  for (const auto& each : cases) {
    own->gender = each.own;
    other.gender = each.other;
    own->setPosition({0, 0, 10});
    own->setAngle(180);
    other.setPosition(Vec3(0));
    other.setAngle(each.own == each.other ? 180 : 180);
    own->toPlayer = other;
    own->nextAction = kKiss;
    // Called directly with the partner and action already set, so that nobody walks and the places
    // can be read at once.
    own->DoNextAction();
    EXPECT_NEAR(own->GetPosition().z, each.ownZ, 0.01f);
    EXPECT_NEAR(other.GetPosition().z, each.otherZ, 0.01f);
    // The remainder folds the difference into -180 to 180, so 360 against 0 counts as equal.
    EXPECT_NEAR(std::remainder(float(own->GetAngle() - each.ownAngle), 360.f), 0, 1);
    own->CancelAction();
    // Forgets the remembered angle and places, so that the next case does not start from this
    // one's.
    own->lastAngle = -1;
    own->lastPosition = other.lastPosition = Vec3(0);
    own->toPlayer = nullptr;
  }
}

TEST_F(Actions, onASeat) {
  own->SetActionItem(bench, 0, "chair");
  EXPECT_EQ(sent(), (std::vector<std::string>{"59 00 03 00 00 00 00 00 00 00 14 FF FF FF FF FF FF FF FF 00 "
                                              "00 00 00 00"}));
  // Plays the server's answer: thing 3, seat 0, looking towards 180.
  own->OnActionItem(3, 0, 180);
  EXPECT_TRUE(bench.taken[0]);
  live(3);
  EXPECT_EQ(own->action, Base::SIT);
  EXPECT_TRUE(own->isSitOnSomeThing());
  EXPECT_EQ(own->GetAngle(), 180);
  EXPECT_EQ(own->GetPosition(), Vec3(0, 0, 10));
  // An action on a seat must not give the seat up, and when it ends the character goes back to
  // sitting instead of standing.
  own->SetNextAction(kClap, -1);
  live(0.4f);
  EXPECT_EQ(own->action, kClap);
  EXPECT_TRUE(own->isSitOnSomeThing());
  live(1.5f);
  EXPECT_EQ(own->action, Base::SIT) << "it sits on";
  // An id of -1 means leaving. The seat is free and the character stands beside it at once,
  // without any time passing.
  own->OnActionItem(-1, 0, 0);
  EXPECT_FALSE(bench.taken[0]);
  EXPECT_EQ(own->action, own->standAction);
  EXPECT_EQ(own->GetPosition(), bench.getPosJoin(0));

  cellAtFirstSeat = 5;  // a wall
  own->OnActionItem(3, 0, 180);
  EXPECT_EQ(own->walk.wayPoints().back().x, 16) << "it goes round by the next place";
}

TEST_F(Actions, thatThePlayerOwns) {
  auto& mine = OwnActions::gI();
  // Writes the list as id:count. Actions 300, 301 and 303 show -99, which stands for no limit.
  const auto offered = [&] {
    std::string text;
    for (const auto& each : mine.getListMyAction())
      text += std::to_string(each.IDAction) + ':' + std::to_string(each.count) + ' ';
    return text;
  };
  // A pattern is an operation, then for 01 to 03 a number of entries, each an id and a count: 0065
  // 0005 is five of action 101.
  const auto list = [&](const char* pattern) {
    Message message(Cmd_Message::MY_ACTION_INFO, bytesOf(pattern));
    GlobalMessageHandler::gI().onMessage(message);
    return offered();
  };
  action(300, ActionInfo::Type_Anim, "a", false).moneyType = 2;
  action(301, ActionInfo::Type_Anim_Swim, "a", false).moneyType = 2;
  action(302, ActionInfo::Type_Anim_SV, "a", false).moneyType = 2;
  action(303, ActionInfo::Type_Action_Gift, "a", false);
  EXPECT_EQ(list("01 0002 0065 0005 7000 0001"), "101:5 300:-99 303:-99 ") << "an unknown one is left out";
  // Counts add up, 5 + 2 = 7, and a newly gained action goes to the front.
  EXPECT_EQ(list("03 0002 0079 0003 0065 0002"), "121:3 101:7 300:-99 303:-99 ");
  EXPECT_EQ(list("03 0001 012C 0005"), "121:3 101:7 300:-99 303:-99 ") << "more than without end";
  // Taking one from an endless action changes nothing, 7 - 2 leaves 5, and 121 disappears when its
  // 3 are used up.
  EXPECT_EQ(list("02 0003 012C 0001 0065 0002 0079 0003"), "101:5 300:-99 303:-99 ");
  // FF9D is -99 as a signed 16-bit number, and this does take the endless action away.
  EXPECT_EQ(list("02 0001 012C FF9D"), "101:5 303:-99 ");
  EXPECT_EQ(list("01 0000"), "101:5 303:-99 ");
  own->defaultActionType = Base::TYPE_SWIM;
  EXPECT_EQ(offered(), "101:5 301:-99 303:-99 ");
  // Clears the counted 101 and also the earlier removal of 300, which is offered again once the
  // character is back on land.
  EXPECT_EQ(list("04"), "301:-99 303:-99 ");
  own->defaultActionType = Base::TYPE_WALK;
  EXPECT_EQ(offered(), "300:-99 303:-99 ") << "back on land";
}

TEST_F(Actions, areHeldWhileBodiesAreBuilt) {
  using enum DelayedActions::Kind;
  auto& held = DelayedActions::gI();
  std::string seen;
  const auto add = [&](DelayedActions::Kind kind, int32_t id, char what) {
    held.add(kind, id, [&seen, what] { seen += what; });
  };
  const auto wait = [&](int steps) {
    while (steps-- > 0) held.updateActionDelay();
  };
  EXPECT_FALSE(held.shouldAddActionDelay(false));
  held.startActionDelay();
  EXPECT_TRUE(held.shouldAddActionDelay(false));
  EXPECT_FALSE(held.shouldAddActionDelay(true));
  add(Feeling, 1, 'a');
  add(Feeling, 2, 'b');
  add(Seat, 1, 'c');
  // Same kind and id as 'a', so it replaces that one and moves to the end; the same id under Seat
  // is a separate entry. Hence "bcde".
  add(Feeling, 1, 'd');
  // An entry that throws must not keep the later ones from running.
  held.add(SetInteract, 3, [] { throw std::runtime_error("it has left"); });
  add(Interact, 3, 'e');
  // The hold lasts about 150 steps: nothing runs after 149, and three more are enough for the
  // whole queue.
  wait(149);
  EXPECT_EQ(seen, "");
  wait(3);
  EXPECT_EQ(seen, "bcde");
  EXPECT_FALSE(held.isStartActionDelay());

  held.startActionDelay();
  add(Feeling, 1, 'f');
  held.clearActionDelay();
  wait(200);
  EXPECT_EQ(seen, "bcde");

  // While this character's body is still on its way, even 400 steps release nothing. The entry for
  // 5 is dropped when that player goes, so just 'g' is left.
  coming = 4;  // in a full room that takes longer
  held.startActionDelay();
  add(Feeling, 4, 'g');
  add(Feeling, 5, 'h');
  reach(Moment::PlayerGone, 5);
  wait(400);
  EXPECT_EQ(seen, "bcde");
  coming = 0;
  wait(1);
  EXPECT_EQ(seen, "bcdeg");
}

TEST_F(Actions, newsWaitForTheBody) {
  std::string seen;
  // Appends the name and a letter, so the result shows who was told what and in which order.
  const auto tell = [&seen](int32_t id, char what) {
    whenThere(id, [&seen, what](Mirel& who) { seen += who.name + what + ' '; });
  };
  Mirel late(9, "Hoa");
  tell(other.ID, 'a');
  tell(late.ID, 'b');  // nobody knows her
  // From here on she is expected, so 'c' and 'd' are kept and run in order once she is there. 'b'
  // came too early and is lost.
  coming = late.ID;
  tell(late.ID, 'c');
  tell(late.ID, 'd');
  EXPECT_EQ(seen, "Nama ");
  isThere(late);
  EXPECT_EQ(seen, "Nama Hoac Hoad ");
  tell(late.ID, 'e');
  // Leaving throws away what was waiting, so 'e' does not reach her even when she appears again.
  reach(Moment::PlayerGone, late.ID);
  isThere(late);
  EXPECT_EQ(seen, "Nama Hoac Hoad ");
}

}  // namespace
