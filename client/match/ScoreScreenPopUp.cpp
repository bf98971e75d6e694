/*
 * Shows the result of a match in a dialog with pages, which closes by itself after ten seconds.
 * setUpPaint hands over the mode, the ranked players and a closing message; winner, saveRecord and
 * whenClosed are set as fields. They have to be there before InitUI, which picks the first page
 * and builds it. Turning a page goes through MakeResult, which rebuilds the rows, and SetupUI,
 * which switches the page and its headings. Closing through accept runs whenClosed, while done
 * alone drops it.
 */
#include "client/match/ScoreScreenPopUp.h"

#include <algorithm>
#include <map>

#include "client/base/amounts.h"
#include "client/characters/Mirel.h"
#include "client/match/DanceCamera.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/social/MirelPicture.h"
#include "client/texts/answers.h"
#include "client/texts/match.h"
#include "client/texts/money.h"
#include "client/ui/Showcase.h"
#include "client/ui/actions.h"
#include "client/ui/longest.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/templates.h"
#include "engine/core/Loop.h"
#include "engine/core/utf8.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Window<ScoreScreenPopUp> window(
    "/Vok/ResultDialog",
    {part("Bg", &ScoreScreenPopUp::panel), part("Bg/Result{}", &ScoreScreenPopUp::ResultScr),
     part("Bg/tab_{}", &ScoreScreenPopUp::tab),
     part("Bg/ScrollViewRecord/Content", &ScoreScreenPopUp::Content),
     part("Bg/Team_{}", &ScoreScreenPopUp::teamSums), part("Bg/KetquaUI", &ScoreScreenPopUp::title),
     part("Bg/Winner", &ScoreScreenPopUp::Winner),
     part("Bg/OKBtn/countdownText", &ScoreScreenPopUp::countdownText),
     part("Bg/SaveScoreBtn", &ScoreScreenPopUp::SaveScoreBtn), part("Bg/OKBtn", &ScoreScreenPopUp::OKBtn),
     part("Bg/NextBtn", &ScoreScreenPopUp::NextBtn)});

void ScoreScreenPopUp::SetNewUI() {
  objDialog = window.make(*this, Main::gI().panelDialog.get());
  if (!objDialog) return;
  OKBtn.SetActionOnClick([this] { accept(); });
  NextBtn.SetActionOnClick([this] { nextPage(); });
  // saveRecord is looked up at the press, since it changes from match to match and done clears it.
  SaveScoreBtn.SetActionOnClick([this] {
    if (saveRecord) saveRecord();
  });
}

// --- Showing and closing

void ScoreScreenPopUp::setUpPaint(int mode, std::vector<ScorePlayer> list, std::string infoFinish) {
  typeMode_ = mode;
  scorePlayer_ = std::move(list);
  infoFinish_ = std::move(infoFinish);
}

void ScoreScreenPopUp::show() {
  constexpr float kShown = 10;
  constexpr size_t kShortest = 2;
  timeToQuit_ = kShown;
  Dialog::show();
  // Taken out of the field, so the message comes once; one shorter than two characters counts as
  // none.
  const std::string info = std::exchange(infoFinish_, "");
  if (countCharacters(info) >= kShortest) InfoPopup::gI().startOK(info);
}

void ScoreScreenPopUp::done() {
  if (objDialog) objDialog->setActive(false);
  if (isCurrent()) Dialog::done();
  // The callbacks and the picture belong to one match; left in place, they would turn up with the
  // next result.
  whenClosed = saveRecord = nullptr;
  winner = nullptr;
}

void ScoreScreenPopUp::accept() {
  // Copied first because done clears whenClosed, and called last so that it may set up this dialog
  // again without done wiping what it sets.
  const auto told = whenClosed;
  done();
  if (told) told();
}

void ScoreScreenPopUp::update() {
  timeToQuit_ -= kStepSeconds;
  // Running out counts as pressing OK. The seconds are cut down to whole ones, so (0s) stands
  // there during the last one.
  if (timeToQuit_ <= 0) return accept();
  countdownText->setText("(" + std::to_string(int(timeToQuit_)) + "s)");
}

// --- Pages

static void write(Object& row, const char* name, const std::string& text) {
  row.find(name)->need<Label>().setText(oneLine(text));
}

static void write(Object& row, const char* name, int32_t number) { write(row, name, amountInFull(number)); }

void ScoreScreenPopUp::InitUI() {
  title->setText(toUpper(MyTT::KetQua));
  OKBtn.SetText(MyTT::OK);
  SaveScoreBtn.SetActive(saveRecord != nullptr);
  Winner->object().setActive(winner != nullptr);
  Winner->setTexture(winner);
  indexScreen_ = typeMode_ == COUPLE ? PAIRS : REWARDS;
  tab[PAIRS]->setActive(typeMode_ == COUPLE);
  showTeamSums();
  MakeResult();
  SetupUI();
}

