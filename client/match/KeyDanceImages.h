#pragma once
#include <cstdint>
#include <map>

#include "client/data/MyImage.h"
#include "engine/core/Singles.h"

// Pictures for keys that the server has sent for the next match, by their ids.
struct KeyDanceImages {
  static KeyDanceImages& gI() { return engine::single<KeyDanceImages>(); }
  std::map<int16_t, ImagePtr> listKeyDanceImage;

  ImagePtr getKeyDanceImage(int ID) const {
    const auto found = listKeyDanceImage.find(int16_t(ID));
    return found == listKeyDanceImage.end() ? nullptr : found->second;
  }
};
