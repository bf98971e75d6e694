#pragma once
#include "client/data/tables/SongTable.h"
#include "client/ui/MenuMain.h"
#include "engine/core/Singles.h"

class MusicPanel;

// The player's own songs: those on the device, or the favourites among them. They play in order or shuffled,
// in the list that each music panel shows. A new device has one, and gets some more while that plays.
class MenuMusic : public MenuMain {
 public:
  static MenuMusic& gI() { return engine::single<MenuMusic>(); }
  MenuMusic();

  enum { TYPE_DOWNLOAD, TYPE_FAVORITES };
  int typeListSong = TYPE_DOWNLOAD;
  int typePlayStyle = 0;  // 1: shuffled

  void getListMusic();  // from the catalogue, as after each login
  void show() override;
  void InitUI() override;
  void closeMusic();

  void playNextMusic();
  void addMusicDownload(const std::shared_ptr<MusicInfo>& song);  // it has come
  void addRemoveMusicFavorites(int16_t ID);
  bool isMusicFavorites(int16_t ID) const;

  SongTable::List listMusicDownload, listMusicFavorites;
  std::vector<int16_t> listIDFavorites;  // in the order in which they were chosen
  SongTable::List list;                  // that plays: the one shown last

 private:
  void setInfo(const SongTable::List& songs);
  void SetActiveUI(MusicPanel& panel) const;
  void fill(engine::Object& row, const MusicInfo& shown);
  void BtnFavorites_Click();
  void BtnRandom_Click();
  void BtnPlaySong_Click(int16_t song);
  void play(int16_t song);
  void randomListMusic();
  void fetchAnother();
  void loadData();
  void saveData() const;

  std::vector<int> listRandomMusic_;  // places in the list that are still to play, the next one last
  int indexPlayMusic_ = 0;            // the next place in order
  size_t asked_ = 0;                  // counts the songs: one that cannot be had bars no other
};
