/*
 * Lets the player choose mode, style, level, stage and song for the waiting room. The first three
 * are held here as indexes until accept passes them to WaitingRoomScr, while stage and song are
 * written there at once. Searching and filtering both start from the waiting room's full list, and
 * their result goes through showSongs, which splits it into pages, and openPage, which hands one
 * page to the recycled list. That list calls fill for its boxes, and update refreshes them
 * regularly to show the downloads.
 */
#include "client/dance/SeetingRoomScr.h"

#include <algorithm>
#include <array>
#include <utility>

#include "client/base/mSystem.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/dance/danceNames.h"
#include "client/dance/stages.h"
#include "client/data/GameData.h"
#include "client/data/SongDownloads.h"
#include "client/data/pictures.h"
#include "client/texts/buttons.h"
#include "client/texts/captions.h"
#include "client/texts/match.h"
#include "client/texts/settings.h"
#include "client/ui/Showcase.h"
#include "engine/core/Loop.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

static const Window<SeetingRoomScr> window(
    "/Vok/SettingRoomScr",
    {part("Bg/ScrollViewMusic", &SeetingRoomScr::Content),
     part("Bg/Pages/Content", &SeetingRoomScr::Pages),
     part("Bg/ModeBtn", &SeetingRoomScr::btnMode),
     part("Bg/TypeBtn", &SeetingRoomScr::btnType),
     part("Bg/LevelBtn", &SeetingRoomScr::btnLevel),
     part("Bg/SearchBtn", &SeetingRoomScr::SearchBtn),
     part("Bg/SortBtn", &SeetingRoomScr::SortBtn),
     part("Bg/AcceptBtn", &SeetingRoomScr::AcceptSettingBtn),
     part("Bg/Cancelbtn", &SeetingRoomScr::CancelSettingBtn),
     part("Bg/sannhayBtn", &SeetingRoomScr::Sannhay),
     part("Bg/sannhayBtn/leftBtn", &SeetingRoomScr::btnLeftSan),
     part("Bg/sannhayBtn/rightBtn", &SeetingRoomScr::btnRightSan),
     part("SearchSettingscr", &SeetingRoomScr::SearchSettingscr),
     part("SearchSettingscr/BG/CaSiUI", &SeetingRoomScr::tfSinger),
     part("SearchSettingscr/BG/BaiHatUI", &SeetingRoomScr::tfSong),
     part("SearchSettingscr/BG/BgBot/AcceptSearchBtn", &SeetingRoomScr::AcceptSearchBtn),
     part("FilterSettingScr", &SeetingRoomScr::FilterSettingScr),
     part("FilterSettingScr/Bg/QuocGiaUI", &SeetingRoomScr::QuocGiaUI),
     part("FilterSettingScr/Bg/BPMUI", &SeetingRoomScr::BPMUI),
     part("FilterSettingScr/Bg/CountryBtn", &SeetingRoomScr::btnCountry),
     part("FilterSettingScr/Bg/BPMBtn", &SeetingRoomScr::btnBPM),
     part("FilterSettingScr/Bg/BgBot/AcceptFilterBtn", &SeetingRoomScr::AcceptFilterBtn)});

static constexpr size_t kInPage = 48;

static const SongTable::List& allSongs() { return WaitingRoomScr::gI().listMusic; }

