#include "engine/templates/Binding.h"

#include <gtest/gtest.h>

#include "client/app/scenes/DeveloperScene.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/render/Window.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/spaces.h"

using namespace engine;

namespace {

struct TemplatesTest : testing::Test {
  TemplatesTest() { gameClock().useVirtualTime(); }
  ~TemplatesTest() override { endSingles(); }
};

TEST_F(TemplatesTest, allAreWhole) {
  for (auto& problem : checkTemplates()) ADD_FAILURE() << problem;
}

// Texts that stick out of their rectangle or of the screen.
void expectTextsToFit(const std::string& when) {
  const Area screen{Vec2(0), screenSize()};
  for (Label* label : scene().find("/Canvas")->getBelow<Label>(false)) {
    if (label->text().empty()) continue;
    const float unit = label->object().worldScale().y;
    const Area place = label->rect().onScreen();
    for (auto& line : label->placed().lines()) {
      const Area letters{{place.min.x + line.left * unit, place.max.y + line.bottom * unit},
                         {place.min.x + (line.left + line.width) * unit, place.max.y + line.top * unit}};
      EXPECT_TRUE(place.grown(6).contains(letters.min) && place.grown(6).contains(letters.max))
          << when << label->object().path() << " is too small for " << label->text();
      EXPECT_TRUE(letters.min.x >= 0 && letters.max.x <= screen.max.x) << when << label->object().path();
    }
  }
}

TEST_F(TemplatesTest, theGalleryFitsEveryScreen) {
  DeveloperScene::start("gallery");
  Object& tabs = *scene().find("/Canvas/Gallery/Top/Tabs");
  for (Vec2 size : {Vec2(1920, 1080), Vec2(1440, 1080), Vec2(2400, 1080), Vec2(1280, 576)}) {
    window().resize(int(size.x), int(size.y));
    for (auto& tab : tabs.children()) {
      tab->need<Button>().press();
      loop().runFrame(false);
      expectTextsToFit(tab->name + " at " + std::to_string(int(size.x)) + ": ");
    }
  }
}

}  // namespace
