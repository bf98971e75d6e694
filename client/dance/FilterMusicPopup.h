#pragma once
#include <map>

#include "client/data/tables/SongTable.h"
#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class InputField;
}

// Which of a room's songs the host gets to choose from: by the groups of categories that the server names, or
// by singer and title.
class FilterMusicPopup : public Popup {
 public:
  static FilterMusicPopup& gI() { return engine::single<FilterMusicPopup>(); }

  enum { FILTER_SONG, SEARCH_SONG };
  void OpenFilterPopup(int typeFilter);
  void doFilterListMusic();  // by the categories
  void SetNewUI() override;
  void InitUI() override;

  // A song stays when it has the chosen category of each group; category 0 of a group is for all.
  static SongTable::List filter(const SongTable::List& all, const std::vector<TypeMusic>& groups,
                                const std::map<int8_t, size_t>& chosen);
  // Both words have to match, as far as they are there.
  static SongTable::List search(const SongTable::List& all, const std::string& singer,
                                const std::string& title);

  static constexpr size_t kMostGroups = 3;
  std::map<int8_t, size_t> index;  // the applied category of each group

 private:
  void accept();
  void step(size_t row, int by);

  int typeMode_ = FILTER_SONG;
  std::map<int8_t, size_t> newIndex_;  // while the popup is open

 public:  // bound from the template
  engine::Ref<engine::Object> rows, fields;
  engine::Ref<engine::InputField> tfSinger, tfSong;
  MyButton btnOk;
};
