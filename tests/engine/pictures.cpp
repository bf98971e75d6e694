/*
 * Loads the listed pictures through the resources and compares each with its row, then draws sixty
 * together and again one by one to compare the bytes. The last test follows a single texture whose
 * size is known before its image is drawn, through forgetting, drawing again and a change by hand.
 */
#include "engine/resources/Pictures.h"

#include "engine/core/log.h"
#include "engine/core/runTogether.h"
#include "engine/text/drawPicture.h"
#include "tests/engine/EngineTest.h"

using namespace engine;

namespace {

using PictureTest = EngineTest;

// Looks at the alpha bytes alone, at 3, 7, 11 and so on; an image without one above 100 counts as
// empty.
bool shows(const Image& image) {
  for (size_t i = 3; i < image.rgba.size(); i += 4)
    if (image.rgba[i] > 100) return true;
  return false;
}

TEST_F(PictureTest, everyRowOfTheManifestCanBeDrawn) {
  EXPECT_GT(allPictures().size(), 200u);
  for (const PictureRow* row : allPictures()) {
    const TexturePtr texture = resources().load<Texture>(row->path);
    ASSERT_TRUE(texture) << row->path;
    EXPECT_EQ(texture->width(), row->width) << row->path;
    EXPECT_TRUE(shows(texture->image())) << row->path;
  }
  for (auto& line : recentLog()) EXPECT_FALSE(line.starts_with("the picture ")) << line;
}

TEST_F(PictureTest, areTheSameWhenSeveralAreDrawnAtOnce) {
  std::vector<const PictureRow*> rows = allPictures();
  rows.resize(60);
  std::vector<Image> images(rows.size());
  std::vector<std::function<void()>> jobs;
  for (size_t i = 0; i < rows.size(); ++i)
    jobs.emplace_back([&image = images[i], row = rows[i]] { image = drawPicture(*row); });
  // This exception must neither leave runTogether nor keep the other jobs from finishing their
  // pictures.
  jobs.emplace_back([] { throw std::runtime_error("expected in this test"); });
  runTogether(std::move(jobs));
  for (size_t i = 0; i < rows.size(); ++i)
    EXPECT_TRUE(images[i].rgba == drawPicture(*rows[i]).rgba) << rows[i]->path;
}

TEST_F(PictureTest, aPathWithoutARowGivesNone) { EXPECT_FALSE(resources().load<Texture>("hd/nothing")); }

TEST_F(PictureTest, aDrawnPictureWaitsUntilItIsSeen) {
  int drawn = 0;
  Texture texture(4, 2, [&] {
    ++drawn;
    Image fine(8, 4);
    // A row has 8 * 4 = 32 bytes, so its left four pixels become white and its right four opaque
    // black. At the size of 4 x 2 that leaves columns 0 and 1 white.
    for (size_t i = 0; i < fine.rgba.size(); ++i) fine.rgba[i] = i % 4 == 3 || i % 32 < 16 ? 255 : 0;
    return fine;
  });
  EXPECT_EQ(texture.width(), 4);
  EXPECT_EQ(drawn, 0);
  EXPECT_EQ(texture.image().width, 8);
  texture.forget();
  EXPECT_EQ(texture.image().width, 8);
  EXPECT_EQ(drawn, 2);
  // Who works on pixels finds as many as the size says.
  texture.setPixel(3, 0, {1, 0, 0, 1});
  EXPECT_EQ(texture.pixel(0, 1), Color(1, 1, 1, 1));
  EXPECT_EQ(texture.pixel(3, 1), Color(0, 0, 0, 1));
  EXPECT_EQ(texture.pixel(3, 0), Color(1, 0, 0, 1));
  texture.forget();  // it could not be drawn again like this
  EXPECT_EQ(texture.image().width, 4);
  EXPECT_EQ(drawn, 2);
}

}  // namespace
