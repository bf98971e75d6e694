/*
 * Keeps the dances the player has saved and lists them on a screen, where a tap on a row dances
 * one again and its delete button takes it out. listRecordDance_ is read from the device once,
 * when the screen is constructed, and written back whole after each insertion or deletion. Rows
 * know their record by position, so a changed list has to be shown again before its rows point to
 * the right records.
 */
#include "client/match/ReplayDanceScr.h"

#include "client/base/RMS.h"
#include "client/data/pictures.h"
#include "client/match/DanceScr.h"
#include "client/match/recordFile.h"
#include "client/media/GGAnalyticsManager.h"
#include "client/shell/Main.h"
#include "client/texts/answers.h"
#include "client/texts/match.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Window<ReplayDanceScr> window("/Scrs/ReplayDanceScr",
                                           {part("Top/BtnBack", &ReplayDanceScr::btnBack),
                                            part("Top/Title", &ReplayDanceScr::title),
                                            part("Panel/Empty", &ReplayDanceScr::empty),
                                            part("Panel/ScrollView", &ReplayDanceScr::list)});

// The records are loaded before the window is made, so saving and deleting work on the full list
// even where objScreen stays null.
ReplayDanceScr::ReplayDanceScr() {
  IDscreen = 29;
  loadAllRecord();
  objScreen = window.make(*this, Main::gI().panelOut.get());
  if (objScreen) btnBack.SetActionOnClick([this] { BtnBack_Click(); });
}

// --- Coming and going

void ReplayDanceScr::show() {
  if (!rememberLast()) return;
  showNoResetMirel();
  if (!objScreen) return;
  title->setText(toUpper(MyTT::VanNhayDaLuu));
  empty->setText(MyTT::ChuaLuuVanNhay);
  showList();
  list->scrollToRow(0);
}

void ReplayDanceScr::BtnBack_Click() { backToLast(); }

bool ReplayDanceScr::goBack() {
  BtnBack_Click();
  return true;
}

// --- The list

void ReplayDanceScr::showList() {
  empty->object().setActive(listRecordDance_.empty());
  list->show(int(listRecordDance_.size()), std::identity(),
             [this](Object& row, int i) { fill(row, size_t(i)); });
}

// The clicks hold the position and not a reference, because inserting or erasing moves the records
// within the vector. After position 1 of three is deleted, the record from 2 stands at 1, and
// showList must fill the rows anew.
void ReplayDanceScr::fill(Object& row, size_t recordPos) {
  const RecordDance& record = listRecordDance_[recordPos];
  row.find("Music")->need<Label>().setText(oneLine(record.musicName));
  row.find("Cover")->need<Picture>().setSprite(coverOf(record.idM));
  row.find("Players")->need<Label>().setText(oneLine(record.name));
  row.need<Button>().setOnClick([this, recordPos] { startReplay(recordPos); });
  row.find("BtnDelete")->need<Button>().setOnClick([this, recordPos] {
    InfoPopup::gI().startYesNo(MyTT::BanMuonXoaFileLuuNay,
                               std::make_shared<Command>(MyTT::yes, [this, recordPos] {
                                 InfoPopup::gI().end();
                                 deleteRecord(recordPos);
                                 showList();
                               }));
  });
}

void ReplayDanceScr::startReplay(size_t recordPos) const {
  // A position from before a deletion may lie past the end; it is ignored.
  if (recordPos >= listRecordDance_.size()) return;
  DanceScr::gI().startReplay(listRecordDance_[recordPos]);
  GGAnalyticsManager::LogEvent(GGAnalyticsManager::CATA_DANCE, GGAnalyticsManager::ACTION_REPLAY, "", 0);
}

// --- On the device

static constexpr const char *kStored = "W3DRecord", *kVersion = "savestyle", *kPutAside = "W3DRecordDamaged";

void ReplayDanceScr::loadAllRecord() {
  const auto bytes = RMS::loadRMS(kStored);
  if (!bytes) return;
  // What could be read is used even when the rest could not; isDamaged_ then remembers to keep the
  // raw bytes before the next write.
  recordFile::Contents stored = recordFile::read(*bytes, RMS::Get(kVersion));
  listRecordDance_ = std::move(stored.records);
  isDamaged_ = !stored.isWhole;
}

void ReplayDanceScr::saveAllRecord() {
  // The damaged bytes are copied aside before kStored is overwritten, or what could not be read
  // would be lost with this write. The exchange clears the flag, so later saves don't replace that
  // copy with the new list.
  if (std::exchange(isDamaged_, false))
    if (const auto bytes = RMS::loadRMS(kStored)) RMS::saveRMS(kPutAside, *bytes);
  RMS::saveRMS(kStored, recordFile::write(listRecordDance_));
  // loadAllRecord hands the version to recordFile::read together with the bytes, so both are
  // written here.
  RMS::Set(kVersion, recordFile::kVersion);
}

void ReplayDanceScr::saveRecordDance(RecordDance record) {
  listRecordDance_.insert(listRecordDance_.begin(), std::move(record));
  saveAllRecord();
  GGAnalyticsManager::LogEvent(GGAnalyticsManager::CATA_DANCE, GGAnalyticsManager::ACTION_RECORD, "", 0);
}

void ReplayDanceScr::deleteRecord(size_t recordPos) {
  if (recordPos >= listRecordDance_.size()) return;
  listRecordDance_.erase(listRecordDance_.begin() + std::ptrdiff_t(recordPos));
  saveAllRecord();
}

static const Showcase showcases[]{
    {"ReplayDanceScr.empty", [] { ReplayDanceScr::gI().show(); }},
    {"ReplayDanceScr", [] {
       ReplayDanceScr& screen = ReplayDanceScr::gI();
       // The samples go in through saveRecordDance, so they are written to the device too, and the
       // last of them, with Lan and Hoa, ends up at the top.
       if (screen.listRecordDance().empty())
         for (const auto& [id, song, dancers] : {std::tuple(3, "Lantern Boat", "Lan, Scarlett"),
                                                 {4, "Neon Carousel", "Lan, Hoa, Nam"},
                                                 {2, "Paper Kites", "Lan, Jimmy, Kate, An"},
                                                 {2, "Paper Kites", "Lan, Minh Anh"},
                                                 {1, "City After Rain", "Lan, Thảo Vy, An, Scarlett"},
                                                 {3, "Lantern Boat", "Lan, Hoa"}}) {
           RecordDance record;
           record.idM = int16_t(id), record.musicName = song, record.name = dancers;
           screen.saveRecordDance(std::move(record));
         }
       screen.show();
     }}};
