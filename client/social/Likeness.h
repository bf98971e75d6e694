#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "client/data/MyImage.h"
#include "engine/core/Ref.h"

class Mirel;
class Photographer;

namespace engine {
class Object;
}

// Nobody likes a photo of shut eyes. Of whoever stands below that object.
bool blinks(const engine::Object& model);

// The face of somebody as others see it: a picture for those who have chosen none.
class Likeness {
 public:
  // Taken as soon as they stand there dressed, and again in other clothes. None before.
  ImagePtr of(Mirel& who);
  ImagePtr last();            // also once they are gone
  void remember(int32_t id);  // how that friend looked when the client last ran
  void forget(int32_t id);    // then it can't

  struct Photo {
    std::vector<int16_t> clothes;
    ImagePtr face;
    bool isTaken = false, isKept = false;  // on the device
  };

 private:
  std::shared_ptr<Photo> last_, next_;
  engine::Ref<Photographer> eye_;
};
