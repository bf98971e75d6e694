#pragma once
#include "client/data/pictures.h"
#include "engine/core/Object.h"

// Fills the Picture beside it as soon as its image has come. Until then nothing shows.
class LatePicture : public engine::Behaviour {
 public:
  void SetImage(PictureOf ask);  // none: it stays empty

  void frame() override;

 private:
  PictureOf ask_;
};
