/*
 * Checks that the built templates have no problems, then opens the gallery and presses each of its
 * tabs at four window sizes to see that the texts fit.
 */
#include <gtest/gtest.h>

#include "client/app/scenes/DeveloperScene.h"
#include "client/world/Show.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/render/Window.h"
#include "engine/templates/Binding.h"
#include "engine/ui/Button.h"
#include "tests/client/looks.h"

using namespace engine;

namespace {

struct TemplatesTest : testing::Test {
  // With virtual time, what happens doesn't depend on how fast the machine is.
  TemplatesTest() { gameClock().useVirtualTime(); }
  ~TemplatesTest() override { endSingles(); }
};

TEST_F(TemplatesTest, allAreWhole) {
  for (auto& problem : checkTemplates()) ADD_FAILURE() << problem;
  EXPECT_FALSE(Show::isOn()) << "a prototype directs people";
}

TEST_F(TemplatesTest, theGalleryFitsEveryScreen) {
  DeveloperScene::start("gallery");
  Object& tabs = *scene().find("/Canvas/Gallery/Top/Tabs");
  for (Vec2 size : {Vec2(1920, 1080), Vec2(1440, 1080), Vec2(2400, 1080), Vec2(1280, 576)}) {
    window().resize(int(size.x), int(size.y));
    for (auto& tab : tabs.children()) {
      tab->need<Button>().press();
      // A frame has to run after the press, so that the new tab is laid out before its texts are
      // measured.
      loop().runFrame(false);
      expectTextsToFit(tab->name + " at " + std::to_string(int(size.x)) + ": ");
    }
  }
}

}  // namespace
