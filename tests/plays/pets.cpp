/*
 * Plays a player's dealings with pets and with the pet race, driving a client by taps, keys and
 * service calls while a server is steered by text commands. Two fixtures log in as Lan and return
 * only when the pets or the racers are known, so a test can start from there. A request leaves
 * through GlobalService, ParkService or a tap, its effect arrives some steps later, and waitFor
 * lets the client run until singletons such as PetManager, PetRacingScr and Canvas show it. Checks
 * for something that must not happen therefore come after a wait or a fixed number of steps.
 */
#include <sstream>

#include "client/base/amounts.h"
#include "client/base/layers.h"
#include "client/base/maps.h"
#include "client/base/myWriter.h"
#include "client/chat/ChatTextField.h"
#include "client/data/ActionInfo.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/pets/MenuPet.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/pets/PetRacingScr.h"
#include "client/pets/kinds.h"
#include "client/shell/StoredSettings.h"
#include "client/shop/ShopScr.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "engine/animation/Animation.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "tests/plays/Play.h"
#include "tests/plays/Relay.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

// Numbers as they are sent in a request. Whoever performs one shows it in `action` shifted by
// ActionInfo::FIRST_OF_PETS, so a stroke is asked for as 5 and seen as FIRST_OF_PETS + 5.
// Comparing `action` with the bare number would never match.
constexpr int16_t kSpin = 2, kStroke = 5, kPlay = 6, kSit = 1;

// Lan is the player whose client is looked into; Nam is a bot with a connection of its own, who
// stands in the same park. Both own a pet with ID 1, so a pet is found by its owner's ID together
// with its own. Once the constructor is through, biscuit() and namsPet() can be followed without a
// check.
struct Pets : LastingPlay {
  Pets() {
    create("Lan");
    nam.enter(server->gamePort());
    nam.join(maps::kPark, {300, 0, 60});
    goToThePark();
  }
  void goToThePark() {
    goTo(maps::kPark);
    // The pointer alone is not enough: a pet can be in the list without a model, as one that is
    // put away is, and positions, colliders and bones are read from gameObj.
    waitFor("both pets",
            [this] { return biscuit() && biscuit()->gameObj && namsPet() && namsPet()->gameObj; });
  }
  static Mirel& own() { return *Canvas::gI().mirel; }
  static PetManager& all() { return PetManager::gI(); }
  // Looked up anew at each call, because the entry can go: namsPet() is null once Nam has left the
  // room.
  Pet* biscuit() const { return all().getPet(own().ID, 1); }
  Pet* namsPet() const { return all().getPet(nam.id, 1); }
  // Taps the colliders in the pet's model that lie on layers::Thing, by their path in the scene.
  // The reply is dropped, so a pet without such a collider is simply not tapped, and the test
  // notices by what fails to open.
  static void tap(const Pet& pet) {
    for (Collider* each : pet.gameObj->getBelow<Collider>())
      if (each->object().layer == layers::Thing) engine::driver().answer("tap3d " + each->object().path());
  }
  // Sent by Lan to the pet of Nam. The place is read at the moment of asking, so the pet is asked
  // to act where it stands now.
  void ask(int16_t action) {
    GlobalService::gI().sendActionPet(nam.id, 1, action, 90, namsPet()->GetPosition());
  }
  // True if `other` lies within about 26 degrees of where `one` looks, as the cosine of that angle
  // is 0.9. With the other 30 units straight ahead the product is 1; at a right angle it is 0. The
  // length is tested first, so two in one place give false and no vector of length zero is
  // normalized.
  static bool isFacing(const Base& one, const Base& other) {
    const Vec3 way = other.GetPosition() - one.GetPosition();
    return glm::length(way) > 5 && glm::dot(normalized(way), one.gameObj->forward()) > 0.9f;
  }
  // All three must hold: a pet that has finished says nothing about the person, and a person who
  // merely stands may still be waiting for an action to begin.
  bool isFree() {
    return !namsPet()->isOnAction && own().action == own().standAction && !own().isWaitForAction;
  }

  // Optional, so that a test can end Nam's connection before the fixture goes. `nam` refers into
  // it and must stay declared after it, since members are initialized in this order; after a reset
  // nobody may use `nam`.
  std::optional<Bot> namsClient{"Nam"};
  Bot& nam = *namsClient;
};

TEST_F(Pets, followTheirOwnerAndStandOnlyWhereTheyCan) {
  const Vec3 before = biscuit()->GetPosition();
  own().setPosition({330, 0, 60});  // on the other side of the fountain
  waitFor("Biscuit", [&] {
    return glm::distance(biscuit()->GetPosition(), own().GetPosition()) < all().distanceFollow;
  });
  // Being near its owner could be true without a single step. A distance of more than 60 from
  // where it began shows that it has really walked.
  EXPECT_GT(glm::distance(biscuit()->GetPosition(), before), 60);
  while (true) {  // where it goes is told to others
    // The first byte tells the kind of a PET message, and reading it moves on to the next field.
    // Other kinds are dropped until a 13 comes, whose next field is the owner's ID.
    Message told = nam.wait(Cmd_Message::PET);
    if (told.r.ReadSByte() != 13) continue;
    EXPECT_EQ(told.r.ReadInt(), own().ID);
    break;
  }
  const Vec3 fountain = Load::gI().mapObject->position();
  // Makes sure first that the map has something in the way here. Without that, the refusal in the
  // next line would prove nothing about the pet.
  EXPECT_GT(MapPath::gI().GetType(fountain), MapPath::DO_BOI);
  EXPECT_FALSE(Pet::checkCanMovePet(fountain));
  EXPECT_TRUE(Pet::checkCanMovePet(own().GetPosition()));
}

// What a skeleton covers of the screen.
static Area seen(Object& root) {
  Area area{Vec2(1e9f), Vec2(-1e9f)};
  root.visit([&](const Object& bone) {
    const Vec2 pixel{Main::gI().camera->toScreen(bone.position())};
    area = {glm::min(area.min, pixel), glm::max(area.max, pixel)};
  });
  return area;
}

