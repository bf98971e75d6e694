/*
 * Pins down the list class, the binary reader and writer, and the UTF-8 helpers at their edges.
 * The writer's output is compared as literal bytes and the reader is fed literal bytes, so an
 * error made alike in both would still show. Numbers are big-endian and a text follows its length
 * in two bytes. The reader moves its position only when a read succeeds, and that position is part
 * of a copied reader.
 */
#include <gtest/gtest.h>

#include <limits>

#include "client/base/MyVector.h"
#include "client/earlier/DataStreams.h"
#include "engine/core/utf8.h"

namespace {

TEST(MyVector, checksIndicesButAppendsPastTheEnd) {
  MyVector<int> list{1, 2, 1};
  list.insertElementAt(9, 0);
  list.insertElementAt(7, list.size() + 5);
  EXPECT_EQ(list, (MyVector<int>{9, 1, 2, 1, 7}));
  // Removes the first 1 only, leaving {9, 2, 1, 7}; the 100 is not in the list and removing it
  // changes nothing.
  list.removeElement(1);
  list.removeElement(100);
  list.removeElementAt(0);
  list.setElementAt(5, 0);
  EXPECT_EQ(list, (MyVector<int>{5, 1, 7}));
  EXPECT_THROW(list.elementAt(3), std::out_of_range);
  EXPECT_THROW(list.setElementAt(0, 3), std::out_of_range);
  EXPECT_THROW(list.removeElementAt(size_t(-1)), std::out_of_range);
  MyVector<int> other{4};
  list.copyTo(other);
  list.removeAllElements();
  EXPECT_EQ(other.size(), 3u);
}

TEST(Streams, bytesOnTheWire) {
  myWriter w;
  w.writeByte(-2);
  w.WriteBool(true);
  w.writeShort(70000);
  w.writeInt(-2);
  w.writeUTF("");
  w.writeUTF("Tạo");
  w.writeUTF(nullptr);
  w.writeShort3({12.9f, -3.7f, 0});
  // Floats lose their fraction towards zero, so -3.7 above becomes -3 (FF FD). NaN is written as
  // 0, and 1e20 is held at the largest int, 7F FF FF FF.
  w.writeInt3({-1, std::numeric_limits<float>::quiet_NaN(), 1e20f});
  w.write(Bytes{1, 2});
  const Bytes expected{0xFE, 1,   0x11, 0x70, 0xFF, 0xFF, 0xFF, 0xFE, 0,    0,    0,
                       5,    'T', 0xE1, 0xBA, 0xA1, 'o',  0,    4,    'n',  'u',  'l',
                       'l',  0,   12,   0xFF, 0xFD, 0,    0,    0xFF, 0xFF, 0xFF, 0xFF,
                       0,    0,   0,    0,    0x7F, 0xFF, 0xFF, 0xFF, 1,    2};
  EXPECT_EQ(w.getData(), expected);
}

TEST(Streams, readsSignsWidthsAndPositions) {
  myReader r(
      Bytes{0xFE, 0xFE, 2, 0xFF, 0xFE, 0xFF, 0xFE, 0x80, 0, 0, 0, 0, 0, 0, 1, 0xFF, 0xFF, 0, 10, 0x80, 0});
  EXPECT_EQ(r.ReadByte(), 254);
  EXPECT_EQ(r.readSByte(), -2);
  EXPECT_TRUE(r.ReadBool());
  EXPECT_EQ(r.readShort(), -2);
  EXPECT_EQ(r.ReadUShort(), 65534);
  EXPECT_EQ(r.readLong(), std::numeric_limits<int64_t>::min() + 1);
  EXPECT_EQ(r.ReadShort3(), engine::Vec3(-1, 10, -32768));
  EXPECT_EQ(r.available(), 0u);
  EXPECT_EQ(r.getData().size(), 21u);
}

TEST(Streams, aShortRecordThrowsAndStaysWhereItWas) {
  myReader r(Bytes{0, 1, 2});
  EXPECT_THROW(r.readInt(), BadRecord);
  // Works only because the failed readInt consumed nothing: the bytes 0 and 1 are still there to
  // give 1.
  EXPECT_EQ(r.readShort(), 1);
  EXPECT_THROW(r.readShort(), BadRecord);
  EXPECT_EQ(r.ReadByte(), 2);
  EXPECT_THROW(r.ReadByte(), BadRecord);
  EXPECT_THROW(myReader().ReadByte(), BadRecord);
}

TEST(Streams, lengthsFromOutsideAreBounded) {
  // The length 80 00 is negative as a signed short and is refused. A length that is merely too
  // large is cut to what is left, so 7F FF before two letters reads as "ab".
  EXPECT_THROW(myReader(Bytes{0x80, 0, 'a'}).ReadUTF(), BadRecord);
  EXPECT_THROW(myReader(Bytes{1, 2}).ReadBytes(-1), BadRecord);
  EXPECT_EQ(myReader(Bytes{0x7F, 0xFF, 'a', 'b'}).ReadUTF(), "ab");
  EXPECT_EQ(myReader(Bytes{1, 2}).ReadBytes(std::numeric_limits<int64_t>::max()), (Bytes{1, 2}));
  DataInputStream in(Bytes{1, 2});
  Bytes buffer(4, 9);
  EXPECT_EQ(in.readFully(buffer), 2u);
  EXPECT_EQ(buffer, (Bytes{1, 2, 9, 9}));
}

TEST(Streams, aCopyOutlivesTheFirstReader) {
  myReader copy;
  {
    myReader first(Bytes{1, 2});
    first.ReadByte();
    copy = first;
  }
  EXPECT_EQ(copy.ReadByte(), 2);
}

TEST(Streams, aLongTextIsCutAtACharacter) {
  std::string letters;
  for (int i = 0; i < 11000; ++i) letters += "ạ";  // three bytes each: 32,767 is in the middle of one
  myWriter w;
  w.writeUTF(letters);
  myReader r(w.takeData());
  // 32,766 is 10,922 characters of three bytes, the most that fit into 32,767. That nothing is
  // left over shows that the written length was shortened together with the text.
  EXPECT_EQ(r.ReadUTF(), letters.substr(0, 32766));
  EXPECT_EQ(r.available(), 0u);
}

TEST(Utf8, brokenSequencesReadAsOneCharacterEach) {
  struct Case {
    std::string bytes, reads;
  };
  // A sequence cut short gives one replacement for its valid beginning, but where the second byte
  // is already impossible, as in the surrogate, each byte is replaced by itself.
  for (const Case& c : std::vector<Case>{{"Việt 🌸", "Việt 🌸"},
                                         {"a\xE1\xBA", "a\uFFFD"},                // cut short
                                         {"\xE1\xBA!", "\uFFFD!"},                // the next one is kept
                                         {"\x80\xFF", "\uFFFD\uFFFD"},            // nothing begins so
                                         {"\xC0\xAF", "\uFFFD\uFFFD"},            // overlong "/"
                                         {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},  // a surrogate
                                         {"\xF4\x90\x80\x80", "\uFFFD\uFFFD\uFFFD\uFFFD"}}) {
    EXPECT_EQ(engine::repaired(c.bytes), c.reads);
    EXPECT_EQ(engine::countCharacters(c.bytes), engine::toCharacters(c.reads).size());
    EXPECT_EQ(engine::fromCharacters(engine::toCharacters(c.bytes)), c.reads);
  }
  EXPECT_EQ(engine::firstBytes("aạ", 3), "a");
  EXPECT_EQ(engine::firstBytes("aạ", 4), "aạ");
}

}  // namespace
