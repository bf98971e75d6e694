#pragma once
#include <cstdint>

#include "client/data/MyImage.h"
#include "engine/core/Object.h"

// Shows the picture of a player in the Picture beside it, as soon as it is there and whenever it changes.
class MirelPicture : public engine::Behaviour {
 public:
  void SetMirel(int32_t id, int8_t type = 0);  // 0 small, 1 big
  bool hasPicture() const;                     // not the default one

  void frame() override;

 private:
  int32_t id_ = 0;
  int8_t type_ = 0;
  ImagePtr shown_;
};