// Neither of the two covers the other one, from wherever they came.
TEST_F(Pets, standBesideTheirOwnerAsOneSeesThem) {
  const auto areApart = [this] {
    // Bones run through the middle of a body, so their area is smaller than what one sees. The
    // pet's area is widened by this much before it is compared with that of its owner.
    constexpr float kFlesh = 20;  // pixels
    const auto& parts = biscuit()->gameObj->children();
    // Among the direct children of the model, the one with "root" in its name carries the bones.
    // Going down from the model itself would let its other children widen the area.
    const auto root =
        std::ranges::find_if(parts, [](auto& each) { return each->name.find("root") != std::string::npos; });
    return !seen(**root).grown(kFlesh).overlaps(seen(*own().rootObj));
  };
  // Whether the two are apart is judged only when all this holds, since a step or a turn still
  // shifts the bones on the screen.
  const auto isAtRest = [this] {
    return !own().isWaitMove && biscuit()->action == biscuit()->standAction && biscuit()->isRotated();
  };
  for (const int place : {maps::kStreet, maps::kPark}) {
    goTo(place);
    waitFor("Biscuit", [this] { return biscuit()->gameObj && biscuit()->gameObj->active(); });
    expect("step 5");
    EXPECT_LT(glm::distance(biscuit()->GetPosition(), own().GetPosition()), 25);
    EXPECT_TRUE(areApart()) << "on arrival in " << place;
    // The distance after 200 more steps tells a pet that arrived in its place from one that
    // appeared somewhere and then had to walk there.
    const Vec3 before = biscuit()->GetPosition();
    expect("step 200");
    EXPECT_LT(glm::distance(biscuit()->GetPosition(), before), 1) << "it has just come";
  }
  standAt({330, 0, 60});
  for (const int8_t mode : {1, 2}) {  // follows; also strolls
    biscuit()->typeMove = mode;
    // The ways add up to nothing: from z 60 he goes to 90, 30 and 60 again, then from x 330 to 355
    // and back. So the second mode begins where the first did, and the pet gets approached from
    // all four sides.
    for (const Vec3 way :
         {Vec3(0, 0, 30), Vec3(0, 0, -60), Vec3(0, 0, 30), Vec3(25, 0, 0), Vec3(-25, 0, 0)}) {
      own().SetMoveTo(own().GetPosition() + way, -1, true);
      waitFor("his rest", [this] { return !own().isWaitMove; });
      // Both are awaited together. A pet that stands but still covers him gets time to step aside,
      // and only one that never does so fails.
      waitFor("its place", [&] { return isAtRest() && areApart(); });
    }
  }
  int strolls = 0;
  // The mode is still 2 from the loop above. A round in which the pet moved less than 1 counts for
  // nothing, and the limit of 100 rounds ends the loop if it never strolls; then the count below
  // fails.
  for (int second = 0; strolls < 3 && second < 100; ++second) {
    const Vec3 before = biscuit()->GetPosition();
    expect("step 50");
    if (glm::distance(before, biscuit()->GetPosition()) < 1) continue;
    // Unlike above, the test for room follows at once when the stroll is over: the pet has chosen
    // this place itself and may not need a second try.
    waitFor("the end of its stroll", isAtRest);
    EXPECT_TRUE(areApart());
    ++strolls;
  }
  EXPECT_EQ(strolls, 3);
}

// Several who arrive together see each other's places too late.
TEST_F(Pets, makeRoomForWhoeverStandsWhereTheyAre) {
  constexpr int8_t kFollows = 1;
  // In this mode it does not stroll, so if it leaves its place, that is because somebody stands
  // there.
  biscuit()->typeMove = kFollows;
  const Vec3 there = biscuit()->GetPosition();
  // Moves only Lan's picture of Nam, straight onto the pet. Nam's bot says nothing, so the client
  // has to notice this by itself.
  Load::gI().getMirel(nam.id)->setPosition(there);
  waitFor("Biscuit's way", [&] { return glm::distance(biscuit()->GetPosition(), there) > 15; });
}

TEST_F(Pets, ofOneOwnerDoNotEndInOnePlace) {
  const auto babies = [] { return all().petsOf(own().ID, PetManager::Kind::Babies); };
  const auto isThere = [](const Pet* each) { return each->gameObj && each->gameObj->active(); };
  for (const char* const kind : {"22", "23"}) server->command("to Lan baby " + std::string(kind));
  waitFor("both babies", [&] { return babies().size() == 2 && std::ranges::all_of(babies(), isThere); });
  const Vec3 behind = own().GetPosition() - Vec3(0, 0, 60);
  // The distance matters as much as the action: a baby just put behind its owner still stands, 0
  // away from there, and would otherwise count as having come.
  const auto hasCome = [&](const Pet* each) {
    return each->action == each->standAction && glm::distance(each->GetPosition(), behind) > 20;
  };
  // Both start from the very same spot, where they are most likely to choose alike. One good pass
  // could be luck, hence twenty, and the assertion stops at the first bad one.
  for (int time = 0; time < 20; ++time) {
    for (Pet* const each : babies()) each->setPosition(behind);
    waitFor("both to come", [&] { return std::ranges::all_of(babies(), hasCome); });
    ASSERT_GT(glm::distance(babies()[0]->GetPosition(), babies()[1]->GetPosition()), 8);
  }
}

TEST_F(Pets, areThereWhenTheirOwnerIsSentToAPoint) {
  constexpr int kPoint = 100, kStands = 1;
  server->command("to Nam baby 22");
  const auto baby = [this] { return all().mainPet(*Load::gI().getMirel(nam.id), PetManager::Kind::Babies); };
  waitFor("his baby", [&] { return baby() && baby()->gameObj && baby()->gameObj->active(); });
  // Compares only x and z, because a point on the map is told as a Vec2 without a height: {330,
  // -60} is x 330 and z -60.
  const auto isAt = [](const Pet* pet, Vec2 place) {
    return glm::distance(Vec2(pet->GetPosition().x, pet->GetPosition().z), place) < 1;
  };
  const Vec2 free{330, -60};
  nam.park.setAction(kPoint, kStands, 90, free);
  waitFor("both", [&] { return isAt(namsPet(), free) && isAt(baby(), free); });

  const Vec3 fountain = Load::gI().mapObject->position();
  const Vec2 taken{fountain.x, fountain.z};
  nam.park.setAction(kPoint, kStands, 90, taken);
  // Waiting for the baby comes first on purpose. Its arrival shows that the message has been
  // handled, and only then does the pet's absence mean that it was refused and not just late.
  waitFor("the baby", [&] { return isAt(baby(), taken); });
  EXPECT_FALSE(isAt(namsPet(), taken)) << "a pet stands only where there is room";
}

TEST_F(Pets, actWithPeopleAndWithEachOtherAndAreFreeAgain) {
  for (const int16_t action : {kStroke, kSpin}) {
    ask(action);
    // Person and pet show the same number while they act together, so one value serves for both.
    const int16_t id = int16_t(ActionInfo::FIRST_OF_PETS + action);
    waitFor("both moving", [&] { return own().action == id && namsPet()->action == id; });
    EXPECT_TRUE(isFacing(own(), *namsPet()) && isFacing(*namsPet(), own()));
    // The next request would meet a busy pair otherwise, and its result would depend on the time.
    waitFor("both free", [this] { return isFree(); });
  }
  Bot hoa("Hoa");  // who comes along before the first one has begun
  hoa.enter(server->gamePort());
  hoa.join(maps::kPark, {320, 0, 60});
  ask(kStroke);
  // Follows Lan's request without a step between them, so two people ask for the same pet at once
  // and both have to get their turn.
  hoa.global.sendActionPet(nam.id, 1, kStroke, 90, namsPet()->GetPosition());
  // Somebody who is not known in the room counts as not stroking, so the wait for the end also
  // holds if she is no longer there.
  const auto strokes = [](int32_t id) {
    const Mirel* const who = Load::gI().getMirel(id);
    return who && who->action == ActionInfo::FIRST_OF_PETS + kStroke;
  };
  waitFor("both stroking it", [&] { return strokes(own().ID) && strokes(hoa.id); });
  waitFor("all free", [&] { return isFree() && !strokes(hoa.id); });

  ask(kPlay);
  // Here the two pets act with each other, so both pets are watched and not Lan.
  waitFor("their play", [this] { return biscuit()->isOnAction && namsPet()->isOnAction; });
  EXPECT_TRUE(isFacing(*biscuit(), *namsPet()) && isFacing(*namsPet(), *biscuit()));
  waitFor("both pets free", [this] { return !biscuit()->isOnAction && !namsPet()->isOnAction; });

  ask(kSit);  // until it is called
  // isFree() would wait for nothing here: the person is done, while the pet keeps sitting.
  waitFor("the person free", [this] { return namsPet()->isOnAction && own().action == own().standAction; });
  // Gives the sitting time to end by itself, which it must not do. Only the call that follows ends
  // it.
  expect("step 300");
  EXPECT_TRUE(namsPet()->isOnAction);
  GlobalService::gI().callPet(nam.id, 1, 0, own().GetPosition() + Vec3(20, 0, 0));
  waitFor("its end", [this] { return isFree(); });
}

