/*
 * Narrows the songs of the waiting room, either by categories or by singer and title. One popup
 * serves both, and typeMode_ decides which half is shown and what accepting does. The arrows
 * change newIndex_, a copy made on opening, which replaces index only on accept, so closing
 * without it drops the changes. The result is worked out from the room's full listMusic and
 * written to listType, so filters do not pile up and a search takes the place of a category
 * filter.
 */
#include "client/dance/FilterMusicPopup.h"

#include <algorithm>

#include "client/dance/SeetingRoomScr.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/data/GameData.h"
#include "client/texts/dance.h"
#include "client/texts/match.h"
#include "client/ui/Showcase.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Rect.h"

using namespace engine;

static const Window<FilterMusicPopup> window("/Vok/Popups/FilterMusicPopup",
                                             {part("Bg/Rows", &FilterMusicPopup::rows),
                                              part("Bg/Fields", &FilterMusicPopup::fields),
                                              part("Bg/Fields/CaSiUI", &FilterMusicPopup::tfSinger),
                                              part("Bg/Fields/BaiHatUI", &FilterMusicPopup::tfSong),
                                              part("Bg/BtnOk", &FilterMusicPopup::btnOk)});

static const std::vector<TypeMusic>& groups() { return GameData::gI().songs->listTypeMusic; }

// Falls back to 0 when nothing is stored for the group or the stored position no longer fits: 4
// with three categories gives 0. An empty group gives 0 too, so check for that before using the
// result as a position.
static size_t chosenOf(const std::map<int8_t, size_t>& chosen, const TypeMusic& group) {
  const auto found = chosen.find(group.idGroup);
  return found == chosen.end() || found->second >= group.listFilter.size() ? 0 : found->second;
}

void FilterMusicPopup::SetNewUI() {
  if (!build(window)) return;
  btnOk.SetActionOnClick([this] { accept(); });
  // The template needs a child for each of the kMostGroups rows, even if fewer groups come. The
  // row is captured by value, as each handler needs its own.
  for (size_t row = 0; row < kMostGroups; ++row) {
    Object& object = rows->child(row);
    object.find("BtnLeft")->need<Button>().setOnClick([this, row] { step(row, -1); });
    object.find("BtnRight")->need<Button>().setOnClick([this, row] { step(row, 1); });
  }
}

void FilterMusicPopup::OpenFilterPopup(int typeFilter) {
  // Without groups nothing opens, not even the search.
  if (groups().empty()) return;
  // Both are set before show, since InitUI draws from them.
  typeMode_ = typeFilter;
  newIndex_ = index;
  show();
  tfSinger->setText("");
  tfSong->setText("");
}

void FilterMusicPopup::InitUI() {
  setTitle(typeMode_ == FILTER_SONG ? MyTT::filterSongs : MyTT::findSong);
  rows->setActive(typeMode_ == FILTER_SONG);
  fields->setActive(typeMode_ == SEARCH_SONG);
  tfSinger->setPlaceholder(MyTT::casi);
  tfSong->setPlaceholder(MyTT::baihat);
  btnOk.SetText("OK");
  constexpr float kTwoRows = 512, kThreeRows = 612;
  const bool isHigh = typeMode_ == FILTER_SONG && groups().size() > 2;
  rows->parent()->rect()->setHeight(isHigh ? kThreeRows : kTwoRows);
  for (size_t row = 0; row < kMostGroups; ++row) {
    Object& object = rows->child(row);
    object.setActive(row < groups().size());
    // Has to skip here: a hidden row has no group, and groups()[row] would read past the end.
    if (!object.activeSelf()) continue;
    const TypeMusic& group = groups()[row];
    const size_t chosen = chosenOf(newIndex_, group);
    object.find("Group")->need<Label>().setText(oneLine(group.nameGroup));
    object.find("Category")
        ->need<Label>()
        .setText(group.listFilter.empty() ? "" : oneLine(group.listFilter[chosen].nameType));
  }
}

void FilterMusicPopup::step(size_t row, int by) {
  const TypeMusic& group = groups()[row];
  const size_t count = group.listFilter.size();
  if (count == 0) return;
  // size_t(-1) is the largest value, and the sum wraps around to the right one only because count
  // is added first. With three categories, going left from 0 gives 0 + 3 - 1 = 2, the last.
  newIndex_[group.idGroup] = (chosenOf(newIndex_, group) + count + size_t(by)) % count;
  InitUI();
}

void FilterMusicPopup::accept() {
  close();
  // Comes before the filtering, which reads index.
  index = newIndex_;
  if (typeMode_ == FILTER_SONG) return doFilterListMusic();
  WaitingRoomScr& room = WaitingRoomScr::gI();
  room.listType = search(room.listMusic, tfSinger->text(), tfSong->text());
}

void FilterMusicPopup::doFilterListMusic() {
  WaitingRoomScr& room = WaitingRoomScr::gI();
  room.listType = filter(room.listMusic, groups(), index);
}

SongTable::List FilterMusicPopup::filter(const SongTable::List& all, const std::vector<TypeMusic>& groups,
                                         const std::map<int8_t, size_t>& chosen) {
  SongTable::List found = all;
  // Looks no further than the rows of the popup, so that no group can hide songs without the
  // player being able to change it.
  for (size_t i = 0; i < std::min(groups.size(), kMostGroups); ++i) {
    const size_t category = chosenOf(chosen, groups[i]);
    if (category == 0) continue;
    // Songs are matched by the category's type, not by its position in the list. Each round
    // removes from what the last one left, so a song must pass all groups.
    const int8_t wanted = groups[i].listFilter[category].type;
    std::erase_if(found, [wanted](const auto& song) {
      return std::ranges::find(song->idFilter, wanted) == song->idFilter.end();
    });
  }
  return found;
}

SongTable::List FilterMusicPopup::search(const SongTable::List& all, const std::string& singer,
                                         const std::string& title) {
  // Each word is a pass of its own over what is left; with both empty the full list comes back.
  SongTable::List found = all;
  if (!singer.empty()) found = SeetingRoomScr::search(found, singer, "");
  if (!title.empty()) found = SeetingRoomScr::search(found, "", title);
  return found;
}

static void open(int type) {
  TypeMusic group{1, -1, "Country", {{0, -1, "All"}, {1, -1, "Việt Nam"}}};
  // The sample group is needed because OpenFilterPopup returns at once when there are none; loaded
  // groups are kept.
  if (groups().empty()) GameData::gI().songs->listTypeMusic = {group};
  FilterMusicPopup::gI().OpenFilterPopup(type);
}
static const Showcase byCategory("FilterMusicPopup", [] { open(FilterMusicPopup::FILTER_SONG); });
static const Showcase byName("FilterMusicPopup.search", [] { open(FilterMusicPopup::SEARCH_SONG); });
