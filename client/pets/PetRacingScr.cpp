/*
 * Lets the player bet on the pets of a race and switches the screen between its states. announce
 * brings the racers and the amounts, choose marks one, and ok first opens the setting of a bet and
 * then sends it. What is being set lives in tempMoney_, while a racer's moneyBet follows what
 * onChangeMoneyBet is told. The run has its own phase_ beside state_ and is moved on through goOn,
 * so leaving the screen does not stop it. chosen_ is an index into listPetInfo, so it must be -1
 * again before the list is replaced.
 */
#include "client/pets/PetRacingScr.h"

#include <algorithm>
#include <cmath>

#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/chat/ChatTextField.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/ResGame.h"
#include "client/data/SetTextureUI.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/PetTable.h"
#include "client/net/GlobalService.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/texts/answers.h"
#include "client/texts/buttons.h"
#include "client/texts/money.h"
#include "client/texts/pets.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/ui/parts/onSwitch.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/GameScr.h"
#include "client/world/Taps.h"
#include "engine/core/Loop.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Window<PetRacingScr> window(
    "/Scrs/PetRacingScr",
    {part("BtnBack", &PetRacingScr::btnBack), part("Board", &PetRacingScr::board),
     part("BtnChat", &PetRacingScr::btnChat), part("Board/BtnTop", &PetRacingScr::btnTop),
     part("Board/Title", &PetRacingScr::txtTitle), part("Board/Time", &PetRacingScr::txtTime),
     part("Board/Pets", &PetRacingScr::pets), part("Board/Top", &PetRacingScr::txtTop),
     part("Board/Hint", &PetRacingScr::txtHint), part("Board/Amounts", &PetRacingScr::amounts),
     part("Board/Total", &PetRacingScr::txtTotal), part("Board/BtnCancel", &PetRacingScr::btnCancel),
     part("Board/BtnOK", &PetRacingScr::btnOK), part("Result", &PetRacingScr::result),
     part("Result/Winner", &PetRacingScr::txtWinner), part("Result/Text", &PetRacingScr::txtResult),
     part("Countdown", &PetRacingScr::countdown), part("Countdown/Text", &PetRacingScr::txtCountdown)});

// Reaches the screen only if it has been made already, so that news from the world never creates
// it.
static void tell(void (PetRacingScr::*news)()) {
  if (auto* race = singleIfMade<PetRacingScr>()) (race->*news)();
}
// A restart drops the race without a word, leaving the place settles it and tells the bill, and
// the third moment moves it on by one physics step.
static const At restart(Moment::RestartPetRace, [] { tell(&PetRacingScr::clearData); });
static const At left(Moment::PlaceLeft, [] { tell(&PetRacingScr::tellResult); });
static const At step(Moment::WorldRides, [] { tell(&PetRacingScr::goOn); });
static const Taps::ByName counter{{"petRace", [](const Taps::Tapped&) {
                                     GlobalService::gI().getPetArenaInfo(PetRacingScr::gI().IDracing);
                                   }}};

PetRacingScr::PetRacingScr() {
  IDscreen = 17;
  isPaintMoney = true;
  objScreen = window.make(*this, Main::gI().panelGeneral.get());
  // Without a window no button gets its action, and setState stops at the same check.
  if (!objScreen) return;
  btnBack.SetActionOnClick([this] { closeScr(); });
  btnTop.SetActionOnClick([] { GlobalService::gI().getInfoTopPetRacing(); });
  onSwitch(btnCancel, [this] { cancel(); });
  onSwitch(btnOK, [this] { ok(); });
  btnChat.SetActionOnClick([] { ChatTextField::gI().showTF(); });
}

// --- What is announced

void PetRacingScr::announce(std::vector<Racer> pets, std::vector<int32_t> amounts) {
  // Has to come before the list is replaced: a race still under way is run out on the old racers,
  // and its winner is looked up among them.
  tellResult();
  if (std::exchange(chosen_, -1) >= 0) PetManager::gI().clearPetShowInfo();
  listPetInfo = std::move(pets);
  listMoneyBet = std::move(amounts);
  if (IsCurrent()) setState(State::Choosing);
  // Their models are there when they run.
  for (const Racer& each : listPetInfo)
    if (const auto what = GameData::gI().pets->getPetInfo(each.IDinfo))
      AssetManager::gI().GetAsset(AssetKind::Scene, what->IDmodel, true);
}