// He stands right beside it, on the side from which one comes.
TEST_F(Pets, areStrokedBesideTheirOwnerAndNotInHim) {
  const Vec3 owner = Load::gI().getMirel(nam.id)->GetPosition();
  // With 0 it stays where it is put, so the places below hold until the menu is used.
  namsPet()->typeMove = 0;
  namsPet()->setPosition(owner + Vec3(16, 0, 0));
  // All three stand in one line: Lan at -24, Nam at 0 and the pet at +16. The straight way to the
  // pet leads through its owner, and a stop just short of it would end in him.
  own().setPosition(owner - Vec3(24, 0, 0));
  MenuPet::gI().startAt(*namsPet());
  expect("step 2");
  expect("tap /Canvas/PanelWorld/MenuPet/Fan/Action: 1");
  expect("step 2");
  expect("tap /Canvas/PanelWorld/MenuPet/ListAction/ScrollView/Content/Action: 3");
  waitFor("the stroking", [] { return own().action == ActionInfo::FIRST_OF_PETS + kStroke; });
  // He has to keep clear of the owner and still look at the pet; either alone could be met by a
  // wrong place.
  EXPECT_GT(glm::distance(own().GetPosition(), owner), 9);
  EXPECT_TRUE(isFacing(own(), *namsPet()) && isFacing(*namsPet(), own()));
}

TEST_F(Pets, areStrokedFromABenchOnWhichOneSitsAgain) {
  ParkService::gI().setAction(0, 1, 90, Vec2(345, -50));
  waitFor("a seat", [] { return own().action == Base::SIT; });
  expect("step 100");
  // Position and angle are compared exactly and not within a distance, so he has to be put back as
  // he sat. Sitting down somewhere near is a failure.
  const auto seat = [] { return std::pair(own().GetPosition(), own().GetAngle()); };
  const auto before = seat();
  // The first pass lets the stroking run out, the second cuts it short with clearActionPet(). Both
  // ends have to lead back to the bench.
  for (const bool isBrokenOff : {false, true}) {
    GlobalService::gI().sendActionPet(own().ID, 1, kStroke, 90, biscuit()->GetPosition());
    waitFor("the stroking", [] { return own().action == ActionInfo::FIRST_OF_PETS + kStroke; });
    if (isBrokenOff) own().clearActionPet();
    waitFor("its end", [] { return own().action == Base::SIT; });
    // He sits already, and is looked at once more after 100 steps, so that anything late which
    // lifts him off the seat again is caught.
    expect("step 100");
    EXPECT_EQ(own().action, Base::SIT);
    EXPECT_EQ(seat(), before);
  }
}

// Until then nobody sees him, nor where he will be.
TEST_F(Pets, comeWithWhoeverSaysLaterWhereHeStands) {
  Bot hoa("Hoa");
  hoa.enter(server->gamePort());
  // Vec3(0) stands here for a place that has not been told. Her body is loaded all the same, and
  // the steps below give the pet time to go wrong before doMove() tells the real place.
  hoa.join(maps::kPark, Vec3(0));
  const auto isWhole = [&] {
    const Mirel* const who = Load::gI().getMirel(hoa.id);
    return who && who->isLoadAllPart;
  };
  waitFor("her body", isWhole);
  expect("step 100");
  const Vec3 place{320, 0, 60};
  hoa.park.doMove(place, 0);
  const auto pet = [&] { return all().getPet(hoa.id, 1); };
  waitFor("her pet", [&] { return pet() && pet()->gameObj && pet()->gameObj->active(); });
  EXPECT_LT(glm::distance(pet()->GetPosition(), place), 20);
}

TEST_F(Pets, eatBeforeEverybodyAndOnlyWhatIsForThem) {
  // Two sorts of number meet here. useIemPet() and left() take the ID in Lan's own list,
  // buyIemPet() takes the IDinfo of the goods. After buying, the thing is therefore looked up by
  // IDinfo, and its ID is what gets used.
  constexpr int kBone = 1, kCake = 6, kBubble = 7, kEats = ActionInfo::FIRST_OF_PETS + 7;
  // What is used up may be gone from the list, so a missing thing counts as 0.
  const auto left = [](int thing) {
    const auto& things = all().listItemMainChar;
    const auto found = std::ranges::find(things, thing, &PetItem::ID);
    return found == things.end() ? 0 : int(found->count);
  };
  // A refusal shows in two ways: a popup opens, and the number of things is unchanged. The popup
  // is closed here, because it would lie over whatever is tapped next.
  const auto isRefused = [&](int thing) {
    const int before = left(thing);
    GlobalService::gI().useIemPet(thing, 1);
    expect("wait 5 popup=InfoPopup");
    expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
    EXPECT_EQ(left(thing), before);
  };
  // Forgets what Nam has received so far, so that only news of the coming meal can satisfy the
  // wait for a 10 below.
  nam.received.clear();
  const int bones = left(kBone);
  GlobalService::gI().useIemPet(kBone, 1);
  waitFor("the meal", [&] { return biscuit()->action == kEats && own().action == kEats; });
  EXPECT_EQ(left(kBone), bones - 1);
  for (Message told = nam.wait(Cmd_Message::PET); told.r.ReadSByte() != 10;
       told = nam.wait(Cmd_Message::PET)) {
  }
  waitFor("both free", [this] { return !biscuit()->isOnAction && own().action == own().standAction; });
  isRefused(kBubble);

  server->command("to Lan money 2 100");
  constexpr int kBall = 4, kBrush = 5;
  for (const int thing : {kBall, kBrush}) {
    GlobalService::gI().buyIemPet(thing, 1);
    tapOk();
    const auto& things = all().listItemMainChar;
    const auto own = std::ranges::find(things, thing, &PetItem::IDinfo);
    ASSERT_NE(own, things.end());
    GlobalService::gI().useIemPet(own->ID, 1);
    // The beginning has to be seen before the end. Right after the request the pet is not yet
    // busy, and waiting for the end alone would succeed at once.
    waitFor("its answer", [this] { return biscuit()->isOnAction; });
    waitFor("its end", [this] { return !biscuit()->isOnAction; });
    EXPECT_EQ(left(own->ID), 1) << "it comes back";
  }
  waitFor("a shiny coat", [this] { return biscuit()->gameObj && biscuit()->gameObj->find("effect"); });

  const float size = biscuit()->size;
  GlobalService::gI().buyIemPet(kCake, 1);
  // Gives the position in the list, or its size if there is no cake yet. It searches again at each
  // call, since the purchase arrives while the test waits.
  const auto cake = [&] {
    const auto& things = all().listItemMainChar;
    return std::ranges::find(things, kCake, &PetItem::IDinfo) - things.begin();
  };
  waitFor("the cake", [&] { return size_t(cake()) < all().listItemMainChar.size(); });
  GlobalService::gI().useIemPet(all().listItemMainChar[size_t(cake())].ID, 1);
  waitFor("its growth", [&] { return biscuit()->size > size; });

  // With 0 no pet is out any more. Biscuit stays in the list, so it can still be asked, but the
  // bone must be refused and not used up.
  GlobalService::gI().changePet(0);
  waitFor("nobody", [this] { return !biscuit()->isUse; });
  isRefused(kBone);
}

