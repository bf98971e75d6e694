#pragma once
#include <memory>
#include <string>

#include "client/data/tables/SongTable.h"
#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class InputField;
class Picture;
class RecycledList;
}  // namespace engine

// The host's choice for the next dance: one of the songs, which can be searched and filtered, the stage, the
// mode, the style and the level. It holds when the server has told it to all.
class SeetingRoomScr : public Popup {
 public:
  static SeetingRoomScr& gI() { return engine::single<SeetingRoomScr>(); }

  void SetNewUI() override;
  void InitUI() override;
  void update() override;

  // Which songs of the list are found. Empty words match nothing.
  static SongTable::List search(const SongTable::List& all, const std::string& singer,
                                const std::string& title);
  // Country 0 and tempo 0: any. Tempo 1: up to 100 beats a minute, 2: up to 140, 3: from there on.
  static SongTable::List filter(const SongTable::List& all, int country, int tempo);

  int indexMode = 0, indexKieu = 0, indexDoKho = 0, indexQuocGia = 0, indexBPM = 0;

 private:
  void bindPanels();
  void showChoices();
  void showSongs(SongTable::List songs);
  void showPages();
  void openPage(size_t page);
  void fill(engine::Object& box, const std::shared_ptr<MusicInfo>& song);
  void choose(const std::shared_ptr<MusicInfo>& song);
  void stepStage(int by);
  void accept();

  SongTable::List curListTavo_;
  std::vector<MyButton> pages_;
  float untilRefresh_ = 0;
  bool isMarked_ = true;  // the chosen song, until the list is scrolled

 public:  // bound from the template
  engine::Ref<engine::RecycledList> Content;
  engine::Ref<engine::Object> SearchSettingscr, FilterSettingScr, Pages;
  engine::Ref<engine::InputField> tfSinger, tfSong;
  engine::Ref<engine::Picture> Sannhay;
  engine::Ref<engine::Label> QuocGiaUI, BPMUI;
  MyButton btnMode, btnType, btnLevel, SearchBtn, SortBtn, AcceptSettingBtn, CancelSettingBtn, btnLeftSan,
      btnRightSan, AcceptSearchBtn, btnCountry, btnBPM, AcceptFilterBtn;
};
