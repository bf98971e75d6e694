/*
 * Plays clips on the whole screen through `VideoPopup`, or on screens in the world that
 * `listVideo` holds, one for each ID. Numbered clips come from `AssetManager` by way of `fileOf`;
 * without their bytes nothing is shown or changed, so the same call can be repeated later. Leaving
 * the map or restarting the videos clears the list. Downloads go into the data folder, from where
 * `PlayLocalVideo` can read them.
 */
#include "client/media/VideoManager.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/data/AssetVersions.h"
#include "client/media/VideoPopup.h"
#include "client/shell/Moment.h"
#include "engine/core/log.h"
#include "engine/files/DataFolder.h"
#include "engine/net/HttpRequest.h"
#include "engine/templates/Template.h"
#include "engine/video/VideoPlayer.h"

using namespace engine;

static void clear() { VideoManager::gI().ClearData(); }
static const At restart(Moment::RestartVideo, clear);
static const At leave(Moment::MapLeft, clear);

static constexpr AssetKind kKind = AssetKind::Scene;

// Not its model: as an archive such a file would be broken.
std::shared_ptr<const Bytes> VideoManager::fileOf(const std::string& name) {
  // Only digits count as the name of an asset: "12" is looked up, while "", "-1" and "12a" give
  // null.
  const bool isNumber =
      !name.empty() && std::ranges::all_of(name, [](char c) { return c >= '0' && c <= '9'; });
  return isNumber ? AssetManager::gI().GetAsset(kKind, name, true)->GetSharedBytes() : nullptr;
}

// --- On the whole screen

void VideoManager::PlayVideoFullScreen(const std::string& name) {
  if (auto file = fileOf(name)) VideoPopup::gI().play(std::move(file));
}

void VideoManager::PlayLocalVideo(const std::string& name) {
  if (name.starts_with("http://") || name.starts_with("https://")) return VideoPopup::gI().play(name);
  guarded("a clip", [&] {
    if (auto file = DataFolder().read(name))
      VideoPopup::gI().play(std::make_shared<const Bytes>(std::move(*file)));
  });
}

// --- In the world

void VideoInfo::DeleteData() {
  // The screen goes first, then the asset that it played, under the key of the same kind that
  // `fileOf` asks with.
  if (objVideo) objVideo->destroy();
  if (!name.empty()) AssetManager::gI().RemoveAssetBundle(AssetVersions::key(int8_t(kKind), name));
}

void VideoManager::place(const VideoInfo& video, float w, float h) {
  constexpr Vec3 kBeside{0, 25, -10};
  if (!video.objVideo) return;
  // This is where he stands at the moment of the call; the screen doesn't follow him. Without an
  // own character it stays where it is.
  if (const Mirel* const own = Mirel::own()) video.objVideo->setPosition(own->GetPosition() + kBeside);
  // Both sizes have to be given: 4 by 0 leaves the scale alone.
  if (w != 0 && h != 0) video.objVideo->setLocalScale({w, h, 0});
}

void VideoManager::play(const VideoInfo& video, std::shared_ptr<const Bytes> file, float volume) {
  if (!video.objVideo) return;
  video.objVideo->name = "objVideo_" + video.name;
  auto* const player = video.objVideo->getFirstBelow<VideoPlayer>();
  if (!player) return;
  player->loop = true;
  player->setVolume(volume);
  player->setFile(std::move(file));
}

void VideoManager::PlayVideo3D(int type, int16_t ID, const std::string& name, float volume, float w,
                               float h) {
  const auto found = std::ranges::find(listVideo, ID, &VideoInfo::ID);
  if (found == listVideo.end()) {
    // For an unknown ID each other type adds a screen, `Update` as well.
    if (type == Remove) return;
    // The file is fetched before anything is built. Otherwise an empty screen would stay in the
    // list, and the next call would no longer count as an addition.
    auto file = fileOf(name);
    if (!file) return;
    const VideoInfo& video = listVideo.emplace_back(ID, name, instantiate("VideoPlayer/VideoObj"));
    place(video, w, h);
    return play(video, std::move(file), volume);
  }
  if (type == Remove) {
    found->DeleteData();
    listVideo.erase(found);
  } else if (type == Update) {
    // The place and size are renewed even when the clip is the same; the clip then plays on
    // without a restart.
    place(*found, w, h);
    if (name == found->name) return;
    auto file = fileOf(name);
    if (!file) return;
    // The new name is taken over only with its file in hand. Set earlier, it would make the
    // repeated call look like the same clip, and that would never start.
    found->name = name;
    play(*found, std::move(file), volume);
  }
}

void VideoManager::ClearData() {
  // The list is already empty while its former entries are deleted.
  for (VideoInfo& each : std::exchange(listVideo, {})) each.DeleteData();
}

// --- From the web

static Task download(std::string link, std::string nameSave) {
  const std::filesystem::path place = DataFolder().path(nameSave);  // throws before anything is fetched
  const auto request = std::make_shared<HttpRequest>(link);
  const auto isDone = [request] { return request->finished(); };
  co_await until(isDone);
  // A failed request writes nothing, so a file already there under that name stays.
  if (request->error().empty()) DataFolder().write(nameSave, request->bytes());
}

void VideoManager::DownloadVideo(const std::string& link, const std::string& nameSave) {
  run(download(link, nameSave));
}