// Whoever feeds it looks at a list, and sees it eat beside that.
TEST_F(Pets, eatWhereTheirFoodIsChosen) {
  tap(*biscuit());
  expect("tap /Canvas/PanelWorld/MenuPet/Fan/Action: 1");
  expect("wait 10 screen=InventoryScr");
  // The pet shown beside the list is petInfo, with a model of its own. The meal has to be looked
  // for there and not at biscuit().
  waitFor("the pet beside it", [] { return all().petInfo && all().petInfo->gameObj; });
  expect("step 60");
  expect("tap /Canvas/PanelDialog/StoreScr/MenuChucNang/BgStore/ScrollViewTab/Content/Row 1/BtnSuDung");
  tapOk();
  waitFor("the meal", [] { return all().petInfo->gameObj->need<engine::Animation>().isPlaying("pet_eat"); });
  // The same name stands for two things: the animation that plays and the object of the bowl
  // inside the model, which is switched on only for the meal.
  const Object& bowl = *all().petInfo->gameObj->find("pet_eat");
  EXPECT_TRUE(bowl.activeSelf());
  waitFor("the empty bowl", [&] { return !bowl.activeSelf(); });
}

// The person goes to it first.
TEST_F(Pets, waitForWhoeverIsSentToPlayWithThem) {
  const Vec3 before = own().GetPosition(), place = biscuit()->GetPosition() + Vec3(0, 0, 30);
  // Written by hand and given straight to the client's handler, so the server takes no part. Order
  // and widths must be those the handler reads: the kind 11, the owner, the pet, the action, 90,
  // the place and the person, who is Lan as well, and a last short.
  myWriter told;
  told.writeByte(11);
  told.writeInt(own().ID);
  told.writeShort(1);
  told.writeShort(kStroke);
  told.writeShort(90);
  told.writeShort3(place);
  told.writeInt(own().ID);
  told.writeShort(-1);
  Message message(Cmd_Message::PET, told.takeData());
  GlobalMessageHandler::gI().onMessage(message);
  expect("step 2");
  // Two steps are enough for a jump but not for the walk. So being still near the old place, and
  // later near the new one, shows that he went on foot.
  EXPECT_LT(glm::distance(own().GetPosition(), before), 5) << "nobody is put anywhere";
  waitFor("their play", [&] { return glm::distance(own().GetPosition(), place) < 15; });
}

TEST_F(Pets, leaveWithTheirOwnerInTheMiddleOfATrick) {
  ask(kStroke);
  waitFor("the trick", [this] { return own().action == ActionInfo::FIRST_OF_PETS + kStroke; });
  nam.join(maps::kStreet);
  // With its owner the pet's entry disappears while Lan is still stroking it. Nothing is left that
  // could end the action for him, so the client has to do it.
  waitFor("his leaving", [this] { return !namsPet(); });
  expect("step 5");
  EXPECT_EQ(own().action, own().standAction);
  EXPECT_FALSE(own().isWaitForAction);
}

// They have forgotten the one that it replaced.
TEST_F(Pets, areSeenByOthersWhicheverIsOut) {
  // IDs in Nam's own list. The 1 given to buyPet() is another sort of number: what is bought with
  // it is known as pet 2 afterwards.
  constexpr int16_t kFirst = 1, kBought = 2;
  // False for a pet that is unknown, has no model or is hidden, so whichever way the client puts
  // one away will do.
  const auto isSeen = [this](int16_t id) {
    const Pet* const pet = all().getPet(nam.id, id);
    return pet && pet->gameObj && pet->gameObj->active();
  };
  nam.global.buyPet(1);
  waitFor("the new one", [&] { return isSeen(kBought) && !isSeen(kFirst); });
  nam.global.changePet(kFirst);
  waitFor("the first one again", [&] { return isSeen(kFirst) && !isSeen(kBought); });
}

// Whoever plays with one says where.
TEST_F(Pets, comeBackFromWhereverSomebodyPutsThem) {
  nam.global.sendActionPet(own().ID, 1, kStroke, 90, {9000, 0, 9000});
  // Must be seen far off first. Without this, the wait for its return would hold before it was
  // ever moved.
  waitFor("the trick",
          [this] { return glm::distance(biscuit()->GetPosition(), own().GetPosition()) > 2000; });
  waitFor("Biscuit", [this] { return glm::distance(biscuit()->GetPosition(), own().GetPosition()) < 60; });
}

TEST_F(Pets, areExchangedAndTellHowTheyAre) {
  server->command("to Lan pet 4");
  // The command names the sort 4, while in Lan's list the new pet gets the ID 2, the next after
  // Biscuit.
  waitFor("Maple", [this] { return all().getPet(own().ID, 2) && all().getPet(own().ID, 2)->gameObj; });
  // The old pet is kept in the list, only neither in use nor shown.
  EXPECT_FALSE(biscuit()->isUse || biscuit()->gameObj);
  EXPECT_EQ(own().IDmainPet, 2);
  GlobalService::gI().getStatusPet(own().ID, 2);
  expect("wait 5 popup=InfoItemPopup");
  EXPECT_EQ(InfoItemPopup::gI().txtName->text(), "Maple");
  EXPECT_TRUE(InfoItemPopup::gI().txtInfo->text().starts_with("Belongs to Lan\n"));
}

// Whoever comes later sees them where they are by now.
TEST_F(Pets, areWhereTheyWentMeanwhile) {
  const Vec3 place{320, 0, 90};
  nam.global.sendPetMove(1, 0, -1, place);
  nam.global.sendPing();
  // Lan leaves and comes back, so he has to learn the pet's place on entering the room, not by
  // watching it walk there.
  ParkService::gI().doJoin(maps::kStreet, -1, Vec3(0));
  expect("wait 10 room=" + std::to_string(maps::kStreet));
  expect("wait 10 popup=none");
  goToThePark();
  // Checked without a wait: it has to appear at the place, not arrive there after a while.
  EXPECT_LT(glm::distance(namsPet()->GetPosition(), place), 2);
}

// The shop has a room of its own, and they walk about there too.
TEST_F(Pets, walkOnWithWhoeverReturnsFromAShop) {
  goTo(maps::kStreet);
  ShopScr::gI().setTypeShop(ShopGoods::Pets);
  GameScr::gI().doJoin("shop");
  expect("wait 10 screen=ShopScr");
  expect("wait 10 popup=none");
  // The model is tested first, since a change of rooms can leave the pet without one for a time.
  // Waiting for a step makes sure that he goes back while it is in the middle of a walk.
  waitFor("a walk", [&] { return biscuit()->gameObj && biscuit()->action == biscuit()->moveAction; });
  ShopScr::gI().goBack();
  expect("wait 10 screen=GameScr");
  waitFor("its rest", [&] { return biscuit()->gameObj && biscuit()->action == biscuit()->standAction; });
}

// Fingers would hit the ground behind it.
TEST_F(Pets, haveAMenuThatStaysWhereItOpened) {
  // The reply is compared as text, so the button may not shift at all while the pet walks 30 units
  // away from under it.
  const auto place = [this] { return expect("rect /Canvas/PanelWorld/MenuPet/Fan/Action: 0"); };
  expect("step 200");
  MenuPet::gI().startAt(*namsPet());
  expect("step 2");
  const std::string before = place();
  const Vec3 goal = namsPet()->GetPosition() + Vec3(0, 0, 30);
  nam.global.sendPetMove(1, 0, -1, goal);
  waitFor("its walk", [&] { return glm::distance(namsPet()->GetPosition(), goal) < 2; });
  EXPECT_EQ(place(), before);

  constexpr int8_t kStrolls = 2;
  biscuit()->typeMove = kStrolls;
  const auto walks = [this] { return biscuit()->action == biscuit()->moveAction; };
  // Proves that it does stroll by itself, so the stillness that follows comes from the open menu.
  // The menu opens in mid-walk, and the pet has to stop at once.
  waitFor("a stroll", walks);
  MenuPet::gI().startAt(*biscuit());
  const Vec3 there = biscuit()->GetPosition();
  expect("step 1500");
  EXPECT_EQ(biscuit()->GetPosition(), there) << "the own one waits";
  MenuPet::gI().close();
  waitFor("another stroll", walks);
}

