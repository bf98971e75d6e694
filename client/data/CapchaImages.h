#pragma once
#include <map>
#include <utility>

#include "client/data/MyImage.h"

// Pictures by which the server checks in a dance match that people are playing.
class CapchaImages {
 public:
  // A picture of kind 0 is also there in small, with an id that is 50 higher.
  void onImgCapcha(int8_t type, int8_t ID, BytesView data);
  ImagePtr getImgCapcha(int8_t type, int8_t id) const;  // none when it has not come

 private:
  std::map<std::pair<int8_t, int8_t>, ImagePtr> listImgCapcha_;
};
