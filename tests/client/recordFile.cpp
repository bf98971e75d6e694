/*
 * Checks that recorded matches survive being written to bytes and read back. The sample match goes
 * through recordFile::write and recordFile::read, and the result is written once more, so that
 * equal bytes stand for equal records. A second test builds the older layout by hand with myWriter
 * and reads it as version -1. The last one cuts the bytes short at many places and expects no
 * record from them.
 */
#include "client/match/recordFile.h"

#include <gtest/gtest.h>

#include "client/base/myWriter.h"
#include "client/match/Dance.h"

namespace {

// The second dancer has neither moves nor results, so empty lists are written beside filled ones.
// The style is a parameter because the same match is saved once as 4K and once as bubble.
RecordDance sample(int style) {
  RecordDance record;
  record.musicName = "Kites (Easy)";
  record.name = "Player: Lan, Hoa";
  record.DanceMode = Dance::MODE_GROUP, record.DanceStyle = style, record.level = 2;
  record.idM = 3, record.danceMapIndex = 1, record.isBeachMap = true;
  record.screen = {2400, 1080};
  record.dancers = {
      {1000, 1, "Lan", {10, 260}, {{1000, 0, 4, 950, 3, 12, 5, -2, 1}, {1000, 3, 5, 950, 0, 12}}},
      {2, 2, "Hoa", {}, {}}};
  record.arr = {1, 2, 3};
  record.command = 63;
  record.msg = {0, 3, 9};
  record.listKeyMainChar = {{.timeKey = 70'000, .keyState = 1}, {.timeKey = 80'000, .keyState = 0}};
  // 300 does not fit into a byte, so this action needs a wider field than the single byte that the
  // older layout has for it.
  record.listRecordAction = {{2, 90'000, 300}, {2, 95'000, RecordAction::kLeft}};
  record.listCoupleInfo = {{{{1000, 20'000'001}}, {1000, 20'000'001}, {5, 6}}};
  record.finishDetail = {{1000, 950, 10, 20, 1, 12, 30, 4, 2, 1, 14, 2}, {.idUser = -1}};
  record.infoFinish = "Well danced!";
  return record;
}

TEST(RecordFile, keepsAllOfAMatch) {
  std::vector<RecordDance> all{sample(Dance::STYLE_4K), sample(Dance::STYLE_BUBBLE)};
  // Unlike the sample's keys, this one also has a place, a finger, a result and a direction, which
  // the round trip in the bubble style must keep.
  all[1].listKeyMainChar = {
      {.timeKey = 70'000, .keyState = 15, .x = 640, .y = 360, .fingerId = 2, .result = 1, .dir = 7}};
  const Bytes bytes = recordFile::write(all);
  const recordFile::Contents read = recordFile::read(bytes, recordFile::kVersion);
  ASSERT_TRUE(read.isWhole);
  // Writing the read records again compares every written field at once. A field that the writer
  // leaves out would go unnoticed here, so a new field needs its own expectation below.
  EXPECT_EQ(recordFile::write(read.records), bytes);
  const RecordDance& first = read.records[0];
  EXPECT_EQ(first.dancers[0].listResut[0].numberBonus, -2);
  EXPECT_EQ(first.listRecordAction[0].action, 300);
  EXPECT_EQ(first.listCoupleInfo[0].idInviteDance[0].second, 20'000'001);
  EXPECT_TRUE(first.finishDetail[1].hasLeft());
  EXPECT_EQ(read.records[1].listKeyMainChar[0].dir, 7);
  EXPECT_EQ(read.records[1].screen, engine::Vec2(2400, 1080));
}

TEST(RecordFile, readsTheFirstForm) {
  myWriter out;
  out.writeShort(1);
  out.writeUTF("Kites");
  out.writeUTF("Player: Lan");
  for (const int number : {0, 0, 1}) out.writeInt(number);  // mode, style, level
  out.writeShort(3);
  out.writeInt(0);
  for (const int byte : {0, 1}) out.writeByte(byte);  // in town, one dancer
  out.writeInt(1000);
  out.writeByte(1);
  out.writeUTF("Lan");
  out.writeByte(0);
  out.writeInt(0);
  out.writeByte(63);
  out.writeInt(0);
  out.writeShort(1);  // one result, without a bonus
  out.writeInt(1000);
  out.writeByte(2);
  out.writeShort(4);
  out.writeInt(950);
  out.writeShort(0);
  out.writeInt(0);
  out.writeShort(0);
  out.writeShort(1);  // one action, of a byte
  out.writeInt(1000);
  out.writeInt(50);
  out.writeByte(-99);
  out.writeByte(0);
  out.writeUTF("The end");
  out.writeByte(0);
  const auto read = recordFile::read(out.getData(), -1);
  ASSERT_TRUE(read.isWhole);
  const RecordDance& record = read.records.at(0);
  EXPECT_EQ(record.dancers[0].listResut[0].score, 950);
  EXPECT_EQ(record.listRecordAction[0].action, RecordAction::kLeft);
  EXPECT_EQ(record.infoFinish, "The end");
}

TEST(RecordFile, everyCutIsFound) {
  const Bytes bytes = recordFile::write({sample(Dance::STYLE_4K)});
  constexpr size_t kScreen = 4;  // behind the record, which does without
  // The sizes 2, 7, 12 and so on cut between fields and inside them. They stop before the last
  // four bytes, because a record without its screen still counts as whole.
  for (size_t size = 2; size < bytes.size() - kScreen; size += 5) {
    const auto read = recordFile::read(BytesView(bytes).first(size), recordFile::kVersion);
    EXPECT_TRUE(!read.isWhole && read.records.empty()) << size;
  }
}

}  // namespace
