/*
 * Runs a popup in which the player types a number, under the name and picture of the thing it
 * counts. Each start replaces the callback and the suggested count of the one before. The center
 * button leads to agree, which closes the window and hands the number over, while the left one
 * just closes it.
 */
#include "client/ui/popups/KeyBoardPopup.h"

#include <algorithm>

#include "client/data/LatePicture.h"
#include "client/data/tables/IconTables.h"
#include "client/shell/Main.h"
#include "client/texts/answers.h"
#include "client/texts/buttons.h"
#include "client/ui/Showcase.h"
#include "client/ui/parts/bindSteps.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"

using namespace engine;

static const Window<KeyBoardPopup> window("/Popups/KeyBoardPopup",
                                          {part("Bg/Title", &KeyBoardPopup::txtTitle),
                                           part("Bg/Item/Icon", &KeyBoardPopup::icon),
                                           part("Bg/Number", &KeyBoardPopup::tfNumber),
                                           part("Bg/BtnLeft", &KeyBoardPopup::btnLeft),
                                           part("Bg/BtnCenter", &KeyBoardPopup::btnCenter)});

void KeyBoardPopup::SetNewUI() {
  constexpr int kMost = 999'999;  // as many digits as can be typed
  if (!build(window)) return;
  btnLeft.SetActionOnClick([this] { close(); });
  btnCenter.SetActionOnClick([this] { agree(); });
  bindSteps(*objPopup->find("Bg"), *tfNumber, kMost);
}

void KeyBoardPopup::start(const std::string& what, Icon picture, int countBuy,
                          std::function<void(int)> agreed) {
  if (!objPopup) return;
  agreed_ = std::move(agreed);
  txtTitle->setText(what);
  icon->SetImage(std::move(picture));
  btnLeft.SetText(MyTT::no);
  btnCenter.SetText(MyTT::agree);
  // A suggestion of 0 or less becomes 1. It shows only as the placeholder of an empty field, so
  // typing 12 over a suggested 3 gives 12 and not 312.
  count_ = std::max(countBuy, 1);
  tfNumber->setText("");
  tfNumber->setPlaceholder(std::to_string(count_));
  show();
}

void KeyBoardPopup::agree() {
  close();
  const std::string& typed = tfNumber->text();  // digits only
  // An empty field stands for the suggestion. A typed 0 gets past this line but not the next test,
  // so the window closes and agreed_ hears nothing.
  const int count = typed.empty() ? count_ : std::stoi(typed);
  if (count > 0) agreed_(count);
  Main::gI().UnloadUnusedAssets();
}

static const Showcase showcase("KeyBoardPopup", [] {
  constexpr int16_t kBalloons = 3011;
  KeyBoardPopup::gI().start(
      "Balloons", [] { return IconTables::getTexturePar(kBalloons); }, 3, [](int) {});
});
