#include "client/data/tables/PartTable.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "tests/client/People.h"

namespace {

// Slots by part; those of 1, 341 to 344 and 184 are a boy's own.
struct Dressing : People {
  Dressing() {
    own->gender = Mirel::BOY;
    for (const auto& [id, slot] : std::initializer_list<std::pair<int16_t, int8_t>>{{1, 1},
                                                                                    {341, 2},
                                                                                    {342, 3},
                                                                                    {343, 4},
                                                                                    {344, 5},
                                                                                    {184, 20},
                                                                                    {501, 1},
                                                                                    {511, 11},
                                                                                    {502, 2},
                                                                                    {503, 3},
                                                                                    {504, 4},
                                                                                    {520, 20},
                                                                                    {515, 15},
                                                                                    {600, 100},
                                                                                    {610, 10},
                                                                                    {611, 10}})
      data().parts->listPart.add(ItemPart(id, slot));
  }
  void wear(std::initializer_list<int16_t> ids) {
    for (const int16_t id : ids) clothes.addNewSeriPart(*data().parts->getPart(id));
  }
  std::string worn() const {
    std::string ids;
    for (const auto& each : clothes.listPart) ids += std::to_string(each->idPart) + ' ';
    return ids;
  }
  // As the loader does when a part is there.
  void attach(int16_t id) { clothes.DeleteOthers(*clothes.getSeriByID(id)); }

  Clothes& clothes = own->clothes;
};

TEST_F(Dressing, takesOffWhatIsPutOnAgain) {
  wear({501, 502, 503});
  EXPECT_EQ(worn(), "501 502 503 ");
  wear({503});
  EXPECT_EQ(worn(), "501 502 342 ") << "and puts on the default";
  wear({610, 611});
  EXPECT_EQ(worn(), "501 502 342 611 ") << "there is one hand";
  wear({611});
  EXPECT_EQ(worn(), "501 502 342 ");
}

TEST_F(Dressing, keepsWhatGoesTogether) {
  wear({501, 503, 504, 520});
  attach(520);
  EXPECT_EQ(worn(), "501 520 ") << "an outfit is in place of both halves";
  wear({503});
  attach(503);
  EXPECT_EQ(worn(), "501 503 343 ");
  wear({511});
  attach(511);
  EXPECT_EQ(worn(), "503 343 511 ") << "a face is a head";
  clothes.deletePart(1, 511, 1);
  EXPECT_EQ(worn(), "503 343 ");
}

TEST_F(Dressing, changesTheWholeOutfit) {
  wear({501, 503, 600});
  const auto shirt = clothes.getSeriByID(503), tail = clothes.getSeriByID(600);
  clothes.SetListPart(std::vector<int16_t>{503, 600, 504, 9999});
  clothes.SetListPart(std::vector<int16_t>{503, 600, 502});
  EXPECT_EQ(worn(), "503 600 502 ");
  EXPECT_EQ(clothes.getSeriByID(503), shirt) << "its model stays";
  EXPECT_NE(clothes.getSeriByID(600), tail);
  clothes.RemovePart_Temp();
  EXPECT_EQ(worn(), "503 600 502 ") << "nothing was kept";
  wear({515});
  clothes.removePartAll(true);
  EXPECT_EQ(worn(), "515 ");
  clothes.SetListPart({});
  EXPECT_EQ(worn(), "");
}

TEST_F(Dressing, holdsFoodInPlaceOfWhatItHeld) {
  wear({610});
  own->addPartFood(611);
  EXPECT_EQ(worn(), "611 ");
  own->SetMoveTo({0, 0, 50}, -1, false);
  EXPECT_EQ(worn(), "610 ");
}

TEST(Parts, drawOtherModelsThanTheirOwn) {
  ItemPart part(700);
  for (const auto& [data, model] : {std::pair(10, 9998), {1, 9997}, {9999, 700}, {42, 42}}) {
    part.idData = int16_t(data);
    EXPECT_EQ(part.model(3), model);
  }
  part.idPart2 = 500;
  EXPECT_EQ(part.model(3), 42);
  EXPECT_EQ(part.model(4), 500);
}

TEST_F(Dressing, isToldByTheServer) {
  const auto receive = [](const char* pattern, int8_t command = Cmd_Message::CHANGE_CLOTH_MIREL) {
    Message message(command, bytesOf(pattern));
    GlobalMessageHandler::gI().onMessage(message);
  };
  wear({501});
  receive("00000007 0002 01F6 01F7 00 0003 01F6 00 01F7 01 00 0005");
  EXPECT_EQ(worn(), "502 503 ");
  EXPECT_EQ(own->nextAction, 24) << "it looks at its new shirt";
  EXPECT_EQ(clothes.getSeriByID(503)->particalUpgrade.size(), 1u);
  EXPECT_ANY_THROW(receive("00000007 0002 01F5"));
  receive("00000063 0001 01F5");
  receive("00000007 0000");
  EXPECT_EQ(worn(), "502 503 ");

  own->idImgVip = 5;
  receive("01 00000007 02 0011 0012", Cmd_Message::UPDATE_ALL_IMG_PLAYER);
  EXPECT_EQ(own->idImgRank, 18);
  EXPECT_EQ(own->idImgVip, -1) << "what is not told is gone";
  receive("02 00000007 00FF0000 000000FF", Cmd_Message::UPDATE_ALL_IMG_PLAYER);
  EXPECT_EQ(own->nameColor, 0xFF0000);
}

}  // namespace
