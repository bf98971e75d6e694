#pragma once
#include <functional>

#include "client/data/MyImage.h"
#include "engine/core/Object.h"

// Fills the Picture beside it as soon as its image has come. Until then nothing shows.
class LatePicture : public engine::Behaviour {
 public:
  void SetImage(std::function<ImagePtr()> ask);  // none: it stays empty

  void frame() override;

 private:
  std::function<ImagePtr()> ask_;
};