TEST_F(Pets, comeWhenTheyAreCalledFromFarAway) {
  all().distanceFollow = 10'000;  // by itself it would stay
  own().setPosition({285, 0, -30});
  expect("step 200");
  // A condition of the test and not its subject: if it stood near already, the call would prove
  // nothing.
  ASSERT_GT(glm::distance(biscuit()->GetPosition(), own().GetPosition()), 60);
  MenuPet::gI().startAt(*biscuit());
  expect("step 2");
  // The call is the last button of the fan. Taking it from the back keeps the test independent of
  // how many stand before it.
  const auto& buttons = scene().find("/Canvas/PanelWorld/MenuPet/Fan")->children();
  expect("tap " + buttons.back()->path());
  waitFor("Biscuit", [&] { return glm::distance(biscuit()->GetPosition(), own().GetPosition()) < 25; });
  waitFor("its freedom", [&] { return !biscuit()->isOnAction; });
}

TEST_F(Pets, haveNoMenuForWhoWantsNothingWithThoseOfOthers) {
  constexpr size_t kWithPets = 7;
  // Closes the menu whatever the answer, so that the next tap starts without one and cannot be
  // credited with the menu of the tap before.
  const auto isOpen = [this] {
    expect("step 2");
    const bool is = Canvas::gI().currentMenu == &MenuPet::gI();
    MenuPet::gI().close();
    return is;
  };
  own().setPosition({300, 0, 80});
  for (Pet* const each : {biscuit(), namsPet()}) each->typeMove = 0;  // they stay where they can be tapped
  // Lan stands at x 300 and the pets 25 to either side, far enough apart that neither is tapped in
  // place of the other.
  biscuit()->setPosition({325, 0, 80});
  namsPet()->setPosition({275, 0, 80});
  expect("step 200");
  // The setting concerns the pets of others only: Nam's opens a menu in the first pass alone, the
  // own one in both.
  for (const bool isRefused : {false, true}) {
    StoredSettings::gI().indexPriv[kWithPets] = isRefused;
    tap(*namsPet());
    EXPECT_EQ(isOpen(), !isRefused);
    tap(*biscuit());
    EXPECT_TRUE(isOpen());
  }
  expect("step 30");  // no double tap
  // A finger meant for it hits its back, and not the spot between its feet.
  const Vec3 back = Main::gI().camera->toScreen(biscuit()->gameObj->position() + Vec3(0, 6, 0));
  // The camera counts y from the bottom and a tap counts it from the top. On a screen 720 high, a
  // back at y 300 is tapped at 420.
  expect("tap " + std::to_string(back.x) + " " + std::to_string(screenSize().y - back.y));
  EXPECT_TRUE(isOpen());
}

TEST_F(Pets, areTheSameAfterARestartOfServerAndClient) {
  server->command("to Lan pet 4");
  server->command("to Lan baby 23");
  waitFor("Maple", [this] { return all().getPet(own().ID, 2) && all().getPet(own().ID, 2)->gameObj; });
  // Nam's connection belongs to the server that is about to stop, so it goes first.
  namsClient.reset();
  restart();
  // Asks for everything anew at each call, so no pointer from before the restart is used. The sort
  // is compared by IDinfo, as given in the commands above, and not by the ID in the list.
  const auto isOut = [](PetManager::Kind kind, int16_t info) {
    const Pet* const pet = all().mainPet(own(), kind);
    return pet && pet->isUse && pet->gameObj && pet->IDinfo == info;
  };
  waitFor("Maple", [&] { return isOut(PetManager::Kind::Pets, 4); });
  waitFor("the baby", [&] { return isOut(PetManager::Kind::Babies, 23); });
  EXPECT_FALSE(biscuit()->gameObj);
}

TEST_F(Pets, babiesAreNeverSeenHalfDressed) {
  constexpr int16_t kRomper = 604, kUsualHair = 611;
  server->command("to Lan baby 23");
  const auto baby = [this] { return all().mainPet(own(), PetManager::Kind::Babies); };
  const auto isSeen = [&] { return baby() && baby()->gameObj && baby()->gameObj->active(); };
  waitFor("the baby", isSeen);
  server->command("to Lan dress " + std::to_string(kRomper));
  // Being hidden has to be seen before being shown. A baby that stayed visible while its clothes
  // changed would fail here.
  waitFor("its undressing", [&] { return !isSeen(); });
  waitFor("the baby again", isSeen);
  std::vector<int> worn;
  // A part whose object is not there counts as 0. A baby shown without hair would give {604, 0},
  // which differs from {604, 611}; the order of the parts counts too.
  for (const auto& part : baby()->clothes.listPart) worn.push_back(part->obj ? part->idPart : 0);
  EXPECT_EQ(worn, (std::vector<int>{kRomper, kUsualHair}));
}

// --- The race

