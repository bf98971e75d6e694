#pragma once
#include <functional>

#include "engine/core/Bytes.h"
#include "engine/resources/Texture.h"

namespace content {

// A short clip with picture and sound, made by code: each is asked for one moment after the other.
struct Film {
  int width = 0, height = 0;  // even
  double seconds = 0;
  std::function<engine::Image(double time)> picture;  // 25 a second
  std::function<float(double time)> sound;            // -1..1
};

engine::Bytes encodeMp4(const Film& film);
engine::Bytes encodeWebm(const Film& film);

}  // namespace content