// The pointer leads into listPetInfo and is void after the next announce. An unknown number gives
// null.
Racer* PetRacingScr::getPetRacingInfo(int16_t IDpet) {
  const auto found = std::ranges::find(listPetInfo, IDpet, &Racer::IDpet);
  return found == listPetInfo.end() ? nullptr : &*found;
}

// --- Coming and going

void PetRacingScr::show() {
  if (!rememberLast()) return;
  clearData();
  isOverBoard_ = false;  // of a race that he has left
  result_ = {};
  showNoResetMirel();
  // With no time left the pets can still be looked at, but both bet buttons stay hidden.
  setState(timeCountdown > 0 ? State::Choosing : State::Closed);
}

void PetRacingScr::updateKey() {
  MyScreen::updateKey();
  if (state_ == State::Racing) updateKeyChatButton();
}

void PetRacingScr::OnShow() { takeCamera(); }

bool PetRacingScr::goBack() {
  if (!MyScreen::goBack()) closeScr();
  return true;
}

// A race that began with the board open leads back to that first, unless it is over.
void PetRacingScr::closeScr() {
  // Read before lookAway, which turns Result into Closed.
  const bool isOver = state_ == State::Result;
  lookAway();
  // The flag is spent at the first close. If the race began over the board and still runs, that
  // close shows the board and the next one leaves; from the result one close is enough.
  if (!std::exchange(isOverBoard_, false) || isOver) return lastScr ? backToLast() : GameScr::gI().show();
  // lookAway has set state_ at most, not the parts of the window; this brings the board back.
  setState(State::Closed);
  updateCamera();
}

void PetRacingScr::clearData() {
  loop().timeScale = 1;
  phase_ = Phase::None;
  // Removes the models and stops the racers, but leaves their scripts as they are.
  for (Racer& each : listPetInfo) each.clear();
  lookAway();
}

// --- The board

void PetRacingScr::setState(State state) {
  state_ = state;
  if (!objScreen) return;
  // That is Choosing, Betting, Closed and Top.
  const bool isBoard = state != State::Racing && state != State::Result;
  board->setActive(isBoard);
  result->setActive(state == State::Result);
  // Hidden at each change of state; updateRacing shows it again on each watched step of the
  // waiting.
  countdown->setActive(false);
  btnChat.SetActive(state == State::Racing);
  if (isBoard) fillBoard();
}

void PetRacingScr::fillBoard() {
  const bool isTop = state_ == State::Top, isBetting = state_ == State::Betting;
  const Racer* const chosen = chosen_ >= 0 ? &listPetInfo[size_t(chosen_)] : nullptr;
  txtTitle->setText(isTop                 ? titleTop_
                    : isBetting && chosen ? MyTT::DatCuoc + ": " + chosen->name
                                          : toUpper(MyTT::DatCuoc));
  std::string top;
  for (const std::string& each : listTop_) top += each + "\n";
  txtTop->setText(isTop ? top : "");
  pets->object().setActive(!isTop && !isBetting);
  amounts->object().setActive(isBetting);
  const auto idOf = [this](int row) { return size_t(listPetInfo.at(size_t(row)).IDpet); };
  pets->show(int(listPetInfo.size()), idOf, [this](Object& cell, int row) { fillCell(cell, row); });
  amounts->show(listMoneyBet, std::identity(), [this](Object& cell, int32_t amount) {
    MyButton button(&cell);
    button.SetText("+" + ResGame::convertMoneyToString(amount));
    button.SetActionOnClick([this, amount] { add(amount); });
  });
  txtHint->setText(isBetting ? MyTT::TienCuoc + ": " + ResGame::convertMoneyToString(tempMoney_) : "");
  txtTotal->setText(isTop ? "" : MyTT::TongTienCuoc + ": " + ResGame::convertMoneyToString(totalMoneyBet()));
  // Closed leaves neither button, and Top leaves only OK, which leads back to the pets.
  const bool isOpen = state_ == State::Choosing || isBetting;
  btnCancel.SetActive(isOpen);
  btnOK.SetActive(isOpen || isTop);
  btnOK.SetText(state_ == State::Choosing ? MyTT::DatCuoc : MyTT::OK);
  btnCancel.SetText(MyTT::huybo);
  showTimes();
}

