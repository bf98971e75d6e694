#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Singles.h"

// The texts of the chosen language, MyTT::yes and so on, and which language that is. Those of
// assets/texts/racing.tsv are declared in client/texts/racing.h. A text changes with the language, so read it
// when you show it.
namespace MyTT {

struct Row {
  const char* name;
  std::string* field;
  const char* texts[5];  // vi, en, id, pt, es; none where a language leaves one out
};
extern const std::span<const Row> rows;  // of all tables

// What an index means depends on the edition: the world edition has Portuguese, English and Spanish.
constexpr int32_t LANGE_VIET = 0, LANGE_BRA = 0, LANGE_ENG = 1, LANGE_INDO = 2, LANGE_SPAN = 2;

class Language {
 public:
  int32_t curLange = -1;
  bool isStartGame = false;       // a language is chosen; from then on another one needs a restart
  bool isLoadLang = false;        // its texts are in place
  bool isShowLangePopup = false;  // the player was asked for one in this run

  // The play-time of a day, and what the server allows.
  int32_t dayPlay = 0, timePlay = 0, timePlayMax = 1440;
  int32_t timeSendSV = 5;  // saves since a reached limit was last reported

  void init();         // at the start of the program
  void reloadLange();  // at a restart of the client
  void switchLang();
  // False when it is the current one. Before the game started the texts change at once.
  bool changeLange(int32_t index);
  void saveLange(int32_t index);
  void saveCheckHour();

  // Before init: "vi", "en" and "id" are stored as if chosen earlier, "pt" and "es" hold for this run. False
  // for any other code.
  bool useLanguage(std::string_view code);

  // Parts of the names of pictures.
  std::string getPath() const { return "hd/"; }
  int32_t getTypePathLange() const;
  std::string getPathLange() const;

  void loadLangeViet() { load(0); }
  void loadLangEng() { load(1); }
  void loadLangeIndo() { load(2); }
  void loadLangeBrazil() { load(3); }
  void loadLangeSpan() { load(4); }

 private:
  void load(size_t column);
  void start(int32_t index);
  void startWithoutLanguage();
  void checkDay();

  bool forThisRun_ = false;  // the language was given at the start and is stored nowhere
};

inline Language& gI() { return engine::single<Language>(); }

}  // namespace MyTT
