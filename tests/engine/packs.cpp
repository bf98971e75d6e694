/*
 * Writes packs in memory and opens them again, whole and damaged. carPack() is the good one: a
 * template that names a model, the model itself, a picture and raw bytes. The other packs are
 * derived from it or hold a single bad entry, and each must be refused with a single line in the
 * log.
 */
#include <gtest/gtest.h>
#include <zlib.h>

#include "engine/core/Later.h"
#include "engine/core/Object.h"
#include "engine/core/Pool.h"
#include "engine/core/log.h"
#include "engine/resources/Model.h"
#include "engine/resources/Pack.h"
#include "engine/resources/images.h"
#include "engine/templates/Template.h"
#include "tests/engine/EngineTest.h"

using namespace engine;

namespace {

Bytes bytesFrom(std::string_view text) {
  auto view = bytesOf(text);
  return {view.begin(), view.end()};
}

Bytes carPack() {
  Model model;
  model.nodes.push_back({.name = "body", .mesh = boxMesh(), .materials = {-1}});
  PackWriter writer;
  writer.add("2090.xml", bytesFrom(R"(<Object name="2090"> <Model file="car" name="Car"/> </Object>)"));
  writer.add("car.glb", writeGlb(model));
  writer.add("paint.png", encodePng(Image(8, 4)));
  writer.add("map9", bytesFrom("grid"));
  return writer.write();
}

struct PackTest : EngineTest {};

TEST_F(PackTest, whatIsTakenLivesOn) {
  PackPtr pack = openPack(carPack());
  ASSERT_TRUE(pack);
  auto car = pack->load<Template>("2090");
  auto paint = pack->load<Texture>("paint");
  EXPECT_EQ(pack->file("map9"), bytesFrom("grid"));
  EXPECT_EQ(readEntry(carPack(), "map9"), bytesFrom("grid"));
  EXPECT_EQ(readEntry(carPack(), "map8"), std::nullopt);
  EXPECT_FALSE(pack->file("map8") || pack->load<Template>("2091"));
  // With the pack gone, the template must still bring its model along: "Car/body" below comes from
  // car.glb, which the test never loaded itself.
  pack.reset();
  ASSERT_TRUE(car && paint);
  EXPECT_EQ(paint->width(), 8);
  EXPECT_TRUE(instantiate(*car).find("Car/body"));
  EXPECT_EQ(carPack(), carPack()) << "versions are made from the bytes";
}

TEST_F(PackTest, opensOnAWorker) {
  const Later<PackPtr> good([] { return openPack(carPack()); });
  const Later<PackPtr> bad([] { return openPack(bytesFrom("PK no zip")); });
  // Each round waits for the workers and then runs a frame. The limit ends the loop if a result
  // never comes.
  for (int i = 0; i < 1000 && !(good.done() && bad.done()); ++i) {
    pool().waitForAll();
    frames(1);
  }
  EXPECT_TRUE(*good.result());
  EXPECT_FALSE(*bad.result());
}

Bytes packOf(const std::string& name, Bytes content) {
  PackWriter writer;
  writer.add(name, std::move(content));
  return writer.write();
}

// A tiny file that says it holds a picture of 100,000 x 100,000 pixels.
Bytes hugePicture() {
  Bytes file = encodePng(Image(1, 1));
  auto putWord = [&](size_t place, uint32_t word) {
    // PNG stores the high byte first: 100,000 becomes 00 01 86 A0.
    for (int i = 0; i < 4; ++i) file[place + size_t(i)] = uint8_t(word >> (24 - 8 * i));
  };
  putWord(16, 100'000);
  putWord(20, 100'000);
  // The header's checksum covers its type and its 13 bytes of data. Without a new one the file
  // would be refused as damaged before anybody looked at the size.
  putWord(29, uint32_t(crc32(0, &file[12], 17)));
  return file;
}

TEST_F(PackTest, refusesDamageWithOneLine) {
  // The copy is taken before the byte is flipped, so each of the two has just one kind of damage.
  Bytes broken = carPack(), swelling = broken;
  broken[60] ^= 1;
  auto directory = std::ranges::search(swelling, bytesFrom("PK\x01\x02"));
  directory[27] = 0x7F;  // the unpacked size of the first entry: 2 GB
  std::map<std::string, Bytes> damaged{
      {"empty", {}},
      {"no zip", bytesFrom("<Object/>")},
      {"huge picture", packOf("a.png", hugePicture())},
      {"no picture", packOf("a.jpg", bytesFrom("hello"))},
      {"no model", packOf("a.glb", bytesFrom("glTF"))},
      {"swelling", swelling},
      {"changed byte", broken},
      {"cut short", Bytes(broken.begin(), broken.end() - 100)},
  };
  for (auto& [what, bytes] : damaged) {
    log("before");
    EXPECT_FALSE(openPack(bytes)) << what;
    // The last line but one is still "before", so the refusal wrote exactly one line.
    EXPECT_EQ(recentLog().rbegin()[1], "before") << what;
  }
}

}  // namespace