void PetRacingScr::fillCell(Object& cell, int row) {
  const Racer& racer = listPetInfo[size_t(row)];
  const auto what = GameData::gI().pets->getPetInfo(racer.IDinfo);
  const ImagePtr image = what ? IconTables::getTexturePar(what->IDIcon) : nullptr;
  auto& icon = cell.find("Icon")->need<Picture>();
  // One missing picture makes this false, and later cells cannot make it true again; update then
  // refreshes the list.
  hasPictures_ &= image != nullptr;
  icon.setTexture(image ? image->texture : ResGame::gI().texLoading);
  cell.find("Name")->need<Label>().setText(racer.name);
  cell.find("Odds")->need<Label>().setText("X" + std::to_string(racer.odds));
  cell.find("Stake")->setActive(racer.moneyBet > 0);
  cell.find("Stake/Coin")
      ->need<Picture>()
      .setSprite(
          loadSprite(TypeMoney == 2 ? "NewUI/VX2/image/Main/icnRuby_B" : "NewUI/VX2/image/Main/icnCoin_B"));
  cell.find("Stake/Bet")->need<Label>().setText(ResGame::convertMoneyToString(racer.moneyBet));
  auto& button = cell.need<Button>();
  // With nothing chosen the marks show where bets lie, perhaps on several pets. Once a row is
  // chosen, it alone is marked.
  const bool isMarked = chosen_ < 0 ? racer.moneyBet > 0 : row == chosen_;
  cell.need<Picture>().setStyle(isMarked ? "cell.selected" : "cell");
  onSwitch(button, [this, row] { choose(row); });
}

// Another tap on the same one tells more of it.
void PetRacingScr::choose(int row) {
  const Racer& racer = listPetInfo[size_t(row)];
  const auto what = GameData::gI().pets->getPetInfo(racer.IDinfo);
  if (row == chosen_) {
    if (what) InfoItemPopup::gI().startBoxItemInfoPet(racer.name, *what, racer.listInfo);
    return;
  }
  chosen_ = row;
  PetManager::gI().showKind(racer.IDinfo, Vec3(0, -100, 0));
  fillBoard();
}

// It stands in the part of the picture that the board leaves free.
void PetRacingScr::showChosen() {
  const auto& pet = PetManager::gI().petInfo;
  const auto& camera = Main::gI().camera;
  // At the result petInfo holds the winner, which stands in the world and must not be hung on the
  // camera.
  if (!pet || !pet->gameObj || !camera || state_ == State::Result) return;
  Object& model = *pet->gameObj;
  // Done once for each model, since afterwards the camera is its parent.
  if (model.parent() != &camera->object()) {
    model.setParent(&camera->object(), Keep::Local);
    model.setLocalPosition({-15, -9, 62});
    model.setLocalEuler({10, 150, 355});
    for (Renderer* each : model.getBelow<Renderer>()) each->shadows = false;  // the ground lies far below it
  }
  pet->updateAction();
}

void PetRacingScr::showTimes() {
  // Rounded up: 44.2 seconds left read as 45, and 0 is not reached before the time is really gone.
  txtTime->setText(state_ == State::Closed
                       ? ""
                       : MyTT::ThoiGianDatCuoc + ": " + std::to_string(int(std::ceil(timeCountdown))) + " s");
}

// --- Bets

int64_t PetRacingScr::totalMoneyBet() const {
  // While a bet is being set, tempMoney_ stands in for the confirmed bet of the chosen pet. With
  // 1000 confirmed on it, 500 on another and 1500 being set, the total is 2000.
  int64_t total = 0;
  for (size_t i = 0; i < listPetInfo.size(); ++i)
    total += state_ == State::Betting && int(i) == chosen_ ? tempMoney_ : listPetInfo[i].moneyBet;
  return total;
}

bool PetRacingScr::canPay(int64_t amount) const {
  const Purse& purse = Canvas::gI().purse;
  if (TypeMoney == 1) return purse.money1 >= amount;
  // The two are added in 64 bits. A TypeMoney other than 1 or 2 can pay nothing, not even 0.
  return TypeMoney == 2 && int64_t(purse.money2) + purse.money3 >= amount;
}

