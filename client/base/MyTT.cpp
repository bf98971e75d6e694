/*
 * Chooses the language of a run, copies its texts into the strings that rows point to, and keeps
 * the day's play-time. init() and reloadLange() take the language from the stored record, unless
 * useLanguage() has set one for this run. The index curLange means different languages by edition,
 * so the edition flags in Canvas must be set before switchLang() picks a column. saveLange() only
 * stores a choice and loads nothing.
 */
#include "client/base/MyTT.h"

#include <algorithm>
#include <array>
#include <optional>

#include "client/base/RMS.h"
#include "client/base/myReader.h"
#include "client/base/myWriter.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/texts/settings.h"
#include "engine/core/Clock.h"
#include "engine/core/log.h"

using namespace engine;

namespace MyTT {

namespace {

constexpr const char* kLanguage = "W3Dlanguage";
constexpr const char* kCheckHour = "W3DcheckHour";

// None when there is no record or a damaged one.
std::optional<int32_t> storedLanguage() {
  std::optional<int32_t> index;
  guarded("the stored language", [&] {
    if (auto record = RMS::loadRMS(kLanguage)) index = myReader(*record).ReadInt();
  });
  // A record that can be read but holds an unknown index counts as English, not as missing, so the
  // player isn't asked for a language.
  if (index && (*index < 0 || *index > 2)) index = LANGE_ENG;
  return index;
}

// The settings dialog shows another one as soon as it opens.
void useWorldEdition() {
  Canvas::gI().isSVWorld = true;
  Canvas::gI().isSVIndo = false;
}

}  // namespace

// --- At a start or restart

void Language::init() {
  isStartGame = false;
  if (!forThisRun_) {
    const std::optional<int32_t> stored = storedLanguage();
    if (!stored) return startWithoutLanguage();
    curLange = *stored;
    if (curLange != LANGE_VIET) {
      Canvas::gI().isSVWorld = curLange == LANGE_ENG;
      Canvas::gI().isSVIndo = curLange == LANGE_INDO;
    }
  }
  isStartGame = true;
  switchLang();
  checkDay();
}

void Language::reloadLange() {
  isStartGame = true;
  if (forThisRun_) {
    useWorldEdition();
    return switchLang();
  }
  const std::optional<int32_t> stored = storedLanguage();
  if (!stored) return startWithoutLanguage();
  curLange = *stored;
  // The settings dialog has set the edition for the next start: until then an index means a home language.
  load(size_t(curLange));
}

void Language::startWithoutLanguage() {
  // While isStartGame is false, changeLange() switches the texts at once; index 0 holds the place
  // until the player chooses.
  isStartGame = false;
  isShowLangePopup = true;
  curLange = LANGE_VIET;
  switchLang();
}

bool Language::useLanguage(std::string_view code) {
  constexpr std::array<std::string_view, 3> kHome{"vi", "en", "id"}, kWorld{"pt", "", "es"};
  const auto home = std::find(kHome.begin(), kHome.end(), code);
  if (home != kHome.end()) {
    saveLange(int32_t(home - kHome.begin()));
    return true;
  }
  const auto world = std::find(kWorld.begin(), kWorld.end(), code);
  if (code.empty() || world == kWorld.end()) return false;
  forThisRun_ = true;
  // The position is the index: "es" at 2 is LANGE_SPAN, which switchLang() turns into column 4 in
  // the world edition.
  curLange = int32_t(world - kWorld.begin());
  useWorldEdition();
  return true;
}

// --- Languages

void Language::switchLang() {
  // Cleared first, so an index out of range leaves it false and the old texts in place.
  isLoadLang = false;
  if (curLange < 0 || curLange > 2) return;
  if (Canvas::gI().isSVWorld && curLange != LANGE_ENG)
    return curLange == LANGE_BRA ? loadLangeBrazil() : loadLangeSpan();
  load(size_t(curLange));
}

void Language::load(size_t column) {
  constexpr size_t kVietnamese = 0, kEnglish = 1;
  for (const Row& row : rows) {
    // A missing text falls back to English, then Vietnamese; when these are missing too, the field
    // keeps what it had.
    const char* text = nullptr;
    for (const size_t each : {column, kEnglish, kVietnamese})
      if (!text) text = row.texts[each];
    if (text) *row.field = text;
  }
  isLoadLang = true;
}

bool Language::changeLange(int32_t index) {
  if (index == curLange) return false;
  // In the language that is chosen, which the loaded texts are not yet.
  KhoiDongLaiDeDoiNgonNgu = "Do you want restart to update the language?";
  if (!Canvas::gI().isSVWorld && index == LANGE_VIET)
    KhoiDongLaiDeDoiNgonNgu = "Bạn muốn khởi động lại game để cập nhật ngôn ngữ?";
  if (!Canvas::gI().isSVWorld && index == LANGE_INDO)
    KhoiDongLaiDeDoiNgonNgu = "Apakah anda ingin merestart untuk memperbarui bahasa?";
  // After the start only the question above changes; curLange and the texts wait for saveLange()
  // and a restart.
  if (!isStartGame) {
    curLange = index;
    switchLang();
  }
  return true;
}

void Language::saveLange(int32_t index) {
  forThisRun_ = false;
  myWriter record;
  record.writeInt(index);
  RMS::saveRMS(kLanguage, record.getData());
}

int32_t Language::getTypePathLange() const { return Canvas::gI().isSVWorld ? 1 : curLange; }

std::string Language::getPathLange() const {
  const bool own = !Canvas::gI().isSVWorld && curLange < 3;
  return "_L" + std::to_string(own ? curLange : 1) + "_";
}

// --- The play-time of a day

void Language::checkDay() {
  const int32_t today = gameClock().localTime().tm_mday;
  const bool whole = guarded("the stored play-time", [&] {
    const auto record = RMS::loadRMS(kCheckHour);
    if (!record) return;
    myReader r(*record);
    dayPlay = r.ReadSByte();
    timePlay = r.ReadShort();
  });
  // Without a record dayPlay is still 0 in a fresh run, which is no day of a month, so counting
  // starts anew. A half-read record may already have set today's day, hence the check of `whole`.
  if (whole && dayPlay == today) return;
  dayPlay = today;
  timePlay = 0;
  saveCheckHour();
}

void Language::saveCheckHour() {
  myWriter record;
  // Byte, then short: checkDay() reads them in this order.
  record.writeByte(dayPlay);
  record.writeShort(timePlay);
  RMS::saveRMS(kCheckHour, record.getData());

  constexpr int32_t kSavesBetweenReports = 5;
  ++timeSendSV;
  // timeSendSV starts at 5, so the first save at the limit reports at once, and the next report
  // comes on the fifth save after it at the earliest. A limit of 0 or less turns reports off.
  if (timePlayMax <= 0 || timePlay < timePlayMax || timeSendSV < kSavesBetweenReports) return;
  timeSendSV = 0;
  GlobalService::gI().sendCheckTime(1, timePlay);
}

}  // namespace MyTT
