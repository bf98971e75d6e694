/*
 * Runs the buttons and the two lists with which a screen chooses an effect and a filter, and shows
 * or hides names. created() binds the parts and has to come before begin(), which touches them. A
 * tap on a row goes through the function given to open() into ChangeEffect() or ChangeFilter(),
 * which store the choice and close the lists. The choices are kept as numbers for others to read;
 * only PixelEffect is switched from here.
 */
#include "client/media/EffectStrip.h"

#include "client/shell/Main.h"
#include "client/sky/PixelEffect.h"
#include "client/ui/Borrowed.h"
#include "client/ui/parts/onSwitch.h"
#include "client/world/Load.h"
#include "client/world/borrow.h"
#include "engine/render/Camera.h"
#include "engine/resources/Pictures.h"
#include "engine/templates/Binding.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Registered<EffectStrip> registered("EffectStrip", {}, {"Rect"});
static const Binding<EffectStrip> parts(
    {part("Buttons/BtnName", &EffectStrip::btnName), part("Buttons/BtnEffect", &EffectStrip::btnEffect),
     part("Buttons/BtnFilter", &EffectStrip::btnFilter), part("Backdrop", &EffectStrip::backdrop),
     part("Effects", &EffectStrip::effects), part("Filters", &EffectStrip::filters)});

// A name's place is the type that ChangeEffect() and ChangeFilter() receive, and their constants
// count on this order: Pixel is 3 and Comic 8, and among the filters Boost color is 3. A name put
// in between would shift them.
static constexpr const char *kOff = "OFF",
                            *kEffects[] = {kOff,           "Bloom",        "Vignette",   "Pixel", "Diamond",
                                           "Led",          "Negative",     "Cartoon",    "Comic", "Fish eye",
                                           "Fish eye 2",   "Cell Shading", "Crosshatch", "Manga", "Edge",
                                           "Night Vision", " Old film",    "Oil Paint"},
                            *kFilters[] = {kOff,     "Gray scale", "Sepia",     "Boost color", "F1977",
                                           "Aden",   "Amaro",      "Brannan",   "Crema",       "Earlybird",
                                           "Hefe",   "Hudson",     "Inkwell",   "Kelvin",      "LoFi",
                                           "Ludwig", "Mayfair",    "Nashville", "Perpetua",    "Rise",
                                           "Sierra", "Slumber",    "Sutro",     "Toaster",     "Valencia",
                                           "Walden", "Willow",     "XProII"};

static void setPixels(bool on) {
  // Without a camera, or without the effect on it, nothing happens.
  const auto& camera = Main::gI().camera;
  if (auto* const pixels = camera ? camera->object().get<PixelEffect>() : nullptr) pixels->setEnabled(on);
}

static Sprite picture(const char* name, bool isOn) {
  // "bt_CameraEff_" with true gives a path that ends in bt_CameraEff_1, with false in
  // bt_CameraEff_0.
  return loadSprite("hd/ResImg/Seftfie/" + std::string(name) + (isOn ? "1" : "0"));
}

void EffectStrip::created() {
  parts.bind(*this, object());
  btnEffect.SetSprite(picture("bt_CameraEff_", false), picture("bt_CameraEff_", true));
  btnFilter.SetSprite(picture("bt_CameraFilter_", false), picture("bt_CameraFilter_", true));
  onSwitch(btnName, [this] { doOnOffName(); });
  onSwitch(btnEffect, [this] { open(*effects, kEffects, [this](int type) { ChangeEffect(type); }); });
  onSwitch(btnFilter, [this] { open(*filters, kFilters, [this](int type) { ChangeFilter(type); }); });
  backdrop.SetActionOnClick([this] { close(); });
}

// Goes through the same methods as a tap, so an effect left from the last time is switched off and
// open lists close. The function handed to onReturn switches the pixels off again, whichever
// effect is chosen by then.
void EffectStrip::begin(Borrowed& by) {
  ChangeEffect(0);
  ChangeFilter(0);
  for (const auto& list : {effects, filters}) list->getFirstBelow<RecycledList>()->scrollToRow(0);
  showName = false;
  btnName.SetSprite(picture("imgNameOnOff_", showName));
  hideNames(by);
  by.onReturn([] { setPixels(false); });
}

void EffectStrip::doOnOffName() {
  showName = !showName;
  Load::gI().showHideNamePlayer(showName);
  btnName.SetSprite(picture("imgNameOnOff_", showName));
}

// A second tap on its button closes it.
void EffectStrip::open(Object& list, std::span<const char* const> names, std::function<void(int)> choose) {
  // Read before close(), which hides both lists. Afterwards it would be false each time, and a
  // second tap would open the list again.
  const bool wasOpen = list.activeSelf();
  close();
  if (wasOpen) return;
  list.setActive(true);
  backdrop.SetActive(true);
  // The function is copied into each cell's click, which is called when open() has long returned.
  const auto fill = [choose](Object& cell, const char* name, int row) {
    cell.getFirstBelow<Label>()->setText(name);
    cell.need<Button>().setOnClick([=] { choose(row); });
  };
  list.getFirstBelow<RecycledList>()->show(std::vector(names.begin(), names.end()), std::identity(), fill);
}

void EffectStrip::close() {
  for (const auto& each : {effects, filters}) each->setActive(false);
  backdrop.SetActive(false);
}

// Of all the names, only one changes the picture.
void EffectStrip::ChangeEffect(int type) {
  constexpr int kPixel = 3, kLastWithout = 8;
  // Pixel and whatever comes after Comic keep their number, the others count as off: 3 stays 3, 9
  // stays 9, 5 becomes 0.
  curEffectType = type == kPixel || type > kLastWithout ? type : 0;
  setPixels(type == kPixel);
  close();
}

void EffectStrip::ChangeFilter(int type) {
  constexpr int kLastWithout = 3;
  // Sepia, 2, becomes 0, while F1977, 4, stays 4.
  curFilterType = type > kLastWithout ? type : 0;
  close();
}
