/*
 * Checks how objects are made from XML templates: their fields and links, included templates,
 * model files, live copies, the parts a component asks for, and the messages for wrong input. The
 * components at the top are registered under the names that the templates use.
 * TemplateTest::make() loads a text as it.xml and makes an instance, or returns null after a
 * failed load. Further files have to be in files.all before that, since make() works on a copy of
 * it.
 */
#include <gtest/gtest.h>

#include "engine/core/Object.h"
#include "engine/core/log.h"
#include "engine/resources/Model.h"
#include "engine/templates/Binding.h"
#include "engine/templates/LayerNames.h"
#include "engine/templates/Reader.h"
#include "engine/templates/Template.h"
#include "tests/engine/EngineTest.h"
#include "tests/engine/Files.h"

using namespace engine;

namespace {

enum class Mood { Calm, Wild };

struct Lamp : Behaviour {
  float power = 1;
  std::vector<Color> colors;
  Curve glow;
  Mood mood = Mood::Calm;
  Ref<Object> pole;
  std::vector<Ref<Lamp>> others;
  // childrenWhenCreated stays -1 if created() is not called.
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

struct Street : Component {
  Ref<Lamp> first;
  Ref<Object> sign, extra;
  std::array<Ref<Lamp>, 2> row;
  void created() override;
};

}  // namespace

// This specialises a template of namespace engine, so it stands outside the unnamed namespace, and
// it has to come before the registration of Lamp below uses it.
template <>
inline constexpr engine::Choice<Mood> engine::choices<Mood>[] = {{"calm", Mood::Calm}, {"wild", Mood::Wild}};

namespace {
// The string behind text is private, so that field goes through a getter and a setter. click
// becomes an operation that a WiredCall can name.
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
const Registered<Street> street("TestStreet");
// The braces stand for the index in the array: row[0] is Row/Lamp0 and row[1] is Row/Lamp1. A
// missing part() is reported by checkTemplates, a missing optionalPart() isn't.
const Binding<Street> streetParts({part("Row/First", &Street::first), part("Sign", &Street::sign),
                                   optionalPart("Extra", &Street::extra), part("Row/Lamp{}", &Street::row)});
void Street::created() { streetParts.bind(*this, object()); }

const Registered<Switch> wired("TestSwitch", {field("onPress", &Switch::onPress)});

const LayerNames layerNames({{"attic", 4}});

struct TemplateTest : EngineTest {
  Files files;
  // The text goes into a copy of the files, so files.all gets no it.xml, and that copy is gone
  // when the call returns.
  Object* make(const std::string& text) {
    Files library;  // what is made of it lives on
    library.all = files.all;
    library.all["it.xml"] = text;
    auto found = library.load<Template>("it");
    return found ? &instantiate(*found) : nullptr;
  }
};

TEST_F(TemplateTest, makesObjectsWithTheirFieldsAndLinks) {
  // A component written without a name is added to the object around it; with a name it makes a
  // child object that has the component. So Pole and Second are objects, though they are written
  // as TestLamp.
  Object* top = make(R"(
    <Object name="Street" layer="11" tag="shop" position="1 2 3" rotation="0 90 0" scale="2">
      <TestLamp power="2.5" colors="#ff0000, 0 1 0 0.5" glow="0 0, 1 2, 3 2" mood="wild" pole="Row/Pole"
                others="Row/Pole, Second">
        <text>two &lt; three, really</text>
      </TestLamp>
      <Object name="Row"> <TestLamp name="Pole" active="false"/> </Object>
      <TestLamp name="Second" power="3" layer="attic"/>
    </Object>)");
  ASSERT_TRUE(top);
  auto& lamp = top->need<Lamp>();
  EXPECT_EQ(top->tag, "shop");
  EXPECT_EQ(top->localPosition(), Vec3(1, 2, 3));
  EXPECT_EQ(top->localScale(), Vec3(2));
  EXPECT_NEAR(top->euler().y, 90, 1e-3f);
  EXPECT_EQ(lamp.power, 2.5f);
  EXPECT_EQ(lamp.colors, (std::vector<Color>{{1, 0, 0, 1}, {0, 1, 0, 0.5f}}));
  // The keys are pairs of place and value: halfway between 0 0 and 1 2 the value is 1, and beyond
  // the last key, at 3, its value 2 stays.
  EXPECT_EQ(lamp.glow.at(0.5f), 1);
  EXPECT_EQ(lamp.glow.at(99), 2);
  EXPECT_EQ(lamp.mood, Mood::Wild);
  EXPECT_EQ(lamp.text(), "two < three, really");
  // These are Row and Second, so the children are there before created() is called. Pole is a
  // grandchild and doesn't count.
  EXPECT_EQ(lamp.childrenWhenCreated, 2);
  Object* pole = top->find("Row/Pole");
  EXPECT_EQ(lamp.pole.get(), pole) << "of this copy, not of the prototype";
  EXPECT_EQ(lamp.others[1]->power, 3);
  EXPECT_FALSE(pole->active());
  EXPECT_EQ(pole->layer, 11) << "from above";
  EXPECT_EQ(top->find("Second")->layer, 4);
}

TEST_F(TemplateTest, includesOthersAndChangesThem) {
  files.all["parts/button.xml"] = R"(
    <Object name="Button" layer="5">
      <TestSwitch onPress="TestLamp.click 1"/>
      <TestLamp power="1"/>
      <TestLamp name="Text" text="free"/>
    </Object>)";
  // Attributes of an Include change the root of the included template, whether they belong to the
  // object, like position, or to its component, like power. A Change does the same for the child
  // at its path, and a component that is there already is changed in place.
  Object* top = make(R"(
    <Object layer="5">
      <TestLamp pole="Ok"/>
      <Include template="parts/button" name="Ok" power="7" position="1 1 1">
        <Change path="Text" text="OK"/>
        <TestSwitch onPress="TestLamp.click 2"/>
        <Object name="More"/>
      </Include>
      <Include template="parts/button" layer="6"/>
    </Object>)");
  ASSERT_TRUE(top);
  EXPECT_EQ(top->name, "it") << "like its file";
  Object *ok = top->find("Ok"), *plain = top->find("Button");
  EXPECT_EQ(top->need<Lamp>().pole.get(), ok) << "found by its name, though it comes later";
  EXPECT_EQ(ok->need<Lamp>().power, 7);
  EXPECT_EQ(ok->localPosition(), Vec3(1));
  EXPECT_EQ(ok->find("Text")->need<Lamp>().text(), "OK");
  EXPECT_TRUE(ok->find("More"));
  EXPECT_EQ(ok->getBelow<Switch>().size(), 1u) << "changed, not added";
  ok->need<Switch>().onPress();
  // One press gives 2: the new call has replaced the old one, else it would be 1 or 3.
  EXPECT_EQ(ok->need<Lamp>().clicked, 2);
  EXPECT_EQ(plain->need<Lamp>().clicked, 0);
  EXPECT_EQ(plain->find("Text")->need<Lamp>().text(), "free");
  EXPECT_EQ(plain->find("Text")->layer, 6);
}

TEST_F(TemplateTest, copiesLiveObjects) {
  Object* top = make(R"(
    <Object name="Street">
      <TestLamp pole="Pole"/> <TestSwitch onPress="TestLamp.click 3"/>
      <TestLamp name="Pole" active="false" enabled="false"/>
    </Object>)");
  ASSERT_TRUE(top);
  auto& lamp = top->need<Lamp>();
  Object& outside = Object::make("outside");
  // Changed after the object was made, so the copy has to take the live value and not that of the
  // template.
  lamp.setText("changed");
  lamp.others = {&top->find("Pole")->need<Lamp>(), &outside.add<Lamp>()};
  Object& other = copy(*top, top->find("Pole"));
  auto& copied = other.need<Lamp>();
  EXPECT_EQ(copied.text(), "changed");
  EXPECT_EQ(copied.pole.get(), other.find("Pole"));
  EXPECT_EQ(&copied.others[0]->object(), other.find("Pole"));
  EXPECT_EQ(&copied.others[1]->object(), &outside) << "a link that leads out stays";
  EXPECT_FALSE(copied.others[0]->enabledSelf());
  other.need<Switch>().onPress();
  EXPECT_EQ(copied.clicked, 3);
  EXPECT_EQ(lamp.clicked, 0);
}

TEST_F(TemplateTest, takesATreeOrOneNodeFromAModel) {
  Model model;
  // parent is an index into nodes. body and driver have none, so they become the two children of
  // Car, and the wheel stands at (1, 0, 0) + (0, 5, 0) = (1, 5, 0).
  model.nodes.push_back({.name = "body", .position = {1, 0, 0}});
  model.nodes.push_back({.name = "wheel", .parent = 0, .position = {0, 5, 0}});
  model.nodes.push_back({.name = "rim", .parent = 1});
  model.nodes.push_back({.name = "driver"});
  files.all["car.glb"] = textOf(writeGlb(model));
  Object* top = make(R"(
    <Object>
      <Model file="car" name="Car" layer="5"> <Change path="body/wheel" tag="round"/> </Model>
      <Model file="car" node="body/wheel" position="9 9 9"> <TestLamp/> </Model>
    </Object>)");
  ASSERT_TRUE(top);
  Object *whole = top->find("Car"), *wheel = top->find("wheel");
  EXPECT_EQ(whole->children().size(), 2u);
  EXPECT_EQ(whole->find("body/wheel")->position(), Vec3(1, 5, 0));
  EXPECT_EQ(whole->find("body/wheel")->tag, "round");
  EXPECT_EQ(whole->find("body/wheel/rim")->layer, 5);
  // A node taken alone brings what is below it, while the position given in the template replaces
  // its own.
  EXPECT_EQ(wheel->position(), Vec3(9));
  EXPECT_TRUE(wheel->find("rim") && wheel->get<Lamp>());
}

TEST_F(TemplateTest, refusesWhatIsWrongAndSaysWhere) {
  files.all["loop.xml"] = R"(<Object><Include template="loop2"/></Object>)";
  files.all["loop2.xml"] = R"(<Object><Include template="loop"/></Object>)";
  std::string deep, wide = "<Object>";
  for (int i = 0; i < 5000; ++i) deep += "<Object>";
  for (int i = 0; i < 5000; ++i) deep += "</Object>";
  for (int i = 0; i < 60; ++i) wide += R"(<Include template="wide0"/>)";
  files.all["wide0.xml"] = wide + "</Object>";
  // Each turn writes the next file with 60 includes of the level before, so wide3 includes wide2,
  // which includes wide1, which includes wide0. With wide0 a single object in the end, wide3 asks
  // for 60 * 60 * 60 = 216000 of them.
  for (auto& level : {"wide0", "wide1", "wide2"}) {
    std::string next = std::string("wide") + char(level[4] + 1);
    files.all[next + ".xml"] = files.all["wide0.xml"];
    auto& text = files.all[next + ".xml"];
    // The first turn replaces wide0 by itself; without ++at the search would find the same place
    // again without end.
    for (size_t at = 0; (at = text.find("wide0", at)) != text.npos; ++at) text.replace(at, 5, level);
  }
  files.all["wide0.xml"] = "<Object/>";

  struct Case {
    std::string text, says;
  };
  for (auto& [text, says] : std::vector<Case>{
           {"<Object>\n<Nothing/></Object>", "it.xml:2: nothing is called Nothing"},
           {"<Object>\n<TestLamp\npower='x'/></Object>", "it.xml:2: power: 'x' is no such number"},
           {"<Object><TestLamp height='2'/></Object>", "it.xml:1: TestLamp without a name has no height"},
           {"<Picture size='9 9'>\n<Label size='2 2'/></Picture>",
            "it.xml:2: Label without a name has no size"},
           {"<Object>\n<Object layer='cellar'/></Object>", "it.xml:2: 'cellar' is no such number"},
           {"<Object><TestLamp mood='odd'/></Object>", "'odd' is none of calm, wild"},
           {"<Object><TestLamp pole='a/b'/></Object>", "there is no a/b"},
           {"<Object><TestLamp colors='#12'/></Object>", "'#12' is no colour"},
           {"<Object><TestSwitch onPress='TestLamp.jump'/></Object>", "TestLamp has no operation jump"},
           {"<Object><TestSwitch onPress='TestLamp.click'/></Object>", "no object here has a TestLamp"},
           {"<Object>\n<Object></Object>", "it.xml:2"},
           {"", "it.xml"},
           {"<Include template='loop'/>", "loop contains itself"},
           {"<Include template='wide3'/>", "too many objects"},
           {"<Include template='../../etc'/>", "there is no template ../../etc"},
           {deep, "too deep"}}) {
    log("before");
    EXPECT_FALSE(make(text)) << text.substr(0, 80);
    // The last line but one must still be the marker, so a failure logs exactly one message.
    EXPECT_EQ(recentLog().rbegin()[1], "before") << text.substr(0, 80);
    EXPECT_NE(recentLog().back().find(says), std::string::npos) << recentLog().back();
  }
  EXPECT_TRUE(scene().prototypes().children().empty()) << "nothing half-made stays";
}

TEST_F(TemplateTest, bindsPartsAndListsWhatIsMissing) {
  const char* text = R"(
    <Object name="Street">
      <TestStreet/>
      <Object name="Row">
        <TestLamp name="Lamp0"/>
        <Object name="First"/>
      </Object>
    </Object>)";
  Object* top = make(text);
  ASSERT_TRUE(top);
  auto& street = top->need<Street>();
  EXPECT_EQ(&street.row[0]->object(), top->find("Row/Lamp0"));
  EXPECT_FALSE(street.row[1] || street.first || street.sign);

  // make() wrote the text into its own copy, so checkTemplates needs it here once more.
  files.all["it.xml"] = text;
  auto problems = checkTemplates(files, {"it"});
  std::erase_if(problems, [](auto& each) { return !each.starts_with("it.xml"); });
  EXPECT_EQ(problems, (std::vector<std::string>{"it.xml:6: TestStreet wants a TestLamp on Row/First",
                                                "it.xml:2: TestStreet lacks Sign",
                                                "it.xml:4: TestStreet lacks Row/Lamp1"}));
}

}  // namespace
