/*
 * Lets characters walk by calling update until isWaitMove is off, then checks where they stand,
 * what they do and what was sent to the server. SetMoveTo takes the goal, the angle to end in,
 * with -1 for none, and whether the legs are told to the server. What the world answers comes from
 * members of the fixture such as route, hasWay, map and bench, so these have to be set before the
 * call.
 */
#include "client/characters/ActionManager.h"
#include "client/data/GameData.h"
#include "tests/client/People.h"

using engine::Vec3;

namespace {

struct Walking : People {
  // Until it stands; the steps that it took.
  static int arrive(Mirel& who) {
    int steps = 0;
    // The limit makes a walk that never ends fail in the checks that follow instead of hanging the
    // test.
    for (; who.isWaitMove && steps < 5000; ++steps) who.update();
    return steps;
  }
};

TEST_F(Walking, tellsTheServerOfEachLegWhenItBegins) {
  own->SetMoveTo({0, 0, 100}, -1, true);
  own->update();
  // A message is its command in decimal and then its bytes in hex; 00 64 is the z of 100. sent()
  // also empties the list, which is why the next call sees only what came later.
  EXPECT_EQ(sent(), (std::vector<std::string>{"54 00 00 00 00 00 64 00 00 00"}));
  arrive(*own);
  EXPECT_EQ(sent(), (std::vector<std::string>{}));
  EXPECT_NEAR(own->GetPosition().z, 100, 1);
  EXPECT_EQ(own->action, own->standAction);

  // The route has two corners before the goal, so there are three legs and three messages.
  route = {{0, 0, 130}, {30, 0, 130}};
  own->SetMoveTo({30, 0, 100}, 270, true);
  arrive(*own);
  EXPECT_EQ(sent().size(), 3u);
  EXPECT_EQ(own->GetAngle(), 270) << "it turns at the end";

  own->SetMoveTo({0, 0, 0}, -1, false);
  arrive(*own);
  EXPECT_TRUE(sent().empty());
}

TEST_F(Walking, turnsFirstAndSlowsDownAtTheEnd) {
  own->SetMoveTo({0, 0, -100}, -1, false);  // behind its back
  own->update();
  own->update();
  EXPECT_NEAR(own->gameObj->euler().y, 12, 0.01f) << "6 degrees a step";
  // Two updates at full speed would cover 2 v; while it still turns it has covered a quarter of v.
  EXPECT_NEAR(own->GetPosition().z, -own->v / 4, 0.01f);
  // At full speed the way takes 100 / v steps. The half turn and the slow end have to cost more
  // than 10 steps, but fewer than 60.
  const int steps = arrive(*own);
  EXPECT_GT(steps, int(100 / own->v) + 10);
  EXPECT_LT(steps, int(100 / own->v) + 60);
  EXPECT_EQ(own->GetAngle(), 180);
}

TEST_F(Walking, staysWhereThereIsNoWayButForAFewSteps) {
  hasWay = false;
  own->SetMoveTo({0, 0, 100}, -1, true);
  EXPECT_FALSE(own->isWaitMove);
  // Without a way a goal 100 units off is refused at once, while one 19 units off is still walked
  // to.
  own->SetMoveTo({0, 0, 19}, -1, true);
  arrive(*own);
  EXPECT_NEAR(own->GetPosition().z, 19, 1);
}

TEST_F(Walking, keepsToTheGroundAndSwimsWhereThatIsWater) {
  // The second number of each entry is the standing action: 1 on land, 3 in the water.
  ActionManager::gI().listActionDefault = {{2, 1, 0.7f}, {4, 3, 0.5f}};
  // The box is 200 long around z 300, so the water begins at z 200: 250 lies in it and 100 on
  // land. Its height of 8 around y 0 puts the surface at 4.
  ground("water", {0, 0, 300}, {400, 8, 200});
  own->SetMoveTo({0, 0, 250}, -1, false);
  arrive(*own);
  EXPECT_EQ(sent(), (std::vector<std::string>{"-95 01"}));
  EXPECT_TRUE(own->isSwimming());
  EXPECT_EQ(own->action, 3) << "it floats";
  EXPECT_NEAR(own->GetPosition().y, 4, 0.01f);
  own->SetMoveTo({0, 0, 100}, -1, false);
  arrive(*own);
  EXPECT_EQ(sent(), (std::vector<std::string>{"-95 00"}));
  EXPECT_EQ(own->action, 1);
}

TEST_F(Walking, entersAPortalAtTheEnd) {
  // Kept during the walk and used on arrival, so it has to be set before the walk begins.
  own->moveToJoin = "bus";
  own->SetMoveTo({0, 0, 30}, -1, false);
  EXPECT_EQ(joined, "");
  arrive(*own);
  EXPECT_EQ(joined, "bus");
}

TEST_F(Walking, isPutDownAtOnceWhenForced) {
  own->forceMove = true;
  own->SetMoveTo({50, 0, 60}, 90, true);
  EXPECT_EQ(own->GetPosition(), Vec3(50, 0, 60));
  EXPECT_EQ(own->GetAngle(), 90);
  // forceMove counts for one move only; left on, it would put the character down at the next goal
  // too.
  EXPECT_FALSE(own->isWaitMove || own->forceMove);
}

TEST_F(Walking, leavesItsSeat) {
  // Puts the character on seat 1 with both seats taken, then sends it away. action is left as it
  // is, since being about to sit and sitting already lead to different ways.
  const auto sit = [&](int16_t chair) {
    own->setPosition(Vec3(0));
    own->IDChair = chair;
    own->IDSeat = 1;
    own->nextAction = bench.action = Base::SIT;
    bench.taken = {true, true};
    own->SetMoveTo({0, 0, 100}, -1, false);
  };
  sit(3);
  EXPECT_EQ(bench.taken, (std::array{true, false}));
  EXPECT_EQ(own->walk.wayPoints().back(), Vec3(0, 0, 100));
  // Now it really sits, so it has to pass the place in front of its seat before it heads for the
  // goal.
  own->action = Base::SIT;
  sit(3);
  EXPECT_EQ(own->walk.wayPoints(), (std::vector{Vec3(0), bench.getPosJoin(1), Vec3(0, 0, 100)}))
      << "not through the bench";
  sit(101);  // of another map
  EXPECT_EQ(own->IDChair, -1);
  EXPECT_TRUE(own->isWaitMove);
  own->isOnDynamicObj = true;
  sit(3);
  EXPECT_EQ(own->walk.wayPoints().back(), bench.getPosJoin(1)) << "off the moving object first";
  // On this map it isn't let go: the chair is kept.
  map = 103;
  sit(3);
  EXPECT_EQ(own->IDChair, 3);
}

TEST_F(Walking, endsWhatTwoDid) {
  Mirel lan(9, "Lan");
  addModel(lan);
  const auto together = [](Mirel& a, Mirel& b) {
    a.toPlayer = b;
    b.toPlayer = a;
    a.action = b.action = 121;
  };
  together(lan, other);
  lan.SetMoveTo({0, 0, 50}, -1, false);
  EXPECT_FALSE(lan.toPlayer || other.toPlayer);
  EXPECT_EQ(other.nextAction, other.standAction);
  EXPECT_TRUE(sent().empty()) << "what others do is not the own character's to end";
  // With the own character in the pair the server has to be told; FF FF is -1.
  together(lan, *own);
  lan.SetMoveTo({0, 0, 0}, -1, false);
  EXPECT_EQ(sent(), (std::vector<std::string>{"59 FF FF"}));
}

TEST_F(Walking, changesTheWayItStandsAtOnceOrAfterAnAction) {
  own->action = own->standAction;
  own->SetDefaultAction(3, 4, 0.5f);
  EXPECT_EQ(own->action, 3);
  // An action is running and the standing one waits after it, so only the waiting one may be
  // replaced.
  own->action = 121;
  own->nextAction = 3;
  own->isWaitAction = true;
  own->SetDefaultAction(1, 2, 0.7f);
  EXPECT_EQ(own->action, 121);
  EXPECT_EQ(own->nextAction, 1);
  own->SetDefaultAction(5);
  EXPECT_EQ(own->v, 0.7f) << "there is no such way to move";
}

TEST_F(Walking, followsOneAtATime) {
  {
    // The inner block ends the life of this character while the own one still points to it, which
    // has to leave toPlayer empty.
    Mirel nam(9, "Nam");
    addModel(nam);
    nam.SetFollow(*own, 300);
    other.SetFollow(*own, 300);
    EXPECT_FALSE(nam.parent);
    EXPECT_EQ(other.gameObj->parent(), own->gameObj.get());
    other.SetFollow(*own, 300);
    EXPECT_EQ(own->child.get(), &other);

    own->SetMoveTo({0, 0, 50}, -1, false);
    arrive(*own);
    // The follower is never updated here; it moves because its object hangs below that of the own
    // character.
    EXPECT_NEAR(other.GetPosition().z, 50, 1);
    nam.toPlayer = *own;
    own->toPlayer = nam;
  }
  EXPECT_FALSE(own->toPlayer) << "it has left";
  Mirel::removeOwn();
  EXPECT_FALSE(own || other.parent);
  EXPECT_TRUE(other.gameObj) << "whoever hung at it stays";
}

}  // namespace