void SeetingRoomScr::SetNewUI() {
  if (!build(window)) return;
  // Makes a button step through its choices and start over: with a count of 3 it goes 0, 1, 2, 0.
  // The count must not exceed the number of texts that showChoices has for it.
  const auto steps = [this](MyButton& button, int SeetingRoomScr::*choice, int count) {
    button.SetActionOnClick([this, choice, count] {
      this->*choice = (this->*choice + 1) % count;
      // Only the texts change. Country and tempo don't touch the songs until the filter is
      // accepted.
      showChoices();
    });
  };
  steps(btnMode, &SeetingRoomScr::indexMode, 3);
  steps(btnType, &SeetingRoomScr::indexKieu, 2);
  steps(btnLevel, &SeetingRoomScr::indexDoKho, 3);
  steps(btnCountry, &SeetingRoomScr::indexQuocGia, 5);
  steps(btnBPM, &SeetingRoomScr::indexBPM, 4);
  btnLeftSan.SetActionOnClick([this] { stepStage(-1); });
  btnRightSan.SetActionOnClick([this] { stepStage(1); });
  AcceptSettingBtn.SetActionOnClick([this] { accept(); });
  // Sends nothing, but a stage or song picked meanwhile stays, as it is already in WaitingRoomScr.
  CancelSettingBtn.SetActionOnClick([this] { close(); });
  ScrollView& view = Content->object().need<ScrollView>();
  view.addOnScroll([this, &view] {
    // The first scroll down takes the mark off the chosen song. The exchange makes that one
    // refresh instead of one for each movement, and scrolling back doesn't restore it.
    if (view.scrolled().y > 0 && std::exchange(isMarked_, false)) Content->refresh();
  });
  bindPanels();
}

void SeetingRoomScr::bindPanels() {
  // The handler gets its own Ref, because the loop's variable is gone by the time of the tap.
  for (auto& panel : {SearchSettingscr, FilterSettingScr})
    panel->need<Button>().setOnClick([panel = Ref(panel)] { panel->setActive(false); });
  SearchBtn.SetActionOnClick([this] {
    tfSinger->setText("");
    tfSong->setText("");
    SearchSettingscr->setActive(true);
  });
  SortBtn.SetActionOnClick([this] { FilterSettingScr->setActive(true); });
  AcceptSearchBtn.SetActionOnClick([this] {
    SearchSettingscr->setActive(false);
    // Two empty fields leave the list as it is.
    if (!tfSinger->text().empty() || !tfSong->text().empty())
      showSongs(search(allSongs(), tfSinger->text(), tfSong->text()));
  });
  AcceptFilterBtn.SetActionOnClick([this] {
    FilterSettingScr->setActive(false);
    showSongs(filter(allSongs(), indexQuocGia, indexBPM));
  });
}

void SeetingRoomScr::InitUI() {
  const WaitingRoomScr& room = WaitingRoomScr::gI();
  // Starts from the room's present settings, so choices that were cancelled before don't come
  // back.
  indexMode = room.InfoCurRoom.DanceMode;
  indexKieu = room.InfoCurRoom.typeMode;
  indexDoKho = room.newDoKho;
  for (MyButton* each : {&AcceptSettingBtn, &AcceptSearchBtn, &AcceptFilterBtn})
    each->SetText(MyTT::chapnhan);
  CancelSettingBtn.SetText(MyTT::huybo);
  tfSinger->setPlaceholder(MyTT::casi);
  tfSong->setPlaceholder(MyTT::baihat);
  QuocGiaUI->setText(MyTT::quocgia);
  BPMUI->setText("BPM");
  for (auto& panel : {SearchSettingscr, FilterSettingScr}) panel->setActive(false);
  setTitle(MyTT::CaiDat);
  showChoices();
  showSongs(allSongs());
}

void SeetingRoomScr::showChoices() {
  // The place of each text is the number that filter compares with the front of a song's idFilter,
  // and 0 lets all countries through. The tempos likewise stand in the order of kTempos there.
  const std::string countries[]{MyTT::tatca, "Việt Nam", "US", "Kpop", MyTT::khac};
  const std::string tempos[]{MyTT::tatca, "< 100 BPM", "100 ~ 140", "> 140 BPM"};
  btnMode.SetText(danceModes()[size_t(indexMode)]);
  btnType.SetText(danceStyles()[size_t(indexKieu)]);
  btnLevel.SetText(danceLevels()[size_t(indexDoKho)]);
  btnCountry.SetText(countries[indexQuocGia]);
  btnBPM.SetText(tempos[indexBPM]);
  showStage(*Sannhay, WaitingRoomScr::gI().selectedMap);
}

void SeetingRoomScr::stepStage(int by) {
  // A reference into the waiting room, so the step takes effect there without accept.
  int& stage = WaitingRoomScr::gI().selectedMap;
  // Adding the count keeps the sum from going below zero: of six stages, one step left of 0 is (0
  // - 1 + 6) % 6 = 5. There has to be at least one stage.
  stage = (stage + by + countOfStages()) % countOfStages();
  showChoices();
}

