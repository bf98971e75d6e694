#pragma once
#include <functional>

#include "client/ui/parts/MyButton.h"
#include "client/ui/parts/ScrollTextManager.h"

namespace engine {
class RecycledList;
}

// The music's button, and the panel that it opens: the song's title, play and pause, the next song, a picture
// of the screen, a selfie. The head-up display has one, and so has the dance's waiting room. Below the title
// stands the list of songs, which opens with a tap on the panel; MenuMusic fills it.
class MusicPanel : public engine::Behaviour {
 public:
  void created() override;
  void step() override;

  static void each(const std::function<void(MusicPanel&)>& work);
  static void closeAll();
  static void SetRectPanelMusic(bool isCollapse);  // of all
  static bool isAnyOpen();                         // in sight

  engine::Ref<engine::Object> PanelSong, PanelConfig;
  engine::Ref<engine::RecycledList> Songs;
  engine::Ref<ScrollTextManager> Song;
  MyButton BtnMusic, BtnMusicFocus, BtnPanelMusic, BtnCamera, BtnSelfie, BtnNext, BtnPause, BtnPlay;
  MyButton BgPanelSong, BtnFavorites, BtnUnFavorites, BtnRandom, BtnUnRandom;

 private:
  bool isOpen() const { return BtnPanelMusic.activeSelf(); }
  void BtnMusic_CLick();
  void collapse(bool collapsed);
  void showState();
};
