#include <gtest/gtest.h>

#include "engine/core/Object.h"
#include "engine/core/log.h"
#include "engine/templates/Reader.h"
#include "engine/templates/Template.h"

using namespace engine;

namespace {

// Files that a test writes in place.
struct Files : Library {
  std::map<std::string, std::string> all;
  std::optional<Bytes> file(const std::string& name) const override {
    auto found = all.find(name);
    if (found == all.end()) return {};
    auto bytes = bytesOf(found->second);
    return Bytes(bytes.begin(), bytes.end());
  }
};

enum class Mood { Calm, Wild };

struct Lamp : Behaviour {
  float power = 1;
  std::vector<Color> colors;
  Curve glow;
  Mood mood = Mood::Calm;
  Ref<Object> pole;
  std::vector<Ref<Lamp>> others;
  int clicked = 0, childrenWhenCreated = -1;
  void created() override { childrenWhenCreated = int(object().children().size()); }
  void click(int number) { clicked += number; }
  std::string text() const { return text_; }
  void setText(const std::string& text) { text_ = text; }

 private:
  std::string text_;
};

struct Switch : Component {
  WiredCall onPress;
};

}  // namespace

template <>
inline constexpr engine::Choice<Mood> engine::choices<Mood>[] = {{"calm", Mood::Calm}, {"wild", Mood::Wild}};

namespace {
const Registered<Lamp> lamp("TestLamp", {
                                            field("power", &Lamp::power),
                                            field("colors", &Lamp::colors),
                                            field("glow", &Lamp::glow),
                                            field("mood", &Lamp::mood),
                                            field("pole", &Lamp::pole),
                                            field("others", &Lamp::others),
                                            field("text", &Lamp::text, &Lamp::setText),
                                            operation("click", &Lamp::click),
                                        });
const Registered<Switch> wired("TestSwitch", {field("onPress", &Switch::onPress)});

struct TemplateTest : testing::Test {
  Files files;
  ~TemplateTest() override {
    files.unloadUnused();
    endSingles();
  }
  Object* make(const std::string& text) {
    files.all["it.xml"] = text;
    auto found = files.load<Template>("it");
    return found ? &instantiate(*found) : nullptr;
  }
};

TEST_F(TemplateTest, makesObjectsWithTheirFieldsAndLinks) {
  Object* top = make(R"(
    <Object name="Street" layer="11" tag="shop" position="1 2 3" rotation="0 90 0" scale="2">
      <TestLamp power="2.5" colors="#ff0000, 0 1 0 0.5" glow="0 0, 1 2, 3 2" mood="wild" pole="Row/Pole"
                others="Row/Pole, Second">
        <text>two &lt; three, really</text>
      </TestLamp>
      <Object name="Row"> <TestLamp name="Pole" active="false"/> </Object>
      <TestLamp name="Second" power="3" layer="4"/>
    </Object>)");
  ASSERT_TRUE(top);
  auto& lamp = top->need<Lamp>();
  EXPECT_EQ(top->tag, "shop");
  EXPECT_EQ(top->localPosition(), Vec3(1, 2, 3));
  EXPECT_EQ(top->localScale(), Vec3(2));
  EXPECT_NEAR(top->euler().y, 90, 1e-3f);
  EXPECT_EQ(lamp.power, 2.5f);
  EXPECT_EQ(lamp.colors, (std::vector<Color>{{1, 0, 0, 1}, {0, 1, 0, 0.5f}}));
  EXPECT_EQ(lamp.glow.at(0.5f), 1);
  EXPECT_EQ(lamp.glow.at(99), 2);
  EXPECT_EQ(lamp.mood, Mood::Wild);
  EXPECT_EQ(lamp.text(), "two < three, really");
  EXPECT_EQ(lamp.childrenWhenCreated, 2);
  Object* pole = top->find("Row/Pole");
  EXPECT_EQ(lamp.pole.get(), pole) << "of this copy, not of the prototype";
  EXPECT_EQ(lamp.others[1]->power, 3);
  EXPECT_FALSE(pole->active());
  EXPECT_EQ(pole->layer, 11) << "from above";
  EXPECT_EQ(top->find("Second")->layer, 4);
}

}  // namespace