void ScoreScreenPopUp::showTeamSums() {
  std::array<int32_t, 2> sums{};
  for (const ScorePlayer& each : scorePlayer_)
    if (each.team == 0 || each.team == 1) addWithin(sums[size_t(each.team)], each.newScores);
  for (size_t team = 0; team < teamSums.size(); ++team) {
    // There are two teams, so 1 - team is the other one. With 3000 against 2500 the first gets the
    // crown; with equal sums neither does.
    const bool hasWon = sums[team] > sums[1 - team];
    teamSums[team]->setActive(typeMode_ == GROUP);
    teamSums[team]->find("Crown")->setActive(hasWon);
    write(*teamSums[team], "Text", sums[team]);
  }
}

void ScoreScreenPopUp::nextPage() {
  indexScreen_ = (indexScreen_ + 1) % PAGES;
  // Pairs exist in a COUPLE match alone, so elsewhere turning onto their page leads on to REWARDS.
  if (indexScreen_ == PAIRS && typeMode_ != COUPLE) indexScreen_ = REWARDS;
  MakeResult();
  SetupUI();
}

void ScoreScreenPopUp::SetupUI() {
  const std::pair<const char*, const std::string&> headings[]{
      {"HangUI", MyTT::hang},       {"DiemUI", MyTT::diem}, {"TongDiemUI", MyTT::tongdiem},
      {"DanhgiaUI", MyTT::danhgia}, {"VangUI", MyTT::vang}, {"CupUI", MyTT::cup}};
  for (size_t page = 0; page < PAGES; ++page) {
    const bool isShown = int(page) == indexScreen_;
    ResultScr[page]->setActive(isShown);
    tab[page]->need<Picture>().setSprite(
        loadSprite("NewUI/VX2/image/RoomDance/Dot_" + std::to_string(isShown)));
    // A page need not have each of these headings; one that it lacks is passed over.
    for (const auto& [name, text] : headings)
      if (Object* const heading = ResultScr[page]->find(name)) heading->need<Label>().setText(toUpper(text));
  }
}

void ScoreScreenPopUp::MakeResult() {
  Content->destroyChildren();
  // addRow stacks by the height of Content, so it has to start from 0 again, or the new rows would
  // begin below the old ones.
  Content->rect()->setHeight(0);
  Content->rect()->setAnchored(Vec2(0));
  const auto addAll = [this](auto belongs) {
    // place begins at 0 in each call, so each team is ranked for itself, in the order that
    // scorePlayer_ has. The two of a pair share the place of their pair instead.
    int place = 0;
    for (const ScorePlayer& each : scorePlayer_)
      if (belongs(each)) addPlayer(typeMode_ == COUPLE ? each.TeamCouple : place++, each);
  };
  if (indexScreen_ == PAIRS)
    addPairs();
  else if (typeMode_ == GROUP)
    for (const int team : {0, 1}) addAll([team](const ScorePlayer& player) { return player.team == team; });
  else
    addAll([](const ScorePlayer&) { return true; });
  constexpr float kAround = 310, kMost = 714;  // four rows, the others by scrolling
  // Only now does Content have its full height. Three rows of 180 make 310 + 540 = 850; from four
  // rows on, 720 is held to 714 and the panel stays at 1024.
  panel->rect()->setHeight(kAround + std::min(Content->rect()->size().y, kMost));
}

// --- Rows

static bool isOwn(const ScorePlayer& player) { return Mirel::own() && Mirel::own()->ID == player.id; }

Object* ScoreScreenPopUp::addRow(int place, bool isOwn) {
  constexpr float kRow = 180;
  Object* const row = instantiate(newUI("/Record" + std::to_string(indexScreen_)), Content.get());
  if (!row) return nullptr;
  Rect& list = *Content->rect();
  row->name = "Record " + std::to_string(Content->children().size() - 1);
  // The height so far is where the new row begins: 0, then -180, then -360. It has to be read
  // before the next line raises it.
  row->rect()->setAnchored({0, -list.size().y});
  list.setHeight(list.size().y + kRow);
  row->need<Picture>().setStyle(isOwn ? "cell.selected" : "cell");
  row->find("Rank")->need<Picture>().setSprite(
      loadSprite("NewUI/VX2/image/Score/Rank_" + std::to_string(place + 1)));
  return row;
}

// Whose partner has left stands there alone.
void ScoreScreenPopUp::addPairs() {
  // The map sorts by TeamCouple, so the pairs appear in the order of their places.
  std::map<int32_t, std::vector<ScorePlayer>> pairs;
  for (const ScorePlayer& each : scorePlayer_) pairs[each.TeamCouple].push_back(each);
  for (auto& [place, both] : pairs) {
    // A missing partner is filled up with a fresh ScorePlayer, whose empty name tells addPair to
    // hide the second picture.
    both.resize(2);
    addPair(place, both[0], both[1]);
  }
}