struct Arena : Play {
  Arena() {
    create("Lan");
    goTo(maps::kPetArena);
    waitFor("the racers", [] { return race().listPetInfo.size() == 6; });
  }
  static PetRacingScr& race() { return PetRacingScr::gI(); }
  // Waits for the model only. The entry itself is followed at once, so Biscuit has to be in the
  // list when this is called.
  Pet& biscuit() {
    Pet& pet = *PetManager::gI().getPet(Canvas::gI().mirel->ID, 1);
    waitFor("Biscuit", [&] { return pet.gameObj && pet.gameObj->active(); });
    return pet;
  }
  // Needs the board to be open. The first OK goes from the choice of a pet to the amounts, and
  // amounts tapped one after the other add up: {1, 2} bets 500 + 1000 = 1500.
  void bet(int pet, std::initializer_list<int> amounts) {
    expect("tap " + screen + "Board/Pets/Content/Row " + std::to_string(pet));
    expect("tap " + screen + "Board/BtnOK");
    for (const int each : amounts)
      expect("tap " + screen + "Board/Amounts/Content/Row " + std::to_string(each));
    expect("tap " + screen + "Board/BtnOK");
  }
  // So he sees the next race without a bet.
  void lookAtTheBoard() {
    // The answer opens the board just as a tap at the counter does, without the way there.
    GlobalService::gI().getPetArenaInfo(race().IDracing);
    expect("wait 5 screen=PetRacingScr");
    expect("key escape");
    expect("wait 5 screen=GameScr");
  }
  // Takes the winner counted from 1, hence the - 1 for the list. The race has to be on Lan's
  // screen, as its result is waited for there. Only after that is the server told to end it, and
  // the screen then has to close by itself. runUntil() gives false when its limit is reached.
  void run(int winner) {
    server->command("race " + std::to_string(winner));
    waitFor("the race", [] { return race().isRacing(); });
    EXPECT_TRUE(runUntil([] { return race().result->active(); }, 60 * 60)) << "it never ended";
    EXPECT_EQ(race().txtWinner->text(), race().listPetInfo[size_t(winner) - 1].name);
    server->command("raceEnds");
    EXPECT_TRUE(runUntil([] { return !race().IsCurrent(); }, 60 * 20)) << "nobody got away";
    expect("step 50");
  }
  // Looks in the server's log and not on the screen, so the line must really have been sent.
  bool hasSaid(const std::string& line) const {
    return server->command("log 30").find(line) != std::string::npos;
  }
  static constexpr int32_t kBet = 500;
  void placeBet() {
    GlobalService::gI().sendInfoBetPet(1, kBet);
    // Compares the total of all bets, so there must be no other bet before this one.
    waitFor("the bet", [] { return race().totalMoneyBet() == kBet; });
  }
  // While they still run.
  void expectToReadOfTheWin() {
    // No popup may be open yet, or the wait below would take an old one for the news.
    EXPECT_EQ(driver().state("popup"), "none");
    EXPECT_TRUE(runUntil([] { return driver().state("popup") == "InfoPopup"; }, 60 * 60));
    // A tenth is kept back, by division of whole numbers: with odds of 7, 500 win 3500, of which
    // 350 go and 3150 are told and paid.
    const int32_t won = kBet * race().listPetInfo[0].odds;
    const std::string told = expect("text /Canvas/PanelPopup/InfoPopup/Bg/Info");
    EXPECT_NE(told.find("Biscuit has won"), told.npos) << told;
    EXPECT_TRUE(told.ends_with(amountInFull(won - won / 10))) << told;
    tapOk();
    expectCoins(won - won / 10);
  }
  // They fly up over the own character.
  void expectCoins(int32_t amount) {
    // The amount is part of the object's name, so finding it also proves that the right sum is
    // shown.
    const std::string coins = "/Canvas/PanelWorld/GoAddMoney_1_" + std::to_string(amount);
    waitFor("the coins", [&] { return scene().find(coins) != nullptr; });
    std::istringstream rect(expect("rect " + coins));
    Vec2 corner;
    // The reply begins with x and y of one corner, and only that corner has to lie on the screen.
    rect >> corner.x >> corner.y;
    EXPECT_TRUE(corner.x > 0 && corner.y > 0 && corner.x < screenSize().x && corner.y < screenSize().y);
  }
  const std::string screen = "/Canvas/PanelGeneral/PetRacingScr/";
};

TEST_F(Arena, takesBetsAtTheCounterAndFromWhoStandsBehindIt) {
  biscuit().showModel(false);  // it may stand before what is tapped
  Canvas::gI().mirel->setPosition({75, 0, 140});
  expect("step 150");  // the camera follows
  expect("tap3d /MapDynamic 3/petRace");
  expect("wait 5 screen=PetRacingScr");
  expect("tap " + screen + "BtnBack");
  expect("wait 5 screen=GameScr");
  expect("step 100");
  expect("tap3d /Players/2000000103_Auntie Hoa/root/hip/spine1/spine2/spine3/neck/head");
  // Another way to the same board: the first action in her menu.
  const std::string bets = "/Canvas/PanelWorld/MenuNPC/Fan/Action: 0";
  waitFor("her menu", [&] { return scene().find(bets) != nullptr; });
  expect("tap " + bets);
  expect("wait 5 screen=PetRacingScr");
}

// Beside the pet, that is what one sees behind it.
TEST_F(Arena, givesATapToWhatOneSeesThere) {
  Pet& pet = biscuit();
  pet.typeMove = 0;  // it stays
  struct Case {
    const char* what;
    Vec3 place, touched;  // from the place
    const char* opens;
  };
  // Offsets in directions of the map, not of the pet. They fit only because the pet is turned to
  // 90 in each round; turned otherwise, the tail would lie elsewhere.
  const Vec3 back{0, 6, 0}, aboveItsTail{-4, 10, 0};
  const Vec3 atTheCounter{60, 0, 126}, onTheLawn{100, 0, 126};
  // The last two touch the same spot beside the pet. At the counter that opens the counter's
  // screen, and on the lawn nothing, which shows that the spot does not belong to the pet.
  for (const auto& each : {Case{"its back", atTheCounter, back, "MenuPet"},
                           Case{"above its tail", atTheCounter, aboveItsTail, "PetRacingScr"},
                           Case{"above its tail, on the lawn", onTheLawn, aboveItsTail, "nothing"}}) {
    Canvas::gI().mirel->setPosition({75, 0, 150});
    pet.setPosition(each.place);
    pet.setAngle(90);
    expect("step 150");  // the camera follows
    const Vec3 pixel = Main::gI().camera->toScreen(each.place + each.touched);
    expect("tap " + std::to_string(pixel.x) + " " + std::to_string(screenSize().y - pixel.y));
    expect("step 100");
    const bool hasMenu = Canvas::gI().currentMenu == &MenuPet::gI();
    EXPECT_STREQ(hasMenu              ? "MenuPet"
                 : race().IsCurrent() ? "PetRacingScr"
                                      : "nothing",
                 each.opens)
        << each.what;
    // Whatever has opened is closed again, so that each case begins in the plain game.
    if (hasMenu) MenuPet::gI().close();
    if (race().IsCurrent()) expect("tap " + screen + "BtnBack");
    expect("wait 5 screen=GameScr");
  }
}

