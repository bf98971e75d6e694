#pragma once
#include <cstdint>
#include <string>

// One clip of a downloadable archive, or of one that comes with the program.
struct AnimPlayer {
  AnimPlayer(bool isAnimWedding, std::string name, std::string ID, int8_t sub, bool loop)
      : name(std::move(name)), ID(std::move(ID)), sub_Cmd(sub), isWeddingAnim(isAnimWedding), loop(loop) {}

  std::string name;  // of the archive
  std::string ID;    // of the clip in it
  int8_t sub_Cmd;    // the archive's kind among the assets
  bool isWeddingAnim, loop;
  float speed = 0;
  bool isGet = false;  // it is there, or given up
  bool error = false;
};