void ScoreScreenPopUp::addPair(int place, const ScorePlayer& first, const ScorePlayer& second) {
  Object* const row = addRow(place, isOwn(first) || isOwn(second));
  if (!row) return;
  row->find("Picture1")->need<MirelPicture>().SetMirel(first.id);
  row->find("Picture2")->setActive(!second.name.empty());
  row->find("Picture2")->need<MirelPicture>().SetMirel(second.id);
  write(*row, "Name1", first.name);
  write(*row, "Name2", second.name);
  write(*row, "Score1", first.lastScores);
  write(*row, "Score2", second.lastScores);
  write(*row, "TongDiem", first.newScores + second.newScores);
  write(*row, "Heart", first.ScoreHeart + second.ScoreHeart);
}

static std::string gradeOf(const ScorePlayer& player) {
  constexpr std::array kGrades{"SSS", "SS", "S", "A", "B", "C"};
  // 1 gives index 0 and SSS, 6 gives C. 7 lies past the list, and 0 wraps round to a huge index,
  // so both give D.
  const size_t grade = size_t(player.rankReputation) - 1;
  return grade < kGrades.size() ? kGrades[grade] : "D";
}

void ScoreScreenPopUp::addPlayer(int place, const ScorePlayer& player) {
  Object* const row = addRow(place, isOwn(player));
  if (!row) return;
  if (typeMode_ == GROUP)
    row->name = (player.team == 0 ? "Record Red: " : "Record Blue: ") + std::to_string(place);
  write(*row, "Name", player.name);
  write(*row, "Score", player.newScores);
  row->find("ResultBGRed")->setActive(typeMode_ == GROUP && player.team == 0);
  row->find("ResultBGBlue")->setActive(typeMode_ == GROUP && player.team == 1);
  Object& invite = *row->find("invite");
  invite.setActive(!isOwn(player));
  // Captures the id by value, since the next setUpPaint replaces the list that player refers into.
  invite.need<Button>().setOnClick([id = player.id] { IActionAddFriend(id).perform(); });
  // The rows of the two pages are filled with different parts, so a REWARDS row is left before the
  // counts of hits are written.
  if (indexScreen_ == REWARDS) {
    row->find("Picture")->need<MirelPicture>().SetMirel(player.id);
    row->find("assessment")
        ->need<Picture>()
        .setSprite(loadSprite("NewUI/VX2/image/Score/Rank_" + gradeOf(player)));
    write(*row, "gold", player.gold);
    write(*row, "exp", amountInFull(player.exp) + " EXP");
    write(*row, "cup", player.cup);
    return;
  }
  write(*row, "perfect", player.numPerfect);
  write(*row, "good", player.numGood);
  write(*row, "bad", player.numBad);
  write(*row, "miss", player.numMiss);
  write(*row, "streak", player.numStreak);
}

// --- To look at

static void showSample(int mode, int count) {
  // count may be 8 at the most, as names has eight entries. Falling scores keep the list in the
  // order that places are taken from, and the first player is oneself where there is one, so that
  // a marked row shows.
  std::vector<ScorePlayer> players;
  const std::array names{"Lan", longestName(), "Nam", "Ngọc", "Tuấn", "Hoa", "Quang", "Thảo"};
  for (int i = 0; i < count; ++i) {
    ScorePlayer& each = players.emplace_back();
    each.id = i == 0 && Mirel::own() ? Mirel::own()->ID : i + 1, each.name = names[size_t(i)],
    each.team = i % 2, each.TeamCouple = i / 2;
    each.newScores = each.lastScores = 98'400 - 9'150 * i;
    each.rankReputation = i + 1, each.gold = 400 - 40 * i, each.exp = 60 - 5 * i,
    each.cup = std::max(3 - i, 0);
    each.numPerfect = 30 - 3 * i, each.numGood = 8 + i, each.numBad = i, each.numMiss = 2 * i;
    each.numStreak = 14 - i, each.ScoreHeart = 120 - 10 * i;
  }
  ScoreScreenPopUp& dialog = ScoreScreenPopUp::gI();
  dialog.setUpPaint(mode, std::move(players), "");
  dialog.saveRecord = [] {};
  if (const Mirel* const own = Mirel::own()) {
    Object& stage = Object::make("Stage");
    dialog.winner = DanceCamera::watch(own->GetPosition(), stage);
    // The stage was made for the winner's picture alone and goes when the dialog is accepted; the
    // Ref is tested in case it has gone before.
    dialog.whenClosed = [stage = Ref(stage)] {
      if (stage) stage->destroy();
    };
  }
  dialog.show();
}
// Eight rows need scrolling and the three of the next one fit, which shows both ways the panel
// gets its height.
static const Showcase single("ScoreScreenPopUp", [] { showSample(ScoreScreenPopUp::NORMAL, 8); });
static const Showcase few("ScoreScreenPopUp.few", [] { showSample(ScoreScreenPopUp::NORMAL, 3); });
static const Showcase pairs("ScoreScreenPopUp.pairs", [] { showSample(ScoreScreenPopUp::COUPLE, 6); });
static const Showcase teams("ScoreScreenPopUp.teams", [] { showSample(ScoreScreenPopUp::GROUP, 6); });
