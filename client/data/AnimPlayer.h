#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "engine/resources/Clip.h"

class MyAsset;

// One clip of a downloadable archive, or of one that comes with the program.
struct AnimPlayer {
  AnimPlayer(bool isAnimWedding, std::string name, std::string ID, int8_t sub, bool loop,
             bool isOffline = false)
      : name(std::move(name)),
        ID(std::move(ID)),
        sub_Cmd(sub),
        isWeddingAnim(isAnimWedding),
        loop(loop),
        isOffline(isOffline) {}

  // None until it has been loaded: ask again, unless `error` is set.
  engine::ClipPtr GetClip();

  std::string name;  // of the archive
  std::string ID;    // of the clip in it; of no weight when there is only one
  int8_t sub_Cmd;    // the archive's kind among the assets
  bool isWeddingAnim, loop, isOffline;
  float speed = 1;
  bool isGet = false;  // it is there, or given up
  bool error = false;

 private:
  void openArchive();

  engine::ClipPtr clip_;
  std::shared_ptr<MyAsset> myAsset_;
};
