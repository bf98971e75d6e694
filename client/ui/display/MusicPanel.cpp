/*
 * Shows the music controls and keeps all panels of this kind in step. Every panel enters itself
 * into a shared list when it is created, and the static methods work through that list. The
 * buttons only pass actions to BackgroundMusic; the title and the play or pause button are read
 * back from it, on opening and then in each step while the panel is open.
 */
#include "client/ui/display/MusicPanel.h"

#include <vector>

#include "client/shell/Canvas.h"
#include "client/texts/waiting.h"
#include "client/ui/MenuMain.h"
#include "client/ui/display/BackgroundMusic.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Button.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Registered<MusicPanel> registered("MusicPanel", {}, {"Rect"});
static const Binding<MusicPanel> parts(
    {part("BtnMusic", &MusicPanel::BtnMusic), part("PanelMusic", &MusicPanel::BtnPanelMusic),
     part("PanelMusic/BtnMusic", &MusicPanel::BtnMusicFocus),
     part("PanelMusic/BtnCamera", &MusicPanel::BtnCamera),
     part("PanelMusic/BtnSelfie", &MusicPanel::BtnSelfie), part("PanelMusic/BtnNext", &MusicPanel::BtnNext),
     part("PanelMusic/BtnPause", &MusicPanel::BtnPause), part("PanelMusic/BtnPlay", &MusicPanel::BtnPlay),
     part("PanelMusic/Song", &MusicPanel::Song), part("PanelSong", &MusicPanel::PanelSong),
     part("PanelSong/ScrollView", &MusicPanel::Songs), part("BgPanelSong", &MusicPanel::BgPanelSong),
     part("PanelConfig", &MusicPanel::PanelConfig),
     part("PanelConfig/BtnFavorites", &MusicPanel::BtnFavorites),
     part("PanelConfig/BtnUnFavorites", &MusicPanel::BtnUnFavorites),
     part("PanelConfig/BtnRandom", &MusicPanel::BtnRandom),
     part("PanelConfig/BtnUnRandom", &MusicPanel::BtnUnRandom)});

namespace {
struct Panels {
  std::vector<Ref<MusicPanel>> all;
};
}  // namespace

void MusicPanel::each(const std::function<void(MusicPanel&)>& work) {
  // Empty entries are skipped but not removed. The work must not create a panel, as that would
  // grow the vector during the loop.
  for (auto& panel : single<Panels>().all)
    if (panel) work(*panel);
}

void MusicPanel::created() {
  parts.bind(*this, object());
  single<Panels>().all.push_back(this);
  const auto act = [](BackgroundMusic::Action action) {
    // The action is captured by value, since the inner function outlives this call.
    return [action] { BackgroundMusic::gI().doActionMusic(action); };
  };
  for (MyButton* button : {&BtnMusic, &BtnMusicFocus}) button->SetActionOnClick([this] { BtnMusic_CLick(); });
  BtnPanelMusic.SetActionOnClick(act(BackgroundMusic::BACKMUSIC));
  // Pause and play send the same action; showState lets only one of them be seen at a time.
  BtnPause.SetActionOnClick(act(BackgroundMusic::PLAYMUSIC));
  BtnPlay.SetActionOnClick(act(BackgroundMusic::PLAYMUSIC));
  BtnNext.SetActionOnClick(act(BackgroundMusic::NEXTMUSIC));
  BtnCamera.SetActionOnClick(act(BackgroundMusic::TAKEPICTURE));
  BtnSelfie.SetActionOnClick(act(BackgroundMusic::SELFIE));
}

void MusicPanel::step() {
  if (isOpen()) showState();
}

void MusicPanel::BtnMusic_CLick() {
  // Collapsing first also drops the song menu from currentMenu before MenuMain::end runs. The
  // panel is toggled after both.
  SetRectPanelMusic(true);
  MenuMain::end();
  BtnPanelMusic.SetActive(!isOpen());
  showState();
}

void MusicPanel::closeAll() {
  each([](MusicPanel& panel) { panel.BtnPanelMusic.SetActive(false); });
  // Collapsed as well, so that a panel opens short the next time.
  SetRectPanelMusic(true);
}

bool MusicPanel::isAnyOpen() {
  bool open = false;
  each([&open](MusicPanel& panel) { open |= panel.isOpen() && panel.object().active(); });
  return open;
}

// The list of songs is a menu, which ends with it.
void MusicPanel::SetRectPanelMusic(bool isCollapse) {
  constexpr int8_t kMusicMenu = 4;
  each([isCollapse](MusicPanel& panel) { panel.collapse(isCollapse); });
  MenuMain*& menu = Canvas::gI().currentMenu;
  // Only the song menu is dropped; a current menu with another id stays.
  if (isCollapse && menu && menu->IDmenu == kMusicMenu) menu = nullptr;
}

void MusicPanel::collapse(bool collapsed) {
  // A closed panel is treated as collapsed even when asked to expand, so SetRectPanelMusic(false)
  // opens the list only in panels that are open.
  collapsed = collapsed || !isOpen();
  if (BtnPanelMusic) BtnPanelMusic.button->rect().setHeight(collapsed ? 116 : 422);
  if (PanelSong) PanelSong->setActive(!collapsed);
  if (PanelConfig) PanelConfig->setActive(!collapsed);
  BgPanelSong.SetActive(!collapsed);
}

void MusicPanel::showState() {
  const BackgroundMusic& music = BackgroundMusic::gI();
  if (Song) Song->SetText(music.isLoading() ? music.nameMusic + " (" + MyTT::dangtai + ")" : music.nameMusic);
  BtnPause.SetActive(music.isPlayMusic);
  BtnPlay.SetActive(!music.isPlayMusic);
}
