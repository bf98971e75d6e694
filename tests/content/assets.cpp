// What the build made, seen as the client sees it.
#include <gtest/gtest.h>

#include <set>

#include "client/data/GameData.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "content/Built.h"
#include "content/home/HousePlan.h"
#include "content/versions.h"
#include "engine/animation/Animation.h"
#include "engine/animation/NamedClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Object.h"
#include "engine/core/log.h"
#include "engine/render/MeshRenderer.h"
#include "engine/resources/Pack.h"
#include "engine/resources/images.h"
#include "engine/templates/Template.h"
#include "engine/video/VideoFile.h"
#include "tests/engine/EngineTest.h"

using namespace engine;

namespace {

const std::set<std::string> kFilms{"7901", "7902"};  // what a scene's number also can stand for

struct ContentTest : EngineTest {
  const content::Built built;

  // Loads the template named like the asset from its pack and puts an instance into the scene;
  // null when the pack can't be opened or has no such template. Problems of the template are
  // reported but don't stop the test. The caller has to destroy the object.
  Object* make(AssetKind kind, const std::string& id) {
    const PackPtr pack = openPack(built.file(kind, id).value());
    const auto made = pack ? pack->load<Template>(id) : nullptr;
    if (!made) return nullptr;
    for (auto& problem : made->problems()) ADD_FAILURE() << problem;
    return &instantiate(*made);
  }
};

TEST_F(ContentTest, everyModelCanBeShown) {
  for (AssetKind kind :
       {AssetKind::Part, AssetKind::Scene, AssetKind::HouseModel, AssetKind::Clip, AssetKind::Song})
    for (auto& [id, about] : built.assets().of(kind)) {
      // Names the asset in each failure, since all of them run through the same checks.
      SCOPED_TRACE(content::nameOf(kind, id));
      // These two are films and not packs, so they have to be sorted out before make tries to open
      // them.
      if (kind == AssetKind::Scene && kFilms.contains(id)) {
        VideoFile film(std::make_shared<const Bytes>(built.file(kind, id).value()));
        EXPECT_GT(film.seconds(), 1);
        continue;
      }
      Object* object = make(kind, id);
      // Ends the whole test at the first asset that can't be made, because everything below uses
      // the object.
      ASSERT_TRUE(object);
      EXPECT_EQ(object->name, id) << "the client looks for the object by its number";
      if (kind == AssetKind::Clip) {
        auto* animation = object->get<Animation>();
        ASSERT_TRUE(animation);
        EXPECT_FALSE(animation->clipList().empty());
      }
      // This one has no sound to measure: it needs at least three children and clips that move
      // them.
      if (kind == AssetKind::Song && id == "8888") {  // the cameras of a match
        EXPECT_GE(object->children().size(), 3U);
        EXPECT_FALSE(object->need<Animation>().clipList().empty());
      } else if (kind == AssetKind::Song) {
        EXPECT_GT(object->need<SoundSource>().sound()->seconds(), 10);
      }
      // Removed at once, so that the objects of hundreds of assets don't pile up in the scene.
      object->destroy();
    }
}

TEST_F(ContentTest, everyPictureIsOne) {
  // A picture counts as good when decodeImage can read it without throwing; its size and content
  // aren't looked at.
  for (AssetKind kind : {AssetKind::PartIcon, AssetKind::HouseIcon, AssetKind::ActionIcon, AssetKind::Face,
                         AssetKind::Picture, AssetKind::ClanIcon})
    for (auto& [id, about] : built.assets().of(kind))
      EXPECT_NO_THROW(decodeImage(built.file(kind, id).value())) << content::nameOf(kind, id);
}

TEST_F(ContentTest, theClientReadsEveryTable) {
  for (size_t i = 0; i < size_t(TableId::Count); ++i) {
    const TableInfo& info = tableInfos()[i];
    // Where a table has a reader for the server's reply, that one is used, otherwise the plain
    // one.
    EXPECT_NO_THROW((info.readReply ? info.readReply : info.read)(built.table(TableId(i)))) << "table " << i;
  }
}

TEST_F(ContentTest, furnitureHasSeatsForAllWhoMayUseIt) {
  const auto file = readTable<HouseItemTable::File>(built.table(TableId::HouseItems));
  std::vector<HouseItemInfo> all = file.inside;
  all.insert(all.end(), file.outside.begin(), file.outside.end());
  // From the type of an item to the number of its seats; types that aren't listed are skipped. An
  // item of type 3 needs the children posS0, posS1 and posS2.
  const std::map<int, int> places{{1, 1}, {2, 2}, {3, 3}, {4, 1}, {5, 1}, {6, 2}};
  for (auto& item : all) {
    const auto wanted = places.find(item.type);
    if (wanted == places.end()) continue;
    Object* object = make(AssetKind::HouseModel, std::to_string(item.IDModel));
    ASSERT_TRUE(object) << item.name;
    for (int i = 0; i < wanted->second; ++i)
      EXPECT_TRUE(object->find("posS" + std::to_string(i))) << item.name;
    object->destroy();
  }
}

// Beside a wall, anything wider would come out in the next room.
TEST_F(ContentTest, furnitureStaysInItsCells) {
  constexpr float kCell = content::AreaPlan::kCell;
  // The table is a temporary; taking its member directly keeps it alive for the whole loop, which
  // a function returning a reference into it would not.
  for (auto& item : readTable<HouseItemTable::File>(built.table(TableId::HouseItems)).inside) {
    const std::string id = std::to_string(item.IDModel);
    // Such items have no model to measure, so a missing one is no failure here.
    if (!built.assets().find(AssetKind::HouseModel, id)) continue;  // wallpaper
    Object* object = make(AssetKind::HouseModel, id);
    ASSERT_TRUE(object) << item.name;
    for (const MeshRenderer* each : object->getBelow<MeshRenderer>()) {
      const Bounds seen = each->bounds();
      // The origin is the middle of one corner cell, and the item grows from there towards lower x
      // and higher z. With w 2 and h 3 it may reach from -1.5 to 0.5 cells in x and from -0.5 to
      // 2.5 in z.
      EXPECT_LE(seen.max.x, kCell / 2) << item.name;
      EXPECT_GE(seen.min.x, kCell * (0.5f - float(item.w))) << item.name;
      EXPECT_GE(seen.min.z, -kCell / 2) << item.name;
      EXPECT_LE(seen.max.z, kCell * (float(item.h) - 0.5f)) << item.name;
    }
    object->destroy();
  }
}

}  // namespace