void PetRacingScr::add(int32_t amount) {
  // The total holds tempMoney_ during Betting, so this asks about the sum as it would be after the
  // tap.
  if (!canPay(totalMoneyBet() + amount)) return InfoPopup::gI().startOK(MyTT::bankodutien);
  tempMoney_ += amount;
  fillBoard();
}

// Serves three states: it leaves the top list, opens the chosen pet's bet starting from the
// confirmed amount, or closes the bet and sends it.
void PetRacingScr::ok() {
  if (state_ == State::Top) return setState(State::Choosing);
  if (chosen_ == -1) return InfoPopup::gI().startOK(MyTT::ChonPetMuonDatCuoc);
  Racer& racer = listPetInfo[size_t(chosen_)];
  if (state_ == State::Choosing) {
    tempMoney_ = racer.moneyBet;
    return setState(State::Betting);
  }
  // Must be asked before the state changes, because totalMoneyBet counts tempMoney_ only during
  // Betting.
  const bool isPaid = canPay(totalMoneyBet());
  setState(State::Choosing);
  if (!isPaid) return InfoPopup::gI().startOK(MyTT::bankodutien);
  // Sends the whole new bet, not the difference: 1500 confirmed and 500 added sends 2000. An
  // unchanged bet sends nothing.
  if (tempMoney_ != racer.moneyBet) GlobalService::gI().sendInfoBetPet(racer.IDpet, tempMoney_);
}

// During Choosing it withdraws all bets after a question; during Betting it empties only the
// chosen one and stays there.
void PetRacingScr::cancel() {
  if (state_ == State::Choosing && totalMoneyBet() > 0)
    return InfoPopup::gI().startYesNo(MyTT::BanMuonHuyDatCuoc, std::make_shared<Command>(MyTT::yes, [this] {
                                        InfoPopup::gI().end();
                                        GlobalService::gI().sendInfoBetPet(-1, 0);
                                        lookAway();
                                        // The bets are emptied here at once, without waiting for
                                        // an answer.
                                        onChangeMoneyBet(-1, 0);
                                      }));
  if (state_ != State::Betting || chosen_ == -1) return;
  const Racer& racer = listPetInfo[size_t(chosen_)];
  // The confirmed moneyBet stays until onChangeMoneyBet is called; only the amount being set drops
  // to 0 now.
  if (racer.moneyBet > 0) GlobalService::gI().sendInfoBetPet(racer.IDpet, 0);
  tempMoney_ = 0;
  fillBoard();
}

void PetRacingScr::onChangeMoneyBet(int16_t IDpet, int32_t Money) {
  for (Racer& each : listPetInfo)
    if (IDpet == -1 || each.IDpet == IDpet) each.moneyBet = IDpet == -1 ? 0 : Money;
  // Keeps the open bet in step with the confirmed one, which also replaces whatever has been added
  // to it since.
  if (IDpet == -1 || (chosen_ >= 0 && listPetInfo[size_t(chosen_)].IDpet == IDpet))
    tempMoney_ = IDpet == -1 ? 0 : Money;
  if (objScreen && board->activeSelf()) fillBoard();
}

void PetRacingScr::showListTop(const std::string& title, const std::vector<std::string>& lines) {
  // Title and lines are stored first, since setState fills the board from them.
  titleTop_ = title;
  listTop_ = lines;
  setState(State::Top);
}

static const Showcase showcase("PetRacingScr", [] {
  std::vector<Racer> pets(6);
  for (int16_t i = 0; i < 6; ++i) {
    pets[size_t(i)].IDpet = pets[size_t(i)].IDinfo = int16_t(i + 1);
    pets[size_t(i)].name =
        std::array{"Biscuit", "Snowy", "Hopper", "Ginger", "Bao", "Captain Waddle"}[size_t(i)];
    pets[size_t(i)].odds = 2 + i % 4;
    pets[size_t(i)].moneyBet = i == 2 ? 1'500 : 0;
  }
  PetRacingScr::gI().announce(std::move(pets), {100, 500, 1'000});
  // Set before show, which takes the first state from it.
  PetRacingScr::gI().timeCountdown = 45;
  PetRacingScr::gI().show();
  // Chooses the third pet, the one with a bet of 1500, if its cell is there.
  if (const auto hopper = PetRacingScr::gI().pets->cellOf(2)) hopper->need<Button>().press();
});