TEST_F(Arena, paysWhoeverBetOnTheWinner) {
  const int32_t before = Canvas::gI().purse.money1;
  biscuit().showModel(false);
  expect("step 150");  // the camera follows
  expect("tap3d /MapDynamic 3/petRace");
  expect("wait 5 screen=PetRacingScr");
  expect("tap " + screen + "Board/BtnTop");
  waitFor("who won most", [] { return race().txtTop->text().starts_with("Nobody has won yet"); });
  expect("tap " + screen + "Board/BtnOK");
  tapFast(screen + "Board/Pets/Content/Row 1");
  EXPECT_EQ(driver().state("popup"), "none") << "two taps choose, and tell no more";
  bet(0, {1, 2});  // 500 and 1000
  waitFor("the first bet", [] { return race().listPetInfo[0].moneyBet == 1'500; });
  bet(1, {1});
  waitFor("the second bet", [] { return race().totalMoneyBet() == 2'000; });
  // An amount of 0 takes the bet on that pet back. Here it is pet 2, which is row 1 above, so 2000
  // become 1500.
  GlobalService::gI().sendInfoBetPet(2, 0);
  waitFor("it back", [] { return race().totalMoneyBet() == 1'500; });
  GlobalService::gI().sendInfoBetPet(3, 10'000'000);
  expect("wait 5 popup=InfoPopup");
  EXPECT_EQ(race().totalMoneyBet(), 1'500) << "who can't pay is refused";
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");

  run(1);
  const int32_t won = 1'500 * race().listPetInfo[0].odds;
  // The stake is lost even to the winner, and the gain comes on top. With odds of 4, 1500 win
  // 6000, less 600, so the purse ends 3900 above where it began.
  EXPECT_EQ(Canvas::gI().purse.money1, before - 1'500 + won - won / 10);
  expectCoins(won - won / 10);
}

// Also another server that tells nothing of its own.
TEST_F(Arena, takesBackAllBetsAtOnce) {
  Relay relay;
  relay.says[Cmd_Message::PET_ARENA] = [](BytesView data) {
    // The news that all bets are off: the kind, then a short of -1 in place of a pet, then an
    // amount of 0. It is swallowed on its way to the client, which therefore has to clear its
    // total by itself.
    const Bytes allAreOff{petRaceKinds::Bet, 0xFF, 0xFF, 0, 0, 0, 0};
    if (std::ranges::equal(data, allAreOff)) return Relay::Said{};
    return Relay::Said{{Cmd_Message::PET_ARENA, data}};
  };
  GlobalService::gI().getPetArenaInfo(race().IDracing);
  expect("wait 5 screen=PetRacingScr");
  // The second round shows that one can bet again after taking all back.
  for (int times = 0; times < 2; ++times) {
    bet(0, {1});
    waitFor("the bet", [] { return race().totalMoneyBet() == 500; });
    expect("tap " + screen + "Board/BtnCancel");
    tapOk();
    EXPECT_EQ(race().totalMoneyBet(), 0);
  }
}

// Also where the next race is announced meanwhile.
TEST_F(Arena, tellsWhoeverTurnsAwayHowTheBetEnded) {
  Relay relay;
  Bytes announced;
  relay.says[Cmd_Message::PET_ARENA] = [&](BytesView data) {
    // Keeps a copy of the latest announcement while everything passes unchanged. It is sent once
    // more later, with another second byte, as if the next race came before Lan has read of his
    // win.
    if (data[0] == petRaceKinds::Round) announced.assign(data.begin(), data.end());
    return Relay::Said{{Cmd_Message::PET_ARENA, data}};
  };
  placeBet();
  GlobalService::gI().getPetArenaInfo(race().IDracing);
  expect("wait 5 screen=PetRacingScr");
  const auto view = [] { return Main::gI().camera->object().position(); };
  const Vec3 before = view();
  server->command("race 1");
  waitFor("the race", [] { return race().isRacing(); });
  expect("step 500");
  EXPECT_NE(view(), before);
  for (const char* each : {"key h", "frame 2", "type i", "submit"}) expect(each);  // she cheers
  // A line is opened again, and this time left by Back. The view has to be still that of the race
  // afterwards.
  for (const char* each : {"key h", "frame 2", "key escape", "key escape"}) expect(each);
  EXPECT_NE(view(), before) << "Back closes the line, and not the race";
  expect("key escape");  // to the board
  // Compared exactly: leaving the race has to put the camera back where it was, not just near.
  EXPECT_EQ(view(), before);
  expect("key escape");
  expect("wait 5 screen=GameScr");
  constexpr uint8_t kBrings = 4;
  announced[1] = kBrings;
  relay.tell(Cmd_Message::PET_ARENA, announced);
  expect("step 100");
  expectToReadOfTheWin();
}

// The server tells him nothing more of it.
TEST_F(Arena, tellsWhoeverHasLeftHowTheBetEnded) {
  placeBet();
  GlobalService::gI().getPetArenaInfo(race().IDracing);
  expect("wait 5 screen=PetRacingScr");
  server->command("race 1");
  waitFor("the race", [] { return race().isRacing(); });
  goTo(maps::kPark);
  server->command("raceEnds");
  expect("step 100");
  expectToReadOfTheWin();
  // The win is told once. The popup has said it, so the short message may not say it too.
  EXPECT_EQ(UIQuickMsgPopup::toast()->content->text().find("has won"), std::string::npos);
  goTo(maps::kPetArena);
  // `last` is taken before the first try. The condition itself lets the server's time pass, a bit
  // at each try, until another race has its turn.
  waitFor("the next round", [this, last = race().IDracing] {
    server->command("pass 1");
    return race().IDracing != last;
  });
  lookAtTheBoard();  // Back leaves it at once
}

TEST_F(Arena, letsWhoeverSellsGoOn) {
  constexpr int32_t kBet = 500;
  GlobalService::gI().sendInfoBetPet(2, kBet);
  waitFor("the bet", [] { return race().totalMoneyBet() == kBet; });
  GlobalService::gI().sendShopTrade(3, {2, 1, 10, 50, -1}, 0);
  Hud::gI().doPerformButton(MyScreen::BT_SHOPTRADE);
  expect("wait 5 screen=ShopTradeScr");
  expect("step 50");
  expect("tap /Canvas/PanelGeneral/ShopTradeScr/Bg/BgStoreTrade/BtnSetShop");
  tapOk();
  server->command("race 2");
  // takesPart and not isRacing(), because the client knows of the race but must not show it over
  // the shop.
  waitFor("the race", [] { return race().getPetRacingInfo(2)->takesPart; });
  expect("step 50");
  EXPECT_EQ(driver().state("screen"), "ShopTradeScr");
  EXPECT_TRUE(runUntil([] { return driver().state("popup") == "InfoPopup"; }, 60 * 60));
  tapOk();
  // The bet was on pet 2, so the odds are in entry 1. expectToReadOfTheWin() would look for
  // Biscuit and does not fit here.
  const int32_t won = kBet * race().listPetInfo[1].odds;
  expectCoins(won - won / 10);
  expect("key escape");
  tapOk();
  expect("wait 5 screen=GameScr");
}

// A server may send the race to all who have bet, wherever they are.
TEST_F(Arena, letsWhoeverDancesGoOn) {
  placeBet();
  {
    const Show dance{{.placesPeople = true}};
    server->command("race 1");
    waitFor("the race", [] { return race().getPetRacingInfo(1)->takesPart; });
    expect("step 50");
    EXPECT_EQ(driver().state("screen"), "GameScr");
  }
  expectToReadOfTheWin();
}

// On it the race goes on where it was.
TEST_F(Arena, aPhoneThatWakesIsNotToldBeforehandHowTheRaceEnds) {
  GlobalService::gI().sendInfoBetPet(1, 500);
  waitFor("the bet", [] { return race().totalMoneyBet() == 500; });
  server->command("race 1");
  waitFor("the race", [] { return race().isRacing(); });
  server->command("silence 31 Lan");
  server->command("raceEnds");
  const std::string line = "/Canvas/PanelPopup/QuickMsgPopup/Bg/Content";
  const auto isTold = [&] { return driver().answer("text " + line).find("has won") != std::string::npos; };
  // Stops at whichever comes first and fails only if the short message already tells the winner
  // then. A result shown first is right, and so is reaching the limit untold.
  EXPECT_FALSE(runUntil([&] { return isTold() || race().result->active(); }, 60 * 60) && isTold());
}

TEST_F(Arena, tellsWhoeverComesBackWhatBecameOfTheBet) {
  constexpr int32_t kBet = 1'000;
  GlobalService::gI().sendInfoBetPet(1, kBet);
  waitFor("the bet", [] { return race().totalMoneyBet() == kBet; });
  server->command("race 1");
  waitFor("the race", [] { return race().isRacing(); });
  // Read after the start, when the stake has already left the purse. That is why the sum below
  // adds the gain without taking off the bet, unlike in the test with two bets.
  const int32_t won = kBet * race().listPetInfo[0].odds, before = Canvas::gI().purse.money1;
  dropConnection();
  goTo(maps::kPetArena);
  server->command("raceEnds");
  expect("wait 10 text /Canvas/PanelPopup/QuickMsgPopup/Bg/Content Biscuit has won the pet race. You get " +
         amountInFull(won - won / 10) + " coins!");
  EXPECT_EQ(Canvas::gI().purse.money1, before + won - won / 10);
}

TEST_F(Arena, forgetsBetsOfCoinsThatAreSpent) {
  GlobalService::gI().sendInfoBetPet(1, 1'000);
  waitFor("the bet", [] { return race().totalMoneyBet() == 1'000; });
  // Gives the difference, so the purse holds 500 whatever was in it: with 20,000 this sends
  // -19,500. That no longer covers the bet of 1000 when the race starts.
  server->command("to Lan money 1 " + std::to_string(500 - Canvas::gI().purse.money1));
  server->command("race 1");
  waitFor("the race", [] { return race().isRacing(); });
  EXPECT_EQ(race().totalMoneyBet(), 0) << "nobody waits for a win that never comes";
  run(1);
  // Neither the stake nor a win has touched the purse, although the pet that was bet on came
  // first.
  EXPECT_EQ(Canvas::gI().purse.money1, 500);
}

TEST_F(Arena, takesNoBetThatCouldWinMoreThanAPurseHolds) {
  // The purse can pay the first amount, so its refusal is about the win: at odds of just 2 it
  // would be 2,400,000,000, more than the 2,147,483,647 of an int32_t. The second at odds of 5
  // wins 500,000,000.
  constexpr int32_t kTooMuch = 1'200'000'000, kFits = 100'000'000;
  server->command("to Lan money 1 " + std::to_string(kTooMuch));
  waitFor("the money", [] { return Canvas::gI().purse.money1 >= kTooMuch; });
  const int32_t before = Canvas::gI().purse.money1;
  GlobalService::gI().sendInfoBetPet(4, kTooMuch);
  expect("wait 10 popup=InfoPopup");
  EXPECT_EQ(race().totalMoneyBet(), 0);
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  GlobalService::gI().sendInfoBetPet(4, kFits);
  waitFor("the bet", [] { return race().totalMoneyBet() == kFits; });
  run(4);
  EXPECT_GT(Canvas::gI().purse.money1, before);
}

TEST_F(Arena, isOnlyWatchedByThoseWhoAreThere) {
  Bot inThePark("Nam");
  inThePark.enter(server->gamePort());
  inThePark.join(maps::kPark);
  lookAtTheBoard();
  const int32_t before = Canvas::gI().purse.money1;
  run(2);
  EXPECT_EQ(race().txtResult->text(), "") << "there was no bet";
  EXPECT_EQ(Canvas::gI().purse.money1, before);
  const auto hasHeard = [&](int8_t command) {
    inThePark.session.deliver(1000);
    return std::ranges::count(inThePark.received, command, &Message::command) > 0;
  };
  // Asks for something after the race and waits for the answer. By then, whatever was sent to Nam
  // earlier has arrived too, so the missing PET_ARENA is no matter of time.
  inThePark.park.requestFriendList();
  EXPECT_TRUE(runUntil([&] { return hasHeard(Cmd_Message::REQUEST_FRIENDLIST); }));
  EXPECT_FALSE(hasHeard(Cmd_Message::PET_ARENA));
}

TEST_F(Arena, leavesWhoeverCameForSomethingElseAlone) {
  ChatTextField::gI().showTF();
  expect("type Who has seen");
  server->command("race 1");
  // Sent after the race was started. When the 7 coins show, the client has also dealt with the
  // news of the race, and the half-written line must have survived it.
  server->command("to Lan money 1 7");
  const int32_t before = Canvas::gI().purse.money1;
  waitFor("what was said behind it", [&] { return Canvas::gI().purse.money1 == before + 7; });
  // The second space belongs to the text, so that the two halves join to "Who has seen my cat?".
  expect("type  my cat?");
  expect("submit");
  waitFor("the line", [this] { return hasSaid("Who has seen my cat?"); });
}

TEST_F(Arena, givesALineBackThatItHasInterrupted) {
  // Having looked at the board makes him a spectator. So here, unlike in the test before, the race
  // takes the screen and closes the line, which the chat button has to bring back with its first
  // half.
  lookAtTheBoard();
  ChatTextField::gI().showTF();
  expect("type Who has seen");
  server->command("race 1");
  waitFor("the race", [] { return race().isRacing(); });
  expect("step 5");
  EXPECT_FALSE(ChatTextField::gI().isShow());
  expect("tap " + screen + "BtnChat");
  expect("type  my cat?");
  expect("submit");
  waitFor("the line", [this] { return hasSaid("Who has seen my cat?"); });
}

TEST_F(Arena, showsTheNextRaceToWhoeverStaysAtTheBoard) {
  GlobalService::gI().getPetArenaInfo(race().IDracing);
  expect("wait 5 screen=PetRacingScr");
  server->command("race");
  waitFor("the race", [] { return race().isRacing(); });
  // Goes back to the board and no further, as the next race is only shown to somebody who stays
  // there.
  expect("key escape");
  server->command("raceEnds");
  const int last = race().IDracing;
  server->command("pass 120");
  // Both are needed: another ID shows that a new race is announced, and a countdown above 0 that
  // bets are open.
  waitFor("the next bets", [&] { return race().IDracing != last && race().timeCountdown > 0; });
  expect("step 50");
  server->command("race");
  waitFor("the next race", [] { return race().isRacing(); });
}

TEST_F(Arena, takesBetsAgainWhereverARaceWasLeft) {
  lookAtTheBoard();
  server->command("race");
  waitFor("the race", [] { return race().isRacing(); });
  goTo(maps::kPark);
  // Leaving the room has to end the race on the client at once, although the server still runs it.
  // Otherwise the board could not be opened on return.
  EXPECT_FALSE(race().isRacing());
  server->command("raceEnds");
  goTo(maps::kPetArena);
  GlobalService::gI().getPetArenaInfo(race().IDracing);
  expect("wait 5 popup=InfoPopup");  // it tells when the next one begins
}

TEST_F(Arena, endsWithTheConnection) {
  // What a race may change and has to give back: the settings of the camera and the speed of time.
  // It is read after 200 steps each time, when the camera has come to rest.
  const auto looks = [] {
    const CameraPlayer::View view = CameraPlayer::gI()->view();
    return std::tuple(view.type, view.lock, view.fieldOfView, loop().timeScale);
  };
  lookAtTheBoard();
  expect("step 200");
  const auto before = looks();
  server->command("race");
  waitFor("the race", [] { return race().isRacing(); });
  expect("step 400");
  server->command("drop");
  expect("wait 10 popup=InfoPopup");
  expect("step 50");
  EXPECT_FALSE(race().isRacing());
  beginAgain();
  expect("step 200");
  EXPECT_EQ(looks(), before);
}

// Fewer racers than usual, one that is unknown, one that is told no time, and a winner that nobody knows.
TEST_F(Arena, alwaysComesToAnEnd) {
  // Given to the screen directly, without the server, so the data can be as odd as needed. The
  // racers have the IDs 1 to 4, the fourth is of the sort 999, the first has a time of 0 where the
  // others have 6, and the winner 77 is none of them.
  std::vector<Racer> pets(4);
  for (int16_t i = 0; i < 4; ++i) {
    Racer& each = pets[size_t(i)];
    each.IDpet = int16_t(i + 1);
    each.IDinfo = i == 3 ? int16_t(999) : each.IDpet;
    each.posRepair = {440, 0, 0};
    each.posStart = {420, 0, 0};
    each.listScriptInfo = {{1, 2, i == 0 ? 0.f : 6.f, 0, {300, 0, 0}, 0}};
    each.takesPart = true;
  }
  race().announce(std::move(pets), {});
  PetRacingScr::Result result;
  result.PetWin = 77;
  race().startRacing(result);
  EXPECT_TRUE(runUntil([] { return race().result->active(); }, 60 * 60));
  // All are sent from x 420 to 300. The first has to get there as well, although no time is told
  // for its way.
  EXPECT_FLOAT_EQ(race().listPetInfo[0].place().x, 300) << "without a time it runs as far as told";
  EXPECT_TRUE(runUntil([] { return !race().IsCurrent(); }, 60 * 20));
}

}  // namespace
