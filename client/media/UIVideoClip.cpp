/*
 * Plays a clip from the web: `addURLVideo` leaves the address in one shared slot, a later one
 * replacing it, and the first panel whose `frame` finds it takes it.
 */
#include "client/media/UIVideoClip.h"

#include "engine/templates/Reader.h"
#include "engine/video/VideoPlayer.h"

using namespace engine;

static const Registered<UIVideoClip> registered("UIVideoClip", {});

void UIVideoClip::addURLVideo(const std::string& uri) { single<Wanted>() = {uri, true}; }

void UIVideoClip::started() { videoPlayer_ = object().get<VideoPlayer>(); }

void UIVideoClip::frame() {
  auto& [url, isAddVideo] = single<Wanted>();
  if (std::exchange(isAddVideo, false) && videoPlayer_) run(&object(), play(videoPlayer_, url));
}

Task UIVideoClip::play(Ref<VideoPlayer> player, std::string url) {
  player->playAtStart = false;
  player->setAddress(url);
  while (!player->prepared()) co_await seconds(5);
  player->play();
}