void SeetingRoomScr::accept() {
  close();
  // Stage and song aren't passed, since WaitingRoomScr holds them already.
  WaitingRoomScr::gI().sendChoice(indexMode, indexKieu, indexDoKho);
}

// --- The songs

void SeetingRoomScr::showSongs(SongTable::List songs) {
  curListTavo_ = std::move(songs);
  // A new list shows the chosen song marked again, even if scrolling had removed the mark.
  isMarked_ = true;
  constexpr float kHead = 262, kPages = 84;
  Rect& area = *Content->object().rect();
  Vec4 margins = area.offsets();
  // More than 48 songs need the row of page numbers, so the margin grows from 262 to 346.
  margins.w = curListTavo_.size() > kInPage ? kHead + kPages : kHead;
  area.setOffsets(margins);
  // Must run before the next two lines, which both depend on pages_.
  showPages();
  Content->setFollow(pages_.empty());  // the numbers of the pages stay where they are
  openPage(0);
}

// A long list has so many songs on each page.
void SeetingRoomScr::showPages() {
  Pages->destroyChildren();
  pages_.clear();
  // Rounds up: 100 songs give 147 / 48 = 3 pages. With 48 or fewer the count is at most 1, and the
  // loop makes no buttons.
  const size_t count = (curListTavo_.size() + kInPage - 1) / kInPage;
  for (size_t page = 0; page < count && count > 1; ++page) {
    Object* const made = instantiate(newUI("/Vok/PageNum"), Pages.get());
    // Without the template the numbers stop here, and pages_ holds just those already made.
    if (!made) return;
    pages_.emplace_back(made).SetText(std::to_string(page + 1));
    pages_.back().SetActionOnClick([this, page] { openPage(page); });
  }
}

void SeetingRoomScr::openPage(size_t page) {
  for (size_t i = 0; i < pages_.size(); ++i)
    pages_[i].button->object().need<Picture>().setStyle(i == page ? "tab.selected" : "tab");
  const auto first = curListTavo_.begin() + std::ptrdiff_t(page * kInPage),
             end = first + std::min(curListTavo_.end() - first, std::ptrdiff_t(kInPage));
  Content->show(SongTable::List(first, end), &MusicInfo::ID,
                [this](Object& box, const std::shared_ptr<MusicInfo>& song) { fill(box, song); });
  Content->scrollToRow(0);
}

static std::string lengthOf(const MusicInfo& song) {
  return mSystem::convertTimeToString(int64_t(song.time) * 1000, "mm:ss");
}

void SeetingRoomScr::fill(Object& box, const std::shared_ptr<MusicInfo>& song) {
  const auto write = [&](const char* name, const std::string& text) {
    box.find(name)->need<Label>().setText(text);
  };
  // A song is there, coming or neither, so the download button and the progress are never shown
  // together.
  const bool isThere = song->isDownload(), isComing = !isThere && song->isStartDownload;
  box.find("Cover")->need<Picture>().setSprite(coverOf(song->ID));
  write("Musictitle", oneLine(song->name));
  write("Singername", oneLine(song->nameSinger));
  write("Facts", lengthOf(*song) + "  ·  " + std::to_string(song->bmp) + " BPM");
  box.find("Hot")->setActive(song->typeEvent == MusicInfo::HOT);
  // A hot song doesn't also get the sign for new ones.
  box.find("New")->setActive(song->isNewMusic && song->typeEvent != MusicInfo::HOT);
  box.find("DownLoadBtn")->setActive(!isThere && !isComing);
  box.find("DownLoadBtn")->need<Button>().setOnClick([this, song] {
    GameData::gI().songDownloads->DownloadMusic(song);
    // Shows the change at once instead of at the next refresh by update.
    Content->refresh();
  });
  box.find("percentDL")->setActive(isComing);
  box.find("percentDL/Fill")->need<Picture>().setFill(song->percentDownload);
  // Compares the pointers, so the chosen song has to be the same object as in the list, not a copy
  // with its ID.
  const bool isMarked = isMarked_ && song == WaitingRoomScr::gI().musicSelected;
  box.need<Picture>().setStyle(isMarked ? "cell.selected" : "cell");
  box.need<Button>().setOnClick([this, song] { choose(song); });
}

