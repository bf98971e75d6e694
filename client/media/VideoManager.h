#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/base/Bytes.h"
#include "engine/core/Object.h"
#include "engine/core/Singles.h"
#include "engine/core/Task.h"

// A clip that plays on a screen in the world.
struct VideoInfo {
  int16_t ID = 0;
  std::string name;  // the number of its asset
  engine::Ref<engine::Object> objVideo;

  void DeleteData();
};

// Plays clips that the server offers as files. One that is not on the device yet is asked for, and nothing
// plays: ask again.
class VideoManager {
 public:
  static VideoManager& gI() { return engine::single<VideoManager>(); }

  void PlayVideoFullScreen(const std::string& name);
  void PlayLocalVideo(const std::string& name);  // a file of the data folder, or a web address

  // A screen beside the own character; a size of 0 leaves it as it is.
  enum Change { Remove = -1, Update = 1, Add = 2 };
  void PlayVideo3D(int type, int16_t ID, const std::string& name, float volume, float w, float h);
  void ClearData();
  static void DownloadVideo(const std::string& link, const std::string& nameSave);  // into the data folder

  std::vector<VideoInfo> listVideo;

 private:
  static std::shared_ptr<const Bytes> fileOf(const std::string& name);
  static void place(const VideoInfo& video, float w, float h);
  static void play(const VideoInfo& video, std::shared_ptr<const Bytes> file, float volume);
};