// It counts at once, and for the others when the choice is accepted.
void SeetingRoomScr::choose(const std::shared_ptr<MusicInfo>& song) {
  // A song that is on its way can't be chosen until it has come; one that nobody has asked for
  // can.
  if (!song->isDownload() && song->isStartDownload) return;
  WaitingRoomScr::gI().musicSelected = song;
  isMarked_ = true;
  Content->refresh();
}

// Shows how far the downloads are.
void SeetingRoomScr::update() {
  constexpr float kEvery = 0.5f;
  // Counts down by one step per call, so the boxes are filled anew about twice a second and fill
  // should stay cheap.
  if ((untilRefresh_ -= kStepSeconds) > 0) return;
  untilRefresh_ = kEvery;
  Content->refresh();
}

// --- Searching

SongTable::List SeetingRoomScr::search(const SongTable::List& all, const std::string& singer,
                                       const std::string& title) {
  const std::string bySinger = toLower(trim(singer)), byTitle = trim(title).empty() ? "" : toLower(title);
  const auto has = [](const std::string& name, const std::string& converted, const std::string& wanted) {
    // The check for an empty wish is needed because find gives 0 for an empty text, and every song
    // would match.
    return !wanted.empty() && (toLower(trim(name)).find(wanted) != std::string::npos ||
                               toLower(trim(converted)).find(wanted) != std::string::npos);
  };
  SongTable::List found;
  std::ranges::copy_if(all, std::back_inserter(found), [&](const auto& song) {
    // One match is enough: with both fields filled, the result has the songs of that singer and
    // also those with that title.
    return has(song->nameSinger, song->nameSingerConvert, bySinger) ||
           has(song->name, song->nameSongConvert, byTitle);
  });
  return found;
}

SongTable::List SeetingRoomScr::filter(const SongTable::List& all, int country, int tempo) {
  constexpr std::array<std::pair<int, int>, 4> kTempos{
      {{-32768, 32767}, {-32768, 100}, {100, 140}, {140, 32767}}};
  const auto [slowest, fastest] = kTempos[size_t(tempo)];
  SongTable::List found;
  std::ranges::copy_if(all, std::back_inserter(found), [&](const auto& song) {
    // A song without idFilter passes whatever country and tempo are chosen. The check also has to
    // come first, as front needs an element.
    return song->idFilter.empty() || ((country == 0 || song->idFilter.front() == country) &&
                                      song->bmp >= slowest && song->bmp <= fastest);
  });
  return found;
}

static const Showcase showcase("SeetingRoomScr", [] {
  WaitingRoomScr::gI().show();  // it knows the songs
  SeetingRoomScr::gI().show();
});
static const Showcase manySongs("SeetingRoomScr.pages", [] {
  SongTable::List& songs = WaitingRoomScr::gI().listMusic;
  WaitingRoomScr::gI().show();
  constexpr std::array kFirst{"Neon", "Paper", "Candy", "Silver", "Midnight", "Summer", "Velvet"};
  constexpr std::array kSecond{"Carousel", "Kites",  "Lanterns", "Rain",
                               "Parade",   "Island", "Garden",   "Comet"};
  // Fills the waiting room's own list up to 500 songs, which makes 11 pages. An empty list stays
  // empty, since there is nothing to copy.
  for (size_t i = songs.size(); i > 0 && i < 500; ++i) {
    MusicInfo& song = *songs.emplace_back(std::make_shared<MusicInfo>(*songs[i % 4]));
    song.ID = int16_t(i);
    // Seven and eight words have no common factor, so a name comes again only after 56 songs; song
    // 4 is "Midnight Parade".
    song.name = std::string(kFirst[i % kFirst.size()]) + " " + kSecond[i % kSecond.size()];
  }
  SeetingRoomScr::gI().show();
});
